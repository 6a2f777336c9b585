/*
 * Gives the viewport of a list the room of its vertical bar while that bar has nothing to scroll,
 * and takes it back afterwards; isTaken keeps the room from being added twice.
 */
#include "ui/BarRoom.h"
#include "ui/BasicControls.h"

DESCRIBE(BarRoom, Component, room, moves);

constexpr int Patience = 2;    // a list that is just being filled looks short at first

void BarRoom::LateUpdate() {
    auto list = GetComponent<ScrollView>();
    const auto bar = list ? list->VerticalBar() : nullptr;
    framesFree = bar && bar->size >= 1 ? framesFree + 1 : 0;
    const bool takes = framesFree > Patience;
    if (takes == isTaken) return;
    isTaken = takes;
    const auto view = list->Viewport();
    auto place = view->Place();
    const float more = takes ? room : -room;
    if (!moves) place.sizeDelta.x += more;
    // With a centred pivot, half the widening as a shift leaves the left edge where it was.
    place.anchoredPosition.x += more / 2;
    view->Place(place);
}
