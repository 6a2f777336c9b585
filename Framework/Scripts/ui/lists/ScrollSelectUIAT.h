#pragma once
#include "ui/lists/GameSelectUIAT.h"

struct Mask;
struct MaskVisibilityController;
struct ScrollBar;

/// A list in a scroll view: the chosen entry comes into sight.
struct BaseScrollSelectUIAT : BaseGameSelectUIAT {
    virtual void OnUpdateScrollbarValueHandle(float duration);
    using BaseGameSelectUIAT::OnAddNullItem;
    virtual void OnAddNullItem(
        List<Ref<ISelectItemData>>& datas);    // fills the page and the last row with records that can't be chosen

    void OnStart() override;
    void OnSetDataCompleteHandle() override;
    void OnLoadDataEnd() override;
    void OnMouseScrollActHandle(Ref<PointerEvent> event) override;
    void OnLoadOpenData(List<Ref<ISelectItemData>>& target, const List<Ref<ISelectItemData>>& datas) override;
    void Update() override;
    void OnChangePageNext() override;
    void OnChangePageLast() override;
    void OnAxisMoveHandle(bool left, bool right, bool up, bool down) override;

    Ref<ScrollView> ScrollRect();
    void SetScrollBar();
    void UpdateItemVisibility();
    void UpdateScrollbarValue(float duration = 0.2f) { OnUpdateScrollbarValueHandle(duration); }
    void OnScrollbarChange() { StartRoutine(RunUpdateTweenButton()); }

    Ref<ScrollBar> scrollbar;
    bool isHorizontalbar = false;    // the choice shows page by page
    bool auoAddContentSizeFitter = true;
    bool autoAddNullItem = false;
    bool useMaskVisibility = true;    // entries outside of the window are not drawn
private:
    Routine RunUpdateTweenButton();
    Ref<ScrollView> scrollRect;
    Ref<RectTransform> contentRect;
    Vector2 lastContentPosition{0}, lastContentSize{0};
    Ref<RectTransform> maskRect;
    List<Ref<MaskVisibilityController>> canvasGroups;
};
template <class T, class TD> struct ScrollSelectUIAT : GameSelectUIAT<T, TD, BaseScrollSelectUIAT> {};
