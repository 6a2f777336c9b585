#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/AlertWindow.h"

/// A work that costs items and takes time: clearing a ruin, repairing a building.
struct CleanObstacleParam : AlertUIParam {
    string title;
    int needLevel = 0, needLivability = 0;
    List<Ref<ItemCount>> itemCounts;
    bool isClean = false;    // false: a repair
    double needTime = 0;     // seconds
    List<Ref<ItemCount>> rewards;
};

/// Says what the work takes, takes it when the player says yes, and lets the work begin.
struct CleanObstacleWindow : AlertWindow, ModuleControl {
    static Ref<CleanObstacleWindow> Instance() { return InstanceOf<CleanObstacleWindow>(); }
    virtual void ShowAddWindow(Ref<CleanObstacleParam> param);
    bool UnUseCloseTween() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnConfirm() override;
    void OnNotEnough();

    Ref<CleanObstacleParam> obstacleParam;
private:
    void ShowCosts();
    void ShowRewards();
    bool isRemovedItem = false;    // the costs of this showing are taken
};
