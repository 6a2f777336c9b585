#pragma once
#include "items/PropAlertWindow.h"
#include "town/build/CleanObstacleWindow.h"

/// What a bridge costs, in short: 3/5.
struct RepairBridgesPropAlertSelectItemUI : PropAlertSelectItemUI {
    void OnLoadData() override;
    static string GetCountText(const string& itemId, int needCount, bool showCoinStorage);
};

/// Mends a bridge. It also says how cosy the island has to be.
struct RepairBridgesWindow : CleanObstacleWindow {
    static Ref<RepairBridgesWindow> Instance() { return InstanceOf<RepairBridgesWindow>(); }
    void OnShowing(Ref<IUIParam> param) override;
};
