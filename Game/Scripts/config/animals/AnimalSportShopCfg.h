#pragma once
#include "config/animals/RankType.h"
#include "config/items/ShopCfg.h"

/// What the medals of the races buy.
struct AnimalSportShopVO : BaseShopItemVO {
    string WhatIsMissing() const override;
    RankType UnlockRankType = RankType::None;    // from this league on
};
struct AnimalSportShopCfg : BaseShopCfg<AnimalSportShopVO, AnimalSportShopCfg> {
    static constexpr const char* File = "Config/Animal/AnimalSportShop";
};
