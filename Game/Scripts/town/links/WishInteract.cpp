/*
 * Drives what a building does while friends play there: a show on eight lamps, a tween that brings
 * a figure forward and a ball that is hit. WishInteractCellObj hands out the building's parts by
 * name; the light show collects its lamps through it on start, and a performance event then runs
 * one of three routines on them. When disabled, the lamps are lit again and the ball goes back to
 * its start.
 */
#include "town/links/WishInteract.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/grid/CellObject.h"
#include "town/links/WishBuildingInteractLinkAnim.h"
#include "tweens/VokPlayTweenGroup.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/DictionaryEx.h"

DESCRIBE(WishInteractCellObj, BaseObject, sceneObjs);
DESCRIBE(WishCellObj_1127, WishInteractCellObj);
DESCRIBE(WishInteract_1127, BaseObject, linkAnim, OnPerformanceStart_1, OnPerformanceStart_2, OnPerformanceStart_3);
DESCRIBE(WishInteract_1130, BaseObject, vokPlayTweenGroup, MoveCharacterToFront);
DESCRIBE(WishInteract_1905, BaseObject, ballTween, OnPlayStart, OnHit);
DESCRIBE(WishInteract_DaXiang, WishInteract_1905);

void WishInteractCellObj::OnAwake() {
    BaseObject::OnAwake();
    for (auto& part : sceneObjs) sceneObjMap->Add(part->name, {part});
    // GetSceneObjs reads this dictionary, so a name put into sceneObjMap later is not found by it.
    for (auto& [name, parts] : *sceneObjMap) DictionaryEx::SetValue(sceneObjDic, name, parts);
}
Ref<WishInteractCellObj> WishInteractCellObj::Of(const Ref<CellObject>& building) {
    return building ? building->FindComponent<WishInteractCellObj>(true) : nullptr;
}

// ---- the lights

void WishInteract_1127::OnStart() {
    static constexpr int Lights = 8;
    BaseObject::OnStart();
    const auto building = linkAnim ? linkAnim->ownerCellObject : nullptr;
    wishInteractCellObj = WishInteractCellObj::Of(building);
    if (!wishInteractCellObj) return;
    // Names count from 1, indices from 0: light1 is lights[0]. A missing lamp keeps its place as
    // null; HasAllLights is then false and the shows end before touching a lamp.
    for (int n = 1; n <= Lights; ++n) {
        const auto parts = wishInteractCellObj->GetSceneObjs(Format("light{0}", n));
        lights.Add(parts.IsEmpty() ? nullptr : parts[0]);
    }
    microphoneSkAnim = building->GetSkAnim("microphone");
    for (auto& id : building->ConfigData()->InteractiveSceneUnit) sceneUnits.Add(UnitModule->GetSceneUnit(id));
    isInited = true;
}
void WishInteract_1127::OnDisable() {
    BaseObject::OnDisable();
    // A show may be cut short while lamps are dark. Switch uses its lamps unchecked, hence the
    // test before it.
    if (isInited && HasAllLights()) Switch(true);
}
void WishInteract_1127::Begin(Routine show) {
    // One show at a time, as two would switch the same lamps against each other.
    StopAllRoutines();
    StartRoutine(std::move(show));
}

Routine WishInteract_1127::PlayLight_1() {
    if (!HasAllLights()) co_return;
    const int half = lights.Count() / 2;
    Switch(false);
    for (int wave = 0; wave < 3; ++wave)
        for (const bool isOn : {true, false}) {
            // Pairs run from the middle outwards: with eight lamps half is 4, giving indices 4 and
            // 3, 5 and 2, 6 and 1, 7 and 0. A sweep takes 4 x 0.06 + 0.1 = 0.34 s, and three waves
            // of on and off make six sweeps, about 2 s.
            for (int pair = 0; pair < half; ++pair) {
                lights[half + pair]->SetActive(isOn);
                lights[half - 1 - pair]->SetActive(isOn);
                co_await Seconds(0.06f);
            }
            co_await Seconds(0.1f);
        }
    // Walks a copy, so a change to lights during a wait does not disturb the loop.
    for (auto& light : List(lights)) {
        light->SetActive(true);
        co_await Seconds(0.03f);
    }
}
Routine WishInteract_1127::PlayLight_2() {
    if (!HasAllLights()) co_return;
    for (auto& light : List(lights)) {
        light->SetActive(false);
        co_await Seconds(0.03f);
    }
    co_await Seconds(0.5f);
    for (int turn = 0; turn < 10; ++turn) {
        // Even turns light indices 0, 2, 4, 6 and odd turns 1, 3, 5, 7. Turn 9 is the last, so the
        // odd ones stay lit until something else switches the lamps.
        for (int i = 0; i < lights.Count(); ++i) lights[i]->SetActive(i % 2 == turn % 2);
        co_await Seconds(1);
    }
}
Routine WishInteract_1127::PlayLight_3() {
    if (!HasAllLights()) co_return;
    for (int flash = 0; flash < 3; ++flash)
        for (const bool isOn : {true, false}) {
            Switch(isOn);
            co_await Seconds(0.2f);
        }
    // The last flash ends with the lamps off.
    Switch(true);
}

// ---- who and what moves

void WishInteract_1130::MoveCharacterToFront(int group) {
    Log("MoveCharacterToFront");
    auto motion = vokPlayTweenGroup->GetPlayTweenByGroup(group);
    if (!motion) return;
    motion->PlayForward();
    motion->SetOnFinished({});
}

// To be called before OnHit: it brings the tween back to its start, so a ball already hit can be
// hit again.
void WishInteract_1905::OnPlayStart() { ballTween->SetupToBeginning(); }
void WishInteract_1905::OnHit() { ballTween->PlayForward(); }
void WishInteract_1905::OnDisable() {
    BaseObject::OnDisable();
    // Stopped first, or a running tween could carry the ball away from its start again.
    ballTween->Stop();
    ballTween->SetupToBeginning();
}
