/*
 * Adds three things to a list: endless scrolling, moves by direction keys and a box that follows
 * the chosen entry. For scrolling, SetUpScroll takes the measures from the layout and switches it
 * off; UpdateItemsInTheList then works out which indices the viewport shows, and ShowRange
 * recycles entries that left for those that come in. Entries are kept by index in _visibleItems,
 * so a lookup finds only what is in view, and the choice itself may lie outside it.
 */
#include "ui/lists/GameSelectUIAT.h"
#include "tweens/Tweeners.h"
#include "ui/Controls.h"
#include "ui/lists/ScrollingAids.h"
#include "ui/widgets/VokFollowTarget.h"

DESCRIBE(BaseGameSelectUIAT, GameSelectUI, lineCount, pageLine, (topButton), (bottomButton), minLockDistance, (selectBox),
    boxAutoSelect, (boxParent), isLoopIndex, InfiniteScroll, OnClickTop, OnClickBottom);

void BaseGameSelectUIAT::OnAwake() {
    GameSelectUI::OnAwake();
    if (!InfiniteScroll || infiniteScrollInited) return;
    SetUpScroll();
}
void BaseGameSelectUIAT::OnDestroy() {
    GameSelectUI::OnDestroy();
    if (_scrollRect) _scrollRect->onChange -= {Weak(this), &BaseGameSelectUIAT::OnValueChanged};
}

// ---- an endless list: only what is seen exists

void BaseGameSelectUIAT::SetUpScroll() {
    auto& container = selectButtonUiContainer;
    _content = RectTransform::Of(container.parent);
    auto layout = container.parent->GetComponent<Layout>();
    auto scroll = container.parent->FindComponentAbove<ScrollView>(true);
    if (!layout || !scroll)
        throw Error("{0}: an endless list needs a layout on its parent and a scroll view around it", entity->Path());
    const Padding padding = layout->Margins();
    const bool isGrid = layout->kind == LayoutKind::Grid;
    grid.isVertical = isGrid ? layout->startAxis == LayoutKind::Column : layout->kind != LayoutKind::Row;
    grid.across = isGrid ? std::max(1, grid.isVertical ? layout->columns : layout->rows) : 1;
    grid.cell = isGrid ? layout->CellSize() : LayoutTool::PreferredSize(container.pattern);
    // Axis() is 1 for a vertical list, so this sets the width; in a horizontal one it sets the
    // height.
    if (!isGrid) grid.cell[1 - grid.Axis()] = _content->Size()[1 - grid.Axis()];    // as wide as the list
    grid.spacing = layout->Spacing();
    grid.left = padding.left;
    grid.top = padding.top;
    grid.lead = grid.isVertical ? padding.top : padding.left;
    grid.trail = grid.isVertical ? padding.bottom : padding.right;
    // From here on entries are placed by hand and the content's size is computed from the record
    // count; an active layout or fitter would overwrite both.
    layout->Enabled(false);
    if (auto fitter = container.parent->GetComponent<Fitter>()) fitter->Enabled(false);
    // RefreshInfiniteScroll comes here again, and the same scroll view must not get a second
    // listener.
    if (_scrollRect != scroll) {
        _scrollRect = scroll;
        scroll->onChange += {Weak(this), &BaseGameSelectUIAT::OnValueChanged};
    }
    SetContent();
    infiniteScrollInited = true;
}
void BaseGameSelectUIAT::SetContent() {
    RectPlace place = _content->Place();
    const int axis = grid.Axis();
    // The beginning is the top, pivot 1 on y, or the left, pivot 0 on x, which is just the number
    // of the axis. With the pivot there, a change of size moves only the far end.
    if (place.anchorMin[axis] == place.anchorMax[axis] && place.pivot[axis] == float(axis))
        return;    // it hangs at its beginning
    place.anchorMin = grid.isVertical ? Vector2(0, 1) : Vector2(0);
    place.anchorMax = grid.isVertical ? Vector2(1) : Vector2(0, 1);
    place.pivot = grid.isVertical ? Vector2(0.5f, 1) : Vector2(0, 0.5f);
    place.anchoredPosition = place.sizeDelta = Vector2(0);
    _content->Place(place);
}
// Needed when the records or the layout's measures have changed: it measures anew, fills the
// entries again from gameSelectItems and scrolls back to the beginning.
void BaseGameSelectUIAT::RefreshInfiniteScroll() {
    if (!InfiniteScroll) return;
    SetUpScroll();
    UpdateItemsInTheList(true);
}

void BaseGameSelectUIAT::BuildContainer(const List<Ref<ISelectItemData>>& datas) {
    if (!InfiniteScroll) return GameSelectUI::BuildContainer(datas);
    if (!infiniteScrollInited) SetUpScroll();
    UpdateItemsInTheList(true);
}

void BaseGameSelectUIAT::UpdateItemsInTheList(bool buildContent) {
    const int count = gameSelectItems.Count(), axis = grid.Axis();
    const float view = _scrollRect->Viewport()->Size()[axis], pitch = grid.Pitch();
    // The small allowance keeps a rounding error such as 3.00001 from adding a row.
    const auto roundUp = [](float value) { return int(std::ceil(value - 1e-4f)); };
    if (buildContent) {
        checkValueChanged = false;
        // An empty range sends all entries to the pool. Without it ShowRange would keep those
        // whose index stays in view, and they would go on showing the old records.
        ShowRange(0, -1);
        Vector2 size = _content->Size();
        // 10 records, 3 to a row, make 4 rows; with a pitch of 110 and margins of 10 at both ends
        // that is 4 * 110 + 20 = 460.
        size[axis] = float(roundUp(float(count) / float(grid.across))) * pitch + grid.lead + grid.trail;
        _content->Size(size);
        _scrollRect->NormalizedPosition({0, 1});
        ShowRange(0, std::min(grid.across * roundUp((view - grid.lead) / pitch), count) - 1);
        checkValueChanged = true;
        return;
    }
    // From the first row that is seen to the last one, and one more where several stand in a row
    const Rect window = _scrollRect->Viewport()->Rect(), page = _content->Rect();
    const Vector2 at = Vector2(_content->entity->localPosition);
    // How far the viewport's beginning has moved past the first row. The margin is taken off, so
    // it is negative at the very start; the row then comes out as -1, and start is held at 0.
    const float passed =
        (grid.isVertical ? at.y + page.y + page.height - window.y - window.height : window.x - at.x - page.x) - grid.lead;
    const int row = int(std::floor(passed / pitch)), start = std::max(0, grid.across * row);
    // With one entry a row, pitch 100, view 250 and passed 180, row is 1. The view alone gives 3
    // rows, but it reaches to 430, so the second term gives 5 - 1 = 4 and entries 1 to 4 are
    // shown.
    const int rows = std::max(roundUp(view / pitch) + (grid.across == 1 ? 0 : 1), roundUp((passed + view) / pitch) - row);
    ShowRange(start, std::min(count - 1, start + grid.across * rows - 1));
}

/// Entries that leave the range serve those that come into it.
void BaseGameSelectUIAT::ShowRange(int start, int end) {
    if (start == currentStartIndex && end == currentEndIndex) return;
    // Leaving entries go to the pool before new ones are made, so those can use them at once.
    // Entries that stay in range are not filled again.
    for (auto place = _visibleItems.begin(); place != _visibleItems.end();) {
        if (place->first >= start && place->first <= end) {
            ++place;
            continue;
        }
        PoolItem(place->second);
        place = _visibleItems.erase(place);
    }
    currentStartIndex = start;
    currentEndIndex = end;
    for (int index = start; index <= end; ++index) CreateItemAtIndex(index);
}
void BaseGameSelectUIAT::CreateItemAtIndex(int index) {
    // Creates an empty slot for an index not yet shown; a filled one means that the entry is
    // already in its place.
    auto& item = _visibleItems[index];
    if (item) return;
    item = PopItem();
    // With 3 to a row, index 7 gives along 2 and side 1: in a vertical list the third row, second
    // column. The y offset is negative because places are counted down from the content's top left
    // corner.
    const int along = index / grid.across, side = index % grid.across;
    const Vector2 step = grid.cell + grid.spacing, room = _content->Size();
    Vector2 place(
        grid.left + float(grid.isVertical ? side : along) * step.x, -grid.top - float(grid.isVertical ? along : side) * step.y);
    // A single column or row is centred across the list: room 400 and cell 300 give 50.
    if (grid.across == 1 && grid.isVertical) place.x = (room.x - grid.cell.x) / 2;
    if (grid.across == 1 && !grid.isVertical) place.y = -(room.y - grid.cell.y) / 2;
    RectPlace rect{.anchorMin = {0, 1}, .anchorMax = {0, 1}, .pivot = {0, 1}, .anchoredPosition = place, .sizeDelta = grid.cell};
    if (selectButtonUiContainer.parent->GetComponent<Layout>()->kind == LayoutKind::Column) {    // the list may become wider
        rect.anchorMax.x = 1;
        // With the anchors at 0 and 1, a sizeDelta of 0 means the full width, whatever it becomes
        // later.
        rect.anchoredPosition.x = rect.sizeDelta.x = 0;
    }
    item->RectTransform()->Place(rect);
    // The entry is already in _visibleItems, so GetItem finds it while it is being filled. It is
    // passed as a Ref of its own, not as the slot in the map.
    selectButtonUiContainer.SetData(Ref<SelectItemUI>(item), gameSelectItems[index], index);
}
void BaseGameSelectUIAT::PoolItem(const Ref<SelectItemUI>& item) {
    pooledLogItems.Add(item);
    item->entity->SetActive(false);
}
Ref<SelectItemUI> BaseGameSelectUIAT::PopItem() {
    if (pooledLogItems.IsEmpty()) return selectButtonUiContainer.CreateInstance();
    auto item = pooledLogItems.TakeAt(pooledLogItems.Count() - 1);
    item->entity->SetActive(true);
    return item;
}

// In an endless list these are only the entries in view, so a position in the result is not an
// index; GetItem takes the index.
List<Ref<SelectItemUI>> BaseGameSelectUIAT::SelectList() const {
    if (!InfiniteScroll) return GameSelectUI::SelectList();
    List<Ref<SelectItemUI>> seen;
    for (auto& [index, item] : _visibleItems) seen.Add(item);
    return seen;
}
Ref<SelectItemUI> BaseGameSelectUIAT::GetItem(int index) const {
    if (!InfiniteScroll) return GameSelectUI::GetItem(index);
    auto place = _visibleItems.find(index);
    return place == _visibleItems.end() ? nullptr : place->second;
}
int BaseGameSelectUIAT::GetCLCount() const {
    auto window = selectButtonUiContainer.parent->FindComponentAbove<ScrollView>(true)->Viewport();
    auto layout = selectButtonUiContainer.parent->GetComponent<Layout>();
    // A viewport 500 wide with a left margin of 20, cells of 100 and spacing of 10 gives 480 /
    // 110, so 4 columns.
    return int((window->Size().x - layout->Margins().left) / (layout->CellSize().x + layout->Spacing().x));
}

// ---- choosing

void BaseGameSelectUIAT::OnSetIndexHandle(int index) {
    if (!InfiniteScroll) return GameSelectUI::OnSetIndexHandle(index);
    // Remembered for entries that scroll into view later: the container's OnSetData hands it to
    // them.
    selectButtonUiContainer.selectingIndex = index;
    for (auto& item : SelectList()) item->OnChangeIndex(index);
    OnChangedSelectHandle(index);
    OnChangeIndexHandle(index);
}
void BaseGameSelectUIAT::OnChangeIndexHandle(int index) {
    GameSelectUI::OnChangeIndexHandle(index);
    // The entry is null when nothing is chosen, and in an endless list also when the chosen one is
    // out of view.
    TellChangedIndex(SelectItem());
    if (boxAutoSelect) BoxSelectTargetObject();
}
/// Asked before the choice is told: whoever hears of it may close the list, and what is hidden can't be chosen.
static bool MayChoose(const Ref<SelectItemUI>& item) { return item && item->Interactable(); }
void BaseGameSelectUIAT::OnSelectHandle(int index) {
    const bool mayChoose = MayChoose(SelectItem());
    GameSelectUI::OnSelectHandle(index);
    if (auto item = SelectItem(); item && mayChoose) TellSelect(item);
}
void BaseGameSelectUIAT::OnDeselectHandle(int index) {
    // Asked of SelectItem() now, because the base sets the choice to -1; afterwards the entry can
    // only be found by its index.
    const bool mayChoose = MayChoose(SelectItem());
    GameSelectUI::OnDeselectHandle(index);
    if (auto item = GetItem(index); item && mayChoose) TellDeselect(item);
}

static void Nudge(const Ref<TweenPosition>& indicator) {
    if (indicator) TweenTool::PlayPingPong(indicator);
}

void BaseGameSelectUIAT::OnAxisMoveHandle(bool left, bool right, bool up, bool down) {
    const int count = Count();
    if (left) {
        if (!isLoopIndex && LoopIndex() < 1) return;
        LoopIndex(LoopIndex() - 1);
        Nudge(topButton);
    }
    if (right) {
        if (!isLoopIndex && LoopIndex() + 1 >= count) return;
        LoopIndex(LoopIndex() + 1);
        Nudge(bottomButton);
    }
    if (up) {
        if (!isLoopIndex && LoopIndex() < lineCount) return;
        LoopIndex(LoopIndex() - lineCount);
        Nudge(topButton);
    }
    if (down) {
        if (!isLoopIndex && LoopIndex() + lineCount >= count) return;
        // With 10 entries and a lineCount of 4, 5 goes down to 9; from 7 there is no line below,
        // so 7 % 4 leads to 3, the top of the same column.
        LoopIndex(LoopIndex() < count - lineCount ? LoopIndex() + lineCount : LoopIndex() % lineCount);
        Nudge(bottomButton);
    }
}

// ---- the box around the chosen entry. On its way it hangs under boxParent, there under the entry

void BaseGameSelectUIAT::OnLoadDataEnd() {
    GameSelectUI::OnLoadDataEnd();
    SetSelectBoxParent(boxParent);
}
void BaseGameSelectUIAT::Update() {
    if (!selectBox || !selectBox->target) return;
    // Once close enough the box becomes a child of its target and so moves with it when the list
    // scrolls; farther away it hangs under boxParent.
    SetSelectBoxParent(selectBox->GetDistance() > minLockDistance ? boxParent : selectBox->target);
}
void BaseGameSelectUIAT::SetSelectBoxParent(const Ref<Entity>& parent) {
    // Update asks for this every frame, so the parent is only set when it really changes.
    if (selectBox && selectBox->entity->Parent() != parent) selectBox->entity->SetParent(parent);
}
void BaseGameSelectUIAT::SetSelectBoxObject(Ref<Entity> target) {
    if (!selectBox) return;
    if (!target) SetSelectBoxParent(child);
    selectBox->StartFollow(target);
    selectBox->entity->localScale = Vector3(1);
}
void BaseGameSelectUIAT::BoxSelectTargetObject() {
    if (!selectBox) return;
    selectBox->entity->SetActive(selectIndex != -1);
    auto item = SelectItem();
    // When the chosen entry is scrolled out of view the box stays active but gets no new target.
    if (!item) return;
    SetSelectBoxObject(item->entity);
    if (!selectBox->Enabled())
        for (auto& part : List(selectBox->entity->Components())) part->Enabled(true);
}
