/*
 * Gives the wish table's file and the shape of its rows, which are found by their Id.
 */
#pragma once
#include "config/CSVConfig.h"
#include "well/WellDiskData.h"

/// What a wish costs.
struct WishVO : Object {
    string Id;
    int Price = 0;
    WellMood Mood = WellMood::Calm;
};
struct WishCfg : CSVConfig<WishVO, WishCfg> {
    static constexpr const char* File = "Config/Well/Wish";
    Ref<WishVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};
