/*
 * Shows rewards as entries with a picture, a count and, in one variant, the item's name. Show
 * wraps each reward in an entry record, and OnLoadData draws from that record.
 */
#include "ui/widgets/RewardSelectUI.h"
#include "config/items/ItemCfg.h"
#include "items/ItemModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(RewardSelectItemUI, PlaySelectItemUI, needCheckCount);
DESCRIBE(RewardSelectItemUI_AndItemName, RewardSelectItemUI, itemNameLabel);
DESCRIBE(RewardSelectUI, BaseGameSelectUIAT);

void RewardSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto reward = GetIData<RewardSelectData>()->reward;
    SetData(reward->Count ? Text(reward->Count) : string(), reward->GetIcon());    // 0: some, or none yet
}
void RewardSelectItemUI::OnEnable() {
    PlaySelectItemUI::OnEnable();
    // The flag is read here and not later, so it has to be set before the entry is enabled.
    if (needCheckCount)
        Listen(
            ModuleControl::ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &RewardSelectItemUI::CheckPickCount});
}
void RewardSelectItemUI::CheckPickCount(string itemId) {
    const auto data = GetIData<RewardSelectData>();
    // The event may come while the entry has no data, and it tells of other items too; both cases
    // leave the text alone.
    if (data && data->reward->ItemId == itemId) SetData(Text(ModuleControl::ItemModule->GetItemCount(itemId)));
}
void RewardSelectItemUI_AndItemName::OnLoadData() {
    RewardSelectItemUI::OnLoadData();
    itemNameLabel->ChangeText(ModuleControl::ItemModule->GetItemName(GetIData<RewardSelectData>()->reward->ItemId));
}
void RewardSelectUI::Show(const List<Ref<ItemCount>>& rewards) {
    OpenEach(rewards, [](const Ref<ItemCount>& reward, const Ref<RewardSelectData>& entry) { entry->reward = reward; });
}
