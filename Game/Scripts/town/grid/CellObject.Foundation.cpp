/*
 * Decides whether a building shows its full group of parts or is seen as a plan with an edit tip.
 * The mode events that CellObject::OnEnable subscribes to lead to
 * UpdateIsShowGroupInFoundationMode, which recomputes group, tip and outline; while the mode
 * lasts, picking up and putting down switch the group again. Objects that fail
 * IsCanTurnToFoundation are left out.
 */
#include "town/grid/CellObject.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "player/PlayerModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObjectInput.h"

bool CellObject::IsCanTurnToFoundation() const { return !isStaticCellObject && ConfigData()->BuildingTag != "YinCang"; }
bool CellObject::IsCanShowGroup() const { return !BuildingNow::IsFoundationMode() && PlayerModule->IsBuildingTimeEnd(GetUId()); }

void CellObject::AddFoudationEditTip() {
    if (foundationEditTip) return;
    auto tip = Load<Entity>("Prefabs/Scene/BuildingConstructionSite/FoundationEditTip");
    if (!tip) return;
    foundationEditTip = Instantiate(tip, entity)->GetComponent<FoundationEditTip>();
    foundationEditTip->UpdateTip(this);
}

void CellObject::UpdateIsShowGroupInFoundationMode() {
    if (!IsCanTurnToFoundation()) return;
    if (BuildingNow::IsFoundationMode()) AddFoudationEditTip();    // nobody sees it before
    SetIsShowGroup(IsCanShowGroup());
    if (foundationEditTip) foundationEditTip->UpdateIsShow();
    if (!_postOutline && !BuildingNow::GetPickUpCellObjects().Contains(this))
        return;    // never in a hand, as nearly all of a large town
    // Off now and set again at the end of the frame, when the set of held objects is asked anew.
    SetActiveOutline(false);
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame(
        {Weak(this), [this] { SetActiveOutline(BuildingNow::GetPickUpCellObjects().Contains(this)); }});
}

void CellObject::ResetCellInputSizeInFoundationMode() {
    if (!IsCanTurnToFoundation()) return;
    if (auto input = CellObjectInput()) input->ResetSizeInFoundationMode();
}

// In foundation mode a held building shows its full group and the others hide theirs.
void CellObject::OnPickUpBuildingChanged() {
    if (BuildingNow::IsFoundationMode() && IsCanTurnToFoundation())
        SetIsShowGroup(BuildingNow::GetPickUpCellObjects().Contains(this));
}

void CellObject::OnPickDownBuilding(Ref<CellObject> object) {
    if (object == this) UpdateIsShowGroupInFoundationMode();
}
