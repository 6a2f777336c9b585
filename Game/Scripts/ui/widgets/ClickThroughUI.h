#pragma once
#include "ui/Events.h"
#include "ui/Graphic.h"

/// Nothing to see, but it hears each press on its rectangle.
struct ClickThroughUI : Graphic, PointerHandler {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down || kind == PointerKind::Click; }
    void OnPointerDown(Ref<PointerEvent>) override { onClick(); }
    EventList<> onClick;
};
