#pragma once
#include "online/BaseVokLCObject.h"

/// The columns of a request for help.
NAMES(HelpItemsKey, HelpId, UserUId, ItemId, ItemCount, HelpCount, ReceiveCount, ShipIndex, PropIndex, IsComplete, IsReceived, HelpUserItems);

/// Who has given something.
struct HelpUserItemCount : Object {
    string userUId, itemId;
    int count = 0;
    List<string> helpUserUIdList;                        // in the order in which they gave
};

/// A player asks his guild for goods.
struct HelpItems : Object {
    string helpId, userUId, itemId;
    int itemCount = 0, helpCount = 0, receiveCount = 0;  // asked for, given, taken
    bool isComplete = false, isReceived = false;
    Ref<HelpUserItemCount> helpUserItems = New<HelpUserItemCount>();
};
/// For a place on one of his ships.
struct HelpItems_Ship : HelpItems {
    int shipIndex = 0, propIndex = 0;
};

struct LCHelpItems : BaseVokLCObject {
    explicit LCHelpItems(string className = LCClassName::HelpItems) : BaseVokLCObject(std::move(className)) {}
    string helpId() const { return GetString(HelpItemsKey::HelpId); }
    void helpId(const string& value) { SetString(HelpItemsKey::HelpId, value); }
    string userUId() const { return GetString(HelpItemsKey::UserUId); }
    void userUId(const string& value) { SetString(HelpItemsKey::UserUId, value); }
    string itemId() const { return GetString(HelpItemsKey::ItemId); }
    void itemId(const string& value) { SetString(HelpItemsKey::ItemId, value); }
    int itemCount() const { return GetInt(HelpItemsKey::ItemCount); }
    void itemCount(int value) { Set(HelpItemsKey::ItemCount, value); }
    int helpCount() const { return GetInt(HelpItemsKey::HelpCount); }
    void helpCount(int value) { Set(HelpItemsKey::HelpCount, value); }
    int receiveCount() const { return GetInt(HelpItemsKey::ReceiveCount); }
    void receiveCount(int value) { Set(HelpItemsKey::ReceiveCount, value); }
    bool IsComplete() const { return GetBool(HelpItemsKey::IsComplete); }
    void IsComplete(bool value) { Set(HelpItemsKey::IsComplete, value); }
    bool IsReceived() const { return GetBool(HelpItemsKey::IsReceived); }
    void IsReceived(bool value) { Set(HelpItemsKey::IsReceived, value); }
    Ref<HelpUserItemCount> helpUserItems() const { return GetJsonObject<Ref<HelpUserItemCount>>(HelpItemsKey::HelpUserItems); }
    void helpUserItems(const Ref<HelpUserItemCount>& value) { SetJsonObject(HelpItemsKey::HelpUserItems, value); }

    void LoadHelpItems(const Ref<HelpItems>& lcObject);
    Ref<HelpItems> ToHelpItems() const;
    void SetValueToHelpItems(const Ref<HelpItems>& helpItems) const;
};
struct LCHelpItems_Ship : LCHelpItems {
    LCHelpItems_Ship() : LCHelpItems(LCClassName::HelpItems_Ship) {}
    int shipIndex() const { return GetInt(HelpItemsKey::ShipIndex); }
    void shipIndex(int value) { Set(HelpItemsKey::ShipIndex, value); }
    int propIndex() const { return GetInt(HelpItemsKey::PropIndex); }
    void propIndex(int value) { Set(HelpItemsKey::PropIndex, value); }

    void LoadHelpItems_Ship(const Ref<HelpItems_Ship>& lcObject);
    Ref<HelpItems_Ship> ToHelpItems_Ship() const;
};
