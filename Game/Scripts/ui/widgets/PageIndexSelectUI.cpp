/*
 * Opens a list of blank page entries, one for each page.
 */
#include "ui/widgets/PageIndexSelectUI.h"

DESCRIBE(PageIndexSelectData, SelectItemData);
DESCRIBE(PageIndexSelectItemUI, PlaySelectItemUI);
DESCRIBE(PageIndexSelectUI, BaseGameSelectUIAT, ClickChangeIndex);

void PageIndexSelectUI::OpenPages(int count, const Action<int>& onChanged) {
    // Set before the count is compared, so the new callback holds even if the entries stay.
    OnChangedSelectHandle = onChanged;
    if (count == Count()) return;
    List<Ref<PageIndexSelectData>> pages;
    for (int i = 0; i < count; ++i) pages.Add(New<PageIndexSelectData>());
    Open(pages);
}
