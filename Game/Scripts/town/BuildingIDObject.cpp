/*
 * Lets a story play a building's tween and hear when it is over. PlayTween passes onActionEnd down
 * to BuildingPlayTween, which calls it when the tween finishes; ActionSuccess raises the same
 * action directly. The ID objects add their own OnActionEnd to that action while they are enabled.
 */
#include "town/BuildingIDObject.h"
#include "town/grid/CellObject.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(BuildingPlayTween, BaseObject, group);
DESCRIBE(BuildingIDObject, IDObject, (cellObject), (buildingTween));
DESCRIBE(FishingIDObject, IDObject);

void BuildingPlayTween::OnAwake() {
    BaseObject::OnAwake();
    egoPlayTween = GetComponent<VokPlayTween>();
}
void BuildingPlayTween::PlayTween(bool forward, bool, const Action<>& onEnd) {
    if (!egoPlayTween) return LogError("未配置Tween");
    // Stored before the tween starts. OnPlayEnd empties it as it calls it, so one play reports
    // once; playing again before the end replaces the waiting callback.
    onPlayEnd = onEnd;
    egoPlayTween->SetOnFinished({this, &BuildingPlayTween::OnPlayEnd});
    if (forward) egoPlayTween->PlayForward(true);
    else egoPlayTween->PlayReverse(true);
}

void BuildingIDObject::OnAwake() {
    IDObject::OnAwake();
    // A tween that is already assigned wins over the one on this entity.
    if (!buildingTween) buildingTween = GetComponent<BuildingPlayTween>();
}
void BuildingIDObject::OnIDTypeChanged() {
    if (idType == IDType::Tween) buildingTween = GetOrAdd<BuildingPlayTween>();
}
void BuildingIDObject::OnEnable() {
    IDObject::OnEnable();
    onActionEnd += {Weak(this), &BuildingIDObject::OnActionEnd};
}
void BuildingIDObject::OnDisable() {
    IDObject::OnDisable();
    // Must name the same target and method as OnEnable, or each enabling would add one more call.
    onActionEnd -= {Weak(this), &BuildingIDObject::OnActionEnd};
}
void BuildingIDObject::PlayTween(bool forward, bool) {
    if (!buildingTween) return LogError("{0}未配置buildingTween", Name());
    buildingTween->PlayTween(forward, false, onActionEnd);
}
void FishingIDObject::OnEnable() {
    IDObject::OnEnable();
    onActionEnd += {Weak(this), &FishingIDObject::OnActionEnd};
}
void FishingIDObject::OnDisable() {
    IDObject::OnDisable();
    onActionEnd -= {Weak(this), &FishingIDObject::OnActionEnd};
}
