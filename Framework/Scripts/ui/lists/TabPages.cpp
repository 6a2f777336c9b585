/*
 * Shows the page at the chosen tab's index and hides the others; an index without a page hides
 * them all.
 */
#include "ui/lists/TabPages.h"

DESCRIBE(TabPages, GameSelectUI, pages);

void TabPages::OpenFirst() {
    Open(Action<int>());
    SetSelectIndex(0);
}
void TabPages::OnChangeIndexHandle(int index) {
    GameSelectUI::OnChangeIndexHandle(index);
    for (int i = 0; i < pages.Count(); ++i) pages[i]->SetActive(i == index);
}
