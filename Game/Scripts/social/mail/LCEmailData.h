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
    DateTime updatedTime, expirationDate;                // it can be had until then
    Ref<EmailItems> items = New<EmailItems>();
    int effectDayCount = 0;                              // days in which it can be used, once it is there
    List<string> infoMembers;                            // whom it is for, or who has written its code
    bool isToAll = false;
    string redeemCode;
};

struct LCEmailData : BaseVokLCObject {
    LCEmailData() : BaseVokLCObject(LCClassName::LCEmailData) {}
    void ReadAll() const override { CastData(); }
    string Title() const { return GetString("Title"); }
    void Title(const string& value) { SetString("Title", value); }
    string Sender() const { return GetString("Sender"); }
    void Sender(const string& value) { SetString("Sender", value); }
    string Info() const { return GetString("Info"); }
    void Info(const string& value) { SetString("Info", value); }
    DateTime ExpirationDate() const { return GetDateTime("ExpirationDate"); }
    void ExpirationDate(const DateTime& value) { SetDateTime("ExpirationDate", value); }
    Ref<EmailItems> Items() const { return GetJsonObject<Ref<EmailItems>>("Items"); }
    void Items(const Ref<EmailItems>& value) { SetJsonObject("Items", value); }
    int EffectDayCount() const { return GetInt("EffectDayCount"); }
    void EffectDayCount(int value) { SetString("EffectDayCount", Text(value)); }
    List<string> InfoMembers() const { return GetJsonObject<List<string>>("InfoMembers"); }
    void InfoMembers(const List<string>& value) { SetJsonObject("InfoMembers", value); }
    bool IsToAll() const { return GetBool("IsToAll"); }
    void IsToAll(bool value) { Set("IsToAll", value); }
    string RedeemCode() const { return GetString("RedeemCode"); }
    void RedeemCode(const string& value) { SetString("RedeemCode", value); }

    void LoadData(const Ref<LocalEmailData>& emailInfo);
    Ref<LocalEmailData> CastData() const;
};
