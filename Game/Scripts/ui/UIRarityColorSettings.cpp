/*
 * Finds the colour and the card frame that belong to a rarity, and paints images with them.
 * UIRarityColorItem works out the rarity from an id, turns it into a colour type and asks the
 * shared settings for the colour.
 */
#include "ui/UIRarityColorSettings.h"
#include "config/units/SceneUnitCfg.h"
#include "items/GachaModule.h"
#include "resources/Resources.h"
#include "ui/Graphic.h"

DESCRIBE(UIRarityColorItemConfig, Object, type, color);
DESCRIBE(UIRarityColorSettings, BaseScriptableObject, colorConfigs);
DESCRIBE(UIRarityColorItem, BaseObject, rarityType);

Ref<UIRarityColorSettings> UIRarityColorSettings::Instance() {
    return SettingsOf<UIRarityColorSettings>("Config/UIRarityColorSettings");
}
Color UIRarityColorSettings::GetColor(UIRarityColorType type) const {
    const auto entry = colorConfigs.Find([=](auto& one) { return one->type == type; });
    return entry ? entry->color : Color();
}
Ref<Sprite> UIRarityColorSettings::GetSlot(Rarity rarity) {
    // The rarity is the index, so the names must stay in the order of Rarity.
    static constexpr const char* Slots[] = {"white", "green", "blue", "gold", "npc"};
    return Load<Sprite>(string("skin/slot_") + Slots[int(rarity)]);
}

void UIRarityColorItem::OnAwake() {
    BaseObject::OnAwake();
    image = GetComponent<Image>();
}
void UIRarityColorItem::UpdateColor(const string& shownId, ::Color toColor) {
    id = shownId;
    // Fully transparent black stands for no colour given. Any other colour is painted at once, and
    // rarity and type keep their former values.
    if (toColor != ::Color(0, 0, 0, 0)) return Color(toColor);
    const auto unit = SceneUnitCfg::Instance()->GetData(id);
    rarity = rarityType != RarityType::Unit ? ModuleControl::GachaModule->GetRarity(id)
             : unit->IsNPC                  ? Rarity::NPC
                                            : unit->Rarity;
    // Both enums must keep the same order. Unlike GetType, this leaves an NPC its own colour.
    type = UIRarityColorType(int(rarity));
    Color(UIRarityColorSettings::Instance()->GetColor(type));
}
void UIRarityColorItem::UpdateColorByUnit(const string& unitId, ::Color toColor) {
    // This stays set, so later calls of UpdateColor take the id for a unit's, too.
    rarityType = RarityType::Unit;
    UpdateColor(unitId, toColor);
}
void UIRarityColorItem::Color(::Color value) {
    if (image) image->color = value;
}
