#include "Tables.h"
#include "Clock.h"
#include "Limits.h"
#include "People.h"
#include "Rights.h"
#include "Versions.h"
#include <algorithm>
#include <cmath>

constexpr size_t MostComparisons = 300, MostSeen = 30'000;
constexpr int64_t FewRows = 2000;    // all of them can be shuffled
constexpr int64_t MostRecords = 200;
constexpr int64_t SettlingTime = 10 * Clock::Minute;
static const vector<string> SystemColumns{"objectId", "_version", "createdAt", "updatedAt", "createUserId"};

static string Quoted(const string& name) { return '"' + name + '"'; }
static string RecordsOf(const Table& table) { return Quoted(table.name + "_Records"); }
static bool IsList(const Table& table, const string& column) { return table.Find(column) && table.Find(column)->kind == 'J'; }
static string KeyOf(const Table& table, const string& id) { return table.name + '/' + id; }

void Tables::Prepare() {
    for (auto& table : Table::All()) {
        string name = Quoted(table.name);
        database.Write("CREATE TABLE IF NOT EXISTS " + name +
                       " (objectId TEXT PRIMARY KEY, _version INTEGER, createdAt TEXT, updatedAt TEXT, createUserId TEXT)");
        set<string> present;
        for (auto& row : database.Read("SELECT name FROM pragma_table_info(?)", {table.name})) present.insert(TextOf(row[0]));
        for (auto& column : table.columns) {
            const char* type = column.kind == 'i' || column.kind == 'b' ? " INTEGER" : column.kind == 'f' ? " REAL" : " TEXT";
            if (!present.contains(column.name)) database.Write("ALTER TABLE " + name + " ADD " + Quoted(column.name) + type);
            if (column.isSearched)
                database.Write("CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_" + column.name) + " ON " + name + " (" +
                               Quoted(column.name) + ")");
        }
        auto keepUnique = [&](const vector<string>& columns) {
            string list;
            for (auto& column : columns) list += (list.empty() ? "" : ", ") + Quoted(column);
            database.Write("CREATE UNIQUE INDEX IF NOT EXISTS " + Quoted(table.name + "_one_" + columns.back()) + " ON " + name +
                           " (" + list + ") WHERE " + Quoted(columns.back()) + " != ''");
        };
        if (Storage::Counts(table) && !table.hasRecords)
            database.Write("CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_owner") + " ON " + name + " (" +
                           Quoted(table.owners[0]) + ")");
        if (table.mostRows)
            database.Write("CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_maker") + " ON " + name +
                           " (createUserId, objectId)");
        if (!table.key.empty()) keepUnique(table.key);
        if (!table.unique.empty()) keepUnique({table.unique});
        if (table.hasRecords)
            database.Write("CREATE TABLE IF NOT EXISTS " + RecordsOf(table) +
                           " (row TEXT, name TEXT, value TEXT, PRIMARY KEY (row, name))");
    }
    Versions::Prepare(database);
}

// ---- reading

string Tables::Filter(const Condition& condition, Question& question) {
    auto& [table, caller, values, comparisons] = question;
    auto bind = [&](const json::value& value) {
        values.push_back(value);
        return "?" + std::to_string(values.size());
    };
    auto shown = [&](const string& column) {
        if (++comparisons > MostComparisons) throw Refusal("4132", "要找的范围太大了，请缩小范围再试。");
        if (std::find(SystemColumns.begin(), SystemColumns.end(), column) != SystemColumns.end()) {
            if (column != "objectId" && column != "updatedAt" && !caller.isOperator) throw Refusal("403", "不能按此条件查找。");
            return column;
        }
        auto* known = table.Find(column);
        if (!known || known->name.empty()) throw Refusal("404", "没有这样的数据。");
        if (caller.isOperator) return Quoted(column);
        if (!known->isSearched) throw Refusal("403", "不能按此条件查找。");
        return Rights::Shown(table, column);
    };
    switch (condition.kind) {
    case Condition::Is:
        return shown(condition.column) + " = " + bind(condition.value);
    case Condition::IsNot:
        return shown(condition.column) + " != " + bind(condition.value);
    case Condition::AtLeast:
        return shown(condition.column) + " >= " + bind(condition.value);
    case Condition::IsNull:
        return shown(condition.column) + " IS NULL";
    default:
        break;
    }
    // Long runs about one column, such as all friends or all hidden mails, become one list.
    bool isAll = condition.kind == Condition::All;
    map<string, json::array> lists;
    vector<string> parts;
    for (auto& part : condition.parts) {
        if (part.kind == (isAll ? Condition::IsNot : Condition::Is) && !part.value.is_null())
            lists[part.column].push_back(part.value);
        else parts.push_back(Filter(part, question));
    }
    for (auto& [column, list] : lists)
        parts.push_back(shown(column) + (isAll ? " NOT IN" : " IN") + " (SELECT value FROM json_each(" +
                        bind(json::value(json::serialize(list))) + "))");
    string all;
    for (auto& part : parts) all += (all.empty() ? "(" : isAll ? " AND (" : " OR (") + part + ")";
    return all;
}

json::array Tables::Find(const Statement& statement, const Caller& caller) {
    optional<Database::Allowance> allowance;
    if (!caller.isOperator) allowance.emplace(database, Limits::LongestAnswer, Limits::Steps);
    auto& table = Table::Get(statement.table);
    Question question{table, caller, {caller.id, Rights::GiftCode(statement)}};
    auto& values = question.values;
    string filter = caller.isOperator ? "1" : Rights::Visible(table, &statement);
    if (statement.where) filter = "(" + filter + ") AND (" + Filter(*statement.where, question) + ")";

    auto bind = [&](const json::value& value) {
        values.push_back(value);
        return "?" + std::to_string(values.size());
    };
    string rest = " ORDER BY " + table.order;
    if (statement.order == Statement::NewestFirst) rest = " ORDER BY objectId DESC";
    if (statement.order == Statement::Random) {
        auto last = database.ReadOne("SELECT max(rowid) FROM " + Quoted(table.name));
        if (statement.limit >= 0 && last.is_int64() && last.get_int64() > FewRows) {
            auto ids = json::serialize(json::value_from(RandomIds(question, filter, last.get_int64(), statement.limit)));
            return Select(table, "objectId IN (SELECT value FROM json_each(?3))",
                          {caller.id, "", json::value(ids), Clock::Milliseconds()}, " ORDER BY mix(?4, objectId)", caller);
        }
        rest = " ORDER BY mix(" + bind(Clock::Milliseconds()) + ", objectId)";
    }
    rest += " LIMIT " + bind(statement.limit);
    rest += " OFFSET " + bind(statement.offset);
    return Select(table, filter, values, rest, caller);
}

/// Of very many rows a few: from each of some places the next one that fits. Shuffling them all would take longer with every player.
vector<string> Tables::RandomIds(Question& question, const string& filter, int64_t last, int64_t limit) {
    auto values = question.values;
    string next = "SELECT objectId FROM " + Quoted(question.table.name) + " WHERE rowid > ?" + std::to_string(values.size() + 1) +
                  " AND (" + filter + ") ORDER BY rowid LIMIT 1";
    values.push_back(0);
    set<string> ids;
    for (int64_t i = 0, tries = std::min<int64_t>(limit, 100) * 2; i < tries && int64_t(ids.size()) < limit; ++i) {
        values.back() =
            database.ReadOne("SELECT abs(mix(?, ?) % ?)", {Clock::Milliseconds(), json::value(std::to_string(i)), last});
        auto id = database.ReadOne(next, values);
        if (id.is_null()) {    // behind the last one it goes on with the first
            values.back() = 0;
            id = database.ReadOne(next, values);
        }
        if (id.is_null()) break;
        ids.insert(TextOf(id));
    }
    return {ids.begin(), ids.end()};
}

json::array Tables::Search(const Table& table, const string& column, const string& text, int64_t most) {
    Database::Allowance allowance(database, Limits::LongestAnswer, Limits::Steps);
    string filter = "instr(" + Rights::Shown(table, column) + ", ?3) > 0";
    return Select(table, filter, {"", "", text, std::clamp<int64_t>(most, 0, 100)}, " ORDER BY objectId LIMIT ?4", {});
}

json::array Tables::Select(const Table& table, const string& filter, const Database::Values& values, const string& rest,
                           const Caller& caller, bool withRecords) {
    string columns;
    for (auto& column : SystemColumns) columns += (columns.empty() ? "" : ", ") + column;
    for (auto& column : table.columns)
        columns += ", " + (caller.isOperator ? Quoted(column.name) : Rights::Shown(table, column.name));

    json::array rows;
    for (auto& cells : database.Read("SELECT " + columns + " FROM " + Quoted(table.name) + " WHERE " + filter + rest, values)) {
        json::object row;
        size_t place = 0;
        for (auto& column : SystemColumns) row[column] = std::move(cells[place++]);
        for (auto& column : table.columns) {
            auto& cell = cells[place++];
            if (column.kind == 'b' && cell.is_int64()) cell = cell.get_int64() != 0;
            if (cell.is_double() && cell.get_double() == std::floor(cell.get_double()) && std::abs(cell.get_double()) < 1e15)
                cell = int64_t(cell.get_double());
            row[column.name] = std::move(cell);
        }
        if (!caller.isOperator && !Rights::Hide(*this, table, row, caller)) continue;
        if (table.hasRecords && withRecords) AddRecords(table, row, caller);
        if (!caller.session.empty()) {
            auto& rowsSeen = seen[caller.session];
            if (rowsSeen.size() > MostSeen) rowsSeen.clear();    // then it reads again before it writes
            rowsSeen[KeyOf(table, TextOf(row, "objectId"))] = moment;
        }
        rows.push_back(std::move(row));
    }
    return rows;
}

void Tables::AddRecords(const Table& table, json::object& row, const Caller& caller) {
    for (auto& name : Table::Records()) row[name] = nullptr;    // a client that reads it again keeps what the row lacks
    bool isWhole = caller.isOperator || Belongs(table, row, caller.id);
    for (auto& record : database.Read("SELECT name, value FROM " + RecordsOf(table) + " WHERE row = ? AND (? OR name IN " +
                                          Rights::VisitedRecords + ")",
                                      {row["objectId"], isWhole}))
        row[TextOf(record[0])] = std::move(record[1]);
}

int64_t Tables::Count(const Table& table) { return database.ReadOne("SELECT count(*) FROM " + Quoted(table.name)).get_int64(); }

static const Caller Everything{.isOperator = true};

optional<json::object> Tables::Row(const Table& table, const string& id) {
    auto rows = Select(table, "objectId = ?3", {"", "", id}, "", Everything, false);
    return rows.empty() ? std::nullopt : optional(rows[0].get_object());
}

optional<json::object> Tables::RowOf(const Table& table, const string& player) {
    string filter = table.owners.empty() ? "1" : "0";
    for (auto& owner : table.owners)
        filter += " OR " + (IsList(table, owner) ? "instr(" + Quoted(owner) + ", '\"' || ?1 || '\"')" : Quoted(owner) + " = ?1");
    auto rows = Select(table, filter, {player}, " ORDER BY objectId DESC LIMIT 1", Everything);
    return rows.empty() ? std::nullopt : optional(rows[0].get_object());
}

bool Tables::Belongs(const Table& table, const json::object& row, const string& player) {
    return !player.empty() && std::any_of(table.owners.begin(), table.owners.end(), [&](auto& owner) {
        auto text = TextOf(row, owner);
        return IsList(table, owner) ? Lists::Contains(text, player) : text == player;
    });
}

bool Tables::AreBlocked(const string& one, const string& other) {
    auto blocks = [&](const string& who, const string& whom) {
        auto list = database.ReadOne("SELECT BlockedList FROM UserData WHERE WendleGameSystemUserId = ?", {who});
        return list.is_string() && Lists::Contains(TextOf(list), whom);
    };
    return blocks(one, other) || blocks(other, one);
}

// ---- writing

json::value Tables::Fit(const Table& table, const string& column, const json::value& value) {
    auto* known = table.Find(column);
    if (!known) throw Refusal("404", "没有这样的数据：" + column.substr(0, 64));
    if (value.is_null()) return value;
    auto refuse = [&] { throw Refusal("400", "数据格式不对：" + column.substr(0, 64)); };
    switch (known->kind) {
    case 't': {
        auto text = TextOf(value);
        static const map<string, size_t> longest{{"ErrorLog", 200'000}, {"ImageBase64", 4 << 20},      {"BugInfo", 20'000},
                                                 {"Info", 20'000},      {"AnnouncementInfo", 100'000}, {"PlayerName", 100},
                                                 {"GuildName", 100},    {"Signature", 1000},           {"Content", 1000}};
        auto found = longest.find(column);
        if (!known->name.empty() && text.size() > (found == longest.end() ? 4000 : found->second)) throw Limits::TooLong();
        return json::value(text);
    }
    case 'J': {
        auto text = TextOf(value);
        static const set<string> layouts{"SLGDiskData", "BuildingSaveData", "LandscapingData", "PortraitData", "Stickers"};
        if (text.size() > (known->isRead ? 20'000 : layouts.contains(column) ? table.mostBytes : 200'000))
            throw Limits::TooLong();
        return json::value(text);
    }
    case 'd':
        if (!value.is_string() || !Clock::Read(TextOf(value))) refuse();
        return value;
    case 'b':
        if (value.is_bool()) return value;
        if (value != 0 && value != 1) refuse();
        return value == 1;
    default:
        break;
    }
    char* end = nullptr;
    auto text = TextOf(value);
    double number = strtod(text.c_str(), &end);
    if (text.empty() || *end || !std::isfinite(number) || value.is_bool()) refuse();
    if (known->kind == 'f') return number;
    if (number != std::floor(number) || std::abs(number) > 2147483648.0) refuse();
    return int64_t(number);
}

void Tables::CheckFresh(const Change& change) {
    if (change.caller.isOperator) return;
    string key = KeyOf(change.table, TextOf(*change.old, "objectId"));
    auto& rowsSeen = seen[change.caller.session];
    auto last = rowsSeen.find(key);
    auto columns = changed.find(key);
    for (auto& [column, value] : change.values) {
        if (change.joined.contains(column)) continue;
        if (last == rowsSeen.end()) {
            if (change.IsOwn() && !change.table.isShared) return;
            throw Stale();
        }
        if (columns == changed.end()) continue;
        auto mark = columns->second.find(column);
        if (mark != columns->second.end() && mark->second.moment > last->second && mark->second.session != change.caller.session)
            throw Stale();
    }
}

void Tables::Set(const Table& table, const json::object& row, const map<string, json::value>& values, const string& session,
                 bool isSeen) {
    if (values.empty()) return;
    auto id = TextOf(row, "objectId");
    string changes = "_version = _version + 1";
    Database::Values bound{id};
    if (isSeen) {
        bound.push_back(json::value(Clock::Now()));
        changes += ", updatedAt = ?2";
    }
    auto& marks = changed[KeyOf(table, id)];
    ++moment;
    if (table.name == "GameSaveData") Versions::Keep(database, id);
    for (auto& [column, value] : values) {
        if (table.Find(column)->name.empty()) {
            static const set<string> known(Table::Records().begin(), Table::Records().end());
            if (!known.contains(column) &&
                database.ReadOne("SELECT count(*) FROM " + RecordsOf(table) + " WHERE row = ?", {id}).get_int64() > MostRecords)
                throw Refusal("413", "数据太多。");
            database.Write("INSERT INTO " + RecordsOf(table) +
                               " VALUES (?, ?, ?) ON CONFLICT (row, name) DO UPDATE SET value = excluded.value",
                           {id, column, value});
        } else {
            bound.push_back(value);
            changes += ", " + Quoted(column) + " = ?" + std::to_string(bound.size());
        }
        marks[column] = {moment, session};
    }
    database.Write("UPDATE " + Quoted(table.name) + " SET " + changes + " WHERE objectId = ?1", bound);
}

void Tables::SetOrStale(const Table& table, const json::object& row, const map<string, json::value>& values,
                        const string& session, bool isSeen) {
    try {
        Set(table, row, values, session, isSeen);
    } catch (const Duplicate&) { throw Stale(); }    // somebody else has the number or the code
}

void Tables::DropOldest(const Table& table, const string& player) {
    if (!table.mostRows) return;
    for (auto& row : database.Read("SELECT objectId FROM " + Quoted(table.name) +
                                       " WHERE createUserId = ? ORDER BY objectId DESC LIMIT 10 OFFSET ?",
                                   {player, table.mostRows - 1}))
        DeleteRow(table, TextOf(row[0]));
}

void Tables::DeleteRow(const Table& table, const string& id) {
    database.Write("DELETE FROM " + Quoted(table.name) + " WHERE objectId = ?", {id});
    if (table.hasRecords) database.Write("DELETE FROM " + RecordsOf(table) + " WHERE row = ?", {id});
    changed.erase(KeyOf(table, id));
}

void Tables::Create(const Table& table, const string& id, const map<string, json::value>& values, const Caller& caller) {
    auto now = Clock::Now();
    database.Write("INSERT INTO " + Quoted(table.name) +
                       " (objectId, _version, createdAt, updatedAt, createUserId) VALUES (?, 0, ?, ?, ?)",
                   {id, now, now, caller.id});
    Set(table, {{"objectId", id}}, values, caller.session);
    if (!caller.session.empty()) seen[caller.session][KeyOf(table, id)] = moment;
}

string Tables::Insert(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    Change change{*this, caller, table, nullptr, {}};
    for (auto& [column, value] : statement.changes) change.values[column] = Fit(table, column, value);
    if (table.name == "GameSaveData" && !caller.isOperator) throw Refusal("403", "存档只能更新。");
    if (!caller.isOperator) {
        Rights::Check(change);
        People::CleanWords(change);
    }
    if (!change.sameAs.empty()) return change.sameAs;

    // An answer may have been lost on its way: the same row comes twice.
    if (!table.key.empty() && !TextOf(change.values[table.key.back()]).empty()) {
        string filter;
        Database::Values values;
        for (auto& column : table.key) {
            values.push_back(change.values[column]);
            filter += (filter.empty() ? "" : " AND ") + Quoted(column) + " = ?" + std::to_string(values.size());
        }
        auto rows = Select(table, filter, values, "", Everything);
        if (!rows.empty()) {
            auto& first = rows[0].get_object();
            auto id = TextOf(first, "objectId");
            if (!caller.isOperator && !Belongs(table, first, caller.id) && !table.owners.empty() &&
                table.name != "PlayerCustomization")
                throw Stale();
            static const set<string> firstCounts{"UserData", "LCGuildData", "FriendShipWateringData", "LCPeriodicRefreshData",
                                                 "UIDTable"};
            if (!firstCounts.contains(table.name) && (caller.isOperator || Belongs(table, first, caller.id))) {
                if (!caller.isOperator) storage.Check(table, id, change.values, caller.id);
                SetOrStale(table, first, change.values, caller.session);
            }
            return id;
        }
    }
    auto id = database.NewId();
    if (!caller.isOperator) {
        storage.Check(table, id, change.values, caller.id);
        DropOldest(table, caller.id);
    }
    try {
        Create(table, id, change.values, caller);
    } catch (const Duplicate&) { throw Stale(); }
    TellAsked(change);
    return id;
}

/// Friendships, guilds and letters wait in rows that the one who is meant reads only now and then.
void Tables::TellAsked(const Change& change) {
    vector<string> asked;
    auto& table = change.table.name;
    if (table == "FriendData" && change.New("FriendState") == "Pending") asked = {change.New("WendleGameSystemUserId_Friend")};
    if (table == "UserData" && change.old && change.Has("FriendInviteGuilds")) asked = {change.Old("WendleGameSystemUserId")};
    if (table == "LCEmailData" && !change.old) asked = Lists::Texts(change.New("InfoMembers"));
    if (table == "LCGuildData" && change.old && change.Has("WaitForPermissionMembers") &&
        change.New("WaitForPermissionMembers") != change.Old("WaitForPermissionMembers")) {
        asked = Lists::Texts(change.New("GuildAdmins"));
        asked.push_back(change.New("GuildPresidentID"));
    }
    for (auto& player : asked)
        if (onAsked && !player.empty() && player != change.caller.id) onAsked(player);
}

void Tables::Update(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    auto old = Row(table, statement.id);
    Change change{*this, caller, table, old ? &*old : nullptr, {}};
    for (auto& [column, value] : statement.changes) change.values[column] = Fit(table, column, value);

    if (!old && (table.name != "GameSaveData" || (statement.id != caller.id && !caller.isOperator)))
        throw Refusal("404", "这条数据已不存在。");
    if (!caller.isOperator) {
        Rights::Check(change);
        People::CleanWords(change);
    }
    if (old) CheckFresh(change);
    if (!caller.isOperator) storage.Check(table, statement.id, change.values, caller.id);
    if (old) Apply(change);
    else Create(table, statement.id, change.values, caller);    // the first save of a new player is an update too
}

void Tables::Apply(Change& change) {
    auto left = change.table.name == "LCGuildData"
                    ? Lists::Without(Lists::Texts(change.Old("GuildMembers")), Lists::Texts(change.New("GuildMembers")))
                    : vector<string>();
    SetOrStale(change.table, *change.old, change.values, change.caller.session, change.isSeen);
    TellAsked(change);
    if (!left.empty() && onLeftGuild) onLeftGuild(change.Old("objectId"), left, "");
    for (auto& one : left)
        if (one != change.caller.id) Rights::StartGuildWait(*this, one);
    if (change.table.name == "LCPeriodicRefreshData" && change.Has("SeasonEndTime"))
        settling[change.Old("PeriodicRefreshID")] = {change.caller.session, Clock::Milliseconds()};
}

void Tables::Delete(const Statement& statement, const Caller& caller) {
    auto& table = Table::Get(statement.table);
    auto old = Row(table, statement.id);
    if (!old) return;
    if (!caller.isOperator) Rights::CheckDelete({*this, caller, table, &*old, {}});
    DeleteRow(table, statement.id);
    if (table.name == "LCGuildData" && onLeftGuild)
        onLeftGuild(statement.id, Lists::Texts(TextOf(*old, "GuildMembers")), TextOf(*old, "GuildPresidentID"));
}

bool Tables::HasSeen(const Table& table, const json::object& row, const Caller& caller) {
    return seen[caller.session].contains(KeyOf(table, TextOf(row, "objectId")));
}

void Tables::Forget(const string& session) { seen.erase(session); }

void Tables::Erase(const string& player) {
    Versions::Erase(database, player);
    storage.Forget(player);
    for (auto& table : Table::All()) {
        if (table.owners.empty() || table.name == "LCGuildData") continue;    // the members go on
        string filter;
        for (auto& owner : table.owners)
            filter +=
                (filter.empty() ? "" : " OR ") + Quoted(owner) + (IsList(table, owner) ? " = '[\"' || ?1 || '\"]'" : " = ?1");
        if (table.hasRecords)
            database.Write("DELETE FROM " + RecordsOf(table) + " WHERE row IN (SELECT objectId FROM " + Quoted(table.name) +
                               " WHERE " + filter + ")",
                           {player});
        database.Write("DELETE FROM " + Quoted(table.name) + " WHERE " + filter, {player});
    }
}

bool Tables::Settles(const string& period, const Caller& caller) const {
    auto found = settling.find(period);
    return found != settling.end() && found->second.session == caller.session &&
           std::abs(Clock::Milliseconds() - found->second.since) < SettlingTime;
}
