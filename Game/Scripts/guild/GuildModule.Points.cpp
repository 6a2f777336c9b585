#include "config/guild/GuildCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TreasureRewardWindow.h"

Task<bool> GuildModule::AddIntegral(int points, int most) {
    const char* whyNot = !PeriodicRefreshModule->IsInSeason(PeriodicID::RefreshGuildSeason)
                             ? "本赛季已结束，结算期间不会统计各公会及个人贡献积分"
                         : PeriodicRefreshModule->IsBeforRefreshInHour(PeriodicID::RefreshDailyGuildTask, 1)
                             ? "当前处于周期结算阶段，结算期间不会统计各公会及个人贡献积分"
                             : nullptr;
    if (whyNot) {
        TopMiddleMessage::Show(whyNot);
        co_return false;
    }
    const GuildJob job(ShortLoadKey::GetOngoingGuildTasks, "增加公会积分中");
    const string player = userSystemId;
    const auto guild = co_await ChangeGuild(OwnGuildId(), {nullptr, [player, points, most](const auto& now) {
        auto& all = now->guildMembersIntegral;
        const int known = all.GetMemberIntegral(player), added = std::min(points, most - known);
        if (added <= 0 || !now->IsMember(player)) return false;
        all.MembersIntegral[player] = known + added;
        now->guildIntegral += added;    // as the services will count it
        return true;
    }});
    if (player == userSystemId) Keep(guild);
    co_return true;
}

bool GuildModule::IsCollectGuildReward(const string& rewardId) const { return GuildData()->IsCollectGuildReward(rewardId); }
void GuildModule::CollectGuildReward(const string& rewardId) { GuildData()->CollectGuildReward(rewardId); }
void GuildModule::ResetGuilfCount() { GuildData()->ResetGuilfCount(); }

/// Gifts that he hasn't taken in a week that has ended are his. Others may have brought points after he last looked, so this waits
/// until somebody tells how the guild stands now.
void GuildModule::BeginRewardWeek(const Ref<GuildItemInfo>& guild) {
    PeriodicRefreshModule->CheckPeriod(PeriodicID::RefreshDailyGuildTask);
    const auto record = GuildData();
    const string week = PeriodicRefreshModule->FirstDay(PeriodicID::RefreshDailyGuildTask);
    if (record->rewardWeek == week) return;
    const string last = std::exchange(record->rewardWeek, week);
    const bool isOver = last < week;    // else a clock was ahead: what the points of this week bring he has had
    if (const auto known = GetCacheInfoData()) {
        const auto& told = guild && guild->guildID == known->guildID && guild->IsMember(userSystemId) ? guild : known;
        const int points = isOver ? told->pastWeeks.Get(last, known->guildIntegral) : told->guildIntegral;
        List<Ref<ItemCount>> left;
        for (auto& gift : GuildPointsRewardsCfg::Instance()->ConfigList()) {
            if (points < gift->DemandPoints || IsCollectGuildReward(gift->RewardsID)) continue;
            CollectGuildReward(gift->RewardsID);
            if (isOver) left.AddRange(gift->GetItem);
        }
        ItemModule->AddItem(left, CurrencySourceType::GuildReward);
        TreasureRewardWindow::ShowLeft(left);
        if (isOver && !told->pastWeeks.Contains(last)) told->guildIntegral = 0;    // a late answer: those are last week's
    }
    if (isOver) ResetGuilfCount();
}
