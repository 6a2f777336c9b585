/*
 * Lets weather come and go by the hour. CheckClimateTrigger draws one trigger at random from those
 * whose period and own condition fit, then ends the running ones whose period is over. A trigger
 * leads to climates, and a climate to a screen and a scene effect in EffectModule. The list
 * running keeps the triggers in the order they came; its last one decides whether more may be
 * drawn, and is what scripts see.
 */
#include "scene/ClimateModule.h"
#include "config/town/ClimateCfg.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/TumbroSceneInput.h"
#include "script/Script.h"
#include "util/ListEx.h"

SUPPLY(ClimateModule);

constexpr const char* ClimateCameraEffPrefix = "ClimateCameraEff_";
constexpr const char* ClimateSceneEffPrefix = "ClimateSceenEff_";

static Ref<ClimateTriggerControlVO> RowOf(const string& triggerId) {
    return ClimateTriggerControlCfg::Instance()->GetData(triggerId);
}

void ClimateModule::CheckClimateTrigger() {
    const auto input = TumbroSceneInput::Instance();
    if (!input || !input->GetMainSceneIsActive()) return;
    const int hour = DayNightModule->GetDayNightTimeH();
    Log("CheckClimateTrigger:{0}", hour);
    // Just the last trigger is asked whether another may join it. The empty list is tested first,
    // so no row is looked up for an empty id.
    if (running.IsEmpty() || RowOf(TriggerClimateCache())->Overlayable) {
        auto candidates = ClimateTriggerControlCfg::Instance()
                              ->ConfigList()
                              .Where([&](auto& row) {
            return row->Period->isOnTime(hour) && row->IsTriggerOn();
        }).Select([](auto& row) { return row->ClimateTriggerId; });
        // With Breeze running and Rain now possible too, Breeze is ended and leaves the draw, so
        // the weather really changes. A lone candidate that already runs stays, as
        // StartClimateTrigger returns at once for it.
        if (const string last = TriggerClimateCache(); candidates.Count() > 1 && candidates.Contains(last)) {
            candidates.Remove(last);
            End(last);
        }
        if (!candidates.IsEmpty()) StartClimateTrigger(ListEx::GetRandom(candidates));
    }
    // Goes through a copy, because End takes ids out of running.
    for (auto& one : List(running))
        if (!RowOf(one)->Period->isOnTime(hour)) End(one);
}

void ClimateModule::StartClimateTrigger(const string& triggerId, const Ref<Entity>& parent) {
    if (running.Contains(triggerId)) return;
    if (!ClimateTriggerControlCfg::Instance()->HasData(triggerId)) return LogError("there is no weather {0}", triggerId);
    running.Add(triggerId);
    for (auto& climate : RowOf(triggerId)->ClimateIdList) StartClimateById(climate, parent);
}
void ClimateModule::StartClimateById(const string& climateId, const Ref<Entity>& parent) {
    const auto row = ClimateCfg::Instance()->GetData(climateId);
    // An empty name means that the climate has no effect of that kind.
    if (!row->ScreenEffectName.empty())
        EffectModule->AddCameraEffect(ClimateCameraEffPrefix + row->ScreenEffectName, row->ScreenEffectName);
    if (!row->SceneEffectName.empty())
        EffectModule->AddSceneEffect(ClimateSceneEffPrefix + row->SceneEffectName, row->SceneEffectName, parent);
}

bool ClimateModule::IsOn(const string& climateId) const {
    return running.Any([&](auto& one) { return RowOf(one)->ClimateIdList.Contains(climateId); });
}

/// What another trigger shows too, stays.
void ClimateModule::End(string triggerId) {    // a copy: the list loses its own here
    // Must come before the loop: IsOn would otherwise find the ending trigger itself, and its
    // effects would stay.
    running.Remove(triggerId);
    for (auto& climate : RowOf(triggerId)->ClimateIdList) {
        if (IsOn(climate)) continue;
        const auto row = ClimateCfg::Instance()->GetData(climate);
        if (!row->ScreenEffectName.empty()) EffectModule->RemoveCameraEffect(ClimateCameraEffPrefix + row->ScreenEffectName);
        if (!row->SceneEffectName.empty()) EffectModule->RemoveSceneEffect(ClimateSceneEffPrefix + row->SceneEffectName);
    }
}
void ClimateModule::EndClimateTrigger() {
    if (!running.IsEmpty()) End(running.Last());
}
void ClimateModule::ClearClimate() {
    while (!running.IsEmpty()) EndClimateTrigger();
}

/// let weather Drizzle: if it may come at this hour
static const ScriptWish change("weather", [](const string& climateId) {
    // A script's wish passes over IsTriggerOn and the draw: the first row with a Rate above 0 that
    // fits the hour is started.
    const int hour = ModuleControl::DayNightModule->GetDayNightTimeH();
    for (auto& row : ClimateTriggerControlCfg::Instance()->ConfigList())
        if (row->Rate > 0 && row->Period->isOnTime(hour) && row->ClimateIdList.Contains(climateId))
            return ModuleControl::ClimateModule->StartClimateTrigger(row->ClimateTriggerId);
    throw Error("there is no {0} at {1} o'clock", climateId, hour);
});
/// expect weather = "Drizzle": also "Breeze"; none while the sun or the moon shines
static const ScriptEye weather("weather", [](const string&) -> Value {
    const string last = ModuleControl::ClimateModule->TriggerClimateCache();
    return last.empty() ? Value() : Value(Join(RowOf(last)->ClimateIdList, ","));
});
