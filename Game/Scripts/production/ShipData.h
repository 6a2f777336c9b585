#pragma once
#include "core/Object.h"

struct ItemCount;

/// How far a call for help with one slot has come.
ENUM(ShipPropHelpType, None, NeedHelp, ExistHelp, UsedHelp);

/// A slot of a cargo ship: what it wants, and whether its product has been taken.
struct ShipDataCellItem : Object {
    bool isPuted = false, isRecycled = false;
    Ref<ItemCount> itemCount;
};
struct ShipPropHelpData : Object {
    int propIndex = 0;
    string helpUserName;    // the id of the player who helped
    ShipPropHelpType state = ShipPropHelpType::None;
};

/// A cargo ship: what it asks for, what it brings home, and when.
struct ShipData : Object {
    static constexpr int Places = 4;
    void SetDirty() { onSetDirty(); }
    List<Ref<ItemCount>>& GetProductItems();    // one for each slot
    void CheckProduct();                        // chooses those of a new order
    void Clear();

    Ref<ShipPropHelpData> GetShipPropHelpData(int propIndex) const;
    void MarkNeedPropHelp(int propIndex);
    void MarkExistItemHelp(int propIndex, const string& helpUserId);
    void MarkUsedHelp(int propIndex);
    void ForgetHelp(int propIndex);    // nobody has heard the call
    ShipPropHelpType GetPropHelpState(int propIndex) const;
    string GetHelpUserId(int propIndex) const;

    List<Ref<ShipDataCellItem>> needItems;
    List<Ref<ItemCount>> productItems;
    List<Ref<ShipPropHelpData>> needHelpIndexs;
    double startTime = 0, needTime = -1;    // seconds; minutes while it is being loaded; -1: nobody has said yet
    bool isTransporting = false;
    int tradeSubmitIndex = -1;    // which of the player's trades this is
    Action<> onSetDirty;
};
