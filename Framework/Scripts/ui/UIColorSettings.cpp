/*
 * Looks up colours and materials by their purpose and paints controls with them. A UIColorItem
 * finds its image and label when it wakes and paints itself whenever it is enabled, with the entry
 * that the shared settings hold for its type. Giving it another type paints it again at once in
 * the same way.
 */
#include "ui/UIColorSettings.h"
#include "graphics/Material.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(UIColorItemConfig, Object, type, color, material);
DESCRIBE(UIColorSettings, BaseScriptableObject, colorConfigs);
DESCRIBE(UIColorItem, BaseObject, type);

Ref<UIColorSettings> UIColorSettings::Instance() { return SettingsOf<UIColorSettings>("Config/UIColorSettings"); }
Ref<UIColorItemConfig> UIColorSettings::Find(UIColorType type) const {
    return colorConfigs.Find([=](auto& entry) { return entry->type == type; });
}
Color UIColorSettings::GetColor(UIColorType type) const {
    const auto entry = Find(type);
    return entry ? entry->color : Color();
}
Ref<Material> UIColorSettings::GetMaterial(UIColorType type) const {
    const auto entry = Find(type);
    return entry ? entry->material : nullptr;
}
// Drops the leading hash and keeps the six digits of red, green and blue, so "#F6C56C" becomes
// "F6C56C"; GetHTMLColorString puts the hash back.
string UIColorSettings::GetHTMLColor(UIColorType type) const { return GetColor(type).WithAlpha(1).ToHex().substr(1, 6); }
Color UIColorSettings::GetColorByHex(const string& hexColor) {
    if (auto color = Color::Parse(hexColor)) return *color;
    LogError("无法解析颜色代码：{0}", hexColor);
    return {0, 0, 0, 0};
}

void UIColorItem::OnAwake() {
    BaseObject::OnAwake();
    // Either of the two may be missing, so Color checks both before it paints.
    image = GetComponent<Image>();
    label = GetComponent<LocalizationLabel>();
}
void UIColorItem::OnEnable() {
    BaseObject::OnEnable();
    UpdateColor();
}
void UIColorItem::UpdateColor() {
    const auto settings = UIColorSettings::Instance();
    Color(settings->GetColor(type));
    // An entry without a material leaves the present one on the image.
    if (auto material = settings->GetMaterial(type); image && material) image->material = material;
}
void UIColorItem::UpdateColor(UIColorType next) {
    type = next;
    UpdateColor();
}
void UIColorItem::Color(::Color value) {
    if (image) image->color = value;
    else if (label) label->ChangeColor(value);
}
