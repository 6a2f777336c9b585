/*
 * Fills a list with entries and keeps track of the chosen one. Open takes the records, OpenDatas
 * builds the entries at once or over several frames, and the container ties each entry's pointer
 * events to its list. Hovering or a first click moves the choice through SetSelectIndex, which
 * tells the entries and then the listeners; a click on the chosen entry confirms it or, if so
 * configured, takes the choice back. A group lays several lists end to end under one running
 * index.
 */
#include "ui/lists/GameSelectUI.h"
#include "frame/Visitor.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/UIServices.h"

DESCRIBE(BaseGameSelect, BaseObject, changeIndexAudio);
DESCRIBE(SelectButtonUIContainer, BaseContainer);
DESCRIBE(GameSelectUI, BaseGameSelect, selectIndexAudio, selectButtonUiContainer, offset, pointAutoIndex, autoOutIndex, autoClose,
    (child), (openPlay), clickSelect, allowDeselectOnDoubleClick, showItemDetailOnClick);
DESCRIBE(GameSelectUIGroup, BaseGameSelect, selects);

void BaseGameSelect::SetSelectIndex(int value) {
    // Compared before selectIndex is overwritten, so showing the same choice again stays silent.
    if (!changeIndexAudio.empty() && value != selectIndex) Visitor::UI()->PlayEffect(changeIndexAudio);
    selectIndex = value;
    OnSetIndexHandle(value);
}

// ---- entries

void SelectButtonUIContainer::OnSetData(Ref<SelectItemUI> item, Ref<ISelectItemData> data, int index) {
    item->index = index;
    // Inserting at 1 among entries 0, 1, 2 leaves the old ones behind it with 1 and 2; they become
    // 2 and 3. The loop stops at the first entry whose number is already high enough.
    for (int i = index + 1; i < Count() && objects[i]->index < i; ++i) objects[i]->index = i;    // it was put before them
    item->Init(data);
    const Weak<GameSelectUI> owner(list);
    // Assigned rather than added, so an entry that is filled again still reports each event once.
    item->OnClickAct = {owner, &GameSelectUI::OnClickActHandle};
    item->OnPointEnterAct = {owner, &GameSelectUI::OnPointEnterActHandle};
    item->OnPointExitAct = {owner, &GameSelectUI::OnPointExitActHandle};
    item->OnPointerDownAct = {owner, &GameSelectUI::OnPointerDownActHandle};
    item->OnPointerUpAct = {owner, &GameSelectUI::OnPointerUpActHandle};
    item->OnMouseScrollAct = {owner, &GameSelectUI::OnMouseScrollActHandle};
    list->OnSetData(item, data, index);
    // An entry that is filled after the choice was made learns of it here.
    item->OnChangeIndex(selectingIndex);
}
void SelectButtonUIContainer::OnSetDataComplete() {
    LayoutTool::Rebuild(parent);
    list->OnSetDataComplete();
}
void SelectButtonUIContainer::OnChangeIndex(int index) {
    selectingIndex = index;
    // Runs over a copy, so an entry may change the list while it is being told.
    for (auto& item : List(objects)) item->OnChangeIndex(index);
}
void SelectButtonUIContainer::Fill(const List<Ref<ISelectItemData>>& datas) {
    if (pattern || objects.IsEmpty()) return SetDatas(datas);
    // With 3 entries and 5 records the last two records are not shown; with 3 entries and 2
    // records the third entry stays as it was.
    for (int i = 0; i < std::min(Count(), datas.Count()); ++i) OnSetData(objects[i], datas[i], i);
    OnSetDataComplete();
}

// ---- filling

void GameSelectUI::FindWritten() {
    auto& container = selectButtonUiContainer;
    // Set before the early return: a copied list must not leave its container pointing to the
    // original.
    container.list = this;
    // Both OnCopied and OnAwake come here; the count keeps the entries from being added twice.
    if (container.pattern || !container.parent || container.Count() > 0) return;
    for (auto& entry : container.parent->Children())
        if (auto item = entry->GetComponent<SelectItemUI>()) container.objects.Add(item);
}
void GameSelectUI::OnAwake() {
    BaseGameSelect::OnAwake();
    FindWritten();
}
void GameSelectUI::OnEnable() {
    BaseGameSelect::OnEnable();
    if (needShow) FillByAndBy();
}
void GameSelectUI::FillByAndBy() {
    datasAsynRuning = StartRoutine(selectButtonUiContainer.SetDatasAsyn(this, gameSelectItems, AsynStep()));
}

void GameSelectUI::OpenDatas(const List<Ref<ISelectItemData>>& datas) {
    gameSelectItems = {};
    OnLoadOpenData(gameSelectItems, datas);
    if (Asyn()) {
        // A fill that still runs would go on with the old records. While the list is inactive only
        // needShow is set, and OnEnable starts the fill.
        datasAsynRuning.Stop();
        needShow = true;
        if (IsActiveAndEnabled()) FillByAndBy();
    } else BuildContainer(gameSelectItems);
    isOpen = true;
    if (openPlay) openPlay->PlayForward();
    // With Asyn() the entries may not exist yet at this point; OnSetDataComplete marks the end of
    // the fill.
    OnLoadDataEnd();
}
void GameSelectUI::Open(const Action<int>& onSelect, const List<Ref<ISelectItemData>>& datas) {
    OnSelect = onSelect;
    OpenDatas(datas);
}
void GameSelectUI::Open(const Action<Ref<SelectItemUI>>& onSelectItem, const List<Ref<ISelectItemData>>& datas) {
    OnSelectItem = onSelectItem;
    OpenDatas(datas);
}
void GameSelectUI::Open(const Action<int>& onSelect, const List<string>& texts) {
    OnSelect = onSelect;
    BuildOpenData(texts, [](const string& text) {
        auto data = New<SelectItemData>();
        data->OnUpdateUIAct = {nullptr, [text](Ref<SelectItemUI> item) { item->SetData(text); }};
        return data;
    });
}
void GameSelectUI::Open(const Action<int>& onSelect) {
    OnSelect = onSelect;
    List<Ref<ISelectItemData>> datas;
    for (int i = 0, count = Count(); i < count; ++i) datas.Add(NewData());
    OpenDatas(datas);
}
void GameSelectUI::OnSetData(const Ref<SelectItemUI>& item, const Ref<ISelectItemData>& data, int index) {
    // The "One" hooks run for the first entry only, the general one below for every entry.
    if (index == 0) {
        OnSetOneDataEvent(item, data, index);
        OnSetOneDataHandle(item, data, index);
    }
    OnSetDataHandle(item, data, index);
}
void GameSelectUI::OnSetDataComplete() {
    needShow = false;
    OnSetDataCompleteEvent();
    OnSetDataCompleteHandle();
}
void GameSelectUI::SetPosition(Vector3 position) { child->Position(position + offset); }
void GameSelectUI::Close() {
    isOpen = false;
    OnClose();
}

// ---- choosing

void GameSelectUI::OnSetIndexHandle(int index) {
    selectButtonUiContainer.OnChangeIndex(index);
    OnChangedSelectHandle(index);
    OnChangeIndexHandle(index);
}
Ref<SelectItemUI> GameSelectUI::GetItem(int index) const {
    auto& items = selectButtonUiContainer.objects;
    return index < 0 || index >= items.Count() ? nullptr : items[index];
}
Ref<SelectItemUI> GameSelectUI::Chosen(int index) const {
    auto item = SelectItem();
    if (!item) LogError("当前选中索引无效:{0}", index);
    return item && item->Interactable() ? item : nullptr;
}
void GameSelectUI::Select() {
    // With nothing chosen LoopIndex() turns -1 into 0, so the first entry is chosen and then
    // confirmed. In an empty list it stays -1, and Chosen logs an error and stops the
    // confirmation.
    SetSelectIndex(LoopIndex());
    OnSelectHandle(LoopIndex());
}
void GameSelectUI::OnSelectHandle(int index) {
    if (!Chosen(index)) return;
    if (index != LoopIndex()) LoopIndex(index);
    if (!selectIndexAudio.empty()) Visitor::UI()->PlayEffect(selectIndexAudio);
    // Held from here on, because the callbacks may change the choice or refill the list before the
    // entry itself is told.
    auto item = SelectItem();
    OnSelect(index);
    OnSelectItem(item);
    if (item) item->OnSelect(index);
    if (autoClose) Close();
}
void GameSelectUI::OnDeselectHandle(int index) {
    // Fetched before the choice is cleared, as SelectItem() finds nothing at -1.
    auto item = Chosen(index);
    if (!item) return;
    SetSelectIndex(-1);
    OnDeselect(index);
    OnDeselectItem(item);
}
void GameSelectUI::SetInteractableIndex(int index) {
    const int count = Count();
    if (GetInteractableList().IsEmpty()) return;
    // Searches on in the direction of the move. With 5 entries and 3 chosen, asking for a blocked
    // 4 goes on to 0; asking for a blocked 2 goes on to 1. After count tries each entry has been
    // looked at once.
    const int step = index >= LoopIndex() ? 1 : -1;
    for (int tries = 0; tries < count; ++tries, index += step) {
        const int i = GameUtils::LoopIndex(index, count);
        if (auto item = GetItem(i); item && item->Interactable()) return SetSelectIndex(i);
    }
}

// ---- pointers

void GameSelectUI::OnClickActHandle(Ref<SelectItemUI> item) {
    // With pointAutoIndex the hovering pointer has already chosen the entry, so a first click can
    // confirm it at once.
    if (SelectItem() != item) return LoopIndex(GetIndex(item));
    if (allowDeselectOnDoubleClick) OnDeselectHandle(GetIndex(item));
    else if (clickSelect) Select();
}
void GameSelectUI::OnPointEnterActHandle(Ref<SelectItemUI> item) {
    if (SelectItem() != item && pointAutoIndex && isOpen) LoopIndex(GetIndex(item));
}
void GameSelectUI::OnPointExitActHandle(Ref<SelectItemUI> item) {
    if (autoOutIndex && pointAutoIndex && isOpen) SetSelectIndex(-1);
}
void GameSelectUI::OnPointerUpActHandle(Ref<SelectItemUI> item) {
    if (showItemDetailOnClick) Visitor::UI()->CloseTip();
}
void GameSelectUI::AddItemDetailTrigger(Ref<SelectItemUI> item) {
    auto* trigger = Class::Find("DetailItemUITrigger");    // the game's
    if (!trigger || !item || !item->imageUI) return;
    const auto isThere = [&](const Ref<Component>& part) { return Class::Of(*part).Is(*trigger); };
    // This runs at every press, so an entry that already has the trigger must not get another.
    if (!item->FindComponents<Component>().Any(isThere)) item->entity->AddComponent(*trigger);
}

// ---- several lists

List<Ref<SelectItemUI>> GameSelectUIGroup::SelectList() const {
    List<Ref<SelectItemUI>> all;
    for (auto& list : selects)
        for (auto& item : list->SelectList()) all.AddOnce(item);
    return all;
}
void GameSelectUIGroup::OnSetIndexHandle(int index) {
    activeSelectIndex = -1;
    int before = 0;
    for (int i = 0; i < selects.Count() && activeSelectIndex < 0; ++i) {
        const int count = selects[i]->Count();
        // With lists of 3 and 4 entries, index 5 fails 0 + 3 > 5, passes 3 + 4 > 5 and becomes
        // entry 2 of the second list. -1 goes to the first list as -1; an index past the end
        // leaves no list active.
        if (before + count > index) {
            selects[i]->SetSelectIndex(index - before);
            activeSelectIndex = i;
        }
        before += count;
    }
    for (int i = 0; i < selects.Count(); ++i)
        if (i != activeSelectIndex) selects[i]->SelectIndex(-1);
}
void GameSelectUIGroup::ForceResetIndex() {
    BaseGameSelect::ForceResetIndex();
    // The base clears the other lists through SelectIndex, which skips those already at -1; this
    // tells every list regardless.
    for (auto& list : selects) list->ForceResetIndex();
}
