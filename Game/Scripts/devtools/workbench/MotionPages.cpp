/*
 * Puts a rope, a column of digits, a queue of tweens and a weight on a spring into the hands of
 * whoever tries them. The rope and digit pages pass input straight on to their objects. The curves
 * page gathers its tweens once at the start and then plays the queue from either end. The springs
 * page remembers where the weight hung, and draws the coil anew each LateUpdate.
 */
#include "devtools/workbench/MotionPages.h"
#include "devtools/workbench/Cable.h"
#include "devtools/workbench/RollObject.h"
#include "graphics/Lines.h"
#include "tweens/SpringPosition.h"
#include "tweens/Tweeners.h"
#include "ui/LocalizationLabel.h"
#include "ui/layout/VokGrid.h"

DESCRIBE(RopePage, BaseObject, cable, LetGo, FollowPointer, Gravity);
DESCRIBE(RollingPage, VokDragInput, digits, rolled);
DESCRIBE(CurvesPage, BaseObject, stage, way, runner, counted, PlaySequence, PlayBack, Count);
DESCRIBE(SpringsPage, BaseObject, weight, room, coil, tiles, Pull, Hold, LetGo, Strength, Rearrange);

void RopePage::LetGo() { cable->particles.Last().locked = false; }
void RopePage::FollowPointer() { cable->isHair = !cable->isHair; }
void RopePage::Gravity(float value) { cable->gravity = value; }

// The finger's way is divided by the page's scale: 30 at a scale of 1.5 moves the digits by 20.
void RollingPage::OnDragMoveHandle(Vector2, Vector2 delta) { digits->AddYSize(delta.y / entity->WorldScale().y); }
void RollingPage::OnDragEndHandle(Vector2) { digits->OnEnd(); }
void RollingPage::Update() { rolled->ChangeText(Format("选中 {0:00}", digits->index)); }

void CurvesPage::OnStart() {
    BaseObject::OnStart();
    for (auto& tweener : stage->FindComponents<VokTweener>(true)) sequence->Append(tweener);
    // The two middle points go in as offsets, the first from the start and the second from the
    // end.
    const Bezier curve{runner->start, runner->middle1 - runner->start, runner->middle2 - runner->end, runner->end};
    // Counting up to and including 30 gives 31 points, so the line reaches both ends.
    for (int i = 0; i <= 30; ++i) way->points.Add(curve.GetPointAtTime(float(i) / 30));
}
void CurvesPage::PlaySequence() {
    sequence->Stop();    // each waits anew for its turn
    sequence->SetupToBeginning();
    sequence->PlayForward();
}
void CurvesPage::PlayBack() {
    sequence->Stop();
    sequence->SetupToEnd();
    sequence->PlayReverse();
}
void CurvesPage::Count(float value) { counted->ChangeText(RoundToInt(value)); }

void SpringsPage::OnStart() {
    BaseObject::OnStart();
    home = weight->localPosition;
}
void SpringsPage::Pull() {
    // Measured from home and not from the present place, so pulling twice doesn't add up.
    weight->localPosition = home + Vector3(0, -170, 0);
    LetGo();
}
void SpringsPage::Hold() {
    // A running spring would pull against the finger. There is none before the first LetGo or
    // Pull.
    if (auto spring = weight->GetComponent<SpringPosition>()) spring->Enabled(false);
    Vector3 place = weight->Position();
    // Changes place itself, so the result has to be written back.
    room->RestricInRect(place);
    weight->Position(place);
}
void SpringsPage::LetGo() { SpringPosition::Begin(weight, home, strength); }
void SpringsPage::LateUpdate() {
    const Vector3 end = coil->entity->ToLocal(weight->Position());
    coil->points.Clear();
    // 24 steps of 15 degrees make one turn, 120 steps all five. Step 6 lies 44 to the side and a
    // twentieth of the way to the weight.
    constexpr int Turns = 5, Steps = 24 * Turns;
    for (int i = 0; i <= Steps; ++i)
        coil->points.Add(Vector3(44 * std::sin(glm::radians(float(i) * 15)), 0, 0) + end * (float(i) / Steps));
}
void SpringsPage::Rearrange() {
    // The result stays within 2 to 5: 2 becomes 4 and 4 becomes 2, while 3 and 5 take turns.
    tiles->maxPerLine = tiles->maxPerLine % 4 + 2;
    tiles->Reposition(true);
}
