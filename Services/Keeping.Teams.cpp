/*
 * Mends rows that all players share where they differ from what the server computes or the design
 * lists. Both works first read, compare and tell the differences line by line, and collect the
 * writes in a list without making them. Agree then stops the work unless the keeper has said yes
 * to exactly this text, so whatever is going to be written has to be told before that call. Where
 * nothing differs they return before Agree, and no job is recorded.
 */
#include "Keeping.h"
#include "Design.h"
#include "GuildWeeks.h"
#include "Seasons.h"
#include "Seeds.h"

/// The dates that all players share are computed, so this only mends what somebody has written otherwise. Ranks and
/// rewards follow them by themselves, and once: nobody has to send them.
void Keeping::Season(const json::object& form) {
    GuildWeeks::CatchUp(tables);
    auto wanted = TextOf(form, "season");
    auto line = [](int64_t start, int64_t end) {
        return Clock::LocalText("%Y-%m-%d %H:%M", start) + " to " + Clock::LocalText("%Y-%m-%d %H:%M", end);
    };
    struct Wrong {
        string id;    // of the row; empty when there is none
        map<string, json::value> values;
    };
    vector<Wrong> wrong;
    string known;
    for (auto& period : Design::Rows(Design::Periods)) {
        auto& name = period.at("PeriodicID");
        auto season = Seasons::Now(name);
        if (!season) continue;
        // The names are gathered before the filter, so that the refusal below can list what the
        // keeper could have written.
        known += (known.empty() ? "" : ", ") + name;
        if (!wanted.empty() && name != wanted) continue;
        auto number = season->number ? std::to_string(season->number) : "";
        Tell(name + (number.empty() ? "" : " " + number) + ": " + line(season->start, season->end));

        auto id = TextOf(
            database.ReadOne("SELECT objectId FROM LCPeriodicRefreshData WHERE PeriodicRefreshID = ?", {json::value(name)}));
        auto row = id.empty() ? json::object() : *Row("LCPeriodicRefreshData", id);
        auto start = Seasons::Read(TextOf(row, "SeasonStartTime")), end = Seasons::Read(TextOf(row, "SeasonEndTime"));
        bool isNumberRight = number.empty() || TextOf(row, "SeasonIndex") == number;
        // Both dates must be readable for a row to count as ended. One with an unreadable date
        // goes on and is mended, told as "no dates".
        if (id.empty() || (start && end && *end <= Clock::Milliseconds())) continue;    // it begins when the next player comes
        if (start == season->start && end == season->end && isNumberRight) continue;
        Tell("  players see " + (start && end ? line(*start, *end) : "no dates") +
             (isNumberRight ? "" : ", number " + TextOf(row, "SeasonIndex")) + ": mend that");
        wrong.push_back({id, {{"SeasonStartTime", json::value(Seasons::Text(season->start))},
                                 {"SeasonEndTime", json::value(Seasons::Text(season->end))}}});
        if (!number.empty()) wrong.back().values["SeasonIndex"] = json::value(number);
    }
    // A period that matched has told at least its own line, so an empty text means that none did.
    if (told.empty()) throw Refusal("404", "There is no season \"" + wanted + "\", but " + known + ".");
    if (wrong.empty()) return;
    Agree();
    for (auto& [id, values] : wrong) Change("LCPeriodicRefreshData", id, values);
}

/// Those that race against players. Teams of players stay, whatever they are called.
void Keeping::Teams(const json::object&) {
    map<string, json::object> stored;
    for (auto& cells : database.Read("SELECT objectId FROM ParticipateAnimal WHERE UserType = 1 ORDER BY objectId")) {
        auto row = *Row("ParticipateAnimal", TextOf(cells[0]));
        stored[TextOf(row, "WendleGameSystemUserId")] = row;
    }
    vector<std::pair<string, map<string, json::value>>> changes;    // by row; an empty one is new
    size_t count = 0;
    for (auto& team : Seeds::Teams()) {
        ++count;
        // The row is taken out of the map, so what is left in it after the loop are teams that the
        // design no longer has.
        auto row = stored.extract(TextOf(team.at("WendleGameSystemUserId")));
        // Just the columns that the design gives are compared, as text; what else the row holds
        // doesn't make it differ.
        bool isSame = row && std::all_of(team.begin(), team.end(),
                                 [&](auto& column) { return TextOf(row.mapped(), column.first) == TextOf(column.second); });
        if (isSame) continue;
        Tell((row ? "  changed: " : "  new: ") + TextOf(team.at("UserName")));
        changes.emplace_back(row ? TextOf(row.mapped(), "objectId") : "", team);
    }
    for (auto& [id, row] : stored) Tell("  gone: " + TextOf(row, "UserName"));
    if (told.empty()) return Tell("All " + std::to_string(count) + " teams race as the design table says.");
    // The heading has to be there before Agree, which compares the whole text with the one that
    // the keeper has seen.
    told = "Let the computer's teams race as the design table says\n" + told;
    Agree();
    for (auto& [name, row] : stored) Remove("ParticipateAnimal", TextOf(row, "objectId"));
    for (auto& [id, team] : changes)
        if (id.empty()) Add("ParticipateAnimal", team);
        else Change("ParticipateAnimal", id, team);
}
