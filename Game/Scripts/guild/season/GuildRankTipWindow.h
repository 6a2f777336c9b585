#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

/// Tells how the guild's league has changed.
struct GuildRankTipWindow : WindowOf<GuildRankTipWindow>, ModuleControl {
    void OnShowing(Ref<IUIParam> param) override;
};
