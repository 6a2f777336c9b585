#pragma once
#include "views/hud/RightPadItemUI.h"

struct Image;
struct VokPlayTween;

/// Takes a photo of the island, without buttons, for the player's folder of pictures.
struct ShareUI : BaseObject, ModuleControl {
    static Ref<ShareUI> Instance();
    static string ImageRootPath();
    void OnAwake() override;
    void ClickPhotograph();
    void PtEnd();
    void Hide();
    Ref<VokPlayTween> photographPlay;    // shows what has been taken
    Ref<Image> imageEffect;
    bool inputLock = false;
};
struct RightPadItemUI_Photo : BaseRightPadItemUI {
    void OnClick() override;
};
