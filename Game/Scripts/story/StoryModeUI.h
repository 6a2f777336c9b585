#pragma once
#include "ui/BaseActiveEffectUI.h"

// Parts of the screen that come or go while a story plays. Open windows don't matter to them.

struct StoryModeUI : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
};
struct NotPlayingCGShow : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
};
/// Only when the story wants its texts below.
struct StoryModeShowToDownLineUI : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
};
