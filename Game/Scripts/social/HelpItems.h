#pragma once
#include "online/BaseVokLCObject.h"

/// The columns of a request for help.
NAMES(HelpItemsKey, HelpId, UserUId, ItemId, ItemCount, HelpCount, ReceiveCount, ShipIndex, PropIndex, IsComplete, IsReceived,
    HelpUserItems);

/// Who has given something.
struct HelpUserItemCount : Object {
    string userUId, itemId;
    int count = 0;
    List<string> helpUserUIdList;    // in the order in which they gave
};

/// A player asks his guild for goods.
struct HelpItems : Object {
    string helpId, userUId, itemId;
    int itemCount = 0, helpCount = 0, receiveCount = 0;    // asked for, given, taken
    bool isComplete = false, isReceived = false;
    Ref<HelpUserItemCount> helpUserItems = New<HelpUserItemCount>();
};
/// For a place on one of his ships.
struct HelpItems_Ship : HelpItems {
    int shipIndex = 0, propIndex = 0;
};

struct LCHelpItems : BaseVokLCObject {
    explicit LCHelpItems(string className = LCClassName::HelpItems) : BaseVokLCObject(std::move(className)) {}
    COLUMNS(string, (helpId, "HelpId"), (userUId, "UserUId"), (itemId, "ItemId"));
    COLUMNS(int, (itemCount, "ItemCount"), (helpCount, "HelpCount"), (receiveCount, "ReceiveCount"));
    COLUMNS(bool, IsComplete, IsReceived);
    COLUMNS(Ref<HelpUserItemCount>, (helpUserItems, "HelpUserItems"));

    void LoadHelpItems(const Ref<HelpItems>& lcObject);
    Ref<HelpItems> ToHelpItems() const;
    void SetValueToHelpItems(const Ref<HelpItems>& helpItems) const;
};
struct LCHelpItems_Ship : LCHelpItems {
    LCHelpItems_Ship() : LCHelpItems(LCClassName::HelpItems_Ship) {}
    COLUMNS(int, (shipIndex, "ShipIndex"), (propIndex, "PropIndex"));

    void LoadHelpItems_Ship(const Ref<HelpItems_Ship>& lcObject);
    Ref<HelpItems_Ship> ToHelpItems_Ship() const;
};
