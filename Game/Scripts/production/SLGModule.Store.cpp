/*
 * Works out how much the warehouse holds, what counts against that and how it grows. Capacity
 * comes from the global settings and the store level and then passes through the buffs. The load
 * is summed from the player's items at each question, so there is no counter to keep in step, and
 * the room checks compare the two. An upgrade runs from the price list through a confirmation
 * window to SceneBuildModule, and the store level rises only in the callback handed over there.
 */
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "items/PropAlertWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "town/build/InputControlModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

static Ref<GlobalSettingData> Settings() { return GlobalSettingCfg::Instance()->GetGlobalSettingData(); }
static string Text(const char* otherwise, const char* key) {
    return LocalizationManager::Instance()->CheckLocalization(otherwise, key);
}
static bool Is(const Ref<ItemCount>& item, ItemType type) { return ItemCfg::Instance()->IsItemType(item->ItemId, type); }
static int Sum(const List<Ref<ItemCount>>& items) {
    int sum = 0;
    for (auto& item : items) sum += item->Count;
    return sum;
}

// ---- how much it holds

int SLGModule::GetStoreMaxCount(int level) const {
    // The base share needs a finished store, the share per level does not. With a base of 50 and
    // 10 per level, level 3 gives 50 + 20 = 70, or 20 without the building. Levels count from 1,
    // so level 1 adds nothing.
    return (HasStoreBuilding() ? Settings()->DefaultWarehouseCapacity : 0) + Settings()->WarehouseCapacityByLevel * (level - 1);
}
int SLGModule::GetStoreMaxCountWithBuff(int level) const {
    return ToInt(BuffModule->GetBuffValueByType(BuffType::Capacity_Store, float(GetStoreMaxCount(level))));
}
int SLGModule::GetStoreMaxCount() const { return GetStoreMaxCountWithBuff(PlayerModule->GetStoreLevel()); }
bool SLGModule::HasStoreBuilding() const { return HasBuilding(BuildingObjectId::Store); }
// Only the first building of this kind is looked at, and one still under construction answers
// false. The empty test must come first, as owned[0] needs an entry.
bool SLGModule::HasBuilding(const string& buildingId) const {
    const auto owned = PlayerModule->GetBuildingObjectUIdList(buildingId);
    return !owned.IsEmpty() && PlayerModule->IsBuildingComplete(owned[0]);
}

// ---- what is in it

List<Ref<ItemCount>> SLGModule::GetProductItems() const {
    return GetItems().Where([](auto& item) { return item->Count >= 1 && Is(item, ItemType::Product); });
}
int SLGModule::GetStoreCount() const { return Sum(GetProductItems()); }
bool SLGModule::IsCanAddToStoreByCombineId(const string& combineId, const string&, int exCount) const {
    const auto& goods = BuildingObject_CombineCfg::Instance()->GetData(combineId)->Production;
    // A recipe without products is logged and refused, so it does not pass as one that needs no
    // room.
    if (goods.IsEmpty()) return LogError("Production has null :{0}", combineId), false;
    return IsCanAddToStore(exCount + Sum(goods));
}
bool SLGModule::IsStoreItem(const string& itemId) const {
    return ItemCfg::Instance()->GetData(itemId)->ItemType == ItemType::Product;
}
List<Ref<ItemCount>> SLGModule::GetPackageItems() const {
    return GetItems().Where([this](auto& item) {
        if (!Is(item, ItemType::Package)) return false;
        // Timing items are judged by the value left in them and not by their count, and
        // HideInStore is not asked. The call can also store a first value, see GetItemFloatValue.
        if (Is(item, ItemType::TimingItem)) return GetItemFloatValue(item->ItemId) > 0;
        return item->Count >= 1 && !ItemCfg::Instance()->GetData(item->ItemId)->HideInStore;
    });
}
int SLGModule::GetPackageItemCount() const {
    // Float items appear in the list above but are left out of this sum, as their count is not a
    // number of pieces to show.
    return Sum(GetPackageItems().Where([](auto& item) { return !Is(item, ItemType::FloatItem); }));
}
List<Ref<ItemCount>> SLGModule::GetCurrencyItems() const {
    return GetItems().Where([](auto& item) { return Is(item, ItemType::Currency); });
}

// ---- more room

static List<Ref<ItemCount>> LevelUpCosts() {
    // Each material costs as many pieces as the present level: at level 3 with two materials that
    // is 3 of both.
    return Settings()->WarehouseBuildingMaterials.Select(
        [level = ModuleControl::PlayerModule->GetStoreLevel()](auto& itemId) { return ItemCount::Of(itemId, level); });
}
bool SLGModule::CanStoreLevelUp() const { return ItemModule->ItemEnough(LevelUpCosts()); }
bool SLGModule::CanPayStoreLevelUp() const {
    const int shells = ItemModule->GetBuyPrice(ItemModule->GetMissing(LevelUpCosts()));
    return ItemModule->CheckConvertItemEnough(ItemCount::Of(ItemId::Shell, shells), false, 1);
}

static void AskForStore(const char* key) {
    AlertWindow::Show({.content = Text("需要建造仓库", key),
        .buttonType = AlertButtonType::confirm,
        .confirmAction = {nullptr, [] { ModuleControl::InputControlModule->OpenBuildingUIList(BuildingObjectId::Store); }}});
}

void SLGModule::CheckStoreLevelUp() const {
    if (HasStoreBuilding())
        TopMiddleMessage::Show(Text("仓库容量不足，去清理或升级一下仓库吧！", "UI_CheckStoreLevelUp_NotEnoughCapacity"));
    else AskForStore("UI_CheckStoreLevelUp_NeedBuildStore");
}

void SLGModule::ShowStoreLevelUp() {
    const int level = PlayerModule->GetStoreLevel();
    // Owning the building is enough here, even unfinished, while HasStoreBuilding also wants it
    // complete.
    if (PlayerModule->GetBuildingObjectUIdList(BuildingObjectId::Store).IsEmpty())
        return AskForStore("UI_ShowStoreLevelUp_NeedBuildStore");
    auto param = New<PropAlertParam>();
    param->itemCounts = LevelUpCosts();
    param->title = Text("升级仓库", "UI_ShowStoreLevelUp_Title");
    param->titleIcon = "Icon/PropAlertIcon/UpgradeHouse";
    param->content = Text("升级仓库容量至", "UI_ShowStoreLevelUp_Content") +
                     Format("<color=#5DCF3E>{0}</color>", GetStoreMaxCountWithBuff(level + 1));
    param->confirmAction = {this, [this, level] {
        SceneBuildModule->BuildingLevelUp(BuildingObjectId::Store, level, level + 1, {this, [this] {
            // The level goes up before the event is posted, so a listener that asks
            // GetStoreMaxCount gets the new capacity.
            PlayerModule->AddStoreLevel();
            SLGEventCenter->PostEvent(SLGEventName::StoreLevelUp);
        }});
    }};
    PropAlertWindow::Instance()->ShowAddWindow(param);
}
