#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AdventureEventItemData;
struct SceneUnit;
struct SpriteRenderer;
struct TweenScale;
struct VirtualCamera;

/// Something that waits at the fork.
struct AdventureEventItem : BaseObject {
    void Show(const AdventureEventItemData& event);
    void Hide();
    Ref<SpriteRenderer> icon;
    Ref<TweenScale> pop;
private:
    void SetShown(bool isOn);
    bool isShown = false;
};

/// A fork in the wood. A friend goes to what one has chosen, and comes back.
struct AdventureScene : BaseObject, ModuleControl {
    static Ref<AdventureScene> Instance();    // none while he is elsewhere
    void OnEnable() override;
    void UpdateAdventureItemInfo();    // others wait there now
    void SelectAdventureItem(int place, const Action<>& onReached);
    void EndAdventureEvent(const Action<>& onBack);

    List<Ref<AdventureEventItem>> adventureEventItems;
    Ref<SceneUnit> animal;
    Ref<Entity> startPos, focus, wood;
    Vector2 woodSize{0};
    Ref<VirtualCamera> view;
    float moveTargetTime = 0, cameraBackTime = 0;    // seconds
private:
    Routine Walk(Vector3 goal, float seconds, Action<> onEnd);
    void LookAt(Vector3 point, float distance, float seconds);
    float farthest = 0;
};
