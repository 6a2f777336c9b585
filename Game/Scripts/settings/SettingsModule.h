/*
 * Holds a player's preferences in one SettingSaveData record and gives the rest of the game typed
 * access to it. Getters such as GetShadowMode read that record through SettingSaveData(), and the
 * one-line setters just change it in memory; SaveSettings puts it into Preferences, where a later
 * module finds it. Picture settings work on two levels: a QualityMode brings a whole set of items,
 * and once single items have been changed, PostQualityItemChange turns the mode into SelfDefined.
 * Whoever has to follow such changes listens on SettingsEvent.
 */
#pragma once
#include "modules/BaseModule.h"
#include "settings/SettingSaveData.h"

// With its underlying type fixed, the enum can be passed by value to SetLanguage without the
// header that lists its values.
enum class LanguageId : int;

struct SettingeEvenName {
    static constexpr Event<> QualityModeChange = "QualityModeChange", QualityItemChange = "QualityItemChange";
    static constexpr Event<::ShadowMode> ShadowModeChange = "ShadowModeChange";
    static constexpr Event<bool> FarAnimationDetailState = "FarAnimationDetailState";
};

/// Sound, picture, camera, language and company as this player likes them, on this device.
struct SettingsModule : BaseModule {
    static constexpr const char* SettingSaveKey = "SettingSaveKey";
    // A stored record with Version 6, or with no Version, is dropped for a fresh one, so raising
    // this number discards what players have saved so far.
    static constexpr int GameSettingsVersion = 7;

    // Works before Init: the tests read from a newly made module at once. The method hides the
    // type of the same name inside this struct, which is why the type is written with :: here.
    Ref<::SettingSaveData> SettingSaveData();
    static bool HasGameSettings();
    void ReCreateGameSettings();
    void SaveSettings();
    void Init();    // at each sign-in: all of it takes effect

    // Volumes: 0 while muted
    bool GetBgmMuteState() { return SettingSaveData()->isBgmMuteState; }
    void SetBgmMuteState(bool isMute);
    bool GetEffectMuteState() { return SettingSaveData()->isEffectMuteState; }
    void SetEffectMuteState(bool isMute);
    bool GetAllVolumeMuteState() { return SettingSaveData()->isAllVolumeMuteState; }
    void SetAllVolumeMuteState(bool isMute);
    // Muting leaves the stored volume alone and changes just the answer: with 0.3 stored and BGM
    // muted this gives 0, and with ignoreMuteState it gives 0.3.
    float GetAudioVolume_BGM(bool ignoreMuteState = false) {
        return GetBgmMuteState() && !ignoreMuteState ? 0 : SettingSaveData()->AudioVolume_BGM;
    }
    float GetAudioVolume_Effect(bool ignoreMuteState = false) {
        return GetEffectMuteState() && !ignoreMuteState ? 0 : SettingSaveData()->AudioVolume_Effect;
    }
    // Not multiplied into the two volumes above: with 0.5 here and BGM at 0.8, GetAudioVolume_BGM
    // still answers 0.8.
    float GetAllVolume(bool ignoreMuteState = false) {
        return GetAllVolumeMuteState() && !ignoreMuteState ? 0 : SettingSaveData()->AllVolumeSize;
    }
    // Pass setCache true for a volume that should return after muting, false for a passing one.
    // For effects, 1.7 with true stores 1 in both places; -0.2 with false then stores 0 and leaves
    // the cache at 1.
    void SetAudioVolume_BGM(float value, bool setCache);    // the cache comes back when the sound does
    void SetAudioVolume_Effect(float value, bool setCache);
    void SetAllVolume(float value, bool setCache);
    float GetAudioVolume_BGM_UnMuteValueCache() { return SettingSaveData()->AudioVolume_BGM_UnMuteValueCache; }
    float GetAudioVolume_Effect_UnMuteValueCache() { return SettingSaveData()->AudioVolume_Effect_UnMuteValueCache; }
    float GetAllVolumeUnMuteValueCache() { return SettingSaveData()->AllVolumeSize_UnMuteValueCache; }
    void SetMuteOnBack(bool isOn) { SettingSaveData()->muteOnBack = isOn; }
    bool GetMuteOnBackState() { return SettingSaveData()->muteOnBack; }
    void CheckEnMute();
    void CheckExMute();

    // Picture: a quality, or each item by itself
    QualityMode GetQualityMode() { return SettingSaveData()->QualityMode; }
    void SetQualityMode(QualityMode qualityMode, bool initSet);
    // Has to follow the item setters, since this is the step after which GetQualityMode answers
    // SelfDefined.
    void PostQualityItemChange();    // after the player has changed one item
    ShadowMode GetShadowMode() { return SettingSaveData()->ShadowMode; }
    bool GetShadowState() { return GetShadowMode() == ShadowMode::Dynamic; }
    void SetShadowMode(ShadowMode mode);
    FPSMode GetFPSMode() { return SettingSaveData()->FPSMode; }
    void SetFPSMode(FPSMode mode);
    ResolutionMode GetResolutionMode() { return SettingSaveData()->resolutionMode; }
    void SetResolutionMode(ResolutionMode mode);
    VerticalSynchronizationMode GetVerticalSynchronizationMode() { return SettingSaveData()->VerticalSynchronizationMode; }
    void SetVerticalSynchronizationMode(VerticalSynchronizationMode mode);
    bool GetFarAnimationDetailState() { return SettingSaveData()->isEnableFarAnimationDetail; }
    void SetFarAnimationDetailState(bool isOn);
    PlotDetailMode GetPlotDetailMode() { return SettingSaveData()->PlotDetailMode; }
    void SetPlotDetailMode(PlotDetailMode mode);
    LoadQuickMode GetLoadQuickMode() const { return LoadQuickMode::Open; }
    void SetLoadQuickMode(LoadQuickMode) {}    // the island always comes step by step
    bool GetPostProcessingState() const { return true; }
    void SetPostProcessingState(bool isOn) { SettingSaveData()->isEnablePostProcessing = isOn; }

    // Camera. 0: it keeps its own speed
    CameraDistanceMode GetCameraDistanceMode() { return SettingSaveData()->cameraDistanceMode; }
    void SetCameraDistanceMode(CameraDistanceMode mode);
    float GetCameraDistanceValue();
    int GetMoveSensitivityLevel() { return SettingSaveData()->MoveSensitivityLevel; }
    void SetMoveSensitivityLevel(int level) { SettingSaveData()->MoveSensitivityLevel = level; }
    int GetZoomSensitivityLevel() { return SettingSaveData()->ZoomSensitivityLevel; }
    void SetZoomSensitivityLevel(int level) { SettingSaveData()->ZoomSensitivityLevel = level; }
    float GetMoveSensitivity();
    float GetZoomSensitivity();

    // Company
    bool GetBlockSocialRequests() { return SettingSaveData()->isBlockSocialRequests; }
    void SetBlockSocialRequests(bool isBlocked) { SettingSaveData()->isBlockSocialRequests = isBlocked; }
    bool GetBlockUnknownVisitors() { return SettingSaveData()->isBlockUnknownVisitors; }
    void SetBlockUnknownVisitors(bool isBlocked) { SettingSaveData()->isBlockUnknownVisitors = isBlocked; }

    GameLanguageId GetLanguage() { return SettingSaveData()->GameLanguageId; }
    void SetLanguage(GameLanguageId language);
    // Throws Error for LanguageId::French, so a caller that passes on a language from elsewhere
    // must be ready for that.
    void SetLanguage(LanguageId defaultLanguage);
    void UpdateLanguage();
    void NextLanguage();
    void LastLanguage();

    bool HasMark(const string& key) { return SettingSaveData()->MarkList.Contains(key); }
    // AddOnce keeps a key from being listed twice, so marking again does no harm. The mark lives
    // in the record and lasts beyond this run once SaveSettings has been called.
    void Mark(const string& key) { SettingSaveData()->MarkList.AddOnce(key); }

    // Window
    ResolutionPair GetResolutionSize() { return SettingSaveData()->ResolutionSize; }
    GameScreenMode GetGameScreenMode() { return SettingSaveData()->GameScreenMode; }
    void NextFullScreenMode();
    void LastFullScreenMode();
    void NextResolution();
    void LastResolution();
    void NextFPSMode();
    void LastFPSMode();

    // Belongs to this one module: a listener added here hears nothing from another SettingsModule
    // made with New.
    Ref<EventCenter> SettingsEvent = New<EventCenter>();
private:
    // The items that a quality decides together. A new one must also be carried by Apply and
    // CurrentItems, or it would be lost on the way back to SelfDefined.
    struct QualityItems {
        ShadowMode shadow = ShadowMode::Off;
        FPSMode fps = FPSMode::F_30;
        ResolutionMode resolution = ResolutionMode::Low;
        bool isEnableFarAnimationDetail = false;
        VerticalSynchronizationMode verticalSynchronization = VerticalSynchronizationMode::Close;
        PlotDetailMode plotDetail = PlotDetailMode::Low;
    };
    void Apply(const QualityItems& items);
    QualityItems CurrentItems();
    void OnFullScreenModeChanged();

    Ref<::SettingSaveData> settingSaveData;
    bool muteStateChange = false;    // CheckEnMute has muted all
    QualityMode lastQM = QualityMode::Low;
    // Empty until there is such a set. Example: F_120 chosen by hand, then Low with F_30, then
    // SelfDefined again brings back F_120.
    optional<QualityItems> selfDefined;    // what the player had put together
};
