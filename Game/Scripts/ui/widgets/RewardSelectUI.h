#pragma once
#include "config/KeyRecords.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct RewardSelectData : SelectItemData { Ref<ItemCount> reward; };
struct RewardSelectItemUI : PlaySelectItemUI { void OnLoadData() override; };

/// What the player gets, or would get. <rewards name="rewardList"/> in the template, rewardList->Show(items) in the code.
struct RewardSelectUI : GameSelectUIAT<RewardSelectItemUI, RewardSelectData> {
    void Show(const List<Ref<ItemCount>>& rewards);
};
