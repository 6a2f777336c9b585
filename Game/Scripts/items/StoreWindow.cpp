/*
 * Shows what the player keeps, on one tab for products and one for packages, with a panel of
 * details for the chosen item. Choosing a tab sets tag and loads the matching list from SLGModule;
 * a change of any item loads it again. When the store is full and no upgrade can be paid, the list
 * opens the details of the largest stock by itself. StorePropCount keeps the fill bar current from
 * item, level and buff events, and two small helpers put icons on images.
 */
#include "items/StoreWindow.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"
#include "items/ItemInfoWindow.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/lists/ChosenLook.h"
#include "ui/widgets/PointDownOutArea.h"
#include "util/FloatEx.h"

DESCRIBE(PropTagSelectItemUI, SelectItemUI);
DESCRIBE(PropTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(PropSelectItemUI, SelectItemUI);
DESCRIBE(PropSelectUI, BaseGameSelectUIAT);
DESCRIBE(StorePropCount, BaseObject, propCountLabel, progressBar, levelUpLook, OnClickLevelUpButton);
DESCRIBE(PropListUIControl, BaseObject, propSelectUI, propTagSelectUI, levelUpActive, (emptyTip), itemInfoUI);
DESCRIBE(ItemIconUI, BaseObject, itemId, (icon));
DESCRIBE(CircleIconUI, BaseObject, circleBg, icon);

void PropTagSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto texts = LocalizationManager::Instance();
    SetData(GetIData<PropTagSelectData>()->propTagUIType == PropTagUIType::Package
                ? texts->CheckLocalization("包裹", "UI_Store_Packages")
                : texts->CheckLocalization("产品", "UI_Store_Products"));
}
void PropSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto item = GetIData<PropSelectData>()->itemCount;
    SetData(item->GetIcon());
    if (!textUI) return;    // it only shows what it is
    // Timed items show a time instead of a count, taken from SLGModule by item id.
    const bool isTime = ItemCfg::Instance()->IsItemType(item->ItemId, ItemType::TimingItem);
    SetData(isTime ? FloatEx::ShortTime(SLGModule->GetItemFloatValue(item->ItemId)) : Format("{0}", item->Count));
}

// ---- how full it is

void StorePropCount::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &StorePropCount::OnPropChanged});
    Listen(SLGModule->SLGEventCenter, SLGEventName::StoreLevelUp, {this, &StorePropCount::UpdatePropCount});
    // Buffs are listened to as well as level-ups, so that the shown maximum follows both.
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &StorePropCount::UpdatePropCount});
    UpdatePropCount();
}
void StorePropCount::UpdatePropCount() {
    const int held = SLGModule->GetStoreCount(), most = SLGModule->GetStoreMaxCount();
    propCountLabel->ChangeText(Format("{0}/{1}", held, most));
    // 45 of 60 fills the bar to 0.75. Without any capacity it shows full, which also avoids a
    // division by zero.
    progressBar->Fill(most > 0 ? float(held) / float(most) : 1);
    levelUpLook->Show(SLGModule->CanPayStoreLevelUp());
}
void StorePropCount::OnClickLevelUpButton() { SLGModule->ShowStoreLevelUp(); }

// ---- the list

void PropListUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &PropListUIControl::OnPropChanged});
}
void PropListUIControl::Open(Ref<StoreWindowParam> param) {
    // The callback must stand before SetSelectIndex below, since the first selection loads the
    // items through it.
    propTagSelectUI->OnChangedIndex = {this, &PropListUIControl::OnChangedTagIndex};
    propTagSelectUI->OpenEach(
        List{PropTagUIType::Product, PropTagUIType::Package}, [](auto type, auto& entry) { entry->propTagUIType = type; });
    // The index follows the order of the list above: products are 0, packages 1. Anything but
    // Package opens on products.
    propTagSelectUI->SetSelectIndex(param->propTagUIType == PropTagUIType::Package ? 1 : 0);
    // A press outside the details closes them and clears the selection. The weak reference keeps
    // the action from holding the control alive.
    itemInfoUI->GetComponent<PointDownOutArea>()->onPointDownAction = {Weak(this), [this] { SetItemInfoActive(false); }};
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // Put off by a frame, so that the newly filled list can settle before it is scrolled to
        // its top and an item in it is picked.
        propSelectUI->GetComponent<ScrollView>()->NormalizedPosition({0, 1});
        OfferToSell();
    }});
}
void PropListUIControl::OnPropChanged(string) {
    // Loading comes first, because it closes the details of an item that has run out. OfferToSell
    // does nothing while details are open, so in the other order the next item wouldn't be
    // offered.
    LoadItems();
    OfferToSell();    // one sold is seldom enough
}
/// What he has most of, if only that makes room.
void PropListUIControl::OfferToSell() {
    // It stays quiet on the package tab, while the player is reading details, while there is room,
    // and when he could pay for a larger store instead.
    if (tag != PropTagUIType::Product || itemInfoUI->entity->IsActive() || SLGModule->HasRoomInStore() ||
        SLGModule->CanPayStoreLevelUp())
        return;
    auto goods = propSelectUI->GetListAT();
    // The minus sign sorts the largest count first: stocks of 3, 12 and 7 get the keys -3, -12 and
    // -7, so 12 leads.
    goods.SortBy([](auto& entry) { return -entry->template GetIData<PropSelectData>()->itemCount->Count; });
    if (!goods.IsEmpty()) OnSelectProp(goods[0]);
}
void PropListUIControl::OnChangedTagIndex(Ref<PropTagSelectItemUI> item) {
    AudioModule->PlayEffect(AudioKey::Effect_AchievementTag);
    // The tag has to be set before LoadItems, which picks its source by it.
    tag = item->GetIData<PropTagSelectData>()->propTagUIType;
    levelUpActive->SetActive(tag == PropTagUIType::Product);
    // Details of an item from the other tab must not stay open over the new list.
    SetItemInfoActive(false);
    LoadItems();
}
void PropListUIControl::LoadItems() {
    const auto items = tag == PropTagUIType::Package ? SLGModule->GetPackageItems() : SLGModule->GetProductItems();
    propSelectUI->OpenEach(
        items, [](auto& item, auto& entry) { entry->itemCount = item; }, {this, &PropListUIControl::OnSelectProp});
    if (emptyTip) emptyTip->SetActive(items.IsEmpty());
    // Details stay open as long as their item is still listed, so selling part of a stock doesn't
    // close them.
    if (!items.Any([this](auto& item) { return item->ItemId == itemInfoUI->itemId; })) SetItemInfoActive(false);
}
void PropListUIControl::OnSelectProp(Ref<PropSelectItemUI> item) {
    // The entry's entity goes along with the item id, so the panel knows which entry it was opened
    // from.
    itemInfoUI->Show(item->GetIData<PropSelectData>()->itemCount->ItemId, item->entity);
}
void PropListUIControl::SetItemInfoActive(bool isOn) {
    itemInfoUI->entity->SetActive(isOn);
    // Closing the details also takes the selection off the list, so the two don't disagree.
    if (!isOn) propSelectUI->SelectIndex(-1);
}

// ---- icons

void ItemIconUI::OnEnable() {
    BaseObject::OnEnable();
    // Applies an id that was set beforehand, without a call from outside.
    SetItemId(itemId);
}
void ItemIconUI::SetItemId(const string& id) {
    itemId = id;
    // The image is looked up on the same object on first need, so SetItemId also works before
    // OnEnable.
    if (!icon) icon = GetComponent<Image>();
    if (!icon) return LogError("请检查脚本物体是否已挂载Image => {0}", itemId);
    // An empty id leaves the present sprite as it is.
    if (!itemId.empty()) icon->sprite = ModuleControl::ItemModule->GetItemIcon(itemId);
}
void CircleIconUI::SetData(const Ref<Sprite>& sprite, Color iconColor, Color bgColor) {
    // Stands for "leave this colour alone". Fully transparent black therefore can't be set through
    // this method, while any other colour is applied.
    static const Color none{0, 0, 0, 0};
    icon->sprite = sprite;
    if (!(iconColor == none)) icon->color = iconColor;
    if (!(bgColor == none)) circleBg->color = bgColor;
}
