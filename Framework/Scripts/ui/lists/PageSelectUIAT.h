#pragma once
#include "ui/lists/GameSelectUIAT.h"

/// A list that shows one page of its records.
struct BasePageSelectUIAT : BaseGameSelectUIAT {
    void BuildContainer(const List<Ref<ISelectItemData>>& datas) override;
    int MaxPage() const { return (gameSelectItems.Count() + PageSize() - 1) / PageSize(); }
    void NextPage() { ChangePage(pageIndex + 1); }
    void LastPage() { ChangePage(pageIndex - 1); }
    void ChangePage(int index);    // round and round
protected:
    int PageSize() const { return std::max(1, lineCount * pageLine); }
    int pageIndex = 0;
};
template <class T, class TD> struct PageSelectUIAT : GameSelectUIAT<T, TD, BasePageSelectUIAT> {};
