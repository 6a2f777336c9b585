#pragma once
#include "ui/lists/GameSelectUI.h"

struct Layout;
struct TweenPosition;
struct VokFollowTarget;

/// What all typed lists can: arrow keys, a box that flies to the chosen entry, and endless lists of which only the
/// visible part exists.
struct BaseGameSelectUIAT : GameSelectUI {
    virtual void OnChangePageNext() {}
    virtual void OnChangePageLast() {}
    virtual void OnAxisMoveHandle(bool left, bool right, bool up, bool down);
    virtual Ref<ISelectItemData> OnAddNullItem(Ref<ISelectItemData> data) {
        data->Interactable(false);
        return data;
    }    // fills a gap

    List<Ref<SelectItemUI>> SelectList() const override;
    int Count() const override { return InfiniteScroll ? gameSelectItems.Count() : GameSelectUI::Count(); }
    Ref<SelectItemUI> GetItem(int index) const override;
    int GetIndex(Ref<SelectItemUI> item) const override { return InfiniteScroll ? item->index : GameSelectUI::GetIndex(item); }
    void BuildContainer(const List<Ref<ISelectItemData>>& datas) override;
    void OnSetIndexHandle(int index) override;
    void OnChangeIndexHandle(int index) override;
    void OnSelectHandle(int index) override;
    void OnDeselectHandle(int index) override;
    void OnLoadDataEnd() override;
    void OnAwake() override;
    void OnDestroy() override;
    void Update() override;

    bool IsOneLine() const { return selectIndex < lineCount; }
    int GetCLCount() const;          // columns that fit into the window
    void RefreshInfiniteScroll();    // the grid has changed
    void OnClickTop() { OnChangePageLast(); }
    void OnClickBottom() { OnChangePageNext(); }
    void SetSelectBoxObject(Ref<Entity> target);
    void BoxSelectTargetObject();

    int lineCount = 3;                             // entries in a row: so far up and down move
    int pageLine = 3;                              // rows in a page
    Ref<TweenPosition> topButton, bottomButton;    // nudge when the choice moves their way
    float minLockDistance = 1;                     // so near the box holds on to the entry
    Ref<VokFollowTarget> selectBox;
    bool boxAutoSelect = false;
    Ref<Entity> boxParent;    // where the box is on its way
    bool isLoopIndex = true;
    bool InfiniteScroll = false;

protected:
    // The typed hooks and callbacks of the list's own class
    virtual void TellChangedIndex(const Ref<SelectItemUI>& item) {}
    virtual void TellSelect(const Ref<SelectItemUI>& item) {}
    virtual void TellDeselect(const Ref<SelectItemUI>& item) {}

private:
    struct Grid {    // along the way it scrolls, and across
        bool isVertical = true;
        int across = 1;
        Vector2 cell{0}, spacing{0};
        float lead = 0, trail = 0, left = 0, top = 0;
        int Axis() const { return isVertical ? 1 : 0; }
        float Pitch() const { return cell[Axis()] + spacing[Axis()]; }
    };
    void SetUpScroll();
    void SetContent();
    void UpdateItemsInTheList(bool buildContent);
    void ShowRange(int start, int end);
    void CreateItemAtIndex(int index);
    void PoolItem(const Ref<SelectItemUI>& item);
    Ref<SelectItemUI> PopItem();
    void OnValueChanged(Vector2) {
        if (checkValueChanged) UpdateItemsInTheList(false);
    }
    void SetSelectBoxParent(const Ref<Entity>& parent);
    Ref<ScrollView> _scrollRect;
    Ref<RectTransform> _content;
    Grid grid;
    List<Ref<SelectItemUI>> pooledLogItems;
    std::map<int, Ref<SelectItemUI>> _visibleItems;    // by the place of their records
    bool infiniteScrollInited = false, checkValueChanged = false;
    int currentStartIndex = 0, currentEndIndex = -1;
};

/// A list of records, each shown by an entry:
/// struct FishList : GameSelectUIAT<FishItem, FishData> {};   list->Open({this, &Pond::OnPick}, fish);
template <class T, class TD, class Base = BaseGameSelectUIAT> struct GameSelectUIAT : Base {
    virtual void OnChangeIndex(Ref<T> item) {}
    virtual void OnSelectHandle(Ref<T> item) {}
    virtual void OnDeselectHandle(Ref<T> item) {}
    using Base::OnSelectHandle, Base::OnDeselectHandle;

    void Open(const List<Ref<TD>>& datas) { this->OpenDatas(datas); }
    void Open(const Action<Ref<T>>& onSelect, const List<Ref<TD>>& datas) {
        OnSelect = onSelect;
        Open(datas);
    }
    void Open(const Action<int>& onSelect, const List<Ref<TD>>& datas) {
        GameSelectUI::OnSelect = onSelect;
        Open(datas);
    }
    /// An entry for each thing:
    /// list->OpenEach(fish, [](auto& one, auto& entry) { entry->name = one->name; }, {this, &Pond::OnPick});
    template <class L, class F> void OpenEach(const L& things, F fill, const Action<Ref<T>>& onSelect = {}) {
        List<Ref<TD>> datas;
        for (auto& one : things) fill(one, datas.Add(New<TD>()));
        if (onSelect) OnSelect = onSelect;
        Open(datas);
    }
    void Open(const Action<int>&) override { GameSelectUI::Open(Action<int>()); }    // those that its template has

    Ref<T> SelectItemAT() const { return As<T>(this->SelectItem()); }
    Ref<TD> SelectDataAT() const {
        auto item = this->SelectItem();
        return item ? item->template GetIData<TD>() : nullptr;
    }
    List<Ref<T>> GetListAT() const { return Typed(this->SelectList()); }
    List<Ref<T>> GetInteractableListAT() const { return Typed(this->GetInteractableList()); }
    Ref<ISelectItemData> NewData() const override {
        if constexpr (std::default_initializable<TD>) return New<TD>();
        else return nullptr;
    }

    Action<Ref<T>> OnSelect, OnChangedIndex, OnDeselect;

protected:
    void TellChangedIndex(const Ref<SelectItemUI>& item) override {
        auto own = As<T>(item);
        OnChangeIndex(own);
        OnChangedIndex(own);
    }
    void TellSelect(const Ref<SelectItemUI>& item) override {
        auto own = As<T>(item);
        OnSelectHandle(own);
        OnSelect(own);
    }
    void TellDeselect(const Ref<SelectItemUI>& item) override {
        auto own = As<T>(item);
        OnDeselectHandle(own);
        OnDeselect(own);
    }
private:
    static List<Ref<T>> Typed(const List<Ref<SelectItemUI>>& items) {
        return items.Select([](auto& item) { return As<T>(item); });
    }
};

/// Lists that are filled from groups, with one callback for all.
template <class S, class T> struct GameSelectUIGroupAT : GameSelectUIGroup {
    virtual void OnSelectHandle(Ref<T> item) { OnSelect(item); }
    Ref<S> ActiveSelectAT() const { return As<S>(ActiveSelect()); }
    template <class L, class G, class F> void BuildOpenData(const L& operationGroups, G loadGroup, F select) {
        for (int i = 0; i < operationGroups.Count(); ++i)
            if (auto list = As<S>(selects[i])) {
                list->OnSelect = {Weak(this), [this](Ref<T> item) { OnSelectHandle(item); }};
                list->BuildOpenData(loadGroup(operationGroups[i]), select);
            }
    }
    Action<Ref<T>> OnSelect;
};
