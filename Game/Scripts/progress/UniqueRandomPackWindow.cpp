/*
 * Lets the player choose with a slider how many of one item to use, then hands the item and the
 * number to the caller's callback. Open stores the parameter and Reload fills everything from it;
 * Reload also runs on the window centre's CHANGED event and after each use, so counts and slider
 * limits follow what is owned.
 */
#include "progress/UniqueRandomPackWindow.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

DESCRIBE(UniqueRandomPackUIControl, BaseObject, nameLabel, descLabel, hasCountLabel, useCountLabel, itemCountLabel, iconImage,
    slider, OnSliderChanged, OnClickAdd, OnClickRemove, OnClickUse);

void UniqueRandomPackUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, {this, &UniqueRandomPackUIControl::Reload});
}
void UniqueRandomPackUIControl::Open(Ref<UniqueRandomPackUIParam> newParam) {
    param = newParam;
    Reload();
}
void UniqueRandomPackUIControl::Reload() {
    // The listener is set up in OnEnable, so an event can arrive before Open has given a
    // parameter.
    if (!param) return;
    const auto item = ItemModule->GetItemVO(param->itemId);
    const int owned = ItemModule->GetItemCount(param->itemId);
    nameLabel->ChangeText(item->Name);
    descLabel->ChangeText(item->Desc);
    iconImage->sprite = item->GetIcon();
    itemCountLabel->ChangeText(owned > 0 ? Text(owned) : string());
    hasCountLabel->ChangeText(Format(Localized("拥有：{0}"), owned));
    slider->minimum = 1;
    // With count 10 and 3 owned the slider ends at 3; with none owned it ends at 1, so the maximum
    // does not fall below the minimum.
    slider->maximum = float(std::max(1, std::min(param->count, owned)));
    slider->Value(1);
    // Called directly, so the label is right even if the slider already stood at 1.
    OnSliderChanged();
}
void UniqueRandomPackUIControl::OnSliderChanged() {
    useCountLabel->ChangeText(Format(Localized("使用数量：{0}"), ToInt(slider->Value())));
}
void UniqueRandomPackUIControl::Move(int step) {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    const float value = slider->Value() + float(step);
    // A step beyond either end is dropped, not clamped: at a maximum of 3, adding one gives 4 and
    // the slider stays. The click is heard all the same.
    if (value >= slider->minimum && value <= slider->maximum) slider->Value(value);
}
void UniqueRandomPackUIControl::OnClickUse() {
    if (!param) return;
    // The callback has to take the items away before it returns, because the next line decides by
    // what is left whether to go on or to close.
    param->onUse(param->itemId, ToInt(slider->Value()));
    if (ItemModule->HasItem(param->itemId)) Reload();
    else UniqueRandomPackWindow::Instance()->Close();
}
