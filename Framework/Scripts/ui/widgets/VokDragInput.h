/*
 * Declares inputs that follow a finger and two helpers that pass pointer events along.
 * VokDragInput filters the raw events by finger and calls three virtual handlers for begin, move
 * and end. VokDragAndDrop and VokDragAround override these to call hooks of their own, so a
 * subclass that overrides a handler again must call the one it replaces, or the hooks fall silent.
 * OnAwake must run before the first drag, as it caches the canvas rect, the start position and the
 * default anchor.
 */
#pragma once
#include "ui/widgets/BaseVokUIButton.h"

struct Camera;
struct Canvas;
struct Collider2D;
struct RectTransform;
struct ScrollView;

/// Turns the way of one finger into places in the world. Only one drags at a time, unless an input allows more.
struct VokDragInput : VokUIInput {
    // start equals finger here: OnBeginDrag passes the event's position twice.
    virtual void OnDragBeginHandle(Vector2 finger, Vector2 start) {}
    virtual void OnDragMoveHandle(Vector2 finger, Vector2 delta) {}
    virtual void OnDragEndHandle(Vector2 finger) {}
    virtual void ControlStateChanged() {}

    bool ControlEnable() const { return controlEnable; }
    // By itself this stops new drags only; one already begun runs on until its finger lifts or the
    // input is disabled.
    void ControlEnable(bool value);
    Vector3 GetWorldPos(Vector2 screenPoint, const Ref<Camera>& camera = nullptr) const;
    Vector3 ExchangePosition(Vector2 screenPoint) const { return GetWorldPos(screenPoint); }
    Vector3 ExchangeToScreenPosition(Vector3 worldPoint) const;

    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::BeginDrag || kind == PointerKind::Drag || kind == PointerKind::EndDrag;
    }
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override {
        // Moves of other fingers are dropped, and so are late ones after End, when dragFingerId is
        // NoDrag.
        if (event->pointerId == dragFingerId) OnDragMoveHandle(event->position, event->delta);
    }
    void OnEndDrag(Ref<PointerEvent> event) override {
        if (event->pointerId == dragFingerId) End(event->position);
    }
    void OnAwake() override;
    void OnDisable() override;

    static Ref<Entity> currentDrag();
    // A canvas that is found replaces renderCanvas, but only for an entity with a rect.
    bool autoFindCanvas = false;
    Ref<Canvas> renderCanvas;
    bool allowMultiDrag = false;
    bool controlEnable = true;
    // The lowest int leaves zero and small negative numbers free for pointer ids.
    static constexpr int NoDrag = std::numeric_limits<int>::min();
    int dragFingerId = NoDrag;
    // Filled from renderCanvas in OnAwake; setting that later does not change it.
    Ref<RectTransform> canvasRect;
private:
    void End(Vector2 finger);
};

/// Follows the finger, or lets a copy do so, and says what it is dropped on.
struct VokDragAndDrop : VokDragInput {
    virtual void DragBegin(Ref<Entity> object) {}
    // below is what GetObjectByScreenPos finds under the finger, asked anew on each move.
    virtual void DragMove(Ref<Entity> object, Ref<Entity> below) {}
    // With cloneOnDrag, object is the copy, on which Destroy has already been called: read it
    // here, do not keep it.
    virtual void DragEnd(Ref<Entity> object, Ref<Entity> below) {}
    void OnDragStart() { onDragBegin(); }
    void OnDragMove() { onDrag(); }
    void OnDragEnd() { onDragEnd(); }

    Ref<Entity> DragTransform() const { return dragTarget ? dragTarget : Ref<Entity>(entity); }
    void SetColliderEnable(bool enable);
    Ref<Entity> GetObjectByScreenPos(Vector2 screenPoint) const { return GetObjectByScreenPos(screenPoint, dropLayerMask); }
    static Ref<Entity> GetObjectByScreenPos(Vector2 screenPoint, int mask);
    // Puts back the local place that DragTransform() had in OnAwake. It does nothing until a drag
    // or SetColliderEnable has set mTransform.
    void ResetToOriginalPos() {
        if (mTransform) mTransform->localPosition = originalPos;
    }
    void OnAwake() override;
    void OnDragBeginHandle(Vector2 finger, Vector2 start) override;
    void OnDragMoveHandle(Vector2 finger, Vector2 delta) override;
    void OnDragEndHandle(Vector2 finger) override;

    bool cloneOnDrag = false, useOffset = true;
    // -1 has all bits set, so every layer counts.
    int dropLayerMask = -1;
    Ref<Entity> checkAnchor;    // drops where this is, not where the finger is
    Ref<Entity> dragTarget;
    Ref<Collider2D> dragColl;
    // During a drag each is called after the virtual hook of the same step.
    EventList<> onDragBegin, onDrag, onDragEnd;
private:
    Weak<Entity> mTransform;    // what moves: often the own object
    Vector3 grip{0}, originalPos{0};
};

/// A rectangle that dragged things stay in.
struct VokDragArea : VokDragInput {
    struct Bound {
        float left, right, up, down;
    };
    // Worked out on each call, so it follows the entity when that moves or is scaled.
    Bound GetBound() const;
    void RestricInRect(Vector3& position) const;
    Vector2 offset{0}, size{0};
};

/// The angle of the finger around an anchor, and how many times it has gone round.
struct VokDragAround : VokDragInput {
    // The begin and end hooks get the finger's angle without cacheAngle taken off, the move hook
    // the one with it taken off.
    virtual void OnDragAngleBeginHandle(float angle, int count) {}
    virtual void OnDragAngleMoveHandle(float angle, int count) {}
    virtual void OnDragAngleEndHandle(float angle, int count) {}
    // Override it to return where the dial stands; with 0 and fixAngle the angle counts from where
    // the finger began.
    virtual float CurrentAngle() const { return 0; }
    float GetAngle(Vector2 finger) const { return GetAngle(finger, cacheAngle); }
    float GetAngle(Vector2 finger, float offsetAngle) const;
    void OnAwake() override;
    void OnDragBeginHandle(Vector2 finger, Vector2 start) override;
    void OnDragMoveHandle(Vector2 finger, Vector2 delta) override;
    void OnDragEndHandle(Vector2 finger) override;
    float offsetAngleZ = 0;
    Ref<Entity> aroundAnchor;
    bool fixAngle = true;    // a dial goes on from where it stands
private:
    float oldAngle = -1, cacheAngle = 0;
    int aroundCount = 0;
};

/// Hands drags on an entry to the scroll view around it.
struct VokDragScrollRect : BaseObject, PointerHandler {
    // Relies on the order in PointerKind: the drag kinds must stay side by side.
    bool Hears(PointerKind kind) const override { return kind >= PointerKind::PotentialDrag && kind <= PointerKind::EndDrag; }
    void OnInitializePotentialDrag(Ref<PointerEvent> event) override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    void OnEnable() override;
    void OnStart() override;
    Ref<ScrollView> scrollView;    // none: the nearest one
private:
    void FindScrollView();
    bool mAutoFind = false;
};

/// Lets code hear the pointers of any object: UIEventListener::Get(icon)->onClick = {this, &Shop::OnIcon};
struct UIEventListener : EventTrigger {
    using Callback = Action<Ref<Entity>, Ref<PointerEvent>>;
    static Ref<UIEventListener> Get(const Ref<Entity>& object) { return object->GetOrAdd<UIEventListener>(); }
    // Looks at the callbacks on each call, so one that is set later counts from then on.
    bool Hears(PointerKind kind) const override;
    // The inherited handling runs first, then the callback; the other overrides below keep the
    // same order.
    void OnPointerClick(Ref<PointerEvent> event) override {
        EventTrigger::OnPointerClick(event);
        onClick(entity, event);
    }
    void OnPointerEnter(Ref<PointerEvent> event) override {
        EventTrigger::OnPointerEnter(event);
        onHoverIn(entity, event);
    }
    void OnPointerExit(Ref<PointerEvent> event) override {
        EventTrigger::OnPointerExit(event);
        onHoverOut(entity, event);
    }
    void OnPointerDown(Ref<PointerEvent> event) override {
        EventTrigger::OnPointerDown(event);
        onPressDown(entity, event);
    }
    void OnPointerUp(Ref<PointerEvent> event) override {
        EventTrigger::OnPointerUp(event);
        onPressUp(entity, event);
    }
    void OnBeginDrag(Ref<PointerEvent> event) override {
        EventTrigger::OnBeginDrag(event);
        onDragStart(entity, event);
    }
    void OnDrag(Ref<PointerEvent> event) override {
        EventTrigger::OnDrag(event);
        onDrag(entity, event);
    }
    void OnEndDrag(Ref<PointerEvent> event) override {
        EventTrigger::OnEndDrag(event);
        onDragEnd(entity, event);
    }
    Callback onClick, onHoverIn, onHoverOut, onPressDown, onPressUp, onDragStart, onDrag, onDragEnd;
};
