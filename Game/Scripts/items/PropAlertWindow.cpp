/*
 * Shows the items that a confirmation costs and takes them when the player agrees. If the param
 * wants it and something is missing, OnShowing sends him to RequiredItemWindow first and closes;
 * the question comes back once nothing is missing. OnConfirm pays through ItemModule and goes on
 * to the base window's confirmation only after the payment succeeded.
 */
#include "items/PropAlertWindow.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "production/views/CombineTipsUI.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(PropAlertSelectItemUI, SelectItemUI, countText);
DESCRIBE(PropAlertSelectUI, BaseGameSelectUIAT);
DESCRIBE(PropAlertWindow, AlertWindow);

void PropAlertSelectItemUI::OnEnable() {
    SelectItemUI::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &PropAlertSelectItemUI::OnPropChanged});
}
void PropAlertSelectItemUI::OnPropChanged(string itemId) {
    // The stock of other items doesn't change this row, so their events are passed over.
    if (auto data = GetIData<PropAlertSelectData>(); data && data->itemId == itemId) OnLoadData();
}
void PropAlertSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<PropAlertSelectData>();
    if (!data) return LogError("IData is null");
    SetData(ItemModule->GetItemIcon(data->itemId));
    countText->ChangeText(CombineInfoTool::GetCountText(data->itemId, data->needCount, data->showCoinStorage));
}
void PropAlertSelectItemUI::OnSelect(int index) {
    SelectItemUI::OnSelect(index);
    auto cost = GetIData<PropAlertSelectData>();
    auto data = New<RequiredItemOpenData>();
    // Needing 4 with 6 held gives 0, not -2.
    data->needProp = {ItemCount::Of(cost->itemId, std::max(cost->needCount - ItemModule->GetItemCount(cost->itemId), 0))};
    RequiredItemWindow::Instance()->Show(data);
}

void PropAlertWindow::ShowAddWindow(Ref<PropAlertParam> param) {
    if (Visitor::IsReady() && !IsOpen()) Show(param);
}

void PropAlertWindow::OnShowing(Ref<IUIParam> param) {
    AlertWindow::OnShowing(param);
    isRemovedItem = false;
    propAlertParam = As<PropAlertParam>(param);
    if (!propAlertParam) return;
    const bool hasIcon = !propAlertParam->titleIcon.empty();
    if (auto icon = Get<Image>("titleIcon")) {
        icon->entity->SetActive(hasIcon);
        if (hasIcon) icon->sprite = Load<Sprite>(propAlertParam->titleIcon);
    }
    Get<LocalizationLabel>("titleLabel")->ChangeText(propAlertParam->title);
    Get<LocalizationLabel>("titleLabel")->entity->SetActive(!hasIcon);
    Get<PropAlertSelectUI>("propAlertSelectUI")->OpenEach(propAlertParam->itemCounts, [this](auto& item, auto& entry) {
        entry->itemId = item->ItemId;
        entry->needCount = item->Count;
        entry->showCoinStorage = propAlertParam->showCoinStorage;
    });
    if (!propAlertParam->unEnoughtShowItems || GetNeedCount().IsEmpty()) return;
    // Runs when the shopping window closes, whether or not he bought, so the need is worked out
    // again before the question returns.
    AskForMissing({this, [this, again = propAlertParam] {
        if (GetNeedCount().IsEmpty()) ShowAddWindow(again);
    }});
    Close();
}

List<Ref<ItemCount>> PropAlertWindow::GetNeedCount() const { return ItemModule->GetMissing(propAlertParam->itemCounts); }

void PropAlertWindow::AskForMissing(Action<> closed) {
    auto data = New<RequiredItemOpenData>();
    data->needProp = GetNeedCount();
    data->onClose = std::move(closed);
    // Buying everything at once counts as a yes and pays straight away. Buying the items one by
    // one doesn't run this, just onClose.
    data->triggerBuyAll = {this, &PropAlertWindow::OnConfirm};
    RequiredItemWindow::Instance()->Show(data);
}

void PropAlertWindow::OnConfirm() {
    // Pay is given OnConfirm to call again after the missing items are bought. A failed payment
    // leaves isRemovedItem false, so he can still confirm; after a successful one it stops a
    // second tap from paying again.
    if (isRemovedItem || !ItemModule->Pay(propAlertParam->itemCounts, {this, &PropAlertWindow::OnConfirm})) return;
    isRemovedItem = true;
    AlertWindow::OnConfirm();
}
