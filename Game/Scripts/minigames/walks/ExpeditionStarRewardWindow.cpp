/*
 * Lists the gifts for stars gathered on all walks and hands out those that are due. Open reads the
 * star count and the claimed gifts from MiniGameModule and fills one row for each entry of the
 * table; a row then shows itself as claimed, ready or out of reach. Claiming pays everything due
 * at once and calls Open again, so the rows follow what has been saved.
 */
#include "minigames/walks/ExpeditionStarRewardWindow.h"
#include "config/minigames/ExpeditionCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "progress/TreasureRewardWindow.h"
#include "ui/Controls.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(ExpeditionStarRewardItemUI, SelectItemUI, textLabel, rewardItemsSelectUI, claimedTip, rewardBtn, notEnoughTip);
DESCRIBE(ExpeditionStarRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(ExpeditionStarRewardUIControl, BaseObject, starCount, rewardSelectUI, content, oneKeyClaimBtn, ClickOneKeyClaim);

bool ExpeditionStarRewardItemData::CanClaim() const { return !IsClaimed && currentStarCount >= rewardVO->StarCount; }

void ExpeditionStarRewardItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto gift = GetIData<ExpeditionStarRewardItemData>();
    textLabel->ChangeText(Format(Localized("累计获得<color=#ff7700>{0}</color>颗星星"), gift->rewardVO->StarCount));
    rewardItemsSelectUI->Show(gift->rewardVO->StarRewards);
    claimedTip->SetActive(gift->IsClaimed);
    rewardBtn->SetActive(gift->CanClaim());
    notEnoughTip->SetActive(gift->currentStarCount < gift->rewardVO->StarCount);
}

void ExpeditionStarRewardUIControl::Open() {
    const int stars = MiniGameModule->GetCurrentStarCount();
    // Three stars can be won on each walk: 24 walks would make it "n/72".
    starCount->ChangeText(Format("{0}/{1}", stars, 3 * ExpeditionLevelCfg::Instance()->ConfigList().Count()));
    rewardSelectUI->OpenEach(ExpeditionStarCountRewardCfg::Instance()->ConfigList(), [&](auto& row, auto& gift) {
        gift->rewardVO = row;
        gift->currentStarCount = stars;
        gift->IsClaimed = MiniGameModule->IsClaimedStarReward(row->StarCountId);
    });
    const bool hasNew = MiniGameModule->GetNewUnclaimedStarRewardCount() > 0;
    // Back to the top first, because the offset below is added to the position found there.
    rewardSelectUI->GetComponent<ScrollView>()->VerticalPosition(1);
    const float height = rewardSelectUI->GetItem(0)->RectTransform()->Size().y + content->GetComponent<Layout>()->Spacing().y;
    // Scrolls past the claimed rows to the first new gift: rows of 100 with a spacing of 10 and 3
    // claimed move the list by 330. This counts on the claimed rows standing first.
    if (hasNew)
        content->AnchoredPosition(
            content->AnchoredPosition() + Vector2(0, height * float(MiniGameModule->GetClaimedStarRewardCount())));
    oneKeyClaimBtn->SetActive(hasNew);
}
void ExpeditionStarRewardUIControl::ClickOneKeyClaim() {
    List<Ref<ItemCount>> rewards;
    for (auto& row : ExpeditionStarCountRewardCfg::Instance()->ConfigList()) {
        if (row->StarCount > MiniGameModule->GetCurrentStarCount() || MiniGameModule->IsClaimedStarReward(row->StarCountId))
            continue;
        // Marked while collecting, so another click finds nothing due and returns before anything
        // is paid.
        MiniGameModule->AddClaimedStarReward(row->StarCountId);
        rewards.AddRange(row->StarRewards);
    }
    if (rewards.IsEmpty()) return;
    ItemModule->AddItem(rewards, CurrencySourceType::AdventureReward);
    TreasureRewardWindow::ShowRewards(rewards);
    Open();
}
