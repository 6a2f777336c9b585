#pragma once
#include "ui/BaseObject.h"

struct Image;
struct SkeletonGraphic;

/// A friend in a window, in his own clothes.
struct FriendFigure : BaseObject {
    void Show(const string& unitId, const string& motion = Idle);
    void Play(const string& motion);            // once, then he stands as before. What he can't do he leaves out
    void Stand(const string& motion = Idle);    // from now on
    Ref<SkeletonGraphic> figure;
    Ref<Image> land;    // the picture behind him, by his rarity
private:
    static constexpr const char* Idle = "normal_idle";
};
