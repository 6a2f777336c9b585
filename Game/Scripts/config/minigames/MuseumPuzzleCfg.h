#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct Entity;
struct Sprite;

/// A find of the museum that lies in pieces.
struct MuseumPuzzleVO : Object {
    Ref<Entity> GetPanelPrefab() const;    // where it is put together
    Ref<Sprite> GetManualSprite() const;
    Ref<Sprite> GetManualLockSprite() const;
    bool HasPuzzleItem() const;    // the player has one of its pieces

    string PuzzleId, PuzzleName, PuzzleResPath;
    List<Ref<ItemCount>> PuzzleReward;
    string PuzzleBuildingId;    // what it becomes
    int PuzzleCount = 0;
    string PuzzleParentItem;    // the stone that its pieces are in
    List<string> PuzzleItems;
    int Livability = 0;
    string UnlockManualImageResPath, LockManualImageResPath, UnLockManualDesc;
};
struct MuseumPuzzleCfg : CSVConfig<MuseumPuzzleVO, MuseumPuzzleCfg> {
    static constexpr const char* File = "Config/MiniGame/MuseumPuzzle";
    void OnParserEndHandle() override;
    string GetRandomItem() const;    // a piece of any find
    string GetParentLinkRandomItem(const string& parentItemId) const;

    List<string> stoneItems, unlockBuildings;
    Dictionary<string, List<string>> itemLinkStoneItems;
    Dictionary<string, string> itemLinkPuzzleId;
};
