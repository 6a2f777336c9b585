/*
 * Connects the harvest ranking and its reward bar to SLGModule. Opening the window starts a round
 * of PlayerRankingUI, and each refresh event asks for another. Within a round, Ask brings the
 * player's points up to date before it reads the list, and AskOwn makes up the row of a player who
 * isn't in it.
 */
#include "social/ranking/ProductionLeaderboardWindow.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/tutorial/TutorialPages.h"

DESCRIBE(ProductionRewardSelectItemUI, BaseRewardSelectItemUI);
DESCRIBE(ProductionRewardSelectUI, BaseRewardSelectUI);
DESCRIBE(ProductionLeaderboardSelectItemUI, BaseRankingSelectItemUI);
DESCRIBE(ProductionLeaderboardSelectUI, BaseGameSelectUIAT);
DESCRIBE(ProductionLeaderboardUIControl, PlayerRankingUI, selectUI, productionLeaderboardSelectItemUI, rewardSelectUI);
DESCRIBE(ProductionTip, BaseObject, (tip), ShowTip);

void ProductionLeaderboardUIControl::OnEnable() {
    PlayerRankingUI::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &ProductionLeaderboardUIControl::ShowThis});
    ObjectStateModule->SetOnFirstUnlock(
        TutorialPageId::ProductionLeaderboard, true, {this, [this] { entity->FindComponent<ProductionTip>()->ShowTip(); }});
}
List<Ref<RankingData>> ProductionLeaderboardUIControl::Known() const { return SLGModule->GetRankCache(); }

Task<List<Ref<RankingData>>> ProductionLeaderboardUIControl::Ask() {
    // Shows the cached points at once, before the first wait.
    rewardSelectUI->UpdataValue(SLGModule->ProductionPointsCache());
    // The order matters: the reset check comes before the upload, so that points are sent as they
    // stand after it, and the upload is awaited before the list is read.
    co_await SLGModule->CheckResetProductionPoints();
    if (SLGModule->ProductionPointsCache() > 0) SLGModule->SetProductionPointsDirty(true);
    co_await SLGModule->UploadProductionPoints();    // else he stands where he stood when the game was saved last
    const auto best = co_await SLGModule->GetProductionRanking();
    // The reset check may have changed the points since the first call, and the window may be gone
    // after the waits.
    if (!IsDestroyed()) rewardSelectUI->UpdataValue(SLGModule->ProductionPointsCache());
    co_return best;
}
Task<Ref<RankingData>> ProductionLeaderboardUIControl::AskOwn() {
    const auto own = co_await RankingModule->GetDefaultRankingData();
    // The score comes from the local cache, the same number that the reward bar shows.
    own->playerScore = SLGModule->ProductionPointsCache();
    co_return own;
}

void ProductionTip::ShowTip() {
    auto pages = New<TutorialPageParam>();
    pages->tutorialId = TutorialPageId::ProductionLeaderboard;
    TutorialPageWindow::Instance()->Show(pages);
}
