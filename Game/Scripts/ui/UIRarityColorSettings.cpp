#include "ui/UIRarityColorSettings.h"

DESCRIBE(UIRarityColorItemConfig, Object, type, color);
DESCRIBE(UIRarityColorSettings, BaseScriptableObject, colorConfigs);

Ref<UIRarityColorSettings> UIRarityColorSettings::Instance() { return SettingsOf<UIRarityColorSettings>("Config/UIRarityColorSettings"); }
Color UIRarityColorSettings::GetColor(UIRarityColorType type) const {
    const auto entry = colorConfigs.Find([=](auto& one) { return one->type == type; });
    return entry ? entry->color : Color();
}
