/*
 * Lets one mark travel between items by direction. Items find their neighbours, by name or by
 * search; the control holds the mark and tells listeners when it changes. The handlers are not
 * given the new state, so they have to ask for it.
 */
#pragma once
#include "ui/BaseObject.h"

// The order matters: VokNavigationItem::Get uses the values as indexes into its tables.
ENUM(VokDirection, none, left, right, up, down);
ENUM(NavigationConstraint, None, Vertical, Horizontal, Explicit);

/// Something that arrow keys can reach: what is named here, else the nearest of its group that way.
struct VokNavigationItem : BaseObject {
    using Constraint = NavigationConstraint;
    // justNow is true when the mark came or went, false when BaseNavItem refreshes itself;
    // IsHover() says which state holds.
    virtual void OnHoverChangedHandle(bool justNow) {}

    void HoverThis();
    bool IsHover() const;
    Ref<VokNavigationItem> Get(VokDirection direction) const;
    Ref<VokNavigationItem> GetLeft() const { return Get(VokDirection::left); }
    Ref<VokNavigationItem> GetRight() const { return Get(VokDirection::right); }
    Ref<VokNavigationItem> GetUp() const { return Get(VokDirection::up); }
    Ref<VokNavigationItem> GetDown() const { return Get(VokDirection::down); }
    void Internal_Move(VokDirection direction);
    void Internal_HoverStateChanged();
    static bool IsActive(const Ref<VokNavigationItem>& item) { return item && item->IsActiveAndEnabled(); }
    static Vector3 GetCenter(const Ref<Entity>& object) { return object->Position(); }
    void OnEnable() override;
    void OnDisable() override;

    // An Explicit item neither searches nor is found by a search; named neighbours still work.
    Constraint constraint = Constraint::Explicit;
    int group = 0;
    // Used only while active and enabled, and one way: naming an item as up does not make this one
    // its down.
    Ref<VokNavigationItem> left, right, up, down;
    Action<> OnNavigationChanged;
};

/// One that shows whether it is the marked one, and can be pressed.
struct BaseNavItem : VokNavigationItem {
    virtual void OnPressDownHandle() {}
    virtual void OnPressUpHandle() {}
    void PressDown() { OnPressDownHandle(); }
    void PressUp() { OnPressUpHandle(); }
    void UpdateHover() { OnHoverChangedHandle(false); }
    void OnStart() override;
    void OnEnable() override;
};

/// The one mark that arrow keys move.
struct VokNavigationControl : Object {
    static Ref<VokNavigationControl> Instance() { return InstanceOf<VokNavigationControl>(); }
    void SetHover(const Ref<VokNavigationItem>& item);
    // A null item never counts as marked, even when nothing is.
    bool IsHover(const Ref<VokNavigationItem>& item) const { return item && item == currentHoverItem; }
    // Needed to clear the mark, as SetHover ignores null.
    void CleanHover();
    void ExitItem(const Ref<VokNavigationItem>& item);
    void MoveLeft() { Move(VokDirection::left); }
    void MoveRight() { Move(VokDirection::right); }
    void MoveUp() { Move(VokDirection::up); }
    void MoveDown() { Move(VokDirection::down); }
    void Move(bool left, bool right, bool up, bool down);
    void Move(VokDirection direction);
    void NotifityNavigationChanged() { OnNavigationChanged(); }
    Ref<VokNavigationItem> CurrentHoverItem() const { return currentHoverItem; }
    template <class T> Ref<T> GetHoverItem() const {
        return currentHoverItem ? currentHoverItem->template GetComponent<T>() : nullptr;
    }
    // SetHover calls it once for the old mark and once for the new.
    Action<> OnNavigationChanged;
private:
    void Notify(const Ref<VokNavigationItem>& item);
    Ref<VokNavigationItem> currentHoverItem;
};
