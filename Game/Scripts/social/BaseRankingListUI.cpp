/*
 * Fills one row of a ranking from its entry and looks up background colours by rank. The row
 * doesn't ask for its colour itself: it must already be in the entry's rankBgColor when OnLoadData
 * runs.
 */
#include "social/BaseRankingListUI.h"
#include "online/LCUserData.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIColorSettings.h"

DESCRIBE(BaseRankingSelectItemUI, PlaySelectItemUI, scoreLabel, rankLevelLabel, rankBg, otherBg, rankBgParent, avatarHeadUI);
DESCRIBE(BaseRankingListUI, BaseObject, rankLevelBgColors);

void BaseRankingSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto entry = GetIData<BaseRankingData>();
    const auto& ranking = *entry->rankingData;
    const bool isOwn = entry->isSelf || ranking.isCurrentPlayerData;
    // The player's own row takes the present name from PlayerModule, not the one stored with the
    // score.
    SetData(isOwn ? PlayerModule->GetPlayerName() : ranking.playerName);
    avatarHeadUI->SetHeadImage(ranking.userData, isOwn);
    scoreLabel->ChangeText(ranking.playerScore);

    const int place = ranking.playerRank;
    // With a maximum of 100, ranks 0 and 101 both count as not listed.
    const bool isListed = place >= 1 && place <= ::RankingModule::GetRankingMaxCount(), isTopThree = place >= 1 && place <= 3;
    rankBgParent->SetActive(isListed);
    otherBg->SetActive(!isTopThree);
    rankBg->entity->SetActive(isTopThree);
    if (isTopThree) rankBg->color = entry->rankBgColor;
    rankLevelLabel->ChangeText(isListed ? Text(place) : Localized("未上榜"));
    rankLevelLabel->ChangeColor(isListed && isTopThree ? Color() : UIColorSettings::Instance()->GetColor(UIColorType::GeneralBrownText));
}

Color BaseRankingListUI::GetRankBgColor(int rankLevel) const {
    if (rankLevel < 1 || rankLevelBgColors.IsEmpty()) return {};
    // With four colours, rank 1 takes index 0 and rank 9 takes min(9, 4) - 1 = 3.
    return rankLevelBgColors[std::min(rankLevel, rankLevelBgColors.Count()) - 1];
}
