#pragma once
#include "modules/BaseModule.h"

/// The weather. Each hour of the island petals may begin to fly, or rain to fall; what has come stays until its own time is over.
struct ClimateModule : BaseModule {
    void CheckClimateTrigger();    // an hour has begun
    void StartClimateTrigger(const string& triggerId,
        const Ref<Entity>& parent = nullptr);    // parent: of the effects on the ground; none: the island's
    void StartClimateById(const string& climateId, const Ref<Entity>& parent = nullptr);
    void EndClimateTrigger();    // the one that came last
    void ClearClimate();         // all
    void OnPlayerLeft() override { ClearClimate(); }

    /// The trigger that came last; empty: the sun shines.
    string TriggerClimateCache() const { return running.IsEmpty() ? string() : running.Last(); }
    bool IsOn(const string& climateId) const;

private:
    void End(string triggerId);
    List<string> running;    // in the order in which they came
};
