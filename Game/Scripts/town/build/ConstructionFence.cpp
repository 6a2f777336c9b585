/*
 * Lays out the fence around a rectangular site from its size in cells. Init moves the four sides,
 * stretches the front and back rows, and gives both flanks the same list of post positions from
 * Posts.
 */
#include "town/build/ConstructionFence.h"

DESCRIBE(PictureRow, SpriteRenderer);
DESCRIBE(VerticalWall, BaseObject, (first));
DESCRIBE(BuildingConstructionSiteAreaTips, BaseObject, upLine, downLine, wall, up, down, left, right);

void PictureRow::Draw(DrawList& list, const Brush& brush) {
    if (!sprite) return SpriteRenderer::Draw(list, brush);
    const float piece = size.y > 0 ? sprite->size.x / sprite->size.y * size.y
                                   : sprite->size.x / sprite->pixelsPerUnit;    // as high as it is drawn
    // The number of pieces is rounded and each is stretched to fit, so the row has neither gap nor
    // cut piece. Width 10 with pieces of 3 gives three pieces, centred at -3.33, 0 and 3.33.
    const int count = std::max(1, RoundToInt(size.x / piece));
    for (int i = 0; i < count; ++i) {
        Brush part = brush;
        part.matrix =
            glm::scale(glm::translate(brush.matrix, {(i + 0.5f - count * 0.5f) * size.x / count, 0, 0}), {1.0f / count, 1, 1});
        SpriteRenderer::Draw(list, part);
    }
}

void VerticalWallIC::OnSetData(Ref<VerticalWall> item, Vector2 point, int index) {
    item->entity->localPosition = Vector3(point, 0);
    // The first post has none before it, so its rail is hidden.
    item->SetIsShowFirst(index > 0);
}

List<Vector2> BuildingConstructionSiteAreaTips::Posts(float height, float cellY) {
    List<Vector2> points;
    const float start = (cellY - cellY * height) / 2;
    // Height 2 with cellY 1 gives posts at -0.5, 0.25 and 0.75; height 1 gives a single post at 0.
    for (int i = 0, count = int(2 * height) - 1; i < count; ++i)
        points.Add({0, i == 0 ? start : start + cellY / 2 * float(i) + cellY / 4});
    return points;
}

void BuildingConstructionSiteAreaTips::Init(float sizeX, float sizeY, Vector3 cell) {
    // Anything smaller than one cell is fenced as one cell, which also leaves Posts at least one
    // post.
    const float height = std::max(sizeY, 1.0f), width = cell.x * std::max(sizeX, 1.0f);
    up->localPosition = {0, cell.y * height / 2, 0};
    down->localPosition = {0, -cell.y * height / 2, 0};
    left->localPosition = {-width / 2, 0, 0};
    right->localPosition = {width / 2, 0, 0};
    upLine->size.x = downLine->size.x = width;
    const auto points = Posts(height, cell.y);
    for (auto [side, parent] : {std::pair(&verticalWallLeft, left), std::pair(&verticalWallRight, right)}) {
        side->Template(wall);
        side->Parent(parent);
        side->SetDatas(points);
    }
}
