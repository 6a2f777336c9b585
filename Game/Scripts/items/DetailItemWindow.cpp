/*
 * Shows the details of an item or a building and opens that window from a tap on a picture. The
 * trigger takes the id from the name of the sprite and passes it through ShowItem to the control's
 * Open, which looks among the items first and then among the buildings. For items the count stays
 * current through the change event; for buildings it is written once, on opening.
 */
#include "items/DetailItemWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "ui/Controls.h"

DESCRIBE(DetailItemUIControl, BaseObject, itemNameLabel, hasCountLabel, itemDescLabel, itemIcon, propRequiredSelectUI, where);
DESCRIBE(DetailItemUITrigger, BaseUIComponentEventTrigger);

// ---- the window

void DetailItemUIControl::OnEnable() {
    BaseObject::OnEnable();
    // The event's argument is ignored, so a change to any item rereads the count of the one on
    // show.
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateHasItemCount(); }});
    UpdateHasItemCount();    // back from where one gets it
}
void DetailItemUIControl::Open(Ref<DetailItemUIParam> param) {
    const string& id = param->needPropId;
    const auto item = ItemCfg::Instance()->HasData(id) ? ItemModule->GetItemVO(id) : nullptr;
    // Buildings are found by the name of their picture, and only if no item has this id; an item
    // therefore wins when both match.
    const auto building = item ? nullptr : BuildingObjectSceneInfoCfg::Instance()->GetVOByIcoName(id);
    if (!item && !building)
        LogError("{0} 不属于Item表或BuildingObjectSceneInfo表，需要扩展DetailItemUIControl以支持该类型道具", id);
    // Left empty for a building, which keeps UpdateHasItemCount from overwriting the building
    // count written below.
    itemId = item ? id : string();
    itemNameLabel->ChangeText(item ? item->Name : building ? building->BuildingName : string());
    itemDescLabel->ChangeText(item ? item->Desc : building ? building->Desc : string());
    itemIcon->sprite = item ? item->GetIcon() : building ? building->GetIcon() : nullptr;
    // A building gets its count here; for an item the label is cleared and then filled by the call
    // that follows.
    hasCountLabel->ChangeText(
        building ? Format(Localized("已拥有：{0}"), PlayerModule->GetBuildingObjectCount(building->BuildingId)) : string());
    UpdateHasItemCount();
    const auto sources = ItemModule->GetItemSourceData(item, 0, false);
    where->SetActive(!sources.IsEmpty());
    propRequiredSelectUI->entity->SetActive(!sources.IsEmpty());
    propRequiredSelectUI->Open(sources);
}
void DetailItemUIControl::UpdateHasItemCount() {
    // Also does nothing if OnEnable runs before the first Open, when no id is set yet.
    if (!itemId.empty()) hasCountLabel->ChangeText(Format(Localized("已拥有：{0}"), ItemModule->GetItemCount(itemId)));
}

// ---- the way to it

void DetailItemUITrigger::OnInit() {
    const auto image = ImageUI();
    if (image && image->sprite) itemId = image->sprite->Name();    // icons are named after their items
    else LogError(" Image is null => {0}", entity->Path("/"));
}
void DetailItemUITrigger::OnPointerClick(Ref<PointerEvent>) {
    // Without an id or an image there is nothing to show, so the tap ends in a log entry.
    if (itemId.empty() || !ImageUI()) return LogError("{0} 图片id为空", entity->Parent() ? entity->Parent()->name : string());
    OnInit();    // it may show another one by now
    DetailItemWindow::ShowItem(itemId);
}
void DetailItemWindow::ShowItem(const string& itemId) {
    auto param = New<DetailItemUIParam>();
    param->needPropId = itemId;
    Instance()->Show(param);
}
