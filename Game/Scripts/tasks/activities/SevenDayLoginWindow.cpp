/*
 * Shows a list of login gifts, one card per row of the config, and hands a gift out when its card
 * is touched. A card compares the player's login days with its row and asks ActivityModule whether
 * it was collected; these two answers decide its marks and whether a touch counts. After a claim
 * the card reloads itself. The remaining time arrives later, on its own.
 */
#include "tasks/activities/SevenDayLoginWindow.h"
#include "graphics/Sprite.h"
#include "tasks/ActivityModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"

DESCRIBE(SevenDayLoginSelectItemUI, PlaySelectItemUI, rewardCount, today, collectBtn, collectedTip, cannnotCollectTip, redPoint);
DESCRIBE(SevenDayLoginSelectUI, BaseGameSelectUIAT);
DESCRIBE(SevenDayLoginUIControl, BaseObject, selectUI, remainTimeLabel);

bool SevenDayLoginSelectItemUI::IsReached() const {
    // Reaching a day is enough, it need not be the current one: with 3 login days the gifts for
    // days 1 to 3 are reached and the one for day 4 is not.
    return ActivityModule->GetLoginDays() >= Activity_SevenDayLoginCfg::RowOf(IData->sevenDayId)->Day;
}
bool SevenDayLoginSelectItemUI::IsCollected() const {
    return ActivityModule->IsRewardCollected(ActivityId::SevenDayLogin, IData->sevenDayId);
}
void SevenDayLoginSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = Activity_SevenDayLoginCfg::RowOf(IData->sevenDayId);
    const bool isReached = IsReached(), isCollected = IsCollected();
    // The card shows the first reward only, so each row needs at least one; a claim hands over the
    // whole Rewards list.
    SetData(row->GetDay(), row->Rewards[0]->GetIcon());
    rewardCount->ChangeText(row->Rewards[0]->Count);
    today->SetActive(isReached && !isCollected);
    collectBtn->SetActive(isReached && !isCollected);
    collectedTip->SetActive(isCollected);
    cannnotCollectTip->SetActive(!isReached);
    redPoint->SetRedPointPath(Format("{0}/{1}", RedPath::Activity_SevenDayLogin, IData->sevenDayId));
}
void SevenDayLoginSelectItemUI::OnClick() {
    // Leaves before the base class hears of the click, so a card with nothing to give does not
    // react as a button.
    if (!IsReached() || IsCollected()) return;
    PlaySelectItemUIAT::OnClick();
    ActivityModule->WhileItLasts(ActivityId::SevenDayLogin, {Weak(this), [this, id = IData->sevenDayId] {
        if (ActivityModule->IsRewardCollected(ActivityId::SevenDayLogin, id)) return;    // two quick touches
        ActivityModule->CollectReward(ActivityId::SevenDayLogin, id, Activity_SevenDayLoginCfg::RowOf(id)->Rewards);
        OnLoadData();
    }});
}

void SevenDayLoginUIControl::OnEnable() {
    BaseObject::OnEnable();
    selectUI->OpenEach(
        Activity_SevenDayLoginCfg::Instance()->ConfigList(), [](auto& row, auto& entry) { entry->sevenDayId = row->SevenDayId; });
    ShowRemainTime();
}
// OnEnable does not wait for this, so the cards are up before the time is known. With nobody
// awaiting the result, a failure has to be caught and logged here.
Task<> SevenDayLoginUIControl::ShowRemainTime() {
    try {
        remainTimeLabel->ChangeText(co_await ActivityModule->GetActivityRemainTimeDisplay(ActivityId::SevenDayLogin));
    } catch (const std::exception& error) { LogError("获得七日签到日期失败: {0}", error.what()); }
}
