#include "tasks/todo/LeisurelyDailyUI.h"
#include "config/tasks/ActivityCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioModule.h"
#include "town/build/JumpTo.h"
#include "ui/LocalizationId.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(LeisurelyDailyTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(LeisurelyDailyTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(LeisurelyDailyUI, TodoListPartsUI, tagSelectUI, views);
DESCRIBE(LeisurelyView, BaseObject, buildingId, (activityId), hasRest, rewardItemsSelectUI, ClickJump);

void LeisurelyView::OnEnable() {
    BaseObject::OnEnable();
    rewardItemsSelectUI->Show(activityId.empty() ? List<Ref<ItemCount>>() : ActivityCfg::Instance()->GetData(activityId)->RewardsPreview);
}
bool LeisurelyView::CheckUnlock() const {
    const int level = BuildingObject_UnlockCfg::Instance()->GetFirstUnlockLevel(buildingId);
    if (PlayerModule->GetLevel() < level) {
        TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalizationReplace("该功能将在{unlockLevel}级解锁", LocalizationId::UI_TopMiddle_UnlockByLevel, "{unlockLevel}", Text(level)));
        return false;
    }
    if (!hasRest || !EveningPartyModule->GetIsInRestState()) return true;
    TopMiddleMessage::Show("已经下班休息啦，明天再来吧！");
    return false;
}
void LeisurelyView::ClickJump() {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    if (!CheckUnlock()) return;
    TodoListWindow::CloseForJump();
    JumpTo::Building(buildingId);
}
