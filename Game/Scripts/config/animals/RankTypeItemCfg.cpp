/*
 * Gives a league's row its picture and files the row under the league's enum name, which is the
 * key that the header's getters look up.
 */
#include "config/animals/RankTypeItemCfg.h"
#include "resources/Resources.h"

DESCRIBE(RankTypeItemVO, Object, RankType, Name, RankReward);
DESCRIBE(RankTypeItemCfg, BaseConfig);

Ref<Sprite> RankTypeItemVO::GetIcon() const { return Load<Sprite>("Icon/RankType/" + NameOf(RankType)); }
Ref<RankTypeItemVO> RankTypeItemCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    key = NameOf(row->RankType);
    return row;
}
