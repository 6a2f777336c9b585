/*
 * Shows or hides the sign on a ruin as the game around it changes. Nearly all events end in
 * CheckIsCanRemove, which asks whether the ruin can be cleared and hands over to UpdateIsShow for
 * the actual switching. The sign destroys its own entity when its ruin is removed or the site on
 * it is taken off the list.
 */
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/LoadingMapModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/EveningPartyModule.h"
#include "town/build/ObstacleConstructionSite.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

DESCRIBE(ObstacleTips, BaseObject, (unlockMaskEdit), (child), (cellObject), (isCanRemoveChild), spriteRenderers, lineRenderers,
    areaRenderers, lineOffsetSize);

// Hands out a reference, and OnRemoveObstacle writes through it.
string& ObstacleTips::RemoveId() {
    static PerGame<string> value;
    return value.Get();
}

void ObstacleTips::OnAwake() {
    BaseObject::OnAwake();
    if (unlockMaskEdit) unlockMaskEdit->SetActive(false);
    // A CellObject that was set beforehand wins; otherwise the nearest place to look is above in
    // the hierarchy.
    if (!cellObject) cellObject = FindComponentAbove<CellObject>(true);
}

void ObstacleTips::OnEnable() {
    BaseObject::OnEnable();
    // Until Visitor is ready nothing is listened to and no first check is planned.
    if (!Visitor::IsReady()) return;
    // Shared by the events that carry nothing the check needs. The first check waits for the next
    // frame and holds the sign weakly, so a sign gone by then isn't kept alive for it.
    const Action<> check{this, &ObstacleTips::CheckIsCanRemove};
    Listen(PlayerModule->PlayerEvent, PlayerEventName::RemoveObstacle, {this, &ObstacleTips::OnRemoveObstacle});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](string) { CheckIsCanRemove(); }});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, check);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnUIHide, check);
    Listen(ObjectStateModule->OnChangedUnlockHandle, {this, &ObstacleTips::OnUnlockChanged});
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddObstacleConstructionSitesTips,
        {this, &ObstacleTips::OnAddSite});
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveObstacleConstructionSitesTips,
        {this, &ObstacleTips::OnRemoveSite});
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState, check);
    Listen(LoadingMapModule->LoadingMapEventCenter, LoadingMapEvent::OnLoaderChanged, check);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &ObstacleTips::CheckIsCanRemove});
}

void ObstacleTips::CheckIsCanRemove() {
    if (!cellObject) return;
    auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(cellObject->GetUId());
    // Both must hold: SLGModule allows the removal, and the player's level reaches the row's
    // CleanNeedLevel; an equal level is enough.
    isCanRemove = SLGModule->IsCanRemove(cellObject) && PlayerModule->GetLevel() >= row->CleanNeedLevel;
    UpdateIsShow();
}

// Switches two layers. The child shows for any ruin that can be cleared outside story scenes;
// isCanRemoveChild asks for more, and is optional.
void ObstacleTips::UpdateIsShow() {
    const bool isShown = isCanRemove && !PlayModule->IsPlayCGMode();
    if (!child) return LogError("child==null,请检查是否有子物体");
    child->SetActive(isShown);
    if (isShown) SetSize({int(std::ceil(cellObject->Size().x)), int(std::ceil(cellObject->Size().y))});
    if (!isCanRemoveChild) return;
    const string uid = cellObject->GetUId();
    // Just the current ruin and the one after it count as next, so ruins further on show the child
    // without this mark.
    const bool isNext =
        uid == SceneBuildModule->GetCurrentCleanObstacleUId() || uid == SceneBuildModule->GetNextCleanObstacleUId();
    isCanRemoveChild->SetActive(isShown && isNext && !PlayerModule->IsCleanningObstacle(uid) &&
                                !EveningPartyModule->GetIsInRestState() && !PlayModule->InStandbyMode);
}

// Scales the parts by the size in cells, each with its own factor. For 2 by 3 cells the sprites
// become 1.25 by 1.875, the areas 10 by 15, and the lines, with an offset of 0.3, 10.54 by 15.66.
void ObstacleTips::SetSize(Point2D size) {
    const Vector2 whole(float(size.x), float(size.y));
    for (auto& renderer : spriteRenderers) renderer->size = whole * 0.625f;
    for (auto& renderer : lineRenderers) renderer->size = whole * 5.12f + lineOffsetSize;
    for (auto& area : areaRenderers) area->localScale = {whole.x * 5, whole.y * 5, area->localScale.z};
}

void ObstacleTips::OnRemoveObstacle(string uid) {
    // Recorded before anything else, so the id is there already when this sign goes or checks
    // itself.
    RemoveId() = uid;
    if (uid == cellObject->GetUId()) entity->Destroy();
    else CheckIsCanRemove();
}
void ObstacleTips::OnUnlockChanged(string id, bool) {
    if (id == UnlockId::CleanObstacle) CheckIsCanRemove();
}
void ObstacleTips::OnAddSite(Ref<ObstacleConstructionSite> site) {
    // Work elsewhere can change which ruin comes next, so the other signs check again; the sign of
    // this ruin just drops its mark.
    if (site->cellObject != cellObject) return CheckIsCanRemove();
    if (isCanRemoveChild) isCanRemoveChild->SetActive(false);
}
void ObstacleTips::OnRemoveSite(Ref<ObstacleConstructionSite> site) {
    if (site->cellObject == cellObject) entity->Destroy();
    else CheckIsCanRemove();
}
