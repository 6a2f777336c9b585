/*
 * The values a player can choose, the record in which they are saved, and the table that says what
 * each quality stands for. SettingsModule fills the record from a saved text or with first values,
 * and copies a table row into it when a quality is chosen. The order of the enumerators matters,
 * as lists and calculations use their numbers.
 */
#pragma once
#include "config/CSVConfig.h"

// SelfDefined must stay last: SetQualityMode takes Low and SelfDefined as the bounds of what is
// valid.
ENUM(QualityMode, Low, Medium, High, SelfDefined);
// Off must stay 0, since the row for shadows stores Off for its place 0 and Static for place 1.
ENUM(ShadowMode, Off, Static, Dynamic);
// Each step doubles the frame rate, and SetFPSMode reckons with that. A value that breaks the
// doubling needs another calculation there.
ENUM(FPSMode, F_30, F_60, F_120);
ENUM(ResolutionMode, Low, Medium, High);
ENUM(CameraDistanceMode, CameraDistanceMode_Far, CameraDistanceMode_Medium, CameraDistanceMode_Close);
ENUM(VerticalSynchronizationMode, Close, Open);
ENUM(LoadQuickMode, Close, Open);
ENUM(PlotDetailMode, Low, High);
ENUM(GameLanguageId, Chinese, English);
ENUM(GameScreenMode, FullWindow, Window);

/// Pixels of the screen.
struct ResolutionPair {
    bool operator==(const ResolutionPair&) const = default;
    string ToText() const { return Format("({0}, {1})", x, y); }
    int x = 0, y = 0;
};

/// What the player has chosen on this device. A text without a field gives what stands here; a first start has other values.
struct SettingSaveData : Object {
    ResolutionPair ResolutionSize;
    ::GameScreenMode GameScreenMode = ::GameScreenMode::FullWindow;
    bool muteOnBack = false;
    int MoveSensitivityLevel = 3, ZoomSensitivityLevel = 3;
    bool isAllVolumeMuteState = false;
    // The second value is the volume to return to after a silence. It changes only when a setter
    // is called with setCache.
    float AllVolumeSize = 1, AllVolumeSize_UnMuteValueCache = 1;
    float AudioVolume_Effect = 1, AudioVolume_Effect_UnMuteValueCache = 1;
    float AudioVolume_BGM = 1, AudioVolume_BGM_UnMuteValueCache = 1;
    bool isBgmMuteState = false, isEffectMuteState = false;
    bool isEnableFarAnimationDetail = true, isEnablePostProcessing = false;
    ::ShadowMode ShadowMode = ::ShadowMode::Off;
    bool isBlockSocialRequests = false, isBlockUnknownVisitors = false;
    ::QualityMode QualityMode = ::QualityMode::SelfDefined;
    ::FPSMode FPSMode = ::FPSMode::F_30;
    ResolutionMode resolutionMode = ResolutionMode::Low;
    CameraDistanceMode cameraDistanceMode = CameraDistanceMode::CameraDistanceMode_Medium;
    ::VerticalSynchronizationMode VerticalSynchronizationMode = ::VerticalSynchronizationMode::Open;
    ::LoadQuickMode LoadQuickMode = ::LoadQuickMode::Open;
    ::PlotDetailMode PlotDetailMode = ::PlotDetailMode::Low;
    ::GameLanguageId GameLanguageId = ::GameLanguageId::Chinese;
    List<string> MarkList;
    // Zero marks a record that has not been brought up to GameSettingsVersion.
    int Version = 0;
};

/// What a quality means.
struct QualityModeSettingsVO : Object {
    ::QualityMode QualityMode = ::QualityMode::Low;
    ::ShadowMode ShadowMode = ::ShadowMode::Off;
    ::FPSMode FPSMode = ::FPSMode::F_30;
    ::ResolutionMode ResolutionMode = ::ResolutionMode::Low;
    bool IsEnableFarAnimationDetail = false;
    VerticalSynchronizationMode VSYNC = VerticalSynchronizationMode::Close;
    ::LoadQuickMode LoadQuickMode = ::LoadQuickMode::Close;
    ::PlotDetailMode PlotDetailMode = ::PlotDetailMode::Low;
};
// Rows are found by the name of their quality.
struct QualityModeSettingsCfg : CSVConfig<QualityModeSettingsVO, QualityModeSettingsCfg> {
    static constexpr const char* File = "Config/QualityModeSettings";
    Ref<QualityModeSettingsVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};
