/*
 * Computes where a scroll bar must stand for an entry and glides it there, hides entries that
 * leave their list's window, and fits flat colliders to rectangles. The bar's aim comes from
 * counts alone, while the visibility checks compare world rectangles.
 */
#include "ui/lists/ScrollingAids.h"
#include "physics/Physics2D.h"
#include "tweens/VokTweener.h"
#include "ui/Controls.h"
#include "util/GameUtils.h"
#include "util/Glide.h"

DESCRIBE(MaskVisibilityController, BaseObject);
DESCRIBE(RectTransformToBox, BaseObject);

// A vertical bar goes from 1 at the first row towards 0, a horizontal one from 0 to 1 in whole
// pages. With lineCount 4, pageLine 3 and maxCount 36, entry 13 is on page 13 / 12 = 1 of 3, so
// the horizontal aim is 1 / 2 = 0.5.
float ScrollbarEx::TargetOf(int lineCount, float pageLine, int loopIndex, int maxCount, bool isHorizontalbar) {
    if (loopIndex < 1 || maxCount < 1) return isHorizontalbar ? 0 : 1;
    if (isHorizontalbar) {
        const int pageSize = std::max(1, lineCount * int(pageLine)), pages = maxCount / pageSize, page = loopIndex / pageSize;
        if (pages < 2) return 0;
        return pages == 2 ? std::min(page, 1) : Clamp01(float(page) / float(pages - 1));
    }
    const int rows = (maxCount - 1) / std::max(1, lineCount), row = loopIndex / std::max(1, lineCount);
    if (rows == 0) return 1;
    return Clamp01(GameUtils::ZeroToOneExtendValue(float(rows - row) / float(rows), float(rows), pageLine));
}
void ScrollbarEx::UpdateScrollbarValue(const Ref<ScrollBar>& scrollbar, float duration, int lineCount, float pageLine,
    int loopIndex, int maxCount, bool isHorizontalbar) {
    // An older glide would keep writing to the same bar, so it ends before the new one starts.
    Glide::KillAll(scrollbar);
    Glide::Start(scrollbar, Clamp01(scrollbar->Value()), TargetOf(lineCount, pageLine, loopIndex, maxCount, isHorizontalbar),
        duration, {Weak(scrollbar), [bar = scrollbar.pointer](float value) { bar->Value(value); }}, {},
        {.ignoresTimeScale = true});
}

void TweenTool::PlayPingPong(const Ref<VokTweener>& tweener) {
    tweener->AddOnFinished({Weak(tweener), &VokTweener::PlayReverse}, true);
    tweener->PlayForward();
}

void MaskVisibilityController::SetVisibilityByMask(const Ref<RectTransform>& mask) {
    auto own = entity->rect;
    // Nothing is touched while the overlap matches the remembered state, so this can be called
    // often.
    if (!mask || !own || own->WorldRect().Overlaps(mask->WorldRect()) == isCurrentlyVisible) return;
    isCurrentlyVisible = !isCurrentlyVisible;
    GetOrAdd<Group>()->alpha = isCurrentlyVisible ? 1 : 0;
}
bool MaskVisibilityController::IsHalfOutside(const Ref<RectTransform>& mask) const {
    const Rect own = entity->rect->WorldRect(), window = mask->WorldRect();
    // Without the floor of 0, rectangles apart on both axes would give two negative sides and a
    // positive area.
    const Vector2 common = glm::max(glm::min(own.Max(), window.Max()) - glm::max(own.Min(), window.Min()), Vector2(0));
    return common.x * common.y < own.width * own.height * 0.5f;
}

void RectTransformToBox::OnEnable() {
    BaseObject::OnEnable();
    UpdateSize();
}
void RectTransformToBox::UpdateSize() {
    auto box = GetComponent<BoxCollider2D>();
    if (!box || !entity->rect) return;
    box->size = entity->rect->SizeDelta();
    box->offset = entity->rect->Rect().Center();
}
