/*
 * Turns the JSON texts inside a save into counts, averages the counts of several players and
 * writes either as lines for a keeper. One table, Counts, ties each plain number to its key in the
 * save and its name in the text, so a new number needs a member and a row there. Items, products
 * and tasks are open lists instead, which Named fills by id. Read expects a fresh object, since it
 * appends to these lists.
 */
#include "Figures.h"
#include "Design.h"
#include "Limits.h"
#include <algorithm>
#include <cmath>

namespace {
struct Count {
    int64_t PlayerStatisticsData::* member;
    const char *key, *name;    // in the save; for a keeper
};
}
// The order here is the order of the lines in Text. The level has no key, as Read takes it from
// PlayerDiskData.
static const vector<Count> Counts{{&PlayerStatisticsData::currentPlayerLevel, "", "level"},
    {&PlayerStatisticsData::submitOrder, "Order", "orders"}, {&PlayerStatisticsData::shipTradeCount, "Trade", "ship trades"},
    {&PlayerStatisticsData::drawCardCount, "Gacha", "wishes at the fountain"},
    {&PlayerStatisticsData::sendGiftCount, "GiveGift", "gifts"},
    {&PlayerStatisticsData::interactAnimalCount, "Interaction", "greetings"},
    {&PlayerStatisticsData::holdPartyCount, "HoldParty", "parties"},
    {&PlayerStatisticsData::clearLandCount, "CleanObstacle", "ruins cleared"},
    {&PlayerStatisticsData::animalAdvanceCount, "AnimalBreakthrough", "friends' new stages"},
    {&PlayerStatisticsData::settledAnimalCount, "AnimalSettled", "friends settled"},
    {&PlayerStatisticsData::useCultivateItemCount, "CultivateAnimals", "feedings"}};

namespace {
/// Entries by name, made when they are missing: they stay in the order in which they were met. A save may hold any
/// number of them.
template <class Entry> struct Named {
    // The reference lasts until the next new name, when the vector may move its entries. That is
    // why places holds indexes: the first name gets 0, the next new one 1.
    Entry& operator[](const string& wanted) {
        auto [place, isNew] = places.try_emplace(wanted, entries.size());
        if (isNew) entries.emplace_back().*name = wanted;
        return entries[place->second];
    }
    vector<Entry>& entries;
    string Entry::* name;
    // Begins empty, so the vector must be empty, too: names already in it would not be found and
    // would be added again.
    map<string, size_t> places = {};
};
}

// Missing, unreadable, refused by Limits or not an object: the caller gets an empty object in each
// case.
static json::object Record(const json::object& save, const char* name) {
    try {
        auto value = Limits::Parse(TextOf(save, string("DataFactory_") + name));
        return value && value->is_object() ? value->get_object() : json::object();
    } catch (const Refusal&) { return {}; }    // no game writes so much
}
static int Number(const json::value& value) {
    // A double beyond the range of int can't be converted, so it is clamped first; fractions are
    // cut, 2.9 to 2. Texts and other kinds count as 0.
    if (value.is_double()) return int(std::clamp<double>(value.get_double(), INT32_MIN, INT32_MAX));
    return value.is_int64() ? int(value.get_int64()) : 0;
}

bool PlayerStatisticsData::Read(const json::object& save) {
    // Level and tasks are read before the first return, so they are filled even when the result is
    // false.
    if (auto player = Record(save, "PlayerDiskData"); player.contains("level")) currentPlayerLevel = Number(player["level"]);
    // On an object that isn't const, [] adds a null for a missing member, and that is no array. A
    // running task of one player counts as 1.
    if (auto tasks = Record(save, "TaskDiskData"); tasks["runingTaskList"].is_array())
        for (auto& task : tasks["runingTaskList"].get_array()) taskRuningData.push_back({TextOf(task), 1});
    auto statistics = Record(save, "StatisticsDiskData");
    if (statistics.empty()) return false;
    if (!statistics["statisticsData"].is_object()) return true;
    Named items{itemStatisticsDataList, &ItemStatisticsData::itemId};
    Named products{productionStatisticsDataList, &ProductionStatisticsData::productionId};
    for (auto& [key, value] : statistics["statisticsData"].get_object()) {
        // What follows start in the key, or nothing if it begins otherwise: Item_Cost_12 gives 12
        // for Item_Cost_.
        auto after = [&, name = string(key)](const string& start) {
            return name.starts_with(start) ? optional(name.substr(start.size())) : std::nullopt;
        };
        // Added, not set: spending and gaining share one entry for each item, whichever key comes
        // first.
        if (auto item = after("Item_Cost_")) items[*item].costCount += Number(value);
        else if (auto item = after("GetItem_")) items[*item].getCount += Number(value);
        else if (auto product = after("Production_")) products[*product].number += Number(value);
        else
            for (auto& count : Counts)
                if (key == string(count.key) + "_") this->*count.member = Number(value);
    }
    return true;
}

PlayerStatisticsData PlayerStatisticsData::Average(const vector<PlayerStatisticsData>& players) {
    PlayerStatisticsData all;
    Named items{all.itemStatisticsDataList, &ItemStatisticsData::itemId};
    Named products{all.productionStatisticsDataList, &ProductionStatisticsData::productionId};
    Named tasks{all.taskRuningData, &TaskStatisticsData::taskEventId};
    // Sums first, and the division at the end is by all players. Who lacks an item so counts as 0:
    // 10 and none make 5.
    for (auto& player : players) {
        for (auto& count : Counts) all.*count.member += player.*count.member;
        for (auto& item : player.itemStatisticsDataList) {
            auto& sum = items[item.itemId];
            sum.costCount += item.costCount;
            sum.getCount += item.getCount;
        }
        for (auto& product : player.productionStatisticsDataList) products[product.productionId].number += product.number;
        for (auto& task : player.taskRuningData) tasks[task.taskEventId].runingCount += task.runingCount;
    }
    // Without players the division below would be by zero.
    if (players.empty()) return all;
    // 7 of two players is 3.5 and becomes 4, but 5 is 2.5 and becomes 2.
    auto rounded = [count = double(players.size())](
                       int64_t sum) { return int64_t(std::nearbyint(double(sum) / count)); };    // halves to the even one
    // Whole division, which cuts: 3 and 4 orders give 3, where the lists below would give 4.
    for (auto& count : Counts) all.*count.member /= int64_t(players.size());
    for (auto& item : all.itemStatisticsDataList)
        item.costCount = rounded(item.costCount), item.getCount = rounded(item.getCount);
    for (auto& product : all.productionStatisticsDataList) product.number = rounded(product.number);
    // Not rounded, as it is the share of players who have the task running: 1 of 4 gives 0.25.
    for (auto& task : all.taskRuningData) task.runingCount /= float(players.size());
    // The largest come first, so what Text leaves out of a long list is the smallest.
    std::ranges::sort(all.itemStatisticsDataList, std::greater(), &ItemStatisticsData::costCount);
    std::ranges::sort(all.productionStatisticsDataList, std::greater(), &ProductionStatisticsData::number);
    std::ranges::sort(all.taskRuningData, std::greater(), &TaskStatisticsData::runingCount);
    return all;
}

string PlayerStatisticsData::Text() const {
    // A text that still begins with item_Name_ is no name, so the id is shown.
    auto name = [](const string& id) {
        auto text = Design::English("item_Name_" + id);
        return text.starts_with("item_Name_") ? id : text;
    };
    string text;
    for (auto& count : Counts) text += "  " + string(count.name) + ": " + std::to_string(this->*count.member) + "\n";
    // An empty list leaves out its title as well, and entries after the first 1,000 are dropped.
    auto list = [&](const char* title, auto& entries, auto entry) {
        if (entries.empty()) return;
        text += string("  ") + title + ": ";
        constexpr size_t Most = 1000;
        for (size_t i = 0; i < std::min(entries.size(), Most); ++i) text += (i ? ", " : "") + entry(entries[i]);
        text += "\n";
    };
    list("spent of what was gained", itemStatisticsDataList, [&](auto& item) {
        // Without a gain there is nothing to divide by, so no share. 30 spent of 40 gives 30/40
        // (75 %).
        auto share = item.getCount ? " (" + std::to_string(int(std::lround(item.percent() * 100))) + " %)" : "";
        return name(item.itemId) + " " + std::to_string(item.costCount) + "/" + std::to_string(item.getCount) + share;
    });
    list("made", productionStatisticsDataList,
        [&](auto& product) { return name(product.productionId) + " " + std::to_string(product.number); });
    list("running tasks", taskRuningData, [](auto& task) {
        char share[20];
        // Two digits are kept, so a third becomes 0.33. A count of exactly 1, as for a single
        // player, isn't shown.
        snprintf(share, sizeof share, "%.2g", double(task.runingCount));
        return task.taskEventId + (task.runingCount == 1 ? "" : string(" ") + share);
    });
    return text;
}
