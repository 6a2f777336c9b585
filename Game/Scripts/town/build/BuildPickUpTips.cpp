/*
 * Puts a ring at the screen point of the building being held and fills it evenly over the given
 * time. The target is kept apart from the picture, so it is known even when the caller asked for
 * no ring.
 */
#include "town/build/BuildPickUpTips.h"
#include "scene/CameraModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Graphic.h"
#include "util/Glide.h"

DESCRIBE(BuildPickUpTips, BaseObject, loadingImage, child);

void BuildPickUpTips::OnStart() {
    BaseObject::OnStart();
    InputControlModule->buildPickUpTips = this;
    child->SetActive(false);
}

void BuildPickUpTips::StartLoading(Ref<CellObject> target, float duration, bool notEffect) {
    _tipsTarget = target;
    if (notEffect) return;
    child->SetActive(true);
    SeTipsPointToTarget(target);
    loadingImage->fill = 0;
    _pickUpDuration = duration;
    // A tween left from an earlier hold would go on writing the fill beside the new one.
    Glide::KillAll(loadingImage);
    Glide::Start(loadingImage, 0, 1, duration, {this, [this](float share) { loadingImage->fill = share; }}, {},
        {.ease = GlideEase::Linear});
}

void BuildPickUpTips::StopLoading() {
    _tipsTarget = nullptr;
    child->SetActive(false);
}

void BuildPickUpTips::SeTipsPointToTarget(const Ref<CellObject>& target) {
    if (!target) return;
    entity->Position(Vector3(Vector2(CameraModule->WorldToScreenPoint(target->GetWorldPointAtColliderPoint(0.5f, 0, 0.75f))), 0));
    child->localScale = Vector3(0.7f);
}
