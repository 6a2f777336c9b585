#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct BehaviorTree;
struct CellObject;
struct SceneUnit;
struct ScenePerformanceParam;
struct ScenePerformanceVO;

/// The stage of a show: its own copies of the friends who act in it, and the tree that they play.
/// SceneActionModule sets it up, starts it and clears it away.
struct ScenePerformance : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Init(const Ref<ScenePerformanceParam>& param);
    void Run(const Action<>& playEnd);
    void TriggerSuccess();    // its end is told, once; the tree may do so before it ends
    void Skip();              // whatever it is about
    void HideBuildings();     // that stand before its actors; once more when others come
    void RunThis();           // for developers: as the table has it

    Ref<::BehaviorTree> behaviorTree;
    Action<> onPlayEnd;
    string pointId, scenePerformanceId;    // the point where it stands, unless the table or the caller names another
    List<Ref<SceneUnit>> checkSceneUnits;
    List<Ref<CellObject>> hideBuildingList, hideingBuildingList;    // to be hidden now; hidden ever
    Ref<ScenePerformanceParam> scenePerformanceParam;
private:
    void StartTree();
    void OnTreeEnd(Ref<::BehaviorTree> tree);
    void End();
    void OnSetStoryMode();
    void PlaceResidents();
    void ShowBuildings();
    void CheckHideList(Vector3 position);
    Ref<ScenePerformanceVO> RowOfTemplate() const;
    bool wasInStoryMode = false;    // before it began
    bool isOver = false;
};

/// Friends who have just moved in introduce themselves at their house; what hides them makes way.
struct UnlockNewNPCPerformance : BaseObject, ModuleControl {
    void Init(const List<string>& unitIds, const List<Ref<SceneUnit>>& units, const string& building);
    void Run(const Action<>& end);
    void OnDestroy() override;

    Ref<::BehaviorTree> behaviorTree;
    List<string> npcIds;
    string buildingId;
    List<Ref<SceneUnit>> sceneUnits;
    Action<> onEnd;
    List<Ref<CellObject>> hideBuildingList;
private:
    Ref<SceneUnit> FirstUnit() const;
    void HideBuildings();
    void ShowBuildings();
    void OnTreeEnd(Ref<::BehaviorTree> tree);
};
