#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Button;
struct ItemVO;
struct TaskEventValue;

/// What a stage of the game brings.
struct GameStageRewardData : SelectItemData {
    int count = 0;
    Ref<Sprite> icon;
    string ItemId;
};
struct GameStageRewardItemUI : PlaySelectItemUIAT<GameStageRewardData> {
    void OnLoadData() override;
    Ref<ItemVO> vo;
};
struct GameStageRewardUI : GameSelectUIAT<GameStageRewardItemUI, GameStageRewardData> {};

/// What has to stand for it. A button leads there.
struct GameStageTargetData : SelectItemData {
    string targetId;              // the building
    Ref<TaskEventValue> ruins;    // or these, which nobody builds: their task knows the next one
    string target, desc;
    bool isComplete = false;
};
struct GameStageTargetItemUI : PlaySelectItemUIAT<GameStageTargetData>, ModuleControl {
    void OnLoadData() override;
    void JumpToBuildingObject();
    Ref<LocalizationLabel> target, desc;
    Ref<Entity> completionIcon, button;
};
struct GameStageTargetUI : GameSelectUIAT<GameStageTargetItemUI, GameStageTargetData> {};
