/*
 * Runs the night of the town: the party at the fire, the rest after it and the way to morning. Two
 * marks in ObjectStateModule hold the state, and a saved queue in EveningPartyDiskData decides
 * which show comes next. HoldEveningParty takes the vitality, sets the mark and starts the show.
 * Its end goes to OnPartyEnd, which pays the rewards, begins the rest and drops the show; its
 * failure goes to CallOffParty, which gives the vitality back. Dawn or RestToMorning clears both
 * marks, and the two private flags turn away callbacks that come late or twice.
 */
#include "scene/EveningPartyModule.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/DialogueCfg.h"
#include "config/story/ScenePerformanceCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "outings/VitalityWindow.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyDiskData.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "units/SceneActionModule.h"
#include "util/ListEx.h"

DESCRIBE(EveningPartyValue, Object, performanceId, rewards);
// Both lists are named here so that an old save can still be read; OnUpdateDataVer then carries
// partyPerformanceList over.
DESCRIBE(EveningPartyDiskData, BaseDiskData, partyPerformanceList, performanceList);

SUPPLY(EveningPartyModule);
using Name = EveningPartyEventName;
constexpr float Morning = 10;

// ---- its record

void EveningPartyDiskData::OnUpdateDataVer(int version) {
    // An old save with shows A and B ends up with both in performanceList, and A is still next.
    if (version == 1) performanceList = partyPerformanceList;
}
void EveningPartyDiskData::AddPerformance(const Ref<EveningPartyValue>& value) {
    // The id alone decides what is a duplicate. A second call with other rewards changes nothing,
    // and the first rewards stand.
    if (performanceList.Any([&](auto& known) { return known->performanceId == value->performanceId; })) return;
    performanceList.Add(value);
    SetDirty();
}
void EveningPartyDiskData::RemovePerformance() {
    if (performanceList.IsEmpty()) return;
    performanceList.RemoveAt(0);
    SetDirty();
}
void EveningPartyDiskData::ResetPerformance() {
    performanceList.Clear();
    SetDirty();
}
// The result is never null. With an empty queue it is a fresh value with the default id and no
// rewards, made anew at each call, so changes to it are not kept. Its empty rewards make
// GetRewards fall back on what the friends bring.
Ref<EveningPartyValue> EveningPartyDiskData::GetCurrentPerformanceValue() const {
    if (!performanceList.IsEmpty()) return performanceList[0];
    auto usual = New<EveningPartyValue>();
    usual->performanceId = EveningPartyModule::EveningParty_Default;
    return usual;
}

// ---- the two marks

void EveningPartyModule::Init() {
    const Action<bool> dawn{this, &EveningPartyModule::OnDayToNight};
    // The same listener is taken off first, so a second Init does not make OnDayToNight run twice
    // for each change.
    DayNightModule->EventCenter->RemoveListener(DayNightEventName::DayToNight, dawn);
    DayNightModule->EventCenter->AddListener(DayNightEventName::DayToNight, dawn);
    // OnPartyEnd sets the rest mark on top of the holding mark, so holding without rest means that
    // the vitality was taken but the show never reached its end.
    if (GetIsInEveningPartyState() && !GetIsInRestState()) CallOffParty();    // the game ended in the middle of it
}
// Clearing the flags makes callbacks of a show or a sleep that still arrive do nothing. The marks
// are left alone, and the next Init judges them.
void EveningPartyModule::OnPlayerLeft() {
    isPartyRunning = isFallingAsleep = false;
    EveningPartyAnimals.Clear();
    rewardsCache.Clear();
    DayNightModule->SetTimeSpeed(0);
}
void EveningPartyModule::OnDayToNight(bool isNight) {
    constexpr float Hurry = 3;    // through the first nights, when nobody has a bed yet
    // This call comes before GetTimeSpeed is read, so that the factor is not put on a speed
    // already hurried, which would turn 3 into 9.
    DayNightModule->SetTimeSpeed(0);
    if (isNight && !CanRest()) DayNightModule->SetTimeSpeed(Hurry * DayNightModule->GetTimeSpeed());
    // If dawn comes during a show, the marks stay for now, because OnPartyEnd still has to pay and
    // clears them itself.
    if (!isNight && !isPartyRunning && (GetIsInRestState() || GetIsInEveningPartyState())) ResetRestAndPartyState();
}

bool EveningPartyModule::GetIsInRestState() const { return ObjectStateModule->HasMark(EveningPartyRestState); }
bool EveningPartyModule::GetIsInEveningPartyState() const { return ObjectStateModule->HasMark(EveningPartyHoldingState); }
void EveningPartyModule::SetToRestState() {
    ObjectStateModule->Mark(EveningPartyRestState);
    EveningPartyEvent->PostEvent(Name::OnChangeRestState);
}
void EveningPartyModule::ExitRestState() {
    ObjectStateModule->UnMark(EveningPartyRestState);
    EveningPartyEvent->PostEvent(Name::OnChangeRestState);
}
void EveningPartyModule::ResetRestAndPartyState() {
    Log("【晚会】重置休息状态");
    EveningPartyAnimals.Clear();
    ObjectStateModule->UnMark(EveningPartyRestState);
    // Both marks are gone before either event is posted, so no listener sees one half of the
    // change.
    ObjectStateModule->UnMark(EveningPartyHoldingState);
    EveningPartyEvent->PostEvent(Name::OnChangeRestState);
    EveningPartyEvent->PostEvent(Name::OnChangePartyState);
}

// ---- until morning

bool EveningPartyModule::IsUnlocked(const string& unlockId) {
    return ObjectUnlockCfg::Instance()->GetData(unlockId)->IsUnlocked();
}
// One finished place out of the four is enough. At home it must also stand on the map, so a
// finished tent in storage does not count; on a friend's island that second condition is dropped.
bool EveningPartyModule::CanRest() const {
    static const List<string> places{
        BuildingObjectId::Tent, BuildingObjectId::Tent_Main, BuildingObjectId::Campfire, BuildingObjectId::Campfire_Main};
    const bool isGuest = SceneBuildModule->IsFriendMode();    // his bed waits at home, whatever stands here
    return IsUnlocked(UnlockId::RestToDay) && places.Any([isGuest](auto& place) {
        return PlayerModule->IsBuildingCompleteById(place) && (isGuest || !SceneBuildModule->GetCellObjects(place).IsEmpty());
    });
}
void EveningPartyModule::CheckRestToMorning(const Action<>& success) {
    if (DayNightModule->IsDay()) return LogError("晚上再来休息吧");
    RestToMorning(success);
}
void EveningPartyModule::RestToMorning(const Action<>& success) {
    // A second tap while the first is still under way returns here, and its success callback is
    // not called.
    if (std::exchange(isFallingAsleep, true)) return;
    const Action<> keepMorning{nullptr,
        [] { DayNightModule->SetDayNightTimeHSaveData(Morning); }};    // who closes the game now wakes up in the morning, too
    DayNightModule->SetDay(true, Morning,
        {this,
            [this, success, keepMorning] {
        if (!std::exchange(isFallingAsleep, false)) return;    // he has left before he slept
        // The marks go before success runs, so the caller already finds everybody back at work.
        ResetRestAndPartyState();
        keepMorning();
        success();
        Log("休息到白天成功");
    }},
        keepMorning);    // it struck another hour while the picture played
}

// ---- the party

bool EveningPartyModule::CheckIsVITEnough() const { return BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::EveningParty); }
// The conditions are checked before anything is taken, and the first that fails tells the player
// why. Vitality is lowered and the mark set only after all three have passed.
bool EveningPartyModule::HoldEveningParty() {
    if (GetIsInEveningPartyState()) return TopMiddleMessage::Show("晚会已举办"), false;
    if (DayNightModule->IsDay()) return TopMiddleMessage::Show("请等到晚上再来休息吧~"), false;
    if (!CheckIsVITEnough()) {
        TopMiddleMessage::Show("体力不足！");
        auto param = New<VITParam>();
        param->gameId = BuiltInGameId::EveningParty;
        VitalityWindow::Instance()->Show(param);
        return false;
    }
    if (GetIsInRestState()) ExitRestState();    // they get up once more
    BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::EveningParty);
    ObjectStateModule->Mark(EveningPartyHoldingState);
    EveningPartyEvent->PostEvent(Name::OnChangePartyState);
    PlayPerformance();
    // The show can fail inside PlayPerformance, and CallOffParty has then removed the mark again.
    // Reading it back tells whether a party is really on.
    return GetIsInEveningPartyState();
}

void EveningPartyModule::PlayPerformance() {
    const string id = GetCurrentPerformanceId();
    Log("【晚会】加载演出_DialogueId: {0}", id);
    auto param = New<ScenePerformanceParam>();
    if (auto fire = SceneActionModule->GetCampfireCellObject()) {
        param->isResetPoint = true;
        param->resetPoint = fire->entity->Position();
    }
    // The flag must be up before the show is started, because the failure callback can come within
    // that very call and would otherwise be ignored, leaving the vitality spent and the mark set.
    isPartyRunning = true;
    SceneActionModule->PlayScenePerformance(id, param, {this, &EveningPartyModule::OnPartyEnd}, {this, [this] {
        if (std::exchange(isPartyRunning, false)) CallOffParty();
    }});
}
/// All that it brings comes now, in one step: whoever is thrown out before holds it once more, and nobody is paid twice.
void EveningPartyModule::OnPartyEnd() {
    // The end and the failure callback both lower this flag, so whichever comes first settles the
    // party and the other finds it down.
    if (!std::exchange(isPartyRunning, false)) return;
    // The rewards are read from the front of the queue, so they must be taken before
    // ExitEveningParty removes that entry. They also depend on EveningPartyAnimals, which
    // ResetRestAndPartyState empties.
    GetRewards();
    ExitEveningParty();
    // Dawn came while the show ran and OnDayToNight skipped the reset. Without this line the rest
    // just begun would last through the day.
    if (DayNightModule->IsDay()) ResetRestAndPartyState();
    GameStatisticsModule->AddNumber(GameStatisticsKey::HoldParty, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::HoldParty, {});
    ShowRewardWindow(rewardsCache);
}
// The show stays at the front of the queue and can be tried again. A rest that HoldEveningParty
// ended is not restored.
void EveningPartyModule::CallOffParty() {
    BuiltInGameModule->RecoverVITByConst(
        BuiltInGameId::EveningParty, BuiltInGameModule::GetReduceVitality(BuiltInGameId::EveningParty));
    ObjectStateModule->UnMark(EveningPartyHoldingState);
    EveningPartyEvent->PostEvent(Name::OnChangePartyState);
}
void EveningPartyModule::ExitEveningParty() {
    // The holding mark is not touched here, so the party counts as held, and no second one can
    // start, until the marks are reset.
    SetToRestState();
    RemovePerformance();
}

// ---- what is told at the fire

void EveningPartyModule::AddPerformance(const string& performanceId, const List<Ref<ItemCount>>& rewards) {
    // An id without a row in the table is refused here, so it does not enter the queue and block
    // the shows behind it.
    if (!ScenePerformanceCfg::Instance()->HasData(performanceId))
        return LogError("ScenePerformance表中未找到id为{0}的数据", performanceId);
    auto value = New<EveningPartyValue>();
    value->performanceId = performanceId;
    value->rewards = rewards;
    EveningPartyDiskData()->AddPerformance(value);
    // Only the first reward goes into the log; the others are stored all the same.
    Log("【晚会】新增演出, 演出Id: {0} 奖励count: {1}", performanceId,
        rewards.IsEmpty() ? string() : Format("{0} {1}", rewards[0]->ItemId, rewards[0]->Count));
}
void EveningPartyModule::RemovePerformance() {
    const string id = EveningPartyDiskData()->GetCurrentPerformanceId();
    // With an empty queue the id is the default one and not empty, so the log line is written and
    // the removal in the record returns without a change.
    if (id.empty()) return;
    Log("【晚会】移除演出, 对话Id: {0}", id);
    EveningPartyDiskData()->RemovePerformance();
}
void EveningPartyModule::ResetPerformance() { EveningPartyDiskData()->ResetPerformance(); }
bool EveningPartyModule::HasWaitingPerformance() const {
    const string id = EveningPartyDiskData()->GetCurrentPerformanceId();
    // An empty queue answers with the default id, so that id means that nothing waits.
    return !id.empty() && id != EveningParty_Default;
}
string EveningPartyModule::GetCurrentPerformanceId() const {
    const string id = EveningPartyDiskData()->GetCurrentPerformanceId();
    Log("【晚会】当前演出Id: {0}", id);
    return id;
}
Ref<EveningPartyValue> EveningPartyModule::GetCurrentPerformanceValue() const {
    return EveningPartyDiskData()->GetCurrentPerformanceValue();
}
Ref<DialogueVO> EveningPartyModule::GetDialogueVO() const {
    return DialogueCfg::Instance()->GetData(EveningPartyDiskData()->GetCurrentPerformanceId());
}
Ref<DialogueVO> EveningPartyModule::GetRandomDialogue(const string& npcId) const {
    // Rows are found by the beginning of their id: for MuXu any row that starts with Rest_MuXu may
    // be drawn.
    return ListEx::GetRandom(DialogueCfg::Instance()->ConfigList().Where(
        [start = Rest_ + npcId](auto& row) { return row->DialogueId.starts_with(start); }));
}

// ---- what it brings

void EveningPartyModule::GetRewards() {
    const auto value = GetCurrentPerformanceValue();
    Log("【晚会】获得奖励{0}", value->performanceId);
    // Rewards set for the show replace the friends' gifts and are not added to them. The cache
    // keeps what was given after the show has left the queue, so that the window can still show
    // it.
    rewardsCache = value->rewards.IsEmpty() ? GetRewardsByDefault() : value->rewards;
    ItemModule->AddItem(rewardsCache, CurrencySourceType::EveningPartyReward, "");
    for (auto& item : rewardsCache)
        Log("【晚会】获得奖励道具:{0}_{1}*{2}", item->ItemId, ItemModule->GetItemName(item->ItemId), item->Count);
}

/// The shop or workshop where a friend works. The fields are the player's own.
static Ref<BuildingObjectSceneInfoVO> WorkshopOf(const string& unitId) {
    // A row counts if its own tag or its parent tag is the production tag. The first match wins,
    // and the result is null for a friend who works nowhere or only on a farm.
    return BuildingObjectSceneInfoCfg::Instance()->ConfigList().Find([&](auto& row) {
        const bool makesSomething =
            row->BuildingTag == BuildingTagId::ShengChan || row->TagData()->ParentTag == BuildingTagId::ShengChan;
        return makesSomething && row->BuildingObjectType != BuildingObjectType::Farm && row->LinkSceneUnit.Contains(unitId);
    });
}
// Each friend adds one gift at most, in the order of EveningPartyAnimals. A workshop decides
// first, then the friend's own list, then the base reward for everyone.
List<Ref<ItemCount>> EveningPartyModule::GetRewardsByDefault() const {
    List<Ref<ItemCount>> gifts;
    for (auto& unitId : EveningPartyAnimals) {
        Ref<ItemCount> gift;
        if (auto workshop = WorkshopOf(unitId)) {
            const auto products = PlayerModule->GetUnlockProps(workshop->BuildingId);
            // A workshop with nothing unlocked is reported and brings no gift; there is no fall
            // back to the friend's own list.
            if (products.IsEmpty()) LogError("【晚会】动物{0}对应的建筑{1}没有解锁的产物", unitId, workshop->BuildingId);
            else gift = ListEx::GetRandom(ListEx::GetRandom(products)->Production);
        } else {
            const auto friendsOwn = SceneUnitCfg::Instance()->GetData(unitId)->PartyRewardDefault;
            gift = ListEx::GetRandom(
                friendsOwn.IsEmpty() ? GlobalSettingCfg::Instance()->GetGlobalSettingData()->EveningPartyBaseReward : friendsOwn);
        }
        // The gift is still null after the error above, so the list can be shorter than the number
        // of friends.
        if (gift) gifts.Add(gift);
    }
    return gifts;
}
void EveningPartyModule::ShowRewardWindow(const List<Ref<ItemCount>>& rewards) const {
    if (!rewards.IsEmpty()) TreasureRewardWindow::ShowRewards(rewards);
}

// ---- nobody works

void EveningPartyModule::ShowInRestStateTips_Order() const { TopMiddleMessage::Show("飞鸟下班啦，请在帐篷休息至白天~"); }
void EveningPartyModule::ShowInRestStateTips_Combine(const string& buildingId) const {
    TopMiddleMessage::Show(
        BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName + Localized("下班啦，请在帐篷休息至白天~"));
}
