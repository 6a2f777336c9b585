#pragma once
#include "guild/GuildItemInfo.h"
#include "online/BaseVokLCObject.h"

NAMES(GuildDataKey, GuildID, GuildPresidentID, GuildAvatarItemID, UIDNum, GuildName, GuildLabel, IsNeedPermission, GuildDesc,
    GuildMembers, WaitForPermissionMembers, GuildIntegral, GuildMembersIntegral, GuildRankGroupIdList, GuildRankType,
    LastGuildRankType, GuildAdmins, GuildMembersIdentityInfo);

/// The row of a guild. All its members write it, so it is changed through GuildModule::ChangeGuild.
struct LCGuildData : BaseVokLCObject {
    LCGuildData() : BaseVokLCObject(LCClassName::LCGuildData) {}
    void ReadAll() const override;
    COLUMNS(string, (GuildPresident, "GuildPresidentID"), GuildAvatarItemID, UIDNum, GuildLabel, GuildDesc);
    COLUMNS(bool, IsNeedPermission);
    COLUMNS(int, GuildIntegral);
    COLUMNS(List<string>, GuildMembers, GuildAdmins, GuildRankGroupIdList);
    COLUMNS(RankType, GuildRankType, LastGuildRankType);
    COLUMNS(GuildMemberPermissonState, WaitForPermissionMembers);
    COLUMNS(::GuildMembersIntegral, GuildMembersIntegral);
    COLUMNS((Dictionary<string, int>), PastWeeks);
    COLUMNS(::GuildMembersIdentityInfo, GuildMembersIdentityInfo);
    string GuildName() const { return GetName(GuildDataKey::GuildName); }    // of strangers: only words
    void GuildName(const string& value) { SetString(GuildDataKey::GuildName, value); }

    void LoadData(const Ref<GuildItemInfo>& guildItemInfo);    // all but its id
    Ref<GuildItemInfo> CastData() const;
    /// The short number by which players find the guild. It is made when somebody first asks for it.
    Task<string> GetUIDNumber(bool isSave = true);
};
