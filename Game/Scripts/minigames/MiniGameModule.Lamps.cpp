/*
 * Brings lamp boards one at a time in config order and pays for each when it is lit. litLampWalks
 * holds the boards that have come, false for a dark one, and its count is also the row of the next
 * board. LampWalkCount is the call that brings a new one in; the const methods only look.
 */
#include "config/minigames/LampWalkCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "save/SaveDataManager.h"

static string LampDay() { return ModuleControl::PeriodicRefreshModule->Today().ToText("yyyy-MM-dd"); }

/// Who stays away for some evenings misses no board: the next one waits until the last one is lit.
bool MiniGameModule::HasNewLampWalk() const {
    const auto& walks = LampWalkCfg::Instance()->ConfigList();
    const auto& known = MiniGameDiskData()->litLampWalks;
    if (known.Count() >= walks.Count()) return false;
    // A board that came on Monday and is lit on Wednesday lets the next one in at once; lit on
    // Monday, it holds the next one back until the day changes.
    return known.IsEmpty() || (IsLampWalkLit(walks[known.Count() - 1]->WalkId) && MiniGameDiskData()->lampWalkDay != LampDay());
}
bool MiniGameModule::HasDarkLampWalk() const {
    for (auto& [walkId, isLit] : MiniGameDiskData()->litLampWalks)
        if (!isLit) return true;
    return HasNewLampWalk();
}
int MiniGameModule::LampWalkCount() {
    auto& known = MiniGameDiskData()->litLampWalks;
    if (HasNewLampWalk()) {
        // With 2 boards known the new one is row 2: the count is read before the entry goes in.
        known[LampWalkCfg::Instance()->ConfigList()[known.Count()]->WalkId] = false;
        MiniGameDiskData()->lampWalkDay = LampDay();
        MiniGameDiskData()->SetDirty();
    }
    return known.Count();
}
bool MiniGameModule::IsLampWalkLit(const string& walkId) const { return MiniGameDiskData()->litLampWalks.Get(walkId); }

List<Ref<ItemCount>> MiniGameModule::LightLampWalk(const string& walkId) {
    if (IsLampWalkLit(walkId)) return {};
    const auto reward = LampWalkCfg::Instance()->GetData(walkId)->Reward;
    MiniGameDiskData()->litLampWalks[walkId] = true;
    MiniGameDiskData()->SetDirty();
    ItemModule->AddItem(reward, CurrencySourceType::DailyActivityReward, walkId);
    // The mark and the reward are both set by now, so one save holds them together.
    Visitor::SaveData()->SaveNow();
    return reward;
}
