#include "config/items/ItemSourceCfg.h"
#include "modules/ModuleControl.h"
#include "town/build/InputControlModule.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(ItemSourceVO, Object, Id, ItemId, SourceType, SourceParameter, Desc);
DESCRIBE(ItemSourceCfg, BaseConfig);

void ItemSourceCfg::OnParserEndHandle() { for (auto& row : ConfigList()) sourcesOfItem[row->ItemId].Add(row); }

void ItemSourceVO::OnJumpTo() const {
    auto& windows = ModuleControl::UIExtensionModule;
    switch (SourceType) {
        case ItemSourceType::Building: ModuleControl::InputControlModule->JumpToBuildingObject(SourceParameter); return;
        case ItemSourceType::Window: case ItemSourceType::ActivityWindow: windows->ShowWindow(SourceParameter); return;
        case ItemSourceType::ShopWindow: windows->ShowWindow("ShopWindow"); return;
        case ItemSourceType::FishingRewardWindow: windows->ShowWindow("FishingRewardWindow"); return;
        case ItemSourceType::FishingShopWindow: windows->ShowWindow("FishingShopWindow"); return;
        default: return;
    }
}
