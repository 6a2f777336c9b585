#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "progress/ObjectStateModule.h"
#include "tasks/SportSeasonStageModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits in the games
namespace {
struct RedPoint_ParticipateSport : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::CollectTaskEventReward, TaskEventName::MarkCompleteTaskEvent}) Listen(SportSeasonStageModule->TaskEvent, name, {this, &RedPoint_ParticipateSport::CheckTask});
    }
    void OnInitRedPoint() override { for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) CheckTask(row->TaskEventId); }
private:
    void CheckTask(string taskId) {
        SetRedPointActive(RedPath::TodoList_Season_Sports_Task + taskId, SportSeasonStageModule->GetTaskEventState(taskId) == TaskEventState::Complete
                                                                              && ObjectUnlockCfg::Instance()->GetData(UnlockId::AnimalSportsMeeting)->IsUnlocked());
    }
};
}  // namespace
DESCRIBE(RedPoint_ParticipateSport, BaseRedCheck);
