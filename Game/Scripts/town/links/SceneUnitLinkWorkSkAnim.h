#pragma once
#include "town/links/SceneUnitLinkObject.h"

struct ProduceSequenceDataChangedData;
struct VirtualCamera;

/// The friends who work at a building: they fade out where they stroll and in where they work, and back.
struct SceneUnitLinkWorkSkAnim : SceneUnitLinkObject {
    void OnEnable() override;
    void OnDisable() override;
    void OnInit() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    bool OnCheckIsPlayWork(bool isPlayWork) override;
    void StopWorkSkAnim() override;
    void OnChangeWorkAnim() override { ChangeSkAnimOnUpdate(isActiveWork); }
    virtual void ChangeSkAnimOnUpdate(bool hasWork);
    virtual void SetAnimFadeAndActive();
    virtual void PlayStartWorkSkAnim();
    virtual bool AutoPlayWorkAnim() const { return true; }    // the building's own figures follow
    virtual void PlayEndWorkSkAnim();

    // Where the friends are while they don't work
    void InitHangingAnimalsPoses();
    static void InitPos(const Ref<SceneUnit>& unit);    // anywhere near the house
    static void InitPos(const List<Ref<SceneUnit>>& units) {
        for (auto& unit : units) InitPos(unit);
    }
    static Vector3 FindRandomWalkablePoint(float radius, Vector3 position);
    Routine RefreshLinkObjectPosition(Ref<SceneUnit> unit);    // now and then he is gone for a moment
    bool RefreshNotWalkableAnim(bool isInit);
    void SetLastIsInRest(bool value) { lastIsInRest = value; }
    bool GetLastIsInRestState() const { return lastIsInRest; }

    // Why they don't work
    bool HasWishWait() const;
    bool HasTaskBehaviorTree() const;
    bool HasBuildingNPCTask() const;
    bool IsInRestState() const;

    string startWork = "act_workstart", endWork = "act_workend", working = "act_work", act_greet = "act_greet";
protected:
    virtual void StartTree();    // the story of the work begins anew
    void Fade(const Ref<SceneUnit>& unit, float from, float to, float duration) const;
    bool isFirstWorking = false;
private:
    void OnChangeRestState();
    void OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> data);
    void ChangeWork(bool isOn);
    void PlaceAtHouse(const Ref<SceneUnit>& unit, int place);
    void PlaceForTask();
    void SetUnitOrWorkActiveFalse();
    bool lastIsInRest = false;    // the last look found them scattered for the night
};

// Friends with ways of their own

struct SceneUnitLinkBaiMao : SceneUnitLinkWorkSkAnim {
    void PlayEndWorkSkAnim() override {}
    string work = "normal_work";
};
struct SceneUnitLinkLiHuaMao : SceneUnitLinkWorkSkAnim {
    void PlayEndWorkSkAnim() override {}
    string work = "normal_work";
};
struct SceneUnitLinkCats : SceneUnitLinkWorkSkAnim {
    void PlayStartWorkSkAnim() override;
    string work = "normal_work";
};
struct SceneUnitLinkMonkey : SceneUnitLinkWorkSkAnim {
    void PlayStartWorkSkAnim() override {}
    void PlayEndWorkSkAnim() override {}
    string work1to2 = "act_work1to2", work2to1 = "act_work2to1", work1 = "normal_workidle1", work2 = "normal_workidle2";
    string cellWork1to2 = "act_work1to2", cellWork2to1 = "act_work2to1", cellwork1 = "normal_workidle1",
           cellwork2 = "normal_workidle2";
};
/// Lives here only when he is a friend already; a tree tells him what to do.
struct SceneUnitLinkDog : SceneUnitLinkWorkSkAnim {
    void OnEnable() override;
    void OnDisable() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    void OnUpdateState() override;
    void PlayStoreAnim();
    string idle = "normal_idle", work = "normal_workstart";
};
/// Those at the fountain. While the player looks at it, nothing stands before it.
struct SceneUnitLinkFountainSkAnim : SceneUnitLinkDog {
    void OnEnable() override;
    void OnDisable() override;
    Ref<Entity> viewCMObject;
private:
    void OnCellViewChanged();
};
/// His rod goes when he takes it, and is there again afterwards.
struct SceneUnitLinkOtter : SceneUnitLinkWorkSkAnim {
    void OnInit() override;
    void PlayStartWorkSkAnim() override;
    void PlayEndWorkSkAnim() override;
    Ref<SkeletonAnimation> fishingRod;
private:
    void FadeRod(float from, float to) const;
};
