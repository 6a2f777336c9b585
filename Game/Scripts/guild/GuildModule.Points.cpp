#include "guild/GuildData.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "progress/PeriodicRefreshModule.h"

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
