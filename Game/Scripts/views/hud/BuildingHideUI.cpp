/*
 * Shows a piece of the town screen only while nothing else claims the view. OnEnable ties
 * UpdateIsActive to changes of building mode, pad mode, ground choice, cell view, story, outing
 * and selected unit. OnUpdateIsActive then walks a chain of conditions, and the first that holds
 * becomes the reason to hide. ScenePropCurrencyActive uses this as it is, while the other class
 * here simply switches its entity off on waking.
 */
#include "views/hud/BuildingHideUI.h"
#include "config/town/BuildingTypes.h"
#include "frame/TestDebugLog.h"
#include "outings/Outing.h"
#include "town/build/BuildEvents.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BuildingHideUI, BasePickHideUI);
DESCRIBE(ScenePropCurrencyActive, BuildingHideUI);
DESCRIBE(VersionDeploymentNotShow, BaseObject);

void BuildingHideUI::OnEnable() {
    BasePickHideUI::OnEnable();
    // OnDisable builds the same pair of object and method again, since that is how -= finds what
    // += added here. An event added with += needs its counterpart there, or each new OnEnable
    // would add one more call.
    const Action<> update{this, &BuildingHideUI::UpdateIsActive};
    LevelSceneView::Instance()->OnBuildingModeStateChanged += update;
    LevelSceneView::Instance()->OnChangePadMode += update;
    Listen(BuildingNow::Events(), InputControlEventName::ChangedUseingGroundId, update);
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, update);
    Listen(BuildingNow::Events(), InputControlEventName::JumpToCellObject, {this, &BuildingHideUI::OnJumpToCellObject});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnUIHide, update);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OutingChanged, update);
    Listen(UnitModule->UnitEvent, UnitEventName::OnSelectedUnitChanged, update);
}
void BuildingHideUI::OnDisable() {
    BasePickHideUI::OnDisable();
    const Action<> update{this, &BuildingHideUI::UpdateIsActive};
    LevelSceneView::Instance()->OnBuildingModeStateChanged -= update;
    LevelSceneView::Instance()->OnChangePadMode -= update;
}
void BuildingHideUI::OnJumpToCellObject(Ref<CellObject>) { UpdateIsActive(); }

bool BuildingHideUI::OnUpdateIsActive(bool isActive) {
    // These two cases answer before the chain, so they neither log nor touch lastOutcome.
    if (PlayModule->InStandbyMode || (SceneBuildModule->isFriendMode && !ShowInFriendMode())) return false;
    // The order decides which reason is told: with the pad open during building it is
    // IsOpenPadMode. The base class is not asked at all while the pad is open.
    const char* reason = LevelSceneView::Instance()->IsOpenPadMode()    ? " BuildingHideUI OnUpdateIsActive IsOpenPadMode"
                         : !BasePickHideUI::OnUpdateIsActive(isActive)  ? " BuildingHideUI OnUpdateIsActive onUpdateIsActive"
                         : LevelSceneView::Instance()->IsBuildingMode() ? "+ BuildingHideUI OnUpdateIsActive IsBuildingMode"
                         : BuildingNow::HasPickUpCellObject()           ? " BuildingHideUI OnUpdateIsActive HasPickUpCellObject"
                         : BuildingNow::HasUseingGroundObject()         ? " BuildingHideUI OnUpdateIsActive HasUseingGroundObject"
                         : BuildingNow::HasCellView()                   ? " BuildingHideUI OnUpdateIsActive HasCellView"
                         : UnitModule->GetSelectedSceneUnit()           ? " BuildingHideUI OnUpdateIsActive GetSelectedSceneUnit"
                         : PlayModule->IsPlayCGMode()                   ? " BuildingHideUI OnUpdateIsActive InStoryMode"
                         : Outing::IsAway()                             ? " BuildingHideUI OnUpdateIsActive InExpedition"
                                                                        : nullptr;
    const char* outcome = reason ? reason : " BuildingHideUI OnUpdateIsActive true";
    // This compares pointers, not text. Each branch has its own literal, so asking again with the
    // same result logs nothing, and the name is joined on only inside the lambda.
    if (std::exchange(lastOutcome, outcome) != outcome) TestDebugLog::UILog([&] { return Name() + outcome; });
    return !reason;
}

void VersionDeploymentNotShow::OnAwake() {
    BaseObject::OnAwake();
    if (PlayModule->IsVersionDeploymentPackage()) entity->SetActive(false);
}
