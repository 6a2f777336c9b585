/*
 * Shows a story film in a window that mutes music and effects meanwhile, and tells its caller once
 * when it is over. Show packs callback and film name into a parameter, OnShowing mutes and starts
 * the film, and the control reports back when the film reaches its last frame, the skip button is
 * held long enough or the skip question is confirmed. That report tells the caller and closes the
 * window, and OnClosed restores the sound. An empty onPlayEnd in the control means that the film
 * is already over.
 */
#include "story/CGVideoWindow.h"
#include "audio/AudioSource.h"
#include "figures/Animator.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/ReferenceCollector.h"
#include "ui/WindowManager.h"
#include "video/VideoPlayer.h"

DESCRIBE(CGVideoUIControl, BaseObject, videoPlayer, audioSource, skipBtn, skipBtnTween, skipMask, (animator), videoProgressBar,
    OnClickSkipDown, OnClickSkipUp, OnClickSkip, OnClickBg);
DESCRIBE(CGVideoWindow, BaseGamePopupWindow);

constexpr float HoldToSkip = 1.5f, QuietAfter = 0.5f;
constexpr const char* OpeningFilm = "Videos/video2";
static const char* MissingVideo = "未找到视频路径, 视频名为: {0}";

// ---- the window

void CGVideoWindow::Show(const Action<>& OnShowEnd, const string& videoName) {
    auto param = New<VideoCGParam>();
    param->OnShowEnd = OnShowEnd;
    param->videoName = videoName;
    Instance()->Show(param);
}
void CGVideoWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    CGVideoUIControl = GetComponent<ReferenceCollector>()->Get<::CGVideoUIControl>("CGVideoUIControl");
}
void CGVideoWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    isShowing = true;
    auto& settings = ModuleControl::SettingsModule;
    // The film takes the louder of the two volumes: music 0.6, effects 0.4 and overall 0.5 give
    // 0.6 * 0.5 = 0.3.
    CGVideoUIControl->audioSource->volume = std::max(settings->GetAudioVolume_BGM(), settings->GetAudioVolume_Effect()) *
                                            settings->GetAllVolume();    // before both are off
    // Mutes only what was still on and remembers that, so OnClosed does not undo a mute the player
    // had chosen.
    if (!settings->GetBgmMuteState()) settings->SetBgmMuteState(bgStateChange = true);
    if (!settings->GetEffectMuteState()) settings->SetEffectMuteState(efStateChange = true);
    videoCGParam = Cast<VideoCGParam>(param);
    CGVideoUIControl->PlayVideo({Weak(this),
                                    [this] {
        TellEnd();
        Close(false);
    }},
        videoCGParam->videoName);
    BehaviorActionModule::Instance()->WaitDelay(QuietAfter, {nullptr, [] { ModuleControl::AudioModule->CheckBgmVolume(); }});
}
void CGVideoWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    isShowing = false;
    // Has to come before Release, since it reads the film's position to keep the progress.
    CGVideoUIControl->PauseVideo();
    CGVideoUIControl->videoPlayer->Release();
    auto& settings = ModuleControl::SettingsModule;
    if (std::exchange(bgStateChange, false)) settings->SetBgmMuteState(false);
    if (std::exchange(efStateChange, false)) settings->SetEffectMuteState(false);
    ModuleControl::AudioModule->CheckBgmVolume();
    // Covers a window closed by other means than the film's end; after a normal end the callback
    // has already been taken.
    TellEnd();
}
void CGVideoWindow::TellEnd() {
    // Taken out before it is called, so even a callback that closes the window cannot be told
    // twice.
    if (videoCGParam) std::exchange(videoCGParam->OnShowEnd, {})();
}

// ---- the film

void CGVideoUIControl::PlayVideo(const Action<>& OnShowEnd, const string& videoName) {
    videoPlayer->Release();
    // Set before the film is looked up, so that a missing film ends the same way as a finished
    // one.
    onPlayEnd = OnShowEnd;
    auto film = VideoClip::Find("Videos/" + videoName);
    if (!film) {
        LogError(MissingVideo, videoName);
        return BehaviorActionModule::Instance()->NextFrame(std::exchange(onPlayEnd, {}));    // the window is just opening
    }
    videoPlayer->audioSource = audioSource;
    videoPlayer->Clip(film);
    videoPlayer->Play();
    skipBtnTween->SetupToBeginning();
    skipBtn->SetActive(false);
    // Clears a hold left from an earlier film, which would otherwise go on filling the mask.
    OnClickSkipUp();
    Log("播放视频: {0}", videoName);
    ComeToFront(0);
}
void CGVideoUIControl::PlayVideo() {
    auto film = VideoClip::Find(OpeningFilm);
    if (!film) {
        LogError(MissingVideo, OpeningFilm);
        return onPlayEnd();
    }
    videoPlayer->Clip(film);
    // Whole seconds: a film of 90 seconds at progress 0.25 starts at 22 instead of 22.5, while the
    // captions get the exact 0.25.
    videoPlayer->Time(std::floor(film->Length() * videoProgressBar));
    videoPlayer->Play();
    if (animator) animator->Play("captions2", 0, videoProgressBar);
    Log("总帧数: {0}", film->FrameCount() - 1);
}
/// Among the windows, above as many as there are now.
void CGVideoUIControl::ComeToFront(int above) {
    BehaviorActionModule::Instance()->NextFrame(
        {Weak(this), [this, above] { entity->SiblingIndex(Visitor::Window->ShowWindowList().Count() + above); }});
}

void CGVideoUIControl::Update() {
    // Frames count from 0, so a film of 300 frames is over at frame 299.
    if (videoPlayer->IsPlaying() && videoPlayer->Frame() + 1 == videoPlayer->FrameCount()) return OnPlayEnd();
    if (!onPlayTime) return;
    // Held for 0.6 of the 1.5 seconds, the mask is filled to 0.4; a full mask ends the film.
    skipMask->Fill(float(Frame::time - *onPlayTime) / HoldToSkip);
    if (skipMask->fill >= 1) OnPlayEnd();
}
void CGVideoUIControl::OnPlayEnd() {
    videoPlayer->Pause();
    // Stops the hold as well, or Update would find the mask full and end the film again in the
    // next frame.
    OnClickSkipUp();
    std::exchange(onPlayEnd, {})();
}

// ---- skipping

void CGVideoUIControl::OnClickSkipDown() { onPlayTime = Frame::time; }
void CGVideoUIControl::OnClickSkipUp() {
    onPlayTime.reset();
    skipMask->Fill(0);
}
void CGVideoUIControl::OnClickSkip() {
    Log("OnClickSkip");
    OnClickSkipUp();           // the question takes the place of holding
    if (!onPlayEnd) return;    // it was held long enough already
    if (AlertWindow::Instance()->IsOpen()) AlertWindow::Instance()->Close();
    PauseVideo();
    const Action<> goOn{Weak(this), &CGVideoUIControl::ResumeVideo};
    AlertWindow::Show({.content = "是否跳过剧情？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {Weak(this), &CGVideoUIControl::OnPlayEnd},
        .closeAction = goOn,
        .isUseBlur = false});
}
void CGVideoUIControl::OnClickBg() {
    // While the button is showing, further taps do not restart its tween.
    if (skipBtn->IsActive()) return;
    skipBtnTween->SetupToBeginning();
    skipBtn->SetActive(true);
    skipBtnTween->SetOnFinished({Weak(this), [this] {
        // The handler removes itself, so that handlers do not pile up from one tap to the next.
        skipBtnTween->RemoveAllOnFinished();
        skipBtn->SetActive(false);
        OnClickSkipUp();    // nobody would hear it
    }});
    skipBtnTween->PlayForward();
}

void CGVideoUIControl::PauseVideo() {
    // Frame 75 of 300 gives 0.25. Without frames the last progress is kept, which also avoids
    // dividing by zero.
    if (videoPlayer->FrameCount() > 0) videoProgressBar = float(videoPlayer->Frame()) / float(videoPlayer->FrameCount());
    Log("{0}", videoProgressBar);
    videoPlayer->Pause();
}
void CGVideoUIControl::ResumeVideo() {
    // After the end has been told there is nothing to resume, so a late call does not start the
    // film again.
    if (!onPlayEnd) return;
    videoPlayer->Play();
    ComeToFront(1);
}
void CGVideoUIControl::UpdateByVideoProgressBar() {
    // The reverse of PauseVideo: 0.25 of 300 frames is frame 75, with fractions cut off.
    const int count = videoPlayer->FrameCount(), frame = int(videoProgressBar * float(count));
    videoPlayer->Frame(frame);
    Log(" Frame: {0}/{1}", frame, count - 1);
}
