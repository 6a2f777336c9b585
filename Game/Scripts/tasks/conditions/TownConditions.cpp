#include "tasks/conditions/TownConditions.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/UpgradeTaskWindow.h"
#include "resources/Resources.h"
#include "save/StateRecords.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

// The table finds them by these names
DESCRIBE(EventCountCondition, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_Plant, EventCountCondition);
DESCRIBE(EventCompletionParameter_Harvest, EventCountCondition);
DESCRIBE(EventCompletionParameter_Production, EventCountCondition);
DESCRIBE(EventCompletionParameter_Build, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_BuildByTag, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_Order, EventCountCondition);
DESCRIBE(EventCompletionParameter_Trade, EventCountCondition);
DESCRIBE(EventCompletionParameter_Rename, EventCountCondition);
DESCRIBE(EventCompletionParameter_CleanObstacle, EventCountCondition);
DESCRIBE(EventCompletionParameter_Login, EventCountCondition);
DESCRIBE(EventCompletionParameter_StoreLevelUp, EventCountCondition);
DESCRIBE(EventCompletionParameter_HoldParty, EventCountCondition);
DESCRIBE(EventCompletionParameter_TownHelp, EventCountCondition);
DESCRIBE(EventCompletionParameter_Upgrade, EventCountCondition);
DESCRIBE(EventCompletionParameter_JumpStep, EventCountCondition);
DESCRIBE(EventCompletionParameter_Sleep, EventCountCondition);
DESCRIBE(EventCompletionParameter_FillGround, EventCountCondition);
DESCRIBE(EventCompletionParameter_ClickUnit, EventCountCondition);
DESCRIBE(EventCompletLevelUp, BaseEventCompletionParameter);
DESCRIBE(EventCompletLivabilityUP, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_TaskEventGroup, BaseEventCompletionParameter);

static int Ever(const string& key) { return ModuleControl::GameStatisticsModule->GetNumber(key); }
static int Ever(const string& key, const string& id) { return id.empty() || id == "-1" ? Ever(key) : ModuleControl::GameStatisticsModule->GetNumber(key, id); }
static void JumpTo(const string& buildingId) { ModuleControl::InputControlModule->JumpToBuildingObject(buildingId); }
static Ref<BuildingObject_CombineVO> RecipeOf(const string& id) {
    return !id.empty() && BuildingObject_CombineCfg::Instance()->HasData(id) ? BuildingObject_CombineCfg::Instance()->GetData(id) : nullptr;
}
static Ref<Sprite> CropIcon(const string& id) {
    auto recipe = RecipeOf(id);
    return recipe ? recipe->GetProductionIcon() : nullptr;
}
static string NameOfFriend(const string& unitId) { return SceneUnitCfg::Instance()->GetData(unitId)->SceneUnitName; }

bool EventCountCondition::CheckTrigger(const List<Value>& values) {
    if (!Fits(values)) return false;
    Progress(Progress() + 1);
    return true;
}

// ---- fields and workshops

void EventCompletionParameter_Plant::OnRead() {
    PlantId = GetString(0);
    PlantCount = GetInt(1);
    ReadPhase(2);
}
void EventCompletionParameter_Plant::OnWrite() {
    WriteData(PlantId);
    WriteValues(PlantCount);
}
bool EventCompletionParameter_Plant::Fits(const List<Value>& values) const {
    return IsId(values, 0, PlantId) && IsPhase(values, 1, eventActionType == EventActionType::Statistics ? EventActionType::Start : eventActionType);
}
int EventCompletionParameter_Plant::Statistic() {       // what grows already counts, too
    return std::max({Ever(GameStatisticsKey::Plant, PlantId), Progress(), SLGModule->GetPlayerSlgDiskData()->GetPlantingCount(PlantId)});
}
void EventCompletionParameter_Plant::OnJumpToTarget() { InputControlModule->JumpToBuildingObjectByType(BuildingObjectType::Farm); }
Ref<Sprite> EventCompletionParameter_Plant::OnGetIcon() {
    auto icon = CropIcon(PlantId);
    return icon ? icon : BaseEventCompletionParameter::OnGetIcon();
}

void EventCompletionParameter_Harvest::OnRead() {
    PlantId = GetString(0);
    HarvestCount = GetInt(1);
    ReadPhase(2);
}
void EventCompletionParameter_Harvest::OnWrite() {
    WriteData(PlantId);
    WriteValues(HarvestCount);
}
int EventCompletionParameter_Harvest::Statistic() { return Ever(GameStatisticsKey::Harvest, PlantId); }
void EventCompletionParameter_Harvest::OnJumpToTarget() { InputControlModule->JumpToBuildingObjectByType(BuildingObjectType::Farm); }
Ref<Sprite> EventCompletionParameter_Harvest::OnGetIcon() {
    auto icon = CropIcon(PlantId);
    return icon ? icon : BaseEventCompletionParameter::OnGetIcon();
}

void EventCompletionParameter_Production::OnRead() {
    ProductionId = GetString(0);
    ProductionCount = GetInt(1);
    ReadPhase(2);
}
void EventCompletionParameter_Production::OnWrite() {
    WriteData(ProductionId);
    WriteValues(ProductionCount);
}
int EventCompletionParameter_Production::Statistic() { return Ever(GameStatisticsKey::Production, ProductionId); }
void EventCompletionParameter_Production::OnJumpToTarget() {
    if (auto recipe = RecipeOf(ProductionId))
        for (auto& building : recipe->BuildingIds()) if (InputControlModule->JumpToBuildingObject(building)) return;
}
Ref<Sprite> EventCompletionParameter_Production::OnGetIcon() {
    auto recipe = RecipeOf(ProductionId);
    auto icon = recipe ? recipe->GetIcon() : nullptr;
    return icon ? icon : BaseEventCompletionParameter::OnGetIcon();
}

// ---- buildings

void EventCompletionParameter_Build::OnRead() {
    if (ValueCount() < 3) errorText = taskEventId + "少于三个参数！请检查Task表类型为Build的参数字段";
    BuildId = GetString(0);
    BuildCount = GetInt(1);
    eventActionType = GetStringEnum<EventActionType>(2);
}
void EventCompletionParameter_Build::OnWrite() {
    WriteData(BuildId);
    WriteData(BuildCount);
    WriteData(eventActionType);
}
int EventCompletionParameter_Build::Recount() const {
    switch (eventActionType) {
        case EventActionType::Start: return PlayerModule->GetBuildingObjectCount(BuildId);
        case EventActionType::Complete: return PlayerModule->GetBuildingObjectUIdList(BuildId).Where([](auto& uid) { return PlayerModule->IsBuildingComplete(uid); }).Count();
        case EventActionType::Statistics: return PlayerModule->GetBuildingObjectCompleteCount(BuildId);
    }
    return 0;
}
bool EventCompletionParameter_Build::CheckTrigger(const List<Value>& values) {
    if (!IsText(values, 0, BuildId) || !IsPhase(values, 1, eventActionType)) return false;
    Progress(Recount());
    return true;
}
bool EventCompletionParameter_Build::IsComplete() {
    const int known = Progress(), now = Recount();
    Progress(now);
    return (eventActionType == EventActionType::Complete ? now : known) >= BuildCount;
}
void EventCompletionParameter_Build::OnJumpToTarget() {
    const auto row = TaskEventVO();
    const string target = !row->BuildingId.empty() ? row->BuildingId : row->IsEntertainment ? string(BuildingObjectId::WishBoard) : BuildId;
    if (SceneBuildModule->GetCellObjects(target).Count() >= BuildCount) return JumpTo(target);
    if (const string before = BuildingObjectSceneInfoCfg::Instance()->GetData(target)->LastLevelBuilding;
        !before.empty() && !SceneBuildModule->GetCellObjects(before).IsEmpty()) return JumpTo(before);
    if (ObjectStateModule->IsUnlock(UnlockId::BuildButton)) InputControlModule->OpenBuildingUIList(target);
    else LogError("{0} 无法跳转建造，建造按钮未解锁", target);
}
Ref<Sprite> EventCompletionParameter_Build::OnGetIcon() {
    const auto row = TaskEventVO();
    return row->HasTaskNPC() ? SceneUnitCfg::Instance()->GetData(row->FirstTaskUnitId())->GetIcon() : BuildingObjectSceneInfoCfg::Instance()->GetData(BuildId)->GetIcon();
}
string EventCompletionParameter_Build::OnGetSketch() {
    const auto row = TaskEventVO();
    return row->IsEntertainment && row->HasTaskNPC() ? NameOfFriend(row->FirstTaskUnitId()) + "的心愿" : string();
}

void EventCompletionParameter_BuildByTag::OnRead() {
    tag = GetString(0);
    number = GetInt(1);
}
void EventCompletionParameter_BuildByTag::OnWrite() {
    WriteData(tag);
    WriteData(number);
}
bool EventCompletionParameter_BuildByTag::CheckTrigger(const List<Value>& values) {
    if (!IsText(values, 0, tag)) return false;
    Progress(PlayerModule->GetBuildingObjectCountByBuildingTag(tag) + 1);        // one more than there are: the goals are written for that
    return true;
}
void EventCompletionParameter_BuildByTag::OnJumpToTarget() { LevelSceneView::Instance()->JumpToBuildingUIByTag(tag); }

// ---- whatever is done so many times

int EventCompletionParameter_Order::Statistic() { return Ever(GameStatisticsKey::Order); }
void EventCompletionParameter_Order::OnJumpToTarget() { JumpTo(BuildingObjectId::Order); }
Ref<Sprite> EventCompletionParameter_Order::OnGetIcon() { return Load<Sprite>("Icon/Task/Order"); }

int EventCompletionParameter_Trade::Statistic() { return Ever(GameStatisticsKey::Trade); }
void EventCompletionParameter_Trade::OnJumpToTarget() { JumpTo(BuildingObjectId::Ships); }
Ref<Sprite> EventCompletionParameter_Trade::OnGetIcon() { return Load<Sprite>("Icon/TaskIcon/船坞UI"); }

int EventCompletionParameter_Rename::Statistic() { return Ever(GameStatisticsKey::Rename); }
void EventCompletionParameter_Rename::OnJumpToTarget() {
    Log("OnJumpToTarget");
    BaseEventCompletionParameter::OnJumpToTarget();
    JumpTo(BuildingObjectId::Signboard);
}

int EventCompletionParameter_CleanObstacle::Statistic() { return Ever(GameStatisticsKey::CleanObstacle); }
void EventCompletionParameter_CleanObstacle::OnJumpToTarget() {
    if (auto next = SceneBuildModule->GetNextCleanObstacle()) InputControlModule->JumpToBuildingObject(next);
    else LogError("未找到下一个可清理的地块");
}

int EventCompletionParameter_Login::Statistic() { return Ever(GameStatisticsKey::Login); }

int EventCompletionParameter_StoreLevelUp::Statistic() { return PlayerModule->GetStoreLevel(); }
void EventCompletionParameter_StoreLevelUp::OnJumpToTarget() {
    InputControlModule->JumpToBuildingObject(BuildingObjectId::Store, {SLGModule.Get(), &::SLGModule::ShowStoreLevelUp});
}

int EventCompletionParameter_HoldParty::Statistic() { return Ever(GameStatisticsKey::HoldParty); }
void EventCompletionParameter_HoldParty::OnJumpToTarget() { JumpTo(BuildingObjectId::Campfire); }

int EventCompletionParameter_TownHelp::Statistic() { return Ever(GameStatisticsKey::TownHelp); }
void EventCompletionParameter_TownHelp::OnJumpToTarget() { JumpTo(BuildingObjectId::TownHall); }

int EventCompletionParameter_Upgrade::Statistic() { return Ever(GameStatisticsKey::Order); }
void EventCompletionParameter_Upgrade::OnJumpToTarget() { UpgradeTaskWindow::Instance()->Show(); }
Ref<Sprite> EventCompletionParameter_Upgrade::OnGetIcon() { return Load<Sprite>("Icon/Task/Order"); }

void EventCompletionParameter_JumpStep::OnRead() {
    JumpStepType = GetStringEnum<::JumpStepType>(0);
    JumpStep = GetInt(1);
    TargetId = GetString(2);
}
void EventCompletionParameter_JumpStep::OnWrite() {
    WriteData(JumpStepType);
    WriteData(JumpStep);
    WriteData(TargetId);
}
bool EventCompletionParameter_JumpStep::Fits(const List<Value>& values) const {
    if (JumpStepType == ::JumpStepType::Any) return true;
    if (NumberAt(values, 0) != int(JumpStepType)) return false;
    const bool isOfTarget = JumpStepType == ::JumpStepType::Build || JumpStepType == ::JumpStepType::Production;
    return !isOfTarget || IsText(values, 1, TargetId);
}

void EventCompletionParameter_Sleep::OnJumpToTarget() { JumpTo(BuildingObjectId::Tent); }
void EventCompletionParameter_FillGround::OnJumpToTarget() { LevelSceneView::Instance()->JumpToBuildingUIByTag(BuildingTagId::DiKuai_ZiDingYi); }

void EventCompletionParameter_ClickUnit::OnRead() {
    unitId = GetString(0);
    if (HasData(1)) number = GetInt(1);
}
void EventCompletionParameter_ClickUnit::OnWrite() {
    WriteData(unitId);
    WriteData(number);
}
bool EventCompletionParameter_ClickUnit::OnIsCanJump() { return !unitId.empty() && UnitModule->GetSceneUnit(unitId); }
void EventCompletionParameter_ClickUnit::OnJumpToTarget() {
    BaseEventCompletionParameter::OnJumpToTarget();
    const auto unit = UnitModule->GetSceneUnit(unitId);
    if (!unit) return;
    const Vector3 point = unit->entity->Position();
    InputControlModule->FocusToPoint(point, true);
    if (!UnitModule->HasSceneUnitHasClickTipsUI(unitId)) InputControlModule->ShowSceneArrowTips(point, 3);
}

// ---- how things are

int EventCompletLevelUp::GetCheckValue() { return PlayerModule->GetLevel(); }
int EventCompletLivabilityUP::GetCheckValue() { return PlayerModule->GetLivability(); }

/// The wishes that are open, and those of them that are fulfilled.
static int CountWishes(const Ref<BaseTaskEventModule>& module, bool withRunning) {
    return module->GetTaskEventCfg()->GetDataList().Where([&](auto& row) {
        if (!row->IsEntertainment) return false;
        const auto state = module->GetTaskEventState(row->TaskEventId);
        return state == TaskEventState::Complete || (withRunning && state == TaskEventState::Running);
    }).Count();
}
int EventCompletionParameter_TaskEventGroup::GetCheckValue() { return CountWishes(GetTaskModule(), false); }
int EventCompletionParameter_TaskEventGroup::GetCheckMaxValue() { return CountWishes(GetTaskModule(), true); }
void EventCompletionParameter_TaskEventGroup::OnJumpToTarget() { JumpTo(BuildingObjectId::WishBoard); }
Ref<Sprite> EventCompletionParameter_TaskEventGroup::OnGetIcon() {
    return taskEventId == TaskEventId::EntertainmentBuildings ? BuildingObjectSceneInfoCfg::Instance()->GetData(BuildingObjectId::WishBoard)->GetIcon()
        : BaseEventCompletionParameter::OnGetIcon();
}
string EventCompletionParameter_TaskEventGroup::OnGetDescription() {
    string unit = WishModule->GetWishWaitSceneUnitId();
    for (auto& building : BaseModule::WishDiskData()->GetWishWaitBuildingList()) {
        const auto friends = BuildingObjectSceneInfoCfg::Instance()->GetData(building)->InteractiveSceneUnit;
        if (unit.empty() && !friends.IsEmpty()) unit = friends[0];
    }
    return unit.empty() ? string() : NameOfFriend(unit) + "在愿望栏上写下了心愿，快去看看吧！";
}
