/*
 * Declares the lab window: rows for charms, for their costs and for the places where they burn.
 * Each row type is paired with a data type, which its list fills before the row's OnLoadData turns
 * it into labels, icons and panels. The rows read the changing state from BuffModule, so the data
 * holds little more than ids.
 */
#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;
// The underlying type is named so that the data below can hold a state by value without the full
// definition; it must match that definition.
enum class BuffResearchSlotState : int;

/// What a charm costs.
struct BuffResearchInfoNeedItemSelectData : SelectItemData {
    Ref<ItemCount> needItem;
};
struct BuffResearchInfoNeedItemSelectItemUI : SelectItemUI {
    void OnLoadData() override;
};
struct BuffResearchInfoNeedItemSelectUI
    : GameSelectUIAT<BuffResearchInfoNeedItemSelectItemUI, BuffResearchInfoNeedItemSelectData> {};

/// A charm that the lab knows.
struct BuffResearchItemSelectData : SelectItemData {
    // Name, text, duration and cost are all looked up by this id.
    string buffId;
};
struct BuffResearchItemSelectItemUI : SelectItemUI, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnClickAddBuff();
    Ref<LocalizationLabel> buffDescriptionLabel, durationLabel;
    Ref<BuffResearchInfoNeedItemSelectUI> buffResearchInfoNeedItemSelectUI;
    // One for a charm that can be started, one for a charm that runs.
    Ref<Entity> clickableBtn, unclickableBtn;
private:
    bool IsRunning() const;
    void ShowState();
};
struct BuffResearchItemSelectUI : GameSelectUIAT<BuffResearchItemSelectItemUI, BuffResearchItemSelectData> {};

/// A place where one charm burns.
struct BuffResearchSlotSelectData : SelectItemData {
    string buffId;    // of the one that burns there
    // The level named on the place while it is still locked.
    int unlockLevel = 0;
    BuffResearchSlotState state{};
};
struct BuffResearchSlotSelectItemUI : SelectItemUI, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void ClickAddSlot();
    Ref<Image> bg;
    Color bgLockColor, bgUnlockColor;
    // The three panels stand for closed, running and idle.
    Ref<Entity> lockPanel, runningPanel, idlePanel, unlockBtn;
    Ref<LocalizationLabel> lockNeedLevelLabel, buffNameLabel, buffDescriptionLael, buffRemainTimeLabel;
private:
    void ShowRemainTime();
};
struct BuffResearchSlotSelectUI : GameSelectUIAT<BuffResearchSlotSelectItemUI, BuffResearchSlotSelectData> {};

/// The lab: charms that help for a while.
struct BuffDeviceUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateInfo();
    Ref<BuffResearchItemSelectUI> buffResearchItemSelectUI;
    Ref<BuffResearchSlotSelectUI> slotSelectUI;
private:
    // Apart from UpdateInfo, so that news of a buff does not build the charm list again.
    void UpdateSlots();
};
struct BuffDeviceWindow : WindowOf<BuffDeviceWindow> {};
