/*
 * Keeps the mine's grid, turns stones into fossil pieces, fits pieces into puzzles and keeps the
 * book of finished fossils. IdentifyFossils takes stones out of the bag and puts pieces in;
 * PutItemInPuzzle uses these up, one for a slot, and the last one moves the fossil from the open
 * puzzles into the book. GetLivability sums over that book. Where an event is posted, the record
 * has changed before it, so listeners read the new state.
 */
#include "minigames/MiniGameModule.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"

// ---- the mine

List<Ref<MiningGridSaveData>>& MiniGameModule::GetMiningGridData() { return MiniGameDiskData()->GetMiningGridData(); }
void MiniGameModule::AddMiningGridData(const List<Ref<MiningGridSaveData>>& datas) {
    MiniGameDiskData()->AddMiningGridData(datas);
    MiniGameEventCenter->PostEvent(MiniGameEventName::AddMiningGridData);
}
void MiniGameModule::RemoveRowMiningGridData() {
    MiniGameDiskData()->RemoveMiningGridData();
    MiniGameEventCenter->PostEvent(MiniGameEventName::RemoveMiningGridData);
}
void MiniGameModule::AddLineCount() { MiniGameDiskData()->AddLineCount(); }
int MiniGameModule::GetlineCount() const { return MiniGameDiskData()->GetlineCount(); }

// ---- stones and pieces

List<Ref<ItemCount>> MiniGameModule::IdentifyFossils(string stoneId, int count) {
    // Asking for 10 with 4 in the bag identifies 4, and the statistics and the task get the
    // lowered count too.
    count = std::min(count, ItemModule->GetItemCount(stoneId));
    // The stones go before anything is drawn, so a failed removal gives no pieces.
    if (count < 1 || !ItemModule->RemoveItem(stoneId, count)) return {};
    Dictionary<string, int> drawn;
    // One draw for each stone, gathered by piece: five stones may give 3 of one and 2 of another,
    // which makes two entries.
    for (int i = 0; i < count; i++) drawn[MuseumPuzzleCfg::Instance()->GetParentLinkRandomItem(stoneId)]++;
    List<Ref<ItemCount>> pieces;
    for (auto& [id, number] : drawn) pieces.Add(ItemCount::Of(id, number));
    ItemModule->AddItem(pieces, CurrencySourceType::MuseumReward);
    GameStatisticsModule->AddNumber(GameStatisticsKey::IdentificationFossils, count);
    TaskModule->TriggerTaskEvent(TaskEventType::IdentificationFossils, {count});
    return pieces;
}

bool MiniGameModule::PutItemInPuzzle(string puzzleId, string slotName) {
    const auto fossil = MuseumPuzzleCfg::Instance()->GetData(puzzleId);
    const auto board = fossil ? fossil->GetPanelPrefab() : nullptr;
    const auto place = board ? board->Find(slotName) : nullptr;
    const auto slot = place ? place->GetComponent<PuzzlePanelUI>() : nullptr;
    // RemoveItem stands last because it has an effect: a piece is taken only when the slot exists
    // and is still free.
    if (!slot || IsPutedItemInPuzzle(puzzleId, slotName) || !ItemModule->RemoveItem(slot->itamId, 1)) return false;
    const auto record = MiniGameDiskData();
    record->PutItemInPuzzle(puzzleId, slotName);
    // Asked before DeletePuzzleData and kept, since the steps further down need the answer when
    // the puzzle's data is gone.
    const bool isWhole = record->IsPuzzleCompleted(puzzleId);
    if (isWhole) {    // all of it at once: nobody loses it between two steps
        record->AddPuzzleManual(puzzleId);
        record->DeletePuzzleData(puzzleId);
        if (!fossil->PuzzleBuildingId.empty()) PlayerModule->AddBuildingObjectToStorage(fossil->PuzzleBuildingId);
    }
    // Told for each piece, the last one included; what follows is only for a whole fossil.
    TaskModule->TriggerTaskEvent(TaskEventType::RepairingFossils, {});
    if (!isWhole) return true;
    PlayerModule->OnLivabilityChanged();
    TaskModule->TriggerTaskEvent(TaskEventType::FossilCatalogNumber, {});
    MiniGameEventCenter->PostEvent(MiniGameEventName::ManualRewardChange);
    MiniGameEventCenter->PostEvent(MiniGameEventName::PuzzleCompleted, puzzleId);
    MiniGameEventCenter->PostEvent(MiniGameEventName::AddPuzzleRewardRemoveCompleted, puzzleId);
    return true;
}
bool MiniGameModule::IsPuzzling(const string& puzzleId) const { return MiniGameDiskData()->IsPuzzling(puzzleId); }
bool MiniGameModule::IsPutedItemInPuzzle(const string& puzzleId, const string& slotName) const {
    return MiniGameDiskData()->IsPutedItemInPuzzle(puzzleId, slotName);
}

// ---- the book of fossils

List<string> MiniGameModule::GetUnlockPuzzleManual() const { return MiniGameDiskData()->GetUnlockPuzzleManual(); }
DateTime MiniGameModule::GetPuzzleClaimTime(const string& puzzleId) const {
    return MiniGameDiskData()->GetPuzzleClaimTime(puzzleId);
}
bool MiniGameModule::IsClaimedPuzzle(const string& puzzleId) const { return MiniGameDiskData()->IsClaimedPuzzle(puzzleId); }
void MiniGameModule::AddClaimedPuzzles(const string& puzzleId) {
    MiniGameDiskData()->AddClaimedPuzzles(puzzleId);
    MiniGameEventCenter->PostEvent(MiniGameEventName::ManualRewardChange);
}
int MiniGameModule::GetLivability() const {
    int sum = 0;
    // An id in the book that has no config row adds nothing.
    for (auto& id : GetUnlockPuzzleManual())
        if (auto fossil = MuseumPuzzleCfg::Instance()->GetData(id)) sum += fossil->Livability;
    return sum;
}
