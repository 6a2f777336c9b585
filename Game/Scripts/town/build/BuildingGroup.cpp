/*
 * Puts up several new buildings in one go. The constructor compares what is wanted with the stock
 * and adds up the price of the rest; PutUp checks the rules, then either pays in coins or leaves
 * the question to a window; Place uses up the stock and enters each copy in the town.
 */
#include "town/build/BuildingGroup.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/EveningPartyModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"

// Keeps one entry per item, so Coins can take the first coin entry for the whole sum.
static void AddCost(List<Ref<ItemCount>>& costs, const string& itemId, int count) {
    if (auto known = costs.Find([&](auto& cost) { return cost->ItemId == itemId; })) known->Count += count;
    else costs.Add(ItemCount::Of(itemId, count));
}

BuildingGroup::BuildingGroup(const List<Ref<CellObject>>& all) : copies(all.Where([](auto& copy) { return bool(copy); })) {
    Dictionary<string, int> wanted;
    for (auto& copy : copies) ++wanted[copy->buildingObjectId];
    for (auto& [id, count] : wanted) {
        // Five wanted with two in stock leaves three to buy; at a NeedItem of 100 that adds 300
        // coins.
        const int missing = count - PlayerModule->GetStorageBuildingObjectCount(id);
        if (missing <= 0) continue;
        bought[id] = missing;
        // A kind without a row stays in `bought` at no cost, and WhyNot then reports it as locked.
        if (!BuildingObject_DataCfg::Instance()->HasData(id)) continue;
        const auto row = BuildingObject_DataCfg::Instance()->GetData(id);
        AddCost(costs, ItemId::Coin, missing * row->NeedItem);
        for (auto& item : row->CompleteNeedItem) AddCost(costs, item->ItemId, missing * item->Count);
    }
}

optional<int> BuildingGroup::Coins() const {
    if (bought.IsEmpty()) return {};
    const auto coins = costs.Find([](auto& cost) { return cost->ItemId == ItemId::Coin; });
    return coins ? coins->Count : 0;
}

string BuildingGroup::WhyNot() const {
    if (bought.IsEmpty()) return {};
    if (EveningPartyModule->GetIsInRestState()) return Localized("河狸下班啦，请在帐篷休息至白天~");
    for (auto& [id, count] : bought) {
        const auto offer = BuildingOffer::Of(id);
        const string name = Localized(BuildingObjectSceneInfoCfg::Instance()->GetData(id)->BuildingName);
        // Nothing allowed and nothing stored counts as locked, which is told apart from a limit
        // that is merely used up.
        if (!BuildingObject_DataCfg::Instance()->HasData(id) || (offer.allowance == 0 && offer.stored == 0))
            return Format(Localized("{0}还没有解锁"), name);
        if (offer.isUpgrade) return Localized("该建筑暂不可用");
        // The whole group counts at once: with an allowance of 5 and 3 owned, buying 2 passes and
        // buying 3 is refused.
        if (!offer.IsUnlimited() && offer.owned + count > offer.allowance)
            return Format(Localized("{0}最多只能放置{1}个"), name, offer.allowance);
    }
    return {};
}

bool BuildingGroup::PutUp(const Action<>& onPlaced) {
    if (const string reason = WhyNot(); !reason.empty() && GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode)
        return TopMiddleMessage::Show(reason), false;
    // The group is copied into the action, since the answer in the window may come after the
    // caller's own group is gone.
    const Action<> place{nullptr, [group = *this, onPlaced] {
        group.Place();
        onPlaced();
    }};
    // One cost other than coins sends the full list to the window. False then means only that
    // nothing stands yet.
    if (costs.Any([](auto& cost) { return cost->ItemId != ItemId::Coin; })) {
        BuildingOffer::AskForMaterials(costs, place);
        return false;
    }
    const int price = Coins().value_or(0);
    if (price > 0 && !ItemModule->Pay(costs, {}, CurrencyConsumptionType::BuyDecoration, bought.begin()->first)) return false;
    if (price > 0) Log("批量购买 {0} 个建筑，消耗 {1} 金币", copies.Count(), price);
    place();
    return true;
}

void BuildingGroup::Place() const {
    Dictionary<string, List<string>> stored;
    Dictionary<string, int> tags;
    for (auto& copy : copies) {
        const string& id = copy->buildingObjectId;
        // The stock is read once per kind and used up from this list, so two copies of a kind
        // don't take the same uid. When it runs out, the copy keeps the uid it came with.
        if (!stored.Contains(id)) stored[id] = PlayerModule->GetStorageBuildingObjects(id);
        if (auto& uids = stored[id]; !uids.IsEmpty()) {
            copy->buildingUId = uids[0];
            uids.RemoveAt(0);
        }
        copy->SetActiveOutline(false);
        SceneBuildModule->CheckSave(copy);    // the grid reads its place there
        SceneBuildModule->AddSceneCellObject(copy);
        SceneBuildModule->UpdateGroundByCellObject(copy, false);
        TaskModule->TriggerTaskEvent(TaskEventType::Build, {id, int(EventActionType::Start)});
        ++tags[copy->ConfigData()->BuildingTag];
    }
    // Build is told once per copy, this event once per tag with the sum.
    for (auto& [tag, count] : tags) TaskModule->TriggerTaskEvent(TaskEventType::BuildByTag, {tag, count});
    SceneBuildModule->CheckSave();
    SceneBuildModule->SaveSceneBuildData();
    InputControlModule->SaveWhatStands();
}
