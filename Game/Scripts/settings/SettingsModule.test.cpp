/*
 * Checks that settings survive in Preferences, that unusable records give way to fresh ones, and
 * that volumes, qualities and languages keep their rules. The tests work on the shared module from
 * ModuleControl, and make a second one with New where the record has to be read from Preferences
 * again. They count on starting with fresh settings, whatever an earlier test has saved.
 */
#include "settings/SettingsModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "resources/Preferences.h"

static Ref<SettingsModule> Settings() { return ModuleControl::SettingsModule; }

TEST(Settings, BeginFreshAndStayOnThisDevice) {
    auto first = Settings()->SettingSaveData();
    EXPECT_EQ(first->Version, 7);
    EXPECT_FLOAT_EQ(first->AudioVolume_Effect, 0.8f);
    EXPECT_EQ(first->QualityMode, QualityMode::Medium);
    EXPECT_TRUE(SettingsModule::HasGameSettings());

    Settings()->SetAudioVolume_BGM(0.3f, true);
    Settings()->SaveSettings();
    // The new module has no record in memory, so 0.3 can reach it only by way of Preferences.
    auto next = New<SettingsModule>();
    EXPECT_FLOAT_EQ(next->GetAudioVolume_BGM(), 0.3f);
}

TEST(Settings, OldAndBrokenTextsGiveFreshOnes) {
    const HeardLog log{"this is no valid JSON"};
    // An old version, no version, and text that can't be parsed. The 0.1 is there to give a kept
    // record away, since a fresh one has 1.
    for (const string text : {"{\"Version\":6,\"AllVolumeSize\":0.1}", "{\"AllVolumeSize\":0.1}", "{broken", ""}) {
        Preferences::Set(SettingsModule::SettingSaveKey, text);
        auto module = New<SettingsModule>();
        EXPECT_FLOAT_EQ(module->GetAllVolume(), 1) << text;
        EXPECT_EQ(module->SettingSaveData()->Version, 7);
    }
    // The version alone makes a record valid. A fresh one would say Medium, so SelfDefined proves
    // that this one was kept although its fields are absent.
    Preferences::Set(SettingsModule::SettingSaveKey, string("{\"Version\":7}"));
    EXPECT_EQ(New<SettingsModule>()->GetQualityMode(), QualityMode::SelfDefined);    // what lacks is as in a plain record
}

TEST(Settings, MutedVolumesComeBack) {
    auto settings = Settings();
    settings->SetAudioVolume_Effect(1.7f, true);
    EXPECT_FLOAT_EQ(settings->GetAudioVolume_Effect(), 1);
    // With setCache false the volume falls to 0 while the cache keeps the 1 from the call before.
    settings->SetAudioVolume_Effect(-0.2f, false);
    EXPECT_FLOAT_EQ(settings->GetAudioVolume_Effect(), 0);
    EXPECT_FLOAT_EQ(settings->GetAudioVolume_Effect_UnMuteValueCache(), 1);
    settings->SetBgmMuteState(true);
    EXPECT_FLOAT_EQ(settings->GetAudioVolume_BGM(), 0);
    // Needs the fresh volume of 1; the 0.3 saved in the first test must not be left over.
    EXPECT_FLOAT_EQ(settings->GetAudioVolume_BGM(true), 1);
}

TEST(Settings, AQualityIsMadeOfItsItems) {
    auto settings = Settings();
    string heard;
    settings->SettingsEvent->AddListener(SettingeEvenName::QualityModeChange, {nullptr, [&heard] { heard += "mode "; }});
    settings->SettingsEvent->AddListener(SettingeEvenName::QualityItemChange, {nullptr, [&heard] { heard += "item "; }});
    settings->SetQualityMode(QualityMode::Medium, false);    // as it is
    settings->SetQualityMode(QualityMode::High, false);
    EXPECT_EQ(settings->GetShadowMode(), ShadowMode::Dynamic);
    EXPECT_FLOAT_EQ(Screen::SceneScale(), 1);
    settings->SetFPSMode(FPSMode::F_120);    // the player's own, from here on
    settings->PostQualityItemChange();
    settings->PostQualityItemChange();
    EXPECT_EQ(settings->GetQualityMode(), QualityMode::SelfDefined);
    settings->SetQualityMode(QualityMode::Low, false);
    EXPECT_EQ(settings->GetFPSMode(), FPSMode::F_30);
    // Low closes vertical synchronization, which reaches the device as -1.
    EXPECT_EQ(Device::VerticalSync(), -1);
    settings->SetQualityMode(QualityMode::SelfDefined, false);
    EXPECT_EQ(settings->GetFPSMode(), FPSMode::F_120);
    // Four choices of a quality leave three "mode", as Medium was already set, and two calls of
    // PostQualityItemChange leave one "item", as the second finds nothing new.
    EXPECT_EQ(heard, "mode item mode mode ");
}

TEST(Settings, HisOwnQualityBeginsWithWhatHeSees) {
    auto settings = Settings();
    settings->SetQualityMode(QualityMode::High, false);
    // No set of his own exists yet, so the items of High have to stay instead of falling back to
    // the defaults of QualityItems.
    settings->SetQualityMode(QualityMode::SelfDefined, false);
    EXPECT_EQ(settings->GetShadowMode(), ShadowMode::Dynamic);
    EXPECT_EQ(settings->GetResolutionMode(), ResolutionMode::High);
}

TEST(Settings, QualitiesAreFoundByNameOrNumber) {
    // The QualityMode column may hold the name or the number of the enum value; both rows must be
    // found for High.
    for (const char* high : {"High", "2"}) {
        FillTable<QualityModeSettingsCfg>(
            string(
                "QualityMode,ShadowMode,FPSMode,ResolutionMode,IsEnableFarAnimationDetail,VSYNC,LoadQuickMode,PlotDetailMode\n") +
            high + ",2,F_120,High,1,Open,Open,High\n");
        Settings()->SetQualityMode(QualityMode::High, true);
        EXPECT_EQ(Settings()->GetFPSMode(), FPSMode::F_120) << high;
    }
}

TEST(Settings, ChangeTheLanguage) {
    Visitor::Logic.Get();    // the launcher starts
    Settings()->SetLanguage(GameLanguageId::English);
    EXPECT_EQ(Visitor::Localization()->CheckLocalization("开始游戏", "UI_MainMenu_Start"), "Play");
    Settings()->NextLanguage();
    EXPECT_EQ(Visitor::Localization()->CheckLocalization("", "UI_MainMenu_Start"), "开始游戏");
    // A language that the game doesn't offer is refused with an exception instead of being
    // replaced in silence.
    EXPECT_THROW(Settings()->SetLanguage(LanguageId::French), Error);
}
