/*
 * Keeps what friends give each other for watering within what was really watered and reaped. A
 * guest lists a host's fields in a row of FriendShipWateringData. When the host takes fields off
 * that list, Owed in the row grows by as many. When he then puts crops into the guest's rewards,
 * OwnRewards lets in as many harvests as are owed and lowers Owed again. The checks get a Change
 * and either throw, correct its values or let it be.
 */
#include "Fields.h"
#include "Design.h"
#include "People.h"

void Fields::ReapRipples(Tables& tables) {
    tables.database.Write(
        "UPDATE FriendShipWateringData SET FarmUId = ? WHERE WateredUserUId = ?", {R"({"UIds":[]})", People::Ripple});
}

static vector<string> FieldsIn(const string& text) {
    auto all = Lists::Members(text);
    auto* list = all.if_contains("UIds");
    return list ? Lists::Texts(json::serialize(*list)) : vector<string>();
}

/// Who waters adds fields that nobody else has watered. Whose fields they are takes them out when he has reaped there.
void May::Watering(Change& change, const string& column) {
    auto& me = change.caller.id;
    auto before = FieldsIn(change.Old(column)), after = FieldsIn(change.New(column)), added = Lists::Without(after, before);
    auto host = change.New("WateredUserUId");
    // The row belongs to another guest than the caller. He may take fields off but not add any,
    // and each one gone is a harvest owed: from a, b, c to b with Owed 2 gives 4.
    if (change.old && change.Old("UserUId") != me) {
        if (!added.empty()) throw Forbidden();
        change.Give("Owed", atoll(change.Old("Owed").c_str()) + int64_t(Lists::Without(before, after).size()));
        return;
    }
    // A guest who only takes fields off his own list earns nothing by it, so Owed stays as it is.
    if (added.empty()) return;
    if (!People::IsFriendOf(change.tables, me, host)) throw Forbidden();
    // Her fields may be on many lists at once, so the lists of others aren't looked at, nor is the
    // pace.
    if (host == People::Ripple) return;
    People::CheckBlock(change.tables, me, host);
    // Fields on another guest's list are left out, and the rest of the change still goes through.
    for (auto& row : change.tables.database.Read(
             "SELECT FarmUId FROM FriendShipWateringData WHERE WateredUserUId = ? AND UserUId != ?", {host, json::value(me)}))
        after = Lists::Without(after, FieldsIn(TextOf(row[0])));
    constexpr int ADay = 200;    // a can holds ten and fills in five hours; biscuits and diamonds fill it sooner
    // Counted after the others' fields are out: he had a and sends a, b, c, another has c, so one
    // check for b.
    for (size_t i = Lists::Without(after, before).size(); i; --i) change.tables.CheckPace(column, me, ADay);
    change.values[column] = json::value(json::serialize(json::object{{"UIds", json::value_from(after)}}));
}

void May::CheckWatering(Change& change) {
    if (!change.IsMine()) throw Forbidden();
    if (change.old) return;
    const string &me = change.caller.id, host = change.New("WateredUserUId");
    if (host == me || !change.tables.User(host)) throw Forbidden();
    People::CheckBlock(change.tables, me, host);
    // Whoever was sent as the guest, the caller is written.
    change.values["UserUId"] = json::value(me);
}

// ---- what the friend gets

/// Each crop with what a field brings of it.
static const map<string, int64_t>& Crops() {
    // Made on the first call and kept. A recipe without StuffA counts as a crop; a Production such
    // as 12#4 means 4 of item 12.
    static const auto crops = [] {
        map<string, int64_t> all;
        for (auto& recipe : Design::Rows(Design::Recipes)) {
            auto& product = recipe.at("Production");
            auto mark = product.find('#');
            if (recipe.at("StuffA").empty()) all[product.substr(0, mark)] = atoll(product.c_str() + mark + 1);
        }
        return all;
    }();
    return crops;
}

/// What a player has left in that column, by item.
static map<string, int64_t> LeftBy(const string& player, const string& text) {
    map<string, int64_t> goods;
    for (auto& entry : Lists::Entries(text)) {
        auto* items = entry.is_object() && TextOf(entry.get_object(), "fromUserId") == player
                          ? entry.get_object().if_contains("itemCounts")
                          : nullptr;
        for (auto& item : items ? items->as_array() : json::array())
            goods[TextOf(item.as_object(), "ItemId")] += atoll(TextOf(item.as_object(), "Count").c_str());
    }
    return goods;
}

/// A harvest for each field that he has watered, and no more. What already waits there stays. The owner only takes.
void May::OwnRewards(Change& change, const string& column) {
    if (change.IsMine()) {
        // What the owner sends counts only as a list of who is still there. The entries come from
        // the old text, so he can't raise a count or add anyone.
        set<string> left;
        for (auto& entry : Lists::Entries(change.New(column))) left.insert(TextOf(entry.as_object(), "fromUserId"));
        json::array rest;
        for (auto& entry : Lists::Entries(change.Old(column)))
            if (left.contains(TextOf(entry.as_object(), "fromUserId"))) rest.push_back(entry);
        change.values[column] = json::value(json::serialize(rest));
        return;
    }
    auto& me = change.caller.id;
    // The roles are turned round in this row: the owner of the rewards is the guest, the caller is
    // the host who owes him.
    auto debts =
        change.tables.database.Read("SELECT objectId, Owed FROM FriendShipWateringData WHERE UserUId = ? AND WateredUserUId = ?",
            {json::value(change.Old("WendleGameSystemUserId")), json::value(me)});
    int64_t before = debts.empty() ? 0 : atoll(TextOf(debts[0][1]).c_str()), owed = before;
    auto goods = LeftBy(me, change.Old(column));
    for (auto& [item, count] : LeftBy(me, change.New(column))) {
        auto crop = Crops().find(item);
        // Whole harvests, up to the debt. With 4 to a harvest, 8 there before, 21 sent and 2 owed:
        // 13 / 4 = 3, at most 2, so 16 are kept. A lower count than before gives no harvest, and
        // the old one stays.
        auto fields = crop == Crops().end() ? 0 : std::min((count - goods[item]) / crop->second, owed);
        if (fields <= 0) continue;
        goods[item] += fields * crop->second;
        owed -= fields;
    }
    // Without a row the debt is 0 and it ends here; below, debts[0] can be relied on.
    if (owed == before) return change.Drop(column);

    json::array all, items;
    for (auto& entry : Lists::Entries(change.Old(column)))
        if (TextOf(entry.as_object(), "fromUserId") != me) all.push_back(entry);
    // Looking up an item in goods makes an entry of 0 where there was none.
    for (auto& [item, count] : goods)
        if (count) items.push_back({{"ItemId", item}, {"Count", count}});
    all.push_back({{"fromUserId", me}, {"itemCounts", items}});
    change.values[column] = json::value(json::serialize(all));
    // The debt must fall with the gift, or the same harvest could be given again.
    change.tables.Set(
        Table::Get("FriendShipWateringData"), {{"objectId", debts[0][0]}}, {{"Owed", owed}}, change.caller.session, false);
}
