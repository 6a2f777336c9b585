#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct CellObject;

/// A piece of the town screen that makes way while the player builds, watches a story or looks at one thing.
struct BuildingHideUI : BasePickHideUI, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    bool OnUpdateIsActive(bool isActive) override;
    virtual bool ShowInFriendMode() const { return false; }
private:
    void OnJumpToCellObject(Ref<CellObject> object);
    const char* lastOutcome = nullptr;    // asked often, told once
};

/// The coins of the town screen.
struct ScenePropCurrencyActive : BuildingHideUI {};

/// Not part of what testers get.
struct VersionDeploymentNotShow : BaseObject, ModuleControl {
    void OnAwake() override;
};
