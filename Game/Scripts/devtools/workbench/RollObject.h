#pragma once
#include "ui/BaseObject.h"
#include "ui/EventList.h"

ENUM(RollObjectEventType, Last, Next, End);    // one back, one on; a finger has let go
ENUM(RollObjectState, Max, Min, Normal);       // the last one is chosen, the first one, another

/// A column of things that rolls without end and stops at whole ones. The chosen one stands one above the middle.
struct RollObject : Component {
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    void SetIndex(int value);
    void Next() { AddYSize(-spacing); }
    void Last() { AddYSize(spacing); }
    void AddYSize(float amount) { moveToPosi.y += amount; }
    void AddSize(Vector2 amount) { moveToPosi += Vector3(amount, 0); }
    void AddSize(Vector3 amount) { moveToPosi += amount; }
    void OnEnd();
    void UpdateItemPosition();
    RollObjectState RollObjectStateing() const;

    int index = 0;
    float spacing = 1;
    Ref<Entity> bg;    // rolls with them, and begins anew after bgReSetSize
    int bgReSetSize = 1;
    Ref<Entity> digiParent;    // holds them, and is what moves
    List<Ref<Entity>> digiList;
    Vector3 moveToPosi{0};    // where it goes
    Action<RollObjectEventType> OnRollObjectEvent;
    EventList<RollObjectEventType> rollObjectEvent;    // the same for templates
private:
    void SetIndexData(int i);
    void Forward(RollObjectEventType type) { rollObjectEvent(type); }
};
