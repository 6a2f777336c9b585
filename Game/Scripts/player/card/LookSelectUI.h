#pragma once
#include "player/profile/PlayerInfoItemSourceWindow.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

/// Something to choose for the card or the face.
struct LookSelectData : SelectItemData {
    string id;
    Ref<Sprite> picture;
    bool isUsed = false, isPicked = false, isLocked = false;
    PlayerInfoItemSourceType source = PlayerInfoItemSourceType::None;    // where it comes from: a locked one tells
    Action<string> onPick;
};
struct LookSelectItemUI : PlaySelectItemUIAT<LookSelectData> {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> usedTip, selectedTip, lockPanel;
};
struct LookSelectUI : GameSelectUIAT<LookSelectItemUI, LookSelectData> {};
