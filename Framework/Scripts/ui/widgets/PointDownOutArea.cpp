#include "ui/widgets/PointDownOutArea.h"
#include "input/Input.h"
#include "ui/Canvas.h"

DESCRIBE(RaycastOnlyGraphic, Graphic);
DESCRIBE(PointDownOutArea, RaycastOnlyGraphic, (onPointDownTrigger), includingAreas);

void PointDownOutArea::Update() {
    auto& touches = Input::Touches();
    const bool isPressed = Input::MouseWentDown(0) || (!touches.IsEmpty() && touches[0].phase == TouchPhase::Began);
    if (!isPressed) return;
    const auto hits = UIRaycast::All(touches.IsEmpty() ? Input::MousePosition() : touches[0].position);
    if (hits.Any([&](auto& hit) { return hit.object == Ref<Entity>(entity) || includingAreas.Contains(hit.object); })) return;
    onPointDownTrigger();
    onPointDownAction();
}
