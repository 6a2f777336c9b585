/*
 * Moves a row of scenery along with the camera by a fixed share of the camera's position, and in
 * each frame shows only those children that stand within the bounds.
 */
#include "fishing/sea/SeaRow.h"
#include "graphics/Camera.h"

DESCRIBE(SeaRow, PassingRow, share, from, to);

void SeaRow::OnAwake() {
    PassingRow::OnAwake();
    start = entity->localPosition.x;
}
void SeaRow::LateUpdate() {
    const auto camera = Camera::Main();
    if (!camera) return;
    entity->localPosition.x = start + camera->entity->Position().x * share;
    PassingRow::LateUpdate();
    for (auto& thing : entity->Children()) {
        const float place = entity->localPosition.x + thing->localPosition.x;
        thing->SetActive(place >= from && place <= to);
    }
}
