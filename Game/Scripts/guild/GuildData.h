#pragma once
#include "guild/GuildItemInfo.h"
#include "save/BaseDiskData.h"

struct ItemCount;

/// What the player knows of his guild, and what he has done there.
struct GuildData : BaseDiskData {
    int NowSaveDataVer() const override { return 2; }
    void UpdateGuildInfo(const Ref<GuildItemInfo>& info) {
        guildItemInfo = info;
        SetDirty();
    }

    // Guilds that he has asked to let him in
    void AddToApplicationList(const string& guildId);
    void RemoveFromApplicationList(const string& guildId);
    void ClearApplicationList();
    bool IsWaitingGuildId(const string& guildId) const { return ApplicationList.Contains(guildId); }
    bool IsWaitPermission() const { return isWaitForPermission; }

    // Red marks that he has looked at
    void AddViewedVerificationMember(const string& entry) {
        if (viewedVerificationMembers.AddOnce(entry)) SetDirty();
    }
    void RemoveViewedVerificationMember(const string& entry) {
        if (viewedVerificationMembers.Remove(entry)) SetDirty();
    }
    void ClearViewedVerificationMembers() {
        viewedVerificationMembers.Clear();
        SetDirty();
    }
    bool HasViewedVerificationMember(const string& entry) const { return viewedVerificationMembers.Contains(entry); }

    void SetDissolveTip(bool isDue) {
        hasDissolveTip = isDue;
        SetDirty();
    }
    bool HasDissolveTip() const { return hasDissolveTip; }
    void SetNeedShowRankTip(bool isDue, RankType rank) {
        NeedShowRankTip = isDue;
        LastRankType = rank;
        SetDirty();
    }

    void AddReNameCount() {
        ++ReNameCount;
        SetDirty();
    }
    int GetReNameCount() const { return ReNameCount; }
    void ClearReNameCount() {
        ReNameCount = 0;
        SetDirty();
    }

    // Help among members
    void AddRequirementItemTimes() {
        ++RequirmentItemTimes;
        SetDirty();
    }
    int GetRequirementItemTimes() const { return RequirmentItemTimes; }
    void ResetRequirementItemTimes() {
        RequirmentItemTimes = newMemberHelpCount = 0;
        SetDirty();
    }
    void SetNewMemberHelpCount(int count) {
        newMemberHelpCount = count;
        SetDirty();
    }
    int GetNewMemberHelpCount() const { return newMemberHelpCount; }
    void AddDonateItemTimes() {
        ++DonateItemTimes;
        SetDirty();
    }
    int GetDonateItemTimes() const { return DonateItemTimes; }
    void ResetDonateItemTimes() {
        DonateItemTimes = 0;
        SetDirty();
    }

    // Rewards for the guild's points
    void CollectGuildReward(const string& rewardId) {
        guildRewardIds.Add(rewardId);
        SetDirty();
    }
    bool IsCollectGuildReward(const string& rewardId) const { return guildRewardIds.Contains(rewardId); }
    void ResetGuilfCount() {
        guildRewardIds.Clear();
        SetDirty();
    }

    List<string> guildRewardIds;
    string rewardWeek;                        // of guildRewardIds: its Monday
    Dictionary<string, int> unfetchedHelp;    // old requests: what was given for them, and a letter will bring
    List<string> promisedHelp;                // requests of others: he has given, and nobody has said yet that it has arrived
    Dictionary<string, int> fetchedHelp;      // his own, just being fetched: how much of it he has really got
    Dictionary<string, List<Ref<ItemCount>>> promisedPay;    // of promisedHelp: what loading it at his mate's boat pays
    int foundingPrice = 0;    // shells that his own guild still costs him, as soon as he knows that it stands
    int RequirmentItemTimes = 0, DonateItemTimes = 0, newMemberHelpCount = 0;
    int ReNameCount = 0;                       // in this season
    Ref<GuildItemInfo> guildItemInfo;          // none: he is in no guild
    List<string> viewedVerificationMembers;    // applicants; for an invitation who sent it, followed by the guild
    bool isWaitForPermission = false;
    bool hasDissolveTip = false;    // his guild is gone, and he has not been told yet
    string WaitGuildId;
    List<string> ApplicationList;
    bool NeedShowRankTip = false;
    RankType LastRankType = RankType::None;
};
