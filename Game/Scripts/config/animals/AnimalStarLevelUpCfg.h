#pragma once
#include "config/CSVConfig.h"

/// A friend's stars, and the item that brings them.
struct AnimalStarLevelUpVO : Object { string NpcUnit, NeedItem; };
struct AnimalStarLevelUpCfg : CSVConfig<AnimalStarLevelUpVO, AnimalStarLevelUpCfg> {
    static constexpr const char* File = "Config/Animal/AnimalStarLevelUp";
    void OnParserEndHandle() override;
    string GetUnitId(const string& itemId) const { return ItemLinkUnit.Get(itemId); }
    Dictionary<string, string> ItemLinkUnit;
};
