/*
 * Lets the player repaint the ground with a chosen ground id, then keep or undo the whole session.
 * Fills go to the ground map, which also holds the backups: cancelling restores them, confirming
 * lets them go and saves if anything changed. Both ways out pass through the same exit, which
 * drops the backups and empties the chosen id.
 */
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"

// Painting the ground. All of it can be taken back until the player agrees

void InputControlModule::SetUseingGroundId(const string& id) {
    useingGroundId = id;
    InputControlEvent->PostEvent(InputControlEventName::ChangedUseingGroundId);
}

// The default ground matches a record without blend entries. Another id is compared with the last
// entry only, so a record with grass and then sand counts as sand.
bool InputControlModule::IsTargetGround(const string& targetGroundId, const Ref<GroundObjectSaveData>& record) {
    if (!record) return false;
    if (targetGroundId == GroundId::Default) return record->blendDatas.IsEmpty();
    return !record->blendDatas.IsEmpty() && record->blendDatas.Last()->groundId == targetGroundId;
}

void InputControlModule::CheckFillGroundObject(Point2D cell, const string& groundId) {
    const auto ground = SceneBuildModule->GroundMap();
    if (!ground) return;
    if (groundFillMode == GroundFillMode::Paint) return ground->CheckFillGroundObject(cell, groundId);
    List<Point2D> area;
    ground->RecursionCollect("", cell, area);
    ground->CheckFillGroundObjectBatch(area, groundId);
}

void InputControlModule::CancelUseingGround() {
    if (!HasUseingGroundObject()) return;
    // Restoring has to come before the exit, which clears the backups.
    if (const auto ground = SceneBuildModule->GroundMap()) ground->RestoreAllGroundDataBackups();
    ExitGroundEditingMode();
    Log("InputControlModule: 地块编辑已取消，数据和贴图已还原");
}

void InputControlModule::ConfirmUseingGround() {
    if (!HasUseingGroundObject()) return;    // the second of two taps
    const auto ground = SceneBuildModule->GroundMap();
    // Taken before the exit clears the backups, so that it still describes this session.
    const bool hasChanged = ground && ground->GroundChangeCount() > 0;
    ExitGroundEditingMode();
    Log("InputControlModule: 地块编辑已确认");
    if (!hasChanged) return;
    SceneBuildModule->CheckSave();
    SceneBuildModule->SaveSceneBuildData();
    TaskModule->TriggerTaskEvent(TaskEventType::FillGround, {});
    SaveWhatStands();
}

void InputControlModule::ExitGroundEditingMode() {
    if (const auto ground = SceneBuildModule->GroundMap()) ground->ClearGroundDataBackups();
    SetUseingGroundId("");
}
