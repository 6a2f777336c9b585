/*
 * Fills the gallery's item rows and its scrolling strip with sample content, and moves the
 * selection along the rows.
 */
#include "devtools/GalleryTools.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GalleryTools, BaseObject, rows, strip, NextItem);

void GalleryTools::OnAwake() {
    BaseObject::OnAwake();
    // Each card shows the place it is given, so one can see which entry it stands for while
    // scrolling.
    strip->onInitializeItem = {nullptr,
        [](const Ref<Entity>& card, int, int place) { card->FindComponent<LocalizationLabel>(true)->ChangeText(Text(place)); }};
}
void GalleryTools::OnStart() {
    BaseObject::OnStart();
    // Runs on across the rows: the first shows counts 1 to 3, the second 4 to 6.
    int count = 0;
    for (auto& row : rows->selects)
        As<ItemSelectUI>(row)->OpenEach(List<string>{"1101", "1102", "1103"}, [&](auto& item, auto& entry) {
            entry->itemId = item;
            entry->itemCount = ++count;
        });
}
// Goes back to the first after the last: with 3 rows, 2 leads to 0.
void GalleryTools::NextItem() { rows->SetSelectIndex((rows->selectIndex + 1) % rows->Count()); }
