/*
 * Carries a guild between its stored row and GuildItemInfo, and works out what the UI asks about
 * one, such as its labels and whether it is full. CastData and LoadData go through the same column
 * table, so both directions agree on where a field is kept. ReadAll uses CastData to reject a row
 * that contradicts itself. GetUIDNumber makes the short number on first demand and can save it at
 * once.
 */
#include "guild/LCGuildData.h"
#include "account/service/NetDataModule.h"
#include "config/guild/GuildCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/NetWorkToolModule.h"

DESCRIBE(GuildMemberPermissonState, void, memberPermissonStateDict);
DESCRIBE(IdentityInfo, void, setByUserSystemId, identityInfoType);
DESCRIBE(GuildMembersIdentityInfo, void, MembersIdentityInfoDict);
DESCRIBE(GuildMembersIntegral, void, MembersIntegral);
DESCRIBE(GuildItemInfo, Object, guildID, guildPresidentID, guildAvatarItemID, UIDNumber, guildName, guildLabel, guildDesc,
    isNeedPermission, guildMembers, waitMembers, guildAdmins, guildMembersIdentityInfo, guildIntegral, guildMembersIntegral,
    guildRankGroupIdList, lastGuildRankType, guildRankType);

static const LCRow<LCGuildData> row(LCClassName::LCGuildData);

// Refused players can still have an entry in the dictionary, so its keys alone aren't the list of
// those waiting.
List<string> GuildMemberPermissonState::GetPendingMembers() const {
    return memberPermissonStateDict.Keys().Where([this](auto& id) { return GetPermissonState(id) == PermissonState::Pending; });
}
optional<IdentityInfo> GuildMembersIdentityInfo::GetInfo(const string& memberId) const {
    auto* info = MembersIdentityInfoDict.Find(memberId);
    return info ? optional(*info) : std::nullopt;
}

bool GuildItemInfo::IsFullMembers() const {
    // A guild with an empty member list is never full, even if the configured maximum were 0.
    return !guildMembers.IsEmpty() &&
           guildMembers.Count() >= GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount;
}
string GuildItemInfo::Desc() const {
    if (guildDesc == NoDesc) return {};
    return guildDesc.starts_with("UI_Guild_") ? Localized(guildDesc)
                                              : guildDesc;    // the first guilds of a world speak each player's language
}
List<string> GuildItemInfo::GetLabels() const { return ConfigUtil::Parser2List(guildLabel); }
string GuildItemInfo::GetLaberText() const {
    return Join(GetLabels().Select([](auto& id) { return GuildTagCfg::Instance()->GetData(id)->TagName; }), " · ");
}

void LCGuildData::ReadAll() const {
    const auto guild = CastData();
    // Only a president who is named but isn't among the members makes the row invalid; an empty
    // president id passes.
    if (!guild->guildPresidentID.empty() && !guild->IsMember(guild->guildPresidentID))
        throw Error("the guild {0} has lost its members", objectId());
}
// Fields whose columns bear another name. A change here affects reading and writing alike, and
// rows already stored keep the old column.
static const BaseVokLCObject::ColumnNames guildColumns{{"guildID", VokLCObjectKey::objectId}, {"UIDNumber", GuildDataKey::UIDNum},
    {"waitMembers", GuildDataKey::WaitForPermissionMembers}};
void LCGuildData::LoadData(const Ref<GuildItemInfo>& guildItemInfo) { WriteFrom(*guildItemInfo, guildColumns); }
Ref<GuildItemInfo> LCGuildData::CastData() const {
    auto info = New<GuildItemInfo>();
    ReadInto(*info, guildColumns);
    // pastWeeks isn't named in DESCRIBE above, so it has to be filled by hand.
    info->pastWeeks = PastWeeks();    // only read: services that don't know it yet would refuse the row
    return info;
}

Task<string> LCGuildData::GetUIDNumber(bool isSave) {
    // An existing number is returned without any network call and never replaced.
    if (!UIDNum().empty()) co_return UIDNum();
    const int counted = co_await ModuleControl::NetWorkToolModule->BuildUID(NetWorkUIDKey::UserUIDNumber);
    const DateTime now = co_await ModuleControl::NetModule->GetNetWorkTime();
    UIDNum(LCUserData::MakeNumber(counted, GuildName(), now));
    // With isSave false the number is only set on this row, and the caller has to save it. A
    // failed save throws only if the row is still dirty; otherwise the number is returned.
    if (isSave && !co_await TrySave() && IsDirty()) throw WendleGameService::NoAnswer("the guild's number could not be saved");
    co_return UIDNum();
}
