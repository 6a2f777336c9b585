/*
 * Leads the player to a place where an item can be had. The rows are grouped by item after
 * reading; a row then tells whether its place is open and, on a jump, opens a window or moves to a
 * building. OnJumpTo asks CheckEffective first, so a place that is not open ends the jump.
 */
#include "config/items/ItemSourceCfg.h"
#include "fishing/windows/FishingShopWindow.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/shop/ShopWindow.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "town/build/InputControlModule.h"
#include "tasks/activities/ActivityWindow.h"
#include "town/build/JumpTo.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"

DESCRIBE(ItemSourceVO, Object, Id, ItemId, SourceType, SourceParameter, Desc);
DESCRIBE(ItemSourceCfg, BaseConfig);

void ItemSourceCfg::OnParserEndHandle() {
    sourcesOfItem.Clear();
    for (auto& row : ConfigList()) sourcesOfItem[row->ItemId].Add(row);
}

string ItemSourceVO::GetSourceId() const {
    switch (SourceType) {
    case ItemSourceType::Window:
    case ItemSourceType::Building: return SourceParameter;
    case ItemSourceType::Conversion: return ItemId;
    case ItemSourceType::Currency: return {};
    default: return NameOf(SourceType);    // the window of that name
    }
}
bool ItemSourceVO::CheckEffective() const {
    switch (SourceType) {
    // A building counts as reachable when the player has at least one of it.
    case ItemSourceType::Building: return ModuleControl::PlayerModule->GetBuildingObjectCount(SourceParameter) > 0;
    case ItemSourceType::Currency: return ModuleControl::ObjectStateModule->IsUnlock(UnlockId::ShopingButton);
    case ItemSourceType::ActivityWindow: return ModuleControl::ObjectStateModule->IsUnlock("DynamicActivitiesButton");
    default: return true;
    }
}
/// Puts everything away that stands between the player and where he wants to go.
static void CancelBuilding() {
    Visitor::Window->CloseAll(true);
    ModuleControl::InputControlModule->CancelPickUpBuilding();
}
void ItemSourceVO::OnJumpTo() const {
    if (!CheckEffective()) {
        // Other closed sources end the jump without a word.
        if (SourceType == ItemSourceType::ActivityWindow) TopMiddleMessage::Show("活动暂未解锁");
        return;
    }
    switch (SourceType) {
    case ItemSourceType::None:
    // Currency leads nowhere even when its button is unlocked, and GetSourceId gives it an empty
    // id.
    case ItemSourceType::Currency: return;
    case ItemSourceType::Building:
        // Windows and a picked-up building go first, then build mode ends, and the jump waits for
        // the end of the frame. The lambda copies the id, so it does not need this row when it
        // runs.
        CancelBuilding();
        if (ModuleControl::InputControlModule->IsBuildingMode()) ModuleControl::InputControlModule->ExitBuildMode();
        return ::BehaviorActionModule::Instance()->WaitForEndOfFrame({nullptr, [id = SourceParameter] { JumpTo::Building(id); }});
    // Closing comes before showing, or CloseAll would shut the shop as well.
    case ItemSourceType::ShopWindow: CancelBuilding(); return ShopWindow::ShowBuy(SourceParameter);
    case ItemSourceType::Conversion:
        // Without a param for this item nothing opens.
        if (auto param = ModuleControl::ItemModule->GetConversionWindowParam(ItemId, {}, true))
            ItemConversionWindow::Instance()->Show(param);
        return;
    case ItemSourceType::ActivityWindow: {
        auto param = New<ActivityUIParam>();
        param->activityId = SourceParameter;
        return ActivityWindow::Instance()->Show(param);
    }
    case ItemSourceType::FishingShopWindow: return FishingShopWindow::ShowBuy(SourceParameter);
    // Window opens what SourceParameter names; FishingRewardWindow goes by its own name.
    default: ModuleControl::UIExtensionModule->ShowWindow(GetSourceId());
    }
}
