#pragma once
#include "online/BaseVokLCObject.h"

enum class PlayerMessagePermission : int;
struct ItemCount;

/// The columns of a player's row.
NAMES(UserDataKey, UserName, PlayerName, PlayerAvatarId, PlayerAvatarFrameId, SaveData, SystemUserName, BuildingSaveData,
    NeedCancelFriends, SLGSaveData, UIDNum, JoinGuildId, Level, IsBan, WendleGameSystemUserId, ErrorLog, Friends,
    FriendChatChannels, Signature, Livability, Likes, MessagePermission, FriendInviteGuilds, BlockedList, Statistics,
    (CompletedAchievementTasks, "CompletedAchievements"), GuildQuitCD, WaterRewardItems, RefusesRequests, RefusesVisitors);

struct FriendInviteGuildData {
    string friendUserId, guildId;
    bool operator==(const FriendInviteGuildData&) const = default;
};
/// What a friend has left who watered the fields.
struct WaterRewardData {
    string fromUserId;
    List<Ref<ItemCount>> itemCounts;
};
/// Who leaves a guild waits before he joins another. What lies further ahead than that wait a wrong clock has written.
struct GuildQuitCD {
    bool IsInCD(const DateTime& currentTime, int cdHours) const {
        return inCDState && std::abs(currentTime.HoursSince(quitTime.ToLocal())) < cdHours;
    }
    bool inCDState = false;
    DateTime quitTime;
};

/// What other players see of a player, and what they leave for him. Lists are copies: only the setters change the row,
/// and where others write too the operations below must be used. Ids are those of the account service.
struct LCUserData : BaseVokLCObject {
    LCUserData() : BaseVokLCObject(LCClassName::UserData) {}

    COLUMNS(string, SystemUserName, (WendleGameSystemId, "WendleGameSystemUserId"), (UIDNumber, "UIDNum"), JoinGuildId, ErrorLog);
    COLUMNS(string, UserName);    // of the account; of others only their id
    COLUMNS(int, Level, Livability, Likes);
    COLUMNS(bool, IsBan, RefusesRequests, RefusesVisitors);    // friends may always come
    COLUMNS(List<string>, Friends, BlockedList, NeedCancelFriends, (CompletedAchievementTasks, "CompletedAchievements"));
    COLUMNS((Dictionary<string, string>), FriendChatChannels);
    COLUMNS((Dictionary<string, int>), Statistics);
    COLUMNS(List<FriendInviteGuildData>, FriendInviteGuilds);
    COLUMNS(List<WaterRewardData>, WaterRewardItems);
    COLUMNS(::GuildQuitCD, GuildQuitCD);
    string PlayerName() const;    // as it is shown: of strangers only words
    void PlayerName(const string& value) { SetString(UserDataKey::PlayerName, value); }
    string PlayerAvatarId();    // who has none gets the first one, also in the row
    void PlayerAvatarId(const string& value) { SetString(UserDataKey::PlayerAvatarId, value); }
    string PlayerAvatarFrameId();
    void PlayerAvatarFrameId(const string& value) { SetString(UserDataKey::PlayerAvatarFrameId, value); }
    string Signature() const;
    void Signature(const string& value) { SetString(UserDataKey::Signature, value); }
    PlayerMessagePermission MessagePermission() const {
        return PlayerMessagePermission(GetJsonObject<int>(UserDataKey::MessagePermission));
    }
    void MessagePermission(PlayerMessagePermission value) { SetJsonObject(UserDataKey::MessagePermission, int(value)); }

    // Friends and the channels in which they talk
    Task<bool> Follow(string userSystemId);    // true: the services have it
    Task<bool> Follow(Ref<LCUserData> targetUser) { return Follow(targetUser->WendleGameSystemId()); }
    Task<bool> Unfollow(string userSystemId);
    Task<List<Ref<LCUserData>>> GetFriends(bool ContainsBlackList = false);    // without those whom one of the two has blocked
    bool HasChatChannelWithFriend(const string& friendUserId) const { return FriendChatChannels().Contains(friendUserId); }
    string GetChannelIdOfFriend(const string& friendUserId) const { return FriendChatChannels().Get(friendUserId); }
    Task<> CheckFriendChatChannel(string friendUserId, string friendChatChannelId);
    Task<> MarkNeedCancelFriend(string playerSystemId);
    List<string> GetNeedCancelFriends() const { return NeedCancelFriends(); }
    void ClearNeedCancelFriends() { NeedCancelFriends({}); }

    // Guilds
    Task<bool> AddFriendInviteGuild(string friendUserId, string guildId);
    Task<> RemoveFriendInviteGuild(string friendUserId, string guildId);
    Task<> ClearFriendInviteGuilds();
    Task<> QuitGuildQuitCD();
    Task<bool> IsInGuildQuitCD();
    Task<int> GetGuildQuitCDRemain();    // hours

    // What friends leave
    Task<bool> AddWaterRewardItems(string fromUserId, List<Ref<ItemCount>> itemCounts);
    bool HasWaterRewardFromUser(const string& fromUserId) const { return !GetWaterRewardItemsFromUser(fromUserId).IsEmpty(); }
    List<Ref<ItemCount>> GetWaterRewardItemsFromUser(const string& fromUserId) const;
    Task<> ClearWaterRewardItemsFromUser(string fromUserId);
    Task<> ClearAllWaterRewardItems();

    /// The short number by which others find the player. It is made when somebody first asks for it.
    Task<string> GetUIDNumber();
    static string MakeNumber(int counted, const string& userName, const DateTime& now);
};
