#pragma once
#include "ui/widgets/VokDragInput.h"

ENUM(VokWrapMovement, Horizontal, Vertical);

/// A window onto a strip. Where it moves its children move along, and the rectangle that is seen stays where it was.
struct VokWrapView : BaseObject {
    std::array<Vector3, 4> WorldCorners() const;    // lower left, upper left, upper right, lower right
    Vector3 LocalPosition() const { return entity->localPosition; }
    void LocalPosition(Vector3 value);
    Vector2 ClipOffset() const { return clipOffset; }
    void ClipOffset(Vector2 value);
    Vector2 clipOffset{0}, clipCenter{0}, clipSize{2};
    Action<Ref<VokWrapView>> onClipMove;
};

/// An endless strip of a few items: what leaves the view at one end comes in at the other, and says which one it is now.
struct VokWrapContent : BaseObject {
    virtual void OnMove(Ref<VokWrapView>) { WrapContent(); }
    virtual void SortBasedOnWrapViewMovement();
    virtual void SortAlphabetically();
    virtual void ResetChildPositions();
    virtual void WrapContent();
    virtual void UpdateItem(const Ref<Entity>& item, int index);
    void OnStart() override;
    void OnDestroy() override;

    float itemSize = 1;
    bool cullContent = true, hideInactive = false, isHorizontal = false;
    /// The item, its place among the items, and its place on the strip: below the first row that is less than 0.
    Action<Ref<Entity>, int, int> onInitializeItem;
private:
    bool FindView();
    void TakeChildren(int (*compare)(const Ref<Entity>&, const Ref<Entity>&));
    int Axis() const { return isHorizontal ? 0 : 1; }
    Ref<VokWrapView> mWrapView;
    bool mFirstTime = true;
    List<Ref<Entity>> mChildren;
};

/// Moves a wrap view with the finger, along one axis.
struct VokWrapDragArea : VokDragInput {
    using Movement = VokWrapMovement;
    virtual void WrapDragBegin() {}
    virtual void WrapDragMove(Vector2 move) {}
    void OnDragBeginHandle(Vector2 finger, Vector2 start) override;
    void OnDragMoveHandle(Vector2 finger, Vector2 delta) override;
    Movement movement = Movement::Horizontal;
    Ref<VokWrapView> wrapView;
private:
    Vector3 cacheDragPos{0}, cacheWrapPos{0};
};
