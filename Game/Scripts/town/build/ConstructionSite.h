#pragma once
#include "town/build/BeaverCelebrating.h"
#include "town/build/ConstructionFence.h"
#include "town/grid/CellObject.h"

struct LineRenderer;
struct ParticleSystem;
struct VokPlayTween;

/// What a house being built and a ruin being cleared have in common: a fence with dust and work inside, then a box to
/// open, and a feast.
struct ConstructionSite : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    Ref<CellObject> GetCellObject() const { return cellObject; }
    virtual void UpdateShow() = 0;
    virtual void UpdateSize() = 0;
    void JumpBuildRemainTime(string uid);

    Ref<LineRenderer> lineRenderer;
    Ref<BuildingConstructionSiteAreaTips> areaTips;
    Ref<ParticleSystem> workEffect;    // sparks of hammer and spade, now here, now there
    Ref<ParticleSystem> fogEffect, confettiParticle, fireworkParticle;
    Ref<Entity> buildingShow, boxShow, showChild, particles;
    Ref<::BeaverCelebrating> beaverCelebrating;
    Ref<VokPlayTween> playTween;                // how it goes
    List<Ref<ParticleSystem>> showParticles;    // the feast
    Ref<CellObject> cellObject;

protected:
    void Begin(const Ref<CellObject>& object);
    /// Looks again when the time is up. The clock can leap, so it looks each second.
    void RefreshLater(double remaining);
    void RefreshNow();
    void AddFeast(const Ref<ParticleSystem>& pattern, Vector3 shape, Vector3 place);
    void AddBeavers(float width, float height, ::BuildingType layer);
    void SetWork(Vector2 area);
    void SetFog(Vector2 cells, float each, Vector2 area);
    void Celebrate();
private:
    Action<> Refresh() { return {this, &ConstructionSite::RefreshIfThere}; }
    void RefreshIfThere() {
        if (!IsDestroyed() && IsActiveAndEnabled()) UpdateShow();
    }
    void ClearFeast();
    List<Ref<Entity>> made;    // for the size it has now
    Ref<::BeaverCelebrating> beaverPattern;
};

/// Stands on the footprint of a house until the player opens it.
struct BuildingConstructionSite : ConstructionSite {
    void Init(Ref<CellObject> object);
    void OnEnable() override;
    void OnDestroy() override;
    void UpdateShow() override;
    void UpdateSize() override;
    void SetSize(float width, float height) {
        size = {width, height};
        UpdateSize();
    }
    bool IsComplete() const;
    void CompleteBuilding(string uid);
    void OnFoundationModeStateChanged();
    void OnSetStoryMode() { UpdateShow(); }
    void OnUIHide() { UpdateShow(); }

    Vector2 size{1};    // cells
private:
    void Close(const char* how);
};

/// The floor under some houses while they are built.
struct BuildingConstructionPlane : BaseObject, ModuleControl {
    void Init(Ref<CellObject> object);
    void OnEnable() override;
    void OnDestroy() override;
    void UpdateShow();
    void UpdateSize();
    void SetSize(Point2D value);
    bool IsComplete() const;
    void OnRemoveConstructionSitesTips(Ref<BuildingConstructionSite> site);

    Ref<SpriteRenderer> topPlane, downPlane;
    Vector2 size{1};
    Ref<CellObject> cellObject;
};
