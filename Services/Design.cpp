/*
 * Turns tables compiled in as text into rows, settings and single game texts. Rows cuts a table at
 * line ends and commas and names the cells by its first line; Setting keeps the numbers it finds
 * that way, while English searches its table directly and understands quotes.
 */
#include "Design.h"
#include "DesignTables.h"    // made by CMake
#include <sstream>

const char* const Design::Teams = TeamsTable;
const char* const Design::Periods = PeriodsTable;
const char* const Design::Mail = MailTable;
const char* const Design::News = NewsTable;
const char* const Design::Guilds = GuildsTable;
const char* const Design::Island = IslandTable;
const char* const Design::GuildSeasons = GuildSeasonsTable;
const char* const Design::Recipes = RecipesTable;
const char* const Design::Help = HelpTable;
const char* const Design::Holidays = HolidaysTable;
const char* const Design::FirstIsland = FirstIslandMap;

// An empty cell at the very end is dropped: "a,b," gives two. Quotes mean nothing here.
static vector<string> Split(const string& line, char between = ',') {
    vector<string> cells;
    std::istringstream parts(line);
    for (string cell; std::getline(parts, cell, between);) cells.push_back(cell);
    return cells;
}
vector<string> Design::Pages() { return Split(PageNames, ';'); }

vector<Design::Row> Design::Rows(const string& table) {
    vector<Row> rows;
    std::istringstream lines(table);
    string line;
    std::getline(lines, line);
    auto header = Split(line);
    while (std::getline(lines, line)) {
        if (line.empty() || line[0] == '#' || line[0] == '!') continue;
        auto cells = Split(line);
        // Short lines are filled up with empty cells and long ones cut, so each row has every name
        // of the header.
        cells.resize(header.size());
        auto& row = rows.emplace_back();
        for (size_t i = 0; i < header.size(); ++i) row[header[i]] = cells[i];
    }
    return rows;
}

int Design::Setting(const char* name) {
    static const auto settings = [] {
        map<string, int> all;
        for (auto& row : Rows(SettingsTable)) all[row.at("key")] = atoi(row.at("value").c_str());
        return all;
    }();
    // An unknown name throws; a value that is no number counts as 0.
    return settings.at(name);
}

string Design::English(const string& key) {
    static const string_view texts = EnglishTable;
    auto place = key.empty() ? string_view::npos : texts.find("\n" + key + ",");
    if (place == string_view::npos) return key;
    // Skips the line break, the key and the comma.
    place += key.size() + 2;
    if (texts[place] != '"') return string(texts.substr(place, texts.find('\n', place) - place));
    string text;
    while (texts[++place] != '"' || texts[++place] == '"') text += texts[place];    // a quote within is doubled
    return text;
}
