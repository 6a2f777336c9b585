/*
 * Puts an item record on a widget: its picture goes to the image, its count to the label.
 */
#include "ui/widgets/ItemCountUI.h"
#include "graphics/Sprite.h"
#include "ui/Controls.h"

DESCRIBE(ItemCountUI, BaseObject, iconImage, countText);
DESCRIBE(ItemCountContainerUI, BaseContainer);

void ItemCountUI::SetData(const Ref<ItemCount>& item) {
    iconImage->sprite = item->GetIcon();
    countText->ChangeText(item->Count);
}
