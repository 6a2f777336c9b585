/*
 * Shows the panel of a tapped building and leads its repair or upgrade. OnUpdateIsActive decides
 * whether the selected object belongs to this panel, and UpdateShowData fills it from the
 * configuration and the player's state. A repair goes from OnClickLevelUp through WhyNotRepair to
 * a window that asks, and from its confirm action to FixUp. LevelUp instead pays coins and
 * replaces the building directly. Both find their target through the next level of the selected
 * object.
 */
#include "town/build/ui/BuildingInfoUI.h"
#include "config/items/ItemCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/CleanObstacleWindow.h"
#include "town/build/InputControlModule.h"
#include "town/build/RepairBridgesWindow.h"
#include "town/build/ui/BuildSkinUI.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/TopMiddleMessage.h"
#include "util/VokTool.h"

DESCRIBE(BuildingInfoUI, BaseCellViewUI, buildingName, nameShow, levelUpShow, (LayoutParent), (taskEventTips), livableShow,
    (livableSizeChangeList), livableLabel, (descLabel), (lookShow), OnClickLevelUp, LevelUp, OnClickChangeSking);

static string NextLevel(const CellObject& object) {
    return BuildingObjectSceneInfoCfg::Instance()->GetNextLevelBuilding(object.buildingObjectId);
}
// Looks before it reads, so a building without a row gives null, which the callers test for.
static Ref<BuildingObject_DataVO> DataOf(const string& buildingId) {
    auto table = BuildingObject_DataCfg::Instance();
    return table->HasData(buildingId) ? table->GetData(buildingId) : nullptr;
}
static Ref<BuildingObject_UnlockVO> UnlockOf(const string& buildingId) {
    return BuildingObject_UnlockCfg::Instance()->ConfigList().Find(
        [&](auto& row) { return row->UnlockBuildingId == buildingId; });
}

// ---- when it is seen

bool BuildingInfoUI::OnUpdateIsActive(bool isOpen) {
    // The code below uses the selected object unchecked and so relies on the base having refused
    // when there is none.
    if (!BaseCellViewUI::OnUpdateIsActive(isOpen)) return false;
    const auto object = SelectCellObject();
    const auto views = InputControlModule->GetCellViewSystem();
    const string uid = object->GetUId();
    if (SLGModule->HasFarmItem(uid) || !PlayerModule->IsBuildingTimeEnd(uid) || object->IsObstacle()) return false;
    for (auto type : {BuildingViewType::Fountain, BuildingViewType::Combine, BuildingViewType::Farm})
        if (views->IsCellViewType(type)) return false;
    // Ships keep this panel away just as long as one of them still needs items.
    if (views->IsCellViewType(BuildingViewType::Ships) &&
        SLGModule->GetShipDatas().Any([](auto& ship) { return !ship->needItems.IsEmpty(); }))
        return false;
    if (taskEventTips)
        taskEventTips->SetActive(TaskModule->GetRuningTaskEventList().Any(
            [&](auto& id) { return TaskEventCfg::Instance()->GetTaskVuildingID(id) == object->buildingObjectId; }));
    return true;
}
void BuildingInfoUI::OnShow() {
    BaseCellViewUI::OnShow();
    UpdateShowData();
}
void BuildingInfoUI::OnCellViewChangedHandle() {
    // A closed panel can skip the change, because OnShow fills it afresh.
    if (IsInited() && IsOpen()) UpdateShowData();
}

void BuildingInfoUI::UpdateShowData() {
    const auto object = SelectCellObject();
    if (!object) return;
    const auto row = object->ConfigData();
    const bool isResting = EveningPartyModule->GetIsInRestState();
    // A name that the configuration hides is shown all the same during the rest state.
    nameShow->SetActive(!row->HideBuildingName || isResting);
    buildingName->ChangeText(row->BuildingName);
    if (descLabel) {
        descLabel->ChangeText(row->Desc);
        descLabel->entity->SetActive(!row->Desc.empty());
    }

    // The button needs a next level that is not marked as coming and has both an unlock row and a
    // data row. Without either row OnClickLevelUp would return without opening a window.
    const string next = NextLevel(*object);
    // On a friend's island nobody pays for repairs
    levelUpShow->SetActive(!next.empty() && !BuildingObjectSceneInfoCfg::Instance()->GetData(next)->IsComing() &&
                           UnlockOf(next) && DataOf(next) && object->buildingObjectId != BuildingObjectId::Obstacle &&
                           !isResting && !SceneBuildModule->IsFriendMode());

    if (lookShow) lookShow->SetActive(!SceneBuildModule->IsFriendMode() && BuildSkinSelectUIControl::HasChoice(object));

    const int livability = LivabilityWindow::LivabilityOf(object->buildingObjectId);
    // Comfort shows from 1 upward and on a completed building: one with 5 that is still being
    // built shows none.
    const bool isLivable = livability >= 1 && PlayerModule->IsBuildingComplete(object->GetUId());
    livableShow->SetActive(isLivable);
    livableLabel->ChangeText(livability);
    // The height stays. The width is 400 beside the comfort display and 755 when that is hidden.
    for (auto& rect : livableSizeChangeList) rect->Size({isLivable ? 400.0f : 755.0f, rect->Size().y});

    if (!LayoutParent) return;
    // Has to come after the three have been switched above, since it reads their state; with all
    // of them hidden the frame goes too.
    LayoutParent->SetActive(nameShow->IsActive() || levelUpShow->IsActive() || isLivable);
    // The rebuild waits for the next frame, when the texts and switches of this one are in place.
    // The handle is weak, so waiting does not keep the panel alive.
    BehaviorActionModule::Instance()->NextFrame({Weak(this), &BuildingInfoUI::RebuildLayout});
}
void BuildingInfoUI::RebuildLayout() { VokTool::ForceRebuildLayoutImmediate(LayoutParent); }

void BuildingInfoUI::OnClickChangeSking() {
    const auto object = SelectCellObject();
    if (!object) return;
    auto param = New<BuildSkinSelectWindowData>();
    param->BuildingCellObject = object;
    BuildSkinSelectWindow::Instance()->Show(param);
}

// ---- a broken one

/// The first thing that is still missing; empty when the work can begin.
string BuildingInfoUI::WhyNotRepair(const Ref<CellObject>& object) const {
    const string& id = object->buildingObjectId;
    // These two ruins can lie under an obstacle themselves, so every point they cover is looked
    // at, before the surroundings are.
    if ((id == BuildingObjectId::FountainRuins || id == BuildingObjectId::MineRuins) &&
        SceneBuildModule->GetCellObjectPoints(object).Any([](auto& point) { return SceneBuildModule->IsObstacle(point); }))
        return "移除障碍后可修复建筑";
    if (SLGModule->CheckHasObstacleObject(object)) return "移除周围障碍后可修复建筑";
    const auto unlock = UnlockOf(NextLevel(*object));
    // No reason is given when a row is missing; OnClickLevelUp tests for the rows again and stops
    // there.
    if (!unlock || !DataOf(unlock->UnlockBuildingId)) return {};
    // Level, task and building are asked in this order and the first failure is the one told. A
    // player of level 3 facing an UnlockLevel of 5 hears of the level even if the building is
    // missing too. An UnlockLevel of 0 asks for nothing.
    if (unlock->UnlockLevel > 0 && PlayerModule->GetLevel() < unlock->UnlockLevel)
        return Format(Localized("该建筑将在{0}级解锁"), unlock->UnlockLevel);
    // CollectEnd is the one state that counts as done; in any other the task is still named.
    if (const string& task = unlock->UnlockTaskEvent;
        !task.empty() && TaskModule->GetTaskEventState(task) != TaskEventState::CollectEnd)
        return Format(Localized("需要完成：{0}"), TaskEventCfg::Instance()->GetData(task)->GetSketch());
    if (const string& building = unlock->UnlockBuilding; !building.empty() && !PlayerModule->IsBuildingCompleteById(building))
        return Format(Localized("需要建造：{0}"), BuildingObjectSceneInfoCfg::Instance()->GetData(building)->BuildingName);
    return {};
}

void BuildingInfoUI::OnClickLevelUp() {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    const auto object = SelectCellObject();
    if (!object) return;
    // A reason ends the press with a message, before any window opens.
    if (const string reason = WhyNotRepair(object); !reason.empty()) return TopMiddleMessage::Show(reason);
    const auto unlock = UnlockOf(NextLevel(*object));
    const auto data = DataOf(NextLevel(*object));
    if (!unlock || !data) return;
    Log("needLevel: {0}{1}", unlock->GetUnlockName(), unlock->UnlockLevel);

    auto param = New<CleanObstacleParam>();
    param->title = Localized("修复建筑");
    param->content = Format(Localized("消耗以下材料修复{0}"), object->ConfigData()->BuildingName);
    param->itemCounts = data->CompleteNeedItem;
    param->itemCounts.Add(ItemCount::Of(ItemId::Coin, data->NeedItem));
    param->needLevel = unlock->UnlockLevel;
    // WhyNotRepair does not look at livability, so the window is where this need is handed on.
    param->needLivability = unlock->UnlockLivability;
    // The window gets the time after the building buff, not the plain one of the table.
    param->needTime = BuffModule->GetBuffValueByType(BuffType::Accelerate_Build, data->NeedTime);
    // The one that was asked about: its panel may have closed by the time the player has paid
    param->confirmAction = {nullptr, [object] { FixUp(object); }};
    // Bridges ask in a window of their own, with the same parameters.
    const bool isBridge = BuildingObject_CleanObstacleCfg::Instance()->BridgesId.Contains(object->buildingObjectId);
    (isBridge ? Ref<CleanObstacleWindow>(RepairBridgesWindow::Instance()) : CleanObstacleWindow::Instance())
        ->ShowAddWindow(param);
}

void BuildingInfoUI::FixUp(const Ref<CellObject>& object) {
    if (!object) return LogError("没有选中建筑");
    ModuleControl::InputControlModule->FixUpBuilding(object);
}

// Takes the coins first and gives them back if the replacement fails. Pay also receives this
// method as a callback, so it must be able to run again from the top; that is why object, next
// level and price are read anew on each run.
void BuildingInfoUI::LevelUp() {
    const auto object = SelectCellObject();
    const string next = object ? NextLevel(*object) : string();
    if (next.empty()) return;
    const auto data = DataOf(next);
    // Without a data row the price is 0, and then there is nothing to give back either.
    const int price = data ? data->NeedItem : 0;
    const auto cost = ItemCount::Of(ItemId::Coin, price);
    if (!ItemModule->Pay({cost}, {this, &BuildingInfoUI::LevelUp}, CurrencyConsumptionType::UpgradeBuilding, next)) return;
    // The local reference keeps the object for the replacement, whatever closing does to the
    // selection.
    BtnCloseView();
    // With a price of 300, a failed replacement returns 300 coins.
    if (!SceneBuildModule->ReplaceBuildingObject(object, next, "", true, true) && price > 0) ItemModule->AddItem(cost);
}
