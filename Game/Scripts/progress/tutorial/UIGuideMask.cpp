/*
 * Draws a veil with a hole around a control and decides which touches get through. The hole, kept
 * in outValue, serves the drawing, the touch test and the static questions Dims and Covers, which
 * go over the enabled masks in veils. A step that ends with any touch blocks nothing and watches
 * the input in Update instead. TutorialSceneToUIMask lays its own entity over a point or building
 * of the town, and moves the camera if that lies too far out.
 */
#include "progress/tutorial/UIGuideMask.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "production/SLGModule.h"
#include "progress/TutorialModule.h"
#include "scene/CameraModule.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "units/IDObject.h"
#include "units/UnitModule.h"

DESCRIBE(UIGuideMask, Graphic, finishType, (rim), (skipBtn));
DESCRIBE(TutorialSceneToUIMask, BaseObject, pointId, buildingId);

// ---- the veil

static PerGame<List<Ref<UIGuideMask>>> veils;    // those that are seen: a town has thousands of things to look through

void UIGuideMask::SetOutTarget(const Ref<RectTransform>& target, const Ref<Button>& button) {
    // The old button is let go before the new one is taken, or its clicks would still call
    // OnClickTarget. Nulls release it and close the hole.
    if (auto last = currentHighlightBtn.Lock()) last->onClick -= {Weak(this), &UIGuideMask::OnClickTarget};
    outTarget = target;
    currentHighlightBtn = button;
    if (button) button->onClick += {Weak(this), &UIGuideMask::OnClickTarget};
    ApplyOutMask();
}
void UIGuideMask::OnEnable() {
    Graphic::OnEnable();
    veils->AddOnce(this);
    press = {};
}
void UIGuideMask::OnDisable() {
    veils->Remove(this);
    SetOutTarget(nullptr, nullptr);
    Graphic::OnDisable();
}
void UIGuideMask::ApplyOutMask() {
    const auto target = outTarget.Lock();
    Rect hole;
    if (target && target->entity->IsActiveInScene()) {
        constexpr float Margin = 8;
        hole = target->WorldRect();
        // A target of 100 x 40 at (200, 300) gives the hole (192, 292, 116, 56). One without width
        // gets no margin, since width 0 stands for no hole.
        if (hole.width > 0) hole = {hole.x - Margin, hole.y - Margin, hole.width + 2 * Margin, hole.height + 2 * Margin};
    }
    if (std::exchange(outValue, hole) != hole) SetDirty();
}
void UIGuideMask::Draw(DrawList& list, const Brush& brush) {
    const Rect all = LocalRect();
    // Without a hole, this point in the corner lets the first strip below cover everything; the
    // other three have no area and are skipped.
    Rect hole{all.x, all.y, 0, 0};
    if (outValue.width > 0) {
        constexpr float Soft = 32;
        const Vector3 low = entity->ToLocal({outValue.x, outValue.y, 0}) - Soft,
                      high = entity->ToLocal({outValue.x + outValue.width, outValue.y + outValue.height, 0}) + Soft;
        const float left = std::clamp(low.x, all.x, all.x + all.width), right = std::clamp(high.x, all.x, all.x + all.width);
        const float bottom = std::clamp(low.y, all.y, all.y + all.height), top = std::clamp(high.y, all.y, all.y + all.height);
        hole = {left, bottom, right - left, top - bottom};
    }
    const float right = hole.x + hole.width, top = hole.y + hole.height;
    // Above and below over the full width, then left and right at the hole's height, so that no
    // parts overlap. In 1000 x 600 with the hole (400, 200, 200, 100) the upper one is (0, 300,
    // 1000, 300) and the left one (0, 200, 400, 100).
    for (const Rect& part : {Rect{all.x, top, all.width, all.y + all.height - top}, Rect{all.x, all.y, all.width, hole.y - all.y},
             Rect{all.x, hole.y, hole.x - all.x, hole.height}, Rect{right, hole.y, all.x + all.width - right, hole.height}})
        if (part.width > 0 && part.height > 0) list.Add(brush, part);
    if (!rim) return;
    constexpr float Edge = 2;    // the picture's own is paler, and would shine around the light: it is cut off
    const Vector2 low(brush.matrix * Vector4(hole.x, hole.y, 0, 1)), high(brush.matrix * Vector4(right, top, 0, 1));
    Brush inside = brush;
    inside.clip = Rect{low.x, low.y, high.x - low.x, high.y - low.y};
    list.Add(inside, rim, {hole.x - Edge, hole.y - Edge, hole.width + 2 * Edge, hole.height + 2 * Edge});
}
bool UIGuideMask::IsRaycastLocationValid(Vector2 screenPoint, Ref<Camera>) {
    // True means that the veil catches the touch. The hole counts with its margin of 8 here,
    // without the 32 added for drawing.
    return finishType != GuideFinishType::Anywhere && !(outValue.width > 0 && outValue.Contains(screenPoint));
}
/// Where any touch will do, it is watched, not caught: it does what it always does. Whoever moves the island still
/// needs the hint.
void UIGuideMask::Update() {
    if (finishType != GuideFinishType::Anywhere) return;
    for (auto& event : Input::Events()) {
        // A second finger, or a drag past the threshold, clears press, and the release that
        // follows ends nothing.
        if (event.kind == InputKind::PointerDown) press = Input::Touches().Count() > 1 ? std::nullopt : optional(event.position);
        if (press && glm::distance(*press, event.position) >= EventSystem::DragThreshold()) press = {};
        if (event.kind != InputKind::PointerUp || !std::exchange(press, {}) || event.isLost) continue;
        if (skipBtn && RectTool::Contains(skipBtn->rect, event.position)) continue;
        return onClickCb();
    }
}
bool UIGuideMask::Dims(Vector2 screenPoint) {
    return ModuleControl::TutorialModule->IsTeaching() &&
           veils->Any([&](auto& mask) { return !mask->outValue.Contains(screenPoint); });
}
bool UIGuideMask::Covers(Vector2 screenPoint) {
    // Differs from Dims where any touch ends the step: beside the hole such a veil dims the screen
    // but doesn't cover it.
    return veils->Any([&](auto& mask) { return mask->IsRaycastLocationValid(screenPoint, nullptr); });
}

// ---- things of the scene

optional<Vector3> TutorialSceneToUIMask::GetPoint() {
    if (!pointId.empty()) {
        const auto point = UnitModule->GetIdObject<ActionPoint>(pointId);
        return point ? optional(point->entity->Position()) : std::nullopt;
    }
    constexpr float SearchInterval = 0.2f;
    const auto isEmpty = [](auto& building) { return !SLGModule->HasFarmItem(building->GetUId()); };
    auto building = target.Lock();
    // A building without a farm item is kept while it stays so. Otherwise a search, at most every
    // 0.2 seconds, prefers one without and falls back to the first: if two of three are in use,
    // the third is taken. Between searches the old one still gives the point.
    if ((!building || !isEmpty(building)) && Frame::unscaledTime >= nextSearch) {
        nextSearch = Frame::unscaledTime + SearchInterval;
        const auto all = SceneBuildModule->GetCellObjects(buildingId);
        building = all.Find(isEmpty);
        if (!building && !all.IsEmpty()) building = all[0];
        target = building;
    }
    return building ? optional(building->entity->Position()) : std::nullopt;
}
void TutorialSceneToUIMask::UpdatePosition() {
    const auto point = GetPoint();
    if (!point || !CameraModule->MainCamera()) return;
    const Vector3 place(Vector2(CameraModule->WorldToScreenPoint(*point)), 0);
    if (glm::distance(place, entity->Position()) > 0.01f) entity->Position(place);
}
void TutorialSceneToUIMask::Focus() {
    const auto point = GetPoint();
    if (!point) return;
    const Vector2 share = Vector2(CameraModule->WorldToScreenPoint(*point)) / Screen::Size();
    // The camera stays if the point is within 20 to 80 % of the width and 35 to 80 % of the
    // height: on 1920 x 1080, (960, 540) gives 0.5 and 0.5 and stays, (300, 540) gives 0.16 across
    // and jumps.
    if (share.x < 0.2f || share.x > 0.8f || share.y < 0.35f || share.y > 0.8f) JumpTo::Point(*point, true);
    UpdatePosition();
}
