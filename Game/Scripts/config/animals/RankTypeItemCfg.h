#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"

/// The leagues of the friends' races.
struct RankTypeItemVO : Object {
    ::RankType RankType = ::RankType::None;
    string Name;
    List<Ref<ItemCount>> RankReward;
};
struct RankTypeItemCfg : CSVConfig<RankTypeItemVO, RankTypeItemCfg> {
    static constexpr const char* File = "Config/Animal/RankTypeItem";
    string GetRankTypeName(RankType rankType) { return HasData(NameOf(rankType)) ? GetData(NameOf(rankType))->Name : string(); }
};
