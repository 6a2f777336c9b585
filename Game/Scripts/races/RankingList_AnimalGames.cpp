#include "races/RankingList_AnimalGames.h"
#include "account/service/NetDataModule.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(AnimalGamesSelectItemUI, BaseRankingSelectItemUI, rankLabel, rankIcon);
DESCRIBE(AnimalGamesSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnimalGamesRankingListUI, BaseRankingListUI, animalGamesSelectUI, animalGamesSelectItemUI, nullTip, silence, ShowThis);

void AnimalGamesSelectItemUI::OnLoadData() {
    BaseRankingSelectItemUI::OnLoadData();
    const auto ranking = GetIData<BaseRankingData>()->rankingData;
    rankLabel->ChangeText(ranking->GetRankName());
    rankIcon->sprite = ranking->GetRankIcon();
}

void AnimalGamesRankingListUI::OnEnable() {
    BaseRankingListUI::OnEnable();
    Listen(RankingModule->RankingEventCenter, RankingEventName::RankInitingEnd, {this, &AnimalGamesRankingListUI::ShowPlaces});
    animalGamesSelectItemUI->entity->SetActive(false);
    ShowThis();
}
void AnimalGamesRankingListUI::ShowThis() { if (showing.IsDone()) showing = ShowRanking(); }

Ref<AnimalGamesSelectData> AnimalGamesRankingListUI::PlaceOf(const Ref<RankingData>& ranking) const {
    auto place = New<AnimalGamesSelectData>();
    place->rankingData = ranking;
    place->rankBgColor = GetRankBgColor(ranking->playerRank);
    return place;
}
void AnimalGamesRankingListUI::ShowOwn(const Ref<RankingData>& ranking) {
    const auto own = PlaceOf(ranking);
    own->isSelf = true;
    animalGamesSelectItemUI->entity->SetActive(true);
    animalGamesSelectItemUI->Init(own);
}
/// Those whom the services named last. Silence is not an empty list.
void AnimalGamesRankingListUI::ShowPlaces() {
    const bool isKnown = RankingModule->InitingEnd();
    const auto best = RankingModule->GetRankCache();
    animalGamesSelectUI->Open(best.Select([this](auto& ranking) { return PlaceOf(ranking); }));
    nullTip->SetActive(isKnown && best.IsEmpty());
    silence->SetActive(!isKnown && !RankingModule->InitingRankData);
    if (const auto own = Own()) ShowOwn(own);
}
Ref<RankingData> AnimalGamesRankingListUI::Own() const { return RankingModule->GetRankCache().Find([](auto& ranking) { return ranking->isCurrentPlayerData; }); }

Task<> AnimalGamesRankingListUI::ShowRanking() {
    try {
        if (!RankingModule->InitingEnd()) {
            const ShortLoadJob waiting(ShortLoadKey::FishingRanking, Localized("正在加载排名数据……"));
            const auto answer = RankingModule->InitRankDatas();
            ShowPlaces();                                    // none yet: what hung here was another player's
            co_await answer;
        } else {
            ShowPlaces();                                    // at once; others have raced since
            co_await RankingModule->GetAnimalSportRankingList();
        }
        if (IsDestroyed()) co_return;
        ShowPlaces();
        if (!RankingModule->InitingEnd() || Own()) co_return;
        const auto unlisted = co_await RankingModule->GetUserRankingSport();
        if (!IsDestroyed()) ShowOwn(unlisted);
    } catch (const WendleGameService::NoAnswer& nobody) {
        LogWarning("获取排名数据失败：{0}", nobody.what());
        if (!IsDestroyed() && IsActiveAndEnabled()) TopMiddleMessage::Show("暂时联系不上，请稍后再试。");
    }
}
