/*
 * Sets the red points of the animals' sports meeting, one for each season task and one for each
 * rank reward. Events about a single task or rank refresh just that point, a changed score or a
 * season reset goes through both tables at once, and the unlocking of the meeting asks for a check
 * through CheckSoon.
 */
#include "config/animals/RankTypeItemCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "progress/ObjectStateModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "tasks/SportSeasonStageModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits in the games
namespace {
struct RedPoint_ParticipateSport : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::CollectTaskEventReward, TaskEventName::MarkCompleteTaskEvent})
            Listen(SportSeasonStageModule->TaskEvent, name, {this, &RedPoint_ParticipateSport::CheckTask});
        Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::ReceiveRankReward,
            {this, &RedPoint_ParticipateSport::CheckRank});
        // A score can matter to several ranks at a time, so the whole pass runs rather than
        // CheckRank for one.
        Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::RankScoreChanged,
            {this, &RedPoint_ParticipateSport::OnInitRedPoint});
        Listen(AnimalSportsMeetingModule->EventCenter, AnimalSportsMeetingEventName::ResetSeasonInfo,
            {this, &RedPoint_ParticipateSport::OnInitRedPoint});
        Listen(ObjectStateModule->OnChangedUnlockHandle, {this, [this](const string& id, bool) {
            if (id == UnlockId::AnimalSportsMeeting) CheckSoon();
        }});
    }
    // Also serves as the handler of two events, so it must stand being run repeatedly: it sets
    // points on or off and adds nothing up.
    void OnInitRedPoint() override {
        for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) CheckTask(row->TaskEventId);
        for (auto& row : RankTypeItemCfg::Instance()->ConfigList()) CheckRank(row->RankType);
    }
private:
    // The path ends in the rank's name, so whoever reads this point must build it with NameOf as
    // well.
    void CheckRank(RankType rank) {
        SetRedPointActive(RedPath::TodoList_Season_Sports_RankReward + NameOf(rank),
            AnimalSportsMeetingModule->IsCanGetRankReward(rank) && ObjectStateModule->IsUnlock(UnlockId::TodoList));
    }
    void CheckTask(string taskId) {
        SetRedPointActive(RedPath::TodoList_Season_Sports_Task + taskId,
            SportSeasonStageModule->GetTaskEventState(taskId) == TaskEventState::Complete &&
                ObjectUnlockCfg::Instance()->GetData(UnlockId::AnimalSportsMeeting)->IsUnlocked());
    }
};
}    // namespace
DESCRIBE(RedPoint_ParticipateSport, BaseRedCheck);
