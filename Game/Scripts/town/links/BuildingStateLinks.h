#pragma once
#include "town/links/BaseSceneBuildLinkObject.h"

struct ParticleSystem;
struct SpriteRenderer;

/// Friends who stand at a building.
struct SceneBuildLinkSceneUnits : BaseSceneBuildLinkObject {
    void OnEnable() override;
    void OnDestroy() override;
    void OnInit() override;
    void OnUpdateState() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    virtual void OnCellViewChanged() { OnUpdateState(); }
    Ref<SceneUnit> FirstUnit() const { return sceneUnit.IsEmpty() ? nullptr : sceneUnit[0]; }

    Ref<Entity> sceneUnits;    // they live below it
    List<Ref<SceneUnit>> sceneUnit;
};

/// Glitters at a workshop where nothing is being made.
struct SceneBuildLinkIdleEffect : BaseSceneBuildLinkObject {
    void OnEnable() override;
    void OnUpdateState() override;
    Ref<ParticleSystem> particle;
};

/// A line around the building whose view is open.
struct SceneObjectSelectedFrame : BaseSceneBuildLinkObject {
    void OnEnable() override;
    void OnInit() override;
    void OnUpdateState() override;
    void SetSize(float x, float y);
    Ref<SpriteRenderer> lineRenderer;
    float xMultiple = 1, xOffset = 1;    // for buildings with friends; for all
};

/// Where the player's guests land.
struct SceneBuildLinkLandHouse : BaseSceneBuildLinkObject {
    Vector3 GetLandingPos(int guests) const { return landingPos->Position(); }
    Ref<Entity> landingPos;
};
