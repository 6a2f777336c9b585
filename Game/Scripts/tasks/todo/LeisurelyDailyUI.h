#pragma once
#include "tasks/todo/TodoListWindow.h"

struct RewardSelectUI;

struct LeisurelyDailyTagSelectItemUI : PlaySelectItemUI {};
struct LeisurelyDailyTagSelectUI : GameSelectUIAT<LeisurelyDailyTagSelectItemUI, SelectItemData> {};

/// What one does for fun: walks, fishing, races.
struct LeisurelyDailyUI : TodoListViewSelectItemUI {
    void OnEnable() override;
    void SelectTagByIndex(int index) override;
    Ref<LeisurelyDailyTagSelectUI> tagSelectUI;
    List<Ref<Entity>> views;                                 // one for each tab
private:
    void Init();
    void OnChangedIndex(int index);
    bool isInited = false;
};

/// A pastime: what it brings, and the way there.
struct LeisurelyView : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickJump();
    string buildingId, activityId;                           // where it is; whose rewards are shown
    bool hasRest = true;                                     // closed in the evening
    Ref<RewardSelectUI> rewardItemsSelectUI;
private:
    bool CheckUnlock() const;                                // else the player knows why
};
