/*
 * Keeps count of the bytes each player has stored and refuses a change that would exceed a limit.
 * Of reads the sizes from the database the first time and remembers them by table, row and column;
 * Check puts the new sizes over the old and keeps the result only if it fits.
 */
#include "Storage.h"
#include "Database.h"
#include "Limits.h"

constexpr size_t MostPlayers = 5000;    // counted at a time: all who can be here at once

static string Place(const Table& table, const string& row, const string& column) { return table.name + '/' + row + '/' + column; }

Storage::Sizes& Storage::Of(const string& player) {
    if (auto found = sizes.find(player); found != sizes.end()) return found->second;
    // Forgetting everybody costs just time: whoever comes next is counted again from the database.
    if (sizes.size() >= MostPlayers) sizes.clear();
    auto& all = sizes[player];
    for (auto& table : Table::All()) {
        if (!Counts(table) || table.owners.empty()) continue;
        string rows = "SELECT objectId FROM \"" + table.name + "\" WHERE \"" + table.owners[0] + "\" = ?";
        if (table.hasRecords)
            for (auto& one : database.Read(
                     "SELECT row, name, size(value) FROM \"" + table.name + "_Records\" WHERE row IN (" + rows + ")", {player}))
                all[Place(table, TextOf(one[0]), TextOf(one[1]))] = size_t(one[2].is_int64() ? one[2].get_int64() : 0);
        else
            for (auto& column : table.columns)
                if (column.Is(Column::Large))
                    for (auto& one :
                        database.Read("SELECT objectId, ifnull(length(CAST(\"" + column.name + "\" AS BLOB)), 0) FROM \"" +
                                          table.name + "\" WHERE \"" + table.owners[0] + "\" = ?",
                            {player}))
                        all[Place(table, TextOf(one[0]), column.name)] = size_t(one[1].get_int64());
    }
    return all;
}

void Storage::Check(const Table& table, const string& row, const map<string, json::value>& values, const string& player) {
    if (!Counts(table)) return;
    // A copy, so that a refused change leaves the count as it was.
    auto changed = Of(player);
    // A new text replaces the size of the old one: 3 MB over 2 MB count as 3, not 5. Values that
    // aren't text leave the count alone.
    for (auto& [column, value] : values)
        if (value.is_string()) changed[Place(table, row, column)] = value.get_string().size();
    bool isSave = table.name == "GameSaveData";
    size_t save = 0, rest = 0;
    for (auto& [place, size] : changed) (place.starts_with("GameSaveData/") ? save : rest) += size;
    if (isSave && save > Limits::LargestSave) throw Limits::TooLong();
    // Only the side being written is judged, so a full save doesn't block other changes.
    if (!isSave && rest > size_t(Limits::StoredBytes)) throw Limits::TooMuchStored();
    sizes[player] = std::move(changed);
}
