/*
 * Works out how many of a building the player may still have, and what stands in the way. Of
 * gathers stock, upgrade, plan and unlock rows into one value that the card and the sorting read.
 * TaskIndex finds the task that asks for a building, and AskForMaterials puts the costs before the
 * player and hands over the build action as the confirmation.
 */
#include "town/build/ui/BuildingOffer.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "items/ItemModule.h"
#include "items/PropAlertWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "tasks/conditions/TownConditions.h"

BuildingOffer BuildingOffer::Of(const string& buildingId) {
    auto& player = ModuleControl::PlayerModule;
    BuildingOffer offer;
    offer.owned = player->GetBuildingObjectCount(buildingId);
    offer.stored = player->GetStorageBuildingObjectCount(buildingId);
    offer.isUpgrade = !BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->LastLevelBuilding.empty();
    offer.unlocks = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
    if (!offer.unlocks.IsEmpty())
        if (const string& plan = offer.unlocks[0]->UnlockItemId; !plan.empty()) {
            offer.isPrize = true;
            offer.hasPlan = ModuleControl::ItemModule->HasItem(plan);
        }
    // Rows that hold add up, and the first that does not becomes `missing`: a held 2 and an open 3
    // give an allowance of 2. Once a row grants -1 the allowance stays there, as adding 2 to it
    // would make a limit of 1.
    for (auto& unlock : offer.unlocks) {
        if (!player->HasTriggerBuildingUnlock(unlock->TriggerId)) {
            if (!offer.missing) offer.missing = unlock;
        } else if (unlock->UnlockCount == -1) offer.allowance = -1;
        else if (offer.allowance != -1) offer.allowance += unlock->UnlockCount;
    }
    return offer;
}

int BuildingOffer::TaskIndex(const string& buildingId) {
    return ModuleControl::TaskModule->GetNeedTipsBuildingEvent().FindIndex([&](auto& taskId) {
        const auto task = TaskEventCfg::Instance()->GetData(taskId);
        // Tasks without an event value or of another sort give null here and are passed over.
        const auto wish =
            task->TaskEventValue ? As<EventCompletionParameter_Build>(task->TaskEventValue->EventCompletionParameter) : nullptr;
        return wish && wish->BuildId == buildingId;
    });
}

void BuildingOffer::AskForMaterials(const List<Ref<ItemCount>>& costs, const Action<>& build) {
    auto param = New<PropAlertParam>();
    param->title = Localized("消耗建材");
    param->content = Localized("消耗以下材料开始建造");
    param->itemCounts = costs;
    param->showCoinStorage = param->unEnoughtShowItems = true;
    param->confirmAction = build;
    PropAlertWindow::Instance()->ShowAddWindow(param);
}
