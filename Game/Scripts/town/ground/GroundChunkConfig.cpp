/*
 * Loads the ground's chunk settings and keeps them. A missing asset or a side below 1 is logged
 * and replaced by the defaults, 32 by 32 cells, so callers can divide by the size.
 */
#include "town/ground/GroundChunkConfig.h"

DESCRIBE(GroundChunkConfig, SettingsAsset, chunkSize, defaultGroundMaskTexturePath);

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

string GroundChunkConfig::ValidateConfig() const { return chunkSize.x < 1 || chunkSize.y < 1 ? "区块大小必须大于0" : ""; }
