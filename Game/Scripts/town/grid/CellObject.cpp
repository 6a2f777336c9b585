/*
 * Carries the life and geometry of what stands on the grid: it enters the scene, listens for modes
 * and events, glides to its place and gives out its named anchors, figures and tap box. OnAwake
 * registers static objects and OnEnable connects the handlers, both only once Visitor::IsReady
 * holds; OnDestroy unregisters and breaks reference cycles. Positions pass through the GridSystem
 * layout of the object's building type. CheckGroup gathers the children under one entity on first
 * need, and mirroring and hiding act on that entity, so a tap box beside it is untouched.
 */
#include "town/grid/CellObject.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Renderer.h"
#include "navigation/Navigation.h"
#include "player/PlayerModule.h"
#include "scene/VokPostOutline.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObjectInput.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/Tweeners.h"
#include "units/PlayModule.h"
#include "util/ListEx.h"
#include "views/LevelSceneView.h"

DESCRIBE(DynamicCellObjectSaveData, Object, point, offset, buildingObjectId, buildingSkinId, flip);
DESCRIBE(StaticCellObjectSaveData, Object, point, isRecovery);
DESCRIBE(CellObjectMapData, Object, point, decorateData);
DESCRIBE(BaseCellObject, BaseObject, (dmapData));
DESCRIBE(CellObjectLinkAnchor, Object, anchorId, id, point);
DESCRIBE(CellObjectSkAnimData, Object, skAnimId, skAnimCtl);
DESCRIBE(LinkSpot, BaseObject);
DESCRIBE(CellObject, BaseCellObject, buildingObjectId, buildingType, isStaticCellObject, staticCellObjectId, (onlyPickUpShow),
    (maskGroups), (hideTargets), (linkAnchors), (npcAnchors), (skAnimDatas), (clickEffectGroup), (overrideGround));

// ---- everything on the grid

void BaseCellObject::UpdateToPosition() {
    if (auto layout = GridSystem::Layout(GetBuildingType())) layout->UpdateCellObjectPosition(this);
}
void BaseCellObject::UpdateToPoint() {
    if (auto layout = GridSystem::Layout(GetBuildingType())) layout->LookToCellObjectPosition(this);
}

// Hiding or mirroring the group must not reach these, or a building seen as a plan would lose its
// tip and its box for taps.
static bool StaysOutsideTheGroup(const Entity& child) {
    return child.GetComponent<CellObjectInput>() || child.GetComponent<FoundationEditTip>() ||
           child.GetComponent<IOutsideGroup>();
}

Ref<Entity> BaseCellObject::CheckGroup() {
    if (group) return group;
    // Taken before the group is made, since the new group is itself a child of the entity and
    // would be moved into itself.
    const auto inside = entity->Children().Where([](auto& child) { return !StaysOutsideTheGroup(*child); });
    group = New<Entity>("ChildGroup", entity);
    for (auto& child : inside) child->SetParent(group, false);
    for (auto& child : OnCheckGroup()) child->SetParent(group, false);
    return group;
}

void LinkSpot::OnReadyAwake() {
    auto owner = FindComponentAbove<CellObject>(true);
    if (!owner) return;
    auto& anchors = Name() == LinkAnchorId::UnlockNPC ? owner->npcAnchors : owner->linkAnchors;
    // The entity decides, not the name, so several spots may share an id while one spot is entered
    // once.
    if (anchors.Any([this](auto& anchor) { return anchor->point == entity; })) return;
    auto anchor = anchors.Add(New<CellObjectLinkAnchor>());
    anchor->id = Name();
    // A name that is no LinkAnchorEnum value gives None; the lookups below go by the id string.
    anchor->anchorId = ValueOf<LinkAnchorEnum>(Name(), LinkAnchorEnum::None);
    anchor->point = entity;
}

// ---- its life

Ref<BuildingObjectSceneInfoVO> CellObject::ConfigData() const {
    // Looked up anew on each call by buildingObjectId, which has to name a row, as callers such as
    // IsObstacle use the result unchecked.
    return BuildingObjectSceneInfoCfg::Instance()->GetData(buildingObjectId);
}
bool CellObject::IsObstacle() const { return ConfigData()->IsObstacle(); }

void CellObject::OnAwake() {
    BaseCellObject::OnAwake();
    if (!Visitor::IsReady()) return;
    if (onlyPickUpShow) onlyPickUpShow->SetActive(false);
    if (isStaticCellObject) SceneBuildModule->AddStaticCellObject(this);
    CheckLongTimeNoLogin();
}

void CellObject::OnEnable() {
    BaseCellObject::OnEnable();
    if (!Visitor::IsReady()) return;
    auto view = LevelSceneView::Instance();
    Listen(view->OnBuildingModeStateChanged, {this, &CellObject::UpdateIsShowGroupInFoundationMode});
    Listen(view->OnFoundationModeStateChanged, {this, &CellObject::UpdateIsShowGroupInFoundationMode});
    Listen(view->OnFoundationModeStateChanged, {this, &CellObject::ResetCellInputSizeInFoundationMode});
    Listen(BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, {this, &CellObject::OnPickUpBuildingChanged});
    Listen(BuildingNow::Events(), InputControlEventName::OnPickDownBuilding, {this, &CellObject::OnPickDownBuilding});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::RemoveObstacle, {this, &CellObject::OnRemoveObstacle});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, {this, &CellObject::OnPlayCGModeChanged});
    NameItself();
}

void CellObject::OnDestroy() {
    BaseCellObject::OnDestroy();
    if (Visitor::IsReady() && isStaticCellObject) SceneBuildModule->RemoveStaticCellObject(this);
    OnSkinChanged = {};
    obstacleConstructionSite = nullptr;    // each holds the other
    buildingConstructionSite = nullptr;
    buildingConstructionPlane = nullptr;
    if (hangingAnimals) hangingAnimals->Destroy();    // they stand beside it
    hangingAnimals = nullptr;
}

void CellObject::NameItself() {
    // A name that already holds the id stays, so the coordinates in it are those at naming and do
    // not follow a move. An empty id is contained in any text, hence the second test. An object
    // with id b7 at 3, 4 gets a name ending in (b7)_P(3_4).
    if (Contains(Name(), GetUId()) && !GetUId().empty()) return;
    entity->name = Format("CellObject_{0}({1})_P({2}_{3})", ConfigData()->BuildingName, GetUId(), X(), Y());
}

void CellObject::OnRemoveObstacle(string uid) {
    // The event reaches every listening object, so the id picks out the one meant; the weak
    // reference lets it be destroyed during the delay.
    if (uid == GetUId()) ::BehaviorActionModule::Instance()->WaitDelay(2, {Weak(this), &CellObject::HideItself});
}

void CellObject::OnPlayCGModeChanged() {
    // Any change of this mode brings back a tap box that was switched off.
    if (!isNavBuildingObsIsActive) SetNavBuildingObsIsActive(true);
}

// ---- what it is

bool CellObject::IsWaterBuilding() const { return StartsWith(dmapData->decorateData->overrideGround, GroundId::Water); }
bool CellObject::IsCanPickUp() const { return !ConfigData()->NotMoveByRuntime && BuildingNow::IsCanPickUp(); }
bool CellObject::HasWorking() const { return SceneBuildModule->HasWorking(GetUId(), buildingObjectId); }
bool CellObject::HasObstacleObject() const {
    auto layout = GridSystem::Layout(::BuildingType::ObstacleObject);
    return layout && layout->HasObstacle(*this);
}
Ref<CellObject> CellObject::ParentCellObject() const {
    const string parent = PlayerModule->GetLinkParentBuildingUId(GetUId());
    // No recorded parent gives null, so callers have to check.
    return parent.empty() ? nullptr : SceneBuildModule->GetCellObjectByUId(parent);
}
bool CellObject::NotSelectedFrame() const { return ConfigData()->NotSelectedFrame; }
bool CellObject::HasNavSurface() {
    // The answer is kept from the first call, a no included, so a surface added later goes
    // unnoticed.
    if (!hasNavSurface) hasNavSurface = bool(FindComponent<NavMeshSurface>(true));
    return *hasNavSurface;
}

// Sets the x scale to exactly 1 or -1, so any other width scale on the group is lost.
void CellObject::UpdateFlip() { CheckGroup()->localScale.x = isFlip ? -1.0f : 1.0f; }
List<Ref<Entity>> CellObject::OnCheckGroup() { return onlyPickUpShow ? List<Ref<Entity>>{onlyPickUpShow} : List<Ref<Entity>>(); }

void CellObject::SetNavBuildingObsIsActive(bool isActive) {
    isNavBuildingObsIsActive = isActive;
    if (auto input = CellObjectInput()) input->entity->SetActive(isActive);
}

void CellObject::OnPutDown(Vector3 target, PutDownPointType result) {
    // NoMoney removes the object at once. Out lets it glide to the zero vector for 0.2 s and
    // destroys it when the tween ends. Other results, Obstacles included, move it to the target's
    // x and y and keep its z.
    if (result == PutDownPointType::NoMoney) return entity->Destroy();
    const bool isGone = result == PutDownPointType::Out;
    auto tween =
        TweenPosition::Begin(entity, 0.2f, isGone ? Vector3(0) : Vector3(target.x, target.y, entity->localPosition.z), true);
    tween->tweenGroup = 1;
    tween->SetAutoKill(true);
    if (isGone) tween->SetOnFinished({nullptr, [object = Ref<Entity>(entity)] { object->Destroy(); }});
}

// ---- named places and figures

static Ref<Entity> PointOf(const List<Ref<CellObjectLinkAnchor>>& anchors, const string& id) {
    // The first match counts where ids repeat, as several WorkPoint spots may; GetWorkLinkAnchors
    // gathers those.
    auto anchor = anchors.Find([&](auto& known) { return known->id == id; });
    return anchor ? anchor->point : nullptr;
}
Ref<Entity> CellObject::GetLinkAnchor(const string& id) const { return PointOf(linkAnchors, id); }
Ref<Entity> CellObject::GetRandomLinkAnchor() const {
    auto anchor = ListEx::GetRandom(linkAnchors);
    return anchor ? anchor->point : nullptr;
}
List<string> CellObject::GetLinkAnchorIds() const {
    return linkAnchors.Select([](auto& anchor) { return anchor->id; });
}
List<Ref<Entity>> CellObject::GetWorkLinkAnchors() const {
    return linkAnchors.Where([](auto& anchor) { return anchor->id == "WorkPoint"; }).Select([](auto& anchor) {
        return anchor->point;
    });
}
Vector3 CellObject::GetNPCAnchor(const string& id) const {
    if (auto point = PointOf(npcAnchors, id)) return point->Position();
    // A missing anchor gives the zero vector, which a caller cannot tell from a point at the
    // origin; the log is the only sign.
    Log("{0}的NPCAnchor为空", GetUId());
    return Vector3(0);
}
Ref<CellObjectSkAnimData> CellObject::GetCellobjSkAnimData(const string& id) const {
    return skAnimDatas.Find([&](auto& data) { return data->skAnimId == id; });
}
Ref<SkeletonAnimation> CellObject::GetSkAnim(const string& id) const {
    auto data = GetCellobjSkAnimData(id);
    return data ? data->skAnimCtl : nullptr;
}
List<string> CellObject::GetSkAnimIds() const {
    return skAnimDatas.Select([](auto& data) { return data->skAnimId; });
}

// ---- the box for taps

Ref<CellObjectInput> CellObject::CellObjectInput() {
    // Keeps what it finds; a miss is logged and searched again on the next call. Unlike
    // GetCellObjectInput it does not create a box, so callers check for null.
    if (!cellObjectInput) cellObjectInput = FindComponent<::CellObjectInput>(true);
    if (!cellObjectInput) LogError("CellObjectInput is null => {0}", Name());
    return cellObjectInput;
}
Ref<IOptionalUnit> CellObject::GetCellObjectInput() {
    if (!cellObjectInput) cellObjectInput = FindComponent<::CellObjectInput>(true);
    if (!cellObjectInput) {
        // A box made here is tied to this object by hand, and CellObjectInput returns it from then
        // on.
        cellObjectInput = AddComponent<::CellObjectInput>();
        cellObjectInput->cellObject = this;
    }
    return cellObjectInput;
}
Vector3 CellObject::GetWorldPointAtColliderPoint(float x, float y, float z) {
    // The shares along the box become a point in the box's own space and then in the world.
    // Without a box the object's own position serves.
    auto input = CellObjectInput();
    return input ? input->entity->ToWorld(input->GetBoxColliderCoordinates(x, y, z)) : entity->Position();
}
