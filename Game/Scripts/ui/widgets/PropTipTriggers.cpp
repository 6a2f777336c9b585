/*
 * Shows a bubble while a finger is down on a picture, and hides it when the finger lifts or the
 * object is disabled. One handler works out the item from the sprite's name; the other shows what
 * SetData or the template gave it. Both note in isShown that they opened the bubble, since the
 * shared one may belong to another trigger by the time they close. With showOnTop the pressed
 * entity also moves up to its grandparent and goes back on release.
 */
#include "ui/widgets/PropTipTriggers.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "ui/messages/PropDowningTip.h"

DESCRIBE(PropDowningTipUIHandler, BaseUIComponentEventTrigger);
DESCRIBE(PropDowingTipsUITrigger, BaseUIComponentEventTrigger, (propDowningTipsSelectUI), isMessage, (showOnTop), title, desc);

/// Icons are named after their items. A plan shows its building.
static string ItemOf(const Ref<Sprite>& icon) {
    // A null icon gives an empty id, and a sprite named after an item gives that name; what is
    // left goes through the search below.
    if (!icon || ItemCfg::Instance()->HasData(icon->Name())) return icon ? icon->Name() : string();
    // Compares names of pictures, so if several plans share one, the first in the cache is taken.
    for (auto& [planId, building] : BuildingObject_UnlockCfg::Instance()->itemIdToBuildingIdCache)
        if (const auto picture = ItemCfg::Instance()->GetData(planId)->GetIcon(); picture && picture->Name() == icon->Name())
            return planId;
    return {};
}
void PropDowningTipUIHandler::OnPointerDown(Ref<PointerEvent>) {
    const auto image = ImageUI();
    const string itemId = ItemOf(image ? image->sprite : nullptr);
    const auto tip = PropDowningTip::Instance();
    if (!tip || itemId.empty()) return;
    const auto item = ItemCfg::Instance()->GetData(itemId);
    tip->ShowTip(item->Name, FishingShopItemCfg::Describe(*item), entity->Position());
    isShown = true;
}
void PropDowningTipUIHandler::OnPointerUp(Ref<PointerEvent>) { CloseTip(); }
void PropDowningTipUIHandler::OnDisable() {
    BaseUIComponentEventTrigger::OnDisable();
    CloseTip();    // its window has closed under the finger
}
void PropDowningTipUIHandler::CloseTip() {
    // Reads and clears the flag in one step, so a release followed by OnDisable closes the tip
    // once.
    if (!std::exchange(isShown, false)) return;
    if (auto tip = PropDowningTip::Instance()) tip->CloseTip();
}

void PropDowingTipsUITrigger::SetData(const string& itemId) {
    auto item = New<ItemCount>();
    item->ItemId = itemId;
    item->Count = 1;
    SetData(item);
}
void PropDowingTipsUITrigger::SetData(const string& name, const string& words) {
    title = name;
    desc = words;
}
void PropDowingTipsUITrigger::OnPointerDown(Ref<PointerEvent>) {
    if (!isMessage && itemCounts.IsEmpty()) return LogError("待显示道具为空，请赋值");
    if (isMessage) ShowTip();
    else ShowPropsTip();
    if (showOnTop) Rise();
}
void PropDowingTipsUITrigger::OnPointerUp(Ref<PointerEvent>) {
    CloseTip();
    Sink();
}
void PropDowingTipsUITrigger::OnDisable() {
    BaseUIComponentEventTrigger::OnDisable();
    // Closes the bubble but leaves a raised entity where it is; OnInit puts that back.
    CloseTip();
}
void PropDowingTipsUITrigger::OnInit() {
    CloseTip();
    Sink();    // its window closed under the finger
}
void PropDowingTipsUITrigger::Rise() {
    const auto row = entity->Parent();
    // A set ownParent means it is up already, and a second press must not overwrite the remembered
    // place. Without a grandparent there is nowhere to rise to.
    if (ownParent || !row || !row->Parent()) return;
    ownParent = row;
    // Noted before SetParent, after which the index would count among other siblings.
    ownPlace = entity->SiblingIndex();
    entity->SetParent(row->Parent());
}
void PropDowingTipsUITrigger::Sink() {
    if (!ownParent) return;
    entity->SetParent(std::exchange(ownParent, nullptr));
    // The index belongs to the old row, so it is set after the entity is back there.
    entity->SiblingIndex(ownPlace);
}
Ref<PropDowningTipsSelectUI> PropDowingTipsUITrigger::Bubble() const {
    // A bubble of its own goes before the shared one; the result is null if there is neither.
    if (propDowningTipsSelectUI) return propDowningTipsSelectUI;
    const auto shared = PropDowningTip::Instance();
    return shared ? shared->propTipInfo : nullptr;
}
void PropDowingTipsUITrigger::ShowTip() {
    const auto bubble = Bubble();
    if (!bubble) return;
    isShown = true;
    // Items go before words: title and desc are used while itemCounts is empty, and of several
    // items the first is described.
    if (!itemCounts.IsEmpty()) {
        const auto item = ItemCfg::Instance()->GetData(itemCounts[0]->ItemId);
        bubble->ShowTip(item->Name, FishingShopItemCfg::Describe(*item), entity->Position());
    } else if (!title.empty()) bubble->ShowTip(title, desc, entity->Position());
}
void PropDowingTipsUITrigger::ShowPropsTip() {
    const auto bubble = Bubble();
    if (!bubble) return;
    isShown = true;
    bubble->ShowPropsTip(itemCounts, entity->Position());
}
void PropDowingTipsUITrigger::CloseTip() {
    const bool isOwn = bool(propDowningTipsSelectUI);
    // Its own bubble is hidden even if this trigger did not show it, as when OnInit calls; the
    // shared one is hidden just by the trigger that opened it.
    if (!std::exchange(isShown, false) && !isOwn) return;    // the shared one may be another's now
    if (auto bubble = Bubble()) bubble->Hide();
}
