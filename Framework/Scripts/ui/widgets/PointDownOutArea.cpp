/*
 * Watches for a press that has just begun and tells the listeners when nothing hit there is this
 * object or one of includingAreas.
 */
#include "ui/widgets/PointDownOutArea.h"
#include "input/Input.h"
#include "ui/Canvas.h"

DESCRIBE(RaycastOnlyGraphic, Graphic);
DESCRIBE(PointDownOutArea, RaycastOnlyGraphic, (onPointDownTrigger), includingAreas);

void PointDownOutArea::Update() {
    const auto presses = Input::Presses();
    const auto press = std::find_if(presses.begin(), presses.end(), [](auto& one) { return one.phase == TouchPhase::Began; });
    if (press == presses.end()) return;
    const auto hits = UIRaycast::All(press->position);
    // All hits count, not only the top one, so something lying over the area does not turn a press
    // on it into one outside.
    if (hits.Any([&](auto& hit) { return hit.object == Ref<Entity>(entity) || includingAreas.Contains(hit.object); })) return;
    onPointDownTrigger();
    onPointDownAction();
}
