/*
 * Pairs the work on a ruin with the sign that announces it. The two types don't call each other:
 * the sign hears of sites through SceneBuildLinkModule's events and knows its own by comparing
 * cellObject.
 */
#pragma once
#include "town/build/ConstructionSite.h"
#include "town/grid/CellObjectInput.h"

struct Material;
struct Renderer;
struct Texture;

/// Stands on a ruin while it is cleared away.
struct ObstacleConstructionSite : ConstructionSite {
    // Asked in UpdateSize; a subclass that returns false gets no confetti or fireworks.
    virtual bool IsShowParticle() const { return true; }
    void Init(Ref<CellObject> object);
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;
    void UpdateShow() override;
    void UpdateSize() override;
    void SetSize(Point2D value) {
        size = value;
        UpdateSize();
    }
    bool IsComplete() const;
    void OnRemoveObstacle(string uid);
    void OnSetStoryMode();
    void SetShakeMaterial(bool isClearing);
    void InitEffectRenderers();
    void ResetToDefaultMaterials(const Ref<Renderer>& renderer);

    Point2D size{1, 1};
    // Both rise in OnRemoveObstacle but fall apart from each other: the first in OnCloseEnd, the
    // second in Update when the fade is over.
    bool isPlayingTween = false, playFadeEffect = false;
    float fadeAmount = 0, fadeSpeed = 0.2f;
    List<Ref<Renderer>> renderers;
    bool isShaking = false;    // somebody works in there
    Ref<Texture> fadeTex;
    // Filled when the removal begins, read back in OnDestroy.
    Dictionary<Ref<Renderer>, Ref<Material>> defaultMaterials;
private:
    void CloseOwnView();
    void OnCloseEnd();
};

/// The sign on a ruin: it can be cleared, and this one comes next.
struct ObstacleTips : BaseObject, ModuleControl, IOutsideGroup {
    static string& RemoveId();    // the ruin that went last
    void OnAwake() override;
    void OnEnable() override;
    void CheckIsCanRemove();
    void UpdateIsShow();
    void SetSize(Point2D size);

    Ref<Entity> unlockMaskEdit, child, isCanRemoveChild;
    Ref<CellObject> cellObject;
    List<Ref<SpriteRenderer>> spriteRenderers, lineRenderers;
    List<Ref<Entity>> areaRenderers;
    // The last answer of CheckIsCanRemove; story scenes are weighed separately, in UpdateIsShow.
    bool isCanRemove = false;
    float lineOffsetSize = 0.3f;
private:
    void OnRemoveObstacle(string uid);
    void OnUnlockChanged(string id, bool isUnlocked);
    void OnAddSite(Ref<ObstacleConstructionSite> site);
    void OnRemoveSite(Ref<ObstacleConstructionSite> site);
};
