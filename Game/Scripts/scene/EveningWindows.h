#pragma once
#include "modules/ModuleControl.h"
#include "town/build/ui/BaseBubbleUI.h"
#include "ui/BubbleTips.h"
#include "ui/WindowOf.h"

/// What tent and fire offer: one panel by day, others in the evening and after work.
struct EveningUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnShowing() = 0;
    void Open() { OnShowing(); }
    void SetPanelActive(const Ref<Entity>& panel);
    void UpdateRestToDayBtns();
    void OnMarkCompleteTaskEvent(string taskId) { UpdateRestToDayBtns(); }
    void OnClickRestAfterWork();
    void OnClickRestToMorning();
    void OnClickHoldEveningParty();
    void OnClickReset();
    void OnClickBuildCampfire();
    void OnClickClose() { Close(); }
    virtual void Close() = 0;

    Ref<Entity> dayPanel, restPanel, needBuildingPanel, partyPanel;
    List<Ref<Entity>> panels, restToDayBtns;    // of the panels one shows; the buttons need lockId
    string lockId;
protected:
    virtual List<Ref<Entity>> Panels() const = 0;
};

/// The tent. Its evening panel also leads to the fire.
struct ShelterUIControl : EveningUIControl {
    void OnShowing() override;
    void Close() override;
    Ref<Entity> resting, awake, offWork;    // what it says, and the button that ends the work
protected:
    List<Ref<Entity>> Panels() const override { return {dayPanel, restPanel}; }
};
struct ShelterWindow : WindowOf<ShelterWindow, ShelterUIControl> {};

struct EveningPartyUIControl : EveningUIControl {
    void OnShowing() override;
    void Close() override;
protected:
    List<Ref<Entity>> Panels() const override { return {dayPanel, restPanel, needBuildingPanel, partyPanel}; }
};
/// The fire.
struct EveningPartyWindow : WindowOf<EveningPartyWindow, EveningPartyUIControl> {};

struct RestAndPartyUIParam : Object, IUIParam {};
struct RestAndPartyUIControl : BaseWindowController, ModuleControl {
    void Open(Ref<RestAndPartyUIParam> shown);
    void LoadData();
    void OnClickRest();
    void OnRestSuccess();
    void OnClickParty();
    Ref<RestAndPartyUIParam> param;
    Ref<Entity> partyHoldedTip, invite, dayTip;    // one of them
    Ref<Entity> day, night;                        // the picture
};
/// The great fire.
struct RestAndPartyWindow : WindowOf<RestAndPartyWindow, RestAndPartyUIControl, RestAndPartyUIParam> {
    void OnInitialize() override;
};

// ---- over the town

/// There is wood for a party tonight.
struct EveningPartyBubbleTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
/// Here one sleeps until morning.
struct RestingTipsUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
/// On the screen, over the place where one sleeps, while nobody works.
struct RestingUI : BaseBubbleUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void UpdateShowInfo() override { UpdateIsFollow(); }
    void UpdateIsFollow() override;
    void OnClick();
    Ref<Entity> marker;
};
