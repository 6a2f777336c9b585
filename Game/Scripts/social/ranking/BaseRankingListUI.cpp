/*
 * Fills a ranking list and the player's own row below it. PlayerRankingUI::Show first draws what
 * Known returns, then waits for Ask and draws again, and turns to AskOwn only when that answer
 * doesn't contain the player. PlaceOf wraps each ranking in an entry with its colour, which the
 * row reads in OnLoadData. Derived lists supply the widgets and these three sources.
 */
#include "social/ranking/BaseRankingListUI.h"
#include "account/service/NetDataModule.h"
#include "online/LCUserData.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"

DESCRIBE(BaseRankingSelectItemUI, PlaySelectItemUI, scoreLabel, rankLevelLabel, rankBg, otherBg, rankBgParent, (avatarHeadUI));
DESCRIBE(BaseRankingListUI, BaseObject, rankLevelBgColors);
DESCRIBE(PlayerRankingUI, BaseRankingListUI, nullTip, silence, ShowThis);

void BaseRankingSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto entry = GetIData<BaseRankingData>();
    const auto& ranking = *entry->rankingData;
    // Either mark will do: ShowOwn sets isSelf on the entry for the own row, whatever its ranking
    // says about isCurrentPlayerData.
    const bool isOwn = entry->isSelf || ranking.isCurrentPlayerData;
    SetData(isOwn ? PlayerModule->GetPlayerName() : ranking.playerName);
    avatarHeadUI->SetHeadImage(ranking.userData, isOwn);
    ShowStanding();
}
void BaseRankingSelectItemUI::ShowStanding() {
    const auto entry = GetIData<BaseRankingData>();
    scoreLabel->ChangeText(entry->rankingData->playerScore);
    const int place = entry->rankingData->playerRank;
    // Places count from 1, so 0 or a place beyond the maximum is unlisted. Place 2 gets the
    // coloured rankBg, a listed place 4 gets otherBg, and place 0 hides rankBgParent and shows a
    // text instead of a number.
    const bool isListed = place >= 1 && place <= ::RankingModule::GetRankingMaxCount(), isTopThree = place >= 1 && place <= 3;
    rankBgParent->SetActive(isListed);
    otherBg->SetActive(!isTopThree);
    rankBg->entity->SetActive(isTopThree);
    if (isTopThree) rankBg->color = entry->rankBgColor;
    rankLevelLabel->ChangeText(isListed ? Text(place) : Localized("未上榜"));
    rankLevelLabel->ChangeColor(
        isListed && isTopThree ? Color() : UIColorSettings::Instance()->GetColor(UIColorType::GeneralBrownText));
}

Color BaseRankingListUI::GetRankBgColor(int rankLevel) const {
    if (rankLevel < 1 || rankLevelBgColors.IsEmpty()) return {};
    // With four colours, place 2 takes index 1 and place 9 takes min(9, 4) - 1 = 3.
    return rankLevelBgColors[std::min(rankLevel, rankLevelBgColors.Count()) - 1];
}

// ---- of players

void PlayerRankingUI::OnEnable() {
    BaseRankingListUI::OnEnable();
    // Must come before ShowThis, since Show may turn the row on again from the known list.
    OwnPlace()->entity->SetActive(false);
    ShowThis();
}
void PlayerRankingUI::ShowThis() {
    // A call while a round is still running is dropped, so two rounds can't draw over each other.
    if (showing.IsDone()) showing = Show();
}

Ref<BaseRankingData> PlayerRankingUI::PlaceOf(const Ref<::RankingData>& ranking) const {
    const auto place = As<BaseRankingData>(Places()->NewData());
    place->rankingData = ranking;
    place->rankBgColor = GetRankBgColor(ranking->playerRank);
    return place;
}
void PlayerRankingUI::ShowOwn(const Ref<::RankingData>& ranking) {
    const auto own = PlaceOf(ranking);
    own->isSelf = true;
    OwnPlace()->entity->SetActive(true);
    OwnPlace()->Init(own);
}
void PlayerRankingUI::ShowPlaces(const List<Ref<::RankingData>>& best) {
    Places()->Open(best.Select([this](auto& ranking) -> Ref<ISelectItemData> { return PlaceOf(ranking); }));
    if (const auto own = best.Find([](auto& ranking) { return ranking->isCurrentPlayerData; })) ShowOwn(own);
}
Task<> PlayerRankingUI::Show() {
    const auto known = Known();
    ShowPlaces(known);
    nullTip->SetActive(false);
    silence->SetActive(false);
    try {
        // Only an empty known list brings up the loading window. It belongs to the try block, so
        // it is gone before the catch runs.
        const auto waiting = known.IsEmpty()
                                 ? std::make_unique<ShortLoadJob>(ShortLoadKey::FishingRanking, Localized("正在加载排名数据……"))
                                 : nullptr;
        const auto best = co_await Ask();
        // The window may have been destroyed during the wait, so this check comes before any
        // widget is touched.
        if (IsDestroyed()) co_return;
        ShowPlaces(best);
        nullTip->SetActive(best.IsEmpty());
        // ShowPlaces has then filled the own row already.
        if (best.Any([](auto& ranking) { return ranking->isCurrentPlayerData; })) co_return;
        const auto unlisted = co_await AskOwn();
        if (unlisted && !IsDestroyed()) ShowOwn(unlisted);
    } catch (const WendleGameService::NoAnswer& nobody) {
        LogWarning("获取排名数据失败：{0}", nobody.what());
        if (IsDestroyed() || !IsActiveAndEnabled()) co_return;
        // Places drawn from the known list stay on screen; silence appears only when there are
        // none.
        silence->SetActive(Places()->Count() == 0);
        TopMiddleMessage::Show("暂时联系不上，请稍后再试。");
    }
}
