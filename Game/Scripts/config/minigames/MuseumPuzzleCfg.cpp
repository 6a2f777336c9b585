/*
 * Finds the pictures and panel of a museum puzzle and links each stone to the pieces inside it.
 * The links are built once the table is read, and the random draws then use them without going
 * through the rows again.
 */
#include "config/minigames/MuseumPuzzleCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "util/ListEx.h"

DESCRIBE(MuseumPuzzleVO, Object, PuzzleId, PuzzleName, PuzzleResPath, PuzzleReward, PuzzleBuildingId, PuzzleCount,
    PuzzleParentItem, PuzzleItems, Livability, UnlockManualImageResPath, LockManualImageResPath, UnLockManualDesc);
DESCRIBE(MuseumPuzzleCfg, BaseConfig);

template <class T> static Ref<T> Find(const char* folder, const string& name) {
    const string path = Format("{0}/{1}", folder, name);
    auto found = name.empty() ? nullptr : Load<T>(path);
    // An empty name is not loaded at all, but is logged like a missing file; both give null.
    if (!found) LogError("PuzzleResPath is null or not exist, path = {0}", path);
    return found;
}
Ref<Entity> MuseumPuzzleVO::GetPanelPrefab() const { return Find<Entity>("MiniGame/MuseumPuzzle", PuzzleResPath); }
Ref<Sprite> MuseumPuzzleVO::GetManualSprite() const { return Find<Sprite>("MiniGame/MuseumManual", UnlockManualImageResPath); }
Ref<Sprite> MuseumPuzzleVO::GetManualLockSprite() const { return Find<Sprite>("MiniGame/MuseumManual", LockManualImageResPath); }
bool MuseumPuzzleVO::HasPuzzleItem() const {
    // One piece is enough, and a puzzle without pieces gives false.
    return PuzzleItems.Any([](auto& id) { return ModuleControl::ItemModule->HasItem(id); });
}

void MuseumPuzzleCfg::OnParserEndHandle() {
    stoneItems.Clear();
    unlockBuildings.Clear();
    itemLinkStoneItems.Clear();
    itemLinkPuzzleId.Clear();
    for (auto& row : ConfigList()) {
        stoneItems.AddRange(row->PuzzleItems);
        unlockBuildings.Add(row->PuzzleBuildingId);
        // If two rows name the same stone, the later one's pieces and puzzle replace the earlier
        // one's here, while stoneItems keeps the pieces of both.
        itemLinkStoneItems[row->PuzzleParentItem] = row->PuzzleItems;
        itemLinkPuzzleId[row->PuzzleParentItem] = row->PuzzleId;
    }
}
string MuseumPuzzleCfg::GetRandomItem() const { return ListEx::GetRandom(stoneItems); }
string MuseumPuzzleCfg::GetParentLinkRandomItem(const string& parentItemId) const {
    auto* pieces = itemLinkStoneItems.Find(parentItemId);
    // A stone that no row names gives a piece out of all puzzles instead.
    return pieces ? ListEx::GetRandom(*pieces) : GetRandomItem();
}
