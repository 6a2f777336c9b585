/*
 * Keeps a list, its scroll view and its scrollbar in step. Opening pads the records if wanted, and
 * the end of loading moves the bar to the chosen entry, as do arrow keys and row steps. With
 * useMaskVisibility, entries are gathered once their data is set, and their visibility is worked
 * out anew whenever the content moves or changes size.
 */
#include "ui/lists/ScrollSelectUIAT.h"
#include "flow/BehaviorActionModule.h"
#include "tweens/Tweeners.h"
#include "ui/Controls.h"
#include "ui/lists/ScrollingAids.h"

DESCRIBE(BaseScrollSelectUIAT, BaseGameSelectUIAT, (scrollbar), isHorizontalbar, auoAddContentSizeFitter, autoAddNullItem,
    useMaskVisibility, OnScrollbarChange);

void BaseScrollSelectUIAT::OnStart() {
    BaseGameSelectUIAT::OnStart();
    const auto content = selectButtonUiContainer.parent;
    contentRect = RectTransform::Of(content);
    SetScrollBar();
    // An endless list gets no fitter, nor does content that has one already. ScrollRect() has to
    // have found the view, since scrollRect is read directly below.
    if (!auoAddContentSizeFitter || InfiniteScroll || content->GetComponent<Fitter>() || !scrollbar || !ScrollRect()) return;
    auto fitter = content->AddComponent<Fitter>();
    fitter->height = scrollRect->vertical;
    fitter->width = scrollRect->horizontal;
}
Ref<ScrollView> BaseScrollSelectUIAT::ScrollRect() {
    if (scrollRect) return scrollRect;
    // Looks upwards from the bar if there is one, else from the parent of the entries, and keeps
    // what it finds.
    scrollRect =
        (scrollbar ? Ref<Entity>(scrollbar->entity) : selectButtonUiContainer.parent)->FindComponentAbove<ScrollView>(true);
    if (!scrollRect) LogError("scrollRect is null {0}", Name());
    return scrollRect;
}
void BaseScrollSelectUIAT::SetScrollBar() {
    // The bar comes first, because ScrollRect() starts its search there. If none is found, the
    // view's own bar is taken, the horizontal one before the vertical.
    if (!scrollbar) scrollbar = FindComponent<ScrollBar>();
    auto view = ScrollRect();
    if (!view || scrollbar) return;
    if (view->horizontal || view->vertical) scrollbar = view->horizontal ? view->HorizontalBar() : view->VerticalBar();
    if (!scrollbar) LogError("滑条未配置：{0}", Name());
}

// ---- what lies outside of the window

void BaseScrollSelectUIAT::OnSetDataCompleteHandle() {
    BaseGameSelectUIAT::OnSetDataCompleteHandle();
    if (!useMaskVisibility) return;
    // AddOnce keeps an entry from being gathered twice when this runs again for the same filling.
    for (auto& item : selectButtonUiContainer.objects) canvasGroups.AddOnce(item->GetOrAdd<MaskVisibilityController>());
    // Weak(this) drops the call if the list is gone by the end of the frame.
    BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &BaseScrollSelectUIAT::UpdateItemVisibility});
}
void BaseScrollSelectUIAT::UpdateItemVisibility() {
    if (canvasGroups.IsEmpty()) return;
    if (!maskRect) {
        auto mask = selectButtonUiContainer.parent->FindComponentAbove<Mask>(true);
        if (!mask) return LogError("Mask is null, please add a Mask component to the parent of the selectButtonUiContainer.");
        maskRect = mask->entity->rect;
    }
    for (auto& item : canvasGroups)
        if (item) item->SetVisibilityByMask(maskRect);
}
void BaseScrollSelectUIAT::Update() {
    BaseGameSelectUIAT::Update();
    if (!contentRect) return;
    const Vector2 place = contentRect->AnchoredPosition(), size = contentRect->Size();
    // A content that stands still costs just this comparison each frame.
    if (place == lastContentPosition && size == lastContentSize) return;
    lastContentPosition = place;
    lastContentSize = size;
    UpdateItemVisibility();
}

// ---- filling

void BaseScrollSelectUIAT::OnLoadOpenData(List<Ref<ISelectItemData>>& target, const List<Ref<ISelectItemData>>& datas) {
    BaseGameSelectUIAT::OnLoadOpenData(target, datas);
    OnAddNullItem(target);
    // The entries gathered for the previous records are forgotten; the new ones are gathered when
    // their data is set.
    canvasGroups.Clear();
}
void BaseScrollSelectUIAT::OnAddNullItem(List<Ref<ISelectItemData>>& datas) {
    // Fills at least one page and then whole rows: with lineCount 4 and pageLine 2, 5 records
    // become 8 and 9 become 12.
    if (!autoAddNullItem) return;
    while (datas.Count() < lineCount * pageLine || datas.Count() % lineCount != 0) datas.Add(OnAddNullItem(NewData()));
}
void BaseScrollSelectUIAT::OnLoadDataEnd() {
    BaseGameSelectUIAT::OnLoadDataEnd();
    UpdateScrollbarValue();
}

// ---- moving

void BaseScrollSelectUIAT::OnUpdateScrollbarValueHandle(float duration) {
    if (scrollbar)
        ScrollbarEx::UpdateScrollbarValue(scrollbar, duration, lineCount, float(pageLine), LoopIndex(), Count(), isHorizontalbar);
}
void BaseScrollSelectUIAT::OnAxisMoveHandle(bool left, bool right, bool up, bool down) {
    BaseGameSelectUIAT::OnAxisMoveHandle(left, right, up, down);
    UpdateScrollbarValue();
}
void BaseScrollSelectUIAT::OnChangePageLast() {
    // Moves the choice by one row of lineCount entries, not by a whole page.
    LoopIndex(LoopIndex() - lineCount);
    UpdateScrollbarValue();
}
void BaseScrollSelectUIAT::OnChangePageNext() {
    LoopIndex(LoopIndex() + lineCount);
    UpdateScrollbarValue();
}
void BaseScrollSelectUIAT::OnMouseScrollActHandle(Ref<PointerEvent> event) {
    BaseGameSelectUIAT::OnMouseScrollActHandle(event);
    // Calling ScrollRect() here also fills scrollRect, which the next line uses.
    if (!scrollbar || !ScrollRect()) return;
    scrollRect->OnScroll(event);
    event->used = true;
}
Routine BaseScrollSelectUIAT::RunUpdateTweenButton() {
    co_await NextFrame();
    // Tested after the wait, since the list may have been closed during that frame.
    if (!isOpen || !scrollbar || !topButton || !bottomButton) co_return;
    topButton->SetupToBeginning();
    // The bar stands at 1 at the top and 0 at the bottom: each button hides at its own end, and at
    // 0.5 both are shown.
    topButton->entity->SetActive(scrollbar->Value() < 0.99f);
    bottomButton->SetupToBeginning();
    bottomButton->entity->SetActive(scrollbar->Value() > 0.01f);
}
