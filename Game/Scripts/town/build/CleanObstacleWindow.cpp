/*
 * Shows what a repair or a clearing costs, how long it takes and what it gives, and takes the
 * payment when the player agrees. OnShowing keeps the CleanObstacleParam it is handed in
 * obstacleParam and fills the labels, costs and rewards from it. The player's livability decides
 * whether the confirm group or the button about the shortage is there. OnConfirm pays first and
 * only then lets the base window confirm.
 */
#include "town/build/CleanObstacleWindow.h"
#include "config/items/ItemCfg.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/PropAlertWindow.h"
#include "localization/LocalizationManager.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"
#include "util/FloatEx.h"
#include "util/VokTool.h"

DESCRIBE(CleanObstacleWindow, AlertWindow);

void CleanObstacleWindow::ShowAddWindow(Ref<CleanObstacleParam> param) {
    if (Visitor::IsReady() && !IsOpen()) Show(param);
}

void CleanObstacleWindow::OnInitialize() {
    AlertWindow::OnInitialize();
    Get<Button>("notEnoughBtn")->onClick += {Weak(this), &CleanObstacleWindow::OnNotEnough};
}

void CleanObstacleWindow::OnShowing(Ref<IUIParam> param) {
    AlertWindow::OnShowing(param);
    isRemovedItem = false;
    // A param of another type leaves the one from the last showing in place; the window stays
    // unfilled only while obstacleParam is still null.
    if (auto known = As<CleanObstacleParam>(param)) obstacleParam = known;
    if (!obstacleParam) return;
    // Equal is enough: livability 50 against a need of 50 offers the confirm group.
    const bool isGoodPlace = PlayerModule->GetLivability() >= obstacleParam->needLivability;
    Get<LocalizationLabel>("titleLabel")->ChangeText(obstacleParam->title);
    Get<Entity>("notEnoughBtn")->SetActive(!isGoodPlace);
    Get<Entity>("confirmObj")->SetActive(isGoodPlace);
    Get<Entity>("livabilityGroup")->SetActive(obstacleParam->needLivability > 0);
    Get<LocalizationLabel>("livabilityLabel")->ChangeText(obstacleParam->needLivability);
    Get<Entity>("timeCountDown")->SetActive(obstacleParam->needTime >= 1);
    Get<LocalizationLabel>("needTimeLabel")->ChangeText(FloatEx::ShortTime(float(obstacleParam->needTime)));
    Get<Entity>("cleanIcon")->SetActive(obstacleParam->isClean);
    Get<Entity>("fixIcon")->SetActive(!obstacleParam->isClean);
    ShowCosts();
    ShowRewards();
    for (auto* name : {"livabilityGroup", "notEnoughBtn", "timeCountDown", "confirmObj"})
        VokTool::ForceRebuildLayoutImmediate(Get<Entity>(name));
}

void CleanObstacleWindow::ShowCosts() {
    Get<PropAlertSelectUI>("propAlertSelectUI")->OpenEach(obstacleParam->itemCounts, [](auto& item, auto& entry) {
        entry->itemId = item->ItemId;
        entry->needCount = item->Count;
        entry->showCoinStorage = true;
    });
}
void CleanObstacleWindow::ShowRewards() {
    Get<Entity>("rewardGroup")->SetActive(!obstacleParam->rewards.IsEmpty());
    Get<RewardSelectUI>("rewardList")->Show(obstacleParam->rewards);
}

void CleanObstacleWindow::OnConfirm() {
    // Pay gets this same method as its callback, so a confirm can come in again. The flag, set as
    // soon as Pay has succeeded, keeps one showing from being charged twice.
    if (isRemovedItem || !ItemModule->Pay(obstacleParam->itemCounts, {this, &CleanObstacleWindow::OnConfirm})) return;
    isRemovedItem = true;
    AudioModule->PlayEffect("Building_Start");
    AlertWindow::OnConfirm();
}

void CleanObstacleWindow::OnNotEnough() {
    TopMiddleMessage::Show("宜居度不足！");
    LivabilityDetailWindow::Instance()->Show();
}
