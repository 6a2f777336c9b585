/*
 * Reads condition and effect texts such as "RawMat#2" into objects whose class is chosen by the
 * kind in front, and runs a buff's group when an event comes. A run asks the conditions in list
 * order, stops at the first that fails, and otherwise hands the effects to the event's production
 * sequence, which decides what is carried out. The steps are written to the buff log.
 */
#include "config/items/BuffParam.h"
#include "frame/TestDebugLog.h"
#include "production/SLGDiskData.h"

DESCRIBE(BuffParam_TriggerData, BaseKeyData);
DESCRIBE(BuffParam_Trigger, BaseKeyData);
DESCRIBE(BuffParam_ValueData, BaseKeyData);
DESCRIBE(BuffParam_Value, BaseKeyData);

static float NumberOf(const string& text) {
    auto number = ParseNumber<float>(Trim(text));
    // Throws on a text like "much" instead of counting it as 0, so a wrong table is noticed.
    if (!number) throw Error("\"{0}\" is no number", text);
    return *number;
}
float BuffParam_TriggerData::GetNumber(int index) const { return NumberOf(GetString(index)); }
float BuffParam_ValueData::GetNumber(int index) const { return NumberOf(GetString(index)); }

/// The class of a kind: BuffParam_Trigger_ProdAny. None has no class.
template <class T> static Ref<T> ReadKind(const string& family, const string& kind, const List<string>& texts) {
    // The class is found by its name at run time, so a new kind needs an enum entry and a class
    // named to match. Hp is looked up with the ending _HP.
    auto* type = Class::Find(family + "_" + (kind == "Hp" ? "HP" : kind));
    if (!type) return nullptr;
    auto data = Cast<T>(type->make());
    // The kind is dropped, so index 0 in the data is its first parameter: "ProdTotal#1201#1202"
    // leaves "1201#1202".
    data->Init(Join(texts.Range(1, texts.Count()), "#"));
    return data;
}
void BuffParam_Trigger::OnInit(const List<string>& texts) {
    triggerType = GetStringEnum<BuffParam_TriggerType>(0);
    data = ReadKind<BuffParam_TriggerData>("BuffParam_Trigger", NameOf(triggerType), texts);
}
void BuffParam_Value::OnInit(const List<string>& texts) {
    valueType = GetStringEnum<BuffParam_ValueType>(0);
    data = ReadKind<BuffParam_ValueData>("BuffParam_Value", NameOf(valueType), texts);
}

void BuffParam::TriggerBuffEvent(const string& buffId, const BuffEvent& event) const {
    TestDebugLog::BuffLog([&] {
        return Format("[Buff触发检查] BuffID: {0}, 事件类型: {1}, 分组索引: {2}, 建筑UID: {3}, 单位ID: {4}", buffId, event.type,
            groupIndex, event.buildUId, event.ownerUnitId);
    });
    if (triggers.IsEmpty())
        TestDebugLog::BuffLog([&] { return Format("[Buff触发检查] BuffID: {0} - 没有触发条件，默认触发", buffId); });
    List<string> results;
    for (auto& trigger : triggers) {
        const bool holds = trigger->CheckIsTrigger(event, groupIndex);
        const string result = Format("条件{0}[{1}] {2} - {3}", results.Count() + 1, trigger->triggerType,
            trigger->GetTriggerConditionDetail(), holds ? "满足" : "不满足");
        results.Add((holds ? "✓ " : "✗ ") + result);
        TestDebugLog::BuffLog([&] { return Format("[Buff触发检查] BuffID: {0} - {1}", buffId, result); });
        if (!holds)
            return TestDebugLog::BuffLog([&] {
                return Format("[Buff未触发] BuffID: {0} - 触发条件不满足\n条件检查结果:\n{1}", buffId, Join(results, "\n"));
            });
    }
    TestDebugLog::BuffLog(
        [&] { return Format("[Buff触发成功] BuffID: {0} - 所有条件满足，触发效果，效果数量: {1}", buffId, values.Count()); });
    // What comes back is run, not values itself. The event must carry its produceSequenceData
    // here, also when the group has no conditions.
    for (auto& value : event.produceSequenceData->CheckTriggerActionValues(event.ownerUnitId, groupIndex, values)) {
        TestDebugLog::BuffLog([&] {
            return Format("[Buff效果执行] BuffID: {0} - 执行效果: {1} {2}", buffId, value->valueType, value->GetEffectDetail());
        });
        value->TriggerBuffAction(event);
    }
}
