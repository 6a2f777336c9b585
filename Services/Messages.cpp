/*
 * Runs the chat channels and the events that wait for each player, all kept in the database. A
 * request enters through Answer, which picks a handler by the event's name, runs it inside one
 * transaction and turns a Refusal into a code. The handlers find the channel, check what the
 * caller may do there, and then read or write. New events are stored and noted in news; Spread
 * hands them to onEvent once the transaction is over. Changes made elsewhere arrive through the
 * callbacks set on the tables. Prepare has to run first, as it makes the tables that the rest
 * uses.
 */
#include "Messages.h"
#include "Clock.h"
#include "Design.h"
#include "Guilds.h"
#include "People.h"
#include "Words.h"
#include <algorithm>
#include <sstream>
#include <utility>

constexpr int64_t Farewell = 5 * Clock::Minute;    // how long after a removal the notices about it can be read
constexpr size_t LongestText = 2000, MostTargets = 200;
constexpr int64_t MostMessages = 100, MostEvents = 1000, MessagesKept = 1000;    // the last in each channel
constexpr int64_t MostChannels = 300;                                            // in which one player is
// These run from 1 to 4 and are stored with the messages; the SQL in Query spells HiddenOperation
// as 4, so the order must stay.
enum { ItemHelp = 1, ItemHelp_Ship, OperationNotice, HiddenOperation };          // what the game says itself

// The callbacks hold this object's address, so it must stay in its place for as long as the tables
// may call them. They only store events and note them in news; Spread has to follow before a
// player hears of them.
Messages::Messages(Tables& tables) : tables(tables), database(tables.database) {
    tables.onAsked = [this](const string& player) { Notify(player); };
    tables.onAllAsked = [this] {
        for (auto& player : whoPlays ? whoPlays() : set<string>()) Notify(player);
    };
    tables.onLeftGuild = [this](const string& guild, const vector<string>& members, const string& president) {
        for (auto& one : members) {
            // This row lets a former member read on in Query, and with led = 1 lets the former
            // president disband the channel and send his last hidden operations. Leaving again
            // replaces the row and renews its time.
            database.Write("INSERT OR REPLACE INTO FormerMembers VALUES (?, ?, ?, ?)",
                {guild, one, Clock::Milliseconds(), one == president});
            database.Write("DELETE FROM ChatMessages WHERE sender = ? AND type IN (?, ?) AND channel IN (SELECT id FROM Channels "
                           "WHERE name = 'Guild_' || ?)",
                {one, ItemHelp, ItemHelp_Ship, guild});
            // Plain "tables" would name the constructor's parameter, which the lambda has not
            // captured.
            Guilds::EndCalls(this->tables, one);
        }
    };
}

void Messages::Prepare() {
    database.Write("CREATE TABLE IF NOT EXISTS Channels (id TEXT PRIMARY KEY, name TEXT, total INTEGER, endedAt INTEGER)");
    // Covers living channels only: a name can have one of them, beside as many ended ones as there
    // were.
    database.Write("CREATE UNIQUE INDEX IF NOT EXISTS LivingChannels ON Channels (name) WHERE endedAt = 0");
    database.Write("CREATE INDEX IF NOT EXISTS ChannelsByName ON Channels (name)");    // also of those that have ended
    database.Write("CREATE TABLE IF NOT EXISTS ChannelMembers (channel TEXT, player TEXT, PRIMARY KEY (player, channel))");
    database.Write("CREATE TABLE IF NOT EXISTS ChatMessages (id TEXT PRIMARY KEY, channel TEXT, sender TEXT, time INTEGER, type "
                   "INTEGER, value TEXT, content TEXT)");
    // A table made without this column gets it here. It has to be the last, since Keep inserts its
    // eight values by position.
    if (database.ReadOne("SELECT 1 FROM pragma_table_info('ChatMessages') WHERE name = 'number'").is_null())
        database.Write("ALTER TABLE ChatMessages ADD number TEXT");    // that the sender's game has given it
    // SQLite uses a partial index only where the query implies its condition, which is why Send
    // repeats number != '' in its own query. The same holds for EventsOfSender and Erase.
    database.Write("CREATE INDEX IF NOT EXISTS MessagesByNumber ON ChatMessages (number, sender) WHERE number != ''");
    database.Write("CREATE INDEX IF NOT EXISTS MessagesOfChannel ON ChatMessages (channel, id)");
    database.Write("CREATE INDEX IF NOT EXISTS MessagesOfSender ON ChatMessages (sender)");
    database.Write("CREATE TABLE IF NOT EXISTS Events (id TEXT PRIMARY KEY, player TEXT, sender TEXT, type INTEGER, params TEXT, "
                   "time TEXT)");
    database.Write("CREATE INDEX IF NOT EXISTS EventsOfPlayer ON Events (player, id)");
    database.Write("CREATE INDEX IF NOT EXISTS EventsOfSender ON Events (sender) WHERE sender != ''");
    database.Write("CREATE TABLE IF NOT EXISTS FormerMembers (guild TEXT, player TEXT, since INTEGER, led INTEGER, PRIMARY KEY "
                   "(guild, player))");
    database.Write("CREATE INDEX IF NOT EXISTS FormerMembersByPlayer ON FormerMembers (player)");
    // The primary key begins with the player and does not help to find the members of a channel;
    // this index does.
    database.Write("CREATE INDEX IF NOT EXISTS MembersOfChannel ON ChannelMembers (channel)");
}

// ---- who may take part

Messages::Channel Messages::Parse(const string& name) {
    Channel channel{.name = name};
    // Gives what follows the prefix, or nothing if the name begins otherwise; an island or guild
    // without an id therefore stays without a kind and is refused below.
    auto after = [&](const char* start) { return name.starts_with(start) ? name.substr(strlen(start)) : ""; };
    if (auto id = after("Island_"); !id.empty()) channel.kind = "Island", channel.owner = id;
    if (auto id = after("Guild_"); !id.empty()) channel.kind = "Guild", channel.owner = id;
    // "Friend_u1_u2" gives owner u1 and other u2. The cut is at the first underscore, so the first
    // id must not contain one.
    if (auto ids = after("Friend_"); ids.find('_') != string::npos) {
        channel.kind = "Friend";
        channel.owner = ids.substr(0, ids.find('_'));
        channel.other = ids.substr(ids.find('_') + 1);
    }
    if (channel.kind.empty() || name.size() > 100) throw Refusal("404", "没有这个频道。");
    return channel;
}

/// Two friends have one channel, whichever of them its name begins with: both may open it in the same second.
static string TheOtherWayRound(const string& name) {
    constexpr string_view start = "Friend_";
    // For "Friend_u1_u2" the search begins at 7 and finds the underscore at 9; "u2" from 10 on and
    // the two characters from 7 on make "Friend_u2_u1". Names of other kinds come back unchanged.
    auto middle = name.find('_', start.size());
    if (!name.starts_with(start) || middle == string::npos) return name;
    return string(start) + name.substr(middle + 1) + "_" + name.substr(start.size(), middle - start.size());
}

/// By id where one is given, else the living one of the name.
optional<Messages::Channel> Messages::FindChannel(const json::object& body) {
    auto id = TextOf(body, "channelId"), name = TextOf(body, "channelName");
    if (id.empty()) id = TextOf(body, "conversationId");
    // By name only a living channel is found; by id also one that has ended, so that its last
    // notices can still be read. Callers for whom that matters look at endedAt.
    auto rows = id.empty()
                    ? database.Read("SELECT id, name, endedAt FROM Channels WHERE name IN (?, ?) AND endedAt = 0 ORDER BY id",
                          {name, TheOtherWayRound(name)})
                    : database.Read("SELECT id, name, endedAt FROM Channels WHERE id = ?", {id});
    if (rows.empty()) return std::nullopt;
    auto channel = Parse(TextOf(rows[0][1]));
    channel.id = TextOf(rows[0][0]);
    channel.endedAt = rows[0][2].get_int64();
    return channel;
}

// Returns if the caller may take part and throws if not. A guild whose row is gone has no members,
// so its channel refuses everyone here; Query and Send make their exceptions for former members
// before they call this.
void Messages::Check(const Channel& channel, const Caller& caller) {
    auto refuse = [] { throw Refusal("403", "没有加入这个频道。"); };
    if (channel.kind == "Guild") {
        auto guild = tables.Row(Table::Get("LCGuildData"), channel.owner);
        if (!guild || !Lists::Contains(TextOf(*guild, "GuildMembers"), caller.id)) refuse();
    } else if (channel.kind == "Friend") {
        if (caller.id != channel.owner && caller.id != channel.other) refuse();
        People::CheckBlock(tables, channel.owner, channel.other);
    } else if (!People::MayVisit(tables, caller.id, channel.owner)) refuse();
}

static vector<string> Parts(const string& value) {    // "5#u7#u9#": u7 has made u9 an admin
    vector<string> parts;
    std::istringstream text(value);
    for (string part; std::getline(text, part, '#');) parts.push_back(part);
    // Callers read parts 0 to 3 without looking at the size. "1#abc" yields "1", "abc" and two
    // empty ones.
    parts.resize(std::max<size_t>(parts.size(), 4));
    return parts;
}

/// All in the channel read it as the game's own word, so it has to be true.
bool Messages::IsTrue(const Channel& channel, const vector<string>& notice, const Caller& caller) {
    enum { VisitIsland = 1, LeaveIsland, JoinGuild, LeaveGuild, AppointAdmin, RemoveAdmin, TransferLeader, KickMembers };
    auto &extra = notice[3], &target = notice[2];
    // The second part must be the sender himself, so nobody can report the deed of another. The
    // last may be empty or up to nine digits.
    if (notice[1] != caller.id || extra.size() > 9 || !std::all_of(extra.begin(), extra.end(), ::isdigit)) return false;
    // Text that is no number becomes 0, which no kind has, and ends in the default below.
    int kind = atoi(notice[0].c_str());
    if (kind == VisitIsland || kind == LeaveIsland) return channel.kind == "Island";
    auto guild = channel.kind == "Guild" ? tables.Row(Table::Get("LCGuildData"), channel.owner) : std::nullopt;
    if (!guild) return false;
    bool isPresident = TextOf(*guild, "GuildPresidentID") == caller.id;
    bool isAdmin = Lists::Contains(TextOf(*guild, "GuildAdmins"), target);
    switch (kind) {
    case JoinGuild:
    case LeaveGuild: return true;
    // The guild is judged as it is now, so the change has to be stored before its notice is sent.
    // For "5#u7#u9#" from u7, u7 must be president and u9 already among the admins. After a
    // transfer the sender is no longer president, so there the target is tested instead.
    case AppointAdmin: return isPresident && isAdmin;
    case RemoveAdmin: return isPresident && !isAdmin;
    case TransferLeader: return TextOf(*guild, "GuildPresidentID") == target;
    case KickMembers: return Guilds::IsLedBy(tables, caller.id, channel.owner);
    default: return false;
    }
}

/// Hidden operations change things on other players' screens.
bool Messages::MayHide(const Channel& channel, const vector<string>& operation, const Caller& caller) {
    enum { HelpStateChange, Hide, KickOutGuild, DissolveGuild, Watered };
    bool leads = channel.kind == "Guild" && Guilds::IsLedBy(tables, caller.id, channel.owner);
    // Only a single character is taken as a kind: "1" is Hide, while "10" or an empty part becomes
    // -1 and is refused.
    switch (operation[0].size() == 1 ? operation[0][0] - '0' : -1) {    // the game would read "{1}" as 1
    case HelpStateChange:
    case Watered: return true;
    case Hide:
        // A line may be hidden by the guild's leaders, by the owner of the island, or by whoever
        // wrote it; the second part is the id of that line.
        return leads || (channel.kind == "Island" && channel.owner == caller.id) ||
               !database
                    .ReadOne("SELECT 1 FROM ChatMessages WHERE id = ? AND channel = ? AND sender = ?",
                        {operation[1], channel.id, caller.id})
                    .is_null();
    case KickOutGuild:
    case DissolveGuild:
        // After a dissolution the guild's row is gone and IsLedBy has nothing to go by, so the
        // record of who led it decides.
        return leads ||
               !database
                    .ReadOne("SELECT 1 FROM FormerMembers WHERE guild = ? AND player = ? AND led = 1", {channel.owner, caller.id})
                    .is_null();
    default: return false;
    }
}

void Messages::CheckOperation(const Channel& channel, int64_t type, const string& value, const Caller& caller) {
    constexpr size_t Longest = 400;    // only who sends many away at once names them all
    // "2#" is KickOutGuild among the hidden operations. Even that one stays below LongestText,
    // which Send has checked before.
    if (value.size() > Longest && !value.starts_with("2#")) throw Refusal("413", "输入内容过长。");
    bool isFine = type == OperationNotice   ? IsTrue(channel, Parts(value), caller)
                  : type == HiddenOperation ? MayHide(channel, Parts(value), caller)
                                            : value.starts_with(caller.id + "_");    // his own call for help
    if (!isFine) throw Forbidden();
    // Counted last, so that a refused operation does not use up what the caller may send.
    if (!operations.Take(caller.id)) throw Refusal("4290", "发送频率过快，请稍后再试");
}

// ---- channels

/// Channels are as many as islands, guilds and friendships.
void Messages::CheckNew(const Channel& channel, const Caller& caller) {
    if (channel.kind == "Friend") CheckFriend(channel, caller);
    else if (channel.kind == "Island" && channel.owner != caller.id && !tables.User(channel.owner))
        throw Refusal("404", "没有这个频道。");
}
void Messages::CheckFriend(const Channel& channel, const Caller& caller) {
    // Takes the one who is not the caller. It relies on the caller being one of the two, which
    // must have been checked before.
    auto& other = channel.owner == caller.id ? channel.other : channel.owner;
    if (!People::IsFriendOf(tables, caller.id, other)) throw Refusal("403", "对方还不是您的好友。");
}

// Starts with no messages and endedAt = 0, which means living. The caller must have made sure that
// no living channel has the name, or the unique index is violated.
string Messages::Found(const string& name) {
    auto id = database.NewId();
    database.Write("INSERT INTO Channels VALUES (?, ?, 0, 0)", {id, name});
    return id;
}

json::value Messages::ChannelInfo(const json::object& body, const Caller& caller) {
    // Passes on the name alone, so an id in the request is not looked up. An unknown channel and
    // one between two others get the same empty answer.
    auto channel = FindChannel({{"channelName", TextOf(body, "channelName")}});
    bool isOthers = channel && channel->kind == "Friend" && caller.id != channel->owner && caller.id != channel->other;
    if (!channel || isOthers) return json::object();    // who talks with whom is their affair
    return {{"id", channel->id}, {"name", channel->name}};
}

json::value Messages::Join(const json::object& body, const Caller& caller) {
    auto channel = Parse(TextOf(body, "channelName"));
    Check(channel, caller);
    // May find the channel under the friends' names in reverse; the caller then joins that one
    // instead of founding a second.
    auto found = FindChannel({{"channelName", channel.name}});
    if (!found) CheckNew(channel, caller);
    channel.id = found ? found->id : Found(channel.name);
    // REPLACE deletes the old row and inserts a new one, so joining again makes the channel the
    // latest by rowid. The deletion below relies on that: it skips the 300 highest and removes
    // what is left.
    database.Write("INSERT OR REPLACE INTO ChannelMembers VALUES (?, ?)", {channel.id, caller.id});
    database.Write("DELETE FROM ChannelMembers WHERE rowid IN (SELECT rowid FROM ChannelMembers WHERE player = ? ORDER BY rowid "
                   "DESC LIMIT -1 OFFSET ?)",
        {caller.id, MostChannels});    // those that he joined longest ago
    return {{"channelId", channel.id}};
}

json::value Messages::Exit(const json::object& body, const Caller& caller) {
    database.Write("DELETE FROM ChannelMembers WHERE channel = ? AND player = ?", {TextOf(body, "channelId"), caller.id});
    return json::object();
}

json::value Messages::Disband(const json::object& body, const Caller& caller) {
    auto channel = FindChannel(body);
    // Disbanding twice, or a channel that was never founded, is answered as done.
    if (!channel || channel->endedAt) return json::object();
    bool isPresident =
        channel->kind == "Guild" &&
        !database.ReadOne("SELECT 1 FROM FormerMembers WHERE guild = ? AND player = ? AND led = 1", {channel->owner, caller.id})
             .is_null();
    if (!isPresident && !(channel->kind == "Island" && channel->owner == caller.id)) throw Forbidden();
    // An ended guild channel keeps its messages and can be found by id, so that removed members
    // can read the notice; its name is free for a new channel.
    if (isPresident) database.Write("UPDATE Channels SET endedAt = ? WHERE id = ?", {Clock::Milliseconds(), channel->id});
    else Drop("id = ?", channel->id);    // no notice is left to be read there
    return json::object();
}

json::value Messages::Contacts(const Caller& caller) {
    json::array all;
    // Ended channels are left out. A channel without messages has no max(id), and its newest
    // becomes an empty text.
    for (auto& row : database.Read(
             "SELECT id, total, (SELECT max(id) FROM ChatMessages WHERE channel = Channels.id) FROM ChannelMembers JOIN Channels "
             "ON id = channel WHERE player = ? AND endedAt = 0 ORDER BY id",
             {caller.id}))
        all.push_back({{"id", row[0]}, {"count", row[1]}, {"newest", TextOf(row[2])}});    // hidden ones, too
    return all;
}

// ---- messages

json::value Messages::Query(const json::object& body, const Caller& caller, json::object& additional) {
    auto channel = FindChannel(body);
    if (!channel) throw Refusal("404", "没有这个频道。");
    // Who was removed, or whose guild is gone, still reads what was said before, and the notice about it.
    int64_t leftAt = -1;
    if (channel->kind == "Guild") {
        auto guild = tables.Row(Table::Get("LCGuildData"), channel->owner);
        if (!guild || !Lists::Contains(TextOf(*guild, "GuildMembers"), caller.id)) {
            auto since =
                database.ReadOne("SELECT since FROM FormerMembers WHERE guild = ? AND player = ?", {channel->owner, caller.id});
            // For someone who is no member Check throws, so the next line never reads a null.
            if (since.is_null()) Check(*channel, caller);
            leftAt = since.get_int64();
        }
    } else Check(*channel, caller);

    auto cursor = TextOf(body, "cursorId");
    // Whoever left sees ordinary lines up to that moment and hidden operations, type 4, for five
    // minutes longer. An empty cursor is smaller than each id and excludes nothing.
    string filter = "channel = ?1 AND id > ?2 AND (?3 < 0 OR time <= ?3 OR (type = 4 AND time <= ?3 + ?4))";
    // Who comes anew needs of the hidden ones only what takes lines away, and the newest, as that is how far he has read
    if (cursor.empty() && leftAt < 0)
        filter += " AND (type != 4 OR value LIKE '1#%' OR id = (SELECT max(id) FROM ChatMessages WHERE channel = ?1))";
    auto rows = database.Read("SELECT id, sender, time, type, value, content FROM ChatMessages WHERE " + filter +
                                  " ORDER BY id " + (cursor.empty() ? "DESC" : "ASC") + " LIMIT ?5",
        {channel->id, cursor, leftAt, Farewell, MostMessages});
    if (cursor.empty()) std::reverse(rows.begin(), rows.end());
    json::array result;
    for (auto& row : rows)
        result.push_back({{"id", row[0]}, {"senderId", row[1]}, {"createTime", Clock::Text(row[2].get_int64())},
            {"param", {{"MessageType", row[3]}, {"Value", row[4]}}}, {"content", row[5]}});
    // Counts what was ever said here apart from hidden operations, so it can exceed the number of
    // messages still kept.
    additional["totalmessagelount"] = database.ReadOne("SELECT total FROM Channels WHERE id = ?", {channel->id});
    return {{"result", std::move(result)}};
}

/// In the units in which the game counts what is typed; blanks do not count.
static int LengthOf(const string& line) {
    // Works on UTF-8: continuation bytes are skipped, and a character of four bytes counts as two,
    // as in UTF-16. A letter, a Chinese character and an emoji of four bytes make 1 + 1 + 2 = 4.
    int length = 0;
    for (unsigned char byte : line)
        if (byte > ' ' && (byte & 0xC0) != 0x80) length += byte >= 0xF0 ? 2 : 1;
    return length;
}

void Messages::CheckLine(string& line, const Caller& caller) {
    // Read at the first line that is checked and kept until the program ends.
    static const int longest = Design::Setting("ChatInputCount");
    // LengthOf does not count blanks, so they need a limit of their own; otherwise a line of
    // nothing but blanks and a few letters could be as long as LongestText.
    bool isMostlyBlank = std::count(line.begin(), line.end(), ' ') > longest;
    if (LengthOf(line) > longest || isMostlyBlank) throw Refusal("4130", "输入内容过长超过" + std::to_string(longest));
    // Where char is signed, the bytes of Chinese characters are negative; without c >= 0 they
    // would pass for control characters.
    bool isOneLine = std::none_of(line.begin(), line.end(), [](char c) { return (c >= 0 && c < ' ') || c == 0x7F; });
    if (!isOneLine || line.find_first_not_of(' ') == string::npos || Words::Clean(line) != line)
        throw Refusal("400", "输入内容不可用");
    // Comes after the other tests, so that a line refused for its content does not count towards
    // the rate.
    if (!lines.Take(caller.id)) throw Refusal("4290", "发送频率过快，请稍后再试");
}

void Messages::Keep(
    const string& channel, const string& sender, int64_t type, const string& value, const string& content, const string& number) {
    // Eight values in the order of the columns, number last. Query sorts and pages by the new id,
    // not by the time.
    database.Write("INSERT INTO ChatMessages VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
        {database.NewId(), channel, sender, Clock::Milliseconds(), type, value, content, number});
    if (type != HiddenOperation)
        database.Write("UPDATE Channels SET total = total + 1 WHERE id = ?", {channel});    // hidden ones raise no badge
}

// Founds the channel itself, so none of that name may be living yet. It goes round the checks in
// Send; the line has to be fit to be shown when it comes here.
void Messages::Greet(const string& channel, const string& sender, const string& line) {
    Keep(Found(channel), sender, -1, line, line);
}

json::value Messages::Send(const json::object& body, const Caller& caller) {
    auto channel = FindChannel(body);
    if (!channel) throw Refusal("404", "没有这个频道。");
    auto content = TextOf(body, "content");
    auto* param = body.if_contains("param");
    auto given = param && param->is_object() ? param->get_object() : json::object();
    auto value = TextOf(given, "Value");
    auto* typed = given.if_contains("MessageType");
    int64_t type = typed && typed->is_int64() ? typed->get_int64() : -1;
    bool isTyped = type < ItemHelp || type > HiddenOperation;
    if (isTyped) type = -1;    // one that no game can read would take the whole channel with it
    auto number = TextOf(body, "number").substr(0, 64);
    if (content.size() > LongestText || value.size() > LongestText) throw Refusal("413", "输入内容过长。");
    // A game that got no answer sends the same number again, and this keeps the line from
    // appearing twice. It stands before the checks, so a repeated line neither fails nor counts
    // towards the rate. Messages without a number are not compared.
    if (!number.empty() &&
        !database.ReadOne("SELECT 1 FROM ChatMessages WHERE number = ? AND number != '' AND sender = ?", {number, caller.id})
            .is_null())
        return json::object();    // it has arrived, and only the answer was lost

    // Once a guild is dissolved or its president has left, Check would refuse him, yet the others'
    // games still have to be told. So he may send hidden operations, and nothing else, for five
    // minutes; CheckOperation still judges which.
    bool isFarewell = type == HiddenOperation && channel->kind == "Guild" &&
                      !database
                           .ReadOne("SELECT 1 FROM FormerMembers WHERE guild = ? AND player = ? AND led = 1 AND since > ?",
                               {channel->owner, caller.id, Clock::Milliseconds() - Farewell})
                           .is_null();
    if (!isFarewell) Check(*channel, caller);
    // Check alone lets the two of a friends' channel read on after the friendship has ended;
    // writing needs it to last.
    if (channel->kind == "Friend") CheckFriend(*channel, caller);
    if (isTyped) CheckLine(content, caller);
    else CheckOperation(*channel, type, value, caller);
    // A typed line is stored from content and an operation from Value, in both columns each time.
    // The other field, which no check has looked at, is thrown away.
    Keep(channel->id, caller.id, type, isTyped ? content : value, isTyped ? content : value, number);
    MakeRoom(channel->id);
    return json::object();
}

/// Whoever has said most forgets his oldest line: nobody can talk until the words of the others are gone.
void Messages::MakeRoom(const string& channel) {
    // Send adds one message and this takes one away, so the channel stays at 1000. If A has 600 of
    // 1001 lines and B 401, the oldest of A goes, even if B has an older one.
    auto lines = database.ReadOne("SELECT count(*) FROM ChatMessages WHERE channel = ?", {channel}).get_int64();
    if (lines <= MessagesKept) return;
    database.Write("DELETE FROM ChatMessages WHERE id = (SELECT min(id) FROM ChatMessages WHERE channel = ?1 GROUP BY sender "
                   "ORDER BY count(*) DESC LIMIT 1)",
        {channel});
}

// The filter becomes part of the SQL and must be fixed text from the code, with one ? for the
// value. Channels go last, because the first two deletions look up their ids there.
void Messages::Drop(const string& filter, const string& value) {
    for (auto* table : {"ChatMessages", "ChannelMembers"})
        database.Write(
            string("DELETE FROM ") + table + " WHERE channel IN (SELECT id FROM Channels WHERE " + filter + ")", {value});
    database.Write("DELETE FROM Channels WHERE " + filter, {value});
}

void Messages::Erase(const string& player) {
    for (auto* sql : {"DELETE FROM ChatMessages WHERE sender = ?1", "DELETE FROM ChannelMembers WHERE player = ?1",
             "DELETE FROM Events WHERE player = ?1", "DELETE FROM Events WHERE sender = ?1 AND sender != ''",
             "DELETE FROM FormerMembers WHERE player = ?1"})
        database.Write(sql, {player});
    // The channel of his own island goes with everything others have said in it; in guild and
    // friends' channels only his own lines are gone.
    Drop("name = 'Island_' || ?", player);
}

// ---- events

constexpr int Mail = 0, ChatTo = 1;

void Messages::Notify(const string& player) {
    // One waiting Mail event is enough: until he confirms it, further calls add nothing.
    if (!database.ReadOne("SELECT 1 FROM Events WHERE player = ? AND type = ?", {player, Mail}).is_null())
        return;    // he will look anyway
    auto id = database.NewId();
    database.Write("INSERT INTO Events VALUES (?, ?, '', ?, '{}', ?)", {id, player, Mail, Clock::Now()});
    news[id] = player;
}

void Messages::Spread() {
    // The exchange empties news before the first call, so nothing is sent twice. An event that is
    // no longer stored gives an empty text and is passed over.
    for (auto& [id, player] : std::exchange(news, {}))
        if (auto text = EventText("id = ?", id); !text.empty() && onEvent) onEvent(player, text);
}

json::value Messages::Tell(const json::object& body, const Caller& caller) {
    auto* targets = body.if_contains("targetUseridList");
    auto named = targets ? Lists::Texts(json::serialize(*targets)) : vector<string>();
    // As a set, so a player named twice gets one event.
    set<string> players(named.begin(), named.end());
    auto* kind = body.if_contains("eventType");
    auto* given = body.if_contains("params");
    auto params = given && given->is_object() ? given->get_object() : json::object();
    if (!kind || (*kind != Mail && *kind != ChatTo) || players.size() > MostTargets) throw Refusal("400", "无法理解的请求。");

    for (auto& player : players) {
        if (caller.isOperator) {
        } else if (*kind == Mail) {
            // Others than operators can send Mail to themselves only.
            if (player != caller.id) throw Forbidden();
        } else {
            auto channel = Parse(TextOf(params, "ChatChannelId"));
            set<string> two{channel.owner, channel.other};
            // The channel must join exactly the caller and this player, in either order. So a list
            // of two different targets is refused here, since one channel cannot fit both.
            if (channel.kind != "Friend" || two != set{caller.id, player}) throw Forbidden();
            Check(channel, caller);
            CheckFriend(channel, caller);
            // Built anew from what was checked; whatever else the caller put into params does not
            // reach the other player.
            params = {{"SenderId", caller.id}, {"SendToId", player}, {"ChatChannelId", channel.name}};
        }
        // A player with 1000 waiting events gets no more until he confirms some; the sender is not
        // told.
        if (database.ReadOne("SELECT count(*) FROM Events WHERE player = ?", {player}).get_int64() >= MostEvents) continue;
        auto text = json::serialize(params);
        if (text.size() > LongestText) throw Refusal("413", "输入内容过长。");
        auto id = database.NewId();
        database.Write("INSERT INTO Events VALUES (?, ?, ?, ?, ?, ?)", {id, player, caller.id, *kind, text, Clock::Now()});
        news[id] = player;
    }
    return json::array();
}

json::value Messages::Confirm(const json::object& body, const Caller& caller) {
    // The player is part of the condition, so nobody can clear the events of another.
    database.Write("DELETE FROM Events WHERE id = ? AND player = ?", {TextOf(body, "eventId"), caller.id});
    return json::object();
}

string Messages::Waiting(const string& player) { return EventText("player = ?", player); }

string Messages::EventText(const string& filter, const string& value) {
    // Gives at most 100 events, smallest id first; the rest come up as these are confirmed. With
    // none the result is an empty text, not an empty list, and Spread relies on that.
    json::array events;
    for (auto& row :
        database.Read("SELECT id, sender, type, params, time FROM Events WHERE " + filter + " ORDER BY id LIMIT 100", {value}))
        events.push_back({{"eventId", row[0]}, {"sender", row[1]}, {"eventType", row[2]},
            {"params", Lists::Members(TextOf(row[3]))}, {"sendTime", row[4]}});
    if (events.empty()) return "";
    return json::serialize(
        json::object{{"requestId", ""}, {"code", "200"}, {"message", ""}, {"eventType", "EVENT_MESSAGE"}, {"data", events}});
}

json::object Messages::Answer(const json::object& request, const Caller& caller, bool isRefused) {
    auto event = TextOf(request, "event");
    auto* given = request.if_contains("body");
    static const json::object none;
    auto& body = given && given->is_object() ? given->get_object() : none;

    // The client tells by the type of an answer whether it holds one thing or a list.
    static const set<string> known{"QUERY_CHANNEL_INFO", "JOIN_CHANNEL", "EXIT_CHANNEL", "DISBAND_CHANNEL", "QUERY_MESSAGE",
        "SEND_MESSAGE", "QUERY_CONTACT_LIST", "EVENT_MESSAGE", "EVENT_CONFIRM"};
    bool isList = event == "QUERY_CONTACT_LIST" || event == "EVENT_MESSAGE";
    // The reply is complete before anything can fail, so a refusal changes only code and message
    // and still has data of the type the client expects. An unknown event is answered as ERROR.
    json::object reply{{"requestId", TextOf(request, "requestId").substr(0, 64)}, {"code", "200"}, {"message", ""},
        {"originalEventType", known.contains(event) ? event : "NONE"}, {"eventType", known.contains(event) ? event : "ERROR"},
        {"data", isList ? json::value(json::array()) : json::value(json::object())}};
    try {
        // Thrown inside the try, so that a request turned away for load gets the same form of
        // answer, with its requestId.
        if (isRefused) throw Refusal("503", "服务暂时繁忙，请稍后再试。");
        // Looked up for these three only: reading, leaving and confirming go on without it.
        if (event == "SEND_MESSAGE" || event == "JOIN_CHANNEL" || event == "EVENT_MESSAGE") People::CheckBan(database, caller.id);
        database.Atomically([&] {
            json::object additional;
            if (event == "QUERY_CHANNEL_INFO") reply["data"] = ChannelInfo(body, caller);
            else if (event == "JOIN_CHANNEL") reply["data"] = Join(body, caller);
            else if (event == "EXIT_CHANNEL") reply["data"] = Exit(body, caller);
            else if (event == "DISBAND_CHANNEL") reply["data"] = Disband(body, caller);
            else if (event == "QUERY_MESSAGE") reply["data"] = Query(body, caller, additional);
            else if (event == "SEND_MESSAGE") reply["data"] = Send(body, caller);
            else if (event == "QUERY_CONTACT_LIST") reply["data"] = Contacts(caller);
            else if (event == "EVENT_MESSAGE") reply["data"] = Tell(body, caller);
            else if (event == "EVENT_CONFIRM") reply["data"] = Confirm(body, caller);
            else throw Refusal("404", "没有这个功能。");
            if (!additional.empty()) reply["additionalData"] = std::move(additional);
        });
        // Stands after the transaction, so that onEvent is not called for events whose storing
        // could still fail.
        Spread();
    } catch (const Refusal& refusal) {
        // Tell may have noted events for some players before a later one was refused; they must
        // not wait here for the next Spread. Exceptions other than a Refusal are not caught and
        // reach the caller.
        news.clear();
        reply["code"] = refusal.code;
        reply["message"] = refusal.what();
    }
    return reply;
}
