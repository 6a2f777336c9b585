/*
 * Keeps the player's picture of his guild in step with the guild's row online. LoadGuild reads the
 * row, drops answers that have come too late and hands the rest to Keep, which sets the member
 * here and the record together. ChangeGuild goes the other way and applies an edit to the row as
 * it stands. Init makes the first such round after sign-in, and OnPlayerLeft clears what belonged
 * to that player. Since other calls can run during each wait, LoadGuild compares player and guild
 * again afterwards.
 */
#include "guild/GuildModule.h"
#include "account/service/NetDataModule.h"
#include "config/guild/GuildCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildJob.h"
#include "guild/GuildTaskDiskData.h"
#include "guild/LCGuildData.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "social/SocialModule.h"
#include "ui/AlertWindow.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GuildData, BaseDiskData, guildRewardIds, rewardWeek, unfetchedHelp, promisedHelp, fetchedHelp, promisedPay,
    foundingPrice, RequirmentItemTimes, DonateItemTimes, newMemberHelpCount, ReNameCount, guildItemInfo,
    viewedVerificationMembers, isWaitForPermission, hasDissolveTip, WaitGuildId, ApplicationList, NeedShowRankTip, LastRankType);

using WendleGameService::NoAnswer;

SUPPLY(GuildModule);

// ---- his record

void GuildData::AddToApplicationList(const string& guildId) {
    // A second knock at the same guild adds no second entry. The flag beside the list is true
    // exactly while these three methods leave something in it.
    ApplicationList.AddOnce(guildId);
    isWaitForPermission = true;
    SetDirty();
}
void GuildData::RemoveFromApplicationList(const string& guildId) {
    if (!ApplicationList.Remove(guildId)) return;
    // With two applications, taking back the first leaves the flag true, and taking back the
    // second clears it.
    isWaitForPermission = !ApplicationList.IsEmpty();
    SetDirty();
}
void GuildData::ClearApplicationList() {
    ApplicationList.Clear();
    isWaitForPermission = false;
    SetDirty();
}

Ref<BaseTaskDiskData> GuildModule::C_TaskDiskData() const { return GuildTaskDiskData(); }
Ref<ITaskEventCfg> GuildModule::C_TaskEventCfg() const { return GuildTaskItemEventCfg::Instance(); }

void GuildModule::AddViewedVerificationMember(const string& entry) { GuildData()->AddViewedVerificationMember(entry); }
bool GuildModule::HasViewedVerificationMember(const string& entry) const {
    return GuildData()->HasViewedVerificationMember(entry);
}
void GuildModule::ClearViewedVerificationMembers() {
    // Emptied before the event is posted, so a listener that reads the record finds nothing left.
    GuildData()->ClearViewedVerificationMembers();
    PostClearVerificationAndInterviewRedPoint();
}

// ---- his guild

Task<> GuildModule::Init() {
    // Comes first, because LoadGuild remembers this id and the membership checks compare with it.
    userSystemId = PlayerModule->GetWendleGameUserId();
    if (GuildData()->rewardWeek.empty())    // an older record
        GuildData()->rewardWeek = PeriodicRefreshModule->FirstDay(PeriodicID::RefreshDailyGuildTask);
    // Only a missing answer is swallowed here, as the save is enough to go on with; other errors
    // reach the caller.
    try {
        const auto own = co_await NetModule->FindUserData(userSystemId);
        if (!own) co_return;    // a new player, whose row comes a moment later
        const auto known = GetCacheInfoData();
        // The guild in the save goes before the id in his row. Where they differ, the row is put
        // right below, but only after the guild itself has named him as a member.
        const auto guild = co_await LoadGuild(known ? known->guildID : own->JoinGuildId(), false);
        if (!guild || !guild->IsMember(userSystemId)) co_return;
        if (own->JoinGuildId() != guild->guildID) co_await SetGuildId(guild->guildID);
        co_await CheckPresident(guild);
        co_await CheckReMatchGuildRankGroup();
    } catch (const NoAnswer& silence) { LogWarning("the guild stays as the save knows it: {0}", silence.what()); }
}
void GuildModule::OnPlayerLeft() {
    BaseTaskEventModule::OnPlayerLeft();
    if (NetModule->IsInited()) return;
    guildItemInfo = nullptr;
    // A LoadGuild that is still waiting compares its player with this id and then drops its
    // answer.
    userSystemId = {};
    OnShowTip = {};
    PlayerGuildRank = 0;
    claiming.Clear();
    closing = {};    // the next player doesn't wait for it
}

Ref<GuildItemInfo> GuildModule::GetCacheInfoData() const { return GuildData()->guildItemInfo; }
// The guild is checked first: without one the president's id is empty and would equal an empty
// userSystemId after OnPlayerLeft.
bool GuildModule::UserIsGuildPresident() const { return GetCacheInfoData() && GetGuildPresidentID() == userSystemId; }
bool GuildModule::UserIsAdmin() const {
    const auto guild = GetCacheInfoData();
    return guild && guild->guildAdmins.Contains(userSystemId);
}
// Either copy is enough, so this is also true in the state that IsCanJoinGuild looks for, with the
// member set and the record empty.
bool GuildModule::IsJoinGuild() const { return guildItemInfo || GetCacheInfoData(); }
bool GuildModule::IsCanJoinGuild() const { return guildItemInfo && !GetCacheInfoData(); }
string GuildModule::GetGuildPresidentID() const {
    const auto guild = GetCacheInfoData();
    return guild ? guild->guildPresidentID : string();
}
string GuildModule::OwnGuildId() const {
    const auto guild = GetCacheInfoData();
    if (!guild) throw Error("the player is in no guild");
    return guild->guildID;
}
// BeginRewardWeek and NoteRank run while the record still holds the old guild. Only then do the
// member and the record get the new one.
void GuildModule::Keep(const Ref<GuildItemInfo>& guild) {
    if (!GetCanAcceptGuildTasks().IsEmpty()) CheckGuildTaskInit();    // first: last week's league stands in the old copy
    BeginRewardWeek(guild);
    NoteRank(guild);
    guildItemInfo = guild;
    const auto record = GuildData();
    // Has to be asked before UpdateGuildInfo, which replaces the guild that it looks at.
    const bool isOut = record->guildItemInfo && !guild;
    record->UpdateGuildInfo(guild);
    if (isOut) SocialModule->CheckSelfShipHelp();    // nobody answers his calls any more
    // He pays for his own one as soon as he hears that it stands, also if that is after the next start
    const int price = std::min(std::exchange(record->foundingPrice, 0), ItemModule->GetItemCount(ItemId::Shell));
    // The debt is already cleared, paid or not, so a later call can't charge it again. With a
    // price of 500 and 300 shells in hand he gives 300, and the other 200 are not asked for later.
    if (price > 0 && guild && guild->guildPresidentID == userSystemId)
        ItemModule->RemoveItem(ItemId::Shell, price, CurrencyConsumptionType::UnlockFeature, guild->guildID);
}

Task<Ref<LCGuildData>> GuildModule::FindRow(string guildId) const {
    return New<VokLCQuery<LCGuildData>>(LCClassName::LCGuildData)->IdEqualTo(guildId)->First();
}
Task<Ref<LCUserData>> GuildModule::FindPlayer(string id) const {
    return id == userSystemId ? NetModule->GetPlayerLC() : NetModule->FindUserDataBySystemId(id, true);
}

Task<Ref<GuildItemInfo>> GuildModule::ChangeGuild(string guildId, Func<bool, Ref<GuildItemInfo>> change) {
    const auto row = co_await FindRow(guildId);
    if (!row) co_return nullptr;
    const bool hasArrived = co_await row->ChangeShared({nullptr, [row, change] {
        // Cast anew inside the function, so that a repeated run starts from the row's content and
        // not from its own earlier edit.
        const auto guild = row->CastData();
        // Leaves before LoadData, so a change with nothing to do doesn't touch the row's columns.
        if (!change(guild)) return false;
        row->LoadData(guild);
        return true;
    }});
    // An empty result already means that the guild is gone, so a refusal has to be told by
    // throwing.
    if (!hasArrived) throw NoAnswer("the guild {0} stays as it was", guildId);
    co_return row->CastData();
}

Task<Ref<GuildItemInfo>> GuildModule::GetLcGuildItemInfo(bool showTipAble) {
    if (const auto known = GetCacheInfoData()) co_return co_await LoadGuild(known->guildID, showTipAble);
    // The record knows of no guild, but somebody may have let him in meanwhile, and that shows in
    // his row.
    const auto own = co_await NetModule->GetReCachePlayerLC();
    co_return own ? co_await LoadGuild(own->JoinGuildId(), showTipAble) : nullptr;
}
Task<Ref<GuildItemInfo>> GuildModule::LoadGuild(string guildId, bool showTipAble) {
    if (guildId.empty()) co_return nullptr;
    // Player and guild are noted before the first wait and compared after the later ones.
    const string player = userSystemId;
    const auto current = [this] { return GetCacheInfoData() ? GetCacheInfoData()->guildID : string(); };
    const string before = current();
    const auto row = co_await FindRow(guildId);
    if (player != userSystemId) co_return nullptr;            // somebody else plays by now
    if (current() != before) co_return GetCacheInfoData();    // he has joined or left since: a late answer changes nothing
    if (!row) {
        // His row is cleared before the record: if this throws, the record still names the guild,
        // and the next load comes here again.
        co_await LeaveGuildId(guildId);
        if (current() != before) co_return GetCacheInfoData();
        Keep(nullptr);
        GuildData()->SetDissolveTip(true);
        co_return nullptr;
    }
    auto guild = row->CastData();
    // Without showTipAble the notice stays in the row, for a later call that may show it.
    if (const auto notice = guild->guildMembersIdentityInfo.GetInfo(player); notice && showTipAble) {
        const auto setter = co_await FindPlayer(notice->setByUserSystemId);
        const char* sentence = notice->identityInfoType == IdentityInfoType::President       ? "您已被{0}任命为会长"
                               : notice->identityInfoType == IdentityInfoType::Administrator ? "您已被{0}任命为管理员"
                                                                                             : "您已被{0}移除管理员职务";
        const string text = Format(Localized(sentence), setter ? setter->PlayerName() : string());
        // Takes the notice out of the row before the tip is set, so the next load doesn't tell him
        // again. If this throws, no tip is set.
        const auto changed = co_await ChangeGuild(
            guildId, {nullptr, [player](const auto& now) { return now->guildMembersIdentityInfo.RemoveInfo(player); }});
        if (changed) guild = changed;
        if (player != userSystemId) co_return nullptr;
        // Only laid ready here; CheckShowTip runs it and empties it in the same step.
        OnShowTip = {nullptr, [text] { AlertWindow::Tell(text); }};
    }
    if (current() != before) co_return GetCacheInfoData();
    // A guild without him in it replaces one that the record already has. If the record has none,
    // it is only returned: a row that names a guild doesn't make him a member.
    if (guild->IsMember(player) || GetCacheInfoData()) Keep(guild);
    co_return guild;
}
Task<string> GuildModule::GetGuildName(string guildId) {
    const auto row = co_await FindRow(guildId);
    co_return row ? row->GuildName() : string();
}
Task<Ref<GuildItemInfo>> GuildModule::GetGuildDataById(string guildId) {
    // Any standard exception ends as an empty result, while GetGuildName passes it on to its
    // caller.
    try {
        const auto row = co_await FindRow(guildId);
        if (row) co_return row->CastData();
    } catch (const std::exception& problem) { LogWarning("no answer about the guild {0}: {1}", guildId, problem.what()); }
    co_return nullptr;
}

Task<List<string>> GuildModule::GetguildMembers() {
    // Has a name so that it lives until the coroutine ends, the wait included.
    const GuildJob job(ShortLoadKey::GetguildMembers, "搜索公会成员中");
    const auto row = co_await FindRow(OwnGuildId());
    co_return row ? row->GuildMembers() : List<string>();
}
Task<List<string>> GuildModule::GetguildVerificationMembers() {
    const GuildJob job(ShortLoadKey::GetguildMembers, "获取申请信息中");
    const auto row = co_await FindRow(OwnGuildId());
    // Accepted ones are left out: with one waiting and one accepted, the list holds the first
    // alone.
    co_return row ? row->WaitForPermissionMembers().GetPendingMembers() : List<string>();
}

// ---- what he has to be told

void GuildModule::CheckShowTip() { std::exchange(OnShowTip, {})(); }
void GuildModule::ChickTipShow() {
    if (!GuildData()->HasDissolveTip()) return;
    // Cleared before the window opens, so a second call shows nothing.
    GuildData()->SetDissolveTip(false);
    AlertWindow::Show(
        {.content = "非常遗憾，您加入的公会已解散", .buttonType = AlertButtonType::confirm, .confirmAction = {this, [] {
        // Closing comes first, as it would otherwise take the search window away again.
        Visitor::Window->CloseAll(true);
        UIExtensionModule->ShowWindow("GuildSearchWindow");
    }}});
}
Task<> GuildModule::Tell(ChatInfoType what, string targetId, string extra, string problem) {
    // A message that can't be sent is logged and goes no further, so the caller carries on.
    try {
        co_await SocialModule->SendOperationNotify(what, userSystemId, targetId, extra, HeadChannelType::Guild);
    } catch (const std::exception& error) { LogError("{0}: {1}", problem, error.what()); }
}
