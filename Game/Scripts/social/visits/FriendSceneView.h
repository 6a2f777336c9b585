#pragma once
#include "social/FriendListItem.h"
#include "ui/VokView.h"
#include "views/hud/BuildingHideUI.h"

/// Whose island this is.
struct FriendHeadUI : FriendUIViewSelectItemUI {
    void OnEnable() override;
    void OnLoadData() override;
private:
    void ShowHost();
};

/// The way home.
struct BackHomeButton : BuildingHideUI {
    bool ShowInFriendMode() const override { return true; }
    void OnClick();
};

/// On somebody else's island, in place of the town's buttons.
struct FriendSceneView : VokView {
    static Ref<FriendSceneView> Instance() { return InstanceOf<FriendSceneView>(); }
    void OnBack() override;    // puts away the can, or what else he has opened
};
