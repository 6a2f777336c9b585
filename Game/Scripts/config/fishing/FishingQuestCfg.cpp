#include "config/fishing/FishingQuestCfg.h"

DESCRIBE(BaseFishingQuestValue, BaseKeyData);
DESCRIBE(FishingQuest_HookFish, BaseFishingQuestValue, fishId, count);
DESCRIBE(FishingQuest_BuyItem, BaseFishingQuestValue, itemId, count);
DESCRIBE(FishingQuestValue, BaseKeyData, (QuestType), (QuestValue));
DESCRIBE(FishingQuestVO, Object, QuestId, QuestName, Reward, UnlockButton, (QuestValue));
DESCRIBE(FishingQuestCfg, BaseConfig);

// ---- not written yet
bool FishingQuest_HookFish::CheckIsComplete() const { return false; }
bool FishingQuest_BuyItem::CheckIsComplete() const { return false; }
void FishingQuestValue::OnInit(const List<string>&) {}
List<string> FishingQuestValue::GetValues() { return {}; }
Ref<FishingQuestVO> FishingQuestCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) { return CSVConfig::OnDecodeCSVHandle(line, key); }
