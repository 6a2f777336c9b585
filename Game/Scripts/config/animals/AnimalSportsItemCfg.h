/*
 * Describes the races and the values their columns may take.
 */
#pragma once
#include "config/CSVConfig.h"

// Declared with its underlying type, so the fields below can hold it without the header that lists
// its names.
enum class AnimalAttributeType : int;

ENUM(CompetitionRunningTrackType, None, NormalTrack, SandTrack, MudTrack, SnowTrack);
ENUM(CompetitionRunningType, None, Normal, Weighted, Mud);
NAMES(SportsItemId, Skiing, MudRunning, PumpkinTossing, TubPaddling, PaperAirplaneThrowing, TyreRolling);

/// What a race is about: its ground, how the friends run, and what they need for it.
struct AnimalSportsItemItemVO : Object {
    List<AnimalAttributeType> GetAttributes() const;
    string SportsItemEnum, Name;
    CompetitionRunningTrackType RunningTrack = CompetitionRunningTrackType::None;
    CompetitionRunningType RunningType = CompetitionRunningType::None;
    // Zero instead of a name, since the names aren't known here.
    AnimalAttributeType Attribute1{}, Attribute2{};
    string ClimateId;
};
struct AnimalSportsItemCfg : CSVConfig<AnimalSportsItemItemVO, AnimalSportsItemCfg> {
    static constexpr const char* File = "Config/Animal/AnimalSportsItem";
    string GetSportsItemName(const string& id) { return GetData(id)->Name; }
};
