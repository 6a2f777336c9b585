#pragma once
#include "guild/GuildItemInfo.h"
#include "online/BaseVokLCObject.h"

NAMES(GuildDataKey, GuildID, GuildPresidentID, GuildAvatarItemID, UIDNum, GuildName, GuildLabel, IsNeedPermission, GuildDesc, GuildMembers,
      WaitForPermissionMembers, GuildIntegral, GuildMembersIntegral, GuildRankGroupIdList, GuildRankType, LastGuildRankType, GuildAdmins,
      GuildMembersIdentityInfo);

/// The row of a guild. All its members write it, so it is changed through GuildModule::ChangeGuild.
struct LCGuildData : BaseVokLCObject {
    LCGuildData() : BaseVokLCObject(LCClassName::LCGuildData) {}
    void ReadAll() const override;
    string GuildPresident() const { return GetString(GuildDataKey::GuildPresidentID); }
    void GuildPresident(const string& value) { SetString(GuildDataKey::GuildPresidentID, value); }
    string GuildAvatarItemID() const { return GetString(GuildDataKey::GuildAvatarItemID); }
    void GuildAvatarItemID(const string& value) { SetString(GuildDataKey::GuildAvatarItemID, value); }
    string UIDNum() const { return GetString(GuildDataKey::UIDNum); }
    void UIDNum(const string& value) { SetString(GuildDataKey::UIDNum, value); }
    string GuildName() const { return GetString(GuildDataKey::GuildName); }
    void GuildName(const string& value) { SetString(GuildDataKey::GuildName, value); }
    string GuildLabel() const { return GetString(GuildDataKey::GuildLabel); }
    void GuildLabel(const string& value) { SetString(GuildDataKey::GuildLabel, value); }
    bool IsNeedPermission() const { return GetBool(GuildDataKey::IsNeedPermission); }
    void IsNeedPermission(bool value) { Set(GuildDataKey::IsNeedPermission, value); }
    string GuildDesc() const { return GetString(GuildDataKey::GuildDesc); }
    void GuildDesc(const string& value) { SetString(GuildDataKey::GuildDesc, value); }
    List<string> GuildMembers() const { return GetJsonObject<List<string>>(GuildDataKey::GuildMembers); }
    void GuildMembers(const List<string>& value) { SetJsonObject(GuildDataKey::GuildMembers, value); }
    GuildMemberPermissonState WaitForPermissionMembers() const { return GetJsonObject<GuildMemberPermissonState>(GuildDataKey::WaitForPermissionMembers); }
    void WaitForPermissionMembers(const GuildMemberPermissonState& value) { SetJsonObject(GuildDataKey::WaitForPermissionMembers, value); }
    int GuildIntegral() const { return GetInt(GuildDataKey::GuildIntegral); }
    void GuildIntegral(int value) { SetString(GuildDataKey::GuildIntegral, Text(value)); }
    ::GuildMembersIntegral GuildMembersIntegral() const { return GetJsonObject<::GuildMembersIntegral>(GuildDataKey::GuildMembersIntegral); }
    void GuildMembersIntegral(const ::GuildMembersIntegral& value) { SetJsonObject(GuildDataKey::GuildMembersIntegral, value); }
    List<string> GuildRankGroupIdList() const { return GetJsonObject<List<string>>(GuildDataKey::GuildRankGroupIdList); }
    void GuildRankGroupIdList(const List<string>& value) { SetJsonObject(GuildDataKey::GuildRankGroupIdList, value); }
    RankType GuildRankType() const { return GetEnum<RankType>(GuildDataKey::GuildRankType); }
    void GuildRankType(RankType value) { SetEnum(GuildDataKey::GuildRankType, value); }
    RankType LastGuildRankType() const { return GetEnum<RankType>(GuildDataKey::LastGuildRankType); }
    void LastGuildRankType(RankType value) { SetEnum(GuildDataKey::LastGuildRankType, value); }
    List<string> GuildAdmins() const { return GetJsonObject<List<string>>(GuildDataKey::GuildAdmins); }
    void GuildAdmins(const List<string>& value) { SetJsonObject(GuildDataKey::GuildAdmins, value); }
    ::GuildMembersIdentityInfo GuildMembersIdentityInfo() const { return GetJsonObject<::GuildMembersIdentityInfo>(GuildDataKey::GuildMembersIdentityInfo); }
    void GuildMembersIdentityInfo(const ::GuildMembersIdentityInfo& value) { SetJsonObject(GuildDataKey::GuildMembersIdentityInfo, value); }

    void LoadData(const Ref<GuildItemInfo>& guildItemInfo);                  // all but its id
    Ref<GuildItemInfo> CastData() const;
    /// The short number by which players find the guild. It is made when somebody first asks for it.
    Task<string> GetUIDNumber(bool isSave = true);
};
