/*
 * Runs one order, given as a line of JSON, against a running town and gives back one line of JSON.
 * Town::Order looks the name up in a table of plain functions; each gets the town, the parsed
 * order and the answer, to which it may add fields. A function reports failure by throwing, and
 * Order turns that into an answer with the error text. The orders plant faults, touch stored rows
 * directly without a caller's rights, or change the configuration, the clock and the room on the
 * disk.
 */
#include "GameInfo.h"
#include "Town.h"
#include <cstring>

// What the conductor of a scripted play can ask for. README.md tells what each order does.

static json::value ValueOf(const json::object& order) { return order.contains("value") ? order.at("value") : json::value(); }

// The fault is a template argument, so that each fault becomes a plain function which fits the
// table in Order. The "kind" inside the order is something else: which calls are hit.
template <Faults::Kind kind> static void SetFault(Town& town, const json::object& order, json::object&) {
    auto call = TextOf(order, "kind");
    if (!Faults::IsCall(call)) throw std::runtime_error("no calls of the kind \"" + call + "\"");
    // A missing number, and one that is no whole number such as 2.5 or "3", counts as not given.
    auto number = [&](const char* name, int64_t otherwise) {
        auto* value = order.if_contains(name);
        return value && value->is_int64() ? value->get_int64() : otherwise;
    };
    // Other faults get a delay of 0, even if the order names one.
    constexpr bool isDelayed = kind == Faults::Late || kind == Faults::Slow;
    town.faults.Set(call, {kind, int(number("count", 1)), isDelayed ? number("delay", Clock::Second) : 0});
}

/// The server has done that before: it does so before each order.
static void Deliver(Town& town, const json::object&, json::object& answer) { answer["rest"] = town.faults.Delayed(); }

// ---- stored rows

static string PlayerOf(Town& town, const json::object& order) {
    // Without a "player" the order means the latest one. An empty id from either lookup ends the
    // order.
    auto who = TextOf(order, "player");
    auto player = who.empty() ? town.accounts.Latest() : town.accounts.Find(who);
    if (player.empty()) throw std::runtime_error(who.empty() ? "nobody has signed in yet" : "no player \"" + who + "\"");
    return player;
}

// A missing row is no error here: "found" is then false. With "found" true, a null value means
// that the row holds nothing in this column.
static void ReadRow(Town& town, const json::object& order, json::object& answer) {
    static const set<string> ofEveryTable{"objectId", "_version", "createdAt", "updatedAt", "createUserId"};
    auto player = PlayerOf(town, order), column = TextOf(order, "column");
    auto& table = Table::Get(TextOf(order, "table"));
    if (!table.Find(column) && !ofEveryTable.contains(column)) throw std::runtime_error(table.name + " has no column " + column);
    auto row = town.tables.RowOf(table, player);
    answer["found"] = row.has_value();
    answer["value"] = row && row->contains(column) ? row->at(column) : json::value();
}

// Stricter than ReadRow: the column has to be in the table's own schema, and the row has to exist.
static void ChangeRow(Town& town, const json::object& order, json::object& answer) {
    auto player = PlayerOf(town, order), column = TextOf(order, "column");
    auto& table = Table::Get(TextOf(order, "table"));
    if (!table.Find(column)) throw std::runtime_error(table.name + " has no column " + column);
    auto row = town.tables.RowOf(table, player);
    if (!row) throw std::runtime_error(table.name + " has no row of this player");
    auto value = ValueOf(order);
    // Columns of the forms t and J take the value as text and skip Fit; the others go through it.
    // Null is passed on as it is, also when the order has no value.
    bool isText = strchr("tJ", table.Find(column)->form.kind);    // also what no game would write
    if (!value.is_null()) value = isText ? json::value(TextOf(value)) : Tables::Fit(table, column, value);
    town.world.Atomically([&] { town.tables.Set(table, *row, {{column, value}}, "another device"); });
    answer["objectId"] = row->at("objectId");
}

/// Beside the save in use lies an older one, as it did after the first tests.
static void AddSpareSave(Town& town, const json::object&, json::object&) {
    auto player = PlayerOf(town, {});
    town.tables.Add(Table::Get("GameSaveData"), {{"WendleGameSystemUserId", json::value(player)}}, "0" + player);
}

// ---- what an operator would say, and the disk

static void Configure(Town& town, const json::object& order, json::object&) {
    auto info = GameInfo::Read(town.world);
    auto name = TextOf(order, "name");
    if (!info.contains(name)) throw std::runtime_error("the configuration has no " + name);
    auto value = ValueOf(order);
    // A list arrives as text, so "[1,2]" is parsed first. If that throws, Write is not reached and
    // the configuration stays as it was.
    info[name] = info[name].is_array() ? json::parse(TextOf(value)) : value;
    GameInfo::Write(town.world, info);
}

static void SetClockWrong(Town&, const json::object& order, json::object&) {
    Clock::BeWrong(order.at("ahead").to_number<int64_t>());
}

template <bool hasRoom> static void SetRoom(Town& town, const json::object&, json::object&) { town.world.hasRoom = hasRoom; }

string Town::Order(const string& line) {
    static const map<string, void (*)(Town& town, const json::object& order, json::object& answer)> orders{
        {"refuse", SetFault<Faults::Refuse>},
        {"hang", SetFault<Faults::Hang>},
        {"garble", SetFault<Faults::Garble>},
        {"late", SetFault<Faults::Late>},
        {"slow", SetFault<Faults::Slow>},
        {"deliver", Deliver},
        {"row", ChangeRow},
        {"read", ReadRow},
        {"spare", AddSpareSave},
        {"config", Configure},
        {"clock", SetClockWrong},
        {"full", SetRoom<false>},
        {"room", SetRoom<true>},
    };
    // A failure replaces this object whole, so fields that were added before the throw are not
    // sent.
    json::object answer{{"ok", true}};
    try {
        boost::system::error_code error;
        auto order = json::parse(line, error);
        if (error || !order.is_object()) throw std::runtime_error("an order is one JSON object on one line");
        auto name = TextOf(order.get_object(), "order");
        auto known = orders.find(name);
        if (known == orders.end()) throw std::runtime_error("no order \"" + name + "\"");
        known->second(*this, order.get_object(), answer);
    } catch (const std::exception& error) { answer = {{"ok", false}, {"error", error.what()}}; }
    // Line breaks inside texts are escaped, which keeps the answer on one line.
    return json::serialize(answer);
}
