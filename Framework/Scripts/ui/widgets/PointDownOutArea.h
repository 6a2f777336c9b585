#pragma once
#include "ui/EventList.h"
#include "ui/Graphic.h"

/// Draws nothing and catches pointers.
struct RaycastOnlyGraphic : Graphic {};

/// Tells of a press anywhere but on itself: panels close with it.
struct PointDownOutArea : RaycastOnlyGraphic {
    void SetActive(bool isOn) { entity->SetActive(isOn); }
    void Update() override;
    EventList<> onPointDownTrigger;
    Action<> onPointDownAction;
    List<Ref<Entity>> includingAreas;    // they count as inside
};
