#pragma once
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/links/WorkAnimation.h"

struct BehaviorTree;
struct BuildingObjectSceneInfoVO;

/// Who may keep the friends hidden: all must agree that they show.
NAMES(UnitsParentActiveKey, AllActive, IsWork);

/// The friends of a building. They stroll about while it rests; while it works, the building shows them at work instead.
struct SceneUnitLinkObject : BaseSceneBuildLinkObject {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnInit() override;
    void OnUpdateState() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    virtual bool OnCheckIsPlayWork(bool isPlayWork) { return isPlayWork; }
    virtual void StopWorkSkAnim() {}
    virtual void OnChangeWorkAnim() {}

    Ref<Entity> ShowChild() const { return showChild ? showChild : Child(); }
    void SetShowChildActive(bool isActive);
    void SetUnitsParentActive(const string& key, bool isActive);
    void CheckBothActiveState(bool isActive);
    void SetBothActiveStateFalse();
    void CheckWorkAnim();
    void ChangeWorkAnim(bool isActiveWork);
    bool CheckClickedWishBuilding() const;
    List<string> UnitIds() const;

    WorkAnimatioIC workAnimatioIC;
    List<Ref<WorkAnimation>> workAnimations;    // all of its own; the first one is the main one
    Ref<Entity> showChild;                      // what shows while the building works; none: the first child
    List<Ref<SceneUnit>> sceneUnit;
    Ref<Entity> sceneUnitsParent;                         // shared by all of the building's
    List<Ref<CellObjectWorkAnim>> cellObjectWorkAnims;    // one for each figure of the building itself
    bool isActiveWork = false;
    bool isPause = false;    // hidden since the last look
    bool isFadeIn = false;
    Ref<BehaviorTree> behaviorTree;
protected:
    virtual void OnFade(Ref<SpineEventData> event);
    Ref<SpineEntity> MainController() const { return workAnimations.IsEmpty() ? nullptr : workAnimations[0]->Controller(); }
    bool MayShow() const;
    Ref<BuildingObjectSceneInfoVO> buildingVO;
private:
    void MoveIn(string uid);
    void OnOrderMarkChanged(string unitId);
    bool isInitWorkAnim = false;
    Dictionary<string, bool> activeUnitsParentActiveKeys;
};
