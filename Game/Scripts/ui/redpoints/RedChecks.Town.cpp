/*
 * Decides which things in the town deserve a red mark: daily tasks and their rewards, the stage,
 * orders, buildings, studies and the friends' stars. The checks listen to modules their conditions
 * depend on and work the marks out from the present state, putting them out as well as lighting
 * them. Item changes name the item, so the checks that listen to them first ask whether it
 * matters. The building check alone remembers what it showed last, and the star check can look at
 * one friend by himself.
 */
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/items/BuffInstituteCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderModule.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/GameStageModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/TownConditions.h"
#include "town/map/SceneBuildModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What waits in the town: today's tasks, the stage, orders, new buildings, studies, stars
namespace {
struct RedPoint_DailyTaskEvent : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::CollectTaskEventReward,
                 TaskEventName::StartTaskEvent, DailyActivityEventName::CollectAwardReward})
            Listen(DailyActivityModule->TaskEvent, name,
                {this, [this](const string&) { CheckSoon(); }});    // the last point of the day ends the other tasks, too
    }
    void OnInitRedPoint() override {
        // A closed list returns here before any mark is touched, unlike the stage checks below,
        // which set theirs to off.
        if (!ObjectStateModule->IsUnlock(UnlockId::TodoList)) return;
        for (auto& row : DailyTaskEventCfg::Instance()->ConfigList()) CheckTask(row->TaskEventId);
        for (auto& row : DailyTaskEventRewardCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::TodoList_AwardReward + row->RewardId,
                DailyActivityModule->GetAwardRewardState(row->RewardId) == AwardRewardState::CanGet);
    }
private:
    // A task with an empty unlock id is open from the start. Points at the day's maximum switch
    // the mark off even for a complete task: were the maximum 100, 99 points would still show it
    // and 100 would not.
    void CheckTask(const string& id) {
        const string& unlock = DailyTaskEventCfg::Instance()->GetData(id)->UnlockId;
        SetRedPointActive(
            RedPath::TodoList_DailyEvent + id, (unlock.empty() || ObjectStateModule->IsUnlock(unlock)) &&
                                                   DailyActivityModule->GetDailyAward() < ::DailyActivityModule::MaxDailyAward &&
                                                   DailyActivityModule->GetTaskEventState(id) == TaskEventState::Complete);
    }
};

struct RedPoint_GameStage : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {PlayerEventName::SetLevel, PlayerEventName::LevelUp, PlayerEventName::LivabilityChange})
            Listen(PlayerModule->PlayerEvent, name, {this, &RedPoint_GameStage::UpdateRedPoint});
        Listen(GameStageModule->TaskEvent, GameStageEventName::CompleteGameStage, {this, [this](int) { CheckSoon(); }});
        Listen(GameStageModule->TaskEvent, TaskEventName::CompleteTaskEvent, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        SetRedPointActive(RedPath::TodoList_GameStage_Main,
            ObjectStateModule->IsUnlock(UnlockId::TodoList) && GameStageModule->IsCanCompleteStage());
    }
private:
    void UpdateRedPoint() { CheckSoon(); }
};

struct RedPoint_GameStage_GameStage_CleanObstacle : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {TaskEventName::CompleteTaskEvent, TaskEventName::CollectTaskEventReward})
            Listen(GameStageCleanObstacleEventModule->TaskEvent, name, {this, [this](const string&) { CheckSoon(); }});
        // The mark needs a standing Institute as well as a reward, so finishing that building may
        // light it with no change in the tasks.
        Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](const string&) { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        SetRedPointActive(RedPath::TodoList_GameStage_CleanObstacle,
            ObjectStateModule->IsUnlock(UnlockId::TodoList) &&
                PlayerModule->GetBuildingObjectCount(BuildingObjectId::Institute) > 0 &&
                GameStageCleanObstacleEventModule->HasCanCollectReward());
    }
};

struct RedPoint_HasOrder : BaseRedCheck {
    void OnStartListenEvent() override {
        for (auto name : {OrderEventName::HasCompletedOrder, OrderEventName::SubmitOrder})
            Listen(OrderModule->OrderEvent, name, {this, [this](auto&&) { CheckSoon(); }});
        for (auto name : {OrderEventName::RefreshOrder, OrderEventName::CollectReward})
            Listen(OrderModule->OrderEvent, name, {this, [this] { CheckSoon(); }});
        Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](const string& itemId) {
            if (OrderModule->HasNeedOrderItem(itemId)) CheckSoon();
        }});
        Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](const string& uid) {
            // The event names the single building by uid, so its kind has to be looked up first.
            // Orders are started before the check is asked for, so that it finds them already
            // there.
            if (PlayerModule->GetLinkBuildingId(uid) != BuildingObjectId::Order) return;
            OrderModule->CheckStartOrders();
            CheckSoon();
        }});
    }
    void OnInitRedPoint() override {
        // Finished orders and rewards not yet collected share one number: 2 orders and 1 reward
        // show 3, and collecting the reward leaves 2.
        SetRedPointCount(RedPath::HasOrderEvent, OrderModule->GetHasCompleteCount() + OrderModule->GetHasCollectRewardCount());
    }
};

/// What a task of the story wants built, in the menu of buildings.
struct RedPoint_Building : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(PlayerModule->PlayerEvent, PlayerEventName::LevelUp, {this, [this] { CheckSoon(); }});
        Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](const string&) { CheckSoon(); }});
        Listen(SceneBuildModule->SceneBuildEvent, SceneBuildEventName::UpdateGroundCellObject, {this, [this] { CheckSoon(); }});
        for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::StartTaskEvent})
            Listen(TaskModule->TaskEvent, name, {this, [this](const string&) { CheckSoon(); }});
        Listen(WishModule->WishEventCenter, WishEventName::RemoveWishWait, {this, [this] { CheckSoon(); }});
        Listen(WishModule->WishEventCenter, WishEventName::SelectBuilding, {this, [this](const string&) { CheckSoon(); }});
    }
    // Gathers the paths of the buildings that running build tasks ask for, then redraws only when
    // something has changed. Two tasks that want the same path count once.
    void OnInitRedPoint() override {
        List<string> wanted;
        for (auto& id : TaskModule->GetRuningTaskEventListByTaskType(TaskEventType::Build)) {
            const auto built = As<EventCompletionParameter_Build>(TaskModule->GetTaskValue(id)->EventCompletionParameter);
            // A task with another kind of parameter, or a building without a row in the table, is
            // passed over; the lines below rely on both being there.
            if (!built || !BuildingObjectSceneInfoCfg::Instance()->HasData(built->BuildId)) continue;
            const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(built->BuildId);
            const int left = PlayerModule->GetCanBuyBuildingObjectCount(built->BuildId);
            // Both a positive count and -1 let the building through; at 0 none can be bought now,
            // and no mark is wanted.
            if (PlayerModule->IsCanShowBuilding(built->BuildId, row->BuildingTag) && (left > 0 || left == -1))
                wanted.AddOnce(row->GetRedPointPath());
        }
        // An unchanged list isn't enough to stop here, for a mark may have been taken down
        // elsewhere since. If nothing is wanted and nothing was shown, All holds for the empty
        // list and the marks are left alone.
        if (wanted == shown && wanted.All([](auto& path) { return RedPointModule::Instance()->HasRedPoint(path); })) return;
        // Clearing comes first, because the loop only lights marks: a path no longer wanted would
        // otherwise stay.
        ClearRedPointActive(RedPath::Building_SceneObject);
        for (auto& path : wanted) SetRedPointActive(path, true);
        shown = wanted;
    }
private:
    List<string> shown;
};

struct RedPoint_InstituteBuff : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](const string& itemId) {
            if (BuffModule->CheckIsInstituteLevelUpItem(itemId)) CheckSoon();
        }});
    }
    void OnInitRedPoint() override {
        // Having the materials isn't enough: the study must be open to him and below its last
        // stage. The stage is tested before the needs are read, so a cost is asked for only where
        // a further stage exists.
        for (auto& row : BuffInstituteCfg::Instance()->ConfigList())
            SetRedPointActive(RedPath::InstituteBuff + row->BuffId, BuffModule->IsCanUnlockBuff(row->BuffId) &&
                                                                        !BuffModule->IsReachedMaxStage(row->BuffId) &&
                                                                        ItemModule->ItemEnough(row->GetNeedItemsByStage()));
    }
};

/// A friend who could get his next star.
struct RedPoint_AnimalItem : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](const string& itemId) {
            // The item leads to one friend, so only he is looked at, and at once, instead of the
            // whole table.
            if (AnimalStarLevelUpCfg::Instance()->IsNeedItem(itemId)) Check(AnimalStarLevelUpCfg::Instance()->GetUnitId(itemId));
        }});
        for (auto name : {AnimalEventName::AnimalStarLevelUp, AnimalEventName::UnlockingUnits})
            Listen(AnimalModule->AnimalEvent, name, {this, [this] { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        for (auto& row : AnimalStarLevelUpCfg::Instance()->ConfigList()) Check(row->NpcUnit);
    }
private:
    void Check(const string& unitId) {
        const auto known = AnimalModule->GetAnimalData(unitId);
        // Costs are filed under the star level he has now. An animal the player doesn't have, or a
        // level with no entry, gives null and so no mark.
        const auto* costs =
            known ? AnimalStarLevelUpCfg::Instance()->GetData(unitId)->startLebelUpDepletion.Find(known->StarLevel()) : nullptr;
        SetRedPointActive(Format("{0}/{1}/StarUp", RedPath::AnimalStarLevelUp, unitId),
            costs && ItemModule->ItemEnough(*costs) && ObjectStateModule->IsUnlock(UnlockId::AnimalEncyclopedia));
    }
};
}    // namespace
DESCRIBE(RedPoint_DailyTaskEvent, BaseRedCheck);
DESCRIBE(RedPoint_GameStage, BaseRedCheck);
DESCRIBE(RedPoint_GameStage_GameStage_CleanObstacle, BaseRedCheck);
DESCRIBE(RedPoint_HasOrder, BaseRedCheck);
DESCRIBE(RedPoint_Building, BaseRedCheck);
DESCRIBE(RedPoint_InstituteBuff, BaseRedCheck);
DESCRIBE(RedPoint_AnimalItem, BaseRedCheck);
