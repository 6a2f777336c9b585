#include "People.h"
#include "Words.h"

void People::CheckBan(Database& world, const string& player) {
    if (world.ReadOne("SELECT IsBan FROM UserData WHERE WendleGameSystemUserId = ?", {player}) == 1)
        throw Refusal("4031", "您已被封禁,请联系管理员。");
}

void People::CheckBlock(Tables& tables, const string& one, const string& other) {
    if (tables.AreBlocked(one, other)) throw Refusal("403", "对方已在黑名单，或已将您加入黑名单。");
}

void People::CleanWords(Change& change) {
    for (auto& [column, value] : change.values)
        if (auto* known = change.table.Find(column); known && known->isRead && value.is_string())
            value = Words::Clean(TextOf(value));
}
