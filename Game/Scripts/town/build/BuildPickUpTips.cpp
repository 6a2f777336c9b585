#include "town/build/BuildPickUpTips.h"
#include "graphics/Renderer.h"
#include "scene/CameraModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Graphic.h"
#include "util/Glide.h"

DESCRIBE(BuildPickUpTips, BaseObject, loadingImage, child);
DESCRIBE(CellColor, BaseObject, spriteRenderer, (outLineRenderer), (material), (topMaterial), obstacle, ordinary, empty);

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
    Glide::KillAll(loadingImage);
    Glide::Start(loadingImage, 0, 1, duration, {this, [this](float share) { loadingImage->fill = share; }}, {}, {.ease = GlideEase::Linear});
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

void CellColor::SetHasCenter(bool isShown) { spriteRenderer->entity->SetActive(isShown); }

void CellColor::SetTipsType(CellColorTipsType type) {
    const bool carries = InputControlModule->HasPickUpCellObject();
    Color color = type == CellColorTipsType::Obstacle ? obstacle
        : type == CellColorTipsType::Ordinary || InputControlModule->IsMultipleSelectMode() ? ordinary : empty;
    color.a /= 2;
    if (!carries) color = {color.r / 2, color.g / 2, color.b / 2, color.a / 2};
    spriteRenderer->color = color;
    spriteRenderer->material = carries && type == CellColorTipsType::Obstacle ? topMaterial : material;
}
