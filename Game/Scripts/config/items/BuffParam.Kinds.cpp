/*
 * Defines the conditions and effects that buffs of type BuffParam are put together from. Each kind
 * reads its parameters by position in OnRead. A condition then answers whether an event sets it
 * off or how well it fits a building, and an effect acts through the modules for production, items
 * or the town hall. The effects test the type of the event themselves and do nothing on the wrong
 * one. The detail methods put the same parameters into words for the player.
 */
#include "config/items/BuffParam.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "frame/TestDebugLog.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"
#include "util/ListEx.h"

// Conditions ------------------------------------------------------------------------------------

/// Certain goods are made.
struct BuffParam_Trigger_ProdTotal : BuffParam_TriggerData {
    void OnRead() override { itemIds = GetStringList(0); }
    // Gives 2 if one of the goods is made and 1 if not; 0 is left for an empty building id.
    int OnGetMatchLevel(const string& buildingId, const string& combineId) override {
        if (buildingId.empty()) return 0;
        auto recipes = BuildingObject_CombineCfg::Instance();
        const bool makesOne =
            combineId.empty()
                ? itemIds.Any([&](auto& id) { return recipes->GetBuildingsIdByProduction(id).Contains(buildingId); })
                : recipes->GetData(combineId)->Production.Any([&](auto& item) { return itemIds.Contains(item->ItemId); });
        return makesOne ? 2 : 1;
    }
    bool CheckAnyBuilding() override { return false; }
    string GetConditionDetail() override { return itemIds.IsEmpty() ? "" : Format("生产物品[{0}]", Join(itemIds, ", ")); }
    List<string> itemIds;
};
struct BuffParam_Trigger_ProdTotalPct : BuffParam_Trigger_ProdTotal {
    // The chance comes first here and moves the goods to the second place, so the base's OnRead,
    // which expects them first, must not be called.
    void OnRead() override {
        probability = GetNumber(0);
        itemIds = GetStringList(1);
    }
    string GetConditionDetail() override {
        const string goods = BuffParam_Trigger_ProdTotal::GetConditionDetail();
        // The chance is a fraction, so 0.25 is shown as 25%. The space is left out when no goods
        // are named.
        return Format("{0}{1}概率{2}%", goods, goods.empty() ? "" : " ", probability * 100);
    }
    float probability = 0;
};
// This condition and the three after it add just a text; how they are checked is left to
// BuffParam_TriggerData.
struct BuffParam_Trigger_MembersCountN : BuffParam_TriggerData {
    string GetConditionDetail() override { return "无其他角色时"; }
};
struct BuffParam_Trigger_MembersCountS : BuffParam_TriggerData {
    string GetConditionDetail() override { return "存在其他角色时"; }
};
struct BuffParam_Trigger_MembersCount : BuffParam_TriggerData {
    string GetConditionDetail() override { return "每有一个角色"; }
};
struct BuffParam_Trigger_ProdAny : BuffParam_TriggerData {
    string GetConditionDetail() override { return "生产任意产品时"; }
};

/// It happens in a field, a workshop or a shop.
struct BuffParam_Trigger_BuildingType : BuffParam_TriggerData {
    void OnRead() override { buildingObjectType = GetStringEnum<BuildingCombineType>(0); }
    bool OnCheckIsTrigger(const BuffEvent& event, int) override {
        // The event knows the placed building, so the player's module first has to tell which
        // building object that is.
        auto building =
            BuildingObjectSceneInfoCfg::Instance()->GetData(ModuleControl::PlayerModule->GetBuildingObjectId(event.buildUId));
        // None never matches. The tag is compared as text, so the table must spell it like the
        // enum member.
        return buildingObjectType != BuildingCombineType::None && building->BuildingTag == NameOf(buildingObjectType);
    }
    string GetConditionDetail() override { return Format("建筑类型[{0}]", buildingObjectType); }
    BuildingCombineType buildingObjectType = BuildingCombineType::None;
};
/// The longer it takes, the likelier.
struct BuffParam_Trigger_BuildingTypePro : BuffParam_Trigger_BuildingType {
    void OnRead() override {
        BuffParam_Trigger_BuildingType::OnRead();
        probabilityByTime_M = GetFloat(1);
    }
    bool OnCheckIsTrigger(const BuffEvent& event, int groupIndex) override {
        // The kind of building is tested first, so others draw no random number.
        if (!BuffParam_Trigger_BuildingType::OnCheckIsTrigger(event, groupIndex)) return false;
        const float minutes = BuildingObject_CombineCfg::Instance()->GetData(event.produceSequenceData->combineId)->NeedTime;
        // The chance that it happens at least once in so many independent minutes. With 0.1 a
        // minute and 10 minutes it is 1 - 0.9^10, about 0.65. Clamping keeps the base of the power
        // between 0 and 1, as a negative one with a broken exponent would give no number.
        return Random(0.0f, 1.0f) < 1 - std::pow(1 - Clamp01(probabilityByTime_M), minutes);
    }
    string GetConditionDetail() override {
        return Format("{0} 每分钟概率{1}%", BuffParam_Trigger_BuildingType::GetConditionDetail(), probabilityByTime_M * 100);
    }
    float probabilityByTime_M = 0;
};
/// Only some of the effects happen.
struct BuffParam_Trigger_BuildingTypeEff : BuffParam_Trigger_BuildingType {
    void OnRead() override {
        BuffParam_Trigger_BuildingType::OnRead();
        maxActionCount = GetInt(1);
    }
    bool OnCheckIsTrigger(const BuffEvent& event, int groupIndex) override {
        // The limit is stored with the production, by owner and group, before the building is
        // tested, so it is set even when the answer is no. Nothing is counted here.
        event.produceSequenceData->SetMaxActionCount(event.ownerUnitId, groupIndex, maxActionCount);
        return BuffParam_Trigger_BuildingType::OnCheckIsTrigger(event, groupIndex);
    }
    string GetConditionDetail() override {
        return Format("{0} 最多生效{1}次", BuffParam_Trigger_BuildingType::GetConditionDetail(), maxActionCount);
    }
    int maxActionCount = 0;
};

// Effects ---------------------------------------------------------------------------------------

static string NameOfItem(const string& itemId) { return ItemCfg::Instance()->GetData(itemId)->Name; }
// Books every gift as coming from a harvest, even the coins that are given when production starts.
static void Give(const BuffEvent& event, const string& itemId, int count) {
    ModuleControl::ItemModule->AddItem(itemId, count, CurrencySourceType::ProduceHarvest, event.buildUId);
}

/// One number.
struct BuffParam_Value_Number : BuffParam_ValueData {
    void OnRead() override { value = GetNumber(0); }
    float value = 0;
};
struct BuffParam_Value_Comp : BuffParam_Value_Number {
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type == BuffEventType::ProduceTimeStart)
            ModuleControl::SLGModule->CompleteProducePercent(event.buildUId, event.produceSequenceData, value / 100);
    }
    string GetEffectDetail() override { return Format("立即完成{0}%", value); }
};
/// The opposite: it takes longer.
struct BuffParam_Value_AddComp : BuffParam_Value_Number {
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type != BuffEventType::ProduceTimeStart) return;
        auto& production = ModuleControl::SLGModule;
        // Logs the full and the remaining time of the slot. It is called before and after the
        // change, numbered 1 and 2, so that the two can be compared.
        auto tell = [&](int number) {
            TestDebugLog::BuffLog([&] {
                const int slot = event.produceSequenceData->SlotIndex();
                auto time = [](float seconds) { return DoubleEx::GetTimeStringM(seconds, "分", "秒"); };
                return Format("生产所需时间{0}: {1}, 当前剩余时间: {2}", number,
                    time(production->GetProduceCountdownTimeMax(event.buildUId, slot)),
                    time(production->GetProduceCountdownTime(event.buildUId, slot)));
            });
        };
        tell(1);
        // The minus sign turns progress into delay: 20 becomes -0.2.
        production->CompleteProducePercent(event.buildUId, event.produceSequenceData, -value / 100);
        tell(2);
    }
    string GetEffectDetail() override { return Format("增加完成进度{0}%", value); }
};
struct BuffParam_Value_Scorecard : BuffParam_Value_Number {
    void OnTriggerBuffAction(const BuffEvent& event) override {
        // Counts at the harvest, and in whole points, though the value is read as a number with a
        // fraction.
        if (event.type == BuffEventType::ProduceHarvest) ModuleControl::SLGModule->AddScorecard(ToInt(value));
    }
};
struct BuffParam_Value_NoScorecard : BuffParam_ValueData {
    void OnTriggerBuffAction(const BuffEvent& event) override {
        // Works by setting the rate to 0 when the scorecard is checked, and needs no parameters.
        if (event.type == BuffEventType::CheckScorecard) ModuleControl::SLGModule->SetScorecardRate(0);
    }
    string GetEffectDetail() override { return "不获得积分"; }
};
struct BuffParam_Value_GoldCoin : BuffParam_Value_Number {
    void OnTriggerBuffAction(const BuffEvent& event) override {
        // Unlike the item effects, this one pays at the start of production and not at the
        // harvest.
        if (event.type == BuffEventType::ProduceTimeStart) Give(event, ItemId::Coin, ToInt(value));
    }
    string GetEffectDetail() override { return Format("获得金币{0}", value); }
};
struct BuffParam_Value_GetItem : BuffParam_ValueData {
    void OnRead() override {
        itemId = GetString(0);
        count = GetInt(1);
    }
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type != BuffEventType::ProduceHarvest) return;
        TopMiddleMessage::Show(Format(Localized("额外获得：{0}x{1}"), NameOfItem(itemId), count));
        Give(event, itemId, count);
    }
    string itemId;
    int count = 0;
};
/// Some of what went into the product comes back.
struct BuffParam_Value_RawMat : BuffParam_ValueData {
    void OnRead() override { rawCount = GetInt(0); }
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type != BuffEventType::ProduceHarvest) return;
        const auto stuff = BuildingObject_CombineCfg::Instance()->GetData(event.produceSequenceData->combineId)->GetStuffList();
        // Each round draws anew and gives one piece, however much the recipe used. With rawCount 3
        // and stuff A and B it may bring A, A, B. The test for an empty list must stay ahead of
        // the draw, whose result is used at once.
        for (int i = 0; i < rawCount && !stuff.IsEmpty(); ++i) {
            const string itemId = ListEx::GetRandom(stuff)->ItemId;
            Give(event, itemId, 1);
            TopMiddleMessage::Show(Format(Localized("额外获得：{0}x1"), NameOfItem(itemId)));
        }
    }
    int rawCount = 0;
};
/// One of several goods that the player knows already.
struct BuffParam_Value_GetItem_Pro : BuffParam_ValueData {
    void OnRead() override {
        // On too few parameters the count stays 0 and the list empty, so the action later stops at
        // its own check.
        if (ValueCount() < 2) return LogError("参数不足，至少需要份数和一个道具ID");
        count = ToInt(GetNumber(0));
        itemIds = GetStringList(1);
    }
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type != BuffEventType::ProduceHarvest) return;
        if (itemIds.IsEmpty()) return LogError("道具ID列表为空");
        const string itemId =
            ListEx::GetRandom(itemIds.Where([](auto& id) { return ModuleControl::ItemModule->IsUnlockItem(id); }));
        // With nothing unlocked there is no id to give, and it ends without a gift or a message.
        if (itemId.empty()) return;
        Give(event, itemId, count);
        TopMiddleMessage::Show(Format(Localized("获得道具：<Icon=Item#{0}>{1} x{2}"), itemId, NameOfItem(itemId), count));
    }
    string GetEffectDetail() override {
        if (itemIds.IsEmpty()) return Format("获得{0}个随机道具", count);
        // An id without a row in the item table is shown as it is, since NameOfItem needs the row.
        return Format("获得[{0}]之一x{1}",
            Join(itemIds.Select([](auto& id) { return ItemCfg::Instance()->HasData(id) ? NameOfItem(id) : id; }), ","), count);
    }
    int count = 0;
    List<string> itemIds;
};
/// Work tires more, or less.
struct BuffParam_Value_HP : BuffParam_ValueData {
    void OnRead() override {
        targetType = GetStringEnum<UnitVitalityTargetType>(0);
        changeType = GetStringEnum<UnitVitalityChangeType>(1);
        changeValue = GetFloat(2);
    }
    void OnTriggerBuffAction(const BuffEvent& event) override {
        if (event.type != BuffEventType::CheckCostVitality || changeType == UnitVitalityChangeType::None) return;
        // With Self the buff works just for its owner; with another target it doesn't matter whose
        // work set it off.
        if (targetType == UnitVitalityTargetType::Self && event.ownerUnitId != event.triggerUnitId) return;
        ModuleControl::TownHallModule->ChangeCostVitalityPercent(
            (changeType == UnitVitalityChangeType::Reduce ? -changeValue : changeValue) * 100);
    }
    string GetEffectDetail() override {
        return Format("{0}工作时间{1}{2}%", targetType == UnitVitalityTargetType::Self ? "自身" : "团队",
            changeType == UnitVitalityChangeType::Add ? "增加" : "减少", changeValue * 100);
    }
    UnitVitalityTargetType targetType = UnitVitalityTargetType::None;
    UnitVitalityChangeType changeType = UnitVitalityChangeType::None;
    float changeValue = 0;
};

// Kinds that build on another one are still listed under the common base of conditions or effects.
// BuffParam_Value_Number has no line, as it just serves the others as a base.
DESCRIBE(BuffParam_Trigger_ProdTotal, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_ProdTotalPct, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_MembersCountN, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_MembersCountS, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_MembersCount, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_ProdAny, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_BuildingType, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_BuildingTypePro, BuffParam_TriggerData);
DESCRIBE(BuffParam_Trigger_BuildingTypeEff, BuffParam_TriggerData);
DESCRIBE(BuffParam_Value_Comp, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_AddComp, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_Scorecard, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_NoScorecard, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_GoldCoin, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_GetItem, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_RawMat, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_GetItem_Pro, BuffParam_ValueData);
DESCRIBE(BuffParam_Value_HP, BuffParam_ValueData);
