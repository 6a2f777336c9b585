/*
 * Carries a step from the event that completes it to all that follows. The base module handles the
 * event; each completed task then gets a tip, a date and a successor, and its id goes to the
 * player's online data. One list keeps a step from being announced twice in a run, another from
 * being uploaded twice, and a third holds tips back during a long loading. OnInit catches up on
 * dates and uploads that are still due, and OnPlayerLeft empties the lists for whoever comes next.
 */
#include "tasks/AchievementTaskModule.h"
#include "config/tasks/AchievementCfg.h"
#include "frame/TestDebugLog.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "progress/ObjectStateModule.h"
#include "tasks/AchievementDiskData.h"
#include "tasks/AchievementModule.h"
#include "ui/UIExtensionModule.h"
#include "ui/messages/AchievementMessage.h"

SUPPLY(AchievementTaskModule);

Ref<BaseTaskDiskData> AchievementTaskModule::C_TaskDiskData() const { return AchievementDiskData(); }
Ref<ITaskEventCfg> AchievementTaskModule::C_TaskEventCfg() const { return AchievementTaskEventCfg::Instance(); }

void AchievementTaskModule::Created() {
    BaseTaskEventModule::Created();
    UIExtensionModule->UIEvent->AddListener(
        UIEventName::OnLoadingStateChanged, {Weak(this), &AchievementTaskModule::OnLoadingStateChanged});
}
void AchievementTaskModule::OnPlayerLeft() {
    BaseTaskEventModule::OnPlayerLeft();
    showedAchievements.Clear();
    toldAchievements.Clear();
    achievementTipDatasInLoading.Clear();
}

void AchievementTaskModule::OnInit() {
    BaseTaskEventModule::OnInit();
    StartAchievementTasks();
    Log("StartAchievementTasks");
    // Read after the tasks have been started, so that what is completed by starting them is in the
    // list too. These tasks get a date and an upload here, but no tip.
    const auto completed = AchievementModule->GetAllCompletedAchievements();
    for (auto& id : completed)
        if (!AchievementDiskData()->IsAchievementCompleted(id))
            AchievementModule->RecordAchievementTime(id);    // got ready while the game was closed
    CheckTold(completed);                                    // what an earlier run could not tell
}
void AchievementTaskModule::StartAchievementTasks() {
    showedAchievements.Clear();
    StartNewTaskEvents();
}

// ---- a step is done

void AchievementTaskModule::TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values) {
    // Must come first: the completed tasks asked for below are the outcome of this call.
    BaseTaskEventModule::TriggerTaskEvent(taskEventType, values);
    TestDebugLog::Log(DebugLogType::TaskLog, [&] { return Format("触发成就任务: {0}", taskEventType); });
    // Held in a list of its own, because Announce starts further tasks while the loop is running.
    const List<string> completed = GetTriggerCompleteTaskEvents();
    for (auto& id : completed) Announce(id);
    CheckTold(completed);
}
void AchievementTaskModule::CheckTold(const List<string>& completed) {
    // AddOnce filters and marks in one go. An id is marked before its upload has ended, so another
    // event in the meantime does not send it again.
    if (const auto news = completed.Where([this](auto& id) { return toldAchievements.AddOnce(id); }); !news.IsEmpty())
        TellOthers(news);
}
void AchievementTaskModule::Announce(const string& taskEventId) {
    // What has its date was announced in an earlier run, and only waits for the player to take its reward
    if (AchievementDiskData()->IsAchievementCompleted(taskEventId) || !showedAchievements.AddOnce(taskEventId)) return;
    const string achievementId = C_TaskEventCfg()->GetDataT(taskEventId)->TaskEventListId;
    // While achievements are locked only the tip is dropped; the date is still recorded and the
    // next step still begins.
    if (ObjectStateModule->IsUnlock("Achievement")) {
        // The tip may run long after this call has returned, so it holds its own copies of both
        // ids. The message receives end, through which the list of actions learns that the tip is
        // over.
        const Tip tip = {this, [achievementId, taskEventId](CheckActionEnd end) {
            auto data = New<AchievementTipData>();
            data->achievementId = achievementId;
            data->showingTaskId = taskEventId;
            data->onShowEnd = end;
            AchievementMessage::Show(data);
        }};
        if (UIExtensionModule->HasLongLoading()) achievementTipDatasInLoading.Add(tip);
        else CheckActionList::AddAction(CheckActionKey::AchievementTip, tip);
    }
    TestDebugLog::Log(DebugLogType::TaskLog, [&] { return "完成成就： " + taskEventId; });
    // Not awaited, so the date may arrive later; until then showedAchievements alone keeps the
    // step from being announced again.
    AchievementModule->RecordAchievementTime(taskEventId);
    const auto waiting = achievementId.empty() ? List<string>() : GetBeginTaskEventList(achievementId);
    // Only the first of the waiting steps begins: after ATFarm1 that is ATFarm2. A task without an
    // achievement has no successor.
    if (!waiting.IsEmpty()) StartTaskEvent(waiting[0], true, false);
}
void AchievementTaskModule::OnLoadingStateChanged() {
    // The event tells of any change, so the tips stay where they are until no long loading is
    // left.
    if (UIExtensionModule->HasLongLoading()) return;
    // The member is emptied before the loop, so a tip that is added meanwhile lands in the fresh
    // list and none is passed on twice.
    for (auto& tip : std::exchange(achievementTipDatasInLoading, {}))
        CheckActionList::AddAction(CheckActionKey::AchievementTip, tip);
}

/// Other players read there what this one has achieved.
Task<> AchievementTaskModule::TellOthers(List<string> completed) {
    try {
        auto user = co_await NetModule->GetPlayerLC();
        if (!user) co_return;
        co_await user->Change<List<string>>(UserDataKey::CompletedAchievementTasks, {nullptr, [completed](List<string>& known) {
            // Stays false if the online list already holds each id, which tells Change that
            // nothing is different.
            bool hasGrown = false;
            for (auto& id : completed)
                if (known.AddOnce(id)) hasGrown = true;
            return hasGrown;
        }});
    } catch (const std::exception& error) {
        LogError("上传成就失败：{0}", error.what());
        toldAchievements.RemoveWhere([&](auto& id) { return completed.Contains(id); });    // the next report tries again
    }
}

// ---- questions

List<string> AchievementTaskModule::GetTaskIdsByAchievementId(const string& achievementId) const {
    return AchievementTaskEventCfg::Instance()->GetTaskIdsByAchievementId(achievementId);
}
List<string> AchievementTaskModule::GetTasksByTagIdAndState(const string& achievementId, TaskEventState state) {
    return GetTaskIdsByAchievementId(achievementId).Where([&](auto& id) { return GetTaskEventState(id) == state; });
}
string AchievementTaskModule::GetRunningTaskEventByTagId(const string& achievementId) {
    const auto running = GetTasksByTagIdAndState(achievementId, TaskEventState::Running);
    // If several are running, the first in the table's order counts.
    return running.IsEmpty() ? string() : running[0];
}
string AchievementTaskModule::GetAchievementTaskProgressDesc(const Ref<BaseTaskEventVO>& task) const {
    const auto wanted = task->TaskEventValue;
    // A rank is shown by the name of the goal alone, the others as a count such as "12/20".
    if (wanted->TaskEventType == TaskEventType::RankType)
        return Format(Localized("到达{0}段位"), wanted->GetCheckValueMaxString());
    return wanted->GetCheckValueString() + "/" + wanted->GetCheckValueMaxString();
}
List<string> AchievementTaskModule::GetTaskEventIdsByTagGroupId(const string& groupId) const {
    return AchievementTagCfg::Instance()->GetTaskEventIdsByTagGroupId(groupId);
}
List<string> AchievementTaskModule::GetCompletedTaskEventIdsByTagGroupId(const string& groupId) {
    return GetTaskEventIdsByTagGroupId(groupId).Where([this](auto& id) { return IsTaskCompleted(id); });
}
float AchievementTaskModule::GetAchievementProgressByTagGroupId(const string& groupId) {
    const int all = GetTaskEventCountByTagGroupId(groupId);
    // With 3 of 12 tasks completed this gives 0.25. A group without tasks gives 0 and is never
    // divided by.
    return all == 0 ? 0 : float(GetCompletedTaskEventIdsByTagGroupId(groupId).Count()) / float(all);
}
