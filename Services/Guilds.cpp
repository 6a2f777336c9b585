/*
 * Decides what a player may change in a guild's row, and keeps rows elsewhere in step with who
 * belongs where. The May functions get a Change and throw, drop a column or put a computed value
 * in its place. Most of them build a Guild from it, which sets the old lists beside the new ones.
 * Join calls LeaveOthers first and starts the wait if he was in another guild. That wait stands in
 * his UserData row, where MustWait finds it when he joins, applies or founds a guild.
 */
#include "Guilds.h"
#include "Clock.h"
#include "Design.h"
#include "GuildWeeks.h"
#include <algorithm>

// A guild is one row that its members write whole, so what counts is the difference between the old and the new one.

bool Guilds::IsLedBy(Tables& tables, const string& player, const string& guild) {
    // An empty id is not looked up. Membership is asked before rank, so an id left behind in
    // GuildAdmins gives no rights once it is gone from GuildMembers.
    auto row = guild.empty() ? std::nullopt : tables.Row(Table::Get("LCGuildData"), guild);
    if (!row || !Lists::Contains(TextOf(*row, "GuildMembers"), player)) return false;
    return TextOf(*row, "GuildPresidentID") == player || Lists::Contains(TextOf(*row, "GuildAdmins"), player);
}

// The table is joined with itself on the guild's row, so a hit means one guild that holds both.
// Somebody in a guild is also his own mate.
bool Guilds::AreMates(Tables& tables, const string& one, const string& other) {
    return !tables.database
                .ReadOne("SELECT 1 FROM LCGuildData_Members AS one JOIN LCGuildData_Members AS other USING (row) "
                         "WHERE one.player = ? AND other.player = ?",
                    {one, other})
                .is_null();
}

/// What he has been given already stays his.
void Guilds::EndCalls(Tables& tables, const string& player) {
    // A call without IsComplete counts as open. Rows are marked as complete, not removed.
    for (auto* name : {"HelpItems", "HelpItems_Ship"}) {
        auto& table = Table::Get(name);
        for (auto& row : tables.database.Read(
                 "SELECT objectId FROM " + table.name + " WHERE UserUId = ? AND ifnull(IsComplete, 0) = 0", {player}))
            tables.Set(table, {{"objectId", row[0]}}, {{"IsComplete", true}}, "", false);
    }
}

void Guilds::StartWait(Tables& tables, const string& player) {
    // Without a user row there is nowhere to write the wait down, so none begins.
    auto row = tables.User(player);
    if (!row) return;
    auto wait = json::serialize(json::object{{"inCDState", true}, {"quitTime", Clock::Now()}});
    tables.Set(Table::Get("UserData"), *row, {{"GuildQuitCD", json::value(wait)}}, "", false);
}

bool Guilds::IsWaiting(const string& wait) {
    // Read from the design once, at the first call. A setting of 24 gives 24 * 60 = 1440 minutes.
    static const int64_t length = Design::Setting("GuildQuitCDHours") * 60 * Clock::Minute;
    auto since = Clock::Read(TextOf(Lists::Members(wait), "quitTime"));
    // The distance counts both ways: with a wait of 24 hours, a quitTime 3 days ahead holds him
    // back as little as one 3 days ago. A time that can't be read means no wait.
    bool isNear = since && std::abs(Clock::Milliseconds() - *since) < length;    // further ahead a wrong clock has written it
    return isNear && TextOf(Lists::Members(wait), "inCDState") == "true";
}
// Nobody changes this for another player. While the wait runs the old value is put back, so he
// can't shorten it himself; afterwards his own value stands.
void May::WaitIsOver(Change& change, const string& column) {
    if (!change.IsMine()) return change.Drop(column);
    if (Guilds::IsWaiting(change.Old(column))) change.Give(column, change.old->at(column));
}

static void SetGuildOf(Tables& tables, const json::object& user, const string& guild) {
    tables.Set(Table::Get("UserData"), user, {{"JoinGuildId", json::value(guild)}}, "", false);
}
void Guilds::Join(Tables& tables, const string& player, const string& guild) {
    if (LeaveOthers(tables, player, guild)) StartWait(tables, player);    // as whoever leaves: the next one has to wait
    // The row is read here, after StartWait, because that may just have written to it.
    if (auto row = tables.User(player)) SetGuildOf(tables, *row, guild);
}

/// A leader has begun to let him in, and he has gone: he belongs to nobody.
void Guilds::ForgetApplicants(const Change& change) {
    constexpr const char *Column = "WaitForPermissionMembers", *Inside = "memberPermissonStateDict";
    auto now = Lists::Members(change.New(Column), Inside);
    for (auto& [who, state] : Lists::Members(change.Old(Column), Inside)) {
        // Still waiting, or let in: in both cases JoinGuildId has to stay.
        if (now.contains(who) || Lists::Contains(change.New("GuildMembers"), who)) continue;
        auto row = change.tables.User(who);
        // It may name another guild by now, and then it is not ours to empty.
        if (row && TextOf(*row, "JoinGuildId") == change.Old("objectId")) SetGuildOf(change.tables, *row, "");
    }
}

// Text that doesn't start with a number counts as 0.
static int64_t PointsOf(const string& members, const string& player) {
    return atoll(TextOf(Lists::Members(members, "MembersIntegral"), player).c_str());
}

/// Where else a player is a member.
static vector<string> Others(Tables& tables, const string& player, const string& guild) {
    vector<string> ids;
    for (auto& row : tables.database.Read("SELECT row FROM LCGuildData_Members WHERE player = ? AND row != ?", {player, guild}))
        ids.push_back(TextOf(row[0]));
    return ids;
}

bool Guilds::LeaveOthers(Tables& tables, const string& player, const string& guild) {
    auto& table = Table::Get("LCGuildData");
    auto others = Others(tables, player, guild);
    for (auto& id : others) {
        // Relies on each id in LCGuildData_Members having its row in LCGuildData.
        auto row = *tables.Row(table, id);
        auto members = Lists::Without(Lists::Texts(TextOf(row, "GuildMembers")), {player});
        auto admins = Lists::Without(Lists::Texts(TextOf(row, "GuildAdmins")), {player});
        // A guild goes with its last member. This has to come before the search for an heir, which
        // needs at least one candidate.
        if (members.empty()) {
            tables.Remove(table, row);
            continue;
        }
        map<string, json::value> changes{{"GuildMembers", json::value(json::serialize(json::value_from(members)))}};
        if (TextOf(row, "GuildPresidentID") == player) {
            // Admins come first, whatever they have brought: one with 10 points is chosen before a
            // plain member with 50. Among equals the one who stands first in the list wins.
            auto& heirs = admins.empty() ? members : admins;    // who has brought most
            auto points = TextOf(row, "GuildMembersIntegral");
            auto heir = *std::max_element(heirs.begin(), heirs.end(),
                [&](auto& one, auto& other) { return PointsOf(points, one) < PointsOf(points, other); });
            changes["GuildPresidentID"] = json::value(heir);
            // The new president is no admin any more, so the admins are written after this.
            std::erase(admins, heir);
        }
        changes["GuildAdmins"] = json::value(json::serialize(json::value_from(admins)));
        tables.Set(table, row, changes, "");
        // Told after the row is written, and not for a guild that was removed above.
        if (tables.onLeftGuild) tables.onLeftGuild(id, {player}, "");
    }
    // A guild that went with him counts as left, too, so Join makes him wait for that as well.
    return !others.empty();
}

// ---- who may change what

static bool MustWait(const Change& change) {
    auto row = change.tables.User(change.caller.id);
    return row && Guilds::IsWaiting(TextOf(*row, "GuildQuitCD"));
}

namespace {
// The state before and after one change, seen by the caller. Fields are filled in the order they
// stand in: isLeader needs isPresident, which needs members and president, so a new field belongs
// below those it uses. It holds references into the Change and must not outlive it.
struct Guild {
    Change& change;
    const string& me = change.caller.id;
    string president = change.Old("GuildPresidentID");
    vector<string> members = Texts("GuildMembers"), admins = Texts("GuildAdmins");
    vector<string> newMembers = NewTexts("GuildMembers"), newAdmins = NewTexts("GuildAdmins");
    bool isMember = Has(members, me);
    // Rights come from the old row, so nobody gains any by the same write that claims them.
    bool isPresident = isMember && president == me;
    bool isLeader = isPresident || (isMember && Has(admins, me));

    vector<string> Texts(const char* column) const { return Lists::Texts(change.Old(column)); }
    vector<string> NewTexts(const char* column) const { return Lists::Texts(change.New(column)); }
    static bool Has(const vector<string>& all, const string& one) { return std::find(all.begin(), all.end(), one) != all.end(); }

    /// Calls `isFine(key, old, new)` for each member that differs; either is null where there is none.
    template <class Test> bool Differences(const char* column, const char* inside, Test isFine) const {
        // From {a:1, b:2} to {a:1, c:3} it asks isFine(c, null, 3), then isFine(b, 2, null); a is
        // the same and not asked about. The first refusal ends it.
        auto old = Lists::Members(change.Old(column), inside), now = Lists::Members(change.New(column), inside);
        static const json::value none;
        for (auto& [key, value] : now) {
            auto* before = old.if_contains(key);
            if ((!before || *before != value) && !isFine(string(key), before ? *before : none, value)) return false;
        }
        for (auto& [key, value] : old)
            if (!now.contains(key) && !isFine(string(key), value, none)) return false;
        return true;
    }

    bool MayChangePresident() const {
        auto next = change.New("GuildPresidentID");
        // The successor must be in the new list, so a guild can't be handed to someone who leaves
        // with the same write.
        if (!Has(newMembers, next)) return false;
        return isPresident || (isMember && !change.tables.User(president));    // the account of the last one is gone
    }
    bool MayChangeMembers() const {
        static const size_t most = size_t(Design::Setting("GuildMemberMaxCount"));
        // A guild already above the limit may stay so but not grow: with a limit of 30 and 32
        // members, 32 pass and 33 don't. The set finds ids that stand in the list twice.
        if (newMembers.size() > std::max(most, members.size()) ||
            set<string>(newMembers.begin(), newMembers.end()).size() != newMembers.size())
            return false;
        // Taken from the old row: a leader can't enter an applicant and let him in with one write.
        auto applicants = Lists::Members(change.Old("WaitForPermissionMembers"), "memberPermissonStateDict");
        bool isOpen = change.Old("IsNeedPermission") != "true";
        for (auto& one : Lists::Without(newMembers, members)) {
            // The applicant's wait is not asked for here, since MayChangeApplicants did so when he
            // applied.
            bool isLetIn = isLeader && applicants.contains(one) && Others(change.tables, one, change.Old("objectId")).empty();
            if (!(one == me && isOpen && !MustWait(change)) && !isLetIn) return false;
        }
        for (auto& one : Lists::Without(members, newMembers))
            if (one == president || (one != me && !isLeader)) return false;
        return true;
    }
    bool MayChangeAdmins() const {
        auto added = Lists::Without(newAdmins, admins);
        if (!added.empty() && !isPresident) return false;
        for (auto& one : added)
            if (!Has(newMembers, one)) return false;
        for (auto& one : Lists::Without(admins, newAdmins)) {
            // Without the president, an admin leaves the list by becoming president or by leaving
            // the guild. He can't just step down and stay a member.
            bool isPromoted = one == change.New("GuildPresidentID") && one != president;
            if (!isPresident && !isPromoted && Has(newMembers, one)) return false;    // others only with the membership
        }
        return true;
    }
    bool MayChangeApplicants() const {
        return Differences("WaitForPermissionMembers", "memberPermissonStateDict",
            [&](const string& who, const json::value& old, const json::value& now) {
            constexpr int Pending = 2;
            // He may withdraw even while he has to wait, but not apply. Any other state, such as
            // 3, is for leaders to set, and only on an entry that exists.
            if (who == me && (now.is_null() || (now == Pending && !MustWait(change)))) return true;
            return isLeader && !old.is_null();    // nobody applies for others
        });
    }
    bool MayChangeNotices() const {
        return Differences("GuildMembersIdentityInfo", "MembersIdentityInfoDict",
            [&](const string& who, const json::value&, const json::value& now) {
            // Others can only delete: their own notice, or that of someone who is not in the new
            // list.
            return isPresident || (now.is_null() && (who == me || !Has(newMembers, who)));
        });
    }
};
}

static void Need(Change& change, bool (Guild::*isAllowed)() const) {
    // A new row passes, as CheckGuild fills these columns itself.
    if (change.old && !(Guild{change}.*isAllowed)()) throw Stale();
}
void May::President(Change& change, const string&) {
    if (change.old && !Guild{change}.isPresident) throw Stale();
}
void May::Successor(Change& change, const string&) { Need(change, &Guild::MayChangePresident); }
void May::Members(Change& change, const string&) { Need(change, &Guild::MayChangeMembers); }
void May::Admins(Change& change, const string&) { Need(change, &Guild::MayChangeAdmins); }
void May::Applicants(Change& change, const string&) { Need(change, &Guild::MayChangeApplicants); }
void May::Notices(Change& change, const string&) { Need(change, &Guild::MayChangeNotices); }

/// Those of others stay as they are now: many earn some at the same time. What he has brought to other guilds this week
/// counts, too.
void May::OwnPoints(Change& change, const string& column) {
    constexpr int64_t MostInAWeek = 8 * 20;    // tasks, and what one of them can bring
    if (!change.old) return;
    auto& me = change.caller.id;
    if (!Guild{change}.isMember) {
        // He sends the whole row, so the column may come along, but not with other points of his
        // own.
        if (PointsOf(change.New(column), me) != PointsOf(change.Old(column), me)) throw Stale();
        return change.Drop(column);    // he joins, and writes down that nobody has any yet
    }
    auto before = PointsOf(change.Old(column), me), most = MostInAWeek;
    for (auto& row : change.tables.database.Read("SELECT GuildMembersIntegral FROM LCGuildData WHERE objectId != ? AND "
                                                 "instr(GuildMembersIntegral, '\"' || ? || '\"')",
             {json::value(change.Old("objectId")), json::value(me)}))
        most -= PointsOf(TextOf(row[0]), me);
    auto points = Lists::Members(change.Old(column), "MembersIntegral");
    // Points never go down. From 30, sending 900 gives 160 and sending 10 leaves 30; if just 20
    // are left for this guild, 30 stay, too.
    points[me] = std::max(before, std::min(PointsOf(change.New(column), me), most));
    change.Join(column, json::object{{"MembersIntegral", points}});
}

void May::FirstGroup(Change& change, const string& column) {
    if (!change.old) return;
    if (Lists::Texts(change.New(column)).empty()) return change.Drop(column);    // who joins one without a group says so
    if (!Lists::Texts(change.Old(column)).empty() || !Guild{change}.isMember) throw Stale();
    // What the game sent merely asks for a group; which one it is gets drawn here.
    change.Give(column, GuildWeeks::DrawGroup(change.tables, change.Old("objectId"), change.Old("GuildRankType")));
}

void May::CheckGuild(Change& change) {
    auto& me = change.caller.id;
    if (change.old) {
        constexpr const char* Points = "GuildMembersIntegral";
        if (!change.Has(Points)) return;
        // Needs the points as OwnPoints has limited them: with 900 sent and 160 granted, the total
        // must grow by 160. Whatever total the game sent is replaced.
        auto earned = PointsOf(change.New(Points), me) - PointsOf(change.Old(Points), me);
        return change.Give("GuildIntegral", json::value(std::to_string(atoll(change.Old("GuildIntegral").c_str()) + earned)));
    }
    if (change.New("GuildName").empty()) throw Refusal("400", "请按照要求输入公会名称");
    if (MustWait(change)) throw Forbidden();
    // emplace keeps what the founder chose. The columns below are assigned, so whatever he sent
    // for them is lost.
    change.values.emplace("IsNeedPermission", false);
    change.values["GuildPresidentID"] = json::value(me);
    change.values["GuildMembers"] = json::serialize(json::array{json::value(me)});
    change.values["GuildIntegral"] = "0";
    change.values["GuildRankType"] = change.values["LastGuildRankType"] = "None";
    change.values["GuildAdmins"] = change.values["GuildRankGroupIdList"] = "[]";
    change.values["WaitForPermissionMembers"] = R"({"memberPermissonStateDict":{}})";
    change.values["GuildMembersIntegral"] = R"({"MembersIntegral":{}})";
    change.values["GuildMembersIdentityInfo"] = R"({"MembersIdentityInfoDict":{}})";
}
