/*
 * Turns a line of the wish table into a row, with Id as its key.
 */
#include "well/WishCfg.h"

DESCRIBE(WishCfg, BaseConfig);

Ref<WishVO> WishCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = New<WishVO>();
    row->Id = key = line.GetString("Id");
    row->Price = line.GetInt("Price");
    row->Mood = line.GetStringEnum<WellMood>("Mood");
    return row;
}
