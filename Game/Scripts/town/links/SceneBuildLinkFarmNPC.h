/*
 * Holds what one friend needs to look after many fields: the list of them, the one he works on and
 * the prop he uses. The module feeds him through AddFarm and RemoveFarm and asks ISNullFarm
 * whether he still has a place. The walk and prop methods are single steps of his work and share
 * the spot remembered between them.
 */
#pragma once
#include "town/links/BuildingStateLinks.h"

struct ExternalBehavior;
struct ProduceSequenceDataChangedData;
struct SkeletonAnimation;

/// The friend who looks after all fields: he waters what grows and ploughs what lies empty.
struct SceneBuildLinkFarmNPC : SceneBuildLinkSceneUnits {
    void OnEnable() override;
    void OnDestroy() override;
    void OnInit() override;
    void OnUpdateState() override;

    // The fields
    void AddFarm(const Ref<CellObject>& farm);
    void RemoveFarm(const Ref<CellObject>& farm) { farmList.Remove(farm); }
    // Null entries don't count, so a list of nothing but those is as good as empty.
    bool ISNullFarm() const {
        return !farmList.Any([](auto& farm) { return bool(farm); });
    }
    bool IsWorkingFarm(const Ref<CellObject>& farm) const;    // something grows there
    Ref<CellObject> WorkingCellObject() const;

    // What his tree asks for
    void SetToFarmPoint();
    void WalkToWateringPoint(const string& animationName, const Action<>& success, const Action<>& failure);
    void WalkToPloughingPoint(const string& animationName, const Action<>& success, const Action<>& failure);
    bool HasPloughingPoint() const { return !EmptyFarms().IsEmpty(); }
    void WorkPropShow();
    void WorkPropHide();
    void WorkPropPlayWork();

    Ref<SceneUnit> FarmNpc() const { return FirstUnit(); }
    List<Ref<ExternalBehavior>> OverwriteBehaviorList;    // the first one is his work
    Ref<Entity> propAniObject;                            // what he works with
    Ref<SkeletonAnimation> propSk;
private:
    void OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed);
    void RefreshHasWorkingObject();
    bool IsHidden(const Ref<CellObject>& farm) const;
    void StartWorking();
    void StopWorking();
    List<Ref<CellObject>> EmptyFarms() const;
    void WalkToCellObjectWorkPoint(
        const List<Ref<CellObject>>& farms, const string& animationName, const Action<>& success, const Action<>& failure);
    List<Ref<CellObject>> farmList;
    // Can be null, or a field whose crop is finished. Read it through WorkingCellObject(), which
    // knows the fallback.
    Ref<CellObject> workingCellObject;
    Vector3 CacheMoveTargetPos{0};
    // The state last acted on, which lags behind the fields while he is hidden.
    bool isWorking = false;
};
