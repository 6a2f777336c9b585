#pragma once
#include "ui/EventList.h"

/// What can happen to an object under a pointer, a selection or a key.
ENUM(PointerKind, Enter, Exit, Down, Up, Click, PotentialDrag, BeginDrag, Drag, EndDrag, Drop, Scroll, UpdateSelected, Select,
    Deselect, Move, Submit, Cancel);

/// One pointer's doings. The same record goes through a whole press; copy what you want to keep.
struct PointerEvent : Object {
    int pointerId = -1;    // -1, -2, -3: mouse buttons; from 0 on: fingers
    int button = 0;        // 0 left and fingers, 1 right, 2 middle
    Vector2 position;      // pixels on the screen, y up
    Vector2 delta;         // since the last event
    Vector2 pressPosition;
    Vector2 scrollDelta;      // notches of the wheel
    double pressTime = 0;     // unscaled
    Ref<Entity> hit;          // the top-most object under it
    Vector3 worldPosition;    // where it is hit
    Ref<Entity> pressed;      // who took the press, and who the drag
    Ref<Entity> dragged;
    bool isDragging = false;
    bool mayClick = false;
    bool used = false;    // free for receivers that talk to each other
};

/// A component that hears pointers. It says which events it wants:
/// bool Hears(PointerKind kind) const override { return kind == PointerKind::Click; }
struct PointerHandler {
    virtual ~PointerHandler() = default;
    virtual bool Hears(PointerKind kind) const = 0;
    virtual void OnPointerEnter(Ref<PointerEvent> event) {}
    virtual void OnPointerExit(Ref<PointerEvent> event) {}
    virtual void OnPointerDown(Ref<PointerEvent> event) {}
    virtual void OnPointerUp(Ref<PointerEvent> event) {}
    virtual void OnPointerClick(Ref<PointerEvent> event) {}
    virtual void OnInitializePotentialDrag(Ref<PointerEvent> event) {}
    virtual void OnBeginDrag(Ref<PointerEvent> event) {}
    virtual void OnDrag(Ref<PointerEvent> event) {}
    virtual void OnEndDrag(Ref<PointerEvent> event) {}
    virtual void OnDrop(Ref<PointerEvent> event) {}
    virtual void OnScroll(Ref<PointerEvent> event) {}
    virtual void OnUpdateSelected(Ref<PointerEvent> event) {}    // each frame while selected
    virtual void OnSelect(Ref<PointerEvent> event) {}
    virtual void OnDeselect(Ref<PointerEvent> event) {}
    virtual void OnMove(Ref<PointerEvent> event) {}
    virtual void OnSubmit(Ref<PointerEvent> event) {}
    virtual void OnCancel(Ref<PointerEvent> event) {}
    void Handle(PointerKind kind, const Ref<PointerEvent>& event);
};

/// Callbacks for the pointer events of one object, from a template (onDown="Method") or from code.
struct EventTrigger : Component, PointerHandler {
    bool Hears(PointerKind kind) const override { return !Entries(kind).IsEmpty(); }
    void Add(PointerKind kind, const Action<Ref<PointerEvent>>& action) { Entries(kind) += action; }
    void Remove(PointerKind kind, const Action<Ref<PointerEvent>>& action) { Entries(kind) -= action; }
    EventList<Ref<PointerEvent>>& Entries(PointerKind kind);
    const EventList<Ref<PointerEvent>>& Entries(PointerKind kind) const { return const_cast<EventTrigger*>(this)->Entries(kind); }

    void OnPointerEnter(Ref<PointerEvent> event) override { onEnter(event); }
    void OnPointerExit(Ref<PointerEvent> event) override { onExit(event); }
    void OnPointerDown(Ref<PointerEvent> event) override { onDown(event); }
    void OnPointerUp(Ref<PointerEvent> event) override { onUp(event); }
    void OnPointerClick(Ref<PointerEvent> event) override { onClick(event); }
    void OnInitializePotentialDrag(Ref<PointerEvent> event) override { onPotentialDrag(event); }
    void OnBeginDrag(Ref<PointerEvent> event) override { onBeginDrag(event); }
    void OnDrag(Ref<PointerEvent> event) override { onDrag(event); }
    void OnEndDrag(Ref<PointerEvent> event) override { onEndDrag(event); }
    void OnDrop(Ref<PointerEvent> event) override { onDrop(event); }
    void OnScroll(Ref<PointerEvent> event) override { onScroll(event); }
    void OnUpdateSelected(Ref<PointerEvent> event) override { onUpdateSelected(event); }
    void OnSelect(Ref<PointerEvent> event) override { onSelect(event); }
    void OnDeselect(Ref<PointerEvent> event) override { onDeselect(event); }
    void OnMove(Ref<PointerEvent> event) override { onMove(event); }
    void OnSubmit(Ref<PointerEvent> event) override { onSubmit(event); }
    void OnCancel(Ref<PointerEvent> event) override { onCancel(event); }

    EventList<Ref<PointerEvent>> onEnter, onExit, onDown, onUp, onClick, onPotentialDrag, onBeginDrag, onDrag, onEndDrag, onDrop,
        onScroll, onUpdateSelected, onSelect, onDeselect, onMove, onSubmit, onCancel;
};

/// Hands the frame's pointer events to the objects under them.
struct EventSystem {
    /// Gives an event to all enabled components of this very object that hear the kind. False when there is none.
    static bool Send(const Ref<Entity>& target, PointerKind kind, const Ref<PointerEvent>& event = nullptr);
    /// The same for the object or the nearest one above it that hears the kind; says which it was.
    static Ref<Entity> SendUp(const Ref<Entity>& target, PointerKind kind, const Ref<PointerEvent>& event = nullptr);
    static Ref<Entity> ReceiverOf(const Ref<Entity>& target, PointerKind kind);

    /// The one object that keys and text go to.
    static Ref<Entity> Selected();
    static void Select(const Ref<Entity>& object);

    /// Over the interface: this pointer (-1 the mouse), or a press that began there. Valid from the start of the frame on.
    static bool IsOverUI(int pointerId = -1);
    /// This press began on the interface, and belongs to it wherever it goes, until and with the frame in which it ends.
    static bool OwnsPress(int pointerId);
    /// What it has drawn out of the interface goes on below: from now on the press is the scene's.
    static void HandOn(int pointerId);
    /// The pointer's current record; none while it neither hovers nor presses.
    static Ref<PointerEvent> Pointer(int pointerId = -1);
    /// No pointer reaches anything while this is false.
    static bool IsOn();
    static void IsOn(bool value);

    /// Pixels a pressed pointer must move to drag: 10 on 1080 lines.
    static float DragThreshold();
};
