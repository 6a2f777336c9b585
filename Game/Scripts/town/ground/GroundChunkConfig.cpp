#include "town/ground/GroundChunkConfig.h"
#include "config/town/BuildingObjectCfg.h"

DESCRIBE(GroundChunkLayerConfig, Object, buildingTagId);
DESCRIBE(GroundChunkConfig, SettingsAsset, chunkSize, atlasTextureSize, mobileAtlasTextureSize, defaultGroundMaskTexturePath, layerConfigs);

int GroundChunkLayerConfig::LayerIndex() const {
    auto tags = BuildingObject_TagCfg::Instance();
    return tags->HasData(buildingTagId) ? tags->GetData(buildingTagId)->BlendGroundMask : 0;
}

Ref<GroundChunkConfig> GroundChunkConfig::Instance() {
    static PerGame<Ref<GroundChunkConfig>> instance;
    auto& config = instance.Get();
    if (config) return config;
    config = Load<GroundChunkConfig>("Config/GroundChunkConfig");
    const string problem = config ? config->ValidateConfig() : "没有找到Config/GroundChunkConfig";
    if (!problem.empty()) {
        LogError("GroundChunkConfig: {0}", problem);
        config = New<GroundChunkConfig>();
    }
    return config;
}

string GroundChunkConfig::ValidateConfig() const {
    if (chunkSize.x < 1 || chunkSize.y < 1) return "区块大小必须大于0";
    if (mobileAtlasTextureSize < 0) return "移动端贴图尺寸不能为负数";
    if (atlasTextureSize < 1 || TileTextureSize() < 1) return "贴图尺寸必须大于0";
    return {};
}
int GroundChunkConfig::TileTextureSize() const { return (mobileAtlasTextureSize >= 1 ? mobileAtlasTextureSize : atlasTextureSize) / std::max(chunkSize.x, chunkSize.y); }

Point2D GroundChunkConfig::WorldToChunkCoord(Point2D cell) const {
    auto first = [](int at, int size) { return size * int(std::floor(float(at) / float(size))); };
    return {first(cell.x, chunkSize.x), first(cell.y, chunkSize.y)};
}

int GroundChunkConfig::GetLayerIndexByGroundId(const string& groundId) const {
    auto table = BuildingObjectSceneInfoCfg::Instance();
    if (!table->HasData(groundId)) return 0;
    auto layer = layerConfigs.Find([tag = table->GetData(groundId)->BuildingTag](auto& one) { return one->buildingTagId == tag; });
    return layer ? layer->LayerIndex() : 0;
}
