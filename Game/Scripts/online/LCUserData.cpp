/*
 * Reads and edits a player's row and the lists that friends write into, and makes his public
 * number. Each edit of a list is handed to Change as a small function, whose answer says whether
 * the list counts as altered. Time for the guild wait and the number comes from NetModule. The
 * number joins a count, a hash of the name and the milliseconds.
 */
#include "online/LCUserData.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "online/NetWorkToolModule.h"
#include "player/PlayerDiskData.h"

DESCRIBE(FriendInviteGuildData, void, friendUserId, guildId);
DESCRIBE(WaterRewardData, void, fromUserId, itemCounts);
DESCRIBE(GuildQuitCD, void, inCDState, quitTime);

static const LCRow<LCUserData> players(LCClassName::UserData);

static int WaitHours() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildQuitCDHours; }

string LCUserData::PlayerName() const { return PlayerDiskData::ShownName(GetName(UserDataKey::PlayerName)); }
string LCUserData::PlayerAvatarId() {
    if (GetString(UserDataKey::PlayerAvatarId).empty())
        PlayerAvatarId(GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultAvatar);
    return GetString(UserDataKey::PlayerAvatarId);
}
string LCUserData::PlayerAvatarFrameId() {
    // Reading may write here, though it saves nothing. If the table is missing or has no lines,
    // the id stays empty and is returned so.
    if (GetString(UserDataKey::PlayerAvatarFrameId).empty())
        if (auto frames = BaseConfig::ReadCSV("Config/PlayerInfo/AvatarFrame"); frames && frames->Count() > 0)
            PlayerAvatarFrameId(frames->GetDataByLine(0).Get("FrameId"));
    return GetString(UserDataKey::PlayerAvatarFrameId);
}
string LCUserData::Signature() const {
    const string own = GetString(UserDataKey::Signature);
    return Localized(own.empty() ? "小岛最近风平浪静。" : own);    // also what Ripple says
}

// ---- friends

Task<bool> LCUserData::Follow(string userSystemId) {
    co_return co_await Change<List<string>>(
        UserDataKey::Friends, {nullptr, [userSystemId](auto& friends) { return friends.AddOnce(userSystemId); }});
}
Task<bool> LCUserData::Unfollow(string userSystemId) {
    co_return co_await Change<List<string>>(
        UserDataKey::Friends, {nullptr, [userSystemId](auto& friends) { return friends.Remove(userSystemId); }});
}
Task<List<Ref<LCUserData>>> LCUserData::GetFriends(bool ContainsBlackList) {
    const auto blocked = BlockedList();
    // His own blocked ids are dropped before the search, so their rows aren't asked for. Whether
    // the other has blocked him stands in the other's row, and can be checked only after
    // FindUsers.
    const auto friends = co_await ModuleControl::NetModule->FindUsers(
        Friends().Where([&](auto& id) { return ContainsBlackList || !blocked.Contains(id); }));
    co_return friends.Where(
        [&](auto& other) { return ContainsBlackList || !other->BlockedList().Contains(WendleGameSystemId()); });
}
Task<> LCUserData::CheckFriendChatChannel(string friendUserId, string friendChatChannelId) {
    co_await Change<Dictionary<string, string>>(UserDataKey::FriendChatChannels, {nullptr, [=](auto& channels) {
        return std::exchange(channels[friendUserId], friendChatChannelId) != friendChatChannelId;
    }});
}
Task<> LCUserData::MarkNeedCancelFriend(string playerSystemId) {
    if (playerSystemId.empty()) co_return;
    co_await Change<List<string>>(
        UserDataKey::NeedCancelFriends, {nullptr, [playerSystemId](auto& marks) { return marks.AddOnce(playerSystemId); }});
}

// ---- guilds

Task<bool> LCUserData::AddFriendInviteGuild(string friendUserId, string guildId) {
    co_return co_await Change<List<FriendInviteGuildData>>(UserDataKey::FriendInviteGuilds,
        {nullptr, [=](auto& invitations) { return invitations.AddOnce({friendUserId, guildId}); }});
}
Task<> LCUserData::RemoveFriendInviteGuild(string friendUserId, string guildId) {
    co_await Change<List<FriendInviteGuildData>>(UserDataKey::FriendInviteGuilds, {nullptr, [=](auto& invitations) {
        // Both ids must match: the same friend's invitation to another guild stays.
        return invitations.RemoveWhere(
                   [&](auto& invitation) { return invitation == FriendInviteGuildData{friendUserId, guildId}; }) > 0;
    }});
}
Task<> LCUserData::ClearFriendInviteGuilds() {
    co_await Change<List<FriendInviteGuildData>>(UserDataKey::FriendInviteGuilds, {nullptr, [](auto& invitations) {
        invitations.Clear();
        return true;
    }});
}

// Ends a wait and doesn't start one: a default GuildQuitCD has inCDState false. Without the :: the
// name would mean the column's accessors.
Task<> LCUserData::QuitGuildQuitCD() {
    GuildQuitCD(::GuildQuitCD());
    co_await Save();
}
Task<bool> LCUserData::IsInGuildQuitCD() {
    const DateTime now = co_await ModuleControl::NetModule->GetNetWorkTime();
    const auto wait = GuildQuitCD();
    const bool isWaiting = wait.IsInCD(now, WaitHours());
    // Asking may write: a wait that is over is wiped from the row, and the answer doesn't wait for
    // that save. With 24 hours to wait and 30 gone, 30 < 24 is false, so it is cleared.
    if (wait.inCDState && !isWaiting) QuitGuildQuitCD();
    co_return isWaiting;
}
Task<int> LCUserData::GetGuildQuitCDRemain() {
    const DateTime now = co_await ModuleControl::NetModule->GetNetWorkTime();
    // Rounded up: 24 - 5.5 = 18.5 gives 19. Neither inCDState nor the sign is checked, and after
    // 30 hours it gives -6, so ask IsInGuildQuitCD first.
    co_return ToInt(std::ceil(WaitHours() - now.HoursSince(GuildQuitCD().quitTime.ToLocal())));
}

// ---- what friends leave

Task<bool> LCUserData::AddWaterRewardItems(string fromUserId, List<Ref<ItemCount>> itemCounts) {
    co_return co_await Change<List<WaterRewardData>>(UserDataKey::WaterRewardItems, {nullptr, [=](auto& rewards) {
        // Each friend has one entry, to which later gifts are appended without adding up equal
        // items. GetWaterRewardItemsFromUser relies on this when it stops at the first match.
        const int known = rewards.FindIndex([&](auto& reward) { return reward.fromUserId == fromUserId; });
        if (known < 0) rewards.Add({fromUserId, itemCounts});
        else rewards[known].itemCounts.AddRange(itemCounts);
        return true;
    }});
}
List<Ref<ItemCount>> LCUserData::GetWaterRewardItemsFromUser(const string& fromUserId) const {
    for (auto& reward : WaterRewardItems())
        if (reward.fromUserId == fromUserId) return reward.itemCounts;
    return {};
}
Task<> LCUserData::ClearWaterRewardItemsFromUser(string fromUserId) {
    co_await Change<List<WaterRewardData>>(UserDataKey::WaterRewardItems, {nullptr, [fromUserId](auto& rewards) {
        return rewards.RemoveWhere([&](auto& reward) { return reward.fromUserId == fromUserId; }) > 0;
    }});
}
Task<> LCUserData::ClearAllWaterRewardItems() {
    co_await Change<List<WaterRewardData>>(UserDataKey::WaterRewardItems, {nullptr, [](auto& rewards) {
        rewards.Clear();
        return true;
    }});
}

// ---- the public number

/// Stands in numbers that players have given to their friends: it must never change.
static int NameHash(const string& name) {
    // UTF-16 units go to the two sums in turn. An "a" in first place gives 5381 * 33 = 177573,
    // then ^ 97 = 177604. The unsigned sums wrap on overflow, and that is part of the result.
    unsigned sums[2] = {5381, 5381};
    size_t place = 0;
    for (char32_t character : ToCharacters(name)) {
        const auto add = [&](unsigned unit) {
            unsigned& sum = sums[place++ % 2];
            sum = sum * 33 ^ unit;
        };
        if (character < 0x10000) add(character);
        else {
            // A character past 0xFFFF counts as its two surrogates and so changes both sums:
            // 0x1F600 gives 0xD83D and 0xDE00.
            add(0xD800 + ((character - 0x10000) >> 10));
            add(0xDC00 + (character & 0x3FF));
        }
    }
    return int(sums[0] + sums[1] * 1566083941u);
}

Task<string> LCUserData::GetUIDNumber() {
    constexpr int MostTries = 3;    // no two players may have the same: the services refuse it
    for (int tries = 0; UIDNumber().empty() && tries < MostTries; ++tries) {
        const int counted = co_await ModuleControl::NetWorkToolModule->BuildUID(NetWorkUIDKey::UserUIDNumber);
        const DateTime now = co_await ModuleControl::NetModule->GetNetWorkTime();
        if (!UIDNumber().empty()) break;    // it was asked for twice
        UIDNumber(MakeNumber(counted, UserName(), now));
        // A failed save that leaves the row clean is no error: the loop looks at the column again
        // and, if it is empty, fetches a new count. After three vain tries the caller gets an
        // empty string.
        if (!co_await TrySave() && IsDirty()) throw WendleGameService::NoAnswer("the public number could not be saved");
    }
    co_return UIDNumber();
}
// A negative hash does no harm, since back() takes the last digit and the sign stands in front.
// Count 8, a hash ending in 3 and 457 milliseconds give 837.
string LCUserData::MakeNumber(int counted, const string& userName, const DateTime& now) {
    // Two digits after the count, whatever the time: else the counts 8 and 83 could both become 835
    return Format("{0}{1}{2}", counted, Text(NameHash(userName)).back(), now.Millisecond() % 10);
}
