#include "Guilds.h"
#include "Rights.h"
#include "Seasons.h"

// What players ask for, and who else hears of it. How rows are stored stands in Tables.cpp

/// What stands there now where it isn't what was asked for, so that the client keeps a true copy of its row. The version goes
/// with it only if nothing else has changed: else that copy is behind, and its next write shall be compared.
static json::object Told(const Change& change, const Statement& statement) {
    json::object told;
    bool isLate =
        change.old && statement.verb == Statement::Update && statement.version != change.old->at("_version").to_number<int64_t>();
    for (auto& [column, value] : change.values) {
        auto wish = statement.changes.find(column);
        if (wish == statement.changes.end()) {
            isLate |= change.old != nullptr;
            continue;
        }
        if (wish->second == value || Forms::Written(wish->second) == Forms::Written(value)) continue;
        bool isForAll = !(change.table.Find(column)->marks & (Column::Private | Column::Named)) && column != "UserName";
        if (isForAll) told[column] = value;
        else isLate = true;
    }
    if (!isLate && !change.values.empty())
        told["_version"] = change.old ? change.old->at("_version").to_number<int64_t>() + 1 : 1;
    return told;
}

static json::object ToldWithId(const Change& change, const Statement& statement, const string& id) {
    auto told = Told(change, statement);
    told["objectId"] = id;
    return told;
}

json::object Tables::Insert(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    if (table.name == "GameSaveData" && !caller.isOperator) throw Refusal("403", "存档只能更新。");
    Change change{*this, caller, table, nullptr, {}};
    for (auto& [column, value] : statement.changes) change.values[column] = Fit(table, column, value);
    if (!caller.isOperator) Rights::Check(change);
    if (!change.sameAs.empty()) return {{"objectId", change.sameAs}};
    if (auto first = WithKeyOf(table, change.values)) return InsertAgain(change, *first, statement);

    auto id = database.NewId();
    if (!caller.isOperator) {
        CheckPace(table.name, caller.id, table.newADay);
        storage.Check(table, id, change.values, caller.id);
        DropOldest(table, caller.id);
    }
    try {
        Create(table, id, change.values, caller);
    } catch (const Duplicate&) { throw Stale(); }
    if (!table.key.empty()) NoteMade(table, id, statement);
    if (table.name == "LCGuildData") Guilds::Join(*this, caller.id, id);
    TellAsked(change);
    return ToldWithId(change, statement, id);
}

/// Until a game knows the id of a new row it makes it again, and the first try may arrive last.
constexpr const char* Made = "+";    // among the notes of the columns: the number of the try that stands
void Tables::NoteMade(const Table& table, const string& id, const Statement& statement) {
    if (!statement.version) return;    // an older game
    database.Write("UPDATE " + table.name + " SET _changed = json_patch(_changed, json_object(?, ?)) WHERE objectId = ?",
        {Made, *statement.version, json::value(id)});
}
bool Tables::IsOlderTry(const Table& table, const string& id, const Statement& statement) {
    auto notes = database.ReadOne("SELECT _changed FROM " + table.name + " WHERE objectId = ?", {json::value(id)});
    auto columns = Lists::Members(TextOf(notes));
    auto* made = columns.if_contains(Made);
    return statement.version && made && made->to_number<int64_t>() > *statement.version;
}

/// An answer may have been lost on its way: the same row comes twice.
json::object Tables::InsertAgain(Change& change, const json::object& first, const Statement& statement) {
    auto& table = change.table;
    auto& caller = change.caller;
    auto id = TextOf(first, "objectId");
    bool isOwn = caller.isOperator || Belongs(table, first, caller.id);
    if (!isOwn && !table.owners.empty() && table.name != "PlayerCustomization") throw Stale();
    static const set<string> firstCounts{
        "UserData", "LCGuildData", "FriendShipWateringData", "LCPeriodicRefreshData", "UIDTable"};
    if (firstCounts.contains(table.name) || !isOwn || IsOlderTry(table, id, statement)) return {{"objectId", id}};
    change.old = &first;
    change.values.clear();
    for (auto& [column, value] : statement.changes) change.values[column] = Fit(table, column, value);
    if (!caller.isOperator) {
        Rights::Check(change);
        CheckWork(first, caller);
        storage.Check(table, id, change.values, caller.id);
    }
    SetOrStale(table, first, change.values, caller.session);
    NoteMade(table, id, statement);
    return ToldWithId(change, statement, id);
}

json::object Tables::Update(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    auto old = Row(table, statement.id);
    if (!old && (table.name != "GameSaveData" || (statement.id != caller.id && !caller.isOperator)))
        throw Refusal("404", "这条数据已不存在。");
    Change change{*this, caller, table, old ? &*old : nullptr, {}};
    for (auto& [column, value] : statement.changes) {
        auto* there =
            old && table.Find(column) ? old->if_contains(column) : nullptr;    // may stay, whatever is asked of new values
        change.values[column] = there && TextOf(*there) == TextOf(value) ? *there : Fit(table, column, value);
    }
    if (!caller.isOperator) Rights::Check(change);
    if (old) CheckFresh(change, statement.version);
    if (old && !caller.isOperator && !change.values.empty()) CheckWork(*old, caller);
    if (!caller.isOperator) storage.Check(table, statement.id, change.values, caller.id);
    if (old) Apply(change);
    else Create(table, statement.id, change.values, caller);    // the first save of a new player is an update too
    return Told(change, statement);
}

void Tables::Delete(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    auto old = Row(table, statement.id);
    if (!old) return;
    if (!caller.isOperator) Rights::CheckDelete({*this, caller, table, &*old, {}});
    Remove(table, *old);
    if (table.name == "LCGuildData" && !caller.isOperator) Guilds::StartWait(*this, caller.id);
}

// ---- who else hears of it

void Tables::Apply(Change& change) {
    SetOrStale(change.table, *change.old, change.values, change.caller.session, change.isSeen);
    TellAsked(change);
    if (change.table.name == "LCGuildData") TellMembers(change);
    if (change.table.name == "LCPeriodicRefreshData" && change.Has("SeasonEndTime"))
        Seasons::End(*this, change.Old("PeriodicRefreshID"));
}

/// Friendships, guilds, letters and water for the fields wait in rows that the one who is meant reads only now and then.
void Tables::TellAsked(const Change& change) {
    vector<string> asked;
    auto& table = change.table.name;
    if (table == "FriendData" && change.New("FriendState") == "Pending") asked = {change.New("WendleGameSystemUserId_Friend")};
    if (table == "UserData" && change.old && change.Has("FriendInviteGuilds")) asked = {change.Old("WendleGameSystemUserId")};
    if (table == "FriendShipWateringData" && change.Has("FarmUId")) asked = {change.New("WateredUserUId")};
    if (table == "LCEmailData" && !change.old) asked = Lists::Texts(change.New("InfoMembers"));
    if (table == "LCGuildData" && change.old && change.Has("WaitForPermissionMembers") &&
        change.New("WaitForPermissionMembers") != change.Old("WaitForPermissionMembers")) {
        asked = Lists::Texts(change.New("GuildAdmins"));
        asked.push_back(change.New("GuildPresidentID"));
    }
    for (auto& player : asked)
        if (onAsked && !player.empty() && player != change.caller.id) onAsked(player);
}

void Tables::TellMembers(const Change& change) {
    auto id = change.Old("objectId");
    auto before = Lists::Texts(change.Old("GuildMembers")), now = Lists::Texts(change.New("GuildMembers"));
    auto left = Lists::Without(before, now);
    if (!left.empty() && onLeftGuild) onLeftGuild(id, left, "");
    for (auto& one : left) Guilds::StartWait(*this, one);
    for (auto& one : Lists::Without(now, before)) Guilds::Join(*this, one, id);
    if (change.Has("WaitForPermissionMembers")) Guilds::ForgetApplicants(change);
}
