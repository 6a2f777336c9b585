/*
 * Declares the rows and tables about animal friends: bonuses by level, gifts, companions, album
 * pages and stories. Each table derives from CSVConfig with its own row type and names its file in
 * File. Where a row holds a list, reading goes in three steps that share texts: cleared at the
 * beginning, filled row by row, shown at the end. The extra maps are filled in that last step, so
 * lookups by unit or level work only after a table has been read.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/animals/InnerTexts.h"

struct ItemVO;

/// What the hearts of all friends together bring.
struct AnimalFavorabilityBonusVO : Object {
    int Level = 0, NeedHeartCount = 0, AddOrderExperiencePersents = 0, AddOrderCoinPersents = 0, AddSpecialOrderCount = 0;
};
// Keyed by level. The hearts needed are also kept apart, so that a number of hearts can be turned
// into a level.
struct AnimalFavorabilityBonusCfg : CSVConfig<AnimalFavorabilityBonusVO, AnimalFavorabilityBonusCfg> {
    static constexpr const char* File = "Config/Animal/AnimalFavorabilityBonus";
    Ref<AnimalFavorabilityBonusVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    Ref<AnimalFavorabilityBonusVO> GetLevel(float hearts) const;    // none below the first
    // Level 0 asks for the first row, and the highest level asks for a key that no row has.
    Ref<AnimalFavorabilityBonusVO> GetNextLevel(int level) const { return csvData.Find(Text(level + 1)); }
    // Has to be a sorted map, because GetLevel stops at the first level out of reach.
    std::map<int, int> levelNeedHeartCount;
};

struct AnimalGiftVO : Object {
    // Looked up in the item table at each call, not kept in the row.
    Ref<ItemVO> GetItemVO() const;
    string ItemId, ItemIndex, ItemName;
};
// Keyed by ItemIndex rather than by ItemId.
struct AnimalGiftCfg : CSVConfig<AnimalGiftVO, AnimalGiftCfg> {
    static constexpr const char* File = "Config/Animal/AnimalGift";
    List<string> GetOwned();    // those that the player has
    Ref<AnimalGiftVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};

/// Whom a friend likes to be with.
struct AnimalInteractionVO : Object {
    string NpcUnit, Animal_1, Animal_2, Animal_3;
};
struct AnimalInteractionCfg : CSVConfig<AnimalInteractionVO, AnimalInteractionCfg> {
    static constexpr const char* File = "Config/Animal/AnimalInteraction";
    string GetAnimalInfo(const string& unitId, int slot);
};

/// A gift that a friend loves, and what he says.
struct HobbyItemInfo : BaseKeyData {
    string ItemName, ItemId, ItemDialog_Get, ItemDialog_Tips;
};
/// A friend's page in the album.
struct AnimalArchiveVO : Object {
    string UnitIndex, NpcUnit, Desc, Hobby, Name, OtherItemMessage;
    // Up to five, in the order of their columns.
    List<Ref<HobbyItemInfo>> HobbyItemList;
};
struct AnimalArchiveCfg : CSVConfig<AnimalArchiveVO, AnimalArchiveCfg> {
    static constexpr const char* File = "Config/Animal/AnimalArchive";
    // Must come before the first row, since decoding adds to texts; clearing at the end would lose
    // what was just registered.
    void OnParserBeginHandle() override { texts->Clear(); }
    Ref<AnimalArchiveVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    // Takes two steps, from unit to index and from index to row. HasDataByUnitId looks at the
    // first step only.
    Ref<AnimalArchiveVO> GetDataByUnitId(const string& unitId) const { return csvData.Find(indexLinkUnitIds.Get(unitId)); }
    bool HasDataByUnitId(const string& unitId) const { return indexLinkUnitIds.Contains(unitId); }
    bool IsDesiredGift(const string& unitId, const string& itemId) const { return animalIdealGift.Get(unitId).Contains(itemId); }
    // From NpcUnit to UnitIndex.
    Dictionary<string, string> indexLinkUnitIds;
    // From NpcUnit to the ids of the gifts that the friend loves, each id once.
    Dictionary<string, List<string>> animalIdealGift;
    Ref<InnerTexts> texts = New<InnerTexts>();
};
struct AnimalArchive_CharacterVO : Object {
    string ArchiveCharacterId, ArchiveCharacterName;
};
// Needs no reading of its own: the described fields of the row are enough. The hobby table below
// works the same way.
struct AnimalArchive_CharacterCfg : CSVConfig<AnimalArchive_CharacterVO, AnimalArchive_CharacterCfg> {
    static constexpr const char* File = "Config/Animal/AnimalArchive_Character";
};
struct AnimalArchive_HobbyVO : Object {
    string ArchiveHobbyId, ArchiveHobbyName;
};
struct AnimalArchive_HobbyCfg : CSVConfig<AnimalArchive_HobbyVO, AnimalArchive_HobbyCfg> {
    static constexpr const char* File = "Config/Animal/AnimalArchive_Hobby";
};

/// A story that a friend tells once he likes the player enough.
struct AnimalStoryData : BaseKeyData {
    int Story_Favorability = 0;
    string Story_Name, Story_Desc;
    Ref<ItemCount> StoryReward;
};
struct AnimalStoryVO : Object {
    // Counts from 0, so index 0 is the story of the columns numbered 1. Out of range it gives
    // null, which lets a caller ask for the story after the last.
    Ref<AnimalStoryData> GetAnimalStoryDataByIndex(int index) const {
        return index >= 0 && index < AnimalStoryDatas.Count() ? AnimalStoryDatas[index] : nullptr;
    }
    string StoryId, NpcUnit;
    List<Ref<AnimalStoryData>> AnimalStoryDatas;    // three
};
struct AnimalStoryCfg : CSVConfig<AnimalStoryVO, AnimalStoryCfg> {
    static constexpr const char* File = "Config/Animal/AnimalStory";
    // As with the album, texts has to be empty before the rows add to it.
    void OnParserBeginHandle() override { texts->Clear(); }
    Ref<AnimalStoryVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    Ref<AnimalStoryVO> GetStoryVoBySceneUnitId(const string& unitId) const { return storyNpcMap.Get(unitId); }
    // Holds the same row objects as the table, so a text changed in one is seen through both.
    Dictionary<string, Ref<AnimalStoryVO>> storyNpcMap;
    // This table's own, so that reading it again doesn't clear the texts of the album.
    Ref<InnerTexts> texts = New<InnerTexts>();
};
