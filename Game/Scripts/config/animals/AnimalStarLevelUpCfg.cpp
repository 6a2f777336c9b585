#include "config/animals/AnimalStarLevelUpCfg.h"

DESCRIBE(AnimalStarLevelUpVO, Object, NpcUnit, NeedItem);
DESCRIBE(AnimalStarLevelUpCfg, BaseConfig);

void AnimalStarLevelUpCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    ItemLinkUnit.Clear();
    for (auto& row : ConfigList()) ItemLinkUnit[row->NeedItem] = row->NpcUnit;
}
