/*
 * Turns active buffs into numbers that other systems use: changed amounts and times, shares, a
 * chance of double harvest, and events for the talents of helpers. The stage reached decides how
 * much each buff adds, and a buff with targets can be limited to certain buildings. Nothing here
 * changes a buff.
 */
#include "animals/AnimalModule.h"
#include "animals/AnimData.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/TestDebugLog.h"
#include "items/BuffModule.h"
#include "localization/LocalizationManager.h"
#include "production/SLGDiskData.h"
#include "ui/TopMiddleMessage.h"

// Shares are summed, not multiplied: a time of 60 with shares of 0.2 and 0.3 becomes 30. For other
// types the plain buffs act first, each on the result of the one before, then the shares: 10
// raised to 11 with a share of 0.25 gives 13.75, rounded up to 14.
float BuffModule::GetBuffValueByType(BuffType type, float baseValue, const List<string>& buildingIds) const {
    const auto buffs = GetActiveBuffListByType(type).Where([&](auto& buff) {
        return !buff->HasTarget() || buildingIds.IsEmpty() ||
               buildingIds.Any([&](auto& id) { return buff->TargetBuildingId.Contains(id); });
    });
    // Without a buff the base comes back as it is, not even rounded up.
    if (buffs.IsEmpty()) return baseValue;
    float value = baseValue, share = 0;
    for (auto& buff : buffs) {
        if (buff->IsPercent) share += buff->CalculateBuffPercentage(GetBuffStage(buff->BuffId));
        else value = buff->CalculateBuffValuePerStage(value, GetBuffStage(buff->BuffId));
    }
    if (IsAccelerateType(type)) return std::max(1 - share, 0.0f) * baseValue;    // a time is never less than none
    const float result = std::ceil(value * (1 + share));
    TestDebugLog::BuffLog([&] { return Format("Buff [{0}] {1} => {2}", type, baseValue, result); });
    return result;
}

// The sum alone, with no base and for all targets. Percentages come out as fractions: 5 percent at
// stage 3 adds 0.15, while a plain 5 adds 15.
float BuffModule::GetBuffValueByType(BuffType type) const {
    float sum = 0;
    for (auto& buff : GetActiveBuffListByType(type))
        sum += (buff->IsPercent ? buff->PerValue / 100 : buff->PerValue) * float(GetBuffStage(buff->BuffId));
    return sum;
}

// buildingId is the kind of building from the config, as in TargetBuildingId, not the uid of one
// that stands in the town.
float BuffModule::GetBuffPercentageByType(BuffType type, const string& buildingId) const {
    float share = 0;
    for (auto& buff : GetActiveBuffListByType(type))
        if (!buff->HasTarget() || buff->TargetBuildingId.Contains(buildingId))
            share += buff->CalculateBuffPercentage(GetBuffStage(buff->BuffId));
    Log("<color=#D9D919>Buff: [{0}_{1}] </color> 百分比: {2}", type,
        BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName, share);
    return share;
}

int BuffModule::CheckDoubleProducePercentage(BuffType type, const string& buildingId, int baseCount) const {
    const float share = GetBuffPercentageByType(type, buildingId);
    // The first test is needed: a roll of exactly 0 is not above a share of 0 and would double the
    // harvest without any buff. A share of 1 or more doubles every time.
    if (share <= 0 || Random(0.0f, 1.0f) > share) return baseCount;
    TopMiddleMessage::Show(Format(Localized("双倍收获！（{0}%）"), std::ceil(share * 100)));
    return baseCount * 2;
}

void BuffModule::TriggerBuffEvent(
    BuffEventType type, const string& buildUId, const Ref<BaseCombineData>& produceSequenceData, const string& triggerUnitId) {
    if (!produceSequenceData) return;
    List<string> helpers;
    // An animal that is listed twice in the work answers only once.
    for (auto& unitId : produceSequenceData->GetUnits()) helpers.AddOnce(unitId);
    for (auto& unitId : helpers) {
        auto animal = AnimalModule->GetAnimalData(unitId);
        if (!animal) continue;
        const auto talent = animal->GetAnimalTalentData();
        const auto buff = talent ? talent->GetBuffVO() : nullptr;
        if (!buff) {
            LogError("AnimalTalentData is null for animal: {0}  {1}", unitId, talent ? talent->TalentParameter : string());
            continue;
        }
        for (auto& group : buff->BuffParams)
            group->TriggerBuffEvent(buff->BuffId, {type, buildUId, unitId, produceSequenceData, triggerUnitId});
    }
}
