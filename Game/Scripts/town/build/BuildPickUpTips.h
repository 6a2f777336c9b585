#pragma once
#include "town/grid/CellObject.h"

struct Image; struct SpriteRenderer;

/// The ring that fills while the player holds a finger on a building to pick it up.
struct BuildPickUpTips : BaseObject, ModuleControl {
    void OnStart() override;
    void StartLoading(Ref<CellObject> target, float duration, bool notEffect = false);
    void StopLoading();
    void SetActive(bool isShown) { child->SetActive(isShown); }
    void SeTipsPointToTarget(const Ref<CellObject>& target);
    void SetToTargetDebug() { SeTipsPointToTarget(_tipsTarget); }
    Ref<CellObject> TipsTarget() const { return _tipsTarget; }
    void TipsTarget(Ref<CellObject> target) { _tipsTarget = std::move(target); }

    Ref<Image> loadingImage;
    Ref<Entity> child;
private:
    Ref<CellObject> _tipsTarget;
    float _pickUpDuration = 0;
};

ENUM(CellColorTipsType, Empty, Obstacle, Ordinary);

/// A tile that says whether its cell is free.
struct CellColor : BaseObject, ModuleControl {
    Vector3 Position() const { return entity->localPosition; }
    void Position(Vector3 value) { entity->localPosition = value; }
    void SetActive(bool isShown) { entity->SetActive(isShown); }
    void SetHasCenter(bool isShown);
    void SetTipsType(CellColorTipsType type);

    Ref<SpriteRenderer> spriteRenderer, outLineRenderer;
    Ref<Material> material, topMaterial;
    Color obstacle, ordinary, empty;
};
