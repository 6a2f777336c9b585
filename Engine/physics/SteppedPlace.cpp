/*
 * Shows objects that move in fixed steps between their last two places. Return puts the true place
 * back, Measure notes how far a step went, and Show then sets the object back by the share of that
 * step still to come.
 */
#include "physics/SteppedPlace.h"

struct SteppedPlaces {
    static inline PerGame<List<SteppedPlace*>> all;

    static void Return() {
        for (auto* place : all.Get()) {
            place->Return();
            place->last = place->object->Position();
        }
    }
    static void Measure() {
        for (auto* place : all.Get()) {
            const Vector3 now = place->object->Position();
            place->step = now - std::exchange(place->last, now);
        }
    }
    static void Show() {
        for (auto* place : all.Get()) {
            auto& object = *place->object;
            place->own = object.localPosition;
            // With a step of 2 units and a stepShare of 0.25, the object is seen 1.5 units behind
            // its true place.
            if (place->step != Vector3(0)) object.Position(object.Position() - place->step * (1 - Frame::stepShare));
            place->shown = object.localPosition;
        }
    }
};
static const Core::InFrame returning(Phase::Start, &SteppedPlaces::Return), measuring(Phase::Physics, &SteppedPlaces::Measure, 1),
    showing(Phase::Pose, &SteppedPlaces::Show, -1);

void SteppedPlace::Begin(Entity* of) {
    object = of;
    own = shown = object->localPosition;
    last = object->Position();
    step = Vector3(0);
    SteppedPlaces::all.Get().Add(this);
}
void SteppedPlace::End() {
    Return();
    SteppedPlaces::all.Get().Remove(this);
}
void SteppedPlace::Return() {
    // A place that differs from the shown one was set by other code: it stays, and the lag ends.
    if (object->localPosition == shown) object->localPosition = own;
    else step = Vector3(0);
    own = shown = object->localPosition;    // its end may come in the middle of a step
}
