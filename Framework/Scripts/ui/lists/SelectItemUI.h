#pragma once
#include "ui/Canvas.h"
#include "ui/Events.h"
#include "ui/lists/TextUI.h"

struct Button;
struct ScrollView;
struct SelectItemUI;

/// What an entry of a list stands for.
struct ISelectItemData {
    virtual ~ISelectItemData() = default;
    virtual bool Interactable() const = 0;
    virtual void Interactable(bool value) = 0;
    virtual void InitUI(Ref<SelectItemUI> ui) = 0;
    virtual void Select() = 0;
};
/// The records of all lists: struct FishData : SelectItemData { string name; };
struct SelectItemData : Object, ISelectItemData {
    bool Interactable() const override { return interactable; }
    void Interactable(bool value) override { interactable = value; }
    void InitUI(Ref<SelectItemUI> entry) override;
    void Select() override { OnSelect(); }
    virtual void OnInitUI();
    virtual void OnSelect();
    template <class T> Ref<T> GetUI() const { return As<T>(ui); }

    Action<Ref<SelectItemUI>> OnUpdateUIAct;    // fills the entry
    Action<Ref<SelectItemUI>> OnSelectAct;
    bool interactable = true;
    Weak<SelectItemUI> ui;    // the entry that shows it
};

/// Hears all pointers on an entry. Drags and the wheel end here, unless the list around it shall scroll.
struct SelectItemUITrigger : EventTrigger {
    bool Hears(PointerKind kind) const override { return kind <= PointerKind::Scroll && kind != PointerKind::Drop; }
    void OnInitializePotentialDrag(Ref<PointerEvent> event) override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    void OnScroll(Ref<PointerEvent> event) override;
    void AddTriggers(PointerKind kind, const Action<Ref<PointerEvent>>& action) { Add(kind, action); }
    void DragControl_Open();
    Ref<ScrollView> DragControl_FindScrollView() const;
    bool needDragScrollRect = false;
    Ref<ScrollView> scrollView;
private:
    bool Passes() const { return needDragScrollRect && scrollView && IsActiveAndEnabled(); }
};

/// An entry of a list. Its class fills itself from the record in OnLoadData: SetData(GetIData<FishData>()->name);
struct SelectItemUI : TextUI, RaycastFilter {
    bool IsRaycastLocationValid(Vector2 screenPoint, Ref<Camera> camera) override { return isEventsThrough; }
    virtual void OnInit(Ref<ISelectItemData> data) {}
    virtual void OnLoadData() {}
    virtual void CheckOnClick() { OnClick(); }
    virtual void OnClick() { OnClickAct(this); }
    virtual bool Interactable() const;
    virtual void Interactable(bool value);
    virtual void OnInteractableChanged() {}
    virtual void OnChangeIndex(int i);
    virtual void OnPointEnterHandle(Ref<PointerEvent> event) {}
    virtual void OnPointExitHandle(Ref<PointerEvent> event) {}
    virtual void OnPointerDownHandle(Ref<PointerEvent> event) {}
    virtual void OnPointerUpHandle(Ref<PointerEvent> event) {}
    virtual void OnBeginDragHandle(Ref<PointerEvent> event) {}
    virtual void OnDragHandle(Ref<PointerEvent> event) {}
    virtual void OnEndDragHandle(Ref<PointerEvent> event) {}
    virtual void OnSelect(int index) {
        if (Idata) Idata->Select();
    }
    virtual void OnChangeSelectState(bool isSelected) {}

    void Init(Ref<ISelectItemData> data);
    /// Its record as what it is; none, and a line in the log, when it is of another class.
    template <class T> Ref<T> GetIData() const { return Cast_<T>(Idata); }
    bool IsSelect() const { return selectIndex == index; }
    void UpdateIsSelect() { OnChangeSelectState(IsSelect()); }
    void MouseStateChange(bool value) { isEventsThrough = value; }
    Ref<::RectTransform> RectTransform() const { return ::RectTransform::Of(entity); }
    Ref<SelectItemUITrigger> Trigger();
    void Trigger(Ref<SelectItemUITrigger> value) { eventTrigger = value; }
    void AddEventTrigger(PointerKind kind, const Action<Ref<PointerEvent>>& action) {
        if (auto trigger = Trigger()) trigger->AddTriggers(kind, action);
    }

    void OnStart() override;
    void OnEnable() override;

    int index = 0;    // in its list
    Ref<Button> buttonUI;
    bool needDragScrollRect = false;    // the list around it scrolls
    Ref<ISelectItemData> Idata;
    int selectIndex = -1;    // the chosen one of the list
    Action<Ref<SelectItemUI>> OnClickAct, OnPointEnterAct, OnPointExitAct, OnPointerDownAct, OnPointerUpAct, OnBeginDragAct,
        OnDragAct, OnEndDragAct;
    Action<Ref<PointerEvent>> OnMouseScrollAct;
protected:
    using PointerHook = void (SelectItemUI::*)(Ref<PointerEvent>);
    void AddHandler(PointerKind kind, Action<Ref<SelectItemUI>> SelectItemUI::* told, PointerHook hook);
    bool isSelect = false;
    bool oneChangeIndex = true;    // the next index shows in any case
private:
    template <class T> Ref<T> Cast_(const Ref<ISelectItemData>& data) const {
        auto known = As<T>(data);
        if (!known && data) LogWrongData(typeid(T));
        return known;
    }
    void LogWrongData(const std::type_info& wanted) const;
    Ref<SelectItemUITrigger> eventTrigger;
    bool isEventsThrough = true;
};
