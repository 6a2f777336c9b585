/*
 * Lets the player open several packs at once and take one kind of reward from them. Open() keeps
 * the parameter and LoadData() sets the slider to the packs held and fills the list; a choice in
 * the list is copied into selectedItem. Confirming hands reward and pack count to the caller's
 * onGet, then loads again or closes.
 */
#include "items/SelectPackWindow.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(SelectPackSelectItemUI, SelectItemUI, countText);
DESCRIBE(SelectPackSelectUI, BaseGameSelectUIAT);
DESCRIBE(SelectPackUIControl, BaseAddRemoveSlideCount, selectUI, slider, sliderLabel, chooseLabel, OnSliderValueChanged,
    OnClickConfirm);

void SelectPackSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto& content = GetIData<SelectPackSelectData>()->itemCount;
    const auto item = ItemCfg::Instance()->GetData(content->ItemId);
    SetData(item->Name, item->GetIcon());
    countText->ChangeText(content->Count);
}

void SelectPackUIControl::Open(Ref<SelectPackUIParam> opened) {
    param = opened;
    LoadData();
}
void SelectPackUIControl::LoadData() {
    // The chosen index is read before the list is refilled below, so the choice outlasts a
    // confirmation.
    const int held = ItemModule->GetItemCount(param->packId), chosen = selectUI->SelectIndex();
    slider->minimum = 1;
    slider->maximum = float(std::max(held, 1));
    slider->Value(1);
    // Called directly, because the label must show the new maximum even if the slider already
    // stood at 1.
    OnSliderValueChanged(slider->Value());
    selectUI->OnChangedIndex = {Weak(this), &SelectPackUIControl::OnChangeIndex};
    selectUI->OpenEach(ItemModule->GetItemVO(param->packId)->ItemList, [](auto& item, auto& entry) { entry->itemCount = item; });
    // No choice, a negative index, becomes the first reward.
    selectUI->SetSelectIndex(std::max(chosen, 0));
}
void SelectPackUIControl::OnSliderValueChanged(float) {
    sliderLabel->ChangeText(
        Format(Localized("使用{0}个，剩余{1}个"), ToInt(slider->Value()), ToInt(slider->maximum - slider->Value())));
}
void SelectPackUIControl::OnChangeIndex(Ref<SelectPackSelectItemUI> entry) {
    // A copy, so it doesn't depend on the entry's data. A null entry clears the choice.
    selectedItem = entry ? New<ItemCount>(*entry->GetIData<SelectPackSelectData>()->itemCount) : nullptr;
    chooseLabel->ChangeText(Format(Localized("从下方奖励中选择1种（{0}/1)"), selectedItem ? 1 : 0));
}
void SelectPackUIControl::OnClickConfirm() {
    if (!param) return;
    if (!selectedItem) return TopMiddleMessage::Show("请选择奖励");
    const int packs = ToInt(slider->Value());
    // With a reward of 10 and 3 packs the caller gets 30 and 3. It must take the packs itself,
    // before HasItem is asked below.
    param->onGet(ItemCount::Of(selectedItem->ItemId, selectedItem->Count * packs), packs);
    if (ItemModule->HasItem(param->packId)) LoadData();
    else SelectPackWindow::Instance()->Close();
}
void SelectPackUIControl::OnDisable() {
    selectedItem = nullptr;
    selectUI->ResetIndex();
    BaseAddRemoveSlideCount::OnDisable();
}
