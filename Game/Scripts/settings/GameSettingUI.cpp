/*
 * Two panels show what SettingsModule holds and pass the player's changes back to it, and a third
 * sets the screen's resolution directly through Device. The panel of switches and lists joins its
 * controls once, in OnStart, while the panel of volumes does so in OnEnable. None of them calls
 * SaveSettings, so a change made here stays in the module's record until other code saves it.
 */
#include "settings/GameSettingUI.h"
#include "graphics/Screen.h"
#include "resources/Device.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"

DESCRIBE(FPSModeSelectItemUI, PlaySelectItemUI, fPSMode);
DESCRIBE(FPSModeSelectUI, BaseGameSelectUIAT);
DESCRIBE(PerspectiveSelectItemUI, PlaySelectItemUI, cameraDistanceMode);
DESCRIBE(PerspectiveSelectUI, BaseGameSelectUIAT);
DESCRIBE(GameSettingUI, BaseObject, audio_BGMState, audio_EffectState, postProcessing, shadow, blockSocialRequests,
    blockUnknownVisitors, fPSModeSelectUI, perspectiveSelectUI);
DESCRIBE(AudioSettingUI, BaseObject, musicSlider, effectSlider);
DESCRIBE(ResolutionSettingsUI, BaseObject, slider, UpdateResolution);

// Selects the first item that fits. FindIndex gives a negative place when none does, and then the
// selection stays as it was after Open.
template <class T, class F> static void Choose(const Ref<T>& list, F fits) {
    const int place = list->GetListAT().FindIndex(fits);
    if (place < 0) return;
    list->SetSelectIndex(place);
    Log("选中：{0}", place);
}

void GameSettingUI::OnStart() {
    BaseObject::OnStart();
    fPSModeSelectUI->OnSelect = {this, &GameSettingUI::OnFPSMode};
    perspectiveSelectUI->OnSelect = {this, &GameSettingUI::OnPerspective};
    fPSModeSelectUI->Open(Action<int>());
    perspectiveSelectUI->Open(Action<int>());
    Choose(fPSModeSelectUI, [](auto& item) { return item->fPSMode == SettingsModule->GetFPSMode(); });
    Choose(perspectiveSelectUI, [](auto& item) { return item->cameraDistanceMode == SettingsModule->GetCameraDistanceMode(); });

    using Handler = void (GameSettingUI::*)(bool);
    // SetWithoutNotice comes before the handler joins onChange, so showing the stored state does
    // not count as a change. The handler is then called once by hand with that same state, so each
    // join also plays Click.
    auto join = [this](const Ref<Toggle>& toggle, bool isOn, Handler handler) {
        toggle->SetWithoutNotice(isOn);
        toggle->onChange += {this, handler};
        (this->*handler)(isOn);
    };
    // A switch says that sound is on, the module says that it is muted. The value is turned round
    // here and back again in OnBGM and OnEffect: a mute state of true shows a switch that is off.
    join(audio_BGMState, !SettingsModule->GetBgmMuteState(), &GameSettingUI::OnBGM);
    join(audio_EffectState, !SettingsModule->GetEffectMuteState(), &GameSettingUI::OnEffect);
    join(postProcessing, SettingsModule->GetPostProcessingState(), &GameSettingUI::OnPostProcessing);
    join(shadow, SettingsModule->GetShadowState(), &GameSettingUI::OnShadow);
    join(blockSocialRequests, SettingsModule->GetBlockSocialRequests(), &GameSettingUI::OnBlockRequests);
    join(blockUnknownVisitors, SettingsModule->GetBlockUnknownVisitors(), &GameSettingUI::OnBlockVisitors);
}
void GameSettingUI::Click() { AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags); }
void GameSettingUI::OnBGM(bool isOn) {
    Click();
    SettingsModule->SetBgmMuteState(!isOn);
}
void GameSettingUI::OnEffect(bool isOn) {
    Click();
    SettingsModule->SetEffectMuteState(!isOn);
}
void GameSettingUI::OnPostProcessing(bool isOn) {
    Click();
    SettingsModule->SetPostProcessingState(isOn);
}
void GameSettingUI::OnBlockRequests(bool isOn) {
    Click();
    SettingsModule->SetBlockSocialRequests(isOn);
}
void GameSettingUI::OnBlockVisitors(bool isOn) {
    Click();
    SettingsModule->SetBlockUnknownVisitors(isOn);
}
void GameSettingUI::OnFPSMode(Ref<FPSModeSelectItemUI> item) {
    Click();
    SettingsModule->SetFPSMode(item->fPSMode);
}
void GameSettingUI::OnPerspective(Ref<PerspectiveSelectItemUI> item) {
    Click();
    SettingsModule->SetCameraDistanceMode(item->cameraDistanceMode);
}

void AudioSettingUI::OnEnable() {
    BaseObject::OnEnable();
    musicSlider->SetWithoutNotice(SettingsModule->GetAudioVolume_BGM(true));
    effectSlider->SetWithoutNotice(SettingsModule->GetAudioVolume_Effect(true));
    Listen(musicSlider->onChange, {this, &AudioSettingUI::OnMusic});
    Listen(effectSlider->onChange, {this, &AudioSettingUI::OnEffect});
}
void AudioSettingUI::OnMusic(float value) { SettingsModule->SetAudioVolume_BGM(value, true); }
void AudioSettingUI::OnEffect(float value) { SettingsModule->SetAudioVolume_Effect(value, true); }

void ResolutionSettingsUI::OnStart() {
    BaseObject::OnStart();
    slider->SetWithoutNotice(1);
    // Measured once, before any change. On a screen of 1920 by 1080 a slider at 0.5 gives 960 by
    // 540, and back at 1 it gives the full size again; measured anew each time, the shares would
    // multiply.
    whole = Screen::Size();
}
void ResolutionSettingsUI::UpdateResolution() {
    // A share of zero would ask the device for a screen of 0 by 0 pixels.
    if (slider->Value() <= 0) return;
    Device::Resolution(ToInt(whole.x * slider->Value()), ToInt(whole.y * slider->Value()), true);
}
