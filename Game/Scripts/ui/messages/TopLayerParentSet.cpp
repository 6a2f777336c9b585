/*
 * Moves a layer below topUIParent on enabling and back below uiParent on disabling, and keeps its
 * own camera's field of view equal to the main camera's.
 */
#include "ui/messages/TopLayerParentSet.h"
#include "graphics/Camera.h"

DESCRIBE(TopLayerParentSet, BaseObject, topLayer, uiParent, topUIParent, (topUICamera));

void TopLayerParentSet::OnAwake() {
    BaseObject::OnAwake();
    topUICamera = GetComponent<Camera>();
}
void TopLayerParentSet::UpdateFov() { if (auto main = Camera::Main(); main && topUICamera) topUICamera->fieldOfView = main->fieldOfView; }
void TopLayerParentSet::Hang(const Ref<Entity>& parent) {
    UpdateFov();
    topLayer->SetParent(parent);
    // A change of parent can leave another local scale behind, so it is set anew.
    topLayer->localScale = Vector3(1);
}
void TopLayerParentSet::OnEnable() {
    BaseObject::OnEnable();
    Hang(topUIParent);
}
void TopLayerParentSet::OnDisable() {
    BaseObject::OnDisable();
    Hang(uiParent);
}
