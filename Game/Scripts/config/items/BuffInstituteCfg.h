#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct BuffVO;

/// What the academy can study for a building, and what each step costs.
struct BuffInstituteVO : Object {
    Ref<::BuffVO> BuffVO() const;
    Ref<ItemCount> GetUnlockCondition(int buffStage) const {
        return buffStage >= 0 && buffStage < UnlockCondition.Count() ? UnlockCondition[buffStage] : nullptr;
    }
    const List<List<Ref<ItemCount>>>& GetNeedItems() const { return NeedItems; }
    List<string> GetNeedItemIds() const;
    List<Ref<ItemCount>> GetNeedItemsByStage() const;    // of the next step; none when all is known

    string OrderId, BuffId;
    int UnlockLevel = 0, UnlockLiv = 0;
    List<Ref<ItemCount>> UnlockCondition;    // another study, and how far it must be: for each step
    float PerBuffValue = 0;
    bool IsPercent = false;
    List<List<Ref<ItemCount>>> NeedItems;
};
struct BuffInstituteCfg : CSVConfig<BuffInstituteVO, BuffInstituteCfg> {
    static constexpr const char* File = "Config/Buff/BuffInstitute";
    Ref<BuffInstituteVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    List<Ref<BuffInstituteVO>> GetVOsByBuildingId(const string& buildingId) {
        ConfigList();
        return buildingVOMap.Get(buildingId);
    }
    Ref<BuffInstituteVO> GetBuffVOByBuffId(const string& buffId) {
        ConfigList();
        return buffVOMap.Get(buffId);
    }
private:
    Dictionary<string, Ref<BuffInstituteVO>> buffVOMap;
    Dictionary<string, List<Ref<BuffInstituteVO>>> buildingVOMap;
};

/// What the temple gives for a while. Its key is the buff.
struct BuffResearchLabVO : Object {
    string Id, LinkBuffId, BuffName;
    List<Ref<ItemCount>> NeedItems;
};
struct BuffResearchLabCfg : CSVConfig<BuffResearchLabVO, BuffResearchLabCfg> {
    static constexpr const char* File = "Config/Buff/BuffResearchLab";
    Ref<BuffResearchLabVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    Ref<BuffResearchLabVO> GetDataByBuffId(const string& buffId) { return HasData(buffId) ? GetData(buffId) : nullptr; }
};
