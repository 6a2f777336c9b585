#pragma once
#include "config/KeyRecords.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct RewardSelectData : SelectItemData {
    Ref<ItemCount> reward;
};
struct RewardSelectItemUI : PlaySelectItemUI {
    void OnLoadData() override;
    void OnEnable() override;
    bool needCheckCount = false;    // as soon as the player gets or gives some, it shows how many he has
private:
    void CheckPickCount(string itemId);
};
struct RewardSelectItemUI_AndItemName : RewardSelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> itemNameLabel;
};

/// What the player gets, or would get. <rewards name="rewardList"/> in the template, rewardList->Show(items) in the code.
struct RewardSelectUI : GameSelectUIAT<RewardSelectItemUI, RewardSelectData> {
    void Show(const List<Ref<ItemCount>>& rewards);
};
