/*
 * Plays the game's sounds and music in a running scene and checks what comes out, by counting
 * PlayAudio objects, asking the audio module for volumes and looking at the audio sources
 * themselves. Sounds are requested through that module, while settings, loading screen and day
 * clock are changed through their own modules to see that it follows. Time passes where a test
 * calls Frame::Step or Frame::Run, so the calls between two of them share one frame.
 */
#include "sound/AudioModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "audio/AudioSource.h"
#include "config/settings/AudiosDataCfg.h"
#include "frame/Visitor.h"
#include "scene/DayNightModule.h"
#include "settings/SettingsModule.h"
#include "sound/AudioSystem.h"
#include "sound/PlayAmbientAudio.h"
#include "sound/PlayAudio.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"

static Ref<AudioModule> Audio() { return ModuleControl::AudioModule; }
// Counts the sounds in use; those waiting in the pool are found only with the argument true, as
// the first test shows.
static int Sounding() { return FindAllInScene<PlayAudio>().Count(); }

TEST(GameAudio, ASoundPlaysOnceAFrame) {
    Audio()->PlayEffect(AudioKey::CloseWindow);
    // The same key is dropped within one frame while another key still sounds: one after these two
    // calls, two with the coins.
    Audio()->PlayEffect(AudioKey::CloseWindow);
    EXPECT_EQ(Sounding(), 1);
    Audio()->PlayEffect(AudioKey::Effect_Coins);
    EXPECT_EQ(Sounding(), 2);
    Frame::Step();
    Audio()->PlayEffect(AudioKey::CloseWindow);
    // The new frame lets the same key sound again, and the first two have not ended yet: 2 + 1 =
    // 3.
    EXPECT_EQ(Sounding(), 3);
    Frame::Run(5);
    EXPECT_EQ(Sounding(), 0);    // all are back in their pool
    Audio()->PlayEffect(AudioKey::CloseWindow);
    // One plays and two lie in the pool, so the earlier objects were used again and no fourth was
    // made.
    EXPECT_EQ(FindAllInScene<PlayAudio>(true).Count(), 3);

    HeardLog log;
    Audio()->PlayEffect("NoSuchSound");
    EXPECT_EQ(log.Count("找不到音效，Id：NoSuchSound"), 1);
}

TEST(GameAudio, AButtonClicksUnlessItSoundsItself) {
    auto button = New<Entity>("button")->AddComponent<Button>();
    button->Click();
    EXPECT_EQ(Sounding(), 1);
    Frame::Run(5);
    // Once a handler plays a sound of its own the usual click is left out, so the count is 1 and
    // not 2.
    button->onClick += {nullptr, [] { Audio()->PlayEffect(AudioKey::Effect_Coins); }};
    button->Click();
    EXPECT_EQ(Sounding(), 1);
}

TEST(GameAudio, APressClicksOnceThoughItsWindowComesLate) {
    Visitor::IsReady(true);
    const auto clicksWhenOpened = [] {
        AlertWindow::Tell("The boat is back.");
        // The dictionary holds the frame in which a key last played, so equality means that
        // opening the window clicked just now.
        const bool clicks = Audio()->framePlayAudioDic.Get("Button_NormalClick") == Frame::count;
        Visitor::Window->CloseAll(false);
        return clicks;
    };
    New<Entity>("button")->AddComponent<Button>()->Click();
    Frame::Run(0.3f);
    // At 0.3 seconds after the press the window still counts as its result and stays silent; at
    // 0.6 seconds it clicks.
    EXPECT_FALSE(clicksWhenOpened());
    Frame::Run(0.3f);
    EXPECT_TRUE(clicksWhenOpened()) << "this one comes by itself";
}

TEST(GameAudio, ALongWaitIsSilentAndChangesNoSetting) {
    const auto volume = [] { return Audio()->GetAudioVolume_Effect(AudioKey::CloseWindow); };
    EXPECT_GT(volume(), 0);
    ModuleControl::UIExtensionModule->UILoadingStart();
    // Loading brings the effective volume to 0, yet the player's own mute setting still reads
    // false.
    EXPECT_EQ(volume(), 0);
    EXPECT_FALSE(ModuleControl::SettingsModule->GetEffectMuteState());
    ModuleControl::UIExtensionModule->UILoadingEnd();
    EXPECT_GT(volume(), 0);
}

TEST(GameAudio, EveryKeyHasItsSound) {
    auto table = AudiosDataCfg::Instance();
    for (auto& row : table->ConfigList())
        for (auto& path : row->ResPaths)
            EXPECT_TRUE(FindFile("Audios/" + path, ".wav") || FindFile("Audios/" + path, ".ogg")) << row->AudioId;
    for (auto* key :
        {AudioKey::Effect_Bubblingpopmarkfull, AudioKey::Effect_ClickUIHelp, AudioKey::Spot_Fail, BGMId::BGM_MiningScene})
        EXPECT_TRUE(table->HasData(key)) << key;
}

TEST(GameAudio, VolumesMultiply) {
    auto settings = ModuleControl::SettingsModule.Get();
    settings->SetAllVolume(0.5f, true);
    settings->SetAudioVolume_Effect(0.5f, true);
    // The overall 0.5 times the effects' 0.5 gives 0.25.
    EXPECT_FLOAT_EQ(Audio()->GetAudioVolume_Effect(AudioKey::CloseWindow), 0.25f);
    const float before = Audio()->GetAudioVolume_BGM(BGMId::BGM_MainMenu);
    Audio()->SetBgmEffectSize("dialogue", 0.5f);
    EXPECT_FLOAT_EQ(Audio()->GetAudioVolume_BGM(BGMId::BGM_MainMenu), before / 2);
    // A factor this near to 1 counts as none, and its entry is taken out instead of being kept.
    Audio()->SetBgmEffectSize("dialogue", 1.00005f);
    EXPECT_TRUE(Audio()->bgmEffectSize.IsEmpty());
    Audio()->BGMVolumeEffect("story", 1, 1, 0.4f);
    Frame::Run(0.5f);
    // The factor goes from 1 to 0.4 in one second, so halfway it is near (1 + 0.4) / 2 = 0.7.
    EXPECT_NEAR(Audio()->bgmEffectSize["story"], 0.7f, 0.05f);
    Frame::Run(1);
    EXPECT_NEAR(Audio()->bgmEffectSize["story"], 0.4f, 0.001f);
}

TEST(GameAudio, MusicFollowsTheHour) {
    struct {
        int hour, minute;
        const char* music;
    } const cases[] = {{3, 59, BGMId::BGM_GameScene_Night2}, {4, 0, BGMId::BGM_GameScene_Night3},
        {7, 59, BGMId::BGM_GameScene_DayM}, {8, 0, BGMId::BGM_GameScene_Day1}, {8, 30, BGMId::BGM_GameScene_Day1},
        {17, 59, BGMId::BGM_GameScene_Day2}, {18, 0, BGMId::BGM_GameScene_SunSet}, {21, 0, BGMId::BGM_GameScene_Night1}};
    for (auto& one : cases) {
        // Minutes since midnight: 3:59 is 239 and 4:00 is 240, so such neighbours stand on both
        // sides of a change of music.
        ModuleControl::DayNightModule->SetDayTimeM(float(one.hour * 60 + one.minute));
        EXPECT_EQ(Audio()->audioId_Bgm, one.music);
    }
    Audio()->SetBGM("BGM_Feast");    // a story has its own
    Audio()->CheckBGM();
    EXPECT_EQ(Audio()->audioId_Bgm, "BGM_Feast");
    auto track = Visitor::Audio->Music()->DefaultBgmTrack()->AudioSource();
    EXPECT_TRUE(track->IsPlaying() && track->loop);
}

TEST(GameAudio, AnAmbienceBelongsToItsPlace) {
    auto shore = New<Entity>("shore");
    Audio()->StartAmbientAudio("Ambience_Waves", shore);
    // Asking again for the same ambience at the same place must add no second child.
    Audio()->StartAmbientAudio("Ambience_Waves", shore);
    ASSERT_EQ(shore->ChildCount(), 1);
    auto waves = shore->FindComponent<PlayAmbientAudio>();
    EXPECT_TRUE(waves->audioSource->IsPlaying());
    waves->InVolume(0.2f);
    Frame::Run(0.1f);
    ModuleControl::SettingsModule->SetEffectMuteState(true);
    // The fade runs to its end while muted, but each of its steps multiplies by the muted volume
    // and so stays at 0.
    Frame::Run(0.2f);
    EXPECT_EQ(waves->audioSource->volume, 0);
    ModuleControl::SettingsModule->SetEffectMuteState(false);
    // No frame passes after unmuting, so the volume has to come back through the change event and
    // not through a tween step.
    EXPECT_GT(waves->audioSource->volume, 0);
    waves->OutVolume(0.2f);
    Frame::Run(0.3f);
    EXPECT_FLOAT_EQ(waves->audioSource->volume, 0);
    Audio()->CheckEffectVolume();    // faded out it stays so
    EXPECT_FLOAT_EQ(waves->audioSource->volume, 0);
    Audio()->StopAmbientAudio("Ambience_Waves", shore);
    Frame::Step();
    EXPECT_EQ(shore->ChildCount(), 0);
}
