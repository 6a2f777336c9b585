#include "devtools/workbench/BlurParent.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "tweens/Tweeners.h"
#include "ui/Graphic.h"

DESCRIBE(BlurParent, BaseObject, (blurLayer), (tween), (bmDem), (bm), (windowLayer), (closewindowLayer), (topuiCamer));

constexpr float LiveSeconds = 2;

void BlurParent::OnStart() {
    BaseObject::OnStart();
    if (tween) tween->SetOnFinished({Weak(this), &BlurParent::OnPlayEnd});
    UIExtensionModule->blurParent = Ref<IBlurParent>(this);
}
void BlurParent::OnDestroy() {
    if (UIExtensionModule->blurParent == Ref<IBlurParent>(this)) UIExtensionModule->blurParent = nullptr;
    BaseObject::OnDestroy();
}
void BlurParent::Update() {
    if (bmDem && bmDem->Enabled()) bmDem->texture = Screen::SoftPicture();
}

void BlurParent::ShowLive(bool isLive) {
    Log(isLive ? "Blur：显示动态" : "Blur：关闭动态");
    bmDem->Enabled(isLive);
}
void BlurParent::ShowStill(bool isStill) {
    Log(isStill ? "Blur：显示静态" : "Blur：关闭静态");
    bm->Enabled(isStill);
}

void BlurParent::CheckBulre(bool isShown) {
    Log("[模糊效果] CheckBulre调用，show={0}", isShown);
    if (!topuiCamer) return LogError("[模糊效果] topuiCamer为null");
    if (!blurLayer) return LogError("[模糊效果] blurLayer为null");
    if (!bmDem) return LogError("[模糊效果] bmDem为null");
    if (!tween) return LogError("[模糊效果] tween为null");
    isShowing = isShown;
    Screen::SceneBlur(isShown ? 1 : 0);
    CheckUseTopUICamer();
    if (isShown && blurLayer->IsActive()) return;
    _playTweenRoutine.Stop();
    blurLayer->SetActive(isShown);
    isWaitPlayTween = isPlayTween = isShown;
    ShowLive(isShown);
    ShowStill(false);
    if (isShown) {
        tween->SetupToBeginning();
        tween->Enabled(false);
        _playTweenRoutine = StartRoutine(FadeLater());
    } else UIExtensionModule->PostLodSetBack();
}
Routine BlurParent::FadeLater() {
    co_await RealSeconds(LiveSeconds);
    PlayTween();
}
void BlurParent::PlayTween() {
    if (isUseDynamic) return;
    isWaitPlayTween = false;
    if (TakeSc(false)) tween->Replay(true);
}
void BlurParent::OnPlayEnd() {
    isPlayTween = false;
    if (isUseDynamic || !isShowing) return;
    ShowLive(false);
    UIExtensionModule->PostLodHideAll();
}

bool BlurParent::TakeSc(bool isDny) {
    if (!isShowing) return false;
    isUseDynamic = isDny || UIExtensionModule->IsGlobalDny();
    if (isWaitPlayTween) return false;
    UIExtensionModule->PostLodSetBack();
    ShowLive(true);
    ShowStill(false);
    if (isUseDynamic) return false;
    Log("Blur：实际TakeSc");
    Screen::NeedsPicture();
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &BlurParent::TakeScreenshot});
    return true;
}
void BlurParent::TakeScreenshot() {
    if (!isShowing || isUseDynamic) return;                         // changed within the frame
    _screenShot = New<Texture>(Screen::SoftPicture()->Pixels());    // without the windows before it
    bm->texture = _screenShot;
    ShowStill(true);
    if (isPlayTween) return;
    ShowLive(false);
    UIExtensionModule->PostLodHideAll();
}

bool BlurParent::IsUseTopUICamer() const {
    return isShowing || (WindowManager::TestBlur && windowLayer && windowLayer->ChildCount() > 0);
}
void BlurParent::CheckUseTopUICamer() {
    if (topuiCamer) topuiCamer->entity->SetActive(IsUseTopUICamer());
}
