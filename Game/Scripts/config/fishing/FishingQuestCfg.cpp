/*
 * Builds the errands at sea from their table and tells when they are done. Two columns are joined
 * into one value, whose first part picks the quest class and whose rest is handed to it. Whether
 * it is done is read live from the fishing and item modules.
 */
#include "config/fishing/FishingQuestCfg.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"

DESCRIBE(BaseFishingQuestValue, BaseKeyData);
DESCRIBE(FishingQuest_HookFish, BaseFishingQuestValue, fishId, count);
DESCRIBE(FishingQuest_BuyItem, BaseFishingQuestValue, itemId, count);
DESCRIBE(FishingQuestValue, BaseKeyData, (QuestType), (QuestValue));
DESCRIBE(FishingQuestVO, Object, QuestId, QuestName, Reward, UnlockButton, (QuestValue));
DESCRIBE(FishingQuestCfg, BaseConfig);

bool FishingQuest_HookFish::CheckIsComplete() const {
    return ModuleControl::FishingModule->GetHookedFishSumCount(fishId) >= count;
}
bool FishingQuest_BuyItem::CheckIsComplete() const { return ModuleControl::ItemModule->GetItemCount(itemId) >= count; }

void FishingQuestValue::OnInit(const List<string>& values) {
    if (values.IsEmpty()) return;
    QuestType = ConfigUtil::ToStringEnum<FishingQuestType>(values[0]);
    switch (QuestType) {
    case FishingQuestType::HookFish: QuestValue = New<FishingQuest_HookFish>(); break;
    case FishingQuestType::BuyItem: QuestValue = New<FishingQuest_BuyItem>(); break;
    // A new quest type needs its own case above; None ends here too.
    default: throw Error("out of range: FishingQuestType {0}", values[0]);
    }
    // The type is cut off and the rest is joined again, so HookFish#Fish_1101#3 hands on
    // Fish_1101#3.
    QuestValue->Init(Join(values.Range(1, values.Count()), "#"));
}
List<string> FishingQuestValue::GetValues() {
    if (!QuestValue) return {};
    return {NameOf(QuestType), QuestValue->GetTableStringData()};
}
Ref<FishingQuestVO> FishingQuestCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // This value spans two columns, so it is put together here, after the base has made the row.
    row->QuestValue =
        ConfigUtil::ParserToKeyData<FishingQuestValue>(line.GetString("QuestType") + "#" + line.GetString("QuestParameter"));
    return row;
}
