#include "units/SceneActionModule.h"
#include "behaviour/BehaviorTree.h"
#include "config/story/ScenePerformanceCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "player/LivabilityTaskWindow.h"
#include "player/PlayerModule.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/EveningPartyModule.h"
#include "script/Diary.h"
#include "sound/AudioModule.h"
#include "story/dialogue/DialogueUI.h"
#include "story/dialogue/DialogueWindow.h"
#include "story/shows/ScenePerformance.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/SkipBtnWindow.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/CheckActionList.h"
#include "views/VokAssetModule.h"

NAMES(ShowId, EveningParty_One, EveningParty_Default, Guide_AdventureTent);
NAMES(ShowState, (Campfire, "LevelScene_GridSystem_P_P_晚会篝火"),
    (AdventureTent, "LevelScene_GridSystem_CGEditor_冒险热气球任务"));

/// Below it stands all that stories put onto the island.
Ref<Entity> SceneActionModule::Stage() {
    if (!sceneBuildLink) sceneBuildLink = FindInScene<SceneBuildLink>(true);
    return sceneBuildLink ? Ref<Entity>(sceneBuildLink->entity) : nullptr;
}
static Ref<Entity> PutOnStage(const Ref<Entity>& pattern, const Ref<Entity>& stage) {
    auto set = Instantiate(pattern);
    if (!set) return nullptr;
    if (stage) set->SetParent(stage, true);
    set->localRotation = Vector3(0);
    set->localScale = Vector3(1);
    return set;
}

// ---- a show

void SceneActionModule::PlayScenePerformance(
    const string& performanceId, Vector3 point, const Action<>& success, const Action<>& fail) {
    auto param = New<ScenePerformanceParam>();
    param->isResetPoint = true;
    param->resetPoint = point;
    PlayScenePerformance(performanceId, param, success, fail);
}

void SceneActionModule::PlayScenePerformance(
    const string& performanceId, Ref<ScenePerformanceParam> param, Action<> success, const Action<>& fail, const Action<>&) {
    if (!ScenePerformanceCfg::Instance()->HasData(performanceId)) {
        LogError("PlayScenePerformance {0} error: scenePerformanceVo not find", performanceId);
        return fail();
    }
    Diary::Note("show", performanceId);
    const auto row = ScenePerformanceCfg::Instance()->GetData(performanceId);
    success += {this, [] { SkipBtnWindow::Instance()->Close(); }};
    if (!row->PerformanceGroup.IsEmpty()) return PlayGroup(row, success, fail);

    const string path = ScenePerformanceCfg::Folder + row->GetPrefabRes();
    const int here = departures;
    AssetModule->Load<Entity>(path, {this, [=, this](Ref<Entity> pattern) {
        if (!pattern) {
            LogError("演出预制体加载失败，演出ID：{0}，预制体路径：{1}", performanceId, path);
            return fail();
        }
        const Action<> run{this, [=, this] {
            if (here == departures) RunScenePerformance(performanceId, pattern, param, success, fail);
        }};
        const bool wantsDay = row->PerformanceDayNight == DayNightType::Day;
        if (row->PerformanceDayNight == DayNightType::None || wantsDay == DayNightModule->IsDay()) return run();
        Log("设置演出昼夜的黑屏: {0}", performanceId);
        DayNightModule->SetDay(wantsDay, -1, {this, [] { ModuleControl::EveningPartyModule->ResetRestAndPartyState(); }}, run);
    }});
}

void SceneActionModule::RunScenePerformance(const string& performanceId, const Ref<Entity>& pattern,
    const Ref<ScenePerformanceParam>& param, const Action<>& success, const Action<>& fail) {
    auto set = PutOnStage(pattern, Stage());
    auto performance = set ? set->GetComponent<ScenePerformance>() : nullptr;
    if (!performance) return fail();
    runningScenePerformance = performance;
    const auto row = ScenePerformanceCfg::Instance()->GetData(performanceId);
    if (param && param->isResetPoint) set->Position(param->resetPoint);
    else {
        auto point =
            UnitModule->GetIdObject<ActionPoint>(row->PerformancePoint.empty() ? performance->pointId : row->PerformancePoint);
        if (!point) point = UnitModule->GetIdObject<ActionPoint>(ActionPointId::Default);
        if (point) set->Position(point->entity->Position());
    }
    performance->scenePerformanceId = performanceId;
    performance->Init(param);
    performance->Run({this, [this, success, told = Weak(performance)] {
        success();
        OnPlayScenePerformanceEnd(told.Lock());
    }});
    runningPerformanceQueue.AddOnce(performance);
    AudioModule->CheckBGM();
}
/// Whatever the clock of the island strikes meanwhile.
string SceneActionModule::ShowMusic() const {
    for (int i = runningPerformanceQueue.Count() - 1; i >= 0; --i)
        if (auto& show = runningPerformanceQueue[i]; show && ScenePerformanceCfg::Instance()->HasData(show->scenePerformanceId))
            if (const string music = ScenePerformanceCfg::Instance()->GetData(show->scenePerformanceId)->BGM; !music.empty())
                return music;
    return {};
}

void SceneActionModule::LeaveQueue(const Ref<ScenePerformance>& performance) {
    runningPerformanceQueue.Remove(performance);
    AudioModule->CheckBGM();
}
void SceneActionModule::OnPlayScenePerformanceEnd(const Ref<ScenePerformance>& performance) {
    LeaveQueue(performance);
    ShowSkipWindow();
}
void SceneActionModule::OnScenePerformanceEnd(const Ref<ScenePerformance>& performance) {
    static constexpr float RestsFor = 2.1f;
    LeaveQueue(performance);    // it may have gone on after its success
    const Ref<Entity> set = performance->entity;
    if (!set->IsActive()) return;
    set->SetActive(false);
    ::BehaviorActionModule::Instance()->WaitDelay(RestsFor, {set, [set = Weak(set)] {
        if (auto there = set.Lock()) there->Destroy();
    }});
}
Ref<ScenePerformance> SceneActionModule::GetRunningPerformanceFromQueue(const string& performanceId) const {
    return runningPerformanceQueue.Find(
        [&](auto& performance) { return performance && performance->scenePerformanceId == performanceId; });
}

void SceneActionModule::OnPlayerLeft() {
    isTownOpen = false;
    if (!NetModule->IsInited()) {
        waitingForHome.Clear();
        unseenGifts.Clear();
    }
    ++departures;
    runningPerformanceQueue.Clear();
    runningScenePerformance = nullptr;
    unlockNewNPCPerformance = nullptr;
    sceneBuildLink = nullptr;
    isHearingWish = hasResumed = false;
}

// ---- several, one after the other

static constexpr float DarkTime = 0.5f;
static void Darken() {
    ModuleControl::EffectModule->PlayScreenEffect(ScreenEffectPlayType::Black, LightCurveFadeType::In, DarkTime);
}
static void Brighten() {
    ModuleControl::EffectModule->PlayScreenEffect(ScreenEffectPlayType::Black, LightCurveFadeType::Out, DarkTime);
}

void SceneActionModule::PlayGroup(const Ref<ScenePerformanceVO>& group, const Action<>& success, const Action<>& fail) {
    struct Count : Object {
        int ended = 0, failed = 0;
    };
    const auto count = New<Count>();
    const bool isDark = group->PlayNeedBlackScreen;
    if (isDark) PlayModule->SetLockPlayScenePerformanceMode(true);
    const Action<> finish{this, [=] {
        ModuleControl::PlayModule->SetLockPlayScenePerformanceMode(false);
        (count->failed ? fail : success)();
    }};
    const auto ended = [=, this](CheckActionEnd end, bool isGood) {
        return Action<>{this, [=] {
            count->failed += !isGood;
            const bool isLast = ++count->ended == group->PerformanceGroup.Count();
            end();
            if (!isLast) return;
            if (!isDark) return finish();
            Darken();
            ::BehaviorActionModule::Instance()->WaitDelay(DarkTime, {nullptr, [finish] {
                finish();
                Brighten();
            }});
        }};
    };
    for (auto& member : group->PerformanceGroup)
        CheckActionList::AddAction(
            string(CheckActionKey::PerformanceGroup) + "_" + group->Id, {this, [=, this](CheckActionEnd end) {
            const Action<> good = ended(end, true), bad = ended(end, false);
            if (!isDark || EffectModule->IsPlayingScreenEffect) return PlayScenePerformance(member, nullptr, good, bad);
            Log("设置演出切换的黑屏: {0}", group->Id);
            Darken();
            ::BehaviorActionModule::Instance()->WaitDelay(DarkTime, {this, [=, this, here = departures] {
                if (here != departures) return;
                auto param = New<ScenePerformanceParam>();
                param->startWaitTime = param->exitWaitTime = DarkTime;
                PlayScenePerformance(member, param, good, bad);
                Brighten();
            }});
        }});
}

// ---- skipping

void SceneActionModule::ShowSkipWindow(Action<> skip) {
    const auto performance = runningPerformanceQueue.IsEmpty() ? nullptr : runningPerformanceQueue[0];
    if (!performance) return;
    ::BehaviorActionModule::Instance()->NextFrame({this, [=, this] {
        if (!runningPerformanceQueue.Contains(performance) ||
            ScenePerformanceCfg::Instance()->GetData(performance->scenePerformanceId)->Unskippable)
            return;
        auto param = New<SkipBtnUIParam>();
        param->onClickSkip = skip ? skip : Action<>{this, [=, this] { OnClickSkip(performance); }};
        SkipBtnWindow::Instance()->Show(param);
        SetSkipBtnWindowSibling();
    }});
}
void SceneActionModule::ShowSkipWindowOnEnterStoryMode(const Action<>& skip) {
    if (!runningScenePerformance) return;
    runningPerformanceQueue.AddOnce(runningScenePerformance);
    ShowSkipWindow(skip);
}

void SceneActionModule::OnClickSkip(const Ref<ScenePerformance>& performance) {
    TimeModule->PauseTime();
    AlertWindow::Show({.content = "完整观看剧情有助于了解故事发展，是否确认跳过？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [=, this] { OnClickConfirmSkipAlert(performance); }},
        .closeAction = {this,
            [this] {
        SetSkipBtnWindowSibling();
        TimeModule->RecoverTime();
    }},
        .tipKey = "OnClickConfirmSkipAlert"});
}

void SceneActionModule::OnClickConfirmSkipAlert(const Ref<ScenePerformance>& performance) {
    TimeModule->RecoverTime();
    if (!performance || !runningPerformanceQueue.Contains(performance)) return;    // it has ended by itself
    if (auto talk = DialogueWindow::Instance(); talk->IsReading()) talk->dialogueUI->SetDialogueToEnd();
    if (EffectModule->IsPlayingScreenEffect)
        ::BehaviorActionModule::Instance()->WaitDelay(0.5f, {this, [] {
            ModuleControl::EffectModule->PlayScreenEffect(
                ModuleControl::DayNightModule->IsDay() ? ScreenEffectPlayType::White : ScreenEffectPlayType::Black,
                LightCurveFadeType::Out, 0);
        }});
    PlayModule->SetStoryMode(false, false, true);
    PlayModule->SetLockPlayScenePerformanceMode(false);
    const string id = performance->scenePerformanceId;
    performance->Skip();
    SceneActionEvent->PostEvent(SceneActionEventName::OnSkip);

    // What its end would have brought
    if (id == ShowId::EveningParty_One && PlayerModule->IsFirstSetName()) InputControlModule->ShowRenameInput({}, nullptr, true);
    else if (id == ShowId::EveningParty_Default && ObjectStateModule->GetState(ShowState::Campfire) == 1)
        ObjectStateModule->ChangeState(ShowState::Campfire, 0);
    else if (id == ShowId::Guide_AdventureTent) ObjectStateModule->ChangeState(ShowState::AdventureTent, 2);
}

void SceneActionModule::SetSkipBtnWindowSibling() {
    const int depth = Visitor::Window->ShowWindowList().Count();
    ::BehaviorActionModule::Instance()->NextFrame({this, [depth] {
        auto skip = SkipBtnWindow::Instance();
        if (!DialogueWindow::Instance()->IsOpen() || !skip->IsOpen()) return;
        auto alert = AlertWindow::Instance();
        if (alert->IsOpen()) alert->Depth(depth);
        skip->Depth(alert->IsOpen() ? depth - 1 : depth);
    }});
}

// ---- new friends

void SceneActionModule::RunUnlockNewNPCPerformance(
    const List<string>& unitIds, const string& buildingUId, const Action<>& ended, const Action<>& failed) {
    static constexpr const char* Path = "Prefabs/Scene/Performance/UnlockNewNPCPerformance";
    if (!unlockNewNPCPerformance || !unlockNewNPCPerformance->entity->IsActive()) {    // the last one is about to go
        auto set = PutOnStage(Load<Entity>(Path), Stage());
        unlockNewNPCPerformance = set ? set->GetComponent<::UnlockNewNPCPerformance>() : nullptr;
        if (!unlockNewNPCPerformance) {
            LogError("找不到预制 {0}", Path);
            return failed();
        }
        set->localPosition = Vector3(0);
    }
    string buildingId;
    List<Ref<SceneUnit>> units;
    if (buildingUId.empty()) {
        Log("RunUnlockNewNPCPerformance 无建筑UId");
        for (auto& id : unitIds)
            if (auto unit = UnitModule->GetSceneUnit(id)) units.Add(unit);
    } else {
        buildingId = PlayerModule->GetBuildingObjectId(buildingUId);
        if (buildingId.empty()) LogError("RunUnlockNewNPCPerformance 找不到建筑Id:{0}", buildingUId);
        for (auto& unit : SceneBuildLinkModule->GetCellObjectLinkSceneUnits(buildingUId))
            if (unit) units.AddOnce(unit);
    }
    unlockNewNPCPerformance->Init(unitIds, units, buildingId);
    unlockNewNPCPerformance->Run({this, [this, ended] {
        SceneActionEvent->PostEvent(SceneActionEventName::UnlockNewNPCPerformanceStateChanged);
        ended();
    }});
}

void SceneActionModule::BreakOffIntroduction() {
    if (unlockNewNPCPerformance) unlockNewNPCPerformance->behaviorTree->DisableBehavior();
}

void SceneActionModule::PlayWishPerformance(const string& sceneUnitId) {
    if (std::exchange(isHearingWish, true)) return;    // a second tap: he is telling it already
    auto param = New<ScenePerformanceParam>();
    param->sceneUnitId = sceneUnitId;
    PlayScenePerformance(ScenePerformanceId::WishlistBegins, param,
        {this,
            [this, sceneUnitId] {
        isHearingWish = false;
        WishModule->CompleteWishWaitSceneUnit();
        auto wish = New<LivabilityTaskUIParam>();
        wish->sceneUnit = sceneUnitId;
        ::BehaviorActionModule::Instance()->NextFrame({this, [wish] { LivabilityTaskWindow::Instance()->Show(wish); }});
    }},
        {this, [this] {
        isHearingWish = false;
        LogError("愿望单任务演出失败");
    }});
}

// ---- where evenings end

static bool IsReady(const string& buildingId) {
    return ModuleControl::SceneBuildModule->GetCellObjects(buildingId).Any([](auto& place) {
        return ModuleControl::PlayerModule->IsBuildingComplete(place->GetUId());
    });
}
string SceneActionModule::GetCampfireId() const {
    return IsReady(BuildingObjectId::Campfire_Main) ? BuildingObjectId::Campfire_Main : BuildingObjectId::Campfire;
}
string SceneActionModule::GetSleepHomeId() const {
    for (const string& place : {string(BuildingObjectId::Tent_Main), string(BuildingObjectId::Tent), GetCampfireId()})
        if (IsReady(place)) return place;    // one can also sleep by the fire
    return BuildingObjectId::Tent;
}
Ref<CellObject> SceneActionModule::GetCampfireCellObject() const {
    const auto fires = SceneBuildModule->GetCellObjects(GetCampfireId());
    return fires.IsEmpty() ? nullptr : fires[0];
}
