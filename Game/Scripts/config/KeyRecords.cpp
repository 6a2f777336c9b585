/*
 * Converts small records between their text parts and typed fields. RewardOdds reads and writes
 * rarity first and percent second, and that order has to match. PreConditionData takes the type
 * from the first text and keeps the rest as values; GetValues puts them together again.
 */
#include "config/KeyRecords.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"

DESCRIBE(ItemCount, BaseKeyData, ItemId, Count);
DESCRIBE(RewardOdds, BaseKeyData, rarity, percent);
DESCRIBE(PreConditionData, BaseKeyData, (PreConditionType), (values));

Ref<ItemCount> ItemCount::Of(const string& itemId, int count) {
    auto made = New<ItemCount>();
    made->ItemId = itemId;
    made->Count = count;
    return made;
}
Ref<Sprite> ItemCount::GetIcon() const { return ModuleControl::ItemModule->GetItemIcon(ItemId); }

void RewardOdds::OnRead() {
    rarity = GetStringEnum<Rarity>(0);
    percent = float(GetInt(1));
}
void RewardOdds::OnWrite() {
    WriteData(rarity);
    WriteData(percent);
}

void PreConditionData::OnInit(const List<string>& texts) {
    // No texts leave the type at None.
    if (texts.IsEmpty()) return;
    PreConditionType = ConfigUtil::ToStringEnum<::PreConditionType>(texts[0]);
    values.AddRange(texts.Range(1, texts.Count()));
}
List<string> PreConditionData::GetValues() {
    List<string> all{NameOf(PreConditionType)};
    all.AddRange(values);
    return all;
}
