/*
 * Shows one item's name, text, count and remaining time, with buttons to sell or use it. The panel
 * works in its own window, placed beside the touched item, or inside the warehouse list; Hide and
 * the look of the sell button depend on which. Show fills everything and remembers the item and
 * its place, so that a change in its count can run Show again. The countdown has its own update,
 * driven by the time event.
 */
#include "items/ItemInfoWindow.h"
#include "graphics/Sprite.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "items/StoreWindow.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/TipsModule.h"
#include "ui/lists/ChosenLook.h"
#include "util/FloatEx.h"

DESCRIBE(ItemInfoUI, BaseObject, nameLabel, descLabel, ownedLabel, timeLimitedTipLabel, icon, sellBtn, useBtn, timeLimitedTip,
    (topArrow), (downArrow), ClickSellBtn, ClickUseBtn);

// Places with a rect already have screen positions; things in the world go through the camera.
static Vector3 OnScreen(const Ref<Entity>& place) {
    return place->rect ? place->Position() : Vector3(ModuleControl::CameraModule->WorldToScreenPoint(place->Position()));
}

void ItemInfoUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(TimeModule->TimeEvent, TimeEventName::TimeLimitItemCountdown, {this, &ItemInfoUI::UpdateLimitTimeCountdown});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &ItemInfoUI::OnPropChanged});
}
void ItemInfoUI::OnPropChanged(string changedId) {
    // Passing the same id again refreshes the panel without the selection sound.
    if (changedId == itemId) Show(itemId, objTransform);
}
void ItemInfoUI::Hide() {
    // In the warehouse the list owns the panel and only switches it off; elsewhere the window
    // closes.
    if (auto store = FindComponentAbove<PropListUIControl>()) store->SetItemInfoActive(false);
    else ItemInfoWindow::Instance()->Close();
}

void ItemInfoUI::Show(const string& id, const Ref<Entity>& place) {
    // Compared before itemId is overwritten, or the sound below would never play.
    const bool isNew = itemId != id;
    itemId = id;
    objTransform = place;
    entity->SetActive(true);
    SetPosition();
    const auto item = ItemModule->GetItemVO(id);
    nameLabel->ChangeText(item->Name);
    descLabel->ChangeText(item->Desc);
    icon->sprite = item->GetIcon();
    ownedLabel->ChangeText(Format(
        "{0}{1}", LocalizationManager::Instance()->CheckLocalization("已拥有 ", "UI_Item_Owned"), ItemModule->GetItemCount(id)));
    sellBtn->SetActive(SLGModule->IsStoreItem(id));
    // The button stands out only within the warehouse, and only when that is full.
    sellBtn->GetComponent<ChosenLook>()->Show(FindComponentAbove<PropListUIControl>() && !SLGModule->HasRoomInStore());
    useBtn->SetActive(SLGModule->IsUseItem(id));
    if (isNew) AudioModule->PlayEffect(AudioKey::Effect_Select_Props);
    UpdateLimitTimeCountdown();
}
void ItemInfoUI::SetPosition() {
    if (!topArrow || !downArrow || !objTransform) return;
    static constexpr float offsetUp = 50, offsetDown = 50, margin = 72;
    const Vector3 at = OnScreen(objTransform);
    const Rect room = entity->Parent()->rect->WorldRect(), own = entity->rect->WorldRect();
    // A thing in the world has no rect and counts as a point, with half 0.
    const float half = (objTransform->rect ? objTransform->rect->WorldRect().height : 0) / 2;
    // An item in the upper half gets the panel underneath, with the top arrow. The pivot then
    // moves to that edge, so y below means the panel's top edge, or its bottom edge in the other
    // case.
    const bool isBelow = at.y >= room.Center().y;
    topArrow->SetActive(isBelow);
    downArrow->SetActive(!isBelow);
    entity->rect->Pivot({0.5f, isBelow ? 1 : 0});
    const float side = own.width / 2 + margin, high = own.height + margin;
    // In a room from 0 to 1000, an item 100 high at y 800 puts the panel's top at 700. At y 520
    // with a panel 500 high it would be 420, but is raised to 572 so that the bottom keeps its
    // margin of 72.
    const float y = isBelow ? std::max(at.y - half - offsetDown, room.y + high)
                            : std::min(at.y + half + offsetUp, room.y + room.height - high);
    // The room must be at least twice side in width, as std::clamp needs ordered bounds. A panel
    // 400 wide in a room of 1000 keeps its centre between 272 and 728.
    entity->Position({std::clamp(at.x, room.x + side, room.x + room.width - side), y, 0});
    // The arrows keep the item's own x, so they still point at it where the panel was pushed
    // inward.
    for (auto& arrow : {topArrow, downArrow}) arrow->Position({at.x, arrow->Position().y, 0});
}
void ItemInfoUI::UpdateLimitTimeCountdown() {
    auto record = ItemModule->GetItemRecord();
    // The time event can come before the first Show, while itemId is still empty. Items without a
    // recorded start get no tip.
    timeLimitedTip->SetActive(!itemId.empty() && record->HasTimeRemainItem(itemId));
    if (!timeLimitedTip->IsActive()) return;
    const auto item = ItemModule->GetItemVO(itemId);
    // Expiry is tested first, so an ended item never shows its date or a countdown of 0.
    timeLimitedTipLabel->ChangeText(ItemModule->IsItemExpired(itemId) ? Localized("已过期")
                                    : HasAny(item->ItemType, ItemType::DateLimitedItem)
                                        ? Format(Localized("{0}到期"), item->LimitDate)
                                        : FloatEx::ShortTime(float(record->GetItemRemainTime(itemId, item->GetLimitTime()))));
}
void ItemInfoUI::ClickSellBtn() {
    auto data = New<BaseShopItemDetailUIParam>();
    data->shopItemId = itemId;
    data->buyMaxCount = ItemModule->GetItemCount(itemId);
    data->showSlider = true;
    data->itemType = ItemCountSelectType::Sell;
    data->autoCloseAfterCallBack = true;
    // The id and place are copied and the callback has no owner, so it does not depend on this
    // panel, which is hidden before the sale is confirmed. The coin tip appears only if the sale
    // succeeded and brought something.
    data->callBack = {nullptr, [id = itemId, place = objTransform](int count) {
        const int coins = ModuleControl::ItemModule->GetSellItemCoin(id, count);
        if (ModuleControl::ItemModule->SellItem(id, count) && place && coins > 0)
            ModuleControl::TipsModule->ShowGetItemTips(ItemCount::Of(ItemId::Coin, coins), OnScreen(place));
    }};
    Hide();
    BaseShopItemDetailWindow::Instance()->Show(data);
}
void ItemInfoUI::ClickUseBtn() {
    // Hide leaves itemId as it is, so it can still be used afterwards.
    Hide();
    ItemModule->UseItem(itemId);
}
