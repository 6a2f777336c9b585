/*
 * Trades one item of the player's for others, either in an amount set on a slider or for just what
 * he still lacks. Open stores the param and LoadData fills the view from it. Need and Gains work
 * out the two sides of the trade, for ShowCounts and for OnConfirm alike, so the price and goods
 * on view follow the same sums as the real exchange. Changes to his items reload the view one
 * frame later. param is the shared state: empty before Open and again once a deal is taken, so
 * code that reads it from an event checks it first.
 */
#include "items/ItemConversionWindow.h"
#include "flow/BehaviorActionModule.h"
#include "items/ItemModule.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/IdUnlockBtn.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(ItemConversionSelectItemUI, SelectItemUI, countText);
DESCRIBE(ItemConversionSelectUI, BaseGameSelectUIAT);
DESCRIBE(ItemConversionUIControl, BaseAddRemoveSlideCount, needItemSelectUI, targetItemSelectUI, headerLabel, descLabel, sliderGo,
    slider, unlockBtns, propCurrencyList, OnSliderValueChanged, OnClickConfirm, OnClickCancel);

void ItemConversionSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<ItemConversionSelectData>();
    const auto item = ItemCfg::Instance()->GetData(data->itemId);
    SetData(item->Name, item->GetIcon());
    countText->ChangeText(data->needItemCount);
    // Only the paying side can turn red. Entries of the target side leave isConversionItem false,
    // so owning 0 of something still shows in the normal colour.
    countText->ChangeColor(data->isConversionItem && data->hasItemCount < data->needItemCount ? "#B5363A" : "#4B3347");
}

void ItemConversionUIControl::OnEnable() {
    BaseAddRemoveSlideCount::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { OnPropChanged(); }});
    LoadData();
}
// The wait puts the reload behind a whole exchange: OnConfirm removes and adds in one call, and by
// the next frame param is empty and LoadData returns at once.
void ItemConversionUIControl::OnPropChanged() {
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &ItemConversionUIControl::LoadData});
}

void ItemConversionUIControl::Open(Ref<ItemConversionUIParam> opened) {
    param = opened;
    slider->SetWithoutNotice(1);    // not what he chose for something else
    LoadData();
    // Must follow LoadData, as the cost depends on the slider value that has just been clamped
    // there.
    if (!param->unEnoughtShowAlert || CheckIsItemEnough()) return;
    ItemConversionWindow::Instance()->Close();
    AlertWindow::Show({.content = Localized("钻石不足，是否前往商店购买？", "UI_Shop_NotEnoughDiamond"),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr, [] { ShopWindow::ShowBuyDiamond(); }}});
}
void ItemConversionUIControl::LoadData() {
    if (!param) return;
    const string paid = param->conversionItemId;
    // Named after the first target only. Without targets, paying with diamonds or shells gives the
    // currency title, anything else the material title.
    headerLabel->ChangeText(!param->targetItems.IsEmpty()
                                ? Format(Localized("{0}兑换"), ItemModule->GetItemName(param->targetItems[0]->ItemId))
                                : Localized(paid == ItemId::Diamond || paid == ItemId::Shell ? "货币兑换" : "材料兑换"));
    descLabel->entity->SetActive(!param->useSlider);
    sliderGo->SetActive(param->useSlider);
    if (param->useSlider) {
        // Read before the bounds change, so a reload keeps his choice as far as it still fits: 8
        // chosen with a new maximum of 5 becomes 5.
        const float chosen = slider->Value();
        slider->minimum = 1;
        // The smallest limit wins. With 40 owned, no sliderMaxCount and a target needed 25 times,
        // the slider ends at 25.
        int most = param->sliderMaxCount > 0 ? param->sliderMaxCount : ItemModule->GetItemCount(paid);
        for (auto& target : param->targetItems) most = std::min(most, ItemModule->GetNeedFor(target->ItemId));
        // Stays at 1 even if he owns nothing, because std::clamp needs an upper bound that is not
        // below the lower one. CheckIsItemEnough then keeps the buttons locked.
        slider->maximum = float(std::max(most, 1));
        slider->SetWithoutNotice(std::clamp(chosen, 1.0f, slider->maximum));
    } else if (const auto gains = Gains(); !gains.IsEmpty())
        descLabel->ChangeText(Format(Localized("{0}还差{1}个，用{2}换吧。"), ItemModule->GetItemName(gains[0]->ItemId),
            gains[0]->Count, ItemModule->GetItemName(paid)));
    ShowCounts();
    // What he pays comes first, then targets that are currencies, then the extra ones; AddOnce
    // keeps an item from being listed twice.
    List<string> shown{paid};
    for (auto& target : param->targetItems)
        if (ItemModule->IsCurrencyItem(target->ItemId)) shown.AddOnce(target->ItemId);
    for (auto& id : param->additionalTextItems) shown.AddOnce(id);
    propCurrencyList->SetDatas(shown, ItemConversionWindow::Instance());
}
// Dragging refreshes the counts alone; the bounds belong to LoadData.
void ItemConversionUIControl::OnSliderValueChanged(float) {
    if (param) ShowCounts();
}
void ItemConversionUIControl::ShowCounts() {
    needItemSelectUI->OpenEach(List{ItemCount::Of(param->conversionItemId, Need())}, [](auto& item, auto& entry) {
        entry->itemId = item->ItemId;
        entry->hasItemCount = ModuleControl::ItemModule->GetItemCount(item->ItemId);
        entry->needItemCount = item->Count;
        entry->isConversionItem = true;
    });
    targetItemSelectUI->OpenEach(Gains(), [](auto& item, auto& entry) {
        entry->itemId = item->ItemId;
        entry->hasItemCount = ModuleControl::ItemModule->GetItemCount(item->ItemId);
        entry->needItemCount = item->Count;
    });
    const bool isLocked = !CheckIsItemEnough();
    for (auto& button : unlockBtns) {
        // A locked button still answers a tap, with OnConversionFail. param is checked at the tap,
        // since OnConfirm may have emptied it by then.
        button->notUnlockAction = {this, [this] {
            if (param) ItemModule->OnConversionFail(param->conversionItemId);
        }};
        button->SetIsLock(isLocked);
    }
}

int ItemConversionUIControl::Need() const {
    if (!param->useSlider) return ItemModule->GetConvertTargetItemsNeedCount(param->targetItems, param->ratio);
    // Rounds up in favour of the price: slider 3 at ratio 1.5 gives 4.5 and costs 5. Taking off
    // 0.001 first stops a float error such as 6.0001 from costing 7. A ratio below 1 costs one per
    // step, and Gains multiplies the yield instead.
    return ToInt(std::ceil(std::trunc(slider->Value()) * std::max(param->ratio, 1.0f) - 0.001f));
}
List<Ref<ItemCount>> ItemConversionUIControl::Gains() const {
    // At ratio 0.25 each step yields 4, so slider 3 brings 12. Ratios of 1 and more, or not above
    // 0, yield one per step.
    const float each = param->ratio < 1 && param->ratio > 0 ? 1 / param->ratio : 1;
    return param->targetItems.Select([&](auto& target) {
        // With the slider each target gets the same amount and its own Count is ignored. Without
        // it only the shortfall counts: 5 wanted and 2 owned gives 3, while 7 owned gives 0 and
        // the entry stays in the list.
        return ItemCount::Of(target->ItemId, param->useSlider
                                                 ? ToInt(std::trunc(slider->Value()) * each + 0.001f)
                                                 : std::max(target->Count - ItemModule->GetItemCount(target->ItemId), 0));
    });
}
bool ItemConversionUIControl::CheckIsItemEnough() const {
    // Reads param unchecked, so callers make sure of it. A cost of 0 counts as not enough, which
    // keeps an empty trade from being confirmed.
    const int need = Need();
    return need > 0 && ItemModule->GetItemCount(param->conversionItemId) >= need;
}

void ItemConversionUIControl::OnConfirm() {
    if (!param || !CheckIsItemEnough()) return;
    const auto gains = Gains().Where([](auto& item) { return item->Count > 0; });
    // Each gain is tested before anything is taken, so a refusal leaves his items as they were and
    // param in place for another try.
    for (auto& item : gains) {
        if (ItemModule->GetNeedFor(item->ItemId) == 0) return TopMiddleMessage::Show("用不上了");
        if (!ItemModule->HasRoomFor(item->ItemId, item->Count)) return;
    }
    // Cost and gains are both worked out before param is emptied, and before the payment changes
    // the counts they are based on.
    const int need = Need();
    const auto deal = std::exchange(param, nullptr);    // a second tap finds none
    // Goods are added only if the payment went through. deal keeps the param alive past Close, and
    // onConfirm runs when the new items are already there.
    if (ItemModule->RemoveItem(deal->conversionItemId, need, CurrencyConsumptionType::CurrencyConversion)) {
        ItemModule->AddItem(gains, CurrencySourceType::CurrencyConversion);
        ItemConversionWindow::Instance()->Close();
        deal->onConfirm();
        TopMiddleMessage::Show("兑换成功！");
    }
}
void ItemConversionUIControl::OnClickCancel() { ItemConversionWindow::Instance()->Close(); }

void ItemConversionWindow::Show(Ref<ItemConversionUIParam> param, bool autoHideOther) {
    // Set before the window opens and put back to true in OnClosed, so the choice holds for one
    // opening.
    autoHideOtherWindow = autoHideOther;
    Show(param);
}
void ItemConversionWindow::OnClosed() {
    WindowOf::OnClosed();
    autoHideOtherWindow = true;
}
