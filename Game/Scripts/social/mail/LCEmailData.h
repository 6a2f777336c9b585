#pragma once
#include "online/BaseVokLCObject.h"

struct ItemCount;

/// What lies in a letter.
struct EmailItems : Object {
    List<Ref<ItemCount>> itemList;
};

/// A letter as the mailbox keeps it.
struct LocalEmailData : Object {
    bool HasItems() const { return items && !items->itemList.IsEmpty(); }
    string objectId;
    string title, sender, info;
    DateTime sentTime, updatedTime, expirationDate;    // it can be had until then
    Ref<EmailItems> items = New<EmailItems>();
    int effectDayCount = 0;      // days in which it can be used, once it is there
    List<string> infoMembers;    // whom it is for, or who has written its code
    bool isToAll = false;
    string redeemCode;
};

struct LCEmailData : BaseVokLCObject {
    LCEmailData() : BaseVokLCObject(LCClassName::LCEmailData) {}
    void ReadAll() const override { CastData(); }
    COLUMNS(string, Title, Sender, Info, RedeemCode, SentFor);
    COLUMNS(DateTime, ExpirationDate);
    COLUMNS(Ref<EmailItems>, Items);
    COLUMNS(int, EffectDayCount);
    COLUMNS(List<string>, InfoMembers);
    COLUMNS(bool, IsToAll);

    void LoadData(const Ref<LocalEmailData>& emailInfo);
    Ref<LocalEmailData> CastData() const;
};
