#pragma once
#include "town/grid/CellObject.h"

struct Image;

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
