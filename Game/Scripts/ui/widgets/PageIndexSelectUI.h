/*
 * Shows an entry for each page of a list and, on ClickChangeIndex, asks for the index after the
 * current one.
 */
#pragma once
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct PageIndexSelectData : SelectItemData {};
struct PageIndexSelectItemUI : PlaySelectItemUI {};
/// The dots below a list with pages.
struct PageIndexSelectUI : GameSelectUIAT<PageIndexSelectItemUI, PageIndexSelectData> {
    void OpenPages(int count, const Action<int>& onChanged);
    void ClickChangeIndex() { LoopIndex(LoopIndex() + 1); }
};
