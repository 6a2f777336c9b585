/*
 * Lets the player pick a number of levels on a slider, see the cost and the gifts, and buy them
 * after a question. Open sets the range and passes the value 1 on to OnSliderValueChanged, which
 * works out addLevel and redraws the labels, the price and the preview from it. OnClickBuy later
 * reads the same addLevel. Added experience or a bought pass runs Open again, so the choice falls
 * back to one level.
 */
#include "tasks/pass/BattlePassPurchaseLevelWindow.h"
#include "localization/LocalizationManager.h"
#include "tasks/BattlePassModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(BattlePassPurchaseLevelUIControl, BaseAddRemoveSlideCount, slider, currentLevelLabel, toLevelLabel, buyCountLabel,
    needDiamondLabel, rewardPreview, buyBtn, OnSliderValueChanged, OnClickBuy);

void BattlePassPurchaseLevelUIControl::OnEnable() {
    BaseAddRemoveSlideCount::OnEnable();
    for (auto& name : {BattlePassEventName::OnAddExp, BattlePassEventName::OnBuyPass})
        Listen(BattlePassModule->BattlePassEventCenter, name, {this, &BattlePassPurchaseLevelUIControl::Open});
}
void BattlePassPurchaseLevelUIControl::Open() {
    slider->minimum = 1;
    // With a top level of 50, level 47 leaves a range of 1 to 3. At the top the difference is 0,
    // and the floor of 1 keeps the maximum from falling below the minimum.
    slider->maximum = float(std::max(BattlePassModule->MaxLevel() - BattlePassModule->GetLevel(), 1));
    slider->SetWithoutNotice(1);
    OnSliderValueChanged(1);
}
void BattlePassPurchaseLevelUIControl::OnSliderValueChanged(float value) {
    const int level = BattlePassModule->GetLevel();
    const bool isMax = BattlePassModule->CheckLevelIsMax();
    addLevel = isMax ? 0 : std::max(ToInt(value), 1);
    buyBtn->SetActive(!isMax);
    currentLevelLabel->ChangeText(level);
    toLevelLabel->ChangeText(level + addLevel);
    buyCountLabel->ChangeText(isMax ? Localized("已满级") : Format(Localized("购买{0}级，需要"), addLevel));
    needDiamondLabel->ChangeText(BattlePassModule->GetLevelPrice(addLevel));
    rewardPreview->Show(BattlePassModule->GetRewardsVOBetween(
        level + addLevel, BattlePassModule->IsPassEffective() ? BPRewardType::All : BPRewardType::Free));
}
void BattlePassPurchaseLevelUIControl::OnClickBuy() {
    // The count is copied when the question opens, so a reset of the slider meanwhile does not
    // change what is bought.
    AlertWindow::Show({.content = Format(Localized("是否花费{0}贝壳升至{1}级？"), BattlePassModule->GetLevelPrice(addLevel),
                           BattlePassModule->GetLevel() + addLevel),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr, [count = addLevel] {
        ModuleControl::BattlePassModule->BuyLevels(count, {nullptr, [] {
            if (auto window = BattlePassPurchaseLevelWindow::Instance(); window->IsOpen()) window->Close();
        }});
    }}});
}
