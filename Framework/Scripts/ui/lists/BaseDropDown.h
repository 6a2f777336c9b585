#pragma once
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Button;
struct Group;
struct LocalizationLabel;
struct PointDownOutArea;
struct VokPlayTween;

/// The base of what the options of a drop-down stand for.
struct BaseDropDownData : Object {};

struct BaseDropDownItem : BaseObject {
    virtual void SetData(Ref<BaseDropDownData> data, int place) {
        IData = data;
        index = place;
    }
    Ref<BaseDropDownData> GetIData() const { return IData; }
    void Init(const Action<Ref<BaseDropDownItem>>& clicked) { onClick = clicked; }
    string GetDesc() const;
    void SetDesc(const string& text);
    void OnClick() { onClick(this); }    // of its own button
    void UpdateEffect(int currentIndex);
    int index = 0;
    List<Ref<Entity>> selectedTips;    // seen while it is the current one
    Ref<VokPlayTween> tweener;
    Ref<LocalizationLabel> descriptionLabel;
    Action<Ref<BaseDropDownItem>> onClick;
    Ref<BaseDropDownData> IData;
};

/// A panel of options that folds out of a button, with a button for the order. It is a value of the window that owns it,
/// which does the sorting.
struct BaseDropDown : InstanceContainer<BaseDropDownItem, Ref<BaseDropDownData>> {
    using InstanceContainer::OnSetData;
    using SortCallback = Action<Ref<BaseDropDownData>, bool>;    // the option; true: ascending
    void OnSetData(Ref<BaseDropDownItem> item, Ref<BaseDropDownData> data, int index) override;
    virtual void OnClickSorting();

    void AddListeners(const SortCallback& sorted);
    void RemoveListeners(const SortCallback& sorted);
    void Init(int index, bool isSelected);
    void OnClick();
    void ChangeSelectState();
    void UpdateFolderEffect();
    void UpdatePointDownOutArea();
    void OnItemClicked(Ref<BaseDropDownItem> item);
    void UpdateEffects() {
        for (auto& item : objects) item->UpdateEffect(currentIndex);
    }
    void OnPointDownOutArea();
    void SetLabel(const string& text);

    int currentIndex = 0;
    bool isSelected = false;    // it is open
    Ref<VokPlayTween> folderTween;
    Ref<LocalizationLabel> currentLabel;
    SortCallback onSortChange;
    Ref<Button> sortingBtn;
    bool soringAscend = false;
    Ref<VokPlayTween> sortingBtnTween;
    Ref<Button> dropDownBtn;
    Ref<PointDownOutArea> pointDownOutArea;
private:
    Ref<Group> FolderCanvasGroup() const;
    Action<> clicked, sortClicked, pressedOutside;
};
/// The same with the option as what it is.
template <class TItem, class TData> struct BaseDropDownAT : BaseDropDown {
    void SetDatas(const List<Ref<TData>>& datas) { BaseDropDown::SetDatas(datas); }
    static SortCallback Typed(const Action<Ref<TData>, bool>& sorted) {
        return {nullptr, [sorted](Ref<BaseDropDownData> data, bool isAscending) { sorted(As<TData>(data), isAscending); }};
    }
};
