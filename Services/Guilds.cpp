#include "Clock.h"
#include "Design.h"
#include "Rights.h"
#include <algorithm>

// A guild is one row that its members write whole, so what counts is the difference between the old and the new one.

constexpr size_t MostAdmins = 2;

bool Rights::LeadsGuild(Tables& tables, const string& player, const string& guild) {
    auto row = guild.empty() ? std::nullopt : tables.Row(Table::Get("LCGuildData"), guild);
    if (!row || !Lists::Contains(TextOf(*row, "GuildMembers"), player)) return false;
    return TextOf(*row, "GuildPresidentID") == player || Lists::Contains(TextOf(*row, "GuildAdmins"), player);
}

bool Rights::AreGuildMates(Tables& tables, const string& one, const string& other) {
    return !tables.database
                .ReadOne("SELECT 1 FROM LCGuildData WHERE instr(GuildMembers, '\"' || ?1 || '\"') AND "
                         "instr(GuildMembers, '\"' || ?2 || '\"')",
                         {one, other})
                .is_null();
}

void Rights::StartGuildWait(Tables& tables, const string& player) {
    auto row = tables.User(player);
    if (!row) return;
    auto wait = json::serialize(json::object{{"inCDState", true}, {"quitTime", Clock::Now()}});
    tables.Set(Table::Get("UserData"), *row, {{"GuildQuitCD", json::value(wait)}}, "", false);
}

namespace {
struct Guild {
    Change& change;
    const string& me = change.caller.id;
    string president = change.Old("GuildPresidentID");
    vector<string> members = Texts("GuildMembers"), admins = Texts("GuildAdmins");
    vector<string> newMembers = NewTexts("GuildMembers"), newAdmins = NewTexts("GuildAdmins");
    bool isMember = Has(members, me);
    bool isPresident = isMember && president == me;
    bool isLeader = isPresident || (isMember && Has(admins, me));
    bool settles = change.tables.Settles("RefreshDailyGuildRankReset", change.caller);

    vector<string> Texts(const char* column) const { return Lists::Texts(change.Old(column)); }
    vector<string> NewTexts(const char* column) const { return Lists::Texts(change.New(column)); }
    static bool Has(const vector<string>& all, const string& one) { return std::find(all.begin(), all.end(), one) != all.end(); }

    /// Calls `isFine(key, old, new)` for each member that differs; either is null where there is none.
    template <class Test> bool Differences(const char* column, const char* inside, Test isFine) const {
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

    /// Guilds rise and fall by one. The first tier and none are the same.
    static bool IsNextTier(const string& from, const string& to) {
        static const map<string, int> tiers{{"", 1},     {"None", 1},     {"Bronze", 1}, {"Silver", 2},
                                            {"Gold", 3}, {"Platinum", 4}, {"Diamond", 5}};
        auto old = tiers.find(from), now = tiers.find(to);
        return now != tiers.end() && (old == tiers.end() || std::abs(now->second - old->second) <= 1);
    }
    json::object Applicants() const { return Lists::Members(change.Old("WaitForPermissionMembers"), "memberPermissonStateDict"); }

    bool MayChangePresident() const {
        auto next = change.New("GuildPresidentID");
        if (!Has(newMembers, next)) return false;
        return isPresident || (isMember && !change.tables.User(president));    // the account of the last one is gone
    }
    bool MayChangeMembers() const {
        static const size_t most = size_t(Design::Setting("GuildMemberMaxCount"));
        if (newMembers.size() > std::max(most, members.size()) ||
            set<string>(newMembers.begin(), newMembers.end()).size() != newMembers.size())
            return false;
        auto applicants = Applicants();
        bool isOpen = change.Old("IsNeedPermission") != "true";
        for (auto& one : Lists::Without(newMembers, members))
            if (!(one == me && isOpen) && !(isLeader && applicants.contains(one))) return false;
        for (auto& one : Lists::Without(members, newMembers))
            if (one == president || (one != me && !isLeader)) return false;
        return true;
    }
    bool MayChangeAdmins() const {
        auto added = Lists::Without(newAdmins, admins);
        if (newAdmins.size() > MostAdmins || (!added.empty() && !isPresident)) return false;
        for (auto& one : added)
            if (!Has(newMembers, one)) return false;
        for (auto& one : Lists::Without(admins, newAdmins)) {
            bool isPromoted = one == change.New("GuildPresidentID") && one != president;
            if (!isPresident && !isPromoted && Has(newMembers, one)) return false;    // others only with the membership
        }
        return true;
    }
    bool MayChangeApplicants() const {
        return Differences("WaitForPermissionMembers", "memberPermissonStateDict",
                           [&](const string& who, const json::value& old, const json::value& now) {
                               constexpr int Pending = 2;
                               if (who == me && (now.is_null() || now == Pending)) return true;
                               return isLeader && !old.is_null();    // nobody applies for others
                           });
    }
    bool MayChangeNotices() const {
        return Differences("GuildMembersIdentityInfo", "MembersIdentityInfoDict",
                           [&](const string& who, const json::value&, const json::value& now) {
                               return isPresident || (now.is_null() && (who == me || !Has(newMembers, who)));
                           });
    }
    bool MayChangePoints() const {
        if (settles && change.New("GuildIntegral") == "0") return true;    // a new season begins
        int64_t mine = 0;
        auto number = [](const json::value& value) { return value.is_int64() ? value.get_int64() : 0; };
        bool isOwn = Differences("GuildMembersIntegral", "MembersIntegral",
                                 [&](const string& who, const json::value& old, const json::value& now) {
                                     mine = number(now) - number(old);
                                     return who == me && isMember;
                                 });
        return isOwn && atoll(change.New("GuildIntegral").c_str()) - atoll(change.Old("GuildIntegral").c_str()) == mine;
    }

    bool MayChange(const string& column) const {
        if (column == "GuildPresidentID") return MayChangePresident();
        if (column == "GuildMembers") return MayChangeMembers();
        if (column == "GuildAdmins") return MayChangeAdmins();
        if (column == "WaitForPermissionMembers") return MayChangeApplicants();
        if (column == "GuildMembersIdentityInfo") return MayChangeNotices();
        if (column == "GuildIntegral" || column == "GuildMembersIntegral") return MayChangePoints();
        if (column == "GuildRankGroupIdList")
            return settles || Texts(column.c_str()) == NewTexts(column.c_str()) || (isMember && Texts(column.c_str()).empty());
        if (column == "GuildRankType" || column == "LastGuildRankType")
            return settles && IsNextTier(change.Old("GuildRankType"), change.New(column));
        return column == "UIDNum" || isPresident;
    }
};
}

void CheckGuild(Change& change) {
    change.Drop({"GuildID"});
    change.KeepPublicNumber();
    auto& me = change.caller.id;
    if (!change.old) {
        if (change.New("GuildName").empty()) throw Refusal("400", "请按照要求输入公会名称");
        change.values.emplace("IsNeedPermission", false);
        change.values["GuildPresidentID"] = json::value(me);
        change.values["GuildMembers"] = json::serialize(json::array{json::value(me)});
        change.values["GuildIntegral"] = "0";
        change.values["GuildRankType"] = change.values["LastGuildRankType"] = "None";
        change.values["GuildAdmins"] = change.values["GuildRankGroupIdList"] = "[]";
        change.values["WaitForPermissionMembers"] = R"({"memberPermissonStateDict":{}})";
        change.values["GuildMembersIntegral"] = R"({"MembersIntegral":{}})";
        change.values["GuildMembersIdentityInfo"] = R"({"MembersIdentityInfoDict":{}})";
        return;
    }
    Guild guild{change};
    for (auto& [column, value] : change.values)
        if (change.New(column) != change.Old(column) && !guild.MayChange(column)) throw Stale();
}
