#include "progress/UniqueRandomPackWindow.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "views/AudioKey.h"
#include "views/AudioModule.h"

DESCRIBE(UniqueRandomPackUIParam, Object);
DESCRIBE(UniqueRandomPackUIControl, BaseWindowController, nameLabel, descLabel, hasCountLabel, useCountLabel, itemCountLabel, iconImage, slider,
         OnSliderChanged, OnClickAdd, OnClickRemove, OnClickUse);
DESCRIBE(UniqueRandomPackWindow, BaseGamePopupWindow);

void UniqueRandomPackUIControl::OnEnable() {
    BaseWindowController::OnEnable();
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, {this, &UniqueRandomPackUIControl::Reload});
}
void UniqueRandomPackUIControl::LoadData(const Ref<UniqueRandomPackUIParam>& newParam) {
    param = newParam;
    Reload();
}
void UniqueRandomPackUIControl::Reload() {
    if (!param) return;
    const auto item = ItemModule->GetItemVO(param->itemId);
    const int owned = ItemModule->GetItemCount(param->itemId);
    nameLabel->ChangeText(item->Name);
    descLabel->ChangeText(item->Desc);
    iconImage->sprite = item->GetIcon();
    itemCountLabel->ChangeText(owned > 0 ? Text(owned) : string());
    hasCountLabel->ChangeText(Format("拥有：{0}", owned));
    slider->minimum = 1;
    slider->maximum = float(std::max(1, param->count));
    slider->Value(1);
    OnSliderChanged();
}
void UniqueRandomPackUIControl::OnSliderChanged() { useCountLabel->ChangeText(Format("使用数量：{0}", ToInt(slider->Value()))); }
void UniqueRandomPackUIControl::Move(int step) {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    const float value = slider->Value() + float(step);
    if (value >= slider->minimum && value <= slider->maximum) slider->Value(value);
}
void UniqueRandomPackUIControl::OnClickUse() {
    if (!param) return;
    param->onUse(param->itemId, ToInt(slider->Value()));
    Reload();
}

void UniqueRandomPackWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    control = GetComponent<UniqueRandomPackUIControl>();
    control->Init(this);
}
void UniqueRandomPackWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    control->LoadData(As<UniqueRandomPackUIParam>(param));
}
