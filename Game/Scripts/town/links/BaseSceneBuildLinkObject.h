#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct CellObject;
struct LinkUnitBones;
struct SceneUnit;

NAMES(LinkAnchorId, WorkPoint, Ship, UnlockNPC);

/// Seconds that figures take to come and go.
struct FadeDuration {
    static constexpr float Normal = 0.5f, Fast = 0.2f, Tumbro = 0.15f;
};

/// How a figure works.
struct CellObjectWorkAnim : Object {
    string skAnimId, startWork = "act_workstart", endWork = "act_workend", working = "act_work", normalWork = "normal_work";
};

/// Something that belongs to a building and goes with it: who works there, its crop, its bubbles.
struct BaseSceneBuildLinkObject : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDestroy() override;
    virtual void OnInit() {}
    virtual void OnUpdateState() {}    // looks anew at how things are
    virtual void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) {}
    virtual Ref<Entity> ActiveChild() const { return entity; }

    Ref<Entity> Child() const { return entity->Children().IsEmpty() ? nullptr : entity->Children()[0]; }
    void Init(Ref<CellObject> owner);
    void InitIndex(int value) {
        multipleUnits = true;
        index = value;
    }
    void UpdateState() { OnUpdateState(); }
    void ListenToScene(const Action<>& update);    // a show, building or a building in the hand changes what is to be seen
    float ChooseRandomFlashTime() const { return Random(3.0f, 4.0f); }
    void CompleteBuilding(string uid);
    void CellViewChanged(string buildingObjectId);

    Ref<CellObject> ownerCellObject;
    int index = 0;    // among those of one building
    bool multipleUnits = false;
};

/// Holds those who work at a building.
struct WorkUnits : BaseSceneBuildLinkObject {};
