#pragma once
#include "minigames/MiniGameDiskData.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

ENUM(DigToolType, None, SimpleDig, CrosswiseDig, RangeDig);

/// A block of the wall, six rows of seven.
struct MiningGridCreateDataPrefab : BaseObject {
    List<Ref<MiningGridSaveData>> Cells() const;
    static int GetHpByGridType(MiningGridType type);
    string grid, gifts;    // a sign for each cell: its type; what lies in it, "." is nothing
};
/// The blocks that come down to a depth.
struct SetMiningGridCreateData : Object {
    int maxDeepLineCount = 0;
    List<Ref<MiningGridCreateDataPrefab>> createDatas;
};

/// The wall of the mine, by its rules: what each tool reaches, and what it opens. Its cells lie in the save.
struct MiningWall : Object, ModuleControl {
    using Cells = List<Ref<MiningGridSaveData>>;
    static constexpr int RowCells = 7;
    static constexpr int OpenRows = 4;      // an opening in the next one lets the wall rise
    static constexpr int LeastRows = 12;    // more than can be seen

    struct Find {
        int cell = 0;
        string itemId;
        int count = 0;
    };

    List<int> Range(DigToolType tool, int cell) const;      // empty: nothing to do there
    bool Dig(DigToolType tool, int cell);                   // takes the tool, opens, pays, lets the wall rise
    static bool IsDigable(const Cells& cells, int cell);    // rock beside open space
    static string ItemOf(DigToolType tool);

    List<Ref<SetMiningGridCreateData>> createDatas;    // deeper and deeper
    // What the last tool did: cells are counted from the first row that has gone up
    List<Find> finds;
    Cells risen;
private:
    void Hit(int cell, int damage);
    void Open(int cell);
    void Rise();
    Cells GetNewCreateData() const;
};
