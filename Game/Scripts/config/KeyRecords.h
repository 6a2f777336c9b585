#pragma once
#include "config/ConfigUtil.h"

struct Sprite;

ENUM(Rarity, White = 0, Green = 1, Blue = 2, Gold = 3, NPC = 4);

/// "1001#5": five of item 1001. Rewards, costs and stock everywhere.
struct ItemCount : BaseKeyData {
    static Ref<ItemCount> Of(const string& itemId, int count);
    Ref<Sprite> GetIcon() const;
    string ItemId;
    int Count = 0;
};

/// "Gold#12"
struct RewardOdds : BaseKeyData {
    void OnRead() override;
    void OnWrite() override;
    Rarity rarity = Rarity::White;
    float percent = 0;
};

ENUM(PreConditionType, None = 0, IsPlayedPerformance = 1, HasCompletedBuilding = 2, CheckGroup = 3, CompletedTaskEvent = 4);

/// "HasCompletedBuilding#1101": what must hold before something else begins.
struct PreConditionData : BaseKeyData {
    void OnInit(const List<string>& texts) override;
    List<string> GetValues() override;
    ::PreConditionType PreConditionType = ::PreConditionType::None;
    List<string> values;
};
