/*
 * Cuts the page at pageIndex out of the records and has the base build entries for that part
 * alone.
 */
#include "ui/lists/PageSelectUIAT.h"

DESCRIBE(BasePageSelectUIAT, BaseGameSelectUIAT, NextPage, LastPage, ChangePage);

void BasePageSelectUIAT::ChangePage(int index) {
    pageIndex = index;
    BuildContainer(gameSelectItems);
}
void BasePageSelectUIAT::BuildContainer(const List<Ref<ISelectItemData>>& datas) {
    // Without records there are no pages to wrap around; otherwise -1 of three pages becomes 2.
    pageIndex = MaxPage() == 0 ? 0 : GameUtils::LoopIndex(pageIndex, MaxPage());
    BaseGameSelectUIAT::BuildContainer(datas.Range(pageIndex * PageSize(), PageSize()));
}
