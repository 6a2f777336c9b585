#pragma once
#include "ui/BaseGamePopupWindow.h"

struct Animator;
struct AudioSource;
struct Image;
struct VideoPlayer;
struct VokPlayTween;

struct VideoCGParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    Action<> OnShowEnd;
    string videoName;
};

/// The screen of the film, and the ways to skip it: hold the button, or tap it and say so.
struct CGVideoUIControl : BaseObject {
    void PlayVideo(const Action<>& OnShowEnd, const string& videoName);
    void PlayVideo();    // the opening film, from videoProgressBar on
    void OnClickSkipDown();
    void OnClickSkipUp();
    void OnClickSkip();
    void OnClickBg();
    void PauseVideo();
    void ResumeVideo();
    void UpdateByVideoProgressBar();
    void Update() override;

    Ref<VideoPlayer> videoPlayer;
    Ref<AudioSource> audioSource;
    Ref<Entity> skipBtn;
    Ref<VokPlayTween> skipBtnTween;
    Ref<Image> skipMask;
    Ref<Animator> animator;    // captions of the opening film
    float videoProgressBar = 0;
private:
    void OnPlayEnd();
    void ComeToFront(int above);
    Action<> onPlayEnd;
    optional<double> onPlayTime;    // since when the button is held
};

/// A film of the story. The music waits meanwhile.
struct CGVideoWindow : BaseGamePopupWindow {
    static Ref<CGVideoWindow> Instance() { return InstanceOf<CGVideoWindow>(); }
    using BaseGamePopupWindow::Show;
    static void Show(const Action<>& OnShowEnd, const string& videoName);    // tells the end once, whatever ends it
    bool IsShowing() const { return isShowing; }

    bool CanBackScreen() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool NeedsParam() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    Ref<::CGVideoUIControl> CGVideoUIControl;
    Ref<VideoCGParam> videoCGParam;
private:
    void TellEnd();
    bool isShowing = false, bgStateChange = false, efStateChange = false;
};
