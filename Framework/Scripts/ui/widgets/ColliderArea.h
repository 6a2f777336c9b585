/*
 * Offers areas that answer to contacts in two kinds: collision areas only pass on each bump,
 * trigger areas also keep a list of the objects inside. The physics callbacks check the tag first,
 * and for triggers Enters and Exits decide whether a contact changes the list. What counts goes on
 * to virtual hooks and event lists. Disabling a trigger area empties its list and reports that
 * through OnEmptied.
 */
#pragma once
#include "physics/Physics.h"
#include "physics/Physics2D.h"
#include "ui/BaseObject.h"
#include "ui/EventList.h"

/// A place in the scene that answers to what touches it, by the tags of that.
struct BaseColliderArea : BaseObject {
    bool CheckValid(const Ref<Component>& collider) const;
    void SetValid(bool valid);
    bool IsValid() const { return isValid; }
    void AddFilterTag(const string& tag) { filterTags.AddOnce(tag); }
    void RemoveFilterTag(const string& tag) { filterTags.Remove(tag); }
    bool isValid = true;
    string filterTag;           // empty: any
    List<string> filterTags;    // these never
};

/// Flat colliders that bump into it.
struct BaseCollisionArea : BaseColliderArea, ContactListener2D {
    virtual void OnStayCollision() {}
    virtual void OnEnterCollision() {}
    virtual void OnExitCollision() {}
    void OnCollisionEnter2D(Ref<Collider2D> other) override {
        if (CheckValid(other)) OnEnterCollision();
    }
    void OnCollisionStay2D(Ref<Collider2D> other) override {
        if (CheckValid(other)) OnStayCollision();
    }
    void OnCollisionExit2D(Ref<Collider2D> other) override {
        if (CheckValid(other)) OnExitCollision();
    }
};
// The hooks themselves fire the lists, so a subclass that overrides one must call this version to
// keep the event.
struct CollisionArea : BaseCollisionArea {
    void OnEnterCollision() override { onEnterEvent(); }
    void OnStayCollision() override { onStayEvent(); }
    void OnExitCollision() override { onExitEvent(); }
    EventList<> onEnterEvent, onExitEvent, onStayEvent;
};

/// Knows who is inside it.
struct AnyTriggerArea : BaseColliderArea {
    // While this is false a contact is not listed, but staying is still told, as the stay
    // callbacks ask only for the tag.
    virtual bool IsCanEnter() const { return true; }
    // While this is false, an object that leaves stays in enterObjects.
    virtual bool IsCanExit() const { return true; }
    bool IsTriggerIn() const { return !enterObjects.IsEmpty(); }
    void OnDisable() override;
    List<Ref<Entity>> enterObjects;
protected:
    // AddOnce runs last, so a refused collider leaves no trace in the list. What is listed is the
    // entity, so a second collider of the same object does not enter again.
    bool Enters(const Ref<Component>& collider) {
        return IsCanEnter() && CheckValid(collider) && enterObjects.AddOnce(collider->entity);
    }
    bool Exits(const Ref<Component>& collider);
    virtual void OnEmptied() = 0;    // the area itself was hidden
};

/// By solid colliders.
struct TriggerArea3D : AnyTriggerArea, TriggerListener {
    virtual void OnEnterTrigger(Ref<Collider> collider) {}
    virtual void OnStayTrigger(Ref<Collider> collider) {}
    virtual void OnExitTrigger(Ref<Collider> collider) {}    // none: the area itself was hidden
    const List<Ref<Entity>>& EnterObjects() const { return enterObjects; }
    void OnTriggerEnter(Ref<Collider> other) override;
    void OnTriggerStay(Ref<Collider> other) override;
    void OnTriggerExit(Ref<Collider> other) override;
    EventList<> enterHandles, exitHandles, stayHandles;
protected:
    // One call stands for all who were inside, be it one or three, and exitHandles is not fired on
    // this way.
    void OnEmptied() override { OnExitTrigger(nullptr); }
};

/// By flat colliders.
struct BaseTriggerArea : AnyTriggerArea, ContactListener2D {
    virtual void OnEnterTrigger() {}
    virtual void OnStayTrigger(Ref<Collider2D> collider) {}
    virtual void OnExitTrigger() {}
    const List<Ref<Entity>>& EnterSceneObjects() const { return enterObjects; }
    void OnTriggerEnter2D(Ref<Collider2D> other) override {
        if (Enters(other)) OnEnterTrigger();
    }
    void OnTriggerStay2D(Ref<Collider2D> other) override {
        if (CheckValid(other)) OnStayTrigger(other);
    }
    void OnTriggerExit2D(Ref<Collider2D> other) override {
        if (Exits(other)) OnExitTrigger();
    }
protected:
    // Also a single call for all, but in TriggerArea this hook fires exitHandles, so its listeners
    // do hear of the hiding.
    void OnEmptied() override { OnExitTrigger(); }
};
struct TriggerArea : BaseTriggerArea {
    void OnEnterTrigger() override { enterHandles(); }
    void OnStayTrigger(Ref<Collider2D>) override { stayHandles(); }
    void OnExitTrigger() override { exitHandles(); }
    EventList<> enterHandles, exitHandles, stayHandles;
};
