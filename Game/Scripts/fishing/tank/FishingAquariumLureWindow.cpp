/*
 * Lets the player choose how many exhibition tickets to use, while the aquarium's countdown stands
 * still. The slider holds the choice: its handler copies it to addTicket and rewrites the labels,
 * and the plus and minus buttons merely move the slider. Using the tickets hands that number to
 * FishingModule.
 */
#include "fishing/tank/FishingAquariumLureWindow.h"
#include "config/KeyRecords.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingAquariumLureUIControl, BaseObject, slider, sliderLabel, canGetMedalCountLabel, headerLabel, descLabel,
    sliderDescLabel, icon, OnSliderValueChanged, OnClickAdd, OnClickRemove, OnClickUseLure);

void FishingAquariumLureWindow::OnShowing(Ref<IUIParam> param) {
    FishingModule->PauseAquariumCountingdown();
    WindowOf::OnShowing(param);
}
void FishingAquariumLureWindow::OnClosing() {
    WindowOf::OnClosing();
    FishingModule->ContinueAquariumCountingdown();
    AudioModule->PlayEffect(AudioKey::Effect_Ocean_Game_UI_Error);
}

void FishingAquariumLureUIControl::Open() {
    const auto ticket = ItemModule->GetItemVO(ItemId::AquariumTicket);
    headerLabel->ChangeText(ticket->Name);
    descLabel->ChangeText(ticket->Desc);
    icon->sprite = ticket->GetIcon();
    slider->minimum = 0;
    slider->maximum = float(ItemModule->GetItemCount(ItemId::AquariumTicket));
    // Set silently and then handled by hand, so that the labels and addTicket are renewed even if
    // the slider stood at 0 already.
    slider->SetWithoutNotice(0);
    OnSliderValueChanged(0);
}
void FishingAquariumLureUIControl::OnSliderValueChanged(float value) {
    addTicket = ToInt(value);
    sliderLabel->ChangeText(Format("{0}/{1}", addTicket, ToInt(slider->maximum)));
    sliderDescLabel->ChangeText(Format(Localized("展览{0}，预计产出"),
        FishingModule->GetRemainTimeDesc(float(FishingModule->GetAquariumLureAddSeconds(addTicket)))));
    canGetMedalCountLabel->ChangeText(FishingModule->GetCanGetMedalCountOnAddingTicket(addTicket));
}
void FishingAquariumLureUIControl::Move(int step) {
    // Without tickets both limits are 0, and the buttons change nothing.
    slider->Value(std::clamp(slider->Value() + float(step), slider->minimum, slider->maximum));
}
void FishingAquariumLureUIControl::OnClickUseLure() {
    AudioModule->PlayEffect(AudioKey::Effect_Ocean_Game);
    // The window closes even if no ticket was chosen; then only the message follows.
    FishingAquariumLureWindow::Instance()->Close();
    if (addTicket < 1) return TopMiddleMessage::Show("暂无展览票");
    FishingModule->AddAquariumLure(std::exchange(addTicket, 0));    // a second tap finds none
}
