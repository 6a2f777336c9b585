/*
 * Runs the panel of the selected site, with the time left and a button that ends the work. Changes
 * of selection, hand, mode and progress lead to UpdateIsActive, and OnUpdateIsActive holds the
 * conditions for being open. Once shown, the subclass reads its times from PlayerModule and passes
 * them to ShowTime. A press of the button comes back through jumpEvent to the subclass's
 * OnClickJump.
 */
#include "town/build/ui/ConstructionSitesTipsUI.h"
#include "config/town/BuildingObjectCfg.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/JumpTimeCountdownUI.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/build/ui/ProgressBarUI.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationLabel.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BaseConstructionTipsUI, BaseActiveEffectUI, timeCountdownUI, (progressBarUI));
DESCRIBE(BuildingConstructionSitesTipsUI, BaseConstructionTipsUI, buildingNameLabel);
DESCRIBE(CleanObstacleConstructionSitesTipsUI, BaseConstructionTipsUI);

// ---- what both do

void BaseConstructionTipsUI::OnAwake() {
    BaseActiveEffectUI::OnAwake();
    // Both hooks name the base, but the methods are virtual, so the calls land in the subclass.
    timeCountdownUI->jumpEvent.Set({this, &BaseConstructionTipsUI::OnClickJump});
    // This panel already holds the countdown by Ref; the way back is weak, so that the two do not
    // keep each other alive.
    timeCountdownUI->owner = {Weak(this), &BaseConstructionTipsUI::UpdateShowInfo};
}
void BaseConstructionTipsUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    const Action<> check{this, &BaseConstructionTipsUI::UpdateIsActive};
    // These events carry a string, which is dropped because the check reads the present selection
    // anyway.
    const Action<string> checkOne{this, [this](string) { UpdateIsActive(); }};
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &BaseConstructionTipsUI::OnCellViewChanged});
    Listen(BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, check);
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, checkOne);
    Listen(PlayerModule->PlayerEvent, PlayerEventName::JumpBuildRemainTime, checkOne);
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &BaseConstructionTipsUI::OnBuildingModeStateChanged});
}
// Going straight from one site to another can leave the panel open, so the name and times are read
// again here instead of waiting for OnShow.
void BaseConstructionTipsUI::OnCellViewChanged() {
    UpdateIsActive();
    if (IsOpen()) UpdateShowInfo();    // another site
}
void BaseConstructionTipsUI::OnBuildingModeStateChanged() { UpdateIsActive(); }

bool BaseConstructionTipsUI::OnUpdateIsActive(bool isActive) {
    // The null test has to come first, as the later ones use the object. ViewType() decides which
    // of the two panels answers for it, and a site whose time has ended shows neither.
    // UpdateShowInfo asks GetSelectingCellObject instead, so it tests for null itself.
    const auto object = BuildingNow::GetSelectingCellObject_UI();
    return object && BuildingNow::GetCellViewSystem()->GetCellViewType(object) == ViewType() && !IsTimeEnd(object->GetUId()) &&
           !PlayModule->IsPlayCGMode() && !BuildingNow::HasPickUpCellObject() && !BuildingNow::IsBuildingMode() &&
           BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void BaseConstructionTipsUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    UpdateShowInfo();
}
// Takes the remaining time before the full one, while ProgressBarData::Of wants them the other way
// round: with 25 left of 100, the bar gets 100, then 25. Both must be in the same unit.
void BaseConstructionTipsUI::ShowTime(const CellObject& object, JumpStepType step, float remaining, float full) {
    timeCountdownUI->SetTimeRemainderTime(remaining);
    timeCountdownUI->SetJumpTips(step, object.buildingObjectId, full);
    if (progressBarUI) progressBarUI->SetData(ProgressBarData::Of("", full, remaining));
}

// ---- a house

BuildingViewType BuildingConstructionSitesTipsUI::ViewType() const { return BuildingViewType::ConstructionSite; }
bool BuildingConstructionSitesTipsUI::IsTimeEnd(const string& uid) const { return PlayerModule->IsBuildingTimeEnd(uid); }

void BuildingConstructionSitesTipsUI::OnEnable() {
    BaseConstructionTipsUI::OnEnable();
    const Action<Ref<BuildingConstructionSite>> check{this, &BuildingConstructionSitesTipsUI::OnSite};
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddConstructionSitesTips, check);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveConstructionSitesTips, check);
}
void BuildingConstructionSitesTipsUI::UpdateShowInfo() {
    const auto object = BuildingNow::GetSelectingCellObject();
    // Comes before the return, so that without a selection the name of the last house does not
    // stay on the label.
    buildingNameLabel->ChangeText(object ? object->ConfigData()->BuildingName : string());
    if (!object) return;
    const string uid = object->GetUId();
    const double remaining = PlayerModule->GetBuildingTimeRemain(uid);
    ShowTime(*object, JumpStepType::Build, float(remaining), float(PlayerModule->GetBuildingTimeMaxWithBuff(uid)));
}
void BuildingConstructionSitesTipsUI::OnClickJump() {
    const auto object = BuildingNow::GetSelectingCellObject();
    if (!object) return LogError("selectingCellObject==null");
    const string uid = object->GetUId();
    const auto row = PlayerModule->GetBuildingObjectSceneInfoVOByUId(uid);
    // The tapped house is always ended; linked ones join only if they began together with it. If A
    // is linked to B and C, but only B began with A, then A and B are ended and C keeps its time.
    // Without a row or a link, A is the only one.
    List<string> ready{uid};
    if (row && !row->LinkBuildingId.empty())
        for (auto& linked : PlayerModule->GetBuildingObjectUIdList(row->LinkBuildingId))
            if (PlayerModule->BeganTogether(uid, linked)) ready.Add(linked);
    // Runs after the list is complete, so that ending one house cannot change the answers of
    // BeganTogether for the rest.
    for (auto& one : ready) PlayerModule->JumpBuildRemainTime(one);
}

// ---- a ruin

BuildingViewType CleanObstacleConstructionSitesTipsUI::ViewType() const { return BuildingViewType::CleanObstacle; }
bool CleanObstacleConstructionSitesTipsUI::IsTimeEnd(const string& uid) const {
    return PlayerModule->IsCleanObstacleTimeEnd(uid);
}

void CleanObstacleConstructionSitesTipsUI::OnEnable() {
    BaseConstructionTipsUI::OnEnable();
    const Action<Ref<ObstacleConstructionSite>> check{this, &CleanObstacleConstructionSitesTipsUI::OnSite};
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::AddObstacleConstructionSitesTips, check);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::RemoveObstacleConstructionSitesTips, check);
}
// There is no name to clear here, so without a selection the panel is left as it is. The times are
// shown with the step Expand, where a house uses Build.
void CleanObstacleConstructionSitesTipsUI::UpdateShowInfo() {
    const auto object = BuildingNow::GetSelectingCellObject();
    if (!object) return;
    const string uid = object->GetUId();
    ShowTime(*object, JumpStepType::Expand, PlayerModule->GetCleanObstacleTimeRemain(uid),
        float(PlayerModule->GetCleanObstacleTimeMaxWithBuff(uid)));
}
void CleanObstacleConstructionSitesTipsUI::OnClickJump() {
    // Ends this one ruin and looks for no linked ones; without a selection the click does nothing.
    if (auto object = BuildingNow::GetSelectingCellObject()) PlayerModule->JumpCleanObstacleRemainTime(object->GetUId());
}
