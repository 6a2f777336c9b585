#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AnimData;
struct Favorability;
struct FriendFigure;
struct Image;
struct LocalizationLabel;

struct GiftItemData : SelectItemData {
    string itemID;
    int count = 0;           // that are left in the bag
    bool isLoved = false;    // he does, and the player knows
};
struct GiftItem : PlaySelectItemUIAT<GiftItemData> {
    void OnLoadData() override;
    Ref<Image> giftIcon;
    Ref<LocalizationLabel> countText;
    Ref<Entity> loved;
};
struct GiftItemSelectUI : ScrollSelectUIAT<GiftItem, GiftItemData> {};

/// One of the gifts that may be given today: chosen, still free, or given.
struct GiveGiftItem : BaseObject {
    void Show(const string& itemId, bool isGiven);
    void ClickGift();
    Ref<Image> icon;
    Ref<Entity> free, given;
    string itemID;
    Action<> taken;    // back out of its place
};

struct AnimalGiftUI : BaseObject, ModuleControl {
    void Open();
    void ConfirmGiveGift();
    Ref<LocalizationLabel> Title, leftToday;
    Ref<FriendFigure> animal;
    Ref<Favorability> favorability;
    Ref<GiftItemSelectUI> giftItemSelectUI;
    List<Ref<GiveGiftItem>> giveGiftItems;
    Ref<Entity> nothing;    // there is nothing to give
private:
    void OnPick(Ref<GiftItem> item);
    void TakeBack();
    void Refresh();
    Ref<AnimData> receiver;
    string giveInfo;    // a friend gets one a day
};
/// Gives something to the friend who is being looked at.
struct AnimalGiftWindow : WindowOf<AnimalGiftWindow, AnimalGiftUI> {};
