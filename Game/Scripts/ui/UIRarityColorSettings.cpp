#include "ui/UIRarityColorSettings.h"

DESCRIBE(UIRarityColorItemConfig, Object, type, color);
DESCRIBE(UIRarityColorSettings, BaseScriptableObject, colorConfigs);

Ref<UIRarityColorSettings> UIRarityColorSettings::Instance() {
    static PerGame<Ref<UIRarityColorSettings>> instance;
    if (!instance) instance = Load<UIRarityColorSettings>("Config/UIRarityColorSettings");
    return instance;
}
Color UIRarityColorSettings::GetColor(UIRarityColorType type) const {
    const auto entry = colorConfigs.Find([=](auto& one) { return one->type == type; });
    return entry ? entry->color : Color();
}
