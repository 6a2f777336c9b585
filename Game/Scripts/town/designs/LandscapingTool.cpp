/*
 * Does the geometry of the rectangle that a design is cut from. Screen movements become cell
 * movements, these move or resize the rectangle, and its final position decides which objects
 * belong to the design, how their cells are renumbered and what the picture shows. A
 * LandscapingArea splits its corner into a whole cell and a remainder, and the functions here work
 * on the sum of both. Nothing is remembered between calls; the layout and camera are asked for
 * anew.
 */
#include "town/designs/LandscapingTool.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "util/PhotoFiles.h"

static Ref<CellLayout> BuildingLayout() { return ModuleControl::SceneBuildModule->GetCellLayout(BuildingType::SceneObject); }
static Point2D Rounded(Vector2 place) { return {RoundToInt(place.x), RoundToInt(place.y)}; }
static Vector2 AsVector(Point2D point) { return {float(point.x), float(point.y)}; }
static bool IsFinite(Vector2 value) { return std::isfinite(value.x) && std::isfinite(value.y); }

LandscapingArea LandscapingArea::Of(const PickUpBuildingData& shape) { return {shape.point, shape.size, shape.offset}; }
void LandscapingArea::WriteInto(PickUpBuildingData& shape) const {
    shape.point = point;
    shape.size = size;
    shape.offset = offset;
}
LandscapingArea LandscapingArea::AtScreenCenter(Vector2 size, float (*snap)(float)) {
    const Vector2 middle = glm::floor(Screen::Size() / 2.0f);
    const auto layout = BuildingLayout();
    const Vector2 corner(
        layout->GetPoint(layout->entity->ToLocal(ModuleControl::CameraModule->ScreenToWorldPoint(middle)), size.x, size.y));
    const Point2D point = Rounded(corner);
    // The corner is rounded to the nearest cell, so the remainder may be negative: 7.7 becomes
    // cell 8 and -0.3, and the remainder is then snapped.
    const Vector2 rest = corner - AsVector(point);
    return {point, size, {snap(rest.x), snap(rest.y)}};
}

// ---- moving it

Vector2 LandscapingTool::ScreenDeltaToGridDelta(Vector2 screenStart, Vector2 screenDelta) {
    // Both ends are converted and then subtracted, so no fixed number of pixels per cell is
    // assumed.
    auto cellAt = [](Vector2 screen) {
        return Vector2(
            SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, CameraModule->ScreenToWorldPoint(screen)));
    };
    const Vector2 start = cellAt(screenStart);
    return cellAt(screenStart + screenDelta) - start;
}
Vector2 LandscapingTool::GridToScreenPosition(Vector2 cell, Vector2 offset) {
    const Vector2 place = cell + offset;
    return Vector2(CameraModule->MainCamera()->WorldToScreen(BuildingLayout()->GetWorldPosition(place.x, place.y)));
}

// Works out the rectangle from how it was when the drag began, so gridDelta is the whole way since
// then and not the last step. That way rounding doesn't add up during a drag.
LandscapingArea LandscapingTool::CalculateSelectionByControlPoint(const LandscapingArea& initial, int corner, Vector2 gridDelta) {
    if (!IsFinite(gridDelta)) {
        LogWarning("检测到无效的gridDelta值，跳过此次更新");
        return initial;
    }
    const Vector2 from = initial.Corner(), d = gridDelta;
    Vector2 place = from, size = initial.size;
    // For example a corner at (4, 4), size (6, 6) and movement (1, 2): dragging corner 0 gives (5,
    // 6) and size (5, 4), so the upper right stays at (10, 10). Dragging corner 1 gives (5, 4) and
    // size (5, 8).
    switch (corner) {    // the opposite corner stays
    case -1: place += d; break;
    case 0:
        place += d;
        size -= d;
        break;
    case 1:
        place.x += d.x;
        size += Vector2(-d.x, d.y);
        break;
    case 2:
        place.y += d.y;
        size += Vector2(d.x, -d.y);
        break;
    case 3: size += d; break;
    default: break;
    }
    // Neither side gets shorter than one cell, even when a corner is dragged past the opposite
    // one.
    size = glm::max(size, Vector2(1));
    // The movement is finite by now, so a NaN here comes from the initial size.
    if (std::isnan(size.x) || std::isnan(size.y)) {
        LogWarning("检测到无效的选择框大小，恢复为默认值");
        size = Vector2(10);
        place = from;
    }
    if (!IsFinite(place)) {
        LogWarning("检测到无效的起始点，恢复为默认值");
        place = from;
    }
    // Corner() has to give the same place again: 5.7 is stored as cell 6 and offset -0.3.
    const Point2D point = Rounded(place);
    return {point, size, place - AsVector(point)};
}

// ---- what lies in it

LandscapingTool::Contents LandscapingTool::CheckCellObjectsInSelection(const LandscapingArea& area) {
    // Collects the cells that the rectangle touches, even in part: from 2.5 to 5.5 these are 2, 3,
    // 4 and 5. An object in one of them is inside if its whole footprint lies within the edges,
    // touching allowed. One that covers 2 to 3 sticks out at 2.5 and is partial.
    const Vector2 low = area.Corner(), high = low + area.size;
    List<Point2D> cells;
    for (int x = ToInt(std::floor(low.x)); float(x) < std::ceil(high.x); ++x)
        for (int y = ToInt(std::floor(low.y)); float(y) < std::ceil(high.y); ++y) cells.Add({x, y});
    Contents found;
    if (auto map = GroundObjectMap::Instance()) found.grounds = map->GetGroundObjectsByPoints(cells);
    for (auto& object : BuildingLayout()->GetCellObjectsByPoints(cells)) {
        const Vector2 start = object->LeftDownPos(), end = start + object->Size();
        const bool isInside = low.x <= start.x && low.y <= start.y && end.x <= high.x && end.y <= high.y;
        (isInside ? found.inside : found.partial).Add(object);
    }
    return found;
}

// ---- a design of it

void LandscapingTool::NormalizeBuildingDataToLocalCoordinates(const LandscapingArea& area, BuildingSaveData& layout) {
    // Changes the layout in place, so a second call would shift it again. A corner at (4, 4) with
    // size (6, 6) has its reference at (5.5, 5.5): the base is (5, 5), Offset keeps (0.5, 0.5),
    // and an object in cell (7, 8) moves to (2, 3). floor keeps the remainder from going below
    // zero.
    const Vector2 reference = Reference(area);
    const Point2D base{ToInt(std::floor(reference.x)), ToInt(std::floor(reference.y))};
    const Vector2 rest = reference - AsVector(base);
    layout.Offset = {rest.x, rest.y};
    for (auto& ground : layout.groundObjectSaveDatas) ground->point = ground->point - base;
    // Here the cell is the key, so the entries go into a new dictionary. Keys that can't be read
    // as a cell are dropped.
    Dictionary<string, int> turns;
    for (auto& [cell, turn] : layout.groundCornerRotate)
        if (Point2D point; Point2D::TryParse(cell, point)) turns[(point - base).ToText()] = turn;
    layout.groundCornerRotate = turns;
    for (auto& [uid, record] : layout.staticCellObjectSaveDatas)
        if (record) record->point = record->point - base;
    for (auto& [uid, record] : layout.dynamicCellObjectSaveDatas)
        if (record) record->point = record->point - base;
    Log("坐标标准化完成 - 基准点: ({0}, {1})，动态对象 {2} 个", base.x, base.y, layout.dynamicCellObjectSaveDatas.Count());
}

Ref<Texture> LandscapingTool::PictureOf(const LandscapingArea& area, const List<Ref<CellObject>>& inside) {
    List<Ref<Entity>> hidden;
    // Hides what doesn't belong to the design. Only groups that were active are noted, so that
    // those already hidden stay hidden afterwards.
    for (auto& object : SceneBuildModule->GetCellObjects())
        if (!inside.Contains(object))
            if (auto group = object->CheckGroup(); group->IsActive()) {
                group->SetActive(false);
                hidden.Add(group);
            }
    const auto layout = BuildingLayout();
    const Vector2 low = area.Corner(), high = low + area.size;
    const Vector3 center = (layout->GetWorldPosition(low.x, low.y) + layout->GetWorldPosition(high.x, high.y)) / 2.0f;
    const float height = area.size.y * SceneBuildModule->cellSize.y, width = area.size.x * SceneBuildModule->cellSize.x;

    auto place = New<Entity>("LandscapingCamera");
    auto camera = place->AddComponent<Camera>();
    // The copy comes first, since it would overwrite the settings below.
    camera->CopyFrom(*CameraModule->MainCamera());
    camera->mask &= ~(1 << 5);    // the interface's layer
    camera->isOrthographic = true;
    constexpr float Slant = 0.70710677f, Air = 1.25f;    // houses are taller than their ground
    constexpr float Aspect = float(LandscapingData::PictureWidth) / float(LandscapingData::PictureHeight);
    // Half the visible height. Seen at 45 degrees the ground looks shorter by Slant: a depth of 20
    // appears as 14.1, half of it is 7.07, and with Air 8.84. A wide rectangle is governed by its
    // width instead.
    camera->orthographicSize = std::max(height * Slant, width / Aspect) / 2 * Air;
    // In an orthographic view the distance doesn't change the size; it keeps the camera clear of
    // what stands there. A longer side of 20 gives 60, and a far plane at 170.
    const float distance = std::max(width, height) * 1.5f + 30;
    camera->nearPlane = 0.1f;
    camera->farPlane = distance * 2 + 50;
    // Equal parts up and back put the camera on the 45 degree line that its rotation looks along,
    // so the centre stays in the middle.
    place->Position(center + Vector3(0, SceneBuildModule->cellSize.y / 2, 0) + Vector3(0, Slant, -Slant) * distance);
    place->localRotation = {45, 0, 0};
    const auto picture = GameUtils::IO::CaptureImage(camera, LandscapingData::PictureWidth, LandscapingData::PictureHeight);
    place->Destroy();
    for (auto& group : hidden)
        if (group) group->SetActive(true);
    return picture;
}
