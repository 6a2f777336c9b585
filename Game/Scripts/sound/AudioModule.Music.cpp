/*
 * Decides which music fits the moment and fades over to it. CheckBGM() asks FittingBgm() for an
 * id, and ChangeBgm() does nothing if that one is chosen already; otherwise it sets the volume and
 * loads or fades the clip. Choices of the player, of panels and of shows aren't played directly:
 * they are stored, and CheckBGM() weighs them again. Whoever changes one of these conditions
 * therefore has to call it.
 */
#include "audio/AudioClip.h"
#include "config/progress/LevelCfg.h"
#include "config/settings/AudiosDataCfg.h"
#include "frame/Visitor.h"
#include "items/fountain/BannerRollWindow.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "scene/DayNightModule.h"
#include "script/Script.h"
#include "sound/AudioModule.h"
#include "sound/AudioSystem.h"
#include "ui/LoadingWindow.h"
#include "ui/LogicManager.h"
#include "ui/ViewManager.h"
#include "ui/VokWindow.h"
#include "units/SceneActionModule.h"
#include "views/MainMenuView.h"
#include "views/PlayGameDiskData.h"
#include "views/VokAssetModule.h"

constexpr float MusicFade = 0.5f;    // seconds
static const ScriptEye music("music", [](const string&) -> Value {
    const string& id = ModuleControl::AudioModule->audioId_Bgm;
    return id.empty() ? Value() : Value(id);
});

void AudioModule::CheckBGM() { ChangeBgm(FittingBgm()); }
void AudioModule::SetBGM(const string& audioId) {
    PlayGameDiskData()->SetBGMId(audioId);
    CheckBGM();
}
// An empty choice is skipped in FittingBgm(), so place and hour decide again.
void AudioModule::ReetBMG() { SetBGM({}); }
void AudioModule::SetPanelMusic(const string& audioId) {
    if (std::exchange(panelMusic, audioId) != audioId) CheckBGM();
}

// The first condition that holds wins, so the order is the rule: a show outside the menu, the
// player's choice, the menu, loading, an open panel, the fountain's reveal, an outing, and last
// the hour.
string AudioModule::FittingBgm() {
    const bool isInMenu = Visitor::View->IsCurrentView<MainMenuView>();    // he may have left in the middle of a show
    if (const string show = SceneActionModule->ShowMusic(); !show.empty() && !isInMenu) return show;
    if (const string chosen = PlayGameDiskData()->GetBGMId(); !chosen.empty()) return chosen;
    if (isInMenu) return BGMId::BGM_MainMenu;
    if (LoadingWindow::Instance()->IsShowLoading()) return BGMId::BGM_Loading;
    if (!panelMusic.empty()) return panelMusic;
    if (BannerRollWindow::Instance()->IsRevealing()) return BGMId::BGM_Gacha;    // it covers the fountain's panel
    if (!Outing::Music().empty()) return Outing::Music();
    return BgmOfHour();
}
string AudioModule::BgmOfHour() {
    const float hour = DayNightModule->GetDayNightTimeClamp();
    if (DayNightModule->IsDay()) {
        if (hour < 8) return BGMId::BGM_GameScene_DayM;
        auto levels = LevelCfg::Instance();
        const string level = Text(PlayerModule->GetLevel());
        if (levels->HasData(level) && !levels->GetData(level)->BGM.empty()) return levels->GetData(level)->BGM;
        // The piece moves on when the full hour differs from the last one asked for. From -1, a
        // call at 9.5 gives index 0, one at 9.9 keeps it, and one at 10.1 gives 1; after the third
        // piece it starts over. Music of the player's level returns earlier and leaves the index
        // alone.
        if (std::exchange(dayBgmHour, int(hour)) != int(hour)) dayBgmIndex = (dayBgmIndex + 1) % dayBgmA.Count();
        return dayBgmA[dayBgmIndex];
    }
    // Night2 runs across midnight, hence the "or": both 23 and 3 belong to it.
    return hour >= 18 && hour < 20   ? BGMId::BGM_GameScene_SunSet
           : hour >= 20 && hour < 22 ? BGMId::BGM_GameScene_Night1
           : hour >= 22 || hour < 4  ? BGMId::BGM_GameScene_Night2
                                     : BGMId::BGM_GameScene_Night3;
}

void AudioModule::ChangeBgm(const string& audioId) {
    if (!AudiosDataCfg::Instance()->HasData(audioId)) {
        // With the id cleared, a later call for the previous piece isn't mistaken for one already
        // chosen.
        audioId_Bgm.clear();
        return LogError("找不到音频：{0}", audioId);
    }
    if (audioId == audioId_Bgm) return;
    // Set before the volume is worked out, because CheckBgmVolume() reads the row of this id.
    audioId_Bgm = audioId;
    CheckBgmVolume();
    FadeChangeBgm(AudiosDataCfg::Instance()->GetData(audioId)->GetResPath(), MusicFade);
}
void AudioModule::FadeChangeBgm(const string& path, float duration) {
    if (HasAudioClip(path)) return Visitor::Audio->Music()->FadeChangeBgm(GetAudioClip(path), duration, 1, true);
    AssetModule->Load<AudioClip>(path,
        {this,
            [this, path, duration](Ref<AudioClip> clip) {
        // Without a clip the present music plays on.
        if (!clip) return;
        CheckAddAudioClicp(path, clip);
        Visitor::Audio->Music()->FadeChangeBgm(clip, duration, 1, true);
    }},
        true, true);
}
void AudioModule::FadeBgm(const string& trackName, float duration, float toVolume, Action<> finished) {
    Visitor::Audio->Music()->GetTrack(trackName)->FadeTo(duration, toVolume, finished);
}

void AudioModule::CheckBgmVolume() {
    if (!audioId_Bgm.empty()) SetBGMVolume(GetAudioVolume_BGM(audioId_Bgm));
    AudioEvent->PostEvent(AudioEventName::BGMVolumeChange);
}
// An open film forces 0 and the wanted volume isn't kept, so CheckBgmVolume() has to run again
// after it closes.
void AudioModule::SetBGMVolume(float volume) {
    auto film = As<VokWindow>(Visitor::Logic->FindByPath(VokWindow::PathOf("CGVideoWindow")));    // it has a sound of its own
    Visitor::Audio->Music()->VolumeFactor(film && film->IsOpen() ? 0 : volume);
}
