#pragma once
#include "ui/BaseObject.h"

struct CellObject;
struct SceneUnit;

/// A mark that invites to a tap.
struct BaseClickTips : BaseObject {
    void SetAutoHide(bool value) { isAutoHide = value; }
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    bool isAutoHide = false, isHide = false, isDestroy = false;
};
/// One that goes with somebody or something.
struct ClickTipsUI : BaseClickTips {
    void LinkBuilding(const Ref<CellObject>& building) { linkCellObject = building; }
    Ref<CellObject> GetLinkBuilding() const { return linkCellObject; }
    void LinkUnit(const Ref<SceneUnit>& unit);
    void Update() override;
    Weak<CellObject> linkCellObject;
    Weak<SceneUnit> linkSceneUnit;
    Ref<Entity> targetTransform;
};
