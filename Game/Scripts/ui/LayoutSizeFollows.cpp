/*
 * Each update gives owner the width, height or both of follow, and writes only when the size
 * differs.
 */
#include "ui/LayoutSizeFollows.h"
#include "ui/RectTransform.h"

DESCRIBE(LayoutSizeFollows, BaseObject, (owner), (follow), followWidth, followHeight);

void LayoutSizeFollows::Update() {
    BaseObject::Update();
    if (!owner || !follow) return;
    const Vector2 own = owner->Size(), other = follow->Size();
    if (const Vector2 wanted(followWidth ? other.x : own.x, followHeight ? other.y : own.y); wanted != own) owner->Size(wanted);
}
