/*
 * Holds what a buff is, where it comes from and how its strength is reckoned from its stage. The
 * simple sums are done here, while the rounding, the texts and the matching with buildings are in
 * the source file. The table adds a list of buildings, gathered from the rows once they are
 * parsed.
 */
#pragma once
#include "config/CSVConfig.h"

struct BuffParam;
struct Sprite;

// Accelerate is the sum of the five from Accelerate_Produce to Accelerate_Obstacle: 4 + 8 + 16 +
// 32 + 64 = 124. The 125 and 126 after it are no single bits and share those of Accelerate, so
// compare them as whole values.
ENUM(BuffType, None = 0, DoubleProduce_Build = 1, DoubleProduce_Farm = 2, Accelerate_Produce = 4, Accelerate_Ship = 8,
    Accelerate_Farm = 16, Accelerate_Build = 32, Accelerate_Obstacle = 64, Accelerate = 124,
    CompletionPercentageByProduction = 125, ProduceTimeStart = 126, Income = 128, Capacity_Store = 256, Capacity_Market = 512,
    Accelerate_Processing = 1024, Experience = 2048, SpecialOrder = 4096, BuffParam = 8192);
// GetBuffSource uses these as indexes into its names, so keep the order.
ENUM(BuffSource, None, MonthlyCard, BattlePass, Institute, Research, TownHall, AnimalTalent, Favorability);

/// Something that makes the player's work easier, in steps.
struct BuffVO : Object {
    Ref<Sprite> GetIcon() const;
    string GetDescription() const;
    int Duration_S() const { return Duration * 60; }
    string GetBuffSource() const;
    bool HasTarget() const { return !TargetBuildingId.IsEmpty(); }
    string GetBuffTypeName() const;
    float GetInitialValue() const { return PerValue; }
    float CalculateBuffValuePerStage(float currentValue, int stage) const;
    // A fraction, not a percentage: PerValue 5 at stage 3 gives 0.15. It grows with the stage even
    // if IsDynamic is false.
    float CalculateBuffPercentage(int stage) const { return IsPercent ? PerValue * 0.01f * float(stage) : 0; }
    string ValueDesc() const;
    // How far it concerns a building or a recipe there: 2 fully, 1 partly, 0 not
    int GetMatchBuildingLevel(const string& buildingId) const { return GetMatchLevel(buildingId, ""); }
    int GetMatchCombineLevel(const string& combineId) const;
    int GetMatchLevel(const string& buildingId, const string& combineId) const;

    string BuffId;
    ::BuffType BuffType = ::BuffType::None;
    string BuffName, Description;
    ::BuffSource BuffSource = ::BuffSource::None;
    List<string> TargetBuildingId;
    float PerValue = 0;    // of each step
    bool IsPercent = false, IsDynamic = false;
    int MaxStage = 0;
    int Duration = 0;    // minutes
    string Icon, BuffEffectDesc;
    bool IsTimeAdditive = false;
    // Stays empty unless BuffType is BuffParam.
    List<Ref<::BuffParam>> BuffParams;    // of those that answer to events
};
struct BuffCfg : CSVConfig<BuffVO, BuffCfg> {
    static constexpr const char* File = "Config/Buff/Buff";
    Ref<BuffVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    List<string> institutes;    // the buildings that the academy helps
};
