/*
 * Adds each drag step, divided by parentZoom, to the local position: 30 pixels at zoom 2 give 15
 * units, clamped to min and max.
 */
#include "ui/widgets/DragUIController.h"

DESCRIBE(DragUIController, BaseObject, min, max, parentZoom, lockController);

void DragUIController::OnDrag(Ref<PointerEvent> eventData) {
    if (lockController) return;
    Delta = eventData->delta;
    entity->localPosition =
        Vector3(glm::clamp(Vector2(entity->localPosition) + Delta / parentZoom, min, max), entity->localPosition.z);
}
