/*
 * Lights three kinds of museum points: an unlocked puzzle whose reward isn't claimed, a stone
 * waiting to be identified, and, puzzle by puzzle, an owned piece that still has a free slot.
 * Changes of stones, pieces and rewards ask for a new check, and OnInitRedPoint works out all
 * three kinds afresh.
 */
#include "config/minigames/MuseumPuzzleCfg.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits in the museum
namespace {
struct RedPoint_Museum : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string id) {
            const auto table = MuseumPuzzleCfg::Instance();
            // Other items are passed over, which spares a walk over the boards of all puzzles.
            if (id == ItemId::OriginalStone || table->itemLinkStoneItems.Contains(id) || table->stoneItems.Contains(id))
                CheckSoon();
        }});
        Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::ManualRewardChange, {this, [this] { CheckSoon(); }});
        Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::AddPuzzleRewardRemoveCompleted,
            {this, [this](string) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        const auto table = MuseumPuzzleCfg::Instance();
        SetRedPointActive(RedPath::Museum_Mu_Reward, MiniGameModule->GetUnlockPuzzleManual().Any([](auto& id) {
            return !ModuleControl::MiniGameModule->IsClaimedPuzzle(id);
        }));
        bool hasStone = ItemModule->HasItem(ItemId::OriginalStone);
        // One stone of any kind is enough; |= keeps an earlier hit.
        for (auto& [stone, pieces] : table->itemLinkStoneItems) hasStone |= ItemModule->HasItem(stone);
        SetRedPointActive(RedPath::Museum_Rp_Identify, hasStone);
        for (auto& fossil : table->ConfigList())
            SetRedPointActive(RedPath::Museum_Rp_Assembly + fossil->PuzzleId, HasFittingPiece(*fossil));
    }
private:
    // Reads the slots from the puzzle's prefab, so no board has to be open. What has been put in
    // is looked up by the slot's name, not by its item, so slot names must agree with those
    // recorded. A puzzle without items or without a prefab gives false.
    static bool HasFittingPiece(const MuseumPuzzleVO& fossil) {
        if (!fossil.HasPuzzleItem()) return false;
        const auto board = fossil.GetPanelPrefab();
        return board && board->FindComponents<PuzzlePanelUI>(true).Any([&](auto& slot) {
            return ModuleControl::ItemModule->HasItem(slot->itamId) &&
                   !ModuleControl::MiniGameModule->IsPutedItemInPuzzle(fossil.PuzzleId, slot->Name());
        });
    }
};
}    // namespace
DESCRIBE(RedPoint_Museum, BaseRedCheck);
