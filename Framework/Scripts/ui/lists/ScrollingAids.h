#pragma once
#include "ui/BaseObject.h"

struct BoxCollider2D;
struct Group;
struct RectTransform;
struct ScrollBar;
struct VokTweener;

/// Lets a bar glide to where an entry of a list is seen.
struct ScrollbarEx {
    static void UpdateScrollbarValue(const Ref<ScrollBar>& scrollbar, float duration, int lineCount, float pageLine,
        int loopIndex, int maxCount, bool isHorizontalbar);
    static float TargetOf(int lineCount, float pageLine, int loopIndex, int maxCount, bool isHorizontalbar);
};

struct TweenTool {
    static void PlayPingPong(const Ref<VokTweener>& tweener);    // there and back
};

/// Hides an entry that lies outside of its list's window.
struct MaskVisibilityController : BaseObject {
    void SetVisibilityByMask(const Ref<RectTransform>& mask);
    bool IsHalfOutside(const Ref<RectTransform>& mask) const;
private:
    bool isCurrentlyVisible = true;
};

/// Makes the flat collider on its object as large as its rectangle.
struct RectTransformToBox : BaseObject {
    void OnEnable() override;
    void UpdateSize();
};
