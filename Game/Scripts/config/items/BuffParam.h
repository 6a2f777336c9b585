/*
 * Models a buff's groups: conditions that are asked when something happens in production, and
 * effects that follow when they hold. A condition or effect is a thin wrapper with its kind and a
 * data object; the wrapper forwards calls, and the data class of that kind overrides the virtual
 * functions. Where the kind has no class, data stays null and the wrapper answers by itself.
 * BuffParam ties both lists together for one group.
 */
#pragma once
#include "config/ConfigUtil.h"

struct BaseCombineData;
struct BuffParam_Value;

ENUM(BuffEventType, ProduceTimeStart, ProduceHarvest, CostUnitVitality, CheckCostVitality, CheckScorecard);
ENUM(BuffParam_TriggerType, None, ProdTotal, ProdTotalPct, MembersCountN, MembersCountS, MembersCount, ProdAny, BuildingType,
    BuildingTypePro, BuildingTypeEff);
ENUM(BuffParam_ValueType, None, Comp, Scorecard, GoldCoin, GetItem, RawMat, GetItem_Pct, Hp, NoScorecard, AddComp, GetItem_Pro);
ENUM(BuildingCombineType, None, YuanLiao, JiaGong, XiaoFei);
ENUM(UnitVitalityTargetType, None, Self, Team);
ENUM(UnitVitalityChangeType, None, Reduce, Add);

/// What happened, where, and whose buff it is.
struct BuffEvent {
    BuffEventType type = BuffEventType::ProduceTimeStart;
    string buildUId, ownerUnitId;
    Ref<BaseCombineData> produceSequenceData;
    string triggerUnitId;    // who caused it; empty: nobody
};

/// A condition. Each kind has a class of its own.
struct BuffParam_TriggerData : BaseKeyData {
    int GetMatchLevel(const string& buildingId, const string& combineId) { return OnGetMatchLevel(buildingId, combineId); }
    bool IsAnyBuilding() { return CheckAnyBuilding(); }
    bool CheckIsTrigger(const BuffEvent& event, int groupIndex) { return OnCheckIsTrigger(event, groupIndex); }

    // These defaults equal what the wrapper answers without data: level 1, any building, condition
    // holds. A kind overrides just what it limits. Changing one side alone would make a kind
    // without overrides differ from None.
    virtual int OnGetMatchLevel(const string& buildingId, const string& combineId) { return 1; }
    virtual bool CheckAnyBuilding() { return true; }
    virtual bool OnCheckIsTrigger(const BuffEvent& event, int groupIndex) { return true; }
    virtual string GetConditionDetail() { return {}; }
protected:
    float GetNumber(int index) const;    // a table with anything else there is wrong
};
/// "ProdTotal#1201#1202": a kind, and what it reads.
struct BuffParam_Trigger : BaseKeyData {
    void OnInit(const List<string>& texts) override;
    int GetMatchLevel(const string& buildingId, const string& combineId) const {
        return data ? data->GetMatchLevel(buildingId, combineId) : 1;
    }
    bool IsAnyBuilding() const { return !data || data->IsAnyBuilding(); }
    bool CheckIsTrigger(const BuffEvent& event, int groupIndex) const { return !data || data->CheckIsTrigger(event, groupIndex); }
    string GetTriggerConditionDetail() const { return data ? data->GetConditionDetail() : string(); }
    BuffParam_TriggerType triggerType = BuffParam_TriggerType::None;
    Ref<BuffParam_TriggerData> data;
};

/// An effect, likewise.
struct BuffParam_ValueData : BaseKeyData {
    void TriggerBuffAction(const BuffEvent& event) { OnTriggerBuffAction(event); }
    virtual void OnTriggerBuffAction(const BuffEvent& event) {}
    virtual string GetEffectDetail() { return {}; }
protected:
    float GetNumber(int index) const;
};
struct BuffParam_Value : BaseKeyData {
    void OnInit(const List<string>& texts) override;
    void TriggerBuffAction(const BuffEvent& event) const {
        // An effect without data does nothing, but it keeps its place in the list and is counted
        // in the log.
        if (data) data->TriggerBuffAction(event);
    }
    string GetEffectDetail() const { return data ? data->GetEffectDetail() : string(); }
    BuffParam_ValueType valueType = BuffParam_ValueType::None;
    Ref<BuffParam_ValueData> data;
};

/// When all conditions hold, all effects happen.
struct BuffParam : Object {
    void TriggerBuffEvent(const string& buffId, const BuffEvent& event) const;
    // Place of the group in its row, counted from 0: BuffParam2 has 1, even when the first group
    // was dropped for want of effects. Conditions and the production sequence receive it.
    int groupIndex = 0;
    List<Ref<BuffParam_Trigger>> triggers;
    List<Ref<BuffParam_Value>> values;
};
