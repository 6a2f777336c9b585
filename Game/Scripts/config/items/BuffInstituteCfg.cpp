#include "config/items/BuffInstituteCfg.h"

DESCRIBE(BuffInstituteVO, Object, BuffId, UnlockLevel, UnlockLiv);
DESCRIBE(BuffInstituteCfg, BaseConfig);
DESCRIBE(BuffResearchLabVO, Object, Id, LinkBuffId, BuffName, NeedItems);
DESCRIBE(BuffResearchLabCfg, BaseConfig);

Ref<BuffInstituteVO> BuffInstituteCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    key = row->BuffId;
    return row;
}
