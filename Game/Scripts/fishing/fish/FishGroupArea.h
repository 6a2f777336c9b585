#pragma once
#include "fishing/fish/FishUnit.h"

struct BoxCollider2D;

/// A shoal of one kind, and the water it lives in.
struct FishGroupArea : BaseObject, ModuleControl {
    Ref<::BoxCollider2D> BoxCollider2D() const;
    Ref<::FishUnitVO> FishUnitVO() const;
    void CreateFishGroup() { CreateFishGroup(count); }
    void CreateFishGroup(int newCount);
    void RefreshGroups();       // all anew
    void RefreshFishAreas();    // only if some are missing, and never a rare guest
    void DeleteAllFish();
    void Rename();
    Vector2 SelectRandomPointInArea() const;    // for a new fish
    Vector2 RandomPoint() const;                // anywhere in its box
    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;
    void LateUpdate() override;

    string fishUnitId;
    int count = 0;    // when it is full
    int inRadius = 0, outRadius = 0;
    bool randomSpeed = false, usePointPath = false, staticLocalPos = false;
    int strugglePointCount = 5;
    FishStruggleType struggleType = FishStruggleType::Dive;
    FishState fishState = FishState::None;
    bool needShow = false;    // also before the first bait
    float spineTimeScale = 1;
    Ref<Entity> fishCreatedTrans;
    List<Ref<FishUnit>> fishUnits;    // alive
private:
    void OnFishTaken(Ref<FishUnit> fish) {
        if (fish) fishUnits.Remove(fish);
    }
    void OnEndFishing();
    void LookAround();
    bool IsInSight() const;
    bool wasShowingRange = false;
};
