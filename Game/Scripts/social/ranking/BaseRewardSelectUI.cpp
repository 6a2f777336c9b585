/*
 * Shows the steps of a points reward track and hands out their gifts. UpdataValue builds fresh
 * steps, gives them the points and opens the list; each item then works out its look in
 * OnLoadData. A tap reads the state from SLGModule again before it gives anything, because the
 * points kept in the step may be out of date.
 */
#include "social/ranking/BaseRewardSelectUI.h"
#include "items/ItemModule.h"
#include "production/SLGModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/GeneralProgressBarUI.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(BaseRewardSelectItemUI, PlaySelectItemUI, bgColor, canGetRewardColor, notGetRewardColor, needSubmitOrderCountLabel,
    getCollectEnd, (outline), (canGetTip), (gifts), canGetRewardTween);
DESCRIBE(BaseRewardSelectUI, BaseGameSelectUIAT, unSetPos, (upPosition), (downPosition), processImage, pointsLabel);

// Looked up by RewardsID at each call. Data for another table has to override this and IsNext
// together, and its item the two methods that ask SLGModule.
Ref<BasePointsRewardsVO> BaseRewardSelectData::VO() const { return ProductionPointsRewardsCfg::Instance()->GetData(RewardsID); }
bool BaseRewardSelectData::IsNext() const { return RewardsID == ProductionPointsRewardsCfg::Instance()->GetNextId(); }

// ---- a step

void BaseRewardSelectItemUI::OnCollectRewardInData() { SLGModule->CollectReward(IData->RewardsID); }
void BaseRewardSelectItemUI::UpdateCollectRewardState() {
    isCollectReward = SLGModule->IsCollectReward(IData->RewardsID);
    // This can only lower the points: 450 shown with 0 in the cache becomes 0, while 600 in the
    // cache leaves 450 until the next UpdataValue.
    IData->currentPoints =
        std::min(IData->currentPoints, SLGModule->ProductionPointsCache());    // a new season may have begun since
}

void BaseRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    UpdateCollectRewardState();
    const bool isNext = !isCollectReward && IData->IsNext();
    if (outline) outline->SetActive(isNext);
    // The next step has the bright colour even while points are lacking. With 450 points and steps
    // at 100, 400 and 1000, none taken, the first two are bright and the third is not.
    bgColor->color = isNext || IData->currentPoints >= IData->demandPoints() ? canGetRewardColor : notGetRewardColor;
    needSubmitOrderCountLabel->ChangeText(IData->demandPoints());
    if (gifts) gifts->Show(IData->VO()->GetItem);
    UpdateCanGetRewardEffect();
}
void BaseRewardSelectItemUI::UpdateCanGetRewardEffect() {
    const bool isWaiting = !isCollectReward && IData->currentPoints >= IData->demandPoints();
    if (isWaiting) canGetRewardTween->PlayForward();
    else canGetRewardTween->Stop(true);
    if (canGetTip) canGetTip->SetActive(isWaiting);
    getCollectEnd->SetActive(isCollectReward);
}
void BaseRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    UpdateCollectRewardState();    // the bar stands in more than one window
    if (!isCollectReward && IData->currentPoints >= IData->demandPoints()) {
        // Noted as taken before the items are added, so a further tap finds the step taken and
        // gives nothing.
        OnCollectRewardInData();
        isCollectReward = true;
        const auto rewards = IData->VO()->GetItem;
        ItemModule->AddItem(rewards, CurrencySourceType::ActivityReward);
        TreasureRewardWindow::ShowRewards(rewards);
    }
    // Runs after a refused tap too, as the state read above may have changed. The outline is set
    // in OnLoadData and doesn't move here.
    UpdateCanGetRewardEffect();
}

// ---- all of them

List<Ref<BaseRewardSelectData>> BaseRewardSelectUI::Steps() const {
    return StepsOf<BaseRewardSelectData, ProductionPointsRewardsCfg>();
}

void BaseRewardSelectUI::UpdataValue(int points) {
    const auto steps = Steps();
    // The points must be in the steps before Open, because the items compare them with the demand
    // when they load.
    for (auto& step : steps) step->currentPoints = points;
    Open(steps);
    SetRewardPos();
    pointsLabel->ChangeText(points);
    if (const auto bar = GetComponent<GeneralProgressBarUI>())
        bar->BuildBar(steps.Select([](auto& step) { return step->demandPoints(); }), points);
    else processImage->Fill(steps.IsEmpty() ? 0 : float(points) / float(steps.Last()->demandPoints()));
}
// Needs the opened list, and both position marks unless unSetPos is set. The last step lands on
// upPosition: with bottom 0, top 300 and a last demand of 1000, a step of 400 sits at 120.
void BaseRewardSelectUI::SetRewardPos() {
    const auto steps = GetListAT();
    if (unSetPos || steps.IsEmpty()) return;
    const float top = upPosition->localPosition.y, bottom = downPosition->localPosition.y,
                most = float(steps.Last()->GetIData()->demandPoints());
    for (auto& step : steps)
        step->entity->localPosition.y = bottom + (top - bottom) * float(step->GetIData()->demandPoints()) / most;
    steps.Last()->entity->localPosition.x = steps[0]->entity->localPosition.x;
}
