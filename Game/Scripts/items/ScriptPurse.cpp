// For `monkey`: coins that come while nothing else changes come from nothing.
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "modules/BaseModule.h"
#include "outings/BuiltInGameDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateDiskData.h"
#include "script/Script.h"
#include "tasks/DailyActivityDiskData.h"
#include "tasks/TaskDiskData.h"

namespace {
struct Purse {
    int coins = 0;
    long long others = 0;    // a sum that anything earned or given changes
    // Frame::time when the sum last differed. Coins are measured against this moment.
    double lastChange = 0;
    // False until the first look, which has nothing to compare with.
    bool isKnown = false;
};
}    // namespace

// Folds level, items, vitality and finished tasks into one number, so that a single comparison
// shows a change. With level 8 and one item held 3 times the sum starts 8 * 31 + 3 = 251; using
// one up makes it 250. Coins are left out, since they are what is being judged.
static long long EarnedAndGiven() {
    long long sum = ModuleControl::PlayerModule->GetLevel();
    for (auto& [id, count] : BaseModule::ItemDiskData()->itemSaveData)
        if (id != ItemId::Coin) sum = sum * 31 + count;
    for (auto& [game, strength] : BaseModule::BuiltInGameDiskData()->VITDateDataMap) sum = sum * 31 + strength->vitality;
    const auto today = BaseModule::DailyActivityDiskData();
    sum = (sum * 31 + today->GetCollectEndTaskEventList().Count()) * 31 + today->isCollectAwardReward.Count();
    return sum * 31 + BaseModule::TaskDiskData()->GetCollectEndTaskEventList().Count() +
           1000ll * BaseModule::ObjectStateDiskData()->GetStateIndexs("").Count();
}

static const ScriptWatch purse([]() -> string {
    constexpr float LongestWay = 2;    // seconds from what was given to what it earned
    static PerGame<Purse> known;
    Purse& purse = known;
    const int coins = ModuleControl::ItemModule->GetItemCount(ItemId::Coin);
    const long long others = EarnedAndGiven();
    // The first look counts as a change, so the coins of a loaded game aren't reported as gained.
    if (!std::exchange(purse.isKnown, true) || others != purse.others) purse.lastChange = Frame::time;
    const int gained = coins - std::exchange(purse.coins, coins);
    purse.others = others;
    if (coins < 0) return Format("the player has {0} coins", coins);
    // If something changed at 10 seconds, coins at 11.5 are accepted and coins at 12.5 are
    // reported. Spending gives a negative gain and passes.
    return gained > 0 && Frame::time - purse.lastChange > LongestWay ? Format("{0} coins came from nothing", gained) : string();
});
