#include "ui/widgets/RewardSelectUI.h"
#include "config/items/ItemCfg.h"

DESCRIBE(RewardSelectItemUI, PlaySelectItemUI);
DESCRIBE(RewardSelectUI, BaseGameSelectUIAT);

void RewardSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto reward = GetIData<RewardSelectData>()->reward;
    SetData(Text(reward->Count), reward->GetIcon());
}
void RewardSelectUI::Show(const List<Ref<ItemCount>>& rewards) {
    OpenEach(rewards, [](const Ref<ItemCount>& reward, const Ref<RewardSelectData>& entry) { entry->reward = reward; });
}
