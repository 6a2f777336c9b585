/*
 * Reads the tables about animal friends and builds the lookups that the game asks for. Each row
 * first goes through the base decoder, which fills the described fields; the overrides then choose
 * another key or gather numbered columns into lists. Once all rows are in, OnParserEndHandle
 * builds the maps by level or unit. Texts within the lists aren't fields of the row, so they are
 * registered with texts one by one and shown at the end.
 */
#include "config/animals/AnimalArchiveCfg.h"
#include "config/items/ItemCfg.h"
#include "items/ItemModule.h"

DESCRIBE(AnimalFavorabilityBonusVO, Object, Level, NeedHeartCount, AddOrderExperiencePersents, AddOrderCoinPersents,
    AddSpecialOrderCount);
DESCRIBE(AnimalFavorabilityBonusCfg, BaseConfig);
DESCRIBE(AnimalGiftVO, Object, ItemId, ItemIndex, ItemName);
DESCRIBE(AnimalGiftCfg, BaseConfig);
DESCRIBE(AnimalInteractionVO, Object, NpcUnit, Animal_1, Animal_2, Animal_3);
DESCRIBE(AnimalInteractionCfg, BaseConfig);
DESCRIBE(HobbyItemInfo, BaseKeyData, ItemName, ItemId, ItemDialog_Get, ItemDialog_Tips);
DESCRIBE(AnimalArchiveVO, Object, UnitIndex, NpcUnit, Desc, Hobby, Name, OtherItemMessage);
DESCRIBE(AnimalArchiveCfg, BaseConfig);
DESCRIBE(AnimalArchive_CharacterVO, Object, ArchiveCharacterId, ArchiveCharacterName);
DESCRIBE(AnimalArchive_CharacterCfg, BaseConfig);
DESCRIBE(AnimalArchive_HobbyVO, Object, ArchiveHobbyId, ArchiveHobbyName);
DESCRIBE(AnimalArchive_HobbyCfg, BaseConfig);
DESCRIBE(AnimalStoryData, BaseKeyData, Story_Favorability, Story_Name, Story_Desc, StoryReward);
DESCRIBE(AnimalStoryVO, Object, StoryId, NpcUnit);
DESCRIBE(AnimalStoryCfg, BaseConfig);

Ref<AnimalFavorabilityBonusVO> AnimalFavorabilityBonusCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // GetLevel and GetNextLevel look rows up by the level written as text, so that has to be the
    // key.
    key = Text(row->Level);
    return row;
}
void AnimalFavorabilityBonusCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    levelNeedHeartCount.clear();
    for (auto& row : ConfigList()) levelNeedHeartCount[row->Level] = row->NeedHeartCount;
}
Ref<AnimalFavorabilityBonusVO> AnimalFavorabilityBonusCfg::GetLevel(float hearts) const {
    int reached = 0;
    // The map goes through the levels in rising order and stops at the first that needs too much,
    // so the needs must rise with the levels. If levels 1, 2 and 3 need 10, 30 and 60, then 45
    // hearts reach level 2, and 5 hearts reach none.
    for (auto& [level, need] : levelNeedHeartCount) {
        if (float(need) > hearts) break;
        reached = level;
    }
    return reached < 1 ? nullptr : csvData.Find(Text(reached));
}

Ref<ItemVO> AnimalGiftVO::GetItemVO() const { return ItemCfg::Instance()->GetData(ItemId); }
List<string> AnimalGiftCfg::GetOwned() {
    // Empty ids are dropped before the item module is asked.
    return ConfigList().Select([](auto& row) { return row->ItemId; }).Where([](auto& itemId) {
        return !itemId.empty() && ModuleControl::ItemModule->HasItem(itemId);
    });
}
Ref<AnimalGiftVO> AnimalGiftCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    key = row->ItemIndex;
    return row;
}
string AnimalInteractionCfg::GetAnimalInfo(const string& unitId, int slot) {
    const auto row = GetData(unitId);
    // Slots count from 0, and any slot other than 0 and 1 gives the third animal. The unit must
    // have a row.
    return slot == 0 ? row->Animal_1 : slot == 1 ? row->Animal_2 : row->Animal_3;
}

Ref<AnimalArchiveVO> AnimalArchiveCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    for (int n = 1; n <= 5; ++n) {
        const auto cell = [&](const char* column) { return line.GetString(Format("Item_{0}_{1}", n, column)); };
        // A gift without a name is left out, so the place in the list may differ from n. The text
        // keys below keep n, the number of the column.
        if (cell("Name").empty()) continue;
        auto gift = row->HobbyItemList.Add(New<HobbyItemInfo>());
        gift->ItemName = cell("Name");
        gift->ItemId = cell("Id");
        gift->ItemDialog_Get = cell("Dialog");
        gift->ItemDialog_Tips = cell("Dialog_Tips");
        const auto add = [&](const char* column, string& place) {
            // For n = 2 and "Dialog" the key is the prefix followed by "_Item_2_Dialog_" and the
            // row's key. Empty cells aren't registered and stay empty.
            if (!place.empty()) texts->Add(gift, place, Format("{0}_Item_{1}_{2}_{3}", TextPrefix(), n, column, key));
        };
        add("Name", gift->ItemName);
        add("Dialog", gift->ItemDialog_Get);
        add("Dialog_Tips", gift->ItemDialog_Tips);
    }
    return row;
}
void AnimalArchiveCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    texts->Show();
    // Emptied first, so that a table read again keeps nothing of the earlier rows.
    indexLinkUnitIds.Clear();
    animalIdealGift.Clear();
    for (auto& row : ConfigList()) {
        // Leads from the unit to the index under which GetDataByUnitId then finds the row.
        indexLinkUnitIds[row->NpcUnit] = row->UnitIndex;
        // AddOnce keeps an item single even if two of the friend's gifts name it.
        for (auto& gift : row->HobbyItemList) animalIdealGift[row->NpcUnit].AddOnce(gift->ItemId);
    }
}

Ref<AnimalStoryVO> AnimalStoryCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    for (int n = 1; n <= 3; ++n) {
        const auto cell = [&](const char* column) { return line.GetString(Format("Story_{0}{1}", column, n)); };
        // Added even when its cells are empty, unlike the gifts above, so story n is always at
        // index n - 1.
        auto story = row->AnimalStoryDatas.Add(New<AnimalStoryData>());
        // For n = 2 this reads the column "Story_Favorability_2".
        story->Story_Favorability = ConfigUtil::ToInt(cell("Favorability_"));
        story->Story_Name = cell("Name_");
        story->Story_Desc = cell("");
        story->StoryReward = ConfigUtil::ParserToKeyData<ItemCount>(cell("Reward_"));
        const auto add = [&](const char* column, string& place) {
            if (!place.empty()) texts->Add(story, place, Format("{0}_Story_{1}{2}_{3}", TextPrefix(), column, n, key));
        };
        add("Name_", story->Story_Name);
        add("", story->Story_Desc);
    }
    return row;
}
void AnimalStoryCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    texts->Show();
    storyNpcMap.Clear();
    // If two rows name the same unit, the later one stays.
    for (auto& row : ConfigList()) storyNpcMap[row->NpcUnit] = row;
}
