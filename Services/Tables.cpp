/*
 * Keeps the game's tables in SQLite: builds them from the schema, turns questions into SQL and
 * writes rows under version numbers, so that a stale copy can't undo newer work. Prepare has to
 * run first, since the rest counts on its columns, indexes and triggers. Whole rows are read
 * through Select, which asks Rights what a player may see and notes in seen which version his
 * session got. CheckFresh holds a later write against that version or the one the client sends.
 * Ordinary writes end in Set, which raises _version and notes the written columns in _changed;
 * SetAll and AddAll go past it to reach many rows at once.
 */
#include "Tables.h"
#include "Clock.h"
#include "Keeping.h"
#include "Limits.h"
#include "Rights.h"
#include "Secrets.h"
#include "Versions.h"
#include <algorithm>
#include <cmath>

// Comparisons are counted over a whole question, nested groups included, and a run that Filter
// merges into one list counts once. MostSeen is for one session, over all tables together.
constexpr size_t MostComparisons = 300, MostSeen = 30'000;
constexpr int64_t MostShuffled = 2000;    // of more, those that changed last
constexpr int64_t MostRecords = 200;
// Select reads its cells back by position in this order, the table's own columns after them.
static const vector<string> SystemColumns{"objectId", "_version", "createdAt", "updatedAt", "createUserId"};

// A quote inside the name isn't doubled, so only names from the schema may come here, not text
// from a client.
static string Quoted(const string& name) { return '"' + name + '"'; }
static string RecordsOf(const Table& table) { return Quoted(table.name + "_Records"); }
static string MembersOf(const Table& table) { return Quoted(table.name + "_Members"); }
// Lists are stored as JSON text, so an owner column of this kind can't simply be compared with a
// player's id. A column the table doesn't know counts as no list.
static bool IsList(const Table& table, const string& column) {
    return table.Find(column) && table.Find(column)->form.kind == 'J';
}
static string KeyOf(const Table& table, const string& id) { return table.name + '/' + id; }

// May run again over a database that is already filled: it adds what is absent and leaves existing
// columns, their types and their rows as they are.
void Tables::Prepare() {
    for (auto& table : Table::All()) {
        string name = Quoted(table.name);
        database.Write("CREATE TABLE IF NOT EXISTS " + name +
                       " (objectId TEXT PRIMARY KEY, _version INTEGER, createdAt TEXT, updatedAt TEXT, createUserId TEXT)");
        set<string> present;
        for (auto& row : database.Read("SELECT name FROM pragma_table_info(?)", {table.name})) present.insert(TextOf(row[0]));
        if (!present.contains("_changed")) database.Write("ALTER TABLE " + name + " ADD _changed TEXT");
        for (auto& column : table.columns) {
            const char* type = column.form.kind == 'i' || column.form.kind == 'b' ? " INTEGER"
                               : column.form.kind == 'f'                          ? " REAL"
                                                                                  : " TEXT";
            if (!present.contains(column.name)) database.Write("ALTER TABLE " + name + " ADD " + Quoted(column.name) + type);
            bool isOwner = std::find(table.owners.begin(), table.owners.end(), column.name) != table.owners.end();
            // A list that names owners gets no index here either, as its kind isn't 't':
            // PrepareMembers makes a table for it instead.
            bool hasFewValues = column.form.kind != 't' || column.name == "FriendState";    // then no index helps
            if ((column.Is(Column::Searched) || isOwner) && !hasFewValues)
                database.Write("CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_" + column.name) + " ON " + name + " (" +
                               Quoted(column.name) + ")");
        }
        // Rows whose last column is empty or NULL stay out of the index, so many of them may share
        // the other columns; WithKeyOf makes the same exception for an empty last part. The index
        // is named after the last column alone, so key and unique mustn't end in the same one.
        auto keepUnique = [&](const vector<string>& columns) {
            string list;
            for (auto& column : columns) list += (list.empty() ? "" : ", ") + Quoted(column);
            database.Write("CREATE UNIQUE INDEX IF NOT EXISTS " + Quoted(table.name + "_one_" + columns.back()) + " ON " + name +
                           " (" + list + ") WHERE " + Quoted(columns.back()) + " != ''");
        };
        // Serves DropOldest, which looks for one maker's rows in the order of their ids.
        if (table.mostRows)
            database.Write(
                "CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_maker") + " ON " + name + " (createUserId, objectId)");
        if (!table.key.empty()) keepUnique(table.key);
        if (!table.unique.empty()) keepUnique({table.unique});
        if (table.hasRecords)
            database.Write(
                "CREATE TABLE IF NOT EXISTS " + RecordsOf(table) + " (row TEXT, name TEXT, value TEXT, PRIMARY KEY (row, name))");
        for (auto& owner : table.owners)
            if (IsList(table, owner)) PrepareMembers(table, Quoted(owner));
        // An order that starts with objectId is already served by the primary key.
        if (!table.order.starts_with("objectId"))
            database.Write(
                "CREATE INDEX IF NOT EXISTS " + Quoted(table.name + "_order") + " ON " + name + " (" + table.order + ")");
    }
    for (auto* table : {"UserData", "LCGuildData"})    // strangers, open guilds: those that changed last
        database.Write("CREATE INDEX IF NOT EXISTS " + Quoted(table + string("_latest")) + " ON " + table + " (updatedAt)");
    database.Write("CREATE INDEX IF NOT EXISTS LettersToAll ON LCEmailData (objectId) WHERE IsToAll = 1");
    Versions::Prepare(database);
    Keeping::Prepare(database);
    database.Write("CREATE TABLE IF NOT EXISTS Paces (key TEXT PRIMARY KEY, left REAL, time INTEGER) WITHOUT ROWID");
    // After a day CheckPace would give the full number back anyway, so dropping these rows changes
    // nothing for anybody.
    database.Write("DELETE FROM Paces WHERE time < ?", {Clock::Milliseconds() - Clock::Day});
}

/// Rows whose owners stand in a list are found by a table beside them, which follows that column by itself.
void Tables::PrepareMembers(const Table& table, const string& column) {
    // If the table is there, its triggers were made along with it and have kept it up to date. Its
    // name comes from the main table alone, so there is room for one list of owners per table.
    if (!database.Read("SELECT 1 FROM pragma_table_info(?)", {table.name + "_Members"}).empty()) return;
    string name = Quoted(table.name), members = MembersOf(table);
    // NULL or broken JSON counts as an empty list. Without this json_each would raise an error,
    // and the write that set off the trigger would fail with it.
    auto entries = [&](const string& row) {
        auto list = row + "." + column;
        return "json_each(iif(json_valid(" + list + "), " + list + ", '[]'))";
    };
    // A list may name a player twice, hence OR IGNORE. To leave, the players are named as well as
    // the row, because the key begins with the player: by the row alone the whole member table
    // would have to be read.
    string enter = "INSERT OR IGNORE INTO " + members + " SELECT value, new.objectId FROM " + entries("new") + "; ",
           leave =
               "DELETE FROM " + members + " WHERE row = old.objectId AND player IN (SELECT value FROM " + entries("old") + "); ";
    // The event has to begin with its verb: INSERT, UPDATE and DELETE have six letters each, which
    // become the end of the trigger's name.
    auto follow = [&](const string& event, const string& work) {
        database.Write(
            "CREATE TRIGGER " + Quoted(table.name + "_" + event.substr(0, 6)) + " AFTER " + event + " BEGIN " + work + "END");
    };
    database.Write("CREATE TABLE " + members + " (player TEXT, row TEXT, PRIMARY KEY (player, row)) WITHOUT ROWID");
    // Takes in the rows that were there before the triggers; from then on these do the work.
    database.Write("INSERT OR IGNORE INTO " + members + " SELECT value, objectId FROM " + name + ", " + entries(name));
    follow("INSERT ON " + name, enter);
    // IS NOT also notices a change from or to NULL, which != would miss. Leaving comes first: the
    // other way round, players who stay in the list would be entered and then deleted.
    follow("UPDATE OF " + column + " ON " + name + " WHEN old." + column + " IS NOT new." + column, leave + enter);
    follow("DELETE ON " + name, leave);
}

/// A condition for all rows of the player ?1.
static string BelongsTo(const Table& table) {
    // The player must be bound as ?1. A plain owner A and a list B give "A" = ?1 OR objectId IN
    // (...), without brackets around the whole, so whoever adds an AND must set them. Without
    // owners the text is empty, which RowOf and Erase handle before they use it.
    string filter;
    for (auto& owner : table.owners)
        filter += (filter.empty() ? "" : " OR ") +
                  (IsList(table, owner) ? "objectId IN (SELECT row FROM " + MembersOf(table) + " WHERE player = ?1)"
                                        : Quoted(owner) + " = ?1");
    return filter;
}

// ---- reading

string Tables::Filter(const Condition& condition, Question& question) {
    // The count and the bound values belong to the question, not to this call, so they run on
    // through nested groups.
    auto& [table, caller, values, comparisons] = question;
    // The number is the place in values, counted from 1. Find has put two there already, so the
    // first value of a condition becomes ?3. As the places are numbered, it doesn't matter in
    // which order the pieces of SQL are put together.
    auto bind = [&](const json::value& value) {
        values.push_back(value);
        return "?" + std::to_string(values.size());
    };
    // Checks the name before it becomes SQL. A player's comparison uses the same expression from
    // Rights that Select answers him with, not the stored column, so a search tells him no more
    // than the row would.
    auto shown = [&](const string& column) {
        if (++comparisons > MostComparisons) throw Refusal("4132", "要找的范围太大了，请缩小范围再试。");
        if (std::find(SystemColumns.begin(), SystemColumns.end(), column) != SystemColumns.end()) {
            if (column != "objectId" && column != "updatedAt" && !caller.isOperator) throw Refusal("403", "不能按此条件查找。");
            return column;
        }
        auto* known = table.Find(column);
        // A column found without a name is a record: it lies in the table of records and can't be
        // compared here.
        if (!known || known->name.empty()) throw Refusal("404", "没有这样的数据。");
        if (caller.isOperator) return Quoted(column);
        if (!known->Is(Column::Searched)) throw Refusal("403", "不能按此条件查找。");
        return Rights::Shown(table, column);
    };
    switch (condition.kind) {
    case Condition::Is: return shown(condition.column) + " = " + bind(condition.value);
    case Condition::IsNot: return shown(condition.column) + " != " + bind(condition.value);
    case Condition::AtLeast: return shown(condition.column) + " >= " + bind(condition.value);
    case Condition::IsNull: return shown(condition.column) + " IS NULL";
    default: break;
    }
    // Long runs about one column, such as all friends or all hidden mails, become one list.
    bool isAll = condition.kind == Condition::All;
    // For an operator, A != 1 AND A != 2 AND B = 3 becomes ("B" = ?3) AND ("A" NOT IN (SELECT
    // value FROM json_each(?4))), with the text [1,2] bound as ?4. That is two comparisons instead
    // of three. Under OR the same is done with = and IN.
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
    // Holds until this method returns, so it covers the reading in Select, too. Operators read
    // without it.
    optional<Database::Allowance> allowance;
    if (!caller.isOperator) allowance.emplace(database, Limits::LongestAnswer, Limits::Work);
    auto& table = Table::Get(statement.table);
    // For a player's Select ?1 is his id and ?2 the gift code; Search and Row fill both places
    // with empty texts. Whatever is bound later comes after them.
    Question question{table, caller, {caller.id, Rights::GiftCode(statement)}};
    auto& values = question.values;
    string filter = caller.isOperator ? "1" : Rights::Visible(table, &statement);
    // The brackets keep an OR in the client's condition from reaching past what he may see.
    if (statement.where) filter = "(" + filter + ") AND (" + Filter(*statement.where, question) + ")";

    auto bind = [&](const json::value& value) {
        values.push_back(value);
        return "?" + std::to_string(values.size());
    };
    string order = " ORDER BY " + table.order, part = " LIMIT " + bind(statement.limit) + " OFFSET " + bind(statement.offset);
    if (statement.order == Statement::NewestFirst) order = " ORDER BY objectId DESC";
    if (statement.order != Statement::Random) return Select(table, filter, values, order + part, caller);
    // The time is bound once and used twice: the inner query picks the rows by this order, and the
    // outer one needs it again because IN keeps no order. Of 5000 matching rows with a limit of
    // 20, the 2000 that changed last are shuffled and 20 of them read whole. The next call has
    // another seed, so an offset doesn't carry on from the last answer.
    order = " ORDER BY mix(" + bind(Clock::Milliseconds()) + ", objectId)";
    filter = "SELECT objectId FROM " + Quoted(table.name) + " WHERE " + filter + " ORDER BY updatedAt DESC LIMIT " +
             bind(MostShuffled);
    return Select(table, "objectId IN (SELECT objectId FROM (" + filter + ")" + order + part + ")", values, order, caller);
}

// The caller is empty, so Rights treats the rows as for a player without an id, and no session
// notes them. The text itself is compared with the stored column. The plus before rowid keeps
// SQLite from walking the table in that order to spare itself the sort. A most of -1 becomes 0,
// since a negative LIMIT would mean none.
json::array Tables::Search(const Table& table, const string& column, const string& text, int64_t most) {
    Database::Allowance allowance(database, Limits::LongestAnswer, Limits::Work);
    // The index alone is read first: it is a fraction of the table.
    string filter = "rowid IN (SELECT rowid FROM " + Quoted(table.name) + " WHERE instr(lower(" + Quoted(column) +
                    "), lower(?3)) > 0 ORDER BY +rowid LIMIT ?4)";
    return Select(table, filter, {"", "", text, std::clamp<int64_t>(most, 0, 100)}, " ORDER BY objectId", {});
}

// For a player ?1 and ?2 must be bound as Find does it, since the expressions from Rights stand
// among the columns. Operators get the stored columns.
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
            if (column.form.kind == 'b' && cell.is_int64()) cell = cell.get_int64() != 0;
            // A whole number in a REAL column goes out as an integer: 3.0 becomes 3, while 2.5
            // stays. Below 1e15 a double still holds whole numbers exactly and fits into int64_t.
            if (cell.is_double() && cell.get_double() == std::floor(cell.get_double()) && std::abs(cell.get_double()) < 1e15)
                cell = int64_t(cell.get_double());
            row[column.name] = std::move(cell);
        }
        // This comes after LIMIT, so an answer may be shorter than the limit although more rows
        // follow.
        if (!caller.isOperator && !Rights::Hide(*this, table, row, caller)) continue;
        if (table.hasRecords && withRecords) AddRecords(table, row, caller);
        if (!caller.session.empty()) {
            auto& rowsSeen = seen[caller.session];
            if (rowsSeen.size() > MostSeen) rowsSeen.clear();    // then it reads again before it writes
            // CheckFresh falls back on this version when a client sends none with its write.
            rowsSeen[KeyOf(table, TextOf(row, "objectId"))] = row["_version"].to_number<int64_t>();
        }
        rows.push_back(std::move(row));
    }
    return rows;
}

void Tables::AddRecords(const Table& table, json::object& row, const Caller& caller) {
    for (auto& name : Table::Records()) row[name] = nullptr;    // a client that reads it again keeps what the row lacks
    // Others get just the records that Rights names for visitors. The rest stay null for them,
    // which looks the same as a record that was not stored.
    bool isWhole = caller.isOperator || Belongs(table, row, caller.id);
    for (auto& record : database.Read(
             "SELECT name, value FROM " + RecordsOf(table) + " WHERE row = ? AND (? OR name IN " + Rights::VisitedRecords + ")",
             {row["objectId"], isWhole}))
        row[TextOf(record[0])] = std::move(record[1]);
}

int64_t Tables::Count(const Table& table) { return database.ReadOne("SELECT count(*) FROM " + Quoted(table.name)).get_int64(); }

// Has neither id nor session: rows read with it come unhidden and don't count as seen by any
// client.
static const Caller Everything{.isOperator = true};

// The row is as stored, meant for checks and comparisons; what of it a client may learn must be
// chosen afterwards.
optional<json::object> Tables::Row(const Table& table, const string& id, bool withRecords) {
    auto rows = Select(table, "objectId = ?3", {"", "", id}, "", Everything, withRecords);
    return rows.empty() ? std::nullopt : optional(rows[0].get_object());
}

// If he has several, the one with the highest objectId counts. A table without owners gives its
// last row, whoever asks.
optional<json::object> Tables::RowOf(const Table& table, const string& player) {
    auto rows =
        Select(table, table.owners.empty() ? "1" : BelongsTo(table), {player}, " ORDER BY objectId DESC LIMIT 1", Everything);
    return rows.empty() ? std::nullopt : optional(rows[0].get_object());
}

// Finds the row that would clash with the unique index on the key. If an earlier part is missing
// it is bound as NULL, and as nothing equals NULL no row is found.
optional<json::object> Tables::WithKeyOf(const Table& table, const map<string, json::value>& values) {
    string filter;
    Database::Values key;
    for (auto& column : table.key) {
        auto value = values.find(column);
        key.push_back(value == values.end() ? json::value() : value->second);
        filter += (filter.empty() ? "" : " AND ") + Quoted(column) + " = ?" + std::to_string(key.size());
    }
    if (key.empty() || TextOf(key.back()).empty()) return std::nullopt;
    auto rows = Select(table, filter, key, "", Everything);
    return rows.empty() ? std::nullopt : optional(rows[0].get_object());
}

// The same rule as BelongsTo, for a row already at hand: the two must change together. An empty
// player owns nothing; otherwise he would match rows whose owner column is empty.
bool Tables::Belongs(const Table& table, const json::object& row, const string& player) {
    return !player.empty() && std::any_of(table.owners.begin(), table.owners.end(), [&](auto& owner) {
        auto text = TextOf(row, owner);
        return IsList(table, owner) ? Lists::Contains(text, player) : text == player;
    });
}

// It is enough that one of them has blocked the other. A player without a row or a list blocks
// nobody.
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
    // The name comes from the client, so at most 64 bytes of it go into the message.
    if (!known) throw Refusal("404", "没有这样的数据：" + column.substr(0, 64));
    return known->form.Fit(value, column);
}

int64_t Tables::Drawn(const string& counter) {
    auto count = database.ReadOne("SELECT UID FROM UIDTable WHERE UIDKey = ?", {counter});
    return count.is_int64() ? count.get_int64() : 0;
}
// Counting up and reading happen in one statement, so two calls can't get the same number. The
// counter's row has to be there already. The pace is checked first: who is refused uses up no
// number.
int64_t Tables::Draw(const string& counter, const Caller& caller) {
    auto& table = Table::Get("UIDTable");
    CheckPace(table.name, caller.id, table.newADay);
    return database.ReadOne("UPDATE UIDTable SET UID = UID + 1 WHERE UIDKey = ? RETURNING UID", {counter}).to_number<int64_t>();
}

// An allowance that fills up again evenly; 0 means no limit. With 24 a day one comes back each
// hour: if 0.5 were left two hours ago, there are 2.5 now, and 1.5 remain after this call. It
// doesn't grow beyond 24. A refusal writes nothing, so trying too early doesn't lengthen the wait.
void Tables::CheckPace(const string& what, const string& who, int aDay) {
    if (!aDay) return;
    auto key = Secrets::Digest(what + '/' + who).substr(0, 24);    // what he does is nobody's affair
    auto now = Clock::Milliseconds();
    double left = aDay;
    for (auto& row : database.Read("SELECT left, time FROM Paces WHERE key = ?", {json::value(key)}))    // the clock may go back
        left = std::min(left, row[0].to_number<double>() + left * double(std::abs(now - row[1].get_int64())) / Clock::Day);
    if (left < 1) throw Limits::TooManyCalls();
    database.Write("INSERT OR REPLACE INTO Paces VALUES (?, ?, ?)", {json::value(key), left - 1, now});
}

/// The database writes a row anew whole, however little of it changes.
void Tables::CheckWork(const json::object& row, const Caller& caller) {
    // Only texts are counted, as they can grow large. One changed number in a row with 200000
    // bytes of text counts as 200000.
    size_t size = 0;
    for (auto& [column, value] : row)
        if (value.is_string()) size += value.get_string().size();
    if (!rewritten.Take(caller.id, double(size))) throw Limits::TooMuchAtOnce();
}

/// In which version each column changed last, for an UPDATE whose ?2 lists those that it writes. Where nothing is noted
/// any column may have changed: then the notes begin with that version, under no name.
constexpr const char* Noted = "_changed = json_patch(ifnull(_changed, json_object('', _version)), "
                              "(SELECT json_group_object(value, _version + 1) FROM json_each(?2)))";

// Lets a write from an older copy through if none of its columns has changed since. At version 7
// with the notes {"": 3, "A": 4, "B": 7}, a client that has 5 may write A, but B is stale unless
// it asks for the value that already stands there.
void Tables::CheckFresh(const Change& change, optional<int64_t> version) {
    auto now = change.old->at("_version").to_number<int64_t>();
    if (change.caller.isOperator || version == now) return;
    auto isSafe = [&](const string& column, const json::value& value) {    // whatever others have done
        return change.joined.contains(column) || (change.old->contains(column) && TextOf(value) == change.Old(column));
    };
    if (std::all_of(change.values.begin(), change.values.end(), [&](auto& one) { return isSafe(one.first, one.second); })) return;
    auto id = TextOf(*change.old, "objectId");
    if (!version) {    // an older game: what it has read last
        auto& rowsSeen = seen[change.caller.session];
        auto last = rowsSeen.find(KeyOf(change.table, id));
        if (last == rowsSeen.end()) {
            // Nobody else writes to his own row in a table that isn't shared, so he may write
            // without having read it. For other rows the client has to read first.
            if (change.IsOwn() && !change.table.isShared) return;
            throw Stale();
        }
        version = std::min(last->second, now);    // a write that found no room on the disk counted, too
    }
    if (*version == now) return;
    auto changed = Lists::Members(
        TextOf(database.ReadOne("SELECT _changed FROM " + Quoted(change.table.name) + " WHERE objectId = ?", {id})));
    auto* since = changed.if_contains("");
    // A copy older than the entry with the empty name can't be judged, as changes before it
    // weren't noted. The same goes for a row without notes, such as SetAll leaves behind.
    bool isKnown = *version <= now && since && since->to_number<int64_t>() <= *version;    // else the world went back to a copy
    if (!isKnown) throw Stale();
    for (auto& [column, value] : change.values) {
        auto* last = changed.if_contains(column);
        if (last && last->to_number<int64_t>() > *version && !isSafe(column, value)) throw Stale();
    }
}

// Expects values that went through Fit and names the table knows. The version rises by one however
// many columns are written. Without isSeen, updatedAt stays, and with it the row's place among
// those that changed last.
void Tables::Set(
    const Table& table, const json::object& row, const map<string, json::value>& values, const string& session, bool isSeen) {
    if (values.empty()) return;
    auto id = TextOf(row, "objectId");
    json::array names;
    for (auto& [column, value] : values) names.emplace_back(column);
    // SQLite works out the right-hand sides from the row as it was. So writing B at version 6
    // gives _version 7 and the note "B": 7; if there were no notes, they become {"": 6, "B": 7}.
    // Records are among the names, too, so CheckFresh watches over them likewise.
    string changes = string("_version = _version + 1, ") + Noted;
    Database::Values bound{id, json::value(json::serialize(names))};
    if (isSeen) {
        bound.push_back(json::value(Clock::Now()));
        changes += ", updatedAt = ?3";
    }
    // Stands before the writes below, while the old save is still in place.
    if (table.name == "GameSaveData") Versions::Keep(database, id);
    for (auto& [column, value] : values) {
        if (table.Find(column)->name.empty()) {
            // Known records are written without counting. For another name the row's records are
            // counted first, known ones included: at 200 it still goes in, at 201 it is refused,
            // even if it is there already.
            static const set<string> known(Table::Records().begin(), Table::Records().end());
            if (!known.contains(column) &&
                database.ReadOne("SELECT count(*) FROM " + RecordsOf(table) + " WHERE row = ?", {id}).get_int64() > MostRecords)
                throw Refusal("413", "数据太多。");
            database.Write("INSERT INTO " + RecordsOf(table) +
                               " VALUES (?, ?, pack(?)) ON CONFLICT (row, name) DO UPDATE SET value = excluded.value",
                {id, column, value});
        } else {
            bound.push_back(value);
            changes += ", " + Quoted(column) + " = ?" + std::to_string(bound.size());
        }
    }
    // Runs even if only records were written, as their change has to raise the version, too.
    database.Write("UPDATE " + Quoted(table.name) + " SET " + changes + " WHERE objectId = ?1", bound);
    auto* before = row.if_contains("_version");
    if (session.empty() || !before) return;
    auto& rowsSeen = seen[session];
    auto last = rowsSeen.find(KeyOf(table, id));
    // Only a session that knew the version just before moves on: 5 becomes 6 if the row stood at
    // 5. One that still has 4 has missed something and stays there, so that CheckFresh can tell.
    if (last != rowsSeen.end() && last->second == before->to_number<int64_t>()) ++last->second;    // it knows what it has written
}

// Rows that already have the value are left alone, so their versions don't rise for nothing.
// Clearing the notes makes older copies stale for whatever they would change. Rows where the
// column is NULL are passed over, since NULL != ?1 isn't true.
void Tables::SetAll(const Table& table, const map<string, json::value>& values) {
    for (auto& [column, value] : values)
        database.Write("UPDATE " + Quoted(table.name) + " SET _version = _version + 1, _changed = NULL, " + Quoted(column) +
                           " = ?1 WHERE " + Quoted(column) + " != ?1",
            {value});
}

void Tables::SetOrStale(
    const Table& table, const json::object& row, const map<string, json::value>& values, const string& session, bool isSeen) {
    try {
        Set(table, row, values, session, isSeen);
    } catch (const Duplicate&) { throw Stale(); }    // somebody else has the number or the code
}

// Makes room before the new row is created: with mostRows 3 the two highest ids stay and the new
// one is the third. One call deletes ten at most, so a larger surplus goes over several inserts.
void Tables::DropOldest(const Table& table, const string& player) {
    if (!table.mostRows) return;
    for (auto& row : database.Read(
             "SELECT objectId FROM " + Quoted(table.name) + " WHERE createUserId = ? ORDER BY objectId DESC LIMIT 10 OFFSET ?",
             {player, table.mostRows - 1}))
        DeleteRow(table, TextOf(row[0]));
}

// The member table follows by its trigger, but the records have none and must be deleted here.
void Tables::DeleteRow(const Table& table, const string& id) {
    database.Write("DELETE FROM " + Quoted(table.name) + " WHERE objectId = ?", {id});
    if (table.hasRecords) database.Write("DELETE FROM " + RecordsOf(table) + " WHERE row = ?", {id});
}

// The bare row starts at version 0 and Set brings it to 1, so notes, records and versions come
// about as in any update. The session is noted at 0 beforehand, or Set would not move it on.
// Without values the row stays at 0.
void Tables::Create(const Table& table, const string& id, const map<string, json::value>& values, const Caller& caller) {
    auto now = Clock::Now();
    database.Write(
        "INSERT INTO " + Quoted(table.name) + " (objectId, _version, createdAt, updatedAt, createUserId) VALUES (?, 0, ?, ?, ?)",
        {id, now, now, caller.id});
    if (!caller.session.empty()) seen[caller.session][KeyOf(table, id)] = 0;
    Set(table, {{"objectId", id}, {"_version", 0}}, values, caller.session);
}

// For rows that no player makes: nothing is checked, createUserId stays empty and no session has
// seen them.
void Tables::Add(const Table& table, const map<string, json::value>& values, string id) {
    Create(table, id.empty() ? database.NewId() : id, values, {});
}

/// In one statement: each one more has to look through all that the call could undo.
void Tables::AddAll(const Table& table, const vector<map<string, json::value>>& rows) {
    if (rows.empty()) return;
    string columns, places;
    int place = 0;
    // The first row decides the columns, so the others must have the same ones. The maps are
    // sorted, which puts a column at the same place in each row: with A and B, $[0] is the id,
    // $[1] is A and $[2] is B. Records can't be added this way.
    for (auto& [column, value] : rows[0]) {
        columns += ", " + Quoted(column);
        places += ", json_extract(value, '$[" + std::to_string(++place) + "]')";
    }
    json::array all;
    for (auto& row : rows) {
        json::array cells{json::value(database.NewId())};
        for (auto& [column, value] : row) cells.push_back(value);
        all.push_back(std::move(cells));
    }
    // These rows start at version 0 without notes; the first Set begins them with {"": 0}.
    database.Write("INSERT INTO " + Quoted(table.name) + " (objectId, _version, createdAt, updatedAt, createUserId" + columns +
                       ") SELECT json_extract(value, '$[0]'), 0, ?1, ?1, ''" + places + " FROM json_each(?2)",
        {json::value(Clock::Now()), json::value(json::serialize(all))});
}

// Needs the row as it was read before, because the members are taken from it after it has been
// deleted.
void Tables::Remove(const Table& table, const json::object& row) {
    auto id = TextOf(row, "objectId");
    DeleteRow(table, id);
    if (table.name == "LCGuildData" && onLeftGuild)
        onLeftGuild(id, Lists::Texts(TextOf(row, "GuildMembers")), TextOf(row, "GuildPresidentID"));
}

// True for an outdated version as well; whether the copy is still good is for CheckFresh to say.
bool Tables::HasSeen(const Table& table, const json::object& row, const Caller& caller) {
    return seen[caller.session].contains(KeyOf(table, TextOf(row, "objectId")));
}

void Tables::Forget(const string& session) { seen.erase(session); }

void Tables::Erase(const string& player) {
    Versions::Erase(database, player);
    Keeping::Erase(database, player);
    storage.Forget(player);
    for (auto& table : Table::All()) {
        if (table.owners.empty() || table.name == "LCGuildData") continue;    // the members go on
        // The brackets matter: the conditions added below must hold for the owners as a whole, not
        // just for the last one.
        string filter = "(" + BelongsTo(table) + ")";
        for (auto& owner : table.owners)
            if (IsList(table, owner)) filter += " AND " + Quoted(owner) + " = '[\"' || ?1 || '\"]'";    // his alone
        // Records go first, as they are found through the rows that the next statement deletes.
        if (table.hasRecords)
            database.Write("DELETE FROM " + RecordsOf(table) + " WHERE row IN (SELECT objectId FROM " + Quoted(table.name) +
                               " WHERE " + filter + ")",
                {player});
        database.Write("DELETE FROM " + Quoted(table.name) + " WHERE " + filter, {player});
    }
}
