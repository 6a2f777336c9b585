/*
 * Shows an item's icon inside a text.
 */
#include "ui/widgets/IconLaberPrefab.h"
#include "config/items/ItemCfg.h"
#include "ui/BasicControls.h"

DESCRIBE(IconLaberPrefab, BaseLaberPrefab, Icon);

constexpr float Above = 5;    // the letters

void IconLaberPrefab::LoadData(const List<string>& values, float fontSize) {
    BaseLaberPrefab::LoadData(values, fontSize);
    // Other tags leave the icon untouched.
    if (values.Count() < 3 || values[1] != "Item") return;
    auto item = ItemCfg::Instance()->GetData(values[2]);
    Icon->sprite = item ? item->GetIcon() : nullptr;
    // Letters of 20 give a square of 25; without a size it keeps its own.
    if (fontSize > 0) Icon->Rectangle()->SizeDelta(Vector2(fontSize + Above));
}
