/*
 * Writes the game's letters as rows of LCEmailData. Send and SendToAll both start from RowOf and
 * add who gets the letter and until when; several cells hold JSON as text.
 */
#include "Letters.h"
#include "Clock.h"
#include <sstream>

// The cell gets a string that holds JSON, so even a plain text carries its own quotation marks
// inside.
static json::value Text(const json::value& value) { return json::value(json::serialize(value)); }

// "5001#100;5301#2" becomes two items, 100 of 5001 and 2 of 5301. Each entry must have its '#'; an
// empty cell gives an empty list.
static json::value Gifts(const string& cell) {
    json::array items;
    std::istringstream entries(cell);
    for (string entry; std::getline(entries, entry, ';');) {
        auto mark = entry.find('#');
        items.push_back({{"ItemId", entry.substr(0, mark)}, {"Count", atoi(entry.c_str() + mark + 1)}});
    }
    return Text({{"itemList", items}});
}

using Row = map<string, json::value>;
static Row RowOf(const string& title, const vector<string>& words, const string& items, int days, const string& sender) {
    return {{"Title", json::value(title)}, {"Sender", json::value(sender)},
        {"Info", words.size() == 1 ? json::value(words[0]) : Text(json::value_from(words))}, {"Items", Gifts(items)},
        {"EffectDayCount", json::value(std::to_string(days))}};
}

void Letters::Send(Tables& tables, const string& title, const vector<Letter>& letters, int days) {
    constexpr int DaysItWaits = 365;    // for who is away: its own days begin when he first sees it
    vector<Row> rows;
    for (auto& letter : letters) {
        auto& row = rows.emplace_back(RowOf(title, letter.words, letter.items, days, "系统"));
        row["ExpirationDate"] = Text(json::value(Clock::Text(Clock::Milliseconds() + DaysItWaits * Clock::Day)));
        row["InfoMembers"] = Text(json::value_from(letter.players));
        row["IsToAll"] = false;
    }
    tables.AddAll(Table::Get("LCEmailData"), rows);
}

void Letters::SendToAll(
    Tables& tables, const string& title, const vector<string>& words, const string& items, int days, const string& sender) {
    auto row = RowOf(title, words, items, days, sender);
    row["ExpirationDate"] = Text("2999-12-31T00:00:00Z");
    // No names here: IsToAll alone says whom it reaches.
    row["InfoMembers"] = Text(json::array());
    row["IsToAll"] = true;
    tables.Add(Table::Get("LCEmailData"), row);
}
