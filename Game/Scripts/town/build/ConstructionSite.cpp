/*
 * Runs a building site from the first dust to the feast, and the floor that lies under some of
 * them. Init binds a site to its CellObject, builds the effects for its size and calls UpdateShow,
 * which derives the whole look from PlayerModule's clock and asks to be called again while time
 * remains. Once the time is up the box appears; CompleteBuilding then plays the feast and hides
 * the fence. The floor has no timer of its own and is hidden through the event about the site's
 * removed tips.
 */
#include "town/build/ConstructionSite.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Lines.h"
#include "graphics/Particles.h"
#include "player/PlayerModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(ConstructionSite, BaseObject, (lineRenderer), areaTips, workEffect, fogEffect, confettiParticle, fireworkParticle,
    (buildingShow), boxShow, showChild, particles, beaverCelebrating, playTween);
DESCRIBE(BuildingConstructionSite, ConstructionSite);
DESCRIBE(BuildingConstructionPlane, BaseObject, topPlane, downPlane);

// ---- what both have

void ConstructionSite::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::JumpBuildRemainTime, {this, &ConstructionSite::JumpBuildRemainTime});
}
void ConstructionSite::OnDisable() {
    BaseObject::OnDisable();
    // A hidden site does not keep looking at the clock; enabling the house's site starts that
    // again through UpdateShow.
    BehaviorActionModule::Instance()->StopWaitDelay(Refresh());
}

void ConstructionSite::Begin(const Ref<CellObject>& object) {
    // The object has to be known before the size is set, because UpdateSize reads its world scale.
    cellObject = object;
    for (auto& effect : showParticles) effect->entity->SetActive(false);
    showChild->SetActive(true);
    playTween->Stop(true);
}

void ConstructionSite::RefreshLater(double remaining) {
    // The pending look is dropped first, so repeated calls to UpdateShow don't pile up several
    // timers.
    BehaviorActionModule::Instance()->StopWaitDelay(Refresh());
    // With 10 seconds left it waits 1, with 1.5 left 0.5, and with 0.4 left 0.25. The lower bound
    // keeps the last second from turning into a look every frame.
    BehaviorActionModule::Instance()->WaitDelay(std::clamp(float(remaining) - 1, 0.25f, 1.0f), Refresh());
}
void ConstructionSite::RefreshNow() {
    BehaviorActionModule::Instance()->StopWaitDelay(Refresh());
    UpdateShow();
}
void ConstructionSite::JumpBuildRemainTime(string uid) {
    // The event reaches every enabled site, so each picks out its own house by UId.
    if (cellObject && uid == cellObject->GetUId()) RefreshNow();
}

// Destroys the copies made for the former size. Afterwards beaverCelebrating points to a destroyed
// copy until AddBeavers makes a new one.
void ConstructionSite::ClearFeast() {
    for (auto& one : made) one->Destroy();
    made.Clear();
    showParticles.Clear();
}

void ConstructionSite::AddFeast(const Ref<ParticleSystem>& pattern, Vector3 shape, Vector3 place) {
    auto effect = Instantiate(pattern->entity, particles)->GetComponent<ParticleSystem>();
    effect->shapeScale = shape;
    effect->entity->localPosition = place;
    // Copies wait inactive until Celebrate switches them on and plays them.
    effect->entity->SetActive(false);
    showParticles.Add(effect);
    made.Add(effect->entity);
}

void ConstructionSite::AddBeavers(float width, float height, ::BuildingType layer) {
    // The first call sets the original aside as the pattern. beaverCelebrating is overwritten with
    // the copy below, and copies are destroyed at each change of size, so copying from that field
    // the next time would fail.
    if (!beaverPattern) {
        beaverPattern = beaverCelebrating;
        beaverPattern->entity->SetActive(false);
    }
    auto copy = Instantiate(beaverPattern->entity, particles);
    made.Add(copy);
    // The pattern is inactive and so is its copy, which therefore has to be switched on.
    copy->SetActive(true);
    beaverCelebrating = copy->GetComponent<::BeaverCelebrating>();
    beaverCelebrating->Init(width, height, layer);
}

void ConstructionSite::SetWork(Vector2 area) {
    // Clears the feast as well, so UpdateSize must call this before it adds confetti, fireworks
    // and beavers.
    ClearFeast();
    workEffect->shapeScale = Vector3(area, 1);
}

void ConstructionSite::SetFog(Vector2 cells, float each, Vector2 area) {
    // The rate grows with the footprint: 2.3 by 3 cells at 5 each give 34.5 at most and 17.25 at
    // least.
    const float most = cells.x * cells.y * each;
    fogEffect->rate = {most / 2, most};
    fogEffect->shapePosition = {0, 0, 0};
    fogEffect->shapeScale = Vector3(area, 1);
}

void ConstructionSite::Celebrate() {
    for (auto& effect : showParticles) {
        effect->entity->SetActive(true);
        effect->Play();
    }
    beaverCelebrating->PlayCelebrating();
}

// ---- a house

void BuildingConstructionSite::Init(Ref<CellObject> object) {
    if (!object) return;
    Begin(object);
    // The fence is 0.3 cells wider than the house, while its depth stays the same.
    SetSize(object->Size().x + 0.3f, object->Size().y);
    UpdateShow();
}

void BuildingConstructionSite::OnEnable() {
    ConstructionSite::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, &BuildingConstructionSite::CompleteBuilding});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnSetStoryMode, {this, &BuildingConstructionSite::OnSetStoryMode});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnUIHide, {this, &BuildingConstructionSite::OnUIHide});
    Listen(LevelSceneView::Instance()->OnFoundationModeStateChanged,
        {this, &BuildingConstructionSite::OnFoundationModeStateChanged});
    // Does nothing on an enabling that comes before Init, since there is no cellObject yet.
    UpdateShow();    // the time went on while the town was hidden
}

void BuildingConstructionSite::OnDestroy() {
    ConstructionSite::OnDestroy();
    SceneBuildLinkModule->RemoveConstructionSitesTips(this);    // the house was put away, or the town left
}

bool BuildingConstructionSite::IsComplete() const { return PlayerModule->IsBuildingTimeEnd(cellObject->GetUId()); }

// Tells three states apart: time still running, time up with the box waiting, and opened.
// IsBuildingTimeEnd marks the end of the first, IsBuildingComplete the end of the second. It can
// be called at any moment, because it works everything out anew.
void BuildingConstructionSite::UpdateShow() {
    if (!cellObject) return;
    const bool isComplete = IsComplete();
    cellObject->SetIsShowGroup(isComplete && !BuildingNow::IsFoundationMode());
    fogEffect->entity->SetActive(!isComplete);
    if (buildingShow) buildingShow->SetActive(!isComplete);
    if (!isComplete) {
        boxShow->SetActive(false);
        if (!SceneBuildLinkModule->HasConstructionSitesTips(this)) SceneBuildLinkModule->AddConstructionSitesTips(this);
        // Only this branch asks for another look, so the timer ends by itself once the time is up.
        return RefreshLater(PlayerModule->GetBuildingTimeRemain(cellObject->GetUId()));
    }
    boxShow->SetActive(
        !PlayModule->IsPlayCGMode() && !PlayModule->InStandbyMode && !PlayerModule->IsBuildingComplete(cellObject->GetUId()));
    // The tips are still registered only on the first pass after the time ran out. Later passes,
    // such as those after a change of story mode, stop here and so don't close a view the player
    // has opened since.
    if (!SceneBuildLinkModule->HasConstructionSitesTips(this)) return;
    if (auto view = BuildingNow::GetCellViewSystem(); view && view->GetSelectingCellObject_UI() == cellObject)
        view->Close();    // another house's panel stays
    SceneBuildLinkModule->RemoveConstructionSitesTips(this);
}

void BuildingConstructionSite::CompleteBuilding(string uid) {
    if (!cellObject || uid != cellObject->GetUId()) return;
    // The house can still be hidden if the last timed look has not come yet. This has to precede
    // the next line, because UpdateShow may switch the box on.
    if (!cellObject->CheckGroup()->IsActive()) RefreshNow();
    boxShow->SetActive(false);
    Celebrate();
    playTween->SetOnFinished({this, [this] {
        playTween->RemoveAllOnFinished();
        Close(" 自动销毁围栏");
    }});
    playTween->PlayForward();
    // A second way to the end, in case the tween has not finished after two seconds. If it has,
    // showChild is already inactive and nothing happens. The weak reference covers a site
    // destroyed in the meantime.
    BehaviorActionModule::Instance()->WaitDelay(2, {Weak(this), [this] {
        if (showChild->IsActive()) Close(" 手动销毁围栏");
    }});
}

// Hides the contents only; the site's own entity stays.
void BuildingConstructionSite::Close(const char* how) {
    if (cellObject) Log("{0}{1}", cellObject->Name(), how);
    showChild->SetActive(false);
}

void BuildingConstructionSite::OnFoundationModeStateChanged() {
    if (cellObject)
        showChild->SetActive(!PlayerModule->IsBuildingComplete(cellObject->GetUId()) && !BuildingNow::IsFoundationMode());
}

void BuildingConstructionSite::UpdateSize() {
    const float scale = cellObject ? cellObject->entity->WorldScale().x : 1;
    // Dividing by the world scale gives the cell in the site's local units, in which the fence and
    // the effects are placed.
    const Vector3 cell = SceneBuildModule->cellSize / entity->WorldScale().x;
    const Vector2 whole = Vector2(cell) * size;
    areaTips->Init(size.x, size.y, cell);
    if (lineRenderer) lineRenderer->Enabled(false);
    SetWork(whole - Vector2(3, 1));
    SetFog(size, 5, (whole - 0.5f) * scale);
    boxShow->localPosition = {0, -whole.y / 2, 0};
    // Equals the lower edge raised by size.y / 2: with cell.y 5 and a depth of 2 the edge is at -5
    // and the effects start at -4.
    const float low = (1 - cell.y) * size.y / 2;
    // One confetti source for each cell begun: a width of 2.3 gives three.
    for (int k = 0; float(k) < size.x; ++k) AddFeast(confettiParticle, cell, {cell.x * (k + 0.5f) - whole.x / 2, low, 0});
    AddFeast(fireworkParticle, {whole.x * scale - 0.5f, 1, 0}, {0, low, 0});
    AddBeavers(whole.x, whole.y, ::BuildingType::SceneObject);
}

// ---- its floor

void BuildingConstructionPlane::OnEnable() {
    BaseObject::OnEnable();
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveConstructionSitesTips,
        {this, &BuildingConstructionPlane::OnRemoveConstructionSitesTips});
}
void BuildingConstructionPlane::OnDestroy() {
    BaseObject::OnDestroy();
    SceneBuildLinkModule->RemoveConstructionPlanesTips(this);
}
// Has to come before the other methods, which use cellObject without checking it.
void BuildingConstructionPlane::Init(Ref<CellObject> object) {
    cellObject = object;
    UpdateShow();
    UpdateSize();
}
bool BuildingConstructionPlane::IsComplete() const { return PlayerModule->IsBuildingTimeEnd(cellObject->GetUId()); }
void BuildingConstructionPlane::UpdateShow() {
    // Doesn't ask to be called again; the site's event hides the floor later.
    if (!IsComplete()) return SceneBuildLinkModule->AddConstructionPlanesTips(this);
    entity->SetActive(false);
    SceneBuildLinkModule->RemoveConstructionPlanesTips(this);
}
void BuildingConstructionPlane::SetSize(Point2D value) {
    size = Vector2(float(value.x), float(value.y)) / cellObject->entity->WorldScale().x;
    UpdateSize();
}
void BuildingConstructionPlane::UpdateSize() {
    size = cellObject->Size() / cellObject->entity->WorldScale().x;
    topPlane->size = downPlane->size = size * Vector2(SceneBuildModule->cellSize);
    entity->localPosition = {0, 0, 0};
}
void BuildingConstructionPlane::OnRemoveConstructionSitesTips(Ref<BuildingConstructionSite> site) {
    // Each enabled floor hears of each site, so the UIds are compared.
    if (site->cellObject->GetUId() == cellObject->GetUId()) entity->SetActive(false);
}
