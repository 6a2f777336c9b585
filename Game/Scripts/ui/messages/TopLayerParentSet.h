#pragma once
#include "ui/BaseObject.h"

struct Camera;

/// On a camera of the interface: while that is on, the upper layer hangs below it.
struct TopLayerParentSet : BaseObject {
    void UpdateFov();
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override { UpdateFov(); }
    Ref<Entity> topLayer, uiParent, topUIParent;
    Ref<Camera> topUICamera;
private:
    void Hang(const Ref<Entity>& parent);
};
