/*
 * Declares list items that carry a setting's value, the lists made of them, and the panels that
 * hold these lists, switches and sliders. A panel finds the item whose value equals the stored
 * one, and hands the value of a chosen item to the settings.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "settings/SettingSaveData.h"
#include "ui/Controls.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

// Small panels with settings, for any window

struct FPSModeSelectData : SelectItemData {};
// The value sits in the item, so the order of items in the list need not follow the order of
// FPSMode.
struct FPSModeSelectItemUI : PlaySelectItemUI {
    FPSMode fPSMode = FPSMode::F_30;
};
struct FPSModeSelectUI : GameSelectUIAT<FPSModeSelectItemUI, FPSModeSelectData> {};
struct PerspectiveSelectData : SelectItemData {};
struct PerspectiveSelectItemUI : PlaySelectItemUI {
    CameraDistanceMode cameraDistanceMode = CameraDistanceMode::CameraDistanceMode_Far;
};
struct PerspectiveSelectUI : GameSelectUIAT<PerspectiveSelectItemUI, PerspectiveSelectData> {};

/// Switches, and two lists.
struct GameSettingUI : BaseObject, ModuleControl {
    void OnStart() override;
    // The two audio switches mean sound on, the opposite of the mute states that are stored.
    Ref<Toggle> audio_BGMState, audio_EffectState, postProcessing, shadow, blockSocialRequests, blockUnknownVisitors;
    Ref<FPSModeSelectUI> fPSModeSelectUI;
    Ref<PerspectiveSelectUI> perspectiveSelectUI;
private:
    void Click();
    void OnBGM(bool isOn);
    void OnEffect(bool isOn);
    void OnPostProcessing(bool isOn);
    void OnShadow(bool) { Click(); }
    void OnBlockRequests(bool isOn);
    void OnBlockVisitors(bool isOn);
    void OnFPSMode(Ref<FPSModeSelectItemUI> item);
    void OnPerspective(Ref<PerspectiveSelectItemUI> item);
};

/// Two volumes.
struct AudioSettingUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Slider> musicSlider, effectSlider;
private:
    void OnMusic(float value);
    void OnEffect(float value);
};

/// A share of the screen's size.
struct ResolutionSettingsUI : BaseObject {
    void OnStart() override;
    void UpdateResolution();
    Ref<Slider> slider;
private:
    // Zero until OnStart has run, so UpdateResolution needs OnStart first.
    Vector2 whole{0};    // each change starts from there
};
