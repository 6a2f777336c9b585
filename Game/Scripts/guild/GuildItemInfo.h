#pragma once
#include "config/animals/RankType.h"

ENUM(PermissonState, None, Refuse, Pending, Accept);
ENUM(IdentityInfoType, Administrator, President, RemoveAdministrator);

/// Who has knocked at a guild's door, and what it has said. An answer stays until the applicant has heard it.
struct GuildMemberPermissonState {
    void SetWaitForPermission(const string& applicantId) { memberPermissonStateDict[applicantId] = PermissonState::Pending; }
    void CheckSetAccept(const string& applicantId) { CheckSet(applicantId, PermissonState::Accept); }
    void CheckSetRefuse(const string& applicantId) { CheckSet(applicantId, PermissonState::Refuse); }
    bool CheckRemoveWaitMember(const string& applicantId) { return memberPermissonStateDict.Remove(applicantId); }
    PermissonState GetPermissonState(const string& applicantId) const { return memberPermissonStateDict.Get(applicantId); }
    List<string> GetPendingMembers() const;
    Dictionary<string, PermissonState> memberPermissonStateDict;
private:
    void CheckSet(const string& applicantId, PermissonState state) {
        if (auto* known = memberPermissonStateDict.Find(applicantId)) *known = state;
    }
};

/// What a member will read about his new place in the guild.
struct IdentityInfo {
    string setByUserSystemId;
    IdentityInfoType identityInfoType = IdentityInfoType::Administrator;
};
struct GuildMembersIdentityInfo {
    void AddInfo(const string& memberId, const string& setterId, IdentityInfoType type) {
        MembersIdentityInfoDict[memberId] = {setterId, type};
    }
    bool RemoveInfo(const string& memberId) { return MembersIdentityInfoDict.Remove(memberId); }
    bool HasInfo(const string& memberId) const { return MembersIdentityInfoDict.Contains(memberId); }
    optional<IdentityInfo> GetInfo(const string& memberId) const;
    Dictionary<string, IdentityInfo> MembersIdentityInfoDict;
};

struct GuildMembersIntegral {
    int GetMemberIntegral(const string& memberId) const { return MembersIntegral.Get(memberId); }
    Dictionary<string, int> MembersIntegral;
};

/// A guild, as its row tells it. Players are known by their system ids.
struct GuildItemInfo : Object {
    bool IsFullMembers() const;
    bool IsFullAddAdmin() const { return guildAdmins.Count() > 1; }
    bool IsMember(const string& id) const { return guildMembers.Contains(id); }
    RankType League() const { return std::max(guildRankType, RankType::Bronze); }    // a new one has none yet
    bool IsLeader(const string& id) const {
        return guildPresidentID == id || guildAdmins.Contains(id);
    }    // the president or an admin
    string Desc() const;               // what it says of itself; empty while nobody has written anything
    string GetLaberText() const;       // the names of its tags, for a line
    List<string> GetLabels() const;    // their ids

    static constexpr int DescLimit = 500;
    static constexpr const char* NoDesc = "请输入公会介绍";    // this stands in its row until then
    string guildID, guildPresidentID;
    string guildAvatarItemID;    // the name of its crest's picture
    string UIDNumber;            // players find it by this
    string guildName;
    string guildLabel;    // "GT1;GT8"
    string guildDesc;
    bool isNeedPermission = false;    // who wants to join knocks first
    List<string> guildMembers;        // in the order in which they came
    GuildMemberPermissonState waitMembers;
    List<string> guildAdmins;
    ::GuildMembersIdentityInfo guildMembersIdentityInfo;
    int guildIntegral = 0;    // the season's points, of all and of each
    GuildMembersIntegral guildMembersIntegral;
    Dictionary<string, int> pastWeeks;    // what the last weeks have brought, by their Mondays: 2026-05-04
    List<string> guildRankGroupIdList;    // with which guilds it is compared
    RankType lastGuildRankType = RankType::None, guildRankType = RankType::None;
};
