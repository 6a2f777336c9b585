/*
 * Picks the main and the mask picture for a cell with a die seeded from the cell and randomSeed
 * alone, so a redraw gives the same pictures and no choice has to be saved.
 */
#include "town/ground/GroundObjectConfig.h"

DESCRIBE(AutoMapTextureRandomConfig, Object, texturePath, probability);
DESCRIBE(GroundObjectData, Object, groundId, showGroundId, linkGroundIds, ownerSpritePath, optimizedSpritePath,
    autoMapTextureRandomConfigList, maskMapTexturePathList, maskChamferPath, onOneTexturePathList, randomPrefabsConfig,
    randomSeed);
DESCRIBE(GroundObjectConfig, SettingsAsset, data);

// The sum becomes unsigned before 1 is added in 64 bits, so -1 leads to 4294967296 and not to 0.
// Cells with equal sums share their roll, such as (0, 1000) and (1, 0).
static Dice DiceOf(Point2D cell, int seed) {
    return Dice{(unsigned long long)(unsigned(cell.x * 1000 + cell.y + seed) + 1ull) * 0x9E3779B97F4A7C15ull};
}

string GroundObjectData::GetMainTexturePath(Point2D cell) const {
    auto variant = SelectRandomTexture(cell, autoMapTextureRandomConfigList);
    return variant && !variant->texturePath.empty() ? variant->texturePath : ownerSpritePath;
}
Ref<AutoMapTextureRandomConfig> GroundObjectData::SelectRandomTexture(
    Point2D cell, const List<Ref<AutoMapTextureRandomConfig>>& variants) const {
    // Probabilities are weights and need not add up to 100. With 100, 0 and 300, a roll of 0.5
    // gives 200 of 400: the first variant takes it to 100, the second is skipped, the third takes
    // it below 0 and is chosen.
    const float sum = variants.Sum([](auto& variant) { return std::max(variant->probability, 0.0f); });
    if (sum <= 0) return nullptr;
    float left = sum * DiceOf(cell, randomSeed).Roll(0.0f, 1.0f);
    for (auto& variant : variants)
        if (variant->probability > 0 && (left -= variant->probability) <= 0) return variant;
    return variants.Find([](auto& variant) { return !variant->texturePath.empty(); });
}
string GroundObjectData::GetMaskTexturePath(Point2D cell) const {
    if (maskMapTexturePathList.Count() < 2) return maskMapTexturePathList.IsEmpty() ? string() : maskMapTexturePathList[0];
    return maskMapTexturePathList[DiceOf(cell, randomSeed).Roll(0, maskMapTexturePathList.Count())];
}
Ref<GroundObjectData> GroundObjectData::Clone() const { return FromJson<Ref<GroundObjectData>>(ToJson(*this)); }
bool GroundObjectConfig::ValidateConfig() const {
    if (!data) LogError("GroundObjectConfig: data不能为空 - {0}", Name());
    return bool(data);
}
