/*
 * Fills a page of the debug console with shortcuts for fishing: windows, medals, points, fish,
 * unlocks and items. The console asks for the page through LoadKeyDebugTool, and Fill adds one
 * entry for each choice, with slashes in its name dividing the menu into levels. Nothing in the
 * game changes until an entry is chosen. Its action then goes through the game's modules, with
 * AddFish and BuildPool joining the steps that belong together.
 */
#include "config/fishing/FishCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "devtools/console/GameDebugUI.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingMainWindow.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"

/// The sea without waiting for a bite.
struct DebugDropdown_Fishing : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("钓鱼", KeyCode::KeypadMultiply, {this, &DebugDropdown_Fishing::Fill});
    }
    void Fill(Ref<DebugEntries> page);
    static void AddFish(const string& fishId, int count);
    static void BuildPool();
};
DESCRIBE(DebugDropdown_Fishing, BaseDebugDropdown);

// Does for given fish what a catch does elsewhere: storage, tasks, the count for the kind and the
// statistics. The task event carries no number, so it is sent once for each fish; 3 fish send it
// three times.
void DebugDropdown_Fishing::AddFish(const string& fishId, int count) {
    FishingModule->AddStorageFish(fishId, count, false);
    for (int i = 0; i < count; ++i) TaskModule->TriggerTaskEvent(TaskEventType::HookFish, {fishId});
    FishingModule->SetHookedFishCount(fishId, count);
    GameStatisticsModule->AddNumber(GameStatisticsKey::HookFish, count);
}
// Does nothing if the pool exists, so repeated use doesn't add a second. A new one must go to
// storage first: only then is there a unique id to mark as placed.
void DebugDropdown_Fishing::BuildPool() {
    if (PlayerModule->HasBuildingById(BuildingObjectId::FishingPool)) return;
    PlayerModule->AddBuildingObjectToStorage(BuildingObjectId::FishingPool);
    PlayerModule->SetIsPlaced(PlayerModule->GetBuildingObjectUIdList(BuildingObjectId::FishingPool)[0], true);
}

void DebugDropdown_Fishing::Fill(Ref<DebugEntries> page) {
    page->Add("钓鱼/打开主面板", {this, [] { FishingMainWindow::Instance()->Show(); }});
    page->Add("钓鱼/水族馆", {this, [] { FishingModule->ShowFishingPool(true); }});
    for (int value = 1000; value <= 10000; value += 1000) {
        // Actions run long after the loop has ended, so they take their value by copy.
        page->Add(
            Format("钓鱼/奖牌/{0}个", value), {this, [value] { BuiltInGameModule->AddMedal(BuiltInGameId::Fishing, value); }});
        page->Add(
            Format("钓鱼/积分/{0}点", value), {this, [value] { BuiltInGameModule->AddScore(BuiltInGameId::Fishing, value); }});
    }
    for (auto& fish : FishUnitCfg::Instance()->ConfigList())
        for (int count = 1; count <= 10; ++count)
            page->Add(Format("钓鱼/增加鱼/{0}/{1}条", fish->FishUnitName, count),
                {this, [id = fish->FishUnitId, count] { AddFish(id, count); }});
    for (auto& row : ObjectUnlockCfg::Instance()->ConfigList())
        if (row->UnlockId.starts_with("Fishing")) {
            // Read once while the page is filled, so the name of the entry and what it does always
            // agree.
            const bool isOpen = ObjectStateModule->IsUnlock(row->UnlockId);
            page->Add(
                Format("钓鱼/{0}按钮/{1}", isOpen ? "锁定" : "解锁", row->GetDescription()), {this, [id = row->UnlockId, isOpen] {
                BuildPool();
                ObjectStateModule->SetUnlock(id, !isOpen);
            }});
        }
    const auto gift = [&](const char* name, const char* itemId, int count) {
        // The action keeps only the pointer to the item's id, so the text must outlive the page,
        // as a constant does.
        page->Add(Format("钓鱼/获得{0}*{1}", name, count),
            {this, [itemId, count] { ItemModule->AddItem(itemId, count, CurrencySourceType::GMCommand, ""); }});
    };
    gift("展览票", ItemId::AquariumTicket, 100);
    gift("大师勋章", ItemId::FishingMasterMedal, 10);
    gift("纪念币", ItemId::FishingCoin, 100);
}
