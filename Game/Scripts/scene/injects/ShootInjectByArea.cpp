/*
 * Shoots injects over and over from random places inside a box, and sparks under pointers pressed
 * on the interface. Enabling an area starts a chain in which CheckShoot tries one shot and
 * WaitShoot books the next; disabling it cuts the chain.
 */
#include "scene/injects/ShootInjectByArea.h"
#include "input/Input.h"
#include "physics/Physics.h"
#include "scene/DayNightModule.h"
#include "scene/injects/BaseInject.h"
#include "town/build/CellViewSystem.h"
#include "ui/Events.h"

DESCRIBE(ShootInjectByArea, StaticObject, injectId, checkDayNightType, shootInterval, randomIntervalMax, startNotWait, needFlip,
    loopPlay, boxCollider, CheckShoot);
DESCRIBE(ClickEffect_UI, StaticObject);

void ShootInjectByArea::OnEnable() {
    StaticObject::OnEnable();
    if (lastEnableTime < 0)
        dice.state = (unsigned long long)entity->Id();    // or all of a kind would have their visitors at once
    if (shootInterval > 0 && lastEnableTime > 0 && Frame::time - lastEnableTime < shootInterval) return;
    lastEnableTime = Frame::time;
    if (startNotWait) CheckShoot();
    else WaitShoot();
}
void ShootInjectByArea::OnDisable() {
    CancelInvoke();
    StaticObject::OnDisable();
}
void ShootInjectByArea::WaitShoot() {
    Invoke("CheckShoot", randomIntervalMax > 0 ? dice.Roll(shootInterval, randomIntervalMax) : shootInterval);
}
void ShootInjectByArea::CheckShoot() {
    // An area that is off returns before WaitShoot, so the chain ends here until OnEnable starts
    // it again.
    if (!Enabled() || !entity->IsActiveInScene()) return;
    ShootItem();
    WaitShoot();
}
void ShootInjectByArea::ShootItem() {
    // At the wrong time of day the shot is left out, but CheckShoot still books the next try.
    if (checkDayNightType == DayNightType::None || DayNightModule->IsDay() == (checkDayNightType == DayNightType::Day))
        OnShootInject();
}
void ShootInjectByArea::OnShootInject() {
    const auto bounds = boxCollider->WorldBounds();
    const Vector3 place(
        dice.Roll(bounds.min.x, bounds.max.x), dice.Roll(bounds.min.y, bounds.max.y), dice.Roll(bounds.min.z, bounds.max.z));
    const auto inject = InjectCreaterUtil::Instance()->ShootInject(injectId, this, place);
    if (!inject) return;
    // In a box from x 0 to 10, a place at 4 is mirrored and one at 7 is not. The 1 is written too,
    // as a pooled inject could still be mirrored.
    inject->entity->localScale.x = needFlip && place.x <= bounds.Center().x ? -1 : 1;
    inject->SetLoopPlay(loopPlay);
}

void ClickEffect_UI::Update() {
    for (auto& event : Input::Events())
        if (event.kind == InputKind::PointerDown && EventSystem::IsOverUI(event.pointer)) CheckUIDown(event.position);
}
void ClickEffect_UI::CheckUIDown(Vector2 position) {
    // Moves there first, because the shot starts from this entity's own position.
    entity->Position(Vector3(position, 0));
    InjectCreaterUtil::Instance()->ShootInject(InjectId::ClickEffect_UI, this, entity->Position());
}
