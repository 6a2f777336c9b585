#pragma once
#include "guild/GuildItemInfo.h"
#include "tasks/BaseTaskEventModule.h"

struct LCGuildData;
struct LCUserData;
struct RankingData;
struct Sprite;
struct VokLCIMTextMessage;
enum class ChatInfoType : int;

/// On GuildModule->GuildEventCenter.
struct GuildEvevName {
    static constexpr Event<> GuildItemInfoChange = "GuildItemInfoChange";                          // the player's guild
    static constexpr Event<> WaitGuildPermissionStateChange = "WaitGuildPermissionStateChange";    // his applications
    static constexpr Event<> DonateTimesChange = "DonateTimesChange";
    static constexpr Event<> NewMemberVerificationChange = "NewMemberVerificationChange";    // somebody may have knocked
    static constexpr Event<> FriendInviteGuildChange = "FriendInviteGuildChange";
    static constexpr Event<> ClearVerificationInviteRedPoint = "ClearVerificationInviteRedPoint";
    static constexpr Event<> KickedOutGuild = "KickedOutGuild";    // he is out, or the guild is gone
};

/// The player's guild: how he gets in and out, who leads it, and what it looks like. There is no guild server: whoever
/// acts changes the guild's row, and the others read it. What takes time tells the player what he waits for, and that
/// it has failed: then it throws.
struct GuildModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
    void OnPlayerLeft() override;
    Task<> Init();    // when the player has signed in

    // What he knows of it
    const string& UserSystemId() const { return userSystemId; }
    bool UserIsGuildPresident() const;
    bool UserIsAdmin() const;
    bool IsJoinGuild() const;
    bool IsCanJoinGuild() const;                    // he has just disbanded his own
    Ref<GuildItemInfo> GetCacheInfoData() const;    // none: he is in no guild
    string GetGuildPresidentID() const;
    Task<Ref<GuildItemInfo>> GetLcGuildItemInfo(bool showTipAble);    // as it is now; none likewise
    void CheckShowTip();                                              // tells him of his new place in it
    void ChickTipShow();                                              // tells him that it is gone
    Task<string> GetGuildName(string guildId);
    Task<Ref<GuildItemInfo>> GetGuildDataById(string guildId);    // none also when nobody answers
    Task<List<string>> GetguildMembers();
    Task<List<string>> GetguildVerificationMembers();                 // who waits at the door
    Task<string> GetHighestIntegralMember(List<string> memberIds);    // of those whose account still exists; empty: nobody's does

    /// Changes a guild as it stands now, whatever others have changed meanwhile: `change` says false when there is nothing to do,
    /// and may run again. Gives the guild as it is then; none when it is gone. Throws when the services don't take it.
    Task<Ref<GuildItemInfo>> ChangeGuild(string guildId, Func<bool, Ref<GuildItemInfo>> change);

    // Looking for one, and getting in: GuildModule.Joining.cpp
    Task<> CreateGuild(Ref<GuildItemInfo> info, int price = 0);    // shells
    Task<> SetGuildId(string guildId);                             // in the player's row
    Task<> LeaveGuildId(string guildId);                           // unless another one stands there by now
    void OnJoinGuild();
    Task<List<Ref<GuildItemInfo>>> GetGuildListBySearch(int count, string searchText);
    Task<List<Ref<GuildItemInfo>>> GetGuildItemInfoList();          // a few that he could join
    Task<> CheckIsNeedPermission(string guildId);                   // the join button: he joins, or knocks
    Task<bool> JoinGuild(string guildId, bool checkShowWindows);    // false: it is full by now, or wants to be asked
    Task<> CancelAllApllication(bool showMessage);
    Task<> CancelJoinGuild(string guildId) { co_return; }    // one application stays until all are withdrawn
    Task<bool> CheckIsWaitingForPermission();                // true: somebody has let him in just now
    Task<> ShwoGuildPanel();                                 // his guild, or the search for one
    bool IsWaitPermission() const;
    bool IsWaitingGuildId(const string& guildId) const;
    void RemoveFromApplicationList(const string& guildId);
    Task<> AddGuildMember(string applicantId);
    Task<> RefuseGuildMember(string applicantId);
    Task<> ChangeGuildMember(string memberId, bool isAddMember, List<string> removeMembers = {});

    // Getting out: GuildModule.Leaving.cpp
    Task<> ExitGuild();
    Task<> RemoveGuildMember(List<string> memberIds);
    Task<> DisbandGuild();
    Task<bool> CheckIsInGuild(bool postCloseEvent);    // false: he has just found out that he is not

    // Who leads it, and what it looks like: GuildModule.Edits.cpp
    Task<> SetGuildAdminAsync(string memberId, bool isAddAdmin);
    Task<> SetGuildPresidentAsync(string memberId, bool normal);    // normal: the president hands over
    Task<string> GetNewPresidentID();
    void ReNameGuild();
    void CheckReGuildName(string name);
    void ReSetReNameCount();
    void ReDescGuild();
    void ChangeDesc(string text);
    void ReGuildAvatar(string avatarName);
    void ReGuildLabels(List<string> labelIds);
    void ReGuildJoinCondition(bool needPermission);
    Task<> UpdateLcGuildItemInfo(Action<Ref<GuildItemInfo>> edit);    // by the president alone
    Ref<Sprite> GetGuildAvatar(const string& avatarName) const;
    Ref<Sprite> GetGuildDefaultAvatar(string& avatarName) const;
    void CopyUIDNumberId(const string& uidNumber);

    // Red marks that he has looked at
    void AddViewedVerificationMember(const string& entry);
    bool HasViewedVerificationMember(const string& entry) const;
    void ClearViewedVerificationMembers();

    void PostInfoChangEven() { GuildEventCenter->PostEvent(GuildEvevName::GuildItemInfoChange); }
    void OnWaitState() { GuildEventCenter->PostEvent(GuildEvevName::WaitGuildPermissionStateChange); }
    void PostNewMemberVerificationChange() { GuildEventCenter->PostEvent(GuildEvevName::NewMemberVerificationChange); }
    void PostNewFriendInterview() { GuildEventCenter->PostEvent(GuildEvevName::FriendInviteGuildChange); }
    void PostClearVerificationAndInterviewRedPoint() {
        GuildEventCenter->PostEvent(GuildEvevName::ClearVerificationInviteRedPoint);
    }
    void PostKickOutGuild() { GuildEventCenter->PostEvent(GuildEvevName::KickedOutGuild); }

    // What he does for it each week: GuildModule.Tasks.cpp
    const List<string>& GetCanAcceptGuildTasks() const;
    const Dictionary<string, bool>& GetOngoingGuildTasks() const;    // true: paid
    bool IsCanAcceptGuildTask() const;                               // one more
    List<string> GetUnpaidGuildTasks() const;                        // what he is at
    bool SelectTaskItemIsSelfAccept(const string& taskId) const { return GetOngoingGuildTasks().Contains(taskId); }
    bool IsCompleteGuildTask(const string& taskId) { return GetTaskEventState(taskId) == TaskEventState::Complete; }
    bool IsCompletRewardGuildTask(const string& taskId) const;    // it is paid
    void AcceptGuildTask(const string& taskId);
    void EndReceiveGuildTask(const string& taskId);
    Task<> ReceiveGuildTaskReward(string taskId);    // the guild's points first: without an answer all stays as it was
    void RefreshGuildTaskEvent();
    void CheckGuildTaskInit();                                                              // has a new week begun?
    static constexpr int WeeklyGuildTasksCount = 8, defaultCanAcceptGuildTasksCount = 3;    // a week; at once
    Action<> OnGuildTaskChange;

    // Its points, and what they bring: GuildModule.Points.cpp
    /// False: the week is being settled, and he has been told. `most` is what he can have brought by then: when the last answer
    /// was lost, it is there already.
    Task<bool> AddIntegral(int points, int most = INT_MAX);
    bool IsCollectGuildReward(const string& rewardId) const;
    void CollectGuildReward(const string& rewardId);
    void ResetGuilfCount();    // all can be taken again

    // Where it stands among others: GuildModule.Season.cpp
    Task<List<Ref<RankingData>>> GetGuildRankingList();
    Task<List<Ref<RankingData>>> GetGuildMemberRankList();
    Task<Ref<RankingData>> GetUserRankingInMembers();
    Ref<RankingData> GuildDataToRanking(const Ref<GuildItemInfo>& guild) const;
    Task<> CheckReMatchGuildRankGroup();    // a new guild meets others
    void SetNeedShowRankTip(bool isDue, RankType rank);
    RankType GetLastGuildRankType() const;
    void CheckShowRankTipWindow();
    int PlayerGuildRank = 0;    // its place as last asked for; 0: not yet

    // Members help each other: GuildModule.Help.cpp
    int DonateItemMaxTimes() const;    // so many presents a day
    bool CanDonateItem() const { return GetDonateItemTimes() > 0; }
    int GetDonateItemTimes() const;    // that are left
    void AddDonateItemTimes();         // he has given something, and is thanked
    bool CanRequirementItem() const { return GetRequirmentItemTimes() > 0; }
    int GetRequirmentItemTimes() const;    // so often he can still ask today
    void AddRequirementItemTimes();
    Task<> CheckGuildItemHelp();                          // has a new day begun?
    Task<> ClosingRequests() const { return closing; }    // of yesterday, if he asks at this very moment
    Task<> FilterHelpMessages();
    Task<List<Ref<VokLCIMTextMessage>>> GetHelpMessages();    // of the last 24 hours
    int CountOthers(const List<Ref<VokLCIMTextMessage>>& calls) const;
    Task<> CheckItemHelpRedPointTip();
    void SetNewMemberHelpCount(int count);    // so many of others he has seen
    static constexpr int RequirementItemMaxTimes = 10;

    Ref<EventCenter> GuildEventCenter = New<EventCenter>();
    Ref<GuildItemInfo> guildItemInfo;    // the player's guild, mostly the same object as in his record
    string userSystemId;
    Action<> OnShowTip;    // what CheckShowTip shows
private:
    Task<Ref<GuildItemInfo>> LoadGuild(string guildId, bool showTipAble);
    Task<Ref<LCGuildData>> FindRow(string guildId) const;    // none when it is gone
    Task<Ref<LCUserData>> FindPlayer(string id) const;       // as he is now; none when his account is gone
    Task<> CheckPresident(Ref<GuildItemInfo> guild);
    Task<> AcceptMember(string applicantId);
    Task<> RemoveMembers(List<string> memberIds);
    Task<> Rename(string name);
    Task<> Tell(ChatInfoType what, string targetId, string extra, string problem);    // the others read it in the guild's chat
    void Keep(const Ref<GuildItemInfo>& guild);    // here and in the record; none: he is in no guild
    void NoteRank(const Ref<GuildItemInfo>& guild);
    static Ref<RankingData> MemberEntry(const GuildItemInfo& guild, const Ref<LCUserData>& user);
    void TellTaskChange();
    void TakeWhatIsLeft();
    void BeginRewardWeek(const Ref<GuildItemInfo>& guild);
    string OwnGuildId() const;    // throws when he is in none
    Task<> CloseOldRequests();
    Task<> closing;
    List<string> claiming;    // tasks whose points are on their way
};
