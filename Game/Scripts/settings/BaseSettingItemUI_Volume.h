#pragma once
#include "modules/ModuleControl.h"
#include "ui/Controls.h"

struct SensitivityData;

/// A setting on a slider, most with a switch for silence.
struct BaseSettingItemUI_Volume : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void CheckStateInfo() {}
    virtual void ChangeBgmMuteState(bool isOff) {}
    virtual void OnSliderValueChanged(float value) {}
    virtual void CheckValueText();    // in percent
    Ref<Toggle> isOffVolume;
    Ref<Slider> volumeSlider;
    Ref<LocalizationLabel> volumeLabel;
protected:
    void Click();
    bool UnCheckValueCache = false;    // the slider moves because of the switch
};

/// A volume: what it is while muted, and what it will be again.
struct SettingItemUI_AnyVolume : BaseSettingItemUI_Volume {
    void CheckStateInfo() override;
    void ChangeBgmMuteState(bool isOff) override;
    void OnSliderValueChanged(float value) override;
    virtual bool IsMute() = 0;
    virtual void IsMute(bool isMute) = 0;
    virtual float Volume() = 0;
    virtual float Cache() = 0;
    virtual void Volume(float value, bool setCache) = 0;
};
struct SettingItemUI_AllVolume : SettingItemUI_AnyVolume {
    bool IsMute() override;
    void IsMute(bool isMute) override;
    float Volume() override;
    float Cache() override;
    void Volume(float value, bool setCache) override;
};
struct SettingItemUI_AudioVolume : SettingItemUI_AnyVolume {    // the music's
    bool IsMute() override;
    void IsMute(bool isMute) override;
    float Volume() override;
    float Cache() override;
    void Volume(float value, bool setCache) override;
};
struct SettingItemUI_EffectVolume : SettingItemUI_AnyVolume {
    bool IsMute() override;
    void IsMute(bool isMute) override;
    float Volume() override;
    float Cache() override;
    void Volume(float value, bool setCache) override;
};

/// How far the camera goes for a finger's way: whole steps of the game's table.
struct SettingItemUI_MoveSensitivity : BaseSettingItemUI_Volume {
    void CheckStateInfo() override;
    void OnSliderValueChanged(float value) override;
    void CheckValueText() override;
};
struct SettingItemUI_ZoomSensitivity : BaseSettingItemUI_Volume {
    void CheckStateInfo() override;
    void OnSliderValueChanged(float value) override;
    void CheckValueText() override;
};
