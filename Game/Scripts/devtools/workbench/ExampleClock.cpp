/*
 * Turns the drag of a dial's long hand into a time: a move counts turns as hours and the angle as
 * minutes, sets both hands, then shows the result on the clock.
 */
#include "devtools/workbench/ExampleClock.h"
#include "ui/LocalizationLabel.h"
#include "util/VokTool.h"

DESCRIBE(ExampleClock, BaseObject, label);
DESCRIBE(ClockDragControl, VokDragAround, hourStick, mimutesStick, clock);

void ExampleClock::OnAwake() {
    BaseObject::OnAwake();
    CheckUnlock(0, 0);
}
void ExampleClock::CheckUnlock(int hour, int minutes) { label->ChangeText(Format("{0:00}:{1:00}", hour, minutes)); }

void ClockDragControl::UpdateClock(int hour, int minutes) {
    curHour = hour;
    curMinutes = minutes;
    ChangeHour(hour, minutes);
    ChangeMinutes(minutes);
}
// Clockwise is negative, and the minutes push the hour hand on: 3:30 gives -90 - 15 = -105.
void ClockDragControl::ChangeHour(int hour, int minutes) { hourStick->localRotation.z = float(hour) * -30 - float(minutes) / 2; }
void ClockDragControl::ChangeMinutes(int minutes) { mimutesStick->localRotation.z = float(minutes) * -6; }
int ClockDragControl::CurrentHour() const { return GameUtils::LoopIndex(curHour, 12); }
float ClockDragControl::CurrentAngle() const { return VokTool::RotationBetween360(float(curMinutes) * -6); }

void ClockDragControl::OnDragAngleMoveHandle(float angle, int count) {
    if (angle == 0) return;
    // The exchange comes first, so that the first move other than 0 ends the fresh state whatever
    // the other tests say.
    const bool beginsBack = std::exchange(isFresh, false) && curMinutes == 0 && count == 0 && angle <= 90;
    if (beginsBack) --cacheHour;    // turns count only where they pass the top, and there it stood
    UpdateClock(cacheHour + count, ToInt(VokTool::RotationBetween360(-angle) / 6));
    clock->CheckUnlock(CurrentHour(), curMinutes);
}
