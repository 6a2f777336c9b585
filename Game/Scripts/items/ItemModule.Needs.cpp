/*
 * Works out how many more of an item the player can still put to use. GetNeedFor asks
 * AllThatAreNeeded for the total, held ones included, then takes off the stock and caps the rest
 * at GetRoomFor. The total comes from the first rule that fits the id; the counting rules add up
 * the costs of steps that friends, seats or lessons have yet to take. Endless marks needs without
 * such a total and is passed on without subtraction.
 */
#include "animals/AnimData.h"
#include "animals/AnimalAttributeUI.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/items/BuffInstituteCfg.h"
#include "fishing/FishingModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"

// What things are good for. Most are used up for ever; some only until all is reached that they are for.

using Modules = ModuleControl;
constexpr int Endless = std::numeric_limits<int>::max();

static int CountIn(const List<Ref<ItemCount>>& costs, const string& itemId) {
    return costs.Sum([&](auto& cost) { return cost->ItemId == itemId ? cost->Count : 0; });
}
/// As he lives here, or as he will move in.
static Ref<AnimData> Friend(const string& unitId) {
    // The stranger is only read for its levels and is not added to AnimalModule, so asking about a
    // need unlocks nobody.
    if (auto known = Modules::AnimalModule->GetAnimalData(unitId)) return known;
    auto stranger = New<AnimData>();
    stranger->npcUnit = unitId;
    return stranger;
}

// Costs are keyed by the star they start from: at star 2 of 5 the entries 2, 3 and 4 count, while
// 0 and 1 are paid.
static int ForStars(const AnimalStarLevelUpVO& stars) {
    int sum = 0;
    const auto animal = Friend(stars.NpcUnit);
    for (auto& [star, costs] : stars.startLebelUpDepletion)
        if (star >= animal->StarLevel() && star < animal->maxStarLevel()) sum += CountIn(costs, stars.NeedItem);
    return sum;
}
/// Nothing when no stage costs it.
static optional<int> ForStages(const string& itemId) {
    optional<int> sum;
    for (auto& row : AnimalAdvancedLevelUpCfg::Instance()->ConfigList()) {
        // The stage equal to the reached one is still to be paid, so a friend at 3 adds stages 3
        // and up. Passed stages add 0 yet give sum a value, which tells an item no longer needed
        // from one that no stage costs.
        const int reached = Friend(row->NpcUnit)->AdvancedLevel();
        for (int stage = 1; !row->GetAdvancedLevelUP(stage).IsEmpty(); ++stage)
            if (const int count = CountIn(row->GetAdvancedLevelUP(stage), itemId); count > 0)
                sum = sum.value_or(0) + (stage >= reached ? count : 0);
    }
    return sum;
}
static int ForStrength(const AttributesUpMateria& fruit) {
    const bool isWanted = AnimalAttributesCfg::Instance()->ConfigList().Any([&](auto& row) {
        const auto now = AnimalAttributeData::Of(*Friend(row->NpcUnit), fruit.attributesState);
        return row->AttributesUpItem.Contains(fruit.id) && now->value < now->valueMax;
    });
    return isWanted ? Endless : 0;
}
static int ForSeats() {
    int sum = 0;
    for (auto& seat : FishingAnimalSlotCfg::Instance()->ConfigList())
        if (!Modules::FishingModule->CheckIsAnimalSlotUnlocked(seat->SlotId))
            sum += CountIn({seat->NeedItem}, ItemId::FishingAnimalSlot);
    return sum;
}
static int ForLessons() {
    int sum = 0;
    for (auto& lesson : BuffInstituteCfg::Instance()->ConfigList()) {
        const auto& steps = lesson->GetNeedItems();
        // A buff at stage 2 has used steps 0 and 1, so counting starts at index 2.
        for (int step = Modules::BuffModule->GetBuffStage(lesson->BuffId); step < steps.Count(); ++step)
            sum += CountIn(steps[step], ItemId::BuffPoint);
    }
    return sum;
}

/// With those that the player has.
static int AllThatAreNeeded(const ItemVO& item) {
    const auto stars = AnimalStarLevelUpCfg::Instance();
    const string& id = item.ItemId;
    if (id == ItemId::FishingAnimalSlot) return ForSeats();
    if (id == ItemId::BuffPoint) return ForLessons();
    if (id == ItemId::AnimalStone) {    // keepsakes are all they buy
        // Goes back through GetNeedFor for each keepsake, so stock and room count too. This would
        // not end if a star row named the stone itself as its NeedItem.
        const bool isWanted =
            stars->ConfigList().Any([](auto& row) { return Modules::ItemModule->GetNeedFor(row->NeedItem) > 0; });
        return isWanted ? Endless : 0;
    }
    if (stars->IsNeedItem(id)) return ForStars(*stars->GetData(stars->GetUnitId(id)));
    if (auto fruit = Modules::AnimalModule->GetAttributesUpMateriaInfo(id)) return ForStrength(*fruit);
    // Zero is an answer as well: it ends the search here, so badges that no friend can use do not
    // fall through to Endless. Coin passes on to the last rule even if a stage costs it.
    if (const auto badges = ForStages(id); badges && id != ItemId::Coin)
        return *badges > 0 && id == ItemId::Mushroom ? Endless : *badges;    // mushrooms stand in for the badges, too
    const auto gear = FishingShopItemCfg::Instance()->FindFishingShopVOByItemId(id);
    const bool isWorn = item.ItemType == ItemType::BattlePass;    // frames and stickers, too
    const bool isKept = gear && !gear->AdjustableQuantity;        // what is used up is sold by the number
    return isWorn || isKept ? 1 : Endless;
}
int ItemModule::GetNeedFor(const string& itemId) const {
    const int all = AllThatAreNeeded(*GetItemVO(itemId));
    // With 165 needed in all, 160 held leave 5, and 300 held leave 0 rather than -135.
    return std::min(GetRoomFor(itemId), all == Endless ? all : std::max(all - GetItemCount(itemId), 0));
}
