#pragma once
#include "modules/ModuleControl.h"
#include "town/build/BuildEvents.h"
#include "ui/BaseActiveEffectUI.h"

struct Image;

/// While the player paints the ground: with what, and whether cell by cell or a whole area at once.
struct GroundFillUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OnClickFillModeToPaint() { SetGroundFillMode(GroundFillMode::Paint); }
    void OnClickFillModeToFill() { SetGroundFillMode(GroundFillMode::Fill); }
    void SetGroundFillMode(GroundFillMode mode);
    void CancelUseingGround();
    void ConfirmUseingGround();

    Ref<Image> icon;
    Ref<Entity> fillModeToPaint, fillModeToFill;    // how each mode looks
};
