/*
 * Lets the player choose one gift and give it to a friend. The choice lives in giveInfo as an item
 * id, empty when nothing is chosen; picking and taking back only change it and call Refresh, which
 * redraws list, places and count from it. Nothing is given until ConfirmGiveGift passes the choice
 * to AnimalModule.
 */
#include "animals/gifts/AnimalGiftWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/Favorability.h"
#include "animals/FriendFigure.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "items/ItemModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(GiftItem, PlaySelectItemUI, giftIcon, countText, loved);
DESCRIBE(GiftItemSelectUI, BaseScrollSelectUIAT);
DESCRIBE(GiveGiftItem, BaseObject, icon, free, given, ClickGift);
DESCRIBE(
    AnimalGiftUI, BaseObject, Title, leftToday, animal, favorability, giftItemSelectUI, giveGiftItems, nothing, ConfirmGiveGift);

void GiftItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    giftIcon->sprite = ModuleControl::ItemModule->GetItemIcon(IData->itemID);
    // A gift can be listed with a count of 0: when the only one owned is the one chosen. It turns
    // grey.
    giftIcon->color = IData->count > 0 ? Color(1, 1, 1, 1) : Color(0.7f, 0.7f, 0.7f, 1);
    countText->ChangeText(IData->count);
    loved->SetActive(IData->isLoved);
}

void GiveGiftItem::Show(const string& itemId, bool isGiven) {
    itemID = itemId;
    icon->entity->SetActive(!itemId.empty());
    if (!itemId.empty()) icon->sprite = ModuleControl::ItemModule->GetItemIcon(itemId);
    given->SetActive(isGiven);
    free->SetActive(!isGiven && itemId.empty());
}
void GiveGiftItem::ClickGift() {
    // An empty place has nothing to return, so its tap does nothing.
    if (!itemID.empty()) taken();
}

void AnimalGiftUI::Open() {
    receiver = AnimalModule->GetSelectAnimData_UI();
    giveInfo.clear();
    // If the selected friend is missing or still locked, the first unlocked one receives the gift.
    // With none unlocked, receiver stays null, and the methods below check for that.
    if (!receiver || !AnimalModule->CheckIsUnlockAnimal(receiver->npcUnit)) {
        const auto known = AnimalModule->GetUnlockAnimlist();
        receiver = known.IsEmpty() ? nullptr : known[0];
    }
    for (auto& place : giveGiftItems) place->taken = {Weak(this), &AnimalGiftUI::TakeBack};
    animal->entity->SetActive(bool(receiver));
    if (receiver) {
        Title->ChangeText(Format(Localized("送给{0}"), receiver->animalName()));
        animal->Show(receiver->npcUnit, "normal_eager");
    }
    Refresh();
}

void AnimalGiftUI::Refresh() {
    const auto gifts = AnimalGiftCfg::Instance()->GetOwned();
    nothing->SetActive(gifts.IsEmpty());
    giftItemSelectUI->OpenEach(gifts, [this](const string& itemId, const Ref<GiftItemData>& entry) {
        entry->itemID = itemId;
        // The comparison counts as 1 for the chosen gift, so owning 3 shows 2 while one lies in
        // the place.
        entry->count = ItemModule->GetItemCount(itemId) - (itemId == giveInfo);
        entry->isLoved = receiver && AnimalModule->IsUnlockIdealGift(receiver->npcUnit, itemId);
    }, {Weak(this), &AnimalGiftUI::OnPick});

    const int left = std::max(0, AnimalModule->GetGiftCount());
    // Only the first place can hold the choice. With three places and 2 gifts left, the first two
    // are open and the third is marked as given.
    for (int i = 0; i < giveGiftItems.Count(); ++i) giveGiftItems[i]->Show(i == 0 ? giveInfo : string(), i >= left);
    leftToday->ChangeText(Format(Localized("今天还能送 {0} 份"), left));
    if (receiver) favorability->UpdateFavorability(receiver->npcUnit);
}
void AnimalGiftUI::OnPick(Ref<GiftItem> item) {
    if (!receiver) return;
    if (const string reason = AnimalModule->WhyNoGift(receiver->npcUnit); !reason.empty()) return TopMiddleMessage::Show(reason);
    const string itemId = item->GetIData()->itemID;
    // Tapping the chosen gift again takes it back; tapping another replaces it.
    giveInfo = giveInfo == itemId ? string() : itemId;
    Refresh();
}
void AnimalGiftUI::TakeBack() {
    giveInfo.clear();
    Refresh();
}

void AnimalGiftUI::ConfirmGiveGift() {
    if (!receiver) return;
    // Asked again, because a reason may have come up since the gift was picked.
    if (const string reason = AnimalModule->WhyNoGift(receiver->npcUnit); !reason.empty()) return TopMiddleMessage::Show(reason);
    if (giveInfo.empty()) return TopMiddleMessage::Show("需要添加礼物");
    // The choice is emptied before giving, so that each Refresh below shows a free place and takes
    // nothing off the count.
    const string gift = std::exchange(giveInfo, {});
    if (!ItemModule->HasItem(gift)) return Refresh();
    const bool isLoved = AnimalModule->GiveAnimalGift(receiver->npcUnit, gift);
    animal->Play(isLoved ? "act_emoji_heart" : "act_greet");
    AudioModule->PlayEffect(AudioKey::Effect_Giftpackage);
    Refresh();
    // Must follow Refresh, which writes the remaining count into the same label; the thanks stay
    // until the next Refresh.
    leftToday->ChangeText(AnimalModule->GetGiftThanks(receiver->npcUnit, gift));
}
