#include "ui/widgets/PropTipTriggers.h"
#include "config/items/ItemCfg.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "ui/messages/PropDowningTip.h"

DESCRIBE(PropDowningTipUIHandler, BaseUIComponentEventTrigger);
DESCRIBE(PropDowingTipsUITrigger, BaseUIComponentEventTrigger, propDowningTipsSelectUI, isMessage, title, desc);

void PropDowningTipUIHandler::OnPointerDown(Ref<PointerEvent>) {
    const auto image = ImageUI();
    const string itemId = image && image->sprite ? image->sprite->Name() : "";       // icons are named after their items
    const auto tip = PropDowningTip::Instance();
    if (!tip || !ItemCfg::Instance()->HasData(itemId)) return;
    const auto item = ItemCfg::Instance()->GetData(itemId);
    tip->ShowTip(item->Name, item->Desc, entity->Position());
    isShown = true;
}
void PropDowningTipUIHandler::OnPointerUp(Ref<PointerEvent>) { CloseTip(); }
void PropDowningTipUIHandler::OnDisable() {
    BaseUIComponentEventTrigger::OnDisable();
    CloseTip();                                              // its window has closed under the finger
}
void PropDowningTipUIHandler::CloseTip() {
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
    if (isMessage) return ShowTip();
    if (itemCounts.IsEmpty()) return LogError("待显示道具为空，请赋值");
    ShowPropsTip();
}
void PropDowingTipsUITrigger::ShowTip() {
    if (!itemCounts.IsEmpty()) {
        const auto item = ItemCfg::Instance()->GetData(itemCounts[0]->ItemId);
        propDowningTipsSelectUI->ShowTip(item->Name, item->Desc, entity->Position());
    } else if (!title.empty()) propDowningTipsSelectUI->ShowTip(title, desc, entity->Position());
}
void PropDowingTipsUITrigger::ShowPropsTip() { propDowningTipsSelectUI->ShowPropsTip(itemCounts, entity->Position()); }
void PropDowingTipsUITrigger::CloseTip() { if (propDowningTipsSelectUI) propDowningTipsSelectUI->Hide(); }
