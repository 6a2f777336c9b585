/*
 * Ranks the guild within its group and the members within the guild, and decides when the player
 * is told of a change of league. Both rankings turn rows into RankingData entries, which
 * NumberPlaces sorts and numbers; the guild ranking first sees to it that the guild has a group.
 * For the league, NoteRank compares an arriving guild with the kept copy and leaves a tip in
 * GuildData, which CheckShowRankTipWindow shows and then clears.
 */
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "guild/GuildTaskDiskData.h"
#include "guild/LCGuildData.h"
#include "guild/season/GuildRankTipWindow.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RankingData.h"
#include "online/VokLCQuery.h"
#include "progress/PeriodicRefreshModule.h"

// The services turn the week: places, leagues, groups and letters come from there.

static void NumberPlaces(List<Ref<RankingData>>& entries) {
    // Stable, so entries with equal scores stay in the order they were added. Places are not
    // shared: scores 50, 80, 50 give the 80 place 1, the first 50 place 2 and the second 50 place
    // 3.
    std::stable_sort(
        entries.begin(), entries.end(), [](auto& one, auto& other) { return one->playerScore > other->playerScore; });
    for (int i = 0; i < entries.Count(); ++i) entries[i]->playerRank = i + 1;
}

Ref<RankingData> GuildModule::GuildDataToRanking(const Ref<GuildItemInfo>& guild) const {
    const auto own = GetCacheInfoData();
    auto entry = New<RankingData>();
    entry->playerName = guild->guildName;
    entry->playerAvatar = guild->guildAvatarItemID;
    entry->playerScore = guild->guildIntegral;
    // Without a kept guild no entry is marked as his.
    entry->isCurrentPlayerData = own && own->guildID == guild->guildID;
    // Holds the guild's id here, but a player's id in entries made by MemberEntry.
    entry->systemUserName = guild->guildID;
    entry->rankType = guild->League();
    return entry;
}

Task<List<Ref<RankingData>>> GuildModule::GetGuildRankingList() {
    List<Ref<RankingData>> entries;
    // Comes before the guild is fetched, because the group list read below may be filled in by it.
    co_await CheckReMatchGuildRankGroup();
    const auto own = co_await GetLcGuildItemInfo(false);
    if (!own) co_return entries;
    entries.Add(GuildDataToRanking(own));    // before all others with as many points
    if (!own->guildRankGroupIdList.IsEmpty())
        for (auto& row : co_await New<VokLCQuery<LCGuildData>>(LCClassName::LCGuildData)
                 ->WhereContainedIn(VokLCObjectKey::objectId, own->guildRankGroupIdList)
                 ->Find())
            entries.Add(GuildDataToRanking(row->CastData()));
    NumberPlaces(entries);
    // PlayerGuildRank keeps its former value if no entry is marked as his own.
    if (const auto place = entries.Find([](auto& entry) { return entry->isCurrentPlayerData; }))
        PlayerGuildRank = place->playerRank;
    co_return entries;
}
Task<> GuildModule::CheckReMatchGuildRankGroup() {
    const auto known = GetCacheInfoData();
    // The kept copy is asked first, which spares a request once a group is there.
    if (!known || !known->guildRankGroupIdList.IsEmpty()) co_return;
    // A copy, as another player may have signed in by the time the change runs or returns.
    const string player = userSystemId;
    const auto guild = co_await ChangeGuild(known->guildID, {nullptr, [player](const auto& now) {
        // Tested again on the guild as it stands: another member may have been faster, and his
        // group must not be overwritten.
        if (!now->guildRankGroupIdList.IsEmpty() || !now->IsMember(player)) return false;
        now->guildRankGroupIdList = {now->guildID};    // the services draw the others in its place
        return true;
    }});
    // The answer is kept only for the player who asked. For another one it would replace his guild
    // with a foreign one.
    if (player == userSystemId && guild) Keep(guild);
}

// ---- its members

Task<List<Ref<RankingData>>> GuildModule::GetGuildMemberRankList() {
    List<Ref<RankingData>> entries;
    const auto guild = co_await GetLcGuildItemInfo(false);
    // Only members with an entry in MembersIntegral are ranked, so without entries there is nobody
    // to look up.
    if (!guild || guild->guildMembersIntegral.MembersIntegral.IsEmpty()) co_return entries;
    for (auto& user : co_await NetModule->FindUsers(guild->guildMembersIntegral.MembersIntegral.Keys()))
        entries.Add(MemberEntry(*guild, user));
    // Marked here and not in MemberEntry, so the single entry from GetUserRankingInMembers comes
    // without the mark and without a place.
    for (auto& entry : entries) entry->isCurrentPlayerData = entry->systemUserName == userSystemId;
    NumberPlaces(entries);
    co_return entries;
}
Task<Ref<RankingData>> GuildModule::GetUserRankingInMembers() {
    const auto guild = co_await GetLcGuildItemInfo(false);
    // Stays null without a guild, so the next line dereferences guild only when there is one.
    const auto own = guild ? co_await NetModule->FindUserDataBySystemId(userSystemId) : nullptr;
    co_return own ? MemberEntry(*guild, own) : nullptr;
}
Ref<RankingData> GuildModule::MemberEntry(const GuildItemInfo& guild, const Ref<LCUserData>& user) {
    auto entry = New<RankingData>();
    entry->userData = user;
    entry->playerName = user->PlayerName();
    entry->playerAvatar = user->PlayerAvatarId();
    entry->systemUserName = user->WendleGameSystemId();
    entry->playerScore = guild.guildMembersIntegral.GetMemberIntegral(entry->systemUserName);
    return entry;
}

// ---- what he is told of its league

void GuildModule::SetNeedShowRankTip(bool isDue, RankType rank) { GuildData()->SetNeedShowRankTip(isDue, rank); }
RankType GuildModule::GetLastGuildRankType() const { return GuildData()->LastRankType; }
void GuildModule::CheckShowRankTipWindow() {
    if (!GuildData()->NeedShowRankTip) return;
    GuildRankTipWindow::Instance()->Show();    // reads the league that it had
    // Has to follow Show: it hands over Bronze as the league, and the window still reads the old
    // one.
    SetNeedShowRankTip(false, RankType::Bronze);
}
/// Signing in brings a guild that has turned its week already: what it was stands in the old copy.
void GuildModule::NoteRank(const Ref<GuildItemInfo>& guild) {
    // Works only while the kept copy is still the old one, so it must run before the arriving
    // guild is kept. Otherwise both leagues would be equal and no tip would fall due.
    const auto known = GetCacheInfoData();
    const bool isSame = known && guild && known->guildID == guild->guildID, isDue = GuildData()->NeedShowRankTip;
    // The tip carries the league before the change. One that is still due isn't replaced, so after
    // two changes unseen he is told from the first league on.
    if (isSame && known->League() != guild->League() && !isDue) SetNeedShowRankTip(true, known->League());
    // Another guild or none: a tip that is still due speaks of the former guild's league.
    if (!isSame && isDue) SetNeedShowRankTip(false, RankType::Bronze);
    if (!isSame && PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyGuildTask, ""))
        GuildTaskDiskData()->ResetTask({});    // he did those elsewhere
}
