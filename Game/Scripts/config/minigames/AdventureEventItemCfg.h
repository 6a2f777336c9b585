#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct AdventureEventItemData;
struct Sprite;

ENUM(AdventureType, TreasureChest, WoodenChest, Cave, MagicPotionBottle, Bushes, Campfire, StoneMonument, Well, Scales, Lamp,
    QuestionMark);

/// A small encounter: two answers, and what comes of each. Without the second there is nothing to choose.
struct AdventureEventItemVO : Object {
    string ID;
    ::AdventureType AdventureType = ::AdventureType::TreasureChest;
    int UnlockLevels = 0;       // of the player
    int MaxTriggerCount = 0;    // a day; 0: any
    string Title, Desc, Options_A, Options_B, Desc_A, Desc_B, Subsequent_A, Subsequent_B;
    List<Ref<ItemCount>> Reward_A, Reward_B;
};
/// Saves know an encounter by its type and its place among those of that type: new ones go to the end.
struct AdventureEventItemCfg : CSVConfig<AdventureEventItemVO, AdventureEventItemCfg> {
    static constexpr const char* File = "Config/AdventureType/AdventureEventItem";
    void OnParserEndHandle() override;
    Ref<AdventureEventItemVO> GetAdventureEventItemVO(const AdventureEventItemData& event) const;
    Dictionary<AdventureType, List<Ref<AdventureEventItemVO>>> adventureEvent;
};

/// How each type looks from afar.
struct BaseAdventureInfoVO : Object {
    string ID;
    ::AdventureType AdventureType = ::AdventureType::TreasureChest;
    string Icon;
};
struct BaseAdventureInfoCfg : CSVConfig<BaseAdventureInfoVO, BaseAdventureInfoCfg> {
    static constexpr const char* File = "Config/AdventureType/BaseAdventureInfo";
    Ref<Sprite> GetIcon(const string& id);
};
