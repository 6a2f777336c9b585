/*
 * Declares the panel of a selected site, in one form for houses and one for ruins. The base
 * decides when it is open and how times are displayed; the subclass supplies the kind of site, the
 * test for its end, the times and what the button does.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct BuildingConstructionSite;
struct CellObject;
struct JumpTimeCountdownUI;
struct LocalizationLabel;
struct ObstacleConstructionSite;
struct ProgressBarUI;
enum class BuildingViewType : int;
enum class JumpStepType : int;

/// Beside the site that the player has tapped: how long it takes, and the button that ends it now.
struct BaseConstructionTipsUI : BaseActiveEffectUI, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    // Called on showing and again when the selection changes while open; it has to bear having no
    // selected object.
    virtual void UpdateShowInfo() = 0;
    virtual void OnClickJump() = 0;    // it has been paid for

    // Must be set before OnAwake, which hooks into it; progressBarUI may be empty, and ShowTime
    // then leaves it out.
    Ref<JumpTimeCountdownUI> timeCountdownUI;
    Ref<ProgressBarUI> progressBarUI;
protected:
    // The selected object's view type must equal this for the panel to open.
    virtual BuildingViewType ViewType() const = 0;
    virtual bool IsTimeEnd(const string& uid) const = 0;
    void ShowTime(const CellObject& object, JumpStepType step, float remaining, float full);
    void OnCellViewChanged();
    void OnBuildingModeStateChanged();
};

struct BuildingConstructionSitesTipsUI : BaseConstructionTipsUI {
    void OnEnable() override;
    void UpdateShowInfo() override;
    void OnClickJump() override;
    Ref<LocalizationLabel> buildingNameLabel;
protected:
    BuildingViewType ViewType() const override;
    bool IsTimeEnd(const string& uid) const override;
private:
    void OnSite(Ref<BuildingConstructionSite> site) { UpdateIsActive(); }
};

struct CleanObstacleConstructionSitesTipsUI : BaseConstructionTipsUI {
    void OnEnable() override;
    void UpdateShowInfo() override;
    void OnClickJump() override;
protected:
    BuildingViewType ViewType() const override;
    bool IsTimeEnd(const string& uid) const override;
private:
    void OnSite(Ref<ObstacleConstructionSite> site) { UpdateIsActive(); }
};
