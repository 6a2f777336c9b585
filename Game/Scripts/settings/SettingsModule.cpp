/*
 * Keeps the player's settings in one record, read from Preferences when first needed, and passes
 * changes on to sound, screen, language and listeners. Init applies the stored values at the
 * start; later a setter writes the record first and then tells whoever depends on it, often by
 * letting them read it again. Changes reach Preferences only through SaveSettings, or when an
 * outdated record is replaced. A quality sets several items together, while a change of a single
 * item makes the quality SelfDefined.
 */
#include "settings/SettingsModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "graphics/GroundMap.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "resources/Preferences.h"
#include "settings/WindowSettingsControl.h"
#include "sound/AudioModule.h"

DESCRIBE(ResolutionPair, void, x, y);
DESCRIBE(SettingSaveData, Object, ResolutionSize, GameScreenMode, muteOnBack, MoveSensitivityLevel, ZoomSensitivityLevel,
    isAllVolumeMuteState, AllVolumeSize, AllVolumeSize_UnMuteValueCache, AudioVolume_Effect, AudioVolume_Effect_UnMuteValueCache,
    AudioVolume_BGM, AudioVolume_BGM_UnMuteValueCache, isBgmMuteState, isEffectMuteState, isEnableFarAnimationDetail,
    isEnablePostProcessing, ShadowMode, isBlockSocialRequests, isBlockUnknownVisitors, QualityMode, FPSMode, resolutionMode,
    cameraDistanceMode, VerticalSynchronizationMode, LoadQuickMode, PlotDetailMode, GameLanguageId, MarkList, Version);
DESCRIBE(QualityModeSettingsVO, Object, QualityMode, ShadowMode, FPSMode, ResolutionMode, IsEnableFarAnimationDetail, VSYNC,
    LoadQuickMode, PlotDetailMode);
DESCRIBE(QualityModeSettingsCfg, BaseConfig);

Ref<QualityModeSettingsVO> QualityModeSettingsCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // SetQualityMode looks rows up by NameOf. With 2 in the cell, the row would otherwise stand
    // under "2" and a search for High would miss it.
    key = NameOf(row->QualityMode);    // the cell may have its number
    return row;
}

SUPPLY(SettingsModule);

// Inside the class this method hides the type of the same name, hence the leading :: wherever the
// type is meant. Other methods should come through here and not use the field, which is null until
// the first call.
Ref<SettingSaveData> SettingsModule::SettingSaveData() {
    if (!settingSaveData) {
        if (HasGameSettings())
            Guard([&] { settingSaveData = FromJson<Ref<::SettingSaveData>>(Preferences::Get(SettingSaveKey)); });
        if (!settingSaveData) ReCreateGameSettings();    // a first start, or a text that does not read
        Log("加载设置存档：{0}", ToJson(settingSaveData));
    }
    // An older record is replaced as a whole, not converted, so raising GameSettingsVersion resets
    // every player's choices. A new record starts with Version 0 and so passes through here as
    // well whenever the current version is above 0, which also saves it.
    if (settingSaveData->Version < GameSettingsVersion) {
        ReCreateGameSettings();
        settingSaveData->Version = GameSettingsVersion;
        Preferences::Set(SettingSaveKey, ToJson(settingSaveData));
    }
    return settingSaveData;
}
bool SettingsModule::HasGameSettings() { return Preferences::Has(SettingSaveKey); }
// These values differ on purpose from the defaults in the struct, which fill fields absent from a
// saved text: shadows are Static here but Off there.
void SettingsModule::ReCreateGameSettings() {
    settingSaveData = New<::SettingSaveData>();
    settingSaveData->ResolutionSize = ResolutionSizeValue::DefaultSizeValue();
    settingSaveData->ShadowMode = ShadowMode::Static;
    settingSaveData->QualityMode = QualityMode::Medium;
    settingSaveData->AudioVolume_Effect = 0.8f;
    // Any device language other than Chinese starts in English.
    if (LocalizationManager::DefaultLanguage() != LanguageId::Chinese) settingSaveData->GameLanguageId = GameLanguageId::English;
}
void SettingsModule::SaveSettings() {
    const string text = ToJson(SettingSaveData());
    Preferences::Set(SettingSaveKey, text);
    Log("保存设置存档：{0}", text);
}
void SettingsModule::Init() {
    auto data = SettingSaveData();
    SetBgmMuteState(data->isBgmMuteState);
    SetEffectMuteState(data->isEffectMuteState);
    // The player's own items stand only in the record and are set one by one. For the other
    // qualities the table is read again, so a changed row also reaches players who chose that
    // quality earlier.
    if (data->QualityMode == QualityMode::SelfDefined) {
        SetShadowMode(data->ShadowMode);
        SetFPSMode(data->FPSMode);
        SetResolutionMode(data->resolutionMode);
        SetCameraDistanceMode(data->cameraDistanceMode);
        SetVerticalSynchronizationMode(data->VerticalSynchronizationMode);
    } else SetQualityMode(data->QualityMode, true);
    UpdateLanguage();
}

// ---- volumes

void SettingsModule::SetBgmMuteState(bool isMute) {
    SettingSaveData()->isBgmMuteState = isMute;
    AudioModule->CheckBgmVolume();
}
void SettingsModule::SetEffectMuteState(bool isMute) {
    SettingSaveData()->isEffectMuteState = isMute;
    AudioModule->CheckEffectVolume();
}
void SettingsModule::SetAllVolumeMuteState(bool isMute) {
    SettingSaveData()->isAllVolumeMuteState = isMute;
    AudioModule->CheckBgmVolume();
    AudioModule->CheckEffectVolume();
}
void SettingsModule::SetAudioVolume_BGM(float value, bool setCache) {
    // Clamped to 0 to 1, so 1.3 is kept as 1. A silence passes 0 without setCache: after 0.4 the
    // volume is 0 and the cache still 0.4, ready for the return.
    SettingSaveData()->AudioVolume_BGM = Clamp01(value);
    if (setCache) SettingSaveData()->AudioVolume_BGM_UnMuteValueCache = Clamp01(value);
    // The record must be written first, as the call carries no value.
    AudioModule->CheckBgmVolume();
}
void SettingsModule::SetAudioVolume_Effect(float value, bool setCache) {
    SettingSaveData()->AudioVolume_Effect = Clamp01(value);
    if (setCache) SettingSaveData()->AudioVolume_Effect_UnMuteValueCache = Clamp01(value);
    AudioModule->CheckEffectVolume();
}
void SettingsModule::SetAllVolume(float value, bool setCache) {
    SettingSaveData()->AllVolumeSize = Clamp01(value);
    if (setCache) SettingSaveData()->AllVolumeSize_UnMuteValueCache = Clamp01(value);
    AudioModule->CheckBgmVolume();
    AudioModule->CheckEffectVolume();
}
void SettingsModule::CheckEnMute() {
    // If everything is muted already, the flag stays false and CheckExMute will not lift a mute
    // that the player chose himself.
    if (!GetMuteOnBackState() || GetAllVolumeMuteState()) return;
    muteStateChange = true;
    SetAllVolumeMuteState(true);
}
void SettingsModule::CheckExMute() {
    // Lifts only a mute set by CheckEnMute, and only once: the exchange clears the flag, so a
    // second call does nothing.
    if (std::exchange(muteStateChange, false)) SetAllVolumeMuteState(false);
}

// ---- picture

void SettingsModule::SetQualityMode(QualityMode qualityMode, bool initSet) {
    if (!initSet && qualityMode == GetQualityMode()) return;
    if (qualityMode < QualityMode::Low || qualityMode > QualityMode::SelfDefined) throw Error("out of range: qualityMode");
    lastQM = GetQualityMode();
    SettingSaveData()->QualityMode = qualityMode;
    if (qualityMode == QualityMode::SelfDefined) Apply(selfDefined.value_or(CurrentItems()));    // at first what he sees
    else {
        // Must run before Apply overwrites the items. From SelfDefined at 120 frames to Low and
        // back, the 120 comes from this copy. Between two table qualities, such as Medium to High,
        // an earlier copy is left alone.
        if (lastQM == QualityMode::SelfDefined) selfDefined = CurrentItems();
        auto row = QualityModeSettingsCfg::Instance()->GetData(NameOf(qualityMode));
        Apply({row->ShadowMode, row->FPSMode, row->ResolutionMode, row->IsEnableFarAnimationDetail, row->VSYNC,
            row->PlotDetailMode});
    }
    // Posted after all items are set, because the rows that listen read their values again at
    // once.
    SettingsEvent->PostEvent(SettingeEvenName::QualityModeChange);
}
void SettingsModule::PostQualityItemChange() {
    // If the quality is already the player's own, the new value is in the record and nothing else
    // has to follow. The copy for a later return is taken when he leaves SelfDefined.
    if (GetQualityMode() == QualityMode::SelfDefined) return;
    SettingSaveData()->QualityMode = QualityMode::SelfDefined;
    // The caller has to store its item first. From High with only the frame rate changed, the copy
    // then holds the new rate and the other items of High.
    selfDefined = CurrentItems();
    SettingsEvent->PostEvent(SettingeEvenName::QualityItemChange);
}
void SettingsModule::Apply(const QualityItems& items) {
    SetShadowMode(items.shadow);
    SetFPSMode(items.fps);
    SetResolutionMode(items.resolution);
    SetFarAnimationDetailState(items.isEnableFarAnimationDetail);
    SetVerticalSynchronizationMode(items.verticalSynchronization);
    SetPlotDetailMode(items.plotDetail);
}
SettingsModule::QualityItems SettingsModule::CurrentItems() {
    auto data = SettingSaveData();
    return {data->ShadowMode, data->FPSMode, data->resolutionMode, data->isEnableFarAnimationDetail,
        data->VerticalSynchronizationMode, data->PlotDetailMode};
}
void SettingsModule::SetShadowMode(ShadowMode mode) {
    SettingSaveData()->ShadowMode = mode;
    SettingsEvent->PostEvent(SettingeEvenName::ShadowModeChange, mode);
}
void SettingsModule::SetFPSMode(FPSMode mode) {
    SettingSaveData()->FPSMode = mode;
    // Shifting doubles 30 once for each step: F_30 gives 30, F_60 gives 60, F_120 gives 120. A
    // mode out of range leaves the cap as it was.
    if (mode >= FPSMode::F_30 && mode <= FPSMode::F_120) Screen::FrameCap(30 << int(mode));
}
void SettingsModule::SetResolutionMode(ResolutionMode mode) {
    SettingSaveData()->resolutionMode = mode;
    // One scale for each mode, in the order of the enumeration: Low draws the scene at 0.7, High
    // at its full size. The range check keeps the index inside the array.
    constexpr float Scales[] = {0.7f, 0.8f, 1};
    if (mode >= ResolutionMode::Low && mode <= ResolutionMode::High) Screen::SceneScale(Scales[int(mode)]);
}
void SettingsModule::SetVerticalSynchronizationMode(VerticalSynchronizationMode mode) {
    SettingSaveData()->VerticalSynchronizationMode = mode;
    WindowSettingsControl::SetVerticalSynchronizationMode(mode);
}
void SettingsModule::SetFarAnimationDetailState(bool isOn) {
    SettingSaveData()->isEnableFarAnimationDetail = isOn;
    SettingsEvent->PostEvent(SettingeEvenName::FarAnimationDetailState, isOn);
}
void SettingsModule::SetPlotDetailMode(PlotDetailMode mode) {
    SettingSaveData()->PlotDetailMode = mode;
    // Without a GroundMap in the scene only the record changes.
    if (auto ground = FindInScene<GroundMap>()) ground->IsDetailed(mode == PlotDetailMode::High);
}

// ---- camera

void SettingsModule::SetCameraDistanceMode(CameraDistanceMode mode) {
    Log("SetCameraDistanceMode{0}", mode);
    SettingSaveData()->cameraDistanceMode = mode;
}
float SettingsModule::GetCameraDistanceValue() {
    const auto mode = GetCameraDistanceMode();
    Log("cameraDistanceLerpSS: {0}", mode);
    auto values = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    switch (mode) {
    case CameraDistanceMode::CameraDistanceMode_Far: return values->CameraDistanceLerp_Far;
    case CameraDistanceMode::CameraDistanceMode_Medium: return values->CameraDistanceLerp_Medium;
    case CameraDistanceMode::CameraDistanceMode_Close: return values->CameraDistanceLerp_Close;
    }
    // Reached only with a stored number that matches none of the three modes.
    return 0;
}
static float Sensitivity(const Ref<SensitivityData>& data, int level) {
    // Without a table, or with an empty one, the sensitivity is 0 and GetRangeValue is not called.
    return !data || data->values.IsEmpty() ? 0 : data->GetRangeValue(level);
}
float SettingsModule::GetMoveSensitivity() {
    return Sensitivity(GlobalSettingCfg::Instance()->GetGlobalSettingData()->MoveSensitivity, GetMoveSensitivityLevel());
}
float SettingsModule::GetZoomSensitivity() {
    return Sensitivity(GlobalSettingCfg::Instance()->GetGlobalSettingData()->ZoomSensitivity, GetZoomSensitivityLevel());
}

// ---- language

void SettingsModule::SetLanguage(GameLanguageId language) {
    SettingSaveData()->GameLanguageId = language;
    UpdateLanguage();
}
void SettingsModule::SetLanguage(LanguageId defaultLanguage) {
    // LanguageId is the wider type; one that has no counterpart in GameLanguageId throws before
    // the record is touched.
    if (defaultLanguage != LanguageId::Chinese && defaultLanguage != LanguageId::English)
        throw Error("out of range: defaultLanguage");
    SetLanguage(defaultLanguage == LanguageId::Chinese ? GameLanguageId::Chinese : GameLanguageId::English);
}
void SettingsModule::UpdateLanguage() {
    switch (GetLanguage()) {
    case GameLanguageId::Chinese: return Visitor::Localization()->ChangeLanguage(LanguageId::Chinese);
    case GameLanguageId::English: return Visitor::Localization()->ChangeLanguage(LanguageId::English);
    }
    throw Error("out of range: GameLanguageId");
}
void SettingsModule::NextLanguage() { SetLanguage(WindowSettingsControl::Step(GetLanguage(), 1)); }
void SettingsModule::LastLanguage() { SetLanguage(WindowSettingsControl::Step(GetLanguage(), -1)); }

// ---- window

void SettingsModule::OnFullScreenModeChanged() {
    // Read back after the step, so the record holds the mode that the window control reports.
    // Except in Window mode, the resolution then returns to the default size.
    SettingSaveData()->GameScreenMode = WindowSettingsControl::GetFullType();
    if (GetGameScreenMode() != GameScreenMode::Window)
        WindowSettingsControl::SetResolution(ResolutionSizeValue::DefaultSizeValue());
}
void SettingsModule::NextFullScreenMode() {
    WindowSettingsControl::NextFullScreenMode();
    OnFullScreenModeChanged();
}
void SettingsModule::LastFullScreenMode() {
    WindowSettingsControl::LastFullScreenMode();
    OnFullScreenModeChanged();
}
void SettingsModule::NextResolution() {
    WindowSettingsControl::NextResolution();
    // The control picks the next size, and the record takes over the result. The order matters:
    // read before the step, it would keep the old size.
    SettingSaveData()->ResolutionSize = WindowSettingsControl::GetResolutionSize();
}
void SettingsModule::LastResolution() {
    WindowSettingsControl::LastResolution();
    SettingSaveData()->ResolutionSize = WindowSettingsControl::GetResolutionSize();
}
void SettingsModule::NextFPSMode() {
    WindowSettingsControl::NextFPSMode();
    SettingSaveData()->FPSMode = WindowSettingsControl::GetFPSMode();
}
void SettingsModule::LastFPSMode() {
    WindowSettingsControl::LastFPSMode();
    SettingSaveData()->FPSMode = WindowSettingsControl::GetFPSMode();
}
