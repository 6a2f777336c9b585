/*
 * Keeps a dial over each site where building or clearing still takes time. The base class asks a
 * subclass for the running times through Times(), gives them to the container, then moves each
 * dial to the screen position of PlaceOf(). One subclass does this for houses, the other for
 * ruins. Their events all end in a new reading of the whole list, so no dial is added or dropped
 * by hand.
 */
#include "town/build/ui/ConstructionSitesProgressBarUI.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(BaseSitesProgressBarUI, BaseBubbleUI, bar, bars);
DESCRIBE(ConstructionSitesProgressBarUI, BaseSitesProgressBarUI);
DESCRIBE(CleanObstacleConstructionSitesProgressBarUI, BaseSitesProgressBarUI);

// ---- what both do

void BaseSitesProgressBarUI::OnAwake() {
    BaseBubbleUI::OnAwake();
    // Pattern and parent are set on waking, before the first SetDatas has dials to make.
    progressBarContainer.Template(bar);
    progressBarContainer.Parent(bars);
}
void BaseSitesProgressBarUI::OnEnable() {
    BaseBubbleUI::OnEnable();
    // The string that comes with the event is not needed: Times() leaves out what has ended, so a
    // fresh list is enough.
    Listen(PlayerModule->PlayerEvent, PlayerEventName::JumpBuildRemainTime, {this, [this](string) { UpdateShowInfoOrActive(); }});
}
void BaseSitesProgressBarUI::UpdateShowInfo() {
    progressBarContainer.SetDatas(Times());
    // Must follow SetDatas, since it walks the dials that the new list has left in the container.
    UpdateIsFollow();
}
void BaseSitesProgressBarUI::UpdateIsFollow() {
    for (auto& dial : progressBarContainer.Objects()) {
        // The object is looked up by uid each time; if it is gone, the dial stays where it was
        // until the next list.
        const auto object = SceneBuildModule->GetCellObjectByUId(dial->buildingUId);
        // Vector2 drops the depth of the screen point and z becomes 0, so distance from the camera
        // does not move the dial out of its plane.
        if (object) dial->entity->Position(Vector3(Vector2(CameraModule->WorldToScreenPoint(PlaceOf(*object))), 0));
    }
}

// ---- houses

void ConstructionSitesProgressBarUI::OnEnable() {
    BaseSitesProgressBarUI::OnEnable();
    const Action<Ref<BuildingConstructionSite>> site{this, &ConstructionSitesProgressBarUI::OnSite};
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddConstructionSitesTips, site);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveConstructionSitesTips, site);
    Listen(SceneBuildModule->SceneBuildEvent, SceneBuildEventName::UpdateGroundCellObject,
        {this, &ConstructionSitesProgressBarUI::OnUpdateGroundCellObject});
}
void ConstructionSitesProgressBarUI::OnUpdateGroundCellObject() {
    // The check comes first, so the times are worked out here only for a view that is open after
    // it.
    UpdateIsActive();
    if (IsOpen()) UpdateShowInfo();
}
List<Ref<ProgressBarData>> ConstructionSitesProgressBarUI::Times() {
    // The cache is rebuilt before it is read, or sites begun or ended since the last time would be
    // missed.
    SceneBuildModule->RebuildConstructingBuildingsCache();
    const auto views = BuildingNow::GetCellViewSystem();
    List<Ref<ProgressBarData>> times;
    for (auto& object : SceneBuildModule->GetConstructingBuildings()) {
        if (!object) {
            LogError("cellObject is null, 建造进度条");
            continue;
        }
        const string uid = object->GetUId();
        // Without a view system nothing passes and the list is empty; the null test has to stand
        // before the call through views.
        if (!views || views->GetCellViewType(object) != BuildingViewType::ConstructionSite ||
            PlayerModule->IsBuildingTimeEnd(uid))
            continue;
        // The full time goes before the remaining one: with 60 in all and 15 left, the call is
        // Of(uid, 60, 15).
        times.Add(
            ProgressBarData::Of(uid, PlayerModule->GetBuildingTimeMaxWithBuff(uid), PlayerModule->GetBuildingTimeRemain(uid)));
    }
    return times;
}
Vector3 ConstructionSitesProgressBarUI::PlaceOf(CellObject& object) const {
    return object.GetWorldPointAtColliderPoint(0.5f, 1, 0.5f);
}

// ---- ruins

void CleanObstacleConstructionSitesProgressBarUI::OnEnable() {
    BaseSitesProgressBarUI::OnEnable();
    const Action<Ref<ObstacleConstructionSite>> site{this, &CleanObstacleConstructionSitesProgressBarUI::OnSite};
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddObstacleConstructionSitesTips, site);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveObstacleConstructionSitesTips, site);
}
List<Ref<ProgressBarData>> CleanObstacleConstructionSitesProgressBarUI::Times() {
    List<Ref<ProgressBarData>> times;
    for (auto& ruin : SceneBuildModule->GetRemovingObstacles()) {
        if (!ruin || !ruin->IsActiveAndEnabled() || !SLGModule->IsCanRemove(ruin)) continue;
        const string uid = ruin->GetUId();
        // A start time below 0 keeps the ruin out even if it counts as being cleaned: -1 is
        // skipped, 0 passes.
        if (!PlayerModule->IsCleanningObstacle(uid) || PlayerModule->IsCleanObstacleTimeEnd(uid) ||
            PlayerModule->GetStartCleanObstacleTime(uid) < 0)
            continue;
        times.Add(ProgressBarData::Of(
            uid, PlayerModule->GetCleanObstacleTimeMaxWithBuff(uid), PlayerModule->GetCleanObstacleTimeRemain(uid)));
    }
    return times;
}
// A ruin's dial stands at the entity's own position, not at a point of its collider as for houses.
Vector3 CleanObstacleConstructionSitesProgressBarUI::PlaceOf(CellObject& object) const { return object.entity->Position(); }
