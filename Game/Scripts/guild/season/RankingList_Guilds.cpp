/*
 * Shows the guilds' ranking with the player's own guild set apart, its league and the rewards for
 * its score. Opening clears the list and shows the cached league at once; ShowGuilds then asks for
 * the ranking and puts the fresh figures in its place. If no answer comes, silence appears, and
 * ShowThis can be called again to retry.
 */
#include "guild/season/RankingList_Guilds.h"
#include "account/service/NetDataModule.h"
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "guild/season/GuildSeasonRewardWindow.h"
#include "guild/tasks/GuildRewardSelectUI.h"
#include "localization/LocalizationManager.h"
#include "online/RankingData.h"
#include "online/TellSilence.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"

DESCRIBE(GuildRankingSelectItemUI, BaseRankingSelectItemUI, riseTip, fallTip);
DESCRIBE(GuildRankingSelectUI, BaseGameSelectUIAT);
DESCRIBE(GuildsRankingListUI, BaseRankingListUI, guildRankingSelectUI, ownerGuild, guildRewardSelectUI, rankTypeLabel, RankIcon,
    silence, ShowThis, ClickOpenSeasonRewardWindow);

void GuildRankingSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();    // the base would look for a player
    const auto& ranking = *GetIData<GuildRankingSelectData>()->rankingData;
    SetData(ranking.playerName, GuildModule->GetGuildAvatar(ranking.playerAvatar));
    ShowStanding();
    // Ranks up to 3 are marked to rise and 8 to 10 to fall; rank 7 and rank 11 get neither mark.
    riseTip->SetActive(ranking.playerRank <= 3);
    fallTip->SetActive(ranking.playerRank >= 8 && ranking.playerRank <= 10);
}

void GuildsRankingListUI::OnEnable() {
    BaseRankingListUI::OnEnable();
    guildRankingSelectUI->Open(List<Ref<GuildRankingSelectData>>());    // another player may have looked last
    ownerGuild->entity->SetActive(false);
    if (const auto known = GuildModule->GetCacheInfoData()) ShowLeague(*GuildModule->GuildDataToRanking(known));
    ShowThis();
}
void GuildsRankingListUI::ShowThis() {
    silence->SetActive(false);
    // While a request is running no second one starts; the answer to the first serves both calls.
    if (showing.IsDone()) showing = TellSilence(ShowGuilds());
}
Task<> GuildsRankingListUI::ShowGuilds() {
    List<Ref<::RankingData>> guilds;
    try {
        // Lives only inside the try, so the waiting notice ends before the list is filled or
        // silence is shown.
        const ShortLoadJob waiting(ShortLoadKey::FishingRanking, Localized("正在加载排名数据……"));
        guilds = co_await GuildModule->GetGuildRankingList();
    } catch (const WendleGameService::NoAnswer&) {
        if (!IsDestroyed()) silence->SetActive(true);
        // Passed on after silence is shown, so that TellSilence still gets the failure.
        throw;
    }
    // The window may have gone during the wait; an empty ranking leaves the cached league
    // standing.
    if (IsDestroyed() || guilds.IsEmpty()) co_return;
    const auto places = guilds.Select([this](auto& guild) {
        auto place = New<GuildRankingSelectData>();
        place->rankingData = guild;
        place->rankBgColor = GetRankBgColor(guild->playerRank);
        return place;
    });
    guildRankingSelectUI->Open(places);
    const auto own = places.Find([](auto& place) { return place->rankingData->isCurrentPlayerData; });
    ownerGuild->entity->SetActive(true);
    ownerGuild->Init(own);
    ShowLeague(*own->rankingData);
    GuildModule->CheckShowRankTipWindow();
}
void GuildsRankingListUI::ShowLeague(const ::RankingData& own) {
    rankTypeLabel->ChangeText(own.GetRankName());
    RankIcon->sprite = GuildSeasonRankRewardsCfg::Instance()->GetData(NameOf(own.rankType))->GetSprite();
    guildRewardSelectUI->UpdataValue(own.playerScore);
}
void GuildsRankingListUI::ClickOpenSeasonRewardWindow() { GuildSeasonRewardWindow::Instance()->Show(); }
