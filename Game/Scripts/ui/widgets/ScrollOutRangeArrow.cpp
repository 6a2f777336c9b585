/*
 * Shows arrows beside a scroll view and moves its content by one entry per click. LateUpdate
 * compares the scroll position with the edges and switches the arrows, while the clicks bound in
 * OnStart go through Move, which glides the content.
 */
#include "ui/widgets/ScrollOutRangeArrow.h"
#include "ui/UIServices.h"
#include "frame/Visitor.h"
#include "util/Glide.h"

DESCRIBE(ScrollOutRangeArrow, BaseObject, scrollRect, (leftArrow), (rightArrow), (upArrow), (downArrow));

void ScrollOutRangeArrow::OnEnable() {
    BaseObject::OnEnable();
    scrollRect->NormalizedPosition({1, 1});
}
void ScrollOutRangeArrow::OnStart() {
    BaseObject::OnStart();
    if (leftArrow) leftArrow->onClick += {this, &ScrollOutRangeArrow::OnClickLeft};
    if (rightArrow) rightArrow->onClick += {this, &ScrollOutRangeArrow::OnClickRight};
    if (upArrow) upArrow->onClick += {this, &ScrollOutRangeArrow::OnClickUp};
    if (downArrow) downArrow->onClick += {this, &ScrollOutRangeArrow::OnClickDown};
    // Without a Layout the spacing stays 0, and a step is just the size of the first entry.
    if (auto layout = scrollRect->content->GetComponent<Layout>()) layoutSpacing = layout->spacing;
}

bool ScrollOutRangeArrow::Fits() const {
    const Vector2 content = scrollRect->content->Size(), view = scrollRect->Viewport()->Size();
    return content.x <= view.x && content.y <= view.y;
}
void ScrollOutRangeArrow::LateUpdate() {    // a list that is filled anew doesn't scroll
    // Edge leaves some slack at the ends: with 1090 of content in a view of 400, the up arrow
    // shows once more than 0.05 * 690 = 34.5 is scrolled.
    const Vector2 position = scrollRect->NormalizedPosition();
    if (leftArrow) leftArrow->entity->SetActive(CheckOutRange_Left(position));
    if (rightArrow) rightArrow->entity->SetActive(CheckOutRange_Right(position));
    if (upArrow) upArrow->entity->SetActive(CheckOutRange_Up(position));
    if (downArrow) downArrow->entity->SetActive(CheckOutRange_Down(position));
}
void ScrollOutRangeArrow::Move(int axis, float direction) {
    const auto content = scrollRect->content;
    // The step is measured on the first child, so empty content cannot move.
    if (content->entity->ChildCount() == 0) return;
    if (axis == 0) Visitor::UI()->PlayEffect("Effect_Refresh");
    const float from = content->AnchoredPosition()[axis],
                step = layoutSpacing + RectTransform::Of(content->entity->Child(0))->Size()[axis];
    scrollRect->StopMovement();
    // A glide still running would write the same position. The new one starts from the present
    // place: stopped at 55 of 110, it ends at 165, not 220.
    Glide::KillAll(this);
    Glide::Start(this, from, from + direction * step, 0.3f, {this, [this, axis](float place) {
        // Read anew at each step, so the other axis keeps its present value.
        Vector2 position = scrollRect->content->AnchoredPosition();
        position[axis] = place;
        scrollRect->content->AnchoredPosition(position);
    }});
}
