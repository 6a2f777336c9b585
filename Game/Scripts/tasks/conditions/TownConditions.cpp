/*
 * Measures how far a task about the town has come and leads the player to where he can go on.
 * OnRead fills the fields from the task's cell, events pass through CheckTrigger and Fits into the
 * progress, and the value is that progress or, for the phase Statistics, a number kept elsewhere.
 * Buildings are recounted from the town instead of being added up, and level, livability and
 * wishes are read as they stand. Values in a cell are found by their place, so OnRead and OnWrite
 * of a condition must keep the same order.
 */
#include "tasks/conditions/TownConditions.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishDiskData.h"
#include "production/WishModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/UpgradeTaskWindow.h"
#include "resources/Resources.h"
#include "tasks/NextStep.h"
#include "tasks/TaskDiskData.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/JumpTo.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

// The table finds them by these names
DESCRIBE(EventCountCondition, BaseEventCompletionParameter);
DESCRIBE(TimesCondition, EventCountCondition);
DESCRIBE(RecipeCondition, TimesCondition);
DESCRIBE(EventCompletionParameter_Plant, RecipeCondition);
DESCRIBE(EventCompletionParameter_Harvest, RecipeCondition);
DESCRIBE(EventCompletionParameter_Production, RecipeCondition);
DESCRIBE(EventCompletionParameter_Build, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_BuildByTag, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_Order, TimesCondition);
DESCRIBE(EventCompletionParameter_Trade, TimesCondition);
DESCRIBE(EventCompletionParameter_Rename, TimesCondition);
DESCRIBE(EventCompletionParameter_CleanObstacle, TimesCondition);
DESCRIBE(EventCompletionParameter_Login, TimesCondition);
DESCRIBE(EventCompletionParameter_StoreLevelUp, TimesCondition);
DESCRIBE(EventCompletionParameter_HoldParty, TimesCondition);
DESCRIBE(EventCompletionParameter_TownHelp, TimesCondition);
DESCRIBE(EventCompletionParameter_Upgrade, TimesCondition);
DESCRIBE(EventCompletionParameter_JumpStep, EventCountCondition);
DESCRIBE(EventCompletionParameter_Sleep, EventCountCondition);
DESCRIBE(EventCompletionParameter_FillGround, EventCountCondition);
DESCRIBE(EventCompletionParameter_ClickUnit, EventCountCondition);
DESCRIBE(EventCompletLevelUp, BaseEventCompletionParameter);
DESCRIBE(EventCompletLivabilityUP, BaseEventCompletionParameter);
DESCRIBE(EventCompletionParameter_TaskEventGroup, BaseEventCompletionParameter);

static int Ever(const string& key) { return ModuleControl::GameStatisticsModule->GetNumber(key); }
// An empty id and "-1" both mean any, so the number of the whole key is taken; another id takes
// only its own share.
static int Ever(const string& key, const string& id) {
    return id.empty() || id == "-1" ? Ever(key) : ModuleControl::GameStatisticsModule->GetNumber(key, id);
}
// Gives null for an empty id or one without a row, so callers must test the result before they use
// it.
static Ref<BuildingObject_CombineVO> RecipeOf(const string& id) {
    return !id.empty() && BuildingObject_CombineCfg::Instance()->HasData(id) ? BuildingObject_CombineCfg::Instance()->GetData(id)
                                                                             : nullptr;
}
// The id needs a row in SceneUnitCfg, since the name is read from it at once.
static string NameOfFriend(const string& unitId) { return SceneUnitCfg::Instance()->GetData(unitId)->SceneUnitName; }

// Adds one for an event that fits, whatever amount the event may carry; AmountCondition replaces
// this where the amount matters.
bool EventCountCondition::CheckTrigger(const List<Value>& values) {
    if (!Fits(values)) return false;
    Progress(Progress() + 1);
    return true;
}

// ---- whatever is done so many times

void TimesCondition::OnRead() {
    // Written through Times(), so the number lands in the field of the concrete kind.
    Times() = GetInt(0);
    ReadPhase(1);
}
// Writes the phase even if the cell had none: a cell "5" of a kind whose usual phase is Complete
// is written as 5 and Complete.
void TimesCondition::OnWrite() {
    WriteData(Times());
    WriteData(eventActionType);
}
int TimesCondition::Statistic() { return Ever(statisticsKey); }
void TimesCondition::OnJumpToTarget() {
    // The window comes first, but one that needs a building waits until that building is complete.
    // Without a window, or with the building unfinished, the jump goes to the building; with
    // neither, the base class decides.
    if (opens && (buildingId.empty() || PlayerModule->IsBuildingCompleteById(buildingId))) opens();
    else if (buildingId.empty()) BaseEventCompletionParameter::OnJumpToTarget();
    else JumpTo::BuildingOrTell(buildingId);
}

using Statistic = GameStatisticsKey;
EventCompletionParameter_Order::EventCompletionParameter_Order() : TimesCondition(Statistic::Order, BuildingObjectId::Order) {}
EventCompletionParameter_Trade::EventCompletionParameter_Trade()
    : TimesCondition(Statistic::Trade, BuildingObjectId::Ships, EventActionType::Start) {}
EventCompletionParameter_Rename::EventCompletionParameter_Rename() : TimesCondition(Statistic::Rename) {}
EventCompletionParameter_CleanObstacle::EventCompletionParameter_CleanObstacle()
    : TimesCondition(Statistic::CleanObstacle, "", EventActionType::Start) {}
EventCompletionParameter_Login::EventCompletionParameter_Login() : TimesCondition(Statistic::Login) {}
// The key may be empty because Statistic is overridden to read the store's level. That level is
// the value only if the cell names Statistics; otherwise the progress is.
EventCompletionParameter_StoreLevelUp::EventCompletionParameter_StoreLevelUp() : TimesCondition("", BuildingObjectId::Store) {}
EventCompletionParameter_HoldParty::EventCompletionParameter_HoldParty()
    : TimesCondition(Statistic::HoldParty, BuildingObjectId::Campfire) {}
EventCompletionParameter_TownHelp::EventCompletionParameter_TownHelp()
    : TimesCondition(Statistic::TownHelp, BuildingObjectId::TownHall, EventActionType::Start) {}
// Uses the same key as EventCompletionParameter_Order but gives no building, since its jump
// depends on the player's level.
EventCompletionParameter_Upgrade::EventCompletionParameter_Upgrade() : TimesCondition(Statistic::Order) {}

Ref<Sprite> EventCompletionParameter_Order::OnGetIcon() { return Load<Sprite>("Icon/Task/Order"); }
Ref<Sprite> EventCompletionParameter_Trade::OnGetIcon() { return Load<Sprite>("Icon/TaskIcon/船坞UI"); }
Ref<Sprite> EventCompletionParameter_Upgrade::OnGetIcon() { return Load<Sprite>("Icon/Task/Order"); }

void EventCompletionParameter_Rename::OnJumpToTarget() {
    Log("OnJumpToTarget");
    // With no window and no building id this ends in the base class's jump; the signboard follows
    // after it.
    TimesCondition::OnJumpToTarget();
    JumpTo::BuildingOrTell(BuildingObjectId::Signboard);
}
void EventCompletionParameter_CleanObstacle::OnJumpToTarget() {
    // Three sources are used in turn, each only if those before gave nothing: the next obstacle,
    // the first unlocked one, then a bridge.
    auto ruin = SceneBuildModule->GetNextCleanObstacle();
    const auto reachable = SceneBuildModule->GetUnlockObstacles();
    if (!ruin && !reachable.IsEmpty()) ruin = reachable[0];    // nobody has told him of ruins yet, or somebody works at each
    // Once a bridge has given an object, the later turns change nothing, so the first bridge found
    // in the town wins.
    for (auto& bridge : BuildingObject_CleanObstacleCfg::Instance()->BridgesId)
        if (!ruin) ruin = SceneBuildModule->GetCellObject(bridge);    // the last ones wait behind it
    if (ruin) InputControlModule->JumpToBuildingObject(ruin);
    else LogError("未找到下一个可清理的地块");
}
NextStep EventCompletionParameter_CleanObstacle::OnNextStep() { return NextStep::Clear(); }
int EventCompletionParameter_StoreLevelUp::Statistic() { return PlayerModule->GetStoreLevel(); }
void EventCompletionParameter_StoreLevelUp::OnJumpToTarget() {
    InputControlModule->JumpToBuildingObject(buildingId, {SLGModule.Get(), &::SLGModule::ShowStoreLevelUp});
}
// The jump, both texts and the next step all turn on IsMaxLevel. Change them together, or the text
// will no longer match the place the jump leads to.
void EventCompletionParameter_Upgrade::OnJumpToTarget() {
    if (PlayerModule->IsMaxLevel()) JumpTo::BuildingOrTell(BuildingObjectId::Order);
    else UpgradeTaskWindow::Instance()->Show();
}
/// The island grows no more, its neighbours go on wishing.
string EventCompletionParameter_Upgrade::OnGetSketch() { return PlayerModule->IsMaxLevel() ? Localized("新的愿望") : string(); }
string EventCompletionParameter_Upgrade::OnGetDescription() {
    return PlayerModule->IsMaxLevel() ? Localized("愿望不会停。看看今天谁缺什么。") : string();
}
/// Whoever reads of wishes comes to them; whom a hand has led here goes on to whatever is useful.
NextStep EventCompletionParameter_Upgrade::OnNextStep() {
    return PlayerModule->IsMaxLevel() ? NextStep{} : NextStep::Meanwhile();
}

// ---- fields and workshops

void RecipeCondition::OnRead() {
    // The recipe takes the first place, so count and phase sit one further on than in
    // TimesCondition, whose OnRead can't be used here. "1101#4#Start" gives recipe 1101, four
    // times, phase Start.
    Recipe() = GetString(0);
    Times() = GetInt(1);
    ReadPhase(2);
}
void RecipeCondition::OnWrite() {
    WriteData(Recipe());
    // Count and phase must follow the recipe, as OnRead looks for them at places 1 and 2.
    TimesCondition::OnWrite();
}
int RecipeCondition::Statistic() { return Ever(statisticsKey, Recipe()); }
void RecipeCondition::OnJumpToTarget() { InputControlModule->JumpToBuildingObjectByType(BuildingObjectType::Farm); }
Ref<Sprite> RecipeCondition::OnGetIcon() {
    // A recipe without a row and a row without an icon end the same way, with the icon of the base
    // class.
    auto recipe = RecipeOf(Recipe());
    auto icon = recipe ? recipe->GetProductionIcon() : nullptr;
    return icon ? icon : TimesCondition::OnGetIcon();
}

EventCompletionParameter_Plant::EventCompletionParameter_Plant() : RecipeCondition(Statistic::Plant) {}
EventCompletionParameter_Harvest::EventCompletionParameter_Harvest() : RecipeCondition(Statistic::Harvest) {}
EventCompletionParameter_Production::EventCompletionParameter_Production() : RecipeCondition(Statistic::Production) {}

// Under Statistics an event of the phase Start is let through as well. This keeps the progress
// moving, which Statistic needs as one of its three numbers.
bool EventCompletionParameter_Plant::Fits(const List<Value>& values) {
    return RecipeCondition::Fits(values) || (eventActionType == EventActionType::Statistics && IsId(values, 0, PlantId) &&
                                                IsPhase(values, 1, EventActionType::Start));
}
int EventCompletionParameter_Plant::Statistic() {    // what grows already counts, too
    // Takes the largest of the three numbers, not their sum, so a planting that shows in more than
    // one is not counted twice. With 3 in the statistics, 2 in the progress and 5 growing, the
    // value is 5. The count of growing plants gets an empty string for any plant, where the cell
    // has "-1".
    return std::max({RecipeCondition::Statistic(), Progress(),
        SLGModule->GetPlayerSlgDiskData()->GetPlantingCount(PlantId == "-1" ? string() : PlantId)});
}
NextStep EventCompletionParameter_Plant::OnNextStep() { return NextStep::Sow(PlantId); }
NextStep EventCompletionParameter_Harvest::OnNextStep() { return NextStep::Reap(PlantId); }
NextStep EventCompletionParameter_Production::OnNextStep() {
    // Asks only for what is still missing: with a goal of 4 and a value of 1 it asks for 3.
    return NextStep::Make(ProductionId, GetCheckMaxValue() - GetCheckValue());
}
/// Those that stand already first.
static List<string> WorkshopsOf(const string& recipeId) {
    const auto recipes = BuildingObject_CombineCfg::Instance();
    // For "-1" the recipes unlocked at the player's level are taken, without the farm items, as
    // those belong to fields and not to workshops.
    const auto made = recipeId != "-1" ? List<string>{recipeId}
                                       : recipes->GetUnlockItemIds(ModuleControl::PlayerModule->GetLevel()).Where([&](auto& id) {
        return !recipes->IsFarmItem(id);
    });
    // AddOnce keeps a building that several recipes share from being listed twice, and recipes
    // without a row are passed over.
    List<string> buildings;
    for (auto& id : made)
        if (auto recipe = RecipeOf(id))
            for (auto& building : recipe->BuildingIds()) buildings.AddOnce(building);
    // The key is true for a building with no object in the town, and false sorts before true, so
    // those that stand come to the front.
    return buildings.SortBy([](auto& id) { return ModuleControl::SceneBuildModule->GetCellObjects(id).IsEmpty(); });
}
void EventCompletionParameter_Production::OnJumpToTarget() {
    const auto buildings = WorkshopsOf(ProductionId);
    // The jump itself is the test, so this needs Any to go through the list in order and stop at
    // the first jump that succeeds. If none does, the player is sent by way of the first workshop
    // in the list; an empty list does nothing.
    if (!buildings.Any([](auto& building) { return JumpTo::Building(building); }) && !buildings.IsEmpty())
        JumpTo::BuildingOrTell(buildings[0]);
}
Ref<Sprite> EventCompletionParameter_Production::OnGetIcon() {
    // Asks for the recipe's GetIcon, where RecipeCondition takes GetProductionIcon; without one it
    // goes straight to the base icon.
    auto recipe = RecipeOf(ProductionId);
    auto icon = recipe ? recipe->GetIcon() : nullptr;
    return icon ? icon : BaseEventCompletionParameter::OnGetIcon();
}

// ---- buildings

void EventCompletionParameter_Build::OnRead() {
    // A short cell only leaves a message; reading goes on and the fields take whatever the getters
    // give.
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
// The one place that ties a phase to a count: Start takes the buildings the player has, Complete
// and Statistics only the finished ones. StartTaskEvent, CheckTrigger and IsComplete all rely on
// it.
int EventCompletionParameter_Build::Recount() const {
    switch (eventActionType) {
    case EventActionType::Start: return PlayerModule->GetBuildingObjectCount(BuildId);
    case EventActionType::Complete:
    case EventActionType::Statistics: return PlayerModule->GetBuildingObjectCompleteCount(BuildId);
    }
    // Reached only if the phase is none of the three above.
    return 0;
}
bool EventCompletionParameter_Build::CheckTrigger(const List<Value>& values) {
    if (!IsText(values, 0, BuildId) || !IsPhase(values, 1, eventActionType)) return false;
    // The event says only that something has changed, and the number is counted anew. So an event
    // that is heard twice does not count twice.
    Progress(Recount());
    return true;
}
bool EventCompletionParameter_Build::IsComplete() {
    // The stored progress must be read before the new count overwrites it. Complete judges by the
    // new count, the other phases by the progress as it was before this call. With a goal of 2, a
    // stored 1 and a recount of 2, Complete is done at once, the others not before a later call.
    const int known = Progress(), now = Recount();
    Progress(now);
    return (eventActionType == EventActionType::Complete ? now : known) >= BuildCount;
}
void EventCompletionParameter_Build::OnJumpToTarget() {
    const auto row = TaskEventVO();
    // The row's own building goes before everything else, then the wish board for an entertainment
    // row; the cell's BuildId is used only if neither applies. The steps below work with this
    // target, which need not be the building that is counted.
    const string target = !row->BuildingId.empty() ? row->BuildingId
                          : row->IsEntertainment   ? string(BuildingObjectId::WishBoard)
                                                   : BuildId;
    // As many objects are in the town as the goal asks for, so there is nothing left to place and
    // the jump goes to what is there.
    if (SceneBuildModule->GetCellObjects(target).Count() >= BuildCount) return JumpTo::BuildingOrTell(target);
    // A target that follows from an earlier building is reached through that one, if it is in the
    // town. The target needs a row in BuildingObjectSceneInfoCfg, since LastLevelBuilding is read
    // from it at once.
    if (const string before = BuildingObjectSceneInfoCfg::Instance()->GetData(target)->LastLevelBuilding;
        !before.empty() && !SceneBuildModule->GetCellObjects(before).IsEmpty())
        return JumpTo::BuildingOrTell(before);
    // The building list is the last way left, and it stays shut until the build button is
    // unlocked.
    if (ObjectStateModule->IsUnlock(UnlockId::BuildButton)) InputControlModule->OpenBuildingUIList(target);
    else ObjectStateModule->ShowUnlockTips(UnlockId::BuildButton);
}
NextStep EventCompletionParameter_Build::OnNextStep() { return NextStep::Build(BuildId); }
Ref<Sprite> EventCompletionParameter_Build::OnGetIcon() {
    const auto row = TaskEventVO();
    // HasTaskNPC has to be asked before FirstTaskUnitId, here and in OnGetSketch, so keep the
    // tests in this order.
    return row->HasTaskNPC() ? SceneUnitCfg::Instance()->GetData(row->FirstTaskUnitId())->GetIcon()
                             : BuildingObjectSceneInfoCfg::Instance()->GetData(BuildId)->GetIcon();
}
string EventCompletionParameter_Build::OnGetSketch() {
    const auto row = TaskEventVO();
    return row->IsEntertainment && row->HasTaskNPC() ? Format(Localized("{0}的心愿"), NameOfFriend(row->FirstTaskUnitId()))
                                                     : string();
}

void EventCompletionParameter_BuildByTag::OnRead() {
    tag = GetString(0);
    number = GetInt(1);
}
void EventCompletionParameter_BuildByTag::OnWrite() {
    WriteData(tag);
    WriteData(number);
}
// Sets the progress from a fresh count and does not add to it. With four buildings of the tag
// counted it becomes 5, the goal of "HuaCao#5".
bool EventCompletionParameter_BuildByTag::CheckTrigger(const List<Value>& values) {
    if (!IsText(values, 0, tag)) return false;
    Progress(
        PlayerModule->GetBuildingObjectCountByBuildingTag(tag) + 1);    // one more than there are: the goals are written for that
    return true;
}
void EventCompletionParameter_BuildByTag::OnJumpToTarget() { LevelSceneView::Instance()->JumpToBuildingUIByTag(tag); }

// ---- other things the player does

void EventCompletionParameter_JumpStep::OnRead() {
    // The field JumpStepType hides the enum of the same name inside the class, so the enum needs
    // its leading `::`.
    JumpStepType = GetStringEnum<::JumpStepType>(0);
    JumpStep = GetInt(1);
    TargetId = GetString(2);
}
void EventCompletionParameter_JumpStep::OnWrite() {
    WriteData(JumpStepType);
    WriteData(JumpStep);
    WriteData(TargetId);
}
// Any takes an event without looking at its values. Otherwise the first value must be the type,
// and only Build and Production compare the second with TargetId; for the other types a target in
// the cell has no effect.
bool EventCompletionParameter_JumpStep::Fits(const List<Value>& values) {
    if (JumpStepType == ::JumpStepType::Any) return true;
    if (NumberAt(values, 0) != int(JumpStepType)) return false;
    const bool isOfTarget = JumpStepType == ::JumpStepType::Build || JumpStepType == ::JumpStepType::Production;
    return !isOfTarget || IsText(values, 1, TargetId);
}

void EventCompletionParameter_Sleep::OnJumpToTarget() { JumpTo::BuildingOrTell(BuildingObjectId::Tent); }
void EventCompletionParameter_FillGround::OnJumpToTarget() {
    LevelSceneView::Instance()->JumpToBuildingUIByTag(BuildingTagId::DiKuai_ZiDingYi);
}

void EventCompletionParameter_ClickUnit::OnRead() {
    unitId = GetString(0);
    // The count may be left out of the cell; number then keeps its value of 1.
    if (HasData(1)) number = GetInt(1);
}
void EventCompletionParameter_ClickUnit::OnWrite() {
    WriteData(unitId);
    WriteData(number);
}
// The unit has to be in the scene at this moment, so the answer can change while the task runs.
bool EventCompletionParameter_ClickUnit::OnIsCanJump() { return !unitId.empty() && UnitModule->GetSceneUnit(unitId); }
void EventCompletionParameter_ClickUnit::OnJumpToTarget() {
    BaseEventCompletionParameter::OnJumpToTarget();
    const auto unit = UnitModule->GetSceneUnit(unitId);
    // The base class's jump has already run by now; only the focus and the arrow need the unit.
    if (!unit) return;
    const Vector3 point = unit->GetTalkPoint();
    InputControlModule->FocusToPoint(point, true);
    // A unit that already has its click tip gets no arrow, so there are not two hints over it at
    // once.
    if (!UnitModule->HasSceneUnitHasClickTipsUI(unitId)) InputControlModule->ShowSceneArrowTips(point, 3);
}

// ---- how things are

int EventCompletLevelUp::GetCheckValue() { return PlayerModule->GetLevel(); }
int EventCompletLivabilityUP::GetCheckValue() { return PlayerModule->GetLivability(); }
// The jump is the next step carried out at once, so a change to OnNextStep changes both.
void EventCompletLivabilityUP::OnJumpToTarget() { OnNextStep().Go(); }
NextStep EventCompletLivabilityUP::OnNextStep() { return NextStep::Beautify(); }

/// The wishes that are open, and those of them that are fulfilled.
static int CountWishes(const Ref<BaseTaskEventModule>& module, bool withRunning) {
    return module->GetTaskEventCfg()
        ->GetDataList()
        .Where([&](auto& row) {
        // Rows that are no wishes drop out before their state is asked for. With two wishes
        // complete and three running, the count is 2 without the running ones and 5 with them,
        // which gives the group's value and its maximum.
        if (!row->IsEntertainment) return false;
        const auto state = module->GetTaskEventState(row->TaskEventId);
        return state == TaskEventState::Complete || (withRunning && state == TaskEventState::Running);
    }).Count();
}
int EventCompletionParameter_TaskEventGroup::GetCheckValue() { return CountWishes(GetTaskModule(), false); }
int EventCompletionParameter_TaskEventGroup::GetCheckMaxValue() { return CountWishes(GetTaskModule(), true); }
void EventCompletionParameter_TaskEventGroup::OnJumpToTarget() { JumpTo::BuildingOrTell(BuildingObjectId::WishBoard); }
Ref<Sprite> EventCompletionParameter_TaskEventGroup::OnGetIcon() {
    return taskEventId == TaskEventId::EntertainmentBuildings
               ? BuildingObjectSceneInfoCfg::Instance()->GetData(BuildingObjectId::WishBoard)->GetIcon()
               : BaseEventCompletionParameter::OnGetIcon();
}
string EventCompletionParameter_TaskEventGroup::OnGetDescription() {
    // The unit named by WishModule goes first. Only if there is none does the first waiting
    // building with a unit of its own supply one, and later buildings don't replace it.
    string unit = WishModule->GetWishWaitSceneUnitId();
    for (auto& building : BaseModule::WishDiskData()->GetWishWaitBuildingList()) {
        const auto friends = BuildingObjectSceneInfoCfg::Instance()->GetData(building)->InteractiveSceneUnit;
        if (unit.empty() && !friends.IsEmpty()) unit = friends[0];
    }
    // With nobody waiting the text stays empty, and NameOfFriend is not called with an empty id.
    return unit.empty() ? string() : Format(Localized("{0}在愿望栏上写下了心愿，快去看看吧！"), NameOfFriend(unit));
}
