#pragma once
#include "ui/widgets/BaseVokUIButton.h"

/// Follows the finger within a box around the middle of its parent.
struct DragUIController : VokUIInput {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Drag; }
    void OnDrag(Ref<PointerEvent> eventData) override;
    Vector3 Position() const { return entity->Position(); }

    Vector2 min{-100}, max{100};
    float parentZoom = 1;    // how many pixels a unit has there
    Vector2 Delta{0};        // the last step
    bool lockController = false;
};
