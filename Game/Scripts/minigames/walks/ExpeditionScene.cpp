/*
 * Carries the player from the town to the map of the walks and moves the walker about on it.
 * Entering creates the scene, and the callback of the cut effect makes it the current outing;
 * leaving destroys it and clears the ids of the chosen walk. A click on a place first settles the
 * panel, then goes to MoveTo, which either starts the routine that glides from node to node or
 * jumps there under clouds. Meanwhile rolePlace holds the place he stands at or is gliding to, and
 * goal the one chosen last. Moving, dragging and zooming all pass through LookAt, which keeps the
 * view on the map.
 */
#include "minigames/walks/ExpeditionScene.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "minigames/walks/ExpeditionLevelObject.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "minigames/walks/LevelInfo.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "physics/Physics.h"
#include "scene/CameraModule.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "units/SceneUnit.h"

DESCRIBE(ExpeditionScene, BaseObject, levels, dailyLevels, player, maps, focus, mapView, mapSize, minZ, maxZ, inGameLight, units,
    sceneMoveControl, ground, lands, walkInSceneTween, WalkTweenEnd);

constexpr float Pace = 5;          // a second
constexpr float PanelWidth = 4;    // how far the panel of a walk moves the middle
constexpr float Calm = 0.35f;      // how softly the view follows him
constexpr float SameDay = 10;      // whoever goes further does so under clouds

// ---- there and back

void MiniGameModule::EnterExpeditionScene(const Ref<ExpeditionLevelWindowData>& where) {
    if (expeditionScene) return;    // a second tap
    const auto pattern = BuiltInGameModule->GetGameResouces(BuiltInGameResourceId::ExpeditionScene);
    if (!pattern) return;
    // Kept before the effect starts, so that a second tap meets the check above, and inactive
    // until the outing takes over. Leaving early empties the member, which is how the callback
    // learns of it.
    expeditionScene = Instantiate(pattern);
    expeditionScene->SetActive(false);
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Ring, 1, {this, [this, where] {
        if (!expeditionScene) return;    // he has left meanwhile
        Outing::GoTo({.scene = expeditionScene,
            .music = BGMId::BGM_MatchThreeScene,
            .window = ExpeditionLevelWindow::Instance(),
            .param = where,
            .onLeft = {this, &MiniGameModule::ExitExpeditionScene}});
        ClimateModule->ClearClimate();    // the town's
    }});
}
void MiniGameModule::ExitExpeditionScene() {
    ForgetExpeditionScene();
    ClimateModule->ClearClimate();
    if (!Outing::IsAway()) InputControlModule->FocusToObject(BuildingObjectId::ExpeditionFlag);
}
void MiniGameModule::ForgetExpeditionScene() {
    // The member is emptied before Destroy, so whatever runs meanwhile finds no scene, and a
    // second call does nothing.
    if (auto scene = std::exchange(expeditionScene, nullptr)) scene->Destroy();
    // An empty DailyRewardIdCache is what marks an ordinary walk. Left filled, it would make the
    // next visit begin as a walk of the day.
    LevelIdCache = DailyRewardIdCache = {};
    DailyLevelStage = 0;
    startingRound = nullptr;
}
void MiniGameModule::ContinueNextLevel() {
    if (auto map = ExpeditionScene::Instance()) map->ContinueNextGame(!DailyRewardIdCache.empty());
}

static PerGame<Ref<ExpeditionScene>> theMap;
Ref<ExpeditionScene> ExpeditionScene::Instance() { return theMap; }
void ExpeditionScene::OnAwake() {
    BaseObject::OnAwake();
    // Zoom and BelowPanel reckon from the distance the scene was set up with, so it is read before
    // either changes or uses it.
    farthest = mapView->distance;
}
void ExpeditionScene::OnEnable() {
    BaseObject::OnEnable();
    theMap = this;
}

void ExpeditionScene::CloseInfo() { levelUI->ClickCloseInfo(); }

// ---- the map

void ExpeditionScene::UpdateSceneLevel() {
    levels[0]->isStartPoint = true;
    // The start is place 0 and has no row of its own, so place i shows row i - 1: place 3 shows
    // row 2. The max keeps the start from asking for row -1.
    for (int i = 0; i < levels.Count(); i++) levels[i]->UpdateLevelState(std::max(i - 1, 0));
    for (int i = 0; i < dailyLevels.Count(); i++) dailyLevels[i]->UpdateLevelState(i);
    // While the strip is in view the first show of a daily place waits. It gets its chance at the
    // next update with the map in sight.
    if (!inGameLight->IsActive()) CheckDailyLevelFirstShow();
}
void ExpeditionScene::CheckDailyLevelFirstShow() {
    for (auto& day : dailyLevels) day->CheckPlayFirstShow();
}

Vector3 ExpeditionScene::PosOf(RolePlace place) const {
    return place.isLevel ? levels[place.levelIndex]->entity->Position() : dailyLevels[place.levelIndex]->entity->Position();
}

// Shrinks with the distance, so the shift looks equally wide on the screen at each zoom: 4 units
// from farthest away, 2 from half as far.
Vector2 ExpeditionScene::BelowPanel() const {
    return {levelUI->levelInfo->IsOpen() ? PanelWidth * mapView->distance / farthest : 0, 0};
}

/// No edge shows, however wide the screen is and however close one looks.
void ExpeditionScene::LookAt(Vector2 point, float damping) {
    // The room is how far the view may leave the middle: a map 40 wide with a half view of 15
    // leaves 20 - 15 = 5 to each side. If the view is larger than the map, it becomes 0 and the
    // map stays centred; a negative room would turn the limits of the clamp round.
    const Vector2 middle(maps->localPosition),
        room = glm::max(mapSize / 2.0f - mapView->HalfView(maps->localPosition.z), Vector2(0));
    // The upper limit grows by the shift of the panel, or a place near the right edge could not be
    // moved out from under it.
    focus->localPosition = Vector3(glm::clamp(point, middle - room, middle + room + BelowPanel()), 0);
    mapView->damping = damping;
}
void ExpeditionScene::Drag(Vector2 pixels) {
    // Twice the half view is what the height of the screen shows. With a half view of 5 and 1000
    // pixels, a drag of 100 moves the focus by 1, against the finger. It starts from the focus and
    // not from the camera, which may still lag behind.
    LookAt(Vector2(focus->localPosition) - pixels * 2.0f * mapView->HalfView(maps->localPosition.z).y / float(Screen::Height()),
        0.08f);
}
void ExpeditionScene::Zoom(float value) {
    depth = std::clamp(depth - value, minZ, maxZ);
    mapView->distance = farthest - depth / 100;
    // Another distance leaves another room to the edges; a drag by nothing applies the new limits.
    Drag(Vector2(0));
}

// The first hit that belongs to a place takes the click; other colliders are passed over. A click
// on bare land closes the panel.
void ExpeditionScene::OnClick(Vector2 screenPoint) {
    for (auto& hit : Physics::RaycastAll(CameraModule->MainCamera()->ScreenRay(screenPoint)))
        if (auto place = hit.collider->GetComponent<BaseSceneLevelObject>()) return place->OnClick();
    CloseInfo();
}
void ExpeditionScene::OnClickLevel(int index, bool isStartPoint) {
    AudioModule->PlayEffect(AudioKey::Effect_Open_Building);
    // The panel comes before the walk, since MoveTo asks BelowPanel whether it is open. A walk
    // that levelUI refuses leaves him where he is.
    if (isStartPoint) CloseInfo();
    else if (!levelUI->OnClickLevel(index)) return;
    MoveTo({true, isStartPoint ? 0 : index + 1});
}
void ExpeditionScene::OnClickDailyLevel(int index) {
    AudioModule->PlayEffect(AudioKey::Effect_Open_Building);
    levelUI->OnClickDailyLevel(index);
    MoveTo({false, index});
}

// ---- the walker

void ExpeditionScene::SetRolePlace(RolePlace place) {
    // Set before the event goes out, so a listener that asks Place() hears the new one.
    rolePlace = place;
    MiniGameModule->MiniGameEventCenter->PostEvent(MiniGameEventName::RoleMoveToLevel, place);
}
void ExpeditionScene::FocusToPoint(RolePlace place) {
    walk.Stop();
    player->animCtl->SetAction(AvatarActionType::Idle);
    player->SetPosition(Vector3(Vector2(PosOf(place)), player->Position().z), false);
    SetRolePlace(place);
    LookAt(Vector2(PosOf(place)) + BelowPanel(), Calm);
    mapView->ForgetLastFrame();
}

/// The node of the path where a walk of the day branches off.
static int NodeOf(RolePlace place) {
    return place.isLevel ? place.levelIndex : ExpeditionDailyLevelCfg::Instance()->dailyGroupSortKeyList[place.levelIndex];
}

// The path begins with rolePlace, even if he is still gliding there, so a change of mind finishes
// the leg first. From 5 to 2 it is 5 4 3 2; from a daily place at node 4 to 6 it is that place,
// then 4 5 6.
List<RolePlace> ExpeditionScene::CheckPath(RolePlace to) const {
    if (to == rolePlace) return {to};    // he is on his way there
    List<RolePlace> path;
    if (!rolePlace.isLevel) path.Add(rolePlace);
    const int from = NodeOf(rolePlace), end = NodeOf(to), way = end < from ? -1 : 1;
    // Stopping at end + way takes the end in as well. If both nodes are the same, way is 1 and the
    // node is added once.
    for (int node = from; node != end + way; node += way) path.Add({true, node});
    if (!to.isLevel) path.Add(to);
    return path;
}
void ExpeditionScene::MoveTo(RolePlace place, const Action<>& onMoveEnd) {
    goal = place;
    LookAt(Vector2(PosOf(place)) + BelowPanel(), Calm);
    // While he is still gliding to this very place the walk is started anew, with a path of one
    // place and the new onMoveEnd; that of the stopped walk is dropped.
    if (place == rolePlace && !IsMoving()) return onMoveEnd();
    walk.Stop();
    const auto path = CheckPath(place);
    for (int i = 1; i < path.Count(); i++) {
        // One leg of 10 or more is enough to put the whole way under clouds: legs of 3, 12 and 4
        // become a single jump.
        if (glm::distance(PosOf(path[i - 1]), PosOf(path[i])) < SameDay) continue;
        EffectModule->PlayCutToEffect(CutToEffectId::CloudInOut, 0.5f, {Weak(this), [this, place, onMoveEnd] {
            if (place != goal) return;    // he has changed his mind before they closed
            FocusToPoint(place);
            onMoveEnd();
        }});
        return;
    }
    walk = StartRoutine(Walk(path, onMoveEnd));
}
// Path and action are taken by value, because the routine outlives the call that started it and
// references would dangle after the first wait.
Routine ExpeditionScene::Walk(List<RolePlace> path, Action<> onMoveEnd) {
    player->animCtl->SetAction(AvatarActionType::Move);
    for (auto& place : path) {
        SetRolePlace(place);
        co_await player->GlideTo(Vector3(Vector2(PosOf(place)), player->Position().z), Pace);
    }
    player->animCtl->SetAction(AvatarActionType::Idle);
    // Cleared before onMoveEnd, which may call MoveTo again: that must find him standing, or it
    // would stop the routine it is running in.
    walk = {};
    onMoveEnd();
}

void ExpeditionScene::ContinueNextGame(bool isDailyLevel) {
    const auto& walks = ExpeditionLevelCfg::Instance()->ConfigList();
    const auto isOpen = [&](int row) {
        return row < walks.Count() && MiniGameModule->IsUnlockedMatchThreeLevel(walks[row]->LevelId);
    };
    // Both ways give a row, not a place. After the walk in row 4 next is 5; he goes to place 6,
    // and on arrival OnClickLevel(5) opens the panel there.
    int next = isDailyLevel
                   ? MiniGameModule->DailyLevelVO()->UnlockLevel
                   : walks.FindIndex([](auto& walk) { return walk->LevelId == ModuleControl::MiniGameModule->LevelIdCache; }) + 1;
    // The row after the walk of the day may still be closed; then he goes to the one before it.
    if (isDailyLevel && !isOpen(next)) --next;
    if (!isOpen(next)) return;    // that was the last one
    CloseInfo();
    MoveTo({true, next + 1}, {this, [this, next] { OnClickLevel(next); }});
}
