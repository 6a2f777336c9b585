/*
 * Answers from the database how one player stands to another. The two checks throw a Refusal, the
 * two questions return a bool, and MayVisit builds on IsFriendOf.
 */
#include "People.h"

// Only a stored 1 refuses; a player without a row passes.
void People::CheckBan(Database& world, const string& player) {
    if (world.ReadOne("SELECT IsBan FROM UserData WHERE WendleGameSystemUserId = ?", {player}) == 1)
        throw Refusal("4031", "您已被封禁,请联系管理员。");
}

void People::CheckBlock(Tables& tables, const string& one, const string& other) {
    if (tables.AreBlocked(one, other)) throw Refusal("403", "对方已在黑名单，或已将您加入黑名单。");
}

// The order decides: a block beats friendship, and friendship beats closed doors.
bool People::MayVisit(Tables& tables, const string& guest, const string& host) {
    if (guest == host) return true;
    if (tables.AreBlocked(guest, host)) return false;
    auto refuses = tables.database.ReadOne("SELECT RefusesVisitors FROM UserData WHERE WendleGameSystemUserId = ?", {host});
    return refuses != 1 || IsFriendOf(tables, guest, host);
}

// The list of the other counts, not that of the one who asks.
bool People::IsFriendOf(Tables& tables, const string& one, const string& other) {
    if (other == Ripple) return true;
    auto user = tables.User(other);
    if (user && Lists::Contains(TextOf(*user, "Friends"), one)) return true;
    // The other has asked and may not have seen yet that he was accepted.
    return !tables.database
                .ReadOne("SELECT 1 FROM FriendData WHERE WendleGameSystemUserId = ? AND WendleGameSystemUserId_Friend = ? AND "
                         "FriendState = 'Accept'",
                    {other, one})
                .is_null();
}
