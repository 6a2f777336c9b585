#pragma once
#include "online/BaseVokLCObject.h"

enum class PlayerMessagePermission : int;
struct ItemCount;

/// The columns of a player's row.
NAMES(UserDataKey, UserName, PlayerName, PlayerAvatarId, PlayerAvatarFrameId, SaveData, SystemUserName, BuildingSaveData, NeedCancelFriends,
      SLGSaveData, UIDNum, JoinGuildId, Level, IsBan, WendleGameSystemUserId, ErrorLog, Friends, FriendChatChannels, Signature, Livability,
      Likes, MessagePermission, FriendInviteGuilds, BlockedList, Statistics, (CompletedAchievementTasks, "CompletedAchievements"), GuildQuitCD,
      WaterRewardItems);

struct FriendInviteGuildData {
    string friendUserId, guildId;
    bool operator==(const FriendInviteGuildData&) const = default;
};
/// What a friend has left who watered the fields.
struct WaterRewardData {
    string fromUserId;
    List<Ref<ItemCount>> itemCounts;
};
/// Who leaves a guild waits before he joins another.
struct GuildQuitCD {
    bool IsInCD(const DateTime& currentTime, int cdHours) const { return inCDState && currentTime.HoursSince(quitTime.ToLocal()) < cdHours; }
    bool inCDState = false;
    DateTime quitTime;
};

/// What other players see of a player, and what they leave for him. Lists are copies: only the setters change the row,
/// and where others write too the operations below must be used. Ids are those of the account service.
struct LCUserData : BaseVokLCObject {
    LCUserData() : BaseVokLCObject(LCClassName::UserData) {}
    void OnSaveHandle() override;

    string UserName() const { return GetString(UserDataKey::UserName); }     // of the account; of others only their id
    void UserName(const string& value) { SetString(UserDataKey::UserName, value); }
    string PlayerName() const { return GetName(UserDataKey::PlayerName); }
    void PlayerName(const string& value) { SetString(UserDataKey::PlayerName, value); }
    string PlayerAvatarId();                             // who has none gets the first one, also in the row
    void PlayerAvatarId(const string& value) { SetString(UserDataKey::PlayerAvatarId, value); }
    string PlayerAvatarFrameId();
    void PlayerAvatarFrameId(const string& value) { SetString(UserDataKey::PlayerAvatarFrameId, value); }
    string SystemUserName() const { return GetString(UserDataKey::SystemUserName); }
    void SystemUserName(const string& value) { SetString(UserDataKey::SystemUserName, value); }
    string WendleGameSystemId() const { return GetString(UserDataKey::WendleGameSystemUserId); }
    void WendleGameSystemId(const string& value) { SetString(UserDataKey::WendleGameSystemUserId, value); }
    string UIDNumber() const { return GetString(UserDataKey::UIDNum); }
    void UIDNumber(const string& value) { SetString(UserDataKey::UIDNum, value); }
    string JoinGuildId() const { return GetString(UserDataKey::JoinGuildId); }
    void JoinGuildId(const string& value) { SetString(UserDataKey::JoinGuildId, value); }
    int Level() const { return GetInt(UserDataKey::Level); }
    void Level(int value) { Set(UserDataKey::Level, value); }
    bool IsBan() const { return GetBool(UserDataKey::IsBan); }
    void IsBan(bool value) { Set(UserDataKey::IsBan, value); }
    string ErrorLog() const { return GetString(UserDataKey::ErrorLog); }
    void ErrorLog(const string& value) { SetString(UserDataKey::ErrorLog, value); }
    string Signature() const;
    void Signature(const string& value) { SetString(UserDataKey::Signature, value); }
    int Livability() const { return GetInt(UserDataKey::Livability); }
    void Livability(int value) { Set(UserDataKey::Livability, value); }
    int Likes() const { return GetInt(UserDataKey::Likes); }
    void Likes(int value) { Set(UserDataKey::Likes, value); }
    PlayerMessagePermission MessagePermission() const { return PlayerMessagePermission(GetJsonObject<int>(UserDataKey::MessagePermission)); }
    void MessagePermission(PlayerMessagePermission value) { SetJsonObject(UserDataKey::MessagePermission, int(value)); }
    List<string> Friends() const { return GetJsonObject<List<string>>(UserDataKey::Friends); }
    void Friends(const List<string>& value) { SetJsonObject(UserDataKey::Friends, value); }
    Dictionary<string, string> FriendChatChannels() const { return GetJsonObject<Dictionary<string, string>>(UserDataKey::FriendChatChannels); }
    void FriendChatChannels(const Dictionary<string, string>& value) { SetJsonObject(UserDataKey::FriendChatChannels, value); }
    List<FriendInviteGuildData> FriendInviteGuilds() const { return GetJsonObject<List<FriendInviteGuildData>>(UserDataKey::FriendInviteGuilds); }
    void FriendInviteGuilds(const List<FriendInviteGuildData>& value) { SetJsonObject(UserDataKey::FriendInviteGuilds, value); }
    List<string> BlockedList() const { return GetJsonObject<List<string>>(UserDataKey::BlockedList); }
    void BlockedList(const List<string>& value) { SetJsonObject(UserDataKey::BlockedList, value); }
    Dictionary<string, int> Statistics() const { return GetJsonObject<Dictionary<string, int>>(UserDataKey::Statistics); }
    void Statistics(const Dictionary<string, int>& value) { SetJsonObject(UserDataKey::Statistics, value); }
    List<string> CompletedAchievementTasks() const { return GetJsonObject<List<string>>(UserDataKey::CompletedAchievementTasks); }
    void CompletedAchievementTasks(const List<string>& value) { SetJsonObject(UserDataKey::CompletedAchievementTasks, value); }
    ::GuildQuitCD GuildQuitCD() const { return GetJsonObject<::GuildQuitCD>(UserDataKey::GuildQuitCD); }
    void GuildQuitCD(const ::GuildQuitCD& value) { SetJsonObject(UserDataKey::GuildQuitCD, value); }
    List<WaterRewardData> WaterRewardItems() const { return GetJsonObject<List<WaterRewardData>>(UserDataKey::WaterRewardItems); }
    void WaterRewardItems(const List<WaterRewardData>& value) { SetJsonObject(UserDataKey::WaterRewardItems, value); }
    List<string> NeedCancelFriends() const { return GetJsonObject<List<string>>(UserDataKey::NeedCancelFriends); }
    void NeedCancelFriends(const List<string>& value) { SetJsonObject(UserDataKey::NeedCancelFriends, value); }

    // Friends and the channels in which they talk
    Task<bool> Follow(string userSystemId);              // true: the services have it
    Task<bool> Follow(Ref<LCUserData> targetUser) { return Follow(targetUser->WendleGameSystemId()); }
    Task<bool> Unfollow(string userSystemId);
    Task<List<Ref<LCUserData>>> GetFriends(bool ContainsBlackList = false);  // without those whom one of the two has blocked
    bool HasChatChannelWithFriend(const string& friendUserId) const { return FriendChatChannels().Contains(friendUserId); }
    string GetChannelIdOfFriend(const string& friendUserId) const { return FriendChatChannels().Get(friendUserId); }
    Task<> CheckFriendChatChannel(string friendUserId, string friendChatChannelId);
    Task<> MarkNeedCancelFriend(string playerSystemId);
    List<string> GetNeedCancelFriends() const { return NeedCancelFriends(); }
    void ClearNeedCancelFriends() { NeedCancelFriends({}); }

    // Guilds
    Task<> AddFriendInviteGuild(string friendUserId, string guildId);
    Task<> RemoveFriendInviteGuild(string friendUserId, string guildId);
    Task<> ClearFriendInviteGuilds();
    Task<> EnterGuildQuitCD();
    Task<> QuitGuildQuitCD();
    Task<bool> IsInGuildQuitCD();
    Task<int> GetGuildQuitCDRemain();                    // hours

    // What friends leave
    Task<> AddWaterRewardItems(string fromUserId, List<Ref<ItemCount>> itemCounts);
    bool HasWaterRewardFromUser(const string& fromUserId) const { return !GetWaterRewardItemsFromUser(fromUserId).IsEmpty(); }
    List<Ref<ItemCount>> GetWaterRewardItemsFromUser(const string& fromUserId) const;
    Task<> ClearWaterRewardItemsFromUser(string fromUserId);
    Task<> ClearAllWaterRewardItems();

    /// The short number by which others find the player. It is made when somebody first asks for it.
    Task<string> GetUIDNumber();
    static string MakeNumber(int counted, const string& userName, const DateTime& now);
};
