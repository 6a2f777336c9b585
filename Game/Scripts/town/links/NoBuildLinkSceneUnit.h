#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct SceneUnit;

/// The friends who have no house, or whose house isn't built yet. They live all over the island.
struct NoBuildLinkSceneUnit : BaseObject, ModuleControl {
    void OnEnable() override;
    void Init();
    Ref<SceneUnit> AddSceneUnit(const string& unitId, bool isFirstUnlock) { return AddSceneUnit_P(unitId, isFirstUnlock); }
    Ref<SceneUnit> AddSceneUnit_P(const string& unitId, bool isFirstUnlock);
    void RemoveSceneUnit(const string& unitId) { DesUnit(GetSceneUnit(unitId)); }
    void DesUnit(const Ref<SceneUnit>& unit);
    Ref<SceneUnit> GetSceneUnit(const string& unitId) const;
    bool CheckHasSceneUnit(const string& unitId) const { return bool(GetSceneUnit(unitId)); }
    void UpdateState();    // who is seen now

    Ref<Entity> sceneUnitParent;
    List<Ref<SceneUnit>> sceneUnit;
private:
    void InitPos(const Ref<SceneUnit>& unit);
    void LeaveRuins();
};
