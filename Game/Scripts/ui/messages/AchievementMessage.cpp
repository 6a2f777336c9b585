#include "ui/messages/AchievementMessage.h"
#include "config/tasks/AchievementCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "tasks/LinkedTaskModules.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(AchievementTipItemProgressSelectItemUI, SelectItemUI, runningIcon, completeIcon, completeRunningTween);
DESCRIBE(AchievementTipItemProgressSelectUI, BaseGameSelectUIAT);
DESCRIBE(AchievementTipItem, BaseTopMessage, icon, achievementName, progress, showEffect);
DESCRIBE(AchievementTipItemContainer, BaseContainer);
DESCRIBE(AchievementMessage, BaseMessage, interval, create);

void AchievementTipItemProgressSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto step = GetIData<AchievementTipItemProgressSelectData>();
    completeIcon->SetActive(step->isComplete || step->isRunning);
    runningIcon->color = step->bgColor;
    SetData(step->stamp);
    if (step->isRunning) completeRunningTween->PlayForward(true);
}

void AchievementTipItem::SetData(const Ref<AchievementTipData>& data) {
    messageData = data;
    const auto achievement = AchievementCfg::Instance()->GetData(data->achievementId);
    const auto page = AchievementTagCfg::Instance()->GetData(achievement->AchievementTag);
    icon->color = page->GetIconColor();
    achievementName->ChangeText(achievement->AchievementTitle);
    showEffect->PlayForward(true);
    progress->OpenEach(AchievementTaskEventCfg::Instance()->GetTaskIdsByGroupId(data->achievementId), [&](auto& taskId, auto& step) {
        const auto state = ModuleControl::AchievementTaskModule->GetTaskEventState(taskId);
        step->isComplete = state == TaskEventState::Complete || state == TaskEventState::CollectEnd;
        step->isRunning = taskId == data->showingTaskId;
        step->bgColor = icon->color;
        step->stamp = page->GetStampIcon();
    });
}
void AchievementTipItem::OnDestroy() {
    BaseTopMessage::OnDestroy();
    if (messageData) std::exchange(messageData->onShowEnd, {})();
}

void AchievementMessage::Show(const Ref<AchievementTipData>& data) {
    static PerGame<Ref<AchievementMessage>> strip;
    auto layer = ModuleControl::UIExtensionModule->GetMessageLayer();
    if (!strip.Get() && layer) strip = ::Instantiate(::Load<AchievementMessage>("UI/TopMessage/AchievementMessage"), layer);
    if (strip.Get()) strip->AddMessage(data);
}
void AchievementMessage::OnShowMessage(Ref<AchievementTipData> data) {
    static constexpr float StaySeconds = 3.5f;
    auto item = create.CreateInstance();
    create.SetData(item, data, 0);
    BehaviorActionModule::Instance()->WaitDelay(StaySeconds, {Weak(item), [item = Weak(item)] { if (auto shown = Ref<AchievementTipItem>(item)) Ref<Entity>(shown->entity)->Destroy(); }});
}
