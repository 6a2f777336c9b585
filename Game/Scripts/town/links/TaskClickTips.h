#pragma once
#include "modules/ModuleControl.h"
#include "town/links/BaseSceneBuildLink.h"
#include "ui/widgets/ClickTipsUI.h"

struct NextStep;
struct SceneClickTipsData;

// The arrows of the town. They only show where to tap, and go when that is done.

/// An arrow for each running task that has one. They make way for shows, windows and building.
struct BaseTaskClickTips : BaseSceneBuildLink<Entity>, ModuleControl {
    virtual bool CheckIsActive() const;
    virtual void UpdateClickTips(string taskEventId) {}
    virtual void OnUpdateAllClickTips() {}
    void UpdateAllClickTips();
    void UpdateIsActive();
    void OnEnable() override;
    void Update() override;
    Dictionary<string, Ref<ClickTipsUI>> _buildingClickTips;    // by task
    bool isTempClose = false;
private:
    void OnAddBuilding(Ref<CellObject> building);
};

/// Over the building that a task is about, until the player has found it.
struct SceneBuildClickTips : BaseTaskClickTips {
    void OnEnable() override;
    void Update() override;
    void UpdateClickTips(string taskEventId) override;
    bool CheckIsActive() const override;    // a lesson that tells of something else comes first
    void OnUpdateAllClickTips() override { ChangeTipsPointFarm(); }
    void ChangeTipsPointFarm();    // on to the next field where nothing grows
private:
    void SetTipPos(const string& taskEventId, const string& buildingId);
    void TakeTip(const string& taskEventId);
    void ResetTipPos(const Ref<CellObject>& building, const string& taskEventId);
    void OnPickUpBuilding();
    void OnPickDownBuilding(Ref<CellObject> building);
    string taskEventIdCache;
    List<string> foundTasks;
    Ref<Entity> currentClickTip;    // the last one
};

/// Over the friend whom a task wants the player to talk to, while he is in town.
struct SceneUnitClickTips : BaseTaskClickTips {
    void OnEnable() override;
    void Update() override;
    void UpdateClickTips(string taskEventId) override;
private:
    void SetHasTips(const string& taskEventId, bool isShown, const string& unitId);
    void OnUnitCame(Ref<SceneUnit> unit);
    Dictionary<string, string> needShowUnitTips;    // who is still missing, and the task
};

/// For somebody who does nothing for a moment: where his tasks go on. An arrow in the town or, if there is no such
/// place in sight, a hand at the task's card.
struct NextStepTips : BaseTaskClickTips {
    void Update() override;
private:
    bool IsBusy() const;
    void LookAround();
    bool PointTo(const NextStep& step, const string& taskId);    // false: it can't be seen
    void PointNowhere();
    void TakeArrow();
    Ref<Entity> arrow;
    double restsSince = 0, looksAgain = 0;
};

/// For some seconds over a building site that the player was led to.
struct SceneBuildClickTipsByTime : BaseSceneBuildLink<ClickTipsUI>, ModuleControl {
    void OnEnable() override;
private:
    void OnFocus(Ref<CellObject> building);
};
/// For some time at any place.
struct SceneClickTipsByTime : BaseSceneBuildLink<ClickTipsUI>, ModuleControl {
    void OnEnable() override;
private:
    void OnSceneClickTips(Ref<SceneClickTipsData> data);
};
