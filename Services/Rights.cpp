/*
 * Decides what a player may write and what he may read. For a write, Rights::Check runs the rule
 * of each column sent and then the check of the table; they all work on one Change, where they
 * drop a value, put in another or throw to refuse the whole write. A dropped column is passed over
 * silently and the rest goes on. For reading, Visible and Shown supply SQL in which ?1 is the
 * caller and ?2 a gift code, and Hide trims the rows that come back.
 */
#include "Rights.h"
#include "Design.h"
#include "Guilds.h"
#include "People.h"
#include "Seasons.h"
#include <algorithm>

// For each inviting player, not for the whole list.
constexpr size_t MostInvitations = 10;

// ---- lists in columns

json::array Lists::Entries(const string& text) {
    // Damaged text, or JSON that isn't a list, counts as an empty list and doesn't throw, so
    // callers needn't check first.
    boost::system::error_code error;
    auto value = json::parse(text, error);
    return !error && value.is_array() ? value.get_array() : json::array();
}
// Entries that aren't texts fall out, so a list written back from here has lost them.
vector<string> Lists::Texts(const string& text) {
    vector<string> all;
    for (auto& entry : Entries(text))
        if (entry.is_string()) all.emplace_back(entry.get_string());
    return all;
}
// With a name in inside it goes one step deeper: {"a":{"x":1}} and "a" give {"x":1}. Whatever
// doesn't fit gives an empty object.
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
    // A column that isn't being written keeps its old value, so rules can ask for the row as it
    // will be.
    auto found = values.find(column);
    return found == values.end() ? Old(column) : TextOf(found->second);
}
// A row that doesn't exist yet counts as the caller's. So does one whose owner columns are all
// empty, but not one of a table without owners: all_of would be true for none.
bool Change::IsMine() const {
    if (!old || IsOwn()) return true;
    auto& owners = table.owners;    // a team from before accounts had ids belongs to whoever bears its name
    return !owners.empty() && std::all_of(owners.begin(), owners.end(), [&](auto& owner) { return Old(owner).empty(); });
}
void Change::Join(const string& column, const json::value& value) {
    auto text = json::serialize(value), old = Old(column);
    // An empty list or object is two characters long, so writing [] or {} into an empty column is
    // no change.
    if (text == old || (old.empty() && text.size() == 2)) return Drop(column);    // nothing new
    Give(column, json::value(text));
}
// Marks the column as joined, and Check then skips its rule. A value set here would otherwise be
// judged as if the player had sent it.
void Change::Give(const string& column, const json::value& value) {
    values[column] = value;
    joined.insert(column);
}

// The names are copied first because the rules alter the map. Each column must exist in the table,
// since the result of Find is used unchecked.
void Rights::Check(Change& change) {
    vector<string> asked;    // rules add columns, and take some away
    for (auto& [column, value] : change.values) asked.push_back(column);
    for (auto& column : asked) {
        auto rule = change.table.Find(column)->rule;
        if (!rule || change.joined.contains(column)) continue;    // another one has filled it
        // For an old row only a real change meets its rule. A value sent again would fail a rule
        // about steps: FriendStep knows no "Accept>Accept".
        if (!change.old || change.New(column) != change.Old(column)) rule(change, column);
        else if (change.table.isShared || !change.IsOwn()) change.Drop(column);    // nobody shall think that it has changed
    }
    // Comes last, so it sees the values as the column rules have left them.
    if (change.table.check) change.table.check(change);
}

// ---- columns

void May::Owner(Change& change, const string& column) {
    // Dropped, not refused: the other columns of the same write still count.
    if (!change.IsMine()) change.Drop(column);
}
void May::Nobody(Change& change, const string& column) { change.Drop(column); }
void May::AtFirst(Change& change, const string& column) {
    if (change.old) change.Drop(column);
}

/// What begins with a number from a counter. Whoever has just drawn it keeps it; for all others the services draw, so nobody
/// can take the numbers away from them.
static void GiveNumber(Change& change, const string& column, const char* counter, size_t rest, const char* format) {
    // The last rest characters are the player's, what stands before them must be his number. With
    // a rest of 2, "1742" stays if 17 was drawn and nobody else has it; otherwise, with 18 drawn
    // next, it becomes "1842".
    auto asked = change.New(column);
    if (!change.Old(column).empty()) return change.Give(column, change.old->at(column));    // for good
    if (asked.empty()) return change.Drop(column);
    auto written = [&](int64_t count) {
        char text[30];
        snprintf(text, sizeof text, format, static_cast<long long>(count));
        return string(text);
    };
    // Too short a text has no ending to keep, so zeros fill in: "42" with a rest of 2 ends in
    // "00".
    auto end = asked.size() > rest ? asked.substr(asked.size() - rest) : string(rest, '0');
    // Rows made by the caller himself don't count as taken.
    auto isTaken = !change.tables.database
                        .ReadOne("SELECT 1 FROM " + change.table.name + " WHERE " + column + " = ? AND createUserId != ?",
                            {json::value(asked), json::value(change.caller.id)})
                        .is_null();
    if (isTaken || asked != written(change.tables.Drawn(counter)) + end)
        asked = written(change.tables.Draw(counter, change.caller)) + end;
    change.Give(column, json::value(asked));
}
// Anything but digits is dropped before a number could be drawn for it.
void May::PublicNumber(Change& change, const string& column) {
    auto asked = change.New(column);
    if (!std::all_of(asked.begin(), asked.end(), ::isdigit)) return change.Drop(column);
    GiveNumber(change, column, "UserUIDNumber", 2, "%lld");
}
void May::PlanCode(Change& change, const string& column) {
    constexpr size_t Count = 8;
    // Eight hexadecimal digits are the number, what is longer is the ending. "00000001a1" has ten
    // characters, so a1 is kept.
    GiveNumber(change, column, "BlueprintCode", std::max(Count, change.New(column).size()) - Count, "%08llX");
}

void May::OneMore(Change& change, const string& column) {
    if (change.IsMine()) return change.Drop(column);
    auto& old = change.old->at(column);
    // Exactly one above the stored count, an empty one being 0. If two players both saw 6 and send
    // 7, the second finds 7 stored and gets Stale.
    if (change.values[column] != (old.is_int64() ? old.get_int64() : 0) + 1) throw Stale();
    constexpr int ADay = 2;    // the game allows one, and its day ends at four
    // Counted for each pair of giver and receiver, so liking one player doesn't use up the likes
    // for another.
    change.tables.CheckPace(column, change.caller.id + ">" + change.Old("WendleGameSystemUserId"), ADay);
}

/// Invitations and talks come from friends.
static bool IsFriend(const Change& change) {
    auto owner = change.Old("WendleGameSystemUserId");
    // A block throws and ends the whole write; a mere stranger gives false, and the rules then
    // drop only their column.
    People::CheckBlock(change.tables, change.caller.id, owner);
    return People::IsFriendOf(change.tables, change.caller.id, owner);
}

// The column maps players to channels. It starts from the stored map and takes over the caller's
// entry alone, so changes to other entries are lost. Between A and B only "Friend_A_B" and
// "Friend_B_A" are accepted.
void May::OwnChannel(Change& change, const string& column) {
    if (change.IsMine()) return;
    if (!IsFriend(change)) return change.Drop(column);
    const string &me = change.caller.id, owner = change.Old("WendleGameSystemUserId");
    auto channels = Lists::Members(change.Old(column));
    auto mine = TextOf(Lists::Members(change.New(column)), me);
    if (mine == "Friend_" + me + "_" + owner || mine == "Friend_" + owner + "_" + me) channels[me] = mine;
    change.Join(column, channels);
}

/// Of a list that many write, the caller's entries. Those of others stay as they are.
static void JoinEntries(Change& change, const string& column, const char* from, size_t most) {
    auto& me = change.caller.id;
    // First the stored entries of others, then what the caller sends of his own. From [a1, me1]
    // and a sent [a9, me2] comes [a1, me2]: a9 isn't his to write, and me1 is gone because he no
    // longer sends it.
    json::array all;
    auto isMine = [&](const json::value& entry) { return entry.is_object() && TextOf(entry.get_object(), from) == me; };
    for (auto& entry : Lists::Entries(change.Old(column)))
        if (!isMine(entry)) all.push_back(entry);
    size_t mine = 0;
    // Only the caller's entries are counted, so those of others in between don't use up his share.
    for (auto& entry : Lists::Entries(change.New(column)))
        if (isMine(entry) && mine++ < most) all.push_back(entry);
    change.Join(column, all);
}
void May::OwnInvitations(Change& change, const string& column) {
    if (change.IsMine()) return;
    if (IsFriend(change)) JoinEntries(change, column, "friendUserId", MostInvitations);
    else change.Drop(column);
}

void May::OwnerOrGuild(Change& change, const string& column) {
    if (change.IsMine()) return;
    auto wanted = change.New(column);
    // Another player may fill this only while it is empty, with a guild that he leads and on whose
    // waiting list the row's owner stands. A guild that doesn't exist gives no row and so no
    // permission.
    auto row = change.tables.Row(Table::Get("LCGuildData"), wanted);
    bool isListed = row && Lists::Members(TextOf(*row, "WaitForPermissionMembers"), "memberPermissonStateDict")
                               .contains(change.Old("WendleGameSystemUserId"));
    if (!change.Old(column).empty() || !isListed || !Guilds::IsLedBy(change.tables, change.caller.id, wanted))
        change.Drop(column);
    else change.joined.insert(column);
}

/// A request goes Pending, Accept, None; a removal Delete, None.
void May::FriendStep(Change& change, const string& column) {
    // CheckFriend decides with which state a new row may begin.
    if (!change.old) return;
    if (!change.IsOwn()) throw Forbidden();
    // Each side has its own steps: the asked one accepts, and the one who asked then clears the
    // row. UserName_Friend is filled only in removals, so it tells the two kinds apart once the
    // state is None.
    bool isFrom = change.Old("WendleGameSystemUserId") == change.caller.id, isRemoval = !change.Old("UserName_Friend").empty();
    auto step = change.Old(column) + ">" + change.New(column);
    if (isFrom ? step == "Accept>None" || (step == "None>Delete" && isRemoval)
               : step == "Pending>Accept" || step == "Delete>None")
        return;
    throw Stale();
}

/// He raises the count, by one if it isn't cargo, and adds himself to the list. What else stands there the services write.
void May::Gift(Change& change, const string&) {
    if (change.IsMine()) return;
    if (!Guilds::AreMates(change.tables, change.caller.id, change.Old("UserUId"))) throw Forbidden();
    auto helpers = [](const string& text) {
        auto all = Lists::Members(text);
        auto* list = all.if_contains("helpUserUIdList");
        return list ? Lists::Texts(json::serialize(*list)) : vector<string>();
    };
    // The new list must be the old one plus the caller and nobody less. Whoever is in it already
    // adds nothing new, so he can't give twice.
    auto before = helpers(change.Old("HelpUserItems")), after = helpers(change.New("HelpUserItems"));
    int old = atoi(change.Old("HelpCount").c_str()), now = atoi(change.New("HelpCount").c_str()),
        most = atoi(change.Old("ItemCount").c_str());
    bool isCargo = change.table.name == "HelpItems_Ship";    // that comes from one mate
    // With 2 of 5 given, a guild mate may raise the count to 3 only. Cargo goes to the full 5 in
    // one step.
    bool isGift = now > old && now == (isCargo ? most : old + 1) && now <= most &&
                  Lists::Without(after, before) == vector{change.caller.id} && Lists::Without(before, after).empty();
    if (!isGift || change.Old("IsComplete") == "true") throw Stale();
    before.push_back(change.caller.id);
    // Built anew from the stored item, the difference of the counts and the old helpers; of the
    // sent text only its list of helpers was looked at.
    change.Give(
        "HelpUserItems", json::value(json::serialize(json::object{{"userUId", change.caller.id}, {"itemId", change.Old("ItemId")},
                             {"count", now - old}, {"helpUserUIdList", json::value_from(before)}})));
}

/// Into another's letter a player comes only with the gift code.
void May::OneselfAlone(Change& change, const string& column) {
    if (!change.old) return;
    auto& me = change.caller.id;
    auto members = Lists::Texts(change.Old(column));
    // Only the caller's own place in the list is compared. If that stays the same, whatever else
    // he changed is dropped.
    bool wasIn = Lists::Contains(change.Old(column), me), isIn = Lists::Contains(change.New(column), me);
    if (wasIn == isIn) return change.Drop(column);
    if (isIn && change.Old("RedeemCode").empty()) throw Forbidden();
    if (isIn && !change.tables.HasSeen(change.table, *change.old, change.caller)) throw Stale();    // only who knew the code has
    // Starts from the stored members, so others can be neither added nor removed along the way.
    if (isIn) members.push_back(me);
    else std::erase(members, me);
    change.Join(column, json::value_from(members));
}

// ---- rows

/// One player's alone: the first of its owner columns always holds whoever made it.
void May::OwnRow(Change& change) {
    if (!change.IsMine()) throw Forbidden();
    if (!change.old) change.values[change.table.owners[0]] = json::value(change.caller.id);
}
void May::NewRow(Change& change) {
    // A row under this check can be made but not changed afterwards.
    if (change.old) throw Forbidden();
    OwnRow(change);
}
void May::OperatorsOnly(Change&) { throw Forbidden(); }

void May::CheckUser(Change& change) {
    auto& caller = change.caller;
    if (!change.old) {
        // Names and ids come from the signed-in caller and overwrite what was sent.
        change.values["UserName"] = json::value(caller.name);
        change.values["SystemUserName"] = change.values["WendleGameSystemUserId"] = json::value(caller.id);
    }
    if (change.IsMine()) return;
    change.isSeen = false;
    // Likes may come from strangers, so only a block stands in their way, not a missing
    // friendship.
    if (change.Has("Likes")) People::CheckBlock(change.tables, caller.id, change.Old("WendleGameSystemUserId"));
}

void May::CheckSave(Change& change) {
    if (!change.IsMine()) throw Forbidden();
    // Once a save names its player this stays as it is. Only a new one, or an old one without an
    // id, is filled in.
    if (change.old && !change.Old("WendleGameSystemUserId").empty()) return;
    change.Give("UserName", json::value(change.caller.name));
    for (auto* column : {"SystemUserName", "WendleGameSystemUserId"}) change.Give(column, json::value(change.caller.id));
}

/// Whatever number a player asks for, he gets the next one.
void May::CheckCounter(Change& change) {
    // Players can draw from a counter but not create one.
    if (!change.old) throw Stale();
    change.Give("UID", change.tables.Draw(change.Old("UIDKey"), change.caller));
}

/// Whoever says goodbye has parted in the same moment, even if his game never hears an answer.
static void Part(Tables& tables, const string& player, const string& other) {
    auto row = tables.User(player);
    auto friends = row ? TextOf(*row, "Friends") : "";
    // A goodbye that is sent again finds the name gone and writes nothing.
    if (!Lists::Contains(friends, other)) return;
    // Only this player's list is changed; the other's still holds him.
    auto left = json::serialize(json::value_from(Lists::Without(Lists::Texts(friends), {other})));
    tables.Set(Table::Get("UserData"), *row, {{"Friends", json::value(left)}}, "", false);
}
void May::CheckFriend(Change& change) {
    if (!change.IsMine()) throw Forbidden();
    auto& me = change.caller.id;
    auto state = change.New("FriendState"), other = change.New("WendleGameSystemUserId_Friend");
    // Stands before the return for old rows, because a removal may also reuse a row whose state
    // had gone back to None.
    if (change.Has("FriendState") && state == "Delete") Part(change.tables, me, other);
    if (change.old) return;
    // A row begins as a request or as a removal. Beginning with Accept would make a friend of
    // someone who was not asked.
    if ((state != "Pending" && state != "Delete") || other.empty() || other == me) throw Forbidden();
    if (state == "Pending") {
        // Only requests need the other's account, so a friend who no longer has one can still be
        // removed.
        auto user = change.tables.User(other);
        if (!user) throw Forbidden();
        People::CheckBlock(change.tables, me, other);
        if (TextOf(*user, "RefusesRequests") == "true") throw Refusal("403", "对方不接受好友申请");
    }
    change.values["WendleGameSystemUserId"] = json::value(me);
    change.values["UserName"] = json::value(state == "Delete" ? other : "");    // a request never shows login names
    // FriendStep reads this later to know a removal from a request.
    change.values["UserName_Friend"] = json::value(state == "Delete" ? me : "");
    // Finds a row with the same two players and the same state, so a request sent twice can be
    // told from a new one.
    change.sameAs = TextOf(change.tables.database.ReadOne("SELECT objectId FROM FriendData WHERE WendleGameSystemUserId = ? AND "
                                                          "WendleGameSystemUserId_Friend = ? AND FriendState = ?",
        {me, other, state}));
}

/// Goods of fields and workshops, and of the guild only so many. Who taps "give" must not lose his diamonds.
static bool MayBeAsked(const string& item, int count, bool isForShip) {
    for (auto& row : Design::Rows(isForShip ? Design::Recipes : Design::Help))
        if (isForShip ? row.at("Production").starts_with(item + "#")
                      : row.at("ItemID") == item && count <= atoi(row.at("RequestableCount").c_str()))
            return !item.empty() && count > 0;
    return false;
}
/// What a visitor sees at a place on the boat is what he gives, so there is one call for it at a time.
static void CheckPlace(const Change& change) {
    // Goes on only for a call that is being opened, whether new or complete before. Changes to one
    // that is open already needn't pass again.
    if (change.table.name != "HelpItems_Ship" || change.New("IsComplete") != "false" || change.Old("IsComplete") == "false")
        return;
    // A missing index counts as 0 on both sides, by ifnull in the table and by atoi here. The call
    // itself is left out by its HelpId.
    auto others = change.tables.database.ReadOne(
        "SELECT count(*) FROM HelpItems_Ship WHERE UserUId = ? AND IsComplete = 0 AND HelpId != ? AND ifnull(ShipIndex, 0) = ? "
        "AND ifnull(PropIndex, 0) = ?",
        {json::value(change.New("UserUId")), json::value(change.New("HelpId")), atoi(change.New("ShipIndex").c_str()),
            atoi(change.New("PropIndex").c_str())});
    if (others != 0) throw Stale();
}
void May::CheckHelp(Change& change) {
    auto& me = change.caller.id;
    if (!change.old) {
        bool isFine =
            MayBeAsked(change.New("ItemId"), atoi(change.New("ItemCount").c_str()), change.table.name == "HelpItems_Ship");
        // The id must begin with the maker's own, so nobody can occupy ids that another player
        // will need.
        if (!isFine || !change.New("HelpId").starts_with(me + "_")) throw Forbidden();
        change.values["UserUId"] = json::value(me);
    } else if (!change.IsOwn()) {
        if (!change.Has("HelpCount")) throw Stale();    // or his gift is there already, and only the answer was lost
        // Derived from the counts and not taken from the helper: complete once HelpCount equals
        // ItemCount. Gift has checked the count by then.
        change.values["IsComplete"] = change.New("HelpCount") == change.Old("ItemCount");
    }
    CheckPlace(change);
}

/// Players write letters to themselves alone.
void May::CheckMail(Change& change) {
    if (change.old) return;
    // Exactly one member, the caller. A letter to all or one with a code would reach others too.
    if (Lists::Texts(change.New("InfoMembers")) != vector{change.caller.id} || change.New("IsToAll") == "true" ||
        !change.New("RedeemCode").empty())
        throw Forbidden();
    // Looks for a letter that the same player already has for the same reason, so a reward asked
    // for twice can be recognised.
    if (auto reason = change.New("SentFor"); !reason.empty())
        change.sameAs =
            TextOf(change.tables.database.ReadOne("SELECT objectId FROM LCEmailData WHERE SentFor = ? AND createUserId = ?",
                {json::value(reason), json::value(change.caller.id)}));
}

void May::CheckMessage(Change& change) {
    auto& me = change.caller.id;
    if (change.old && change.Old("SenderId") != me) throw Forbidden();
    // Sender and time are set here, whatever the game has sent.
    change.values["SenderId"] = json::value(me);
    change.Give("SendTime", json::value(Clock::Now()));
    auto receiver = change.New("ReceiverId");
    auto user = change.tables.User(receiver);
    if (!user) throw Refusal("404", "找不到这位岛民。");
    People::CheckBlock(change.tables, me, receiver);
    auto permission = TextOf(*user, "MessagePermission");
    // Empty, 0 and null let everybody write, 1 only friends, and any other value nobody but the
    // owner himself.
    if (receiver == me || permission.empty() || permission == "0" || permission == "null") return;
    if (permission != "1") throw Refusal("403", "对方已关闭留言");
    if (!People::IsFriendOf(change.tables, me, receiver)) throw Refusal("403", "对方已设置仅好友可留言");
}

/// Ids name what the picture is of: "UserMap_" and the player, or "Blueprint_" and one of his blueprints.
void May::CheckTexture(Change& change) {
    OwnRow(change);
    auto id = change.New("TextureID");
    // A picture that exists is not checked again by its id; OwnRow has already made sure whose it
    // is.
    if (change.old || id.empty() || id.starts_with("UserMap_" + change.caller.id + "_")) return;
    constexpr string_view start = "Blueprint_";
    if (!id.starts_with(start)) throw Forbidden();
    // Takes the part between the first and the second underscore: "Blueprint_00000001a1_2" gives
    // 00000001a1. Without a second one it takes all that is left.
    auto blueprint = id.substr(start.size(), id.find('_', start.size()) - start.size());
    // The part may be the row's id or its code, so ?1 is compared with both.
    auto isOwn = change.tables.database.ReadOne(
        "SELECT 1 FROM BuildBlueprint WHERE (objectId = ?1 OR Code = ?1) AND WendleGameSystemUserId = ?2",
        {blueprint, change.caller.id});
    if (isOwn.is_null()) throw Forbidden();
}

void May::CheckPlan(Change& change) {
    OwnRow(change);
    if (!change.old) change.values["UserName"] = json::value(change.caller.id);
}

void May::CheckTeam(Change& change) {
    if (!change.IsMine()) throw Forbidden();
    // A team that had no owner id gets the caller's here, and from then on it is his alone.
    change.values["WendleGameSystemUserId"] = json::value(change.caller.id);
}

/// A period that all share is moved on by whoever first sees that it has ended. How far is no player's choice.
void May::CheckPeriod(Change& change) {
    auto season = Seasons::Now(change.New("PeriodicRefreshID"));
    // A name that Seasons doesn't know has no period, so players can't invent one.
    if (!season) throw Forbidden();
    if (change.old) {
        auto end = Seasons::Read(change.Old("SeasonEndTime"));
        // Moves on if the stored end can't be read, has passed, or lies beyond that of the current
        // season. Otherwise another player has been quicker, and Stale says so.
        bool isOver = !end || *end <= Clock::Milliseconds() || *end > season->end;    // later than any: a clock was wrong once
        if (!isOver) throw Stale();
    }
    // Both dates are worked out from the clock, so it doesn't matter which of several players
    // writes them.
    change.Give("SeasonStartTime", json::value(Seasons::Text(season->start)));
    change.Give("SeasonEndTime", json::value(Seasons::Text(season->end)));
}

void Rights::CheckDelete(const Change& change) {
    auto& me = change.caller.id;
    // The one who was asked turns a request down by deleting it. Whoever sent it can't delete it
    // this way.
    bool isAllowed = (change.table.name == "FriendData" && change.Old("WendleGameSystemUserId_Friend") == me &&
                         change.Old("FriendState") == "Pending") ||
                     (change.table.name == "PlayerMessage" && change.IsOwn()) ||
                     (change.table.name == "LCGuildData" && change.Old("GuildPresidentID") == me);
    if (!isAllowed) throw Forbidden();
}

// ---- reading

string Rights::GiftCode(const Statement& statement) {
    // Finds the code only where the search demands it by equality, alone or as a direct part of an
    // All. Other comparisons give an empty code, so letters can't be found by a part of their
    // code.
    if (statement.table != "LCEmailData" || !statement.where) return "";
    auto isCode = [](const Condition& part) { return part.kind == Condition::Is && part.column == "RedeemCode"; };
    auto& where = *statement.where;
    if (isCode(where)) return TextOf(where.value);
    if (where.kind == Condition::All)
        for (auto& part : where.parts)
            if (isCode(part)) return TextOf(part.value);
    return "";
}

// Looks through nested conditions as well, however deep the column stands.
static bool Mentions(const Condition& condition, const string& column) {
    return condition.column == column ||
           std::any_of(condition.parts.begin(), condition.parts.end(), [&](auto& part) { return Mentions(part, column); });
}

string Rights::Visible(const Table& table, const Statement* statement) {
    // Everybody may list the teams, but a search by name finds only the caller's own and those
    // that have no owner id yet.
    if (table.name == "ParticipateAnimal")    // namesakes must not find, and then overwrite, each other's team
        return statement && statement->where && Mentions(*statement->where, "UserName")
                   ? "ifnull(WendleGameSystemUserId, '') IN ('', ?1)"
                   : "1";
    // Each text is a condition on rows: "0" shows none, "1" all. IS NOT also lets rows without a
    // host through, where != would give null and hide them. A letter is visible to its members, to
    // all if it is meant for all and has no code, or to whoever names its code.
    static const map<string, string> visible{{"PlayerBugSaveData", "0"}, {"ReportPlayer", "0"}, {"LastTestUser", "0"},
        {"FriendData", "?1 IN (WendleGameSystemUserId, WendleGameSystemUserId_Friend)"},
        {"FriendShipWateringData", "WateredUserUId IS NOT '" + string(People::Ripple) + "' OR UserUId = ?1"},
        {"LCEmailData",
            "objectId IN (SELECT row FROM LCEmailData_Members WHERE player = ?1 UNION ALL SELECT objectId FROM LCEmailData WHERE "
            "IsToAll = 1 AND ifnull(RedeemCode, '') = '' UNION ALL SELECT objectId FROM LCEmailData WHERE ?2 != '' AND "
            "RedeemCode = ?2)"},
        {"BuildBlueprint", "IsShare = 1 OR WendleGameSystemUserId = ?1"},
        {"LandscapingData", "IsPublicShare = 1 OR CreatorUserId = ?1"}};
    auto found = visible.find(table.name);
    // A table that isn't listed shows all its rows, so a new one with private rows needs an entry
    // above.
    return found == visible.end() ? "1" : found->second;
}

string Rights::Shown(const Table& table, const string& column) {
    // The same expression serves to show and to search, so a login name can't be found by trying
    // it.
    if (column == "UserName" && table.name == "UserData")    // login names stay private, also from who searches for them
        return "CASE WHEN WendleGameSystemUserId = ?1 OR UserName = 'GM001' THEN UserName ELSE WendleGameSystemUserId END";
    auto& known = *table.Find(column);
    if (!(known.marks & (Column::Private | Column::Named))) return '"' + column + '"';
    // The id is searched with its quotation marks, so player 12 isn't found in ["123"].
    string text = '"' + column + '"', isNamed = "instr(" + text + ", '\"' || ?1 || '\"')";
    // When the owner column is itself a list of players, a member sees only himself in it, and
    // others an empty list.
    if (column == table.owners[0] && known.Is(Column::Named))
        return "CASE WHEN " + isNamed + " THEN '[\"' || ?1 || '\"]' ELSE '[]' END";
    // What is not for others isn't even read: lists would be as slow as their fattest rows
    if (known.Is(Column::Private)) {
        // Any of the owner columns will do. For everybody else the CASE has no ELSE and gives
        // null.
        string isOwner;
        for (auto& owner : table.owners) isOwner += (isOwner.empty() ? "\"" : " OR \"") + owner + "\" = ?1";
        return "CASE WHEN " + isOwner + " THEN " + text + " END";
    }
    // Whoever is named gets the whole text at first; Hide then cuts it down to his own entries.
    return "CASE WHEN \"" + table.owners[0] + "\" = ?1 OR " + isNamed + " THEN " + text + " END";
}

/// What names the caller, of a list or of an object by players.
static json::value OwnEntries(const string& text, const string& player) {
    // An empty id would match entries that are empty themselves, so without a player nothing is
    // his.
    if (player.empty()) return json::array();
    boost::system::error_code error;
    auto all = json::parse(text, error);
    if (!error && all.is_object()) {
        json::object mine;
        // Of {"a":1,"b":2} player b keeps {"b":2}.
        if (auto* one = all.get_object().if_contains(player)) mine[player] = *one;
        return mine;
    }
    json::array mine;
    // A plain entry must be the id itself; an object counts if one of its direct members is the
    // id.
    auto names = [&](const json::value& entry) {
        if (!entry.is_object()) return TextOf(entry) == player;
        return std::any_of(
            entry.get_object().begin(), entry.get_object().end(), [&](auto& member) { return TextOf(member.value()) == player; });
    };
    for (auto& entry : !error && all.is_array() ? all.get_array() : json::array())
        if (names(entry)) mine.push_back(entry);
    return mine;
}

// False leaves the row out altogether. True lets it through, but for strangers some values have
// been cut by then.
bool Rights::Hide(Tables& tables, const Table& table, json::object& row, const Caller& caller) {
    if (table.name == "GameSaveData") {
        auto host = TextOf(row, "WendleGameSystemUserId");    // some old rows have an id of their own
        return People::MayVisit(tables, caller.id, host.empty() ? TextOf(row, "objectId") : host);
    }
    // The owner gets his row uncut, so this must come before the parts that remove something.
    if (Tables::Belongs(table, row, caller.id)) return true;
    if (table.name == "TextureData" && !People::MayVisit(tables, caller.id, TextOf(row, "CreatorUserId"))) return false;
    if (auto* maker = table.owners.empty() ? nullptr : table.Find(table.owners[0]); maker && maker->Is(Column::Private))
        row["createUserId"] = nullptr;    // it is the same
    for (auto& column : table.columns)
        if (auto& value = row[column.name]; column.Is(Column::Named) && !value.is_null())
            value = Forms::Written(OwnEntries(TextOf(value), caller.id));
    return true;
}
