/*
 * Runs a match-three walk from the checks at its start to its rewards, and keeps the player's
 * levels, stars and team. LevelIdCache names the walk whose board is played; a filled
 * DailyRewardIdCache makes it one of the day's and takes demand, score and reward from the daily
 * table. StartMatchThreeGame checks and may ask, OpenMatchThreeGame pays and parks the round in
 * startingRound, and OpenMatchThreeGameWindow hands it to the board. FinishMatchThreeGame takes
 * the played round, books what it brought and saves. In test mode many getters answer as if all
 * were won, whatever the record holds.
 */
#include "animals/AnimData.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "animals/AnimalModule.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeRound.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "minigames/walks/ExpeditionScene.h"
#include "outings/BuiltInGameModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "save/SaveDataManager.h"
#include "scene/EffectModule.h"
#include "tasks/TaskModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"

// The least a team needs, not a limit: three friends are refused, four or more get through.
static constexpr int FriendsOnAWalk = 4;

// ---- the start

Ref<ExpeditionLevelVO> MiniGameModule::LevelVO() const { return ExpeditionLevelCfg::RowOf(LevelIdCache); }
int MiniGameModule::GetLevelDemanValue() const { return LevelVO()->TeamAttExpectation; }
// For a walk of the day the points depend on DailyLevelStage too, so the stage has to be set
// before the round is made.
int MiniGameModule::GetDemandScore() const {
    return DailyRewardIdCache.empty() ? LevelVO()->DemandIntegral : GetDailyLevelScore();
}

// Stops at the first refusal, so the player gets one reason at a time. Test mode drops the energy
// check but still needs a full team.
bool MiniGameModule::CheckIsCanStartMatchThreeGame() const {
    if (!IsTestMode() && !BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::Expedition))
        return TopMiddleMessage::Refuse("体力不足");
    if (GetMatchThreeAnimalList().Count() < FriendsOnAWalk) return TopMiddleMessage::Refuse("队伍动物不足");
    if (DailyRewardIdCache.empty()) return true;
    const string place = GetDailyLevelIndexId();    // none: it was yesterday's
    // In test mode a used-up walk can be played again, but it must still be in today's list.
    return (!place.empty() && !IsPassedDailyLevel(place)) ||
           TopMiddleMessage::Refuse(Localized("今天走完啦，明天再来。", "UI_Walk_DoneToday"));
}
bool MiniGameModule::StartMatchThreeGame(bool isRestart) {
    // startingRound is filled from the payment until the board opens; a tap in between counts as
    // started and pays nothing more.
    if (startingRound) return true;    // a second tap
    if (!CheckIsCanStartMatchThreeGame()) return false;
    const int demand = DailyRewardIdCache.empty() ? GetLevelDemanValue() : GetDemandValue();
    // A restart does not ask about a weak team. Otherwise a team of exactly the demanded value is
    // strong enough.
    if (isRestart || GetExpeditionValue() >= demand) return OpenMatchThreeGame(isRestart), true;
    AlertWindow::Show({.content = "当前队伍综合能力不足，是否继续",
        .confirmAction = {this,
            [this] {
        // Energy and team are looked at again too, since they may have changed while the question
        // stood open.
        if (CheckIsCanStartMatchThreeGame()) OpenMatchThreeGame(false);
    }},    // a new day may have begun
        .cancleAction = {nullptr,
            [] {
        if (auto map = ExpeditionScene::Instance()) map->CloseInfo();
        AnimalEncyclopediaWindow::Instance()->Show();
    }},
        .tipKey = "ClickStartGame",
        .confirmLabelText = Localized("继续"),
        .cancleLabelText = Localized("动物培养"),
        .showCloseButton = true});
    // Nothing has started yet, though the confirm button may still open the board later.
    return false;
}
void MiniGameModule::OpenMatchThreeGame(bool isRestart) {
    const auto walk = LevelVO();
    const auto board = walk->GetDataPrefab();
    // Both tests come before the payment, so a missing board or a round that already waits costs
    // nothing.
    if (!board || startingRound) return;
    if (!IsTestMode() && !BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Expedition)) return;
    Visitor::SaveData()->SaveNow();    // nobody gets it back by quitting
    startingRound = New<MatchThreeRound>();
    // The limits for two and three stars come from the level's own row even for a walk of the day,
    // while the points that win it follow GetDemandScore.
    startingRound->Start(board->GetStartGridDatas(), GetAnimalValues(), IsTestMode() ? walk->StepCountTest : walk->StepCount,
        GetDemandScore(), Dice::Next(), walk->TwoStarIntegral, walk->ThreeStarIntegral);
    if (auto map = ExpeditionScene::Instance()) map->levelUI->SetShown(false);    // no quick finger chooses another one now
    if (isRestart) OpenMatchThreeGameWindow();                                    // the curtain is down already
    else EffectModule->PlayCutToEffect(CutToEffectId::CloudInOut, 1, {this, &MiniGameModule::OpenMatchThreeGameWindow});
}
void MiniGameModule::OpenMatchThreeGameWindow() {
    if (!startingRound) return;    // he has left meanwhile
    auto param = New<MatchThreeGameParam>();
    // Emptying startingRound lets the next start through; left filled, it would make
    // StartMatchThreeGame answer true and open nothing.
    param->round = std::exchange(startingRound, nullptr);
    MatchThreeGameWindow::Instance()->Show(param);
    BehaviorActionModule::Instance()->StartBehaviorActions(LevelVO()->BehaviorContent);
}

// ---- what comes of it: all in one frame, so that all of it or nothing gets into the save

static Task<> TellAfterTheWalk(CheckActionEnd end) {
    while (Visitor::Window->IsOpened<MatchThreeGameWindow>()) co_await NextFrame();
    // Reached at once when no board is open; otherwise the loop looks again each frame until it
    // has closed.
    end();
}
/// The board still shows how he has won: tasks, hearts and achievements are told when it has closed.
static void HoldNews() {
    for (const string news : {CheckActionKey::TaskList, CheckActionKey::FavorabilityLevelUp, CheckActionKey::AchievementTip})
        CheckActionList::AddAction(news, {nullptr, [](CheckActionEnd end) { TellAfterTheWalk(end); }});
}

Ref<MatchThreeGameEndParamData> MiniGameModule::FinishMatchThreeGame(const MatchThreeRound& round) {
    // Comes before CheckLevelStar, whose hearts and tasks are among the news to be held.
    HoldNews();
    auto end = New<MatchThreeGameEndParamData>();
    end->isDailyLevel = !DailyRewardIdCache.empty();
    // Test mode wins with any score, so the rewards below are really handed out.
    end->isSuccess = round.GameSuccess() || IsTestMode();
    end->levelId = LevelIdCache;
    end->demandScore = GetDemandScore();
    end->score = round.CurrentScore();
    end->mapToolScore = round.MapToolScore();
    // Holds points, not steps, whatever its name says.
    end->StepCountTest = round.ScoreBeforeBonus();
    // Walks of the day have no stars: three times false keeps starLevel at 0, so they cannot reach
    // the full-star reward below. On other walks {true, true, false} gives 2.
    end->starStates = end->isDailyLevel ? List{false, false, false} : round.StarStates();
    end->starLevel = end->starStates.Where([](bool isWon) { return isWon; }).Count();
    for (auto type : {MatchThreeGridType::Type1, MatchThreeGridType::Type2, MatchThreeGridType::Type3, MatchThreeGridType::Type4})
        end->typeScores.Add(round.GetGridScore(type));

    if (!end->isDailyLevel) CheckLevelStar(end->starStates);
    // Best scores are kept apart: by place for a walk of the day, by level id for the others.
    end->newHighestScore = end->isDailyLevel ? MiniGameDiskData()->CheckHighestDailyScore(GetDailyLevelIndexId(), end->score)
                                             : MiniGameDiskData()->CheckHighestScore(LevelIdCache, end->score);
    if (end->isSuccess) {
        // Has to run before AddFirstFullStarRewarded: GetRewards adds the first-time reward only
        // while that mark is missing.
        end->rewardedItems = GetRewards(end->starLevel == 3);
        if (end->starLevel == 3) MiniGameDiskData()->AddFirstFullStarRewarded(LevelIdCache);
        if (end->isDailyLevel) AddPassedDailyLevel();
        ItemModule->AddItem(end->rewardedItems, CurrencySourceType::MatchThreeReward);
    }
    Visitor::SaveData()->SaveNow();
    return end;
}
// Draws by weight, so two calls may give different rewards: call it once for a walk and pass the
// result on. When the draw gives nothing, the list holds at most the first-time reward.
List<Ref<ItemCount>> MiniGameModule::GetRewards(bool isFullStar) const {
    List<Ref<ItemCount>> rewards;
    if (auto reward =
            DailyRewardIdCache.empty() ? LevelVO()->GetRewardByWeight() : DailyLevelVO()->GetRewardByWeight(DailyLevelStage))
        rewards.Add(reward);
    if (isFullStar && !IsRewardedFirstFullStar(LevelIdCache)) rewards.AddRange(LevelVO()->FirstFullStarReward);
    return rewards;
}

// Lost walks come here too and count as an adventure. The first star opens the next level and adds
// hearts; only the third marks the walk as passed.
void MiniGameModule::CheckLevelStar(const List<bool>& starStates) {
    // Read before the new stars are written, because the gain below needs the old count.
    const int before = MiniGameDiskData()->GetLevelStar(LevelIdCache);
    const bool isBetter = MiniGameDiskData()->SetMatchThreeLevelStarState(LevelIdCache, starStates);
    if (starStates[0]) {
        UnlockNextMatchThreeLevel();
        // Friends on the team who are not unlocked get no hearts.
        const auto team = GetMatchThreeAnimalList().Where([](auto& id) { return AnimalModule->CheckIsUnlockAnimal(id); });
        AnimalModule->AddFavorability(team, AnimData::GetAnimalGlobalData()->IncreaseFavorability_Adventure, false);
        if (starStates[2]) MiniGameDiskData()->AddPassedMatchThreeLevel(LevelIdCache);
    }
    GameStatisticsModule->AddNumber(GameStatisticsKey::Adventure, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Adventure, {});
    if (!isBetter) return;
    // Going from 1 star to 3 gives 2. Only the difference is added, so a star won again is not
    // counted twice.
    const int gained = MiniGameDiskData()->GetLevelStar(LevelIdCache) - before;
    GameStatisticsModule->AddNumber(GameStatisticsKey::AdventureStar, gained);
    TaskModule->TriggerTaskEvent(TaskEventType::AdventureStar, {gained, int(EventActionType::Statistics)});
    MiniGameEventCenter->PostEvent(MiniGameEventName::MatchThreeLevelStarChange);
}
void MiniGameModule::UnlockNextMatchThreeLevel() {
    // After the last level there is no next one and nothing is unlocked, but the event still goes
    // out.
    if (const string next = ExpeditionLevelCfg::Instance()->GetNextLevelId(LevelIdCache); !next.empty())
        MiniGameDiskData()->UnlockMatchThreeLevel(next);
    MiniGameEventCenter->PostEvent(MiniGameEventName::UnlockMatchThreeLevel);
}

// ---- how far he is

static string FirstLevelId() { return ExpeditionLevelCfg::Instance()->ConfigList()[0]->LevelId; }

void MiniGameModule::CheckFirstLevel() {
    if (UnlockLevelCount() == 0) MiniGameDiskData()->UnlockMatchThreeLevel(FirstLevelId());
}
int MiniGameModule::UnlockLevelCount() const { return MiniGameDiskData()->unlockedMatchThreeLevel.Count(); }
// Takes the newest entry, not the highest by config, so it relies on levels being unlocked in map
// order.
string MiniGameModule::GetMaxUnlockLevelId() const {
    return UnlockLevelCount() ? MiniGameDiskData()->unlockedMatchThreeLevel.Last() : string();
}
bool MiniGameModule::IsUnlockedMatchThreeLevel(const string& levelId) const {
    // The first level is open even while the record is empty, before CheckFirstLevel has written
    // it.
    return IsTestMode() || levelId == FirstLevelId() || MiniGameDiskData()->IsUnlockedMatchThreeLevel(levelId);
}
int MiniGameModule::PassedLevelCount() const {
    return IsTestMode() ? ExpeditionLevelCfg::Instance()->ConfigList().Count()
                        : MiniGameDiskData()->passedMatchThreeLevel.Count();
}
bool MiniGameModule::IsPassedMatchThreeLevel(const string& levelId) const {
    return IsTestMode() || MiniGameDiskData()->IsPassedMatchThreeLevel(levelId);
}
int MiniGameModule::GetLevelStar(const string& levelId) const {
    return IsTestMode() ? 3 : MiniGameDiskData()->GetLevelStar(levelId);
}
List<bool> MiniGameModule::GetMatchThreeLevelStarState(const string& levelId) const {
    // Worked out from the number alone: 2 stars give {true, true, false}, so stars are taken as
    // won in order.
    const int stars = GetLevelStar(levelId);
    return {stars > 0, stars > 1, stars > 2};
}
int MiniGameModule::GetHighestScore(const string& levelId) const { return MiniGameDiskData()->GetHighestScore(levelId); }

int MiniGameModule::GetCurrentStarCount() const {
    int stars = 0;
    // Reads the record itself, so the 3 stars that GetLevelStar gives in test mode do not count
    // here.
    for (auto& [levelId, count] : MiniGameDiskData()->MatchThreeLevelStarCount) stars += count;
    return stars;
}
int MiniGameModule::GetNewUnclaimedStarRewardCount() const {
    // If the stars reach five rewards and three are claimed, 2 are left.
    return ExpeditionStarCountRewardCfg::Instance()->GetRewardCount(GetCurrentStarCount()) - GetClaimedStarRewardCount();
}
int MiniGameModule::GetClaimedStarRewardCount() const { return MiniGameDiskData()->claimedStarRewardId.Count(); }
bool MiniGameModule::IsClaimedStarReward(const string& rewardId) const {
    return MiniGameDiskData()->IsClaimedStarReward(rewardId);
}
void MiniGameModule::AddClaimedStarReward(const string& rewardId) {
    MiniGameDiskData()->AddClaimedStarReward(rewardId);
    MiniGameEventCenter->PostEvent(MiniGameEventName::AddClaimedStarReward);
}
bool MiniGameModule::IsRewardedFirstFullStar(const string& levelId) const {
    return MiniGameDiskData()->IsRewardedFirstFullStar(levelId);
}

// ---- the team

const List<string>& MiniGameModule::GetMatchThreeAnimalList() const { return MiniGameDiskData()->GetMatchThreeAnimalList(); }
void MiniGameModule::CheckGroupAnimal(const List<string>& npcUnitIds) {
    // The old team goes before npcUnitIds is read, so pass a list of its own, not the one from
    // GetMatchThreeAnimalList.
    MiniGameDiskData()->ClearMatchThreeAnimal();
    for (auto& id : npcUnitIds) MiniGameDiskData()->AddMatchThreeAnimal(id);
    MiniGameEventCenter->PostEvent(MiniGameEventName::AnimalGroupChange);
}
// Posts no AnimalGroupChange, unlike CheckGroupAnimal.
void MiniGameModule::RemoveMatchThreeAnimal(const string& npcUnitId) { MiniGameDiskData()->RemoveMatchThreeAnimal(npcUnitId); }
bool MiniGameModule::IsMatchThreeAnimal(const string& npcUnitId) const {
    return MiniGameDiskData()->IsMatchThreeAnimal(npcUnitId);
}

static int AttributesOf(const string& npcUnitId) {
    const auto animal = ModuleControl::AnimalModule->GetAnimalData(npcUnitId);
    // An animal without data adds 0 instead of stopping the sum.
    return animal ? animal->GetPower() + animal->GetSpeed() + animal->GetSkill() : 0;
}
// Divides once, after adding up, while GetAnimalValues divides for each friend: four friends with
// 100 points each give 400 / 3 = 133 here, but 33 each there, 132 together.
int MiniGameModule::GetExpeditionValue() const { return IsTestMode() ? 400 : GetMatchThreeAnimalList().Sum(&AttributesOf) / 3; }
List<int> MiniGameModule::GetAnimalValues() const {
    return GetMatchThreeAnimalList().Select([this](auto& id) { return IsTestMode() ? 100 : AttributesOf(id) / 3; });
}
Ref<Sprite> MiniGameModule::LoadUIIcon(const string& unitId) const {
    const auto unit = SceneUnitCfg::Instance()->GetData(unitId);
    const string path = "Icon/MatchThreeAvatar/" + unit->AvatarId;
    // The avatar is looked for with its ending but loaded without it; a unit that has none shows
    // its usual icon.
    return FindFile(path, ".svg") ? Load<Sprite>(path) : unit->GetIcon();
}

// ---- for trying things out

bool MiniGameModule::IsTestMode() const { return ObjectStateModule->IsUnlock(UnlockId::GameDebugExpedition); }
// Unlike test mode this writes into the record, so the stars stay when test mode is off. It posts
// no events of its own.
void MiniGameModule::UnlockAllMatchThreeLevel() {
    for (auto& walk : ExpeditionLevelCfg::Instance()->ConfigList()) {
        MiniGameDiskData()->SetMatchThreeLevelStarState(walk->LevelId, {true, true, true});
        MiniGameDiskData()->AddPassedMatchThreeLevel(walk->LevelId);
        MiniGameDiskData()->UnlockMatchThreeLevel(walk->LevelId);
    }
}
void MiniGameModule::ClearMatchThreeLevelData() {
    const auto record = MiniGameDiskData();
    record->ClearMatchThreeLevelData();
    record->ClearPassedMatchThreeLevel();
    // With the list empty, the next CheckDailyLevelReset builds it anew even if today's refresh is
    // already marked.
    record->ClearDailyLevelData();
    record->ClearLevelStar();
    record->ClearLevelHighestScore();
    record->ClearLevelHighestDailyScore();
    record->ClearMatchThreeAnimal();
    record->ClearClaimedStarReward();
    record->ClearFirstFullStarRewarded();
    // Three rows clear the marks DailyLevel_0 to DailyLevel_2.
    for (int i = 0; i < ExpeditionDailyLevelCfg::Instance()->ConfigList().Count(); i++)
        ObjectStateModule->UnMark(Format("DailyLevel_{0}", i));
}
