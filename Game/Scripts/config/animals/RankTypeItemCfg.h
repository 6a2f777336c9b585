/*
 * Answers for a league's name, icon and rewards by turning the league into its enum name and
 * looking up the row under that key.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/animals/RankType.h"

/// What a league is called, and what it gives to those who reach it.
struct RankTypeItemVO : Object {
    Ref<Sprite> GetIcon() const;
    ::RankType RankType = ::RankType::None;
    string Name;
    List<Ref<ItemCount>> RankReward;
};
struct RankTypeItemCfg : CSVConfig<RankTypeItemVO, RankTypeItemCfg> {
    static constexpr const char* File = "Config/Animal/RankTypeItem";
    Ref<RankTypeItemVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    // The row is used without a check, so the table needs one for the league asked for.
    string GetRankTypeName(RankType rankType) { return GetData(NameOf(rankType))->Name; }
    Ref<Sprite> GetRankTypeIcon(RankType rankType) { return GetData(NameOf(rankType))->GetIcon(); }
    List<Ref<ItemCount>> GetRankReward(RankType rankType) { return GetData(NameOf(rankType))->RankReward; }
};
