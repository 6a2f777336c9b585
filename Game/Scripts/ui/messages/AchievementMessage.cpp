/*
 * Fills the card of an achievement and one stamp for each of its steps. SetData looks up the
 * achievement, colours the card by its tag page and writes one data object per step; OnLoadData of
 * the step's item turns that object into icon, colour and stamp. The callback in the message data
 * is tied to the card's life: it runs when the card is destroyed.
 */
#include "ui/messages/AchievementMessage.h"
#include "config/tasks/AchievementCfg.h"
#include "graphics/Sprite.h"
#include "tasks/LinkedTaskModules.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AchievementTipItemProgressSelectItemUI, SelectItemUI, runningIcon, completeIcon, completeRunningTween);
DESCRIBE(AchievementTipItemProgressSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementTipItem, BaseTopMessage, icon, achievementName, progress, showEffect);
DESCRIBE(AchievementTipItemContainer, BaseContainer);
DESCRIBE(AchievementMessage, BaseMessage, interval, create);

void AchievementTipItemProgressSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto step = GetIData<AchievementTipItemProgressSelectData>();
    // The step just done shows its stamp even if the task module does not report it as complete
    // yet.
    completeIcon->SetActive(step->isComplete || step->isRunning);
    runningIcon->color = step->bgColor;
    SetData(step->stamp);
    if (step->isRunning) completeRunningTween->PlayForward(true);
}

constexpr float RoomForSteps = 5;    // more of them become smaller

void AchievementTipItem::SetData(const Ref<AchievementTipData>& data) {
    messageData = data;
    const auto achievement = AchievementCfg::Instance()->GetData(data->achievementId);
    const auto page = AchievementTagCfg::Instance()->GetData(achievement->AchievementTag);
    icon->color = page->GetIconColor();
    achievementName->ChangeText(achievement->AchievementTitle);
    showEffect->PlayForward(true);
    const auto steps = AchievementTaskEventCfg::Instance()->GetTaskIdsByGroupId(data->achievementId);
    // Up to 5 steps keep full size; 8 steps give 5 / 8 = 0.625. The inner max keeps an empty list
    // from dividing by zero.
    progress->entity->localScale = Vector3(std::min(1.0f, RoomForSteps / float(std::max(1, int(steps.Count())))));
    progress->OpenEach(steps, [&](auto& taskId, auto& step) {
        const auto state = ModuleControl::AchievementTaskModule->GetTaskEventState(taskId);
        step->isComplete = state == TaskEventState::Complete || state == TaskEventState::CollectEnd;
        step->isRunning = taskId == data->showingTaskId;
        step->bgColor = icon->color;
        step->stamp = achievement->GetStamp();
    });
}
void AchievementTipItem::OnDestroy() {
    BaseTopMessage::OnDestroy();
    // The callback is taken out of the data before it is called, so it cannot run a second time.
    // Without SetData there is no messageData.
    if (messageData) std::exchange(messageData->onShowEnd, {})();
}
