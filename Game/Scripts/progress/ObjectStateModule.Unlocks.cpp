/*
 * Decides whether a feature may be used, and whether it is being used for the first time. First
 * times are kept as marks, and CheckFirstUnlockWithUnlockAction can let them come again with each
 * new period. ShowUnlockTips asks about a building if one is given, otherwise about the feature's
 * own unlock state, and on a refusal looks for the most telling reason: a task, its level, or the
 * level of the feature.
 */
#include "config/progress/ObjectUnlockCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"

bool ObjectStateModule::GetIsFirstUnlock(const string& markValue, bool usePrefix) const {
    // With the prefix, "X" is looked up as "IsFirstUnlock_X", and HasMark puts "Mark_" before
    // that.
    return !HasMark(usePrefix ? UnlockId::IsFirstUnlock + markValue : markValue);
}
void ObjectStateModule::SetFirstLock(const string& markValue, bool setLock) {
    const string mark = UnlockId::IsFirstUnlock + markValue;
    if (!setLock) UnMark(mark);
    else if (!HasMark(mark)) Mark(mark);
}
void ObjectStateModule::SetOnFirstUnlock(const string& markValue, bool usePrefix, const Action<>& onFirstUnlock) {
    if (!GetIsFirstUnlock(markValue, usePrefix)) return;
    // Runs before the mark is set: if it throws, the first time is not used up and comes again.
    onFirstUnlock();
    SetFirstLock(markValue, true);
}
bool ObjectStateModule::CheckFirstUnlockWithUnlockAction(const string& markValue, const Action<>& onFirstUnlock,
    bool lockImmediately, const string& periodicID, const string& periodicItemId, bool usePrefix) {
    // One reason is enough: it was never done, or the period is ready for another turn.
    if (!GetIsFirstUnlock(markValue, usePrefix) && !PeriodicRefreshModule->CheckReadyToRefresh(periodicID, periodicItemId))
        return false;
    // Marked before the action runs, so a check made from within it already finds the first time
    // gone. A caller who passes false has to set the marks himself when the time comes.
    if (lockImmediately) {
        SetFirstLock(markValue, true);
        if (!periodicID.empty()) PeriodicRefreshModule->MarkRefreshedItemID(periodicID, periodicItemId);
    }
    onFirstUnlock();
    return true;
}

static int UnlockLevelOf(const string& unlockId) {
    auto table = ObjectUnlockCfg::Instance();
    // A feature without a row counts as level 0, which sets no demand.
    return table->HasData(unlockId) ? table->GetData(unlockId)->UnlockLevel : 0;
}

static bool CheckBuilding(const string& buildingId, const string& unlockId) {
    auto& player = ModuleControl::PlayerModule;
    const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
    // A building the player has, or one with no unlock rows, is not held back.
    if (player->HasBuildingById(buildingId) || rows.IsEmpty()) return true;
    // The first row decides. If its level is below 1, the feature's level steps in: 0 with a
    // feature at 5 gives 5, while a row with 3 stays at 3.
    const int level = rows[0]->UnlockLevel < 1 && !unlockId.empty() ? UnlockLevelOf(unlockId) : rows[0]->UnlockLevel;
    const string name = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName;
    if (player->GetLevel() < level)
        return TopMiddleMessage::Refuse(Format(Localized("该功能需小岛升至{0}级，且建造{1}后解锁"), level, name));
    return player->IsBuildingCompleteById(buildingId) || TopMiddleMessage::Refuse(Format(Localized("建造{0}后解锁"), name));
}

bool ObjectStateModule::ShowUnlockTips(const string& unlockId, const string& buildingId, const string& customPrefix) {
    if (unlockId.empty() && buildingId.empty()) return TopMiddleMessage::Refuse("该功能未解锁……");
    // With a building given, its own conditions decide and IsUnlock is not asked; unlockId then
    // serves only to find a level.
    if (!buildingId.empty()) return CheckBuilding(buildingId, unlockId);
    if (IsUnlock(unlockId)) return true;

    const auto row = ObjectUnlockCfg::Instance()->GetData(unlockId);
    const string prefix = customPrefix.empty() ? row->GetDescription() : Localized(customPrefix);
    int level = 0;
    // The task linked to the button comes before the one in the unlock row. The first that exists
    // in the task table decides, and the break keeps the other from being looked at.
    for (auto& taskId : {TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(unlockId), row->UnlockTaskId}) {
        if (taskId.empty() || !TaskEventCfg::Instance()->HasData(taskId)) continue;
        const auto task = TaskEventCfg::Instance()->GetData(taskId);
        // The level is tested before completion, so the player hears first what keeps him from the
        // task itself.
        if (PlayerModule->GetLevel() < task->Level)
            return TopMiddleMessage::Refuse(Format(Localized("{0}需小岛升至{1}级后解锁"), prefix, task->Level));
        if (!TaskModule->IsTaskCompleted(taskId))
            return TopMiddleMessage::Refuse(Format(Localized("完成任务【{0}】后解锁"), task->Sketch));
        level = task->Level;
        break;
    }
    // Reached when no task was found or the task is done, yet the feature is still locked. A task
    // level of 0 says nothing, so with an UnlockLevel of 8 the message names 8; if both are 0 it
    // names no level.
    if (level == 0) level = row->UnlockLevel;
    return TopMiddleMessage::Refuse(
        level == 0 ? Format(Localized("{0}未解锁"), prefix) : Format(Localized("{0}将在{1}级解锁"), prefix, level));
}
