#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

/// What the academy can teach, and from when on.
struct BuffInstituteVO : Object {
    string BuffId;
    int UnlockLevel = 0, UnlockLiv = 0;
};
struct BuffInstituteCfg : CSVConfig<BuffInstituteVO, BuffInstituteCfg> {
    static constexpr const char* File = "Config/Buff/BuffInstitute";
    Ref<BuffInstituteVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
};

/// What the temple gives for a while.
struct BuffResearchLabVO : Object {
    string Id, LinkBuffId, BuffName;
    List<Ref<ItemCount>> NeedItems;
};
struct BuffResearchLabCfg : CSVConfig<BuffResearchLabVO, BuffResearchLabCfg> {
    static constexpr const char* File = "Config/Buff/BuffResearchLab";
    Ref<BuffResearchLabVO> GetDataByBuffId(const string& buffId) { return ConfigList().Find([&](auto& row) { return row->LinkBuffId == buffId; }); }
};
