#include "config/town/BuildingObject_UnlockCfg.h"
#include "save/DataFactory.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/map/PlayerBuildingDiskData.h"

/// Where a building stands in the menu: the first number that differs decides, the smaller one is first.
using Place = std::array<float, 8>;

void BuildingSelectList::Sort(Rows& rows) const {
    const auto seen = DataFactory::Instance()->BuildingFirstSeenDiskData;
    const bool isCollection = buildingTag == BuildingTagId::RenGong;
    const float direction = sortingOrder ? 1.0f : -1.0f;

    const auto placeOf = [&](const Ref<BuildingObjectSceneInfoVO>& row) -> Place {
        const string& id = row->BuildingId;
        const auto data = BuildingObject_DataCfg::Instance()->GetData(id);
        const auto offer = BuildingOffer::Of(id);
        const int task = BuildingOffer::TaskIndex(id);
        // New ones, those that a task asks for and fields come first in every order
        const float isNew = seen->GetBuildingFirstSeen(id) ? 0.0f : 1.0f;
        const float tasks = task < 0 ? 1e6f : float(task);
        const float field = id == BuildingObjectId::Farm ? 0.0f : 1.0f;
        // What can be had, what waits, what has no way to be had
        const float unlock = offer.unlocks.IsEmpty() ? 2.0f : offer.unlocks[0] == offer.missing ? 1.0f : 0.0f;
        const float level = offer.unlocks.IsEmpty() ? 0 : float(offer.unlocks[0]->UnlockLevel);
        const float own = isCollection ? -float(offer.owned) : float(offer.owned);
        const float rarity = isCollection ? -float(data->Rarity) : 0;
        const float price = direction * float(data->NeedItem);
        const float area = row->FloorSpace ? -direction * row->FloorSpace->X * row->FloorSpace->Y : 0;
        switch (sortingType) {
        case SelectBuildingSortingType::Count: return {isNew, tasks, field, rarity, -direction * own, unlock, level};
        case SelectBuildingSortingType::Price: return {isNew, tasks, field, unlock, own, price, level, rarity};
        case SelectBuildingSortingType::Area: return {isNew, tasks, field, own, area, unlock, rarity, level};
        default: return {isNew, tasks, field, direction * rarity, direction * unlock, direction * own, direction * level};
        }
    };
    auto placed = rows.Select([&](auto& row) { return std::pair(placeOf(row), row); });
    placed.SortBy([](auto& one) { return one.first; });
    rows = placed.Select([](auto& one) { return one.second; });
}
