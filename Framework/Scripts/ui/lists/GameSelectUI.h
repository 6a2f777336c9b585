#pragma once
#include "ui/lists/SelectItemUI.h"
#include "util/InstanceContainer.h"

struct VokPlayTween;

/// A choice among several: which one is chosen, -1 for none.
struct BaseGameSelect : BaseObject {
    virtual List<Ref<SelectItemUI>> SelectList() const = 0;
    virtual int Count() const = 0;
    virtual void OnSetIndexHandle(int index) = 0;
    virtual void ForceResetIndex() { SetSelectIndex(-1); }

    int SelectIndex() const { return selectIndex; }
    void SelectIndex(int value) {
        if (value != selectIndex) SetSelectIndex(value);
    }
    void SetSelectIndex(int value);    // shows and tells it in any case
    void ResetIndex() { SelectIndex(-1); }
    // Round and round: after the last comes the first
    int LoopIndex() const { return Count() == 0 ? -1 : Looped(std::max(selectIndex, 0)); }
    void LoopIndex(int value) { SelectIndex(Count() == 0 ? -1 : Looped(value)); }
    void SetSelectLoopIndex(int value) { SetSelectIndex(Looped(value)); }
    void ReSelectIndexByLoopIndex() { SetSelectIndex(LoopIndex()); }

    string changeIndexAudio;
    int selectIndex = -1;
private:
    int Looped(int value) const { return Count() == 0 ? 0 : GameUtils::LoopIndex(value, Count()); }
};

/// The entries of a list.
struct SelectButtonUIContainer : InstanceContainer<SelectItemUI, Ref<ISelectItemData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<SelectItemUI> item, Ref<ISelectItemData> data, int index) override;
    void OnSetDataComplete() override;
    void OnChangeIndex(int index);
    void Fill(const List<Ref<ISelectItemData>>& datas);    // entries that stand in the template stay as many as they are

    int selectingIndex = -1;
    struct GameSelectUI* list = nullptr;    // hears all that happens to them
};

/// A list to choose from: fill it with Open. One touch chooses an entry, the next one confirms it.
struct GameSelectUI : BaseGameSelect, PointerHandler {
    GameSelectUI() { selectButtonUiContainer.list = this; }
    List<Ref<SelectItemUI>> SelectList() const override { return selectButtonUiContainer.objects; }
    int Count() const override { return selectButtonUiContainer.Count(); }
    void OnSetIndexHandle(int index) override;

    virtual int AsynStep() const { return 0; }    // so many entries a frame
    virtual bool Asyn() const { return false; }
    virtual void BuildContainer(const List<Ref<ISelectItemData>>& datas) { selectButtonUiContainer.Fill(datas); }
    virtual void OnSetOneDataHandle(Ref<SelectItemUI> item, Ref<ISelectItemData> data, int index) {}
    virtual void OnSetDataHandle(Ref<SelectItemUI> item, Ref<ISelectItemData> data, int index) {}
    virtual void OnSetDataCompleteHandle() {}
    virtual void OnLoadDataEnd() {}
    virtual void OnPointEnterActHandle(Ref<SelectItemUI> item);
    virtual void OnPointExitActHandle(Ref<SelectItemUI> item);
    virtual void OnMouseScrollActHandle(Ref<PointerEvent> event) {}
    virtual void OnPointerDownActHandle(Ref<SelectItemUI> item) {
        if (showItemDetailOnClick) AddItemDetailTrigger(item);
    }
    virtual void OnPointerUpActHandle(Ref<SelectItemUI> item);
    virtual void OnClickActHandle(Ref<SelectItemUI> item);
    virtual void AddItemDetailTrigger(Ref<SelectItemUI> item);
    virtual int GetIndex(Ref<SelectItemUI> item) const { return selectButtonUiContainer.objects.IndexOf(item); }
    virtual Ref<SelectItemUI> GetItem(int index) const;
    virtual void OnLoadOpenData(List<Ref<ISelectItemData>>& target, const List<Ref<ISelectItemData>>& datas) {
        target.AddRange(datas);
    }
    virtual void OnChangeIndexHandle(int index) {}
    virtual void SetPosition(Vector3 position);
    virtual void OnSelectHandle(int index);
    virtual void OnDeselectHandle(int index);
    virtual void Close();
    virtual void OnClose() {}
    virtual Ref<ISelectItemData> NewData() const { return New<SelectItemData>(); }    // an empty record of this list

    // Shows the records, in their order
    void Open(const List<Ref<ISelectItemData>>& datas) { OpenDatas(datas); }
    void Open(const Action<int>& onSelect, const List<Ref<ISelectItemData>>& datas);
    void Open(const Action<Ref<SelectItemUI>>& onSelectItem, const List<Ref<ISelectItemData>>& datas);
    void Open(const Action<int>& onSelect, const List<string>& texts);
    virtual void Open(const Action<int>& onSelect);    // the entries that its template has
    template <class L, class F> void BuildOpenData(const L& owList, F select) {
        List<Ref<ISelectItemData>> datas;
        for (auto& one : owList) datas.Add(select(one));
        OpenDatas(datas);
    }
    template <class L, class M, class F> void BuildOpenData(const L& owList, M match, F select) {
        BuildOpenData(owList.Where(match), select);
    }

    Ref<SelectItemUI> SelectItem() const { return GetItem(selectIndex); }
    int GetSelectIndex() const { return selectIndex; }
    void Select();    // confirms what is chosen, or the first
    void Select(int index) { OnSelectHandle(index); }
    Ref<SelectItemUI> Add(Ref<ISelectItemData> data) { return selectButtonUiContainer.AddData(data); }
    Ref<SelectItemUI> Insert(int i, Ref<ISelectItemData> data) { return selectButtonUiContainer.Insert(i, data); }
    bool IsOpen() const { return isOpen; }
    int InteractableLoopIndex() const { return LoopIndex(); }
    void InteractableLoopIndex(int index) { SetInteractableIndex(index); }
    void SetInteractableIndex(int index);    // or the next one that can be chosen
    List<Ref<SelectItemUI>> GetInteractableList() const {
        return SelectList().Where([](auto& item) { return item->Interactable(); });
    }

    bool Hears(PointerKind kind) const override { return kind == PointerKind::Enter || kind == PointerKind::Exit; }
    void OnPointerEnter(Ref<PointerEvent>) override { isPointInPanel = true; }
    void OnPointerExit(Ref<PointerEvent>) override { isPointInPanel = false; }
    void OnCopied(const Component& original) override { FindWritten(); }
    void OnAwake() override;
    void OnEnable() override;

    string selectIndexAudio;    // when a choice is confirmed
    SelectButtonUIContainer selectButtonUiContainer;
    Vector3 offset{0};
    bool pointAutoIndex = true;    // the entry under the pointer is the chosen one
    bool autoOutIndex = true;      // and none when it leaves
    bool autoClose = false;
    Ref<Entity> child;    // what SetPosition moves
    Ref<VokPlayTween> openPlay;
    bool clickSelect = true;
    bool allowDeselectOnDoubleClick = false;
    bool showItemDetailOnClick = false;
    bool isPointInPanel = false;
    Action<int> OnChangedSelectHandle, OnSelect, OnDeselect;
    Action<Ref<SelectItemUI>> OnSelectItem, OnDeselectItem;
    Action<Ref<SelectItemUI>, Ref<ISelectItemData>, int> OnSetOneDataEvent;
    Action<> OnSetDataCompleteEvent;
    List<Ref<ISelectItemData>> gameSelectItems;

protected:
    void OpenDatas(const List<Ref<ISelectItemData>>& datas);
    Ref<SelectItemUI> Chosen(int index) const;    // what a confirmation means; none when it can't be chosen
    bool isOpen = false;
private:
    friend struct SelectButtonUIContainer;
    void OnSetData(const Ref<SelectItemUI>& item, const Ref<ISelectItemData>& data, int index);
    void OnSetDataComplete();
    void FillByAndBy();
    void FindWritten();    // entries that stand in the template itself
    RunningRoutine datasAsynRuning;
    bool needShow = false;    // filled as soon as it is seen
};

/// Several lists with one choice.
struct GameSelectUIGroup : BaseGameSelect {
    List<Ref<SelectItemUI>> SelectList() const override;
    int Count() const override {
        return selects.Sum([](auto& list) { return list->Count(); });
    }
    void OnSetIndexHandle(int index) override;
    void ForceResetIndex() override;
    Ref<GameSelectUI> ActiveSelect() const { return activeSelectIndex < 0 ? nullptr : selects[activeSelectIndex]; }
    List<Ref<GameSelectUI>> selects;
    int activeSelectIndex = 0;
};
