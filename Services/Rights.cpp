#include "Rights.h"
#include "People.h"
#include "Seasons.h"
#include <algorithm>

constexpr size_t MostInvitations = 10, MostRewards = 100, LongestId = 40;
constexpr int64_t MostOfAnItem = 10'000, MostNumbersBehind = 100;

// ---- lists in columns

json::array Lists::Entries(const string& text) {
    boost::system::error_code error;
    auto value = json::parse(text, error);
    return !error && value.is_array() ? value.get_array() : json::array();
}
vector<string> Lists::Texts(const string& text) {
    vector<string> all;
    for (auto& entry : Entries(text))
        if (entry.is_string()) all.emplace_back(entry.get_string());
    return all;
}
json::object Lists::Members(const string& text, const char* inside) {
    boost::system::error_code error;
    auto value = json::parse(text, error);
    if (error || !value.is_object()) return {};
    if (!inside) return value.get_object();
    auto* inner = value.get_object().if_contains(inside);
    return inner && inner->is_object() ? inner->get_object() : json::object();
}
bool Lists::Contains(const string& text, const string& one) {
    auto all = Texts(text);
    return std::find(all.begin(), all.end(), one) != all.end();
}
vector<string> Lists::Without(const vector<string>& all, const vector<string>& some) {
    vector<string> rest;
    for (auto& one : all)
        if (std::find(some.begin(), some.end(), one) == some.end()) rest.push_back(one);
    return rest;
}

// ---- a write on its way

string Change::New(const string& column) const {
    auto found = values.find(column);
    return found == values.end() ? Old(column) : TextOf(found->second);
}
void Change::Drop(std::initializer_list<const char*> columns) {
    for (auto* column : columns) values.erase(column);
}
void Change::KeepOnly(std::initializer_list<const char*> columns) {
    std::erase_if(values, [&](auto& entry) { return std::find(columns.begin(), columns.end(), entry.first) == columns.end(); });
}
void Change::Join(const string& column, const json::value& value) {
    auto text = json::serialize(value), old = Old(column);
    if (text == old || (old.empty() && text.size() == 2)) return Drop({column.c_str()});    // nothing new
    values[column] = json::value(text);
    joined.insert(column);
}

[[noreturn]] static void Forbid() { throw Refusal("403", "没有权限。"); }

/// For tables in which a row is one player's alone: the column always holds the one who made it.
static void OwnOnly(Change& change, const char* owner) {
    if (change.old && !change.IsOwn()) Forbid();
    change.Drop({owner});
    if (!change.old) change.values[owner] = json::value(change.caller.id);
}

void Change::KeepPublicNumber() {
    auto number = New("UIDNum");
    if (!Old("UIDNum").empty() || number.size() > 20 || !std::all_of(number.begin(), number.end(), ::isdigit))
        return Drop({"UIDNum"});
    if (!old || IsOwn() || !Has("UIDNum")) return;
    // Whoever first sees a player without a number draws one for him: the count, and up to two digits more.
    auto count = tables.database.ReadOne("SELECT UID FROM UIDTable WHERE UIDKey = 'UserUIDNumber'").get_int64();
    for (size_t more = 1; more <= 2 && more < number.size(); ++more)
        if (auto drawn = atoll(number.substr(0, number.size() - more).c_str());
            drawn <= count && drawn > count - MostNumbersBehind)
            return;
    Drop({"UIDNum"});
}

// ---- the tables

/// What one player leaves for another, as the game writes it: nothing else gets into his row.
static optional<json::object> Invitation(const json::object& given, const string& from) {
    auto guild = TextOf(given, "guildId");
    if (guild.empty() || guild.size() > LongestId) return std::nullopt;
    return json::object{{"friendUserId", from}, {"guildId", guild}};
}
static optional<json::object> Reward(const json::object& given, const string& from) {
    json::array items;
    auto* list = given.if_contains("itemCounts");
    for (auto& entry : list ? Lists::Entries(json::serialize(*list)) : json::array()) {
        auto item = entry.is_object() ? entry.get_object() : json::object();
        auto id = TextOf(item, "ItemId");
        auto* count = item.if_contains("Count");
        if (id.empty() || id.size() > LongestId || !count || !count->is_int64()) continue;
        if (count->get_int64() < 1 || count->get_int64() > MostOfAnItem || items.size() >= MostRewards) continue;
        items.push_back({{"ItemId", id}, {"Count", *count}});
    }
    return json::object{{"fromUserId", from}, {"itemCounts", items}};
}

/// Everyone may like a player, invite friends, leave rewards; each changes only what comes from himself.
static void CheckUser(Change& change) {
    auto& caller = change.caller;
    change.KeepPublicNumber();
    if (!change.old || change.IsOwn()) {
        change.Drop({"IsBan", "Likes", "UserName", "SystemUserName", "WendleGameSystemUserId"});
        if (change.old) return;
        change.values["UserName"] = json::value(caller.name);
        change.values["SystemUserName"] = change.values["WendleGameSystemUserId"] = json::value(caller.id);
        return;
    }
    change.isSeen = false;
    change.KeepOnly({"Likes", "UIDNum", "FriendChatChannels", "FriendInviteGuilds", "WaterRewardItems", "JoinGuildId"});
    auto owner = change.Old("WendleGameSystemUserId");

    if (change.Has("Likes")) {
        auto likes = change.old->at("Likes").is_int64() ? change.old->at("Likes").get_int64() : 0;
        if (change.values["Likes"] == likes) change.Drop({"Likes"});
        else if (change.values["Likes"] != likes + 1) throw Stale();
    }
    if (change.Has("FriendChatChannels")) {
        auto channels = Lists::Members(change.Old("FriendChatChannels"));
        auto mine = TextOf(Lists::Members(change.New("FriendChatChannels")), caller.id);
        if (mine == "Friend_" + caller.id + "_" + owner || mine == "Friend_" + owner + "_" + caller.id)
            channels[caller.id] = mine;
        change.Join("FriendChatChannels", channels);
    }
    auto joinEntries = [&](const char* column, const char* from, size_t most, auto read) {
        json::array all;
        size_t mine = 0;
        for (auto& entry : Lists::Entries(change.Old(column)))
            if (entry.is_object() && TextOf(entry.get_object(), from) != caller.id) all.push_back(entry);
        for (auto& entry : Lists::Entries(change.New(column)))
            if (entry.is_object() && TextOf(entry.get_object(), from) == caller.id && mine < most)
                if (auto right = read(entry.get_object(), caller.id)) all.push_back(*right), ++mine;
        change.Join(column, all);
    };
    if (change.Has("FriendInviteGuilds")) joinEntries("FriendInviteGuilds", "friendUserId", MostInvitations, Invitation);
    if (change.Has("WaterRewardItems")) {
        auto hasWatered = change.tables.database.ReadOne(
            "SELECT 1 FROM FriendShipWateringData WHERE UserUId = ? AND WateredUserUId = ?", {owner, caller.id});
        if (hasWatered.is_null()) change.Drop({"WaterRewardItems"});
        else joinEntries("WaterRewardItems", "fromUserId", 1, Reward);
    }
    auto guild = change.Old("JoinGuildId");
    if (change.Has("JoinGuildId")) {    // an applicant is accepted
        auto wanted = change.New("JoinGuildId");
        auto row = change.tables.Row(Table::Get("LCGuildData"), wanted);
        bool isListed =
            row && Lists::Members(TextOf(*row, "WaitForPermissionMembers"), "memberPermissonStateDict").contains(owner);
        if (!guild.empty() || !isListed || !Rights::LeadsGuild(change.tables, caller.id, wanted)) change.Drop({"JoinGuildId"});
        else change.joined.insert("JoinGuildId");
    }
    if (change.Has("Likes") || change.Has("FriendChatChannels") || change.Has("FriendInviteGuilds"))
        People::CheckBlock(change.tables, caller.id, owner);
}

static void CheckSave(Change& change) {
    if (change.old && !change.IsOwn()) Forbid();
    change.Drop({"UserName", "SystemUserName", "WendleGameSystemUserId"});
    if (change.old && !change.Old("WendleGameSystemUserId").empty()) return;
    change.values["UserName"] = json::value(change.caller.name);
    change.values["SystemUserName"] = change.values["WendleGameSystemUserId"] = json::value(change.caller.id);
    change.joined = {"UserName", "SystemUserName", "WendleGameSystemUserId"};
}

static void CheckBugReport(Change& change) {
    if (change.old) Forbid();
    OwnOnly(change, "WendleGameSystemUserId");
}

/// Counters go up by one. Who comes second reads again and takes the next number.
static void CheckCounter(Change& change) {
    if (!change.old) throw Stale();
    change.KeepOnly({"UID"});
    if (change.Has("UID") && change.values["UID"] != change.old->at("UID").get_int64() + 1) throw Stale();
}

/// A request goes Pending, Accept, None; a removal Delete, None. Each step belongs to one of the two.
static void CheckFriend(Change& change) {
    auto& me = change.caller.id;
    if (!change.old) {
        auto state = change.New("FriendState"), other = change.New("WendleGameSystemUserId_Friend");
        if ((state != "Pending" && state != "Delete") || other.empty() || other == me) Forbid();
        if (state == "Pending") People::CheckBlock(change.tables, me, other);
        change.values["WendleGameSystemUserId"] = json::value(me);
        change.values["UserName"] = json::value(state == "Delete" ? other : "");    // a request never shows login names
        change.values["UserName_Friend"] = json::value(state == "Delete" ? me : "");
        auto same = change.tables.database.ReadOne("SELECT objectId FROM FriendData WHERE WendleGameSystemUserId = ? AND "
                                                   "WendleGameSystemUserId_Friend = ? AND FriendState = ?",
                                                   {me, other, state});
        change.sameAs = TextOf(same);
        return;
    }
    if (!change.IsOwn()) Forbid();
    change.KeepOnly({"FriendState"});
    if (!change.Has("FriendState")) return;
    bool isFrom = change.Old("WendleGameSystemUserId") == me, isRemoval = !change.Old("UserName_Friend").empty();
    auto step = change.Old("FriendState") + ">" + change.New("FriendState");
    if (change.Old("FriendState") == change.New("FriendState")) return;
    if (isFrom ? step == "Accept>None" || (step == "None>Delete" && isRemoval)
               : step == "Pending>Accept" || step == "Delete>None")
        return;
    throw Stale();
}

/// Guild mates give items: they raise the count and add themselves to the list.
static void CheckHelp(Change& change) {
    auto& me = change.caller.id;
    if (!change.old || change.IsOwn()) {
        OwnOnly(change, "UserUId");
        if (change.old) change.Drop({"HelpId"});
        else if (!change.New("HelpId").starts_with(me + "_")) Forbid();
        return;
    }
    change.KeepOnly({"HelpCount", "IsComplete", "HelpUserItems"});
    if (!Rights::AreGuildMates(change.tables, me, change.Old("UserUId"))) Forbid();
    auto helpers = [](const string& text) {
        auto all = Lists::Members(text);
        auto* list = all.if_contains("helpUserUIdList");
        return list ? Lists::Texts(json::serialize(*list)) : vector<string>();
    };
    auto before = helpers(change.Old("HelpUserItems")), after = helpers(change.New("HelpUserItems"));
    auto added = Lists::Without(after, before);
    int old = atoi(change.Old("HelpCount").c_str()), now = atoi(change.New("HelpCount").c_str()),
        most = atoi(change.Old("ItemCount").c_str());
    bool isGift = now > old && now <= most && added == vector{me} && Lists::Without(before, after).empty();
    if (!isGift || change.Old("IsComplete") == "true") throw Stale();
    change.values["IsComplete"] = now >= most;
}

static void CheckWatering(Change& change) {
    auto& me = change.caller.id;
    if (!change.old) {
        auto other = change.New("WateredUserUId");
        if (other == me || !change.tables.User(other)) Forbid();
        People::CheckBlock(change.tables, me, other);
        change.values["UserUId"] = json::value(me);
        return;
    }
    if (!change.IsOwn()) Forbid();
    change.KeepOnly({"FarmUId"});
    if (change.Old("UserUId") == me) return;
    auto farms = [](const string& text) {
        auto all = Lists::Members(text);
        auto* list = all.if_contains("UIds");
        return list ? Lists::Texts(json::serialize(*list)) : vector<string>();
    };
    if (!Lists::Without(farms(change.New("FarmUId")), farms(change.Old("FarmUId"))).empty())
        Forbid();    // the harvest only takes away
}

/// Mail goes to oneself. In others' mail a player only adds himself, with the gift code, or takes himself away.
static void CheckMail(Change& change) {
    auto& me = change.caller.id;
    if (!change.old) {
        if (Lists::Texts(change.New("InfoMembers")) != vector{me} || change.New("IsToAll") == "true" ||
            !change.New("RedeemCode").empty())
            Forbid();
        return;
    }
    auto members = Lists::Texts(change.Old("InfoMembers"));
    bool wasIn = Lists::Contains(change.Old("InfoMembers"), me), isIn = Lists::Contains(change.New("InfoMembers"), me);
    if (!wasIn && isIn && change.Old("RedeemCode").empty()) Forbid();
    if (!wasIn && isIn && !change.tables.HasSeen(change.table, *change.old, change.caller))
        throw Stale();    // only who knew the code has
    change.KeepOnly({});
    if (wasIn == isIn) return;
    if (isIn) members.push_back(me);
    else std::erase(members, me);
    change.Join("InfoMembers", json::value_from(members));
}

static void CheckMessage(Change& change) {
    auto& me = change.caller.id;
    if (change.old && change.Old("SenderId") != me) Forbid();
    if (change.old) change.KeepOnly({"Content", "SendTime"});
    else change.values["SenderId"] = json::value(me);
    auto receiver = change.New("ReceiverId");
    auto user = change.tables.User(receiver);
    if (!user) throw Refusal("404", "找不到这位岛民。");
    People::CheckBlock(change.tables, me, receiver);
    auto permission = TextOf(*user, "MessagePermission");
    if (receiver == me || permission.empty() || permission == "0" || permission == "null") return;
    if (permission != "1") throw Refusal("403", "对方已关闭留言");
    auto hasAsked = change.tables.database.ReadOne("SELECT 1 FROM FriendData WHERE WendleGameSystemUserId = ? AND "
                                                   "WendleGameSystemUserId_Friend = ? AND FriendState = 'Accept'",
                                                   {receiver, me});
    if (!Lists::Contains(TextOf(*user, "Friends"), me) && hasAsked.is_null()) throw Refusal("403", "对方已设置仅好友可留言");
}

static void CheckCard(Change& change) {    // a player's card is made when somebody first looks at it
    if (change.old) return OwnOnly(change, "SystemUserName");
    if (change.New("SystemUserName").empty()) change.values["SystemUserName"] = json::value(change.caller.id);
    if (change.New("SystemUserName") == change.caller.id) return;
    if (!change.tables.User(change.New("SystemUserName"))) Forbid();
    change.KeepOnly({"SystemUserName"});    // how it looks is his own affair
}

/// Ids name what the picture is of: "UserMap_" and the player, or "Blueprint_" and one of his blueprints.
static void CheckTexture(Change& change) {
    OwnOnly(change, "CreatorUserId");
    if (change.old) return change.Drop({"TextureID"});
    auto id = change.New("TextureID");
    if (id.empty() || id.starts_with("UserMap_" + change.caller.id + "_")) return;
    constexpr string_view start = "Blueprint_";
    if (!id.starts_with(start)) Forbid();
    auto blueprint = id.substr(start.size(), id.find('_', start.size()) - start.size());
    auto isOwn = change.tables.database.ReadOne(
        "SELECT 1 FROM BuildBlueprint WHERE (objectId = ?1 OR Code = ?1) AND WendleGameSystemUserId = ?2",
        {blueprint, change.caller.id});
    if (isOwn.is_null()) Forbid();
}

static void CheckBlueprint(Change& change) {
    OwnOnly(change, "WendleGameSystemUserId");
    change.Drop({"UserName"});
    if (change.old) return change.Drop({"Code", "ShowIndex"});
    change.values["UserName"] = json::value(change.caller.id);
}

static void CheckTeam(Change& change) {    // teams from before accounts had ids belong to whoever bears the name
    if (change.old && !change.IsOwn() && !change.Old("WendleGameSystemUserId").empty()) Forbid();
    change.Drop({"UserType"});
    change.values["WendleGameSystemUserId"] = json::value(change.caller.id);
}

static void CheckRanking(Change& change) { OwnOnly(change, "SystemUserName"); }

static void CheckHarvest(Change& change) {
    if (change.old && !change.IsOwn() && change.New("ProductionPoints") == "0" &&
        change.tables.Settles("ProductionLeaderboard", change.caller))
        return change.KeepOnly({"ProductionPoints"});
    OwnOnly(change, "SystemUserName");
}

/// A period that all share is moved on by whoever first sees that it has ended. How far is no player's choice.
static void CheckPeriod(Change& change) {
    auto season = Seasons::Now(change.New("PeriodicRefreshID"));
    if (!season) Forbid();
    if (change.old) {
        auto end = Seasons::Read(change.Old("SeasonEndTime"));
        bool isOver = !end || *end <= Clock::Milliseconds() || *end > season->end;    // later than any: a clock was wrong once
        if (!isOver) throw Stale();
        change.KeepOnly({"SeasonStartTime", "SeasonEndTime"});
    }
    change.values["SeasonStartTime"] = json::value(Seasons::Text(season->start));
    change.values["SeasonEndTime"] = json::value(Seasons::Text(season->end));
}

static void CheckReport(Change& change) {
    if (change.old) Forbid();
    OwnOnly(change, "Reporter");
}

static void OperatorsOnly(Change&) { Forbid(); }

void CheckGuild(Change& change);    // in Guilds.cpp

void Rights::Check(Change& change) {
    static const map<string, void (*)(Change&)> checks{
        {"UserData", CheckUser},
        {"GameSaveData", CheckSave},
        {"PlayerBugSaveData", CheckBugReport},
        {"UIDTable", CheckCounter},
        {"FriendData", CheckFriend},
        {"LCGuildData", CheckGuild},
        {"HelpItems", CheckHelp},
        {"HelpItems_Ship", CheckHelp},
        {"FriendShipWateringData", CheckWatering},
        {"LCEmailData", CheckMail},
        {"PlayerMessage", CheckMessage},
        {"PlayerCustomization", CheckCard},
        {"TextureData", CheckTexture},
        {"BuildBlueprint", CheckBlueprint},
        {"LandscapingData", [](Change& change) { OwnOnly(change, "CreatorUserId"); }},
        {"ParticipateAnimal", CheckTeam},
        {"FishingRankingData", CheckRanking},
        {"AnimalSportRankingData", CheckRanking},
        {"ProductionRankingData", CheckHarvest},
        {"LCPeriodicRefreshData", CheckPeriod},
        {"ReportPlayer", CheckReport},
        {"Announcement", OperatorsOnly},
        {"LastTestUser", OperatorsOnly}};
    checks.at(change.table.name)(change);
}

void Rights::CheckDelete(const Change& change) {
    auto& me = change.caller.id;
    bool isAllowed = (change.table.name == "FriendData" && change.Old("WendleGameSystemUserId_Friend") == me &&
                      change.Old("FriendState") == "Pending") ||
                     (change.table.name == "PlayerMessage" && change.IsOwn()) ||
                     (change.table.name == "LCGuildData" && change.Old("GuildPresidentID") == me);
    if (!isAllowed) Forbid();
}

// ---- reading

string Rights::GiftCode(const Statement& statement) {
    if (statement.table != "LCEmailData" || !statement.where) return "";
    auto isCode = [](const Condition& part) { return part.kind == Condition::Is && part.column == "RedeemCode"; };
    auto& where = *statement.where;
    if (isCode(where)) return TextOf(where.value);
    if (where.kind == Condition::All)
        for (auto& part : where.parts)
            if (isCode(part)) return TextOf(part.value);
    return "";
}

static bool Mentions(const Condition& condition, const string& column) {
    return condition.column == column ||
           std::any_of(condition.parts.begin(), condition.parts.end(), [&](auto& part) { return Mentions(part, column); });
}

string Rights::Visible(const Table& table, const Statement* statement) {
    if (table.name == "ParticipateAnimal")    // namesakes must not find, and then overwrite, each other's team
        return statement && statement->where && Mentions(*statement->where, "UserName")
                   ? "ifnull(WendleGameSystemUserId, '') IN ('', ?1)"
                   : "1";
    static const map<string, string> visible{
        {"PlayerBugSaveData", "0"},
        {"ReportPlayer", "0"},
        {"LastTestUser", "0"},
        {"FriendData", "?1 IN (WendleGameSystemUserId, WendleGameSystemUserId_Friend)"},
        {"LCEmailData", "(IsToAll = 1 AND ifnull(RedeemCode, '') = '') OR instr(InfoMembers, '\"' || ?1 || '\"') OR (?2 != '' "
                        "AND RedeemCode = ?2)"},
        {"BuildBlueprint", "IsShare = 1 OR WendleGameSystemUserId = ?1"},
        {"LandscapingData", "IsPublicShare = 1 OR CreatorUserId = ?1"}};
    auto found = visible.find(table.name);
    return found == visible.end() ? "1" : found->second;
}

string Rights::Shown(const Table& table, const string& column) {
    if (column == "UserName" && table.name == "UserData")    // login names stay private, also from who searches for them
        return "CASE WHEN WendleGameSystemUserId = ?1 OR UserName = 'GM001' THEN UserName ELSE WendleGameSystemUserId END";
    if (column == "UserName" && table.name == "GameSaveData") return "CASE WHEN objectId = ?1 THEN UserName END";
    return '"' + column + '"';
}

bool Rights::Hide(Tables& tables, const Table& table, json::object& row, const Caller& caller) {
    if (table.name == "GameSaveData")
        return TextOf(row, "objectId") == caller.id || !tables.AreBlocked(caller.id, TextOf(row, "objectId"));
    if (table.name == "BuildBlueprint" && !Tables::Belongs(table, row, caller.id)) row["SLGDiskData"] = nullptr;
    if (table.name == "LCEmailData") {
        auto mine = Lists::Contains(TextOf(row, "InfoMembers"), caller.id) ? vector{caller.id} : vector<string>();
        row["InfoMembers"] = json::serialize(json::value_from(mine));
    }
    if (table.name != "UserData" || Tables::Belongs(table, row, caller.id)) return true;

    for (auto* column : {"Friends", "ErrorLog", "GuildQuitCD", "NeedCancelFriends"}) row[column] = nullptr;
    auto blocked = Lists::Contains(TextOf(row, "BlockedList"), caller.id) ? vector{caller.id} : vector<string>();
    row["BlockedList"] = json::serialize(json::value_from(blocked));
    json::object channels;
    auto all = Lists::Members(TextOf(row, "FriendChatChannels"));
    if (auto* mine = all.if_contains(caller.id)) channels[caller.id] = *mine;
    row["FriendChatChannels"] = json::serialize(channels);
    for (auto [column, from] : {std::pair("FriendInviteGuilds", "friendUserId"), std::pair("WaterRewardItems", "fromUserId")}) {
        json::array mine;
        for (auto& entry : Lists::Entries(TextOf(row, column)))
            if (entry.is_object() && TextOf(entry.get_object(), from) == caller.id && !caller.id.empty()) mine.push_back(entry);
        row[column] = json::serialize(mine);
    }
    return true;
}
