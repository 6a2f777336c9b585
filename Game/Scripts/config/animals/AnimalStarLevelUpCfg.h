#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/animals/InnerTexts.h"

struct BuffVO;

ENUM(TalentType, None, Buff, Attribute);

/// What a star brings: a buff for the houses he works in, or a little more of everything.
struct AnimalTalentData : BaseKeyData {
    const string& GetTalentDetails() const { return TalentDetails.empty() ? TalentSketch : TalentDetails; }
    float GetTalentParameterFloat() const { return TalentParameterFloat; }
    Ref<BuffVO> GetBuffVO() const;
    int GetMatchBuildingLevel(const string& buildingId) const;
    int GetMatchCombineLevel(const string& combineId) const;

    string TalentName, TalentSketch, TalentDesc, TalentDetails;
    ::TalentType TalentType = ::TalentType::None;
    string TalentParameter;    // the buff, or how much more
    float TalentParameterFloat = 0;
};

/// A friend's stars: what each costs, and what it brings.
struct AnimalStarLevelUpVO : Object {
    Ref<AnimalTalentData> GetAnimalTalentData(int starIndex) const {
        return starIndex >= 0 && starIndex < AnimalTalents.Count() ? AnimalTalents[starIndex] : nullptr;
    }
    string NpcUnit, NeedItem;
    Dictionary<int, List<Ref<ItemCount>>> startLebelUpDepletion;    // by the stars he has; one that can't be bought is missing
    List<Ref<AnimalTalentData>> AnimalTalents;                      // six: the first is his from the start
};
struct AnimalStarLevelUpCfg : CSVConfig<AnimalStarLevelUpVO, AnimalStarLevelUpCfg> {
    static constexpr const char* File = "Config/Animal/AnimalStarLevelUp";
    void OnParserBeginHandle() override { texts->Clear(); }
    Ref<AnimalStarLevelUpVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    bool IsNeedItem(const string& itemId) const { return ItemLinkUnit.Contains(itemId); }
    string GetUnitId(const string& itemId) const { return ItemLinkUnit.Get(itemId); }
    string GetStarItem(const string& unitId) const { return UnitLinkItem.Get(unitId); }
    Dictionary<string, string> ItemLinkUnit, UnitLinkItem;
    Ref<InnerTexts> texts = New<InnerTexts>();
};

/// What lifts the limit of a friend's level, and how long he can work then.
struct AnimalAdvancedLevelUpVO : Object {
    float GetAdvancedVIT(int stage) const;                       // from 0
    List<Ref<ItemCount>> GetAdvancedLevelUP(int level) const;    // from 1
    string NpcUnit, NeedItem;
    List<Ref<ItemCount>> AdvancedLevelUP1, AdvancedLevelUP2, AdvancedLevelUP3, AdvancedLevelUP4;
    float AdvancedVIT0 = 0, AdvancedVIT1 = 0, AdvancedVIT2 = 0, AdvancedVIT3 = 0, AdvancedVIT4 = 0;
};
struct AnimalAdvancedLevelUpCfg : CSVConfig<AnimalAdvancedLevelUpVO, AnimalAdvancedLevelUpCfg> {
    static constexpr const char* File = "Config/Animal/AnimalAdvancedLevelUp";
    void OnParserEndHandle() override;
    bool IsAdvanceItem(const string& itemId) const { return advanceItemList.Contains(itemId); }
    List<string> advanceItemList;
};
