/*
 * Ties sliders, switches and labels to the player's settings. On enabling, a row fills its
 * controls from SettingsModule and then listens to them; a change goes back to the module and into
 * the label. The volumes share one logic for muting and reach their own setting through five small
 * overrides. The sensitivities have no use for the switch and show whole levels in place of
 * percent.
 */
#include "settings/BaseSettingItemUI_Volume.h"
#include "config/settings/GlobalSettingCfg.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"

DESCRIBE(BaseSettingItemUI_Volume, BaseObject, (isOffVolume), (volumeSlider), volumeLabel);
DESCRIBE(SettingItemUI_AnyVolume, BaseSettingItemUI_Volume);
DESCRIBE(SettingItemUI_AllVolume, SettingItemUI_AnyVolume);
DESCRIBE(SettingItemUI_AudioVolume, SettingItemUI_AnyVolume);
DESCRIBE(SettingItemUI_EffectVolume, SettingItemUI_AnyVolume);
DESCRIBE(SettingItemUI_MoveSensitivity, BaseSettingItemUI_Volume);
DESCRIBE(SettingItemUI_ZoomSensitivity, BaseSettingItemUI_Volume);

void BaseSettingItemUI_Volume::OnEnable() {
    BaseObject::OnEnable();
    // Filled in before the listeners are added, so that on the first enabling this does not count
    // as a change by the player.
    CheckStateInfo();
    if (isOffVolume) Listen(isOffVolume->onChange, {this, &BaseSettingItemUI_Volume::ChangeBgmMuteState});
    if (volumeSlider) Listen(volumeSlider->onChange, {this, &BaseSettingItemUI_Volume::OnSliderValueChanged});
}
void BaseSettingItemUI_Volume::CheckValueText() {
    // The small extra helps a product that falls just short of a whole number: 28.995 becomes
    // 29.005 before it is made an int.
    volumeLabel->ChangeText(Format("{0}%", ToInt(volumeSlider->Value() * 100 + 0.01f)));
}
void BaseSettingItemUI_Volume::Click() { AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags); }

void SettingItemUI_AnyVolume::CheckStateInfo() {
    isOffVolume->IsOn(IsMute());
    volumeSlider->Value(Volume());
    CheckValueText();
}
void SettingItemUI_AnyVolume::ChangeBgmMuteState(bool isOff) {
    Click();
    IsMute(isOff);
    // Set just when the slider is really going to move. At 0 already there would be no change to
    // use the flag up, and it would spoil the player's next drag.
    UnCheckValueCache = isOff && volumeSlider->Value() != 0;
    // Muting at 0.6 moves the slider to 0 but leaves 0.6 in the cache; switching back brings the
    // slider to 0.6 again. The move itself sets the volume, through OnSliderValueChanged.
    volumeSlider->Value(isOff ? 0 : Cache());
}
void SettingItemUI_AnyVolume::OnSliderValueChanged(float value) {
    // Reads the flag and clears it in one go, so it holds for a single move. A drag by hand finds
    // it false and has its value cached.
    Volume(value, !std::exchange(UnCheckValueCache, false));
    CheckValueText();
    // Dragging up from silence turns the switch off. Its handler sets the slider to the cached
    // value, so the volume must be stored above first. Dragging down to 0 does not turn the switch
    // on.
    if (value > 0 && isOffVolume->IsOn()) isOffVolume->IsOn(false);
}

// Without an argument these read, with one they write. The five of a type must stay with the same
// setting, or muting would restore another one's volume.
bool SettingItemUI_AllVolume::IsMute() { return SettingsModule->GetAllVolumeMuteState(); }
void SettingItemUI_AllVolume::IsMute(bool isMute) { SettingsModule->SetAllVolumeMuteState(isMute); }
float SettingItemUI_AllVolume::Volume() { return SettingsModule->GetAllVolume(); }
float SettingItemUI_AllVolume::Cache() { return SettingsModule->GetAllVolumeUnMuteValueCache(); }
void SettingItemUI_AllVolume::Volume(float value, bool setCache) { SettingsModule->SetAllVolume(value, setCache); }

bool SettingItemUI_AudioVolume::IsMute() { return SettingsModule->GetBgmMuteState(); }
void SettingItemUI_AudioVolume::IsMute(bool isMute) { SettingsModule->SetBgmMuteState(isMute); }
float SettingItemUI_AudioVolume::Volume() { return SettingsModule->GetAudioVolume_BGM(); }
float SettingItemUI_AudioVolume::Cache() { return SettingsModule->GetAudioVolume_BGM_UnMuteValueCache(); }
void SettingItemUI_AudioVolume::Volume(float value, bool setCache) { SettingsModule->SetAudioVolume_BGM(value, setCache); }

bool SettingItemUI_EffectVolume::IsMute() { return SettingsModule->GetEffectMuteState(); }
void SettingItemUI_EffectVolume::IsMute(bool isMute) { SettingsModule->SetEffectMuteState(isMute); }
float SettingItemUI_EffectVolume::Volume() { return SettingsModule->GetAudioVolume_Effect(); }
float SettingItemUI_EffectVolume::Cache() { return SettingsModule->GetAudioVolume_Effect_UnMuteValueCache(); }
void SettingItemUI_EffectVolume::Volume(float value, bool setCache) { SettingsModule->SetAudioVolume_Effect(value, setCache); }

static void ShowRange(const Ref<Slider>& slider, const Ref<SensitivityData>& range, int level) {
    slider->wholeNumbers = true;
    slider->minimum = float(range->min);
    slider->maximum = float(range->max);
    // The level comes last, when its range is in place: a 7 could be cut short by the limits the
    // slider had before.
    slider->Value(float(level));
}
void SettingItemUI_MoveSensitivity::CheckStateInfo() {
    ShowRange(volumeSlider, GlobalSettingCfg::Instance()->GetGlobalSettingData()->MoveSensitivity,
        SettingsModule->GetMoveSensitivityLevel());
    CheckValueText();
}
void SettingItemUI_MoveSensitivity::OnSliderValueChanged(float value) {
    // The slider moves in whole numbers, so the conversion loses nothing.
    SettingsModule->SetMoveSensitivityLevel(ToInt(value));
    CheckValueText();
}
// Shows the level as it is: 3 reads 3, where the percent of the base would read 300%.
void SettingItemUI_MoveSensitivity::CheckValueText() { volumeLabel->ChangeText(ToInt(volumeSlider->Value())); }
void SettingItemUI_ZoomSensitivity::CheckStateInfo() {
    ShowRange(volumeSlider, GlobalSettingCfg::Instance()->GetGlobalSettingData()->ZoomSensitivity,
        SettingsModule->GetZoomSensitivityLevel());
    CheckValueText();
}
void SettingItemUI_ZoomSensitivity::OnSliderValueChanged(float value) {
    SettingsModule->SetZoomSensitivityLevel(ToInt(value));
    CheckValueText();
}
void SettingItemUI_ZoomSensitivity::CheckValueText() { volumeLabel->ChangeText(ToInt(volumeSlider->Value())); }
