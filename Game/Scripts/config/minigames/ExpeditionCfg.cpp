/*
 * Prepares the expedition tables for play: it draws rewards by weight, finds a walk's board and
 * successor, and groups the daily walks by unlock level. A daily walk takes its rewards from its
 * own row but its board from an ordinary walk, so ExpeditionDailyLevelCfg reads ExpeditionLevelCfg
 * while it builds its groups. That table must hold its rows by then, in map order, because the
 * groups are cut out by position.
 */
#include "config/minigames/ExpeditionCfg.h"
#include "config/story/BehaviorContentData.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"
#include "resources/Template.h"
#include "util/ListEx.h"

DESCRIBE(ExpeditionLevelVO, Object, LevelId, LevelTitle, StepCountTest, StepCount, DemandIntegral, TwoStarIntegral,
    ThreeStarIntegral, LevelRewards, FirstFullStarReward, LevelRewardsItemWeight, StartGameDataResPath, BarrierType,
    TeamAttExpectation, MapExpectation, BehaviorContent);
DESCRIBE(ExpeditionLevelCfg, BaseConfig);
DESCRIBE(DifficultySelectData, BaseKeyData, score, unlockLevel, demandValueTip);
DESCRIBE(ExpeditionDailyLevelVO, Object, LevelId, LevelTitle, UnlockLevel, DifficultySelectDatas, LevelRewards,
    LevelRewardsItemWeight, LevelRewardsTwo, LevelRewardsItemWeightTwo, LevelRewardsThree, LevelRewardsItemWeightThree,
    DailyPassTimes);
DESCRIBE(ExpeditionDailyLevelCfg, BaseConfig);
DESCRIBE(ExpeditionStarCountRewardVO, Object, StarCountId, StarCount, StarRewards);
DESCRIBE(ExpeditionStarCountRewardCfg, BaseConfig);

/// The more weight, the more often.
static Ref<ItemCount> DrawReward(const List<Ref<ItemCount>>& rewards, const List<int>& weights) {
    if (rewards.IsEmpty()) return nullptr;
    // Weights belong to rewards by position, so with unequal counts no draw is made and the first
    // reward is given.
    if (rewards.Count() != weights.Count()) {
        LogError("权重数量不匹配");
        return rewards[0];
    }
    // The upper end is not drawn. Weights 1, 0, 3 give 0 to 3: 0 takes the first reward, 1 to 3
    // the third, and the second never comes. The 1 keeps the range from being empty when all
    // weights are 0.
    int left = Random(0, std::max(weights.Sum([](int weight) { return weight; }), 1));
    for (int i = 0; i < weights.Count(); i++)
        if ((left -= weights[i]) < 0) return rewards[i];
    // Reached when the weights are all 0.
    return rewards[0];
}

Ref<MatchThreeStartGameDataPrefab> ExpeditionLevelVO::GetDataPrefab() const {
    const string path = "MiniGame/MatchThree/" + StartGameDataResPath;
    const auto board = StartGameDataResPath.empty() ? nullptr : LoadTemplate(path);
    // A row without a path and a path that loads nothing both end here, and the caller gets null.
    if (!board) LogError("PuzzleResPath is null or not exist, path = {0}", path);
    return board ? board->GetComponent<MatchThreeStartGameDataPrefab>() : nullptr;
}
Ref<ItemCount> ExpeditionLevelVO::GetRewardByWeight() const { return DrawReward(LevelRewards, LevelRewardsItemWeight); }

void ExpeditionLevelCfg::OnParserEndHandle() {
    rewardItems.Clear();
    for (auto& walk : ConfigList())
        for (auto& reward : walk->LevelRewards) rewardItems.AddOnce(reward->ItemId);
}
string ExpeditionLevelCfg::GetNextLevelId(const string& levelId) {
    // An unknown id gives -1 + 1 = 0, so the first walk follows it. After the last walk the index
    // equals the count and the result is empty.
    const int next = ConfigList().FindIndex([&](auto& walk) { return walk->LevelId == levelId; }) + 1;
    return next < ConfigList().Count() ? ConfigList()[next]->LevelId : string();
}

Ref<ItemCount> ExpeditionDailyLevelVO::GetRewardByWeight(int stage) const {
    // Weights and rewards must be chosen by the same stage, or DrawReward finds their counts
    // unequal. Any stage but 1 and 2 means the first set.
    return DrawReward(GetLevelRewards(stage), stage == 2   ? LevelRewardsItemWeightThree
                                              : stage == 1 ? LevelRewardsItemWeightTwo
                                                           : LevelRewardsItemWeight);
}
const List<Ref<ItemCount>>& ExpeditionDailyLevelVO::GetLevelRewards(int stage) const {
    return stage == 2 ? LevelRewardsThree : stage == 1 ? LevelRewardsTwo : LevelRewards;
}
int ExpeditionDailyLevelVO::GetStageScore(int stage) const { return DifficultySelectDatas[stage]->score; }
// More than two entries means that stages 0 to 2 can all be asked for with GetStageScore, which
// takes the stage as an index.
bool ExpeditionDailyLevelVO::HasStage() const { return DifficultySelectDatas.Count() > 2; }

/// The boards of a group are those walks that have opened since the group before it; of the first one the last two.
void ExpeditionDailyLevelCfg::OnParserEndHandle() {
    dailyLevelRewardGroup.Clear();
    dailyLevelMapGroup.Clear();
    for (auto& row : ConfigList()) dailyLevelRewardGroup[row->UnlockLevel].AddOnce(row->LevelId);
    dailyGroupSortKeyList = dailyLevelRewardGroup.Keys();
    // The order matters below, where each group begins at the key before its own.
    dailyGroupSortKeyList.Sort();
    const auto walks = ExpeditionLevelCfg::Instance()->ConfigList().Select([](auto& walk) { return walk->LevelId; });
    for (int i = 0; i < dailyGroupSortKeyList.Count(); i++) {
        // Positions count from 0 and the end is left out. With keys 4 and 7 the first group starts
        // at 4 - 2 = 2 and takes the third and fourth walk; the next starts at 4 and takes the
        // fifth to the seventh.
        const int unlockLevel = dailyGroupSortKeyList[i], first = i > 0 ? dailyGroupSortKeyList[i - 1] : unlockLevel - 2;
        // A smallest key below 2 would start before the table, so that group stays empty.
        dailyLevelMapGroup[unlockLevel] = first < 0 ? List<string>() : walks.Range(first, unlockLevel - first);
    }
}
string ExpeditionDailyLevelCfg::GetRewardLevelId(int unlockLevel) const {
    // A level without a group gives an empty id.
    return ListEx::GetRandom(dailyLevelRewardGroup.Get(unlockLevel));
}
string ExpeditionDailyLevelCfg::GetMapLevelId(int unlockLevel) const {
    // Drawn apart from the reward row, so the same rewards can come with different boards.
    return ListEx::GetRandom(dailyLevelMapGroup.Get(unlockLevel));
}

int ExpeditionStarCountRewardCfg::GetRewardCount(int stars) {
    // Counts rather than searches, so row order is of no matter: for rows at 3, 6 and 9 stars, 7
    // stars give 2.
    return ConfigList().Where([=](auto& row) { return row->StarCount <= stars; }).Count();
}
