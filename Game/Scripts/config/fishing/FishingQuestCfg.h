/*
 * Describes errands at sea through one interface for the different kinds of quest. An errand
 * passes questions about its id and count to its value, which passes them on to the quest object
 * inside. Where a value is missing, the answers are an empty id, a count of 0 and the type None.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

ENUM(FishingQuestType, None, HookFish, BuyItem);

/// What an errand at sea asks for.
struct BaseFishingQuestValue : BaseKeyData {
    virtual string GetId() const = 0;
    virtual int GetCount() const = 0;
    // Both kinds ask a module anew at each call, so a BuyItem errand is open again if the stock
    // falls below its count.
    virtual bool CheckIsComplete() const = 0;
};
struct FishingQuest_HookFish : BaseFishingQuestValue {
    string GetId() const override { return fishId; }
    int GetCount() const override { return count; }
    bool CheckIsComplete() const override;
    string fishId;
    int count = 0;
};
struct FishingQuest_BuyItem : BaseFishingQuestValue {
    string GetId() const override { return itemId; }
    int GetCount() const override { return count; }
    bool CheckIsComplete() const override;
    string itemId;
    int count = 0;
};
/// "HookFish#Fish_1101#3", from two columns of the table.
struct FishingQuestValue : BaseKeyData {
    void OnInit(const List<string>& values) override;
    List<string> GetValues() override;
    string GetId() const { return QuestValue ? QuestValue->GetId() : string(); }
    int GetCount() const { return QuestValue ? QuestValue->GetCount() : 0; }
    FishingQuestType QuestType = FishingQuestType::None;
    // Made by OnInit to match QuestType, and null until then, so the two must change together.
    Ref<BaseFishingQuestValue> QuestValue;
};

/// An errand. They come one after the other, in the order of the table.
struct FishingQuestVO : Object {
    string GetId() const { return QuestValue ? QuestValue->GetId() : string(); }
    int GetCount() const { return QuestValue ? QuestValue->GetCount() : 0; }
    FishingQuestType GetType() const { return QuestValue ? QuestValue->QuestType : FishingQuestType::None; }
    string QuestId, QuestName;
    Ref<ItemCount> Reward;
    List<string> UnlockButton;
    // Set while the table is decoded. The quest that can be checked lies one step deeper, at
    // QuestValue->QuestValue.
    Ref<FishingQuestValue> QuestValue;
};
struct FishingQuestCfg : CSVConfig<FishingQuestVO, FishingQuestCfg> {
    static constexpr const char* File = "Config/Fishing/FishingQuest";
    Ref<FishingQuestVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};
