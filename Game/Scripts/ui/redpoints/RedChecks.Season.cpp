/*
 * Sets the red points of achievements, the battle pass with its rewards and tasks, the daily login
 * and the seven-day gifts. Achievement and pass tasks are refreshed one at a time by the id their
 * event brings; the others ask for a new check through CheckSoon and go over their whole table.
 * Every point also needs its feature to be unlocked, so a finished task or an open reward stays
 * dark until then.
 */
#include "config/tasks/AchievementCfg.h"
#include "config/tasks/ActivityCfg.h"
#include "config/tasks/BattlePassCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "progress/ObjectStateModule.h"
#include "tasks/ActivityModule.h"
#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassTaskModule.h"
#include "tasks/DailyLoginActivityModule.h"
#include "tasks/LinkedTaskModules.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits in the album, the season's pass and the events
namespace {
// One method serves both the full pass and the events, so a task gets the same path and the same
// condition either way.
struct RedPoint_Achievement : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::CollectTaskEventReward})
            Listen(AchievementTaskModule->TaskEvent, name, {this, &RedPoint_Achievement::CheckRedPointTips});
    }
    void OnInitRedPoint() override {
        for (auto& row : AchievementTaskEventCfg::Instance()->ConfigList()) CheckRedPointTips(row->TaskEventId);
    }
private:
    void CheckRedPointTips(string taskId) {
        const string id = AchievementTaskEventCfg::Instance()->GetData(taskId)->TaskEventListId;
        // The tag in the path comes from the achievement's row, so a task whose list has no such
        // row gets no point at all.
        if (!AchievementCfg::Instance()->HasData(id)) return;
        const string tag = AchievementCfg::Instance()->GetData(id)->AchievementTag;
        // For group G, tag T, list A and task K the path is the prefix followed by G/T/A/K. The
        // format puts no slash after the prefix, unlike the one for the seven gifts below.
        SetRedPointActive(Format("{0}{1}/{2}/{3}/{4}", RedPath::Achievement,
                              AchievementTagCfg::Instance()->GetTagGroupIdByTagId(tag), tag, id, taskId),
            ObjectStateModule->IsUnlock(UnlockId::Achievement) &&
                AchievementTaskModule->GetTaskEventState(taskId) == TaskEventState::Complete);
    }
};

struct RedPoint_BattlePassRewardItem : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {BattlePassEventName::OnCollectReward, BattlePassEventName::OnLevelUp, BattlePassEventName::OnBuyPass})
            Listen(BattlePassModule->BattlePassEventCenter, name, {this, [this] { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        // The same for every row, so it is asked once before the loops.
        const bool isUnlocked = ObjectStateModule->IsUnlock(UnlockId::BattlePass);
        for (auto& row : BattlePassRewardCfg::Instance()->ConfigList())
            for (int i = 0; i <= row->AdvancedReward.Count(); ++i)
                SetRedPointActive(Format("{0}{1}_{2}", RedPath::BattlePass_Reward_Item, row->RewardId, i),
                    isUnlocked && BattlePassModule->IsRewardCanCollect(row->RewardId, i));
    }
};

struct RedPoint_BattlePassTaskItem : BaseRedCheck {
    void OnStartListenEvent() override {
        // Starting a task is listened for as well, since it too can change the state on which the
        // point depends.
        for (auto name :
            {TaskEventName::MarkCompleteTaskEvent, TaskEventName::CollectTaskEventReward, TaskEventName::StartTaskEvent})
            Listen(BattlePassTaskModule->TaskEvent, name, {this, &RedPoint_BattlePassTaskItem::CheckRedPointTaskTips});
    }
    void OnInitRedPoint() override {
        for (auto& row : BattlePassTaskCfg::Instance()->ConfigList()) CheckRedPointTaskTips(row->TaskEventId);
    }
private:
    void CheckRedPointTaskTips(string taskId) {
        // Any date type other than Week goes to the season's branch. The choice depends on the
        // config alone, so a task keeps its path whatever its state.
        const bool isWeekly = BattlePassTaskCfg::Instance()->GetData(taskId)->DateType == BattlePassDateType::Week;
        SetRedPointActive((isWeekly ? RedPath::BattlePass_Task_Item_Weekly : RedPath::BattlePass_Task_Item_Season) + taskId,
            ObjectStateModule->IsUnlock(UnlockId::BattlePass) &&
                BattlePassTaskModule->GetTaskEventState(taskId) == TaskEventState::Complete);
    }
};

// Awards light at CanGet alone, so one that is out of reach or already taken has its point set to
// off.
struct RedPoint_DailyLoginReward : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {DailyLoginActivityEventName::CollectAwardReward, TaskEventName::CollectTaskEventReward})
            Listen(DailyLoginActivityModule->TaskEvent, name, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        const bool isUnlocked = ObjectStateModule->IsUnlock(UnlockId::DynamicActivitiesButton);
        for (auto& row : DailyLoginTaskEventRewardCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::Activity_DailyLogin_Reward + row->RewardId,
                isUnlocked && DailyLoginActivityModule->GetAwardRewardState(row->RewardId) == AwardRewardState::CanGet);
    }
};

struct RedPoint_DailyLoginTask : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::CollectTaskEventReward})
            Listen(DailyLoginActivityModule->TaskEvent, name, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        const bool isUnlocked = ObjectStateModule->IsUnlock(UnlockId::DynamicActivitiesButton);
        // Days count from 1 and the last one is included: a total of 7 gives the points 1 to 7. A
        // point stands for a day and not for a task, so one reward to be had on a started day is
        // enough to light it.
        for (int day = 1; day <= DailyLoginTaskEventCfg::Instance()->GetTotalDays(); ++day)
            SetRedPointActive(
                RedPath::Activity_DailyLogin_Task + Text(day), isUnlocked && DailyLoginActivityModule->GetDayTaskIsStarted(day) &&
                                                                   DailyLoginActivityModule->HasCanGetRewardInDay(day));
    }
};

/// The seven gifts, each for a day on which the player was here.
struct RedPoint_SevenDayLogin : BaseRedCheck {
    void OnStartListenEvent() override {
        // Takes whatever arguments the event brings and uses none of them, as the whole table is
        // checked again.
        Listen(ActivityModule->ActivityEvent, ActivityEventName::OnRewardCollected, {this, [this](auto&&...) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        // With three login days the rows for days 1, 2 and 3 are lit unless collected, and the row
        // for day 4 stays dark. As the test is >=, a gift not taken on its day keeps its point
        // later on.
        for (auto& row : Activity_SevenDayLoginCfg::Instance()->ConfigList())
            SetRedPointActive(Format("{0}/{1}", RedPath::Activity_SevenDayLogin, row->SevenDayId),
                ObjectStateModule->IsUnlock(UnlockId::DynamicActivitiesButton) && ActivityModule->GetLoginDays() >= row->Day &&
                    !ActivityModule->IsRewardCollected(ActivityId::SevenDayLogin, row->SevenDayId));
    }
};
}    // namespace
DESCRIBE(RedPoint_Achievement, BaseRedCheck);
DESCRIBE(RedPoint_BattlePassRewardItem, BaseRedCheck);
DESCRIBE(RedPoint_BattlePassTaskItem, BaseRedCheck);
DESCRIBE(RedPoint_DailyLoginReward, BaseRedCheck);
DESCRIBE(RedPoint_DailyLoginTask, BaseRedCheck);
DESCRIBE(RedPoint_SevenDayLogin, BaseRedCheck);
