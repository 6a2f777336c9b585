#pragma once
#include "ui/UIExtensionModule.h"

struct RawImage;
struct TweenAlpha;

/// Behind a window the scene first goes on, softly; then a photo takes its place, and the scene may rest.
struct BlurParent : BaseObject, IBlurParent, ModuleControl {
    void OnStart() override;
    void OnDestroy() override;
    void Update() override;
    void CheckBulre(bool isShown) override;
    bool TakeSc(bool isDny) override;
    void ReTackSc() override { TakeSc(isUseDynamic); }
    void CheckUseTopUICamer() override;
    bool IsUseTopUICamer() const override;
    void PlayTween();
    void OnPlayEnd();
    void TakeScreenshot();

    Ref<Entity> blurLayer;
    Ref<TweenAlpha> tween;
    Ref<RawImage> bmDem, bm;    // live, still
    Ref<Entity> windowLayer, closewindowLayer;
    Ref<Camera> topuiCamer;
private:
    void ShowLive(bool isLive);
    void ShowStill(bool isStill);
    Routine FadeLater();
    bool isShowing = false, isUseDynamic = false;
    bool isWaitPlayTween = false, isPlayTween = false;    // before the photo; until it is wholly seen
    RunningRoutine _playTweenRoutine;
    Ref<Texture> _screenShot;
};
