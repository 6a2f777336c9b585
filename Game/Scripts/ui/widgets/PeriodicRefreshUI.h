#pragma once
#include "modules/ModuleControl.h"
#include "ui/widgets/TimeCountdownUI.h"

struct Image;
struct PeriodicRefreshInfoVO;

/// When something begins anew: "9时后更新" in periodicRefreshLabel, or a countdown in timeLabel.
struct PeriodicRefreshUI : TimeCountdownUI, ModuleControl {
    virtual void OnUpdateData() {}
    void UpdateData();
    void UpdateId(const string& id);
    void UpdateShowDataText() override;
    void OnEnable() override;

    string periodicID;
    Ref<LocalizationLabel> periodicRefreshLabel;
    bool usePrefix = true;    // the words of the table around the time
protected:
    Ref<PeriodicRefreshInfoVO> Row() const;
private:
    string CurrentText() const;
};

/// Who does not want to wait pays for it.
struct RefreshPeriodicButtonUI : PeriodicRefreshUI {
    void SetPeriodicID(const string& id, bool changesAnything);
    void OnUpdateData() override;
    void OnClickRefresh();

    Ref<Image> needItemIcon;
    Ref<LocalizationLabel> refreshNeedCountLabel;
    Ref<Entity> offer;    // only where there is a price, and something to have for it
private:
    bool changesAnything = true;
};
