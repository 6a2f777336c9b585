/*
 * Offers the two better passes side by side with the main reward of the season. Each pass view
 * finds its name and price through itemId, and a price of 0 is what marks a pass as owned. The
 * base view does the shared drawing and the purchase, while the advanced and top views extend
 * Refresh with their own gifts and texts. The views redraw after a purchase, but the main reward
 * is drawn in Open alone.
 */
#include "tasks/pass/BattlePassPurchaseWindow.h"
#include "config/progress/AvatarFrameCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "tasks/BattlePassModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(TopRewardDescSelectItemUI, SelectItemUI);
DESCRIBE(TopRewardDescSelectUI, BaseGameSelectUIAT);
DESCRIBE(BattlePassPurchaseView, BaseObject, itemId, nameLabel, extraLabel, priceLabel, buy, ownedShow, rewardList, ClickBuy);
DESCRIBE(BattlePassPurchaseAdvancedView, BattlePassPurchaseView);
DESCRIBE(BattlePassPurchaseTopView, BattlePassPurchaseView, avatarFrame, topDescs);
DESCRIBE(BattlePassPurchaseUIControl, BaseObject, mainRewardName, mainRewardDesc, mainRewardIcon);

void BattlePassPurchaseView::OnEnable() {
    BaseObject::OnEnable();
    // Refresh is virtual, so this one listener and the call below also redraw what the derived
    // views add.
    Listen(BattlePassModule->BattlePassEventCenter, BattlePassEventName::OnBuyPass, {this, [this] { Refresh(); }});
    Refresh();
}
void BattlePassPurchaseView::Refresh() {
    const int price = BattlePassModule->GetBuyPassPrice(itemId);
    nameLabel->ChangeText(BattlePassModule->GetBattlePassName(itemId));
    priceLabel->ChangeText(price);
    buy->SetActive(price > 0);
    ownedShow->SetActive(price == 0);
}
void BattlePassPurchaseView::ClickBuy() {
    const int price = BattlePassModule->GetBuyPassPrice(itemId);
    if (price == 0) return;
    AlertWindow::Show({.content = Format(Localized("是否花费{0}{1}解锁{2}？"), price,
                           ItemModule->GetItemName(ItemId::BattlePassCurrency), BattlePassModule->GetBattlePassName(itemId)),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr, [id = itemId, price] {
        // The price may have changed while the question stood open. If 30 was shown and 68 is
        // asked now, nothing is bought and the message appears; at 30 or less the purchase goes
        // on.
        if (ModuleControl::BattlePassModule->GetBuyPassPrice(id) > price) return TopMiddleMessage::Show("这一季已经结束了");
        ModuleControl::BattlePassModule->BuyPass(id);
    }}});
}
void BattlePassPurchaseAdvancedView::Refresh() {
    BattlePassPurchaseView::Refresh();
    extraLabel->ChangeText(Localized("一路都有更多礼"));
    rewardList->Show(BattlePassModule->GetAllRewardsInAdvanced());
}
void BattlePassPurchaseTopView::Refresh() {
    BattlePassPurchaseView::Refresh();
    const auto season = BattlePassModule->BattlePassVO();
    extraLabel->ChangeText(
        Format(Localized("包含{0}全部奖励"), BattlePassModule->GetBattlePassName(ItemId::BattlePass_Advanced)));
    rewardList->Show(BattlePassModule->GetRewardsVOBetween(0, BPRewardType::Top));
    const bool isOwned = BattlePassModule->IsTopPassEffective();
    avatarFrame->entity->SetActive(!season->TopAvatarFrame.empty());
    if (!season->TopAvatarFrame.empty())
        avatarFrame->sprite = AvatarFrameCfg::Instance()->GetData(season->TopAvatarFrame)->GetFrameImage();
    auto lines = season->GetTopDescs();
    // A player who got the frame without owning this pass is not promised it again. An owner still
    // sees the line, because the frame is then part of what the pass brought.
    if (!season->TopAvatarFrame.empty() && (isOwned || !PlayerModule->HasAvatarFrame(season->TopAvatarFrame)))
        lines.Insert(0, Format(Localized("{0}，只有这里有"), ItemModule->GetItemName(season->TopAvatarFrame)));
    // Lines are put in at the front, so the last one added stands first: levels, then experience,
    // then the frame, then the season's own texts. Changing the order of these checks changes the
    // order on screen.
    if (!PlayerModule->IsMaxLevel()) lines.Insert(0, Localized("四周里经验多一成"));
    if (const int levels = BattlePassModule->GetTopLevels(); levels > 0) lines.Insert(0, Format(Localized("直升{0}级"), levels));
    topDescs->OpenEach(lines, [](auto& desc, auto& line) { line->desc = desc; });
}
void BattlePassPurchaseUIControl::Open() {
    mainRewardName->ChangeText(BattlePassModule->GetMainRewardName());
    mainRewardIcon->sprite = BattlePassModule->GetMainRewardIcon();
    mainRewardDesc->ChangeText(
        BattlePassModule->CheckHasMainReward()
            ? Localized("已获得")
            : Format(Localized("解锁<color=#9C5710>{0}</color>并提升等级至<color=#9C5710>{1}</color>级可获得"),
                  BattlePassModule->GetBattlePassName(ItemId::BattlePass_Advanced),
                  BattlePassRewardCfg::Instance()->mainRewardLevel));
}
