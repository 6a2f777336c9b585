#include "town/build/FootprintLooks.h"
#include "town/grid/CellObject.h"

DESCRIBE(FootprintTint, SpriteRenderer, refused);
DESCRIBE(FootprintPicture, BaseObject, pictures, widths, isAtFront);

/// A cell for all that hangs below the grid's objects, and where pictures stand: a third of one behind the front edge.
constexpr float Cell = 5.12f, Foot = Cell / 3;
constexpr float Strength = 2.5f;    // the pictures of footprints are half transparent already

void FootprintTint::Draw(DrawList& list, const Brush& brush) {
    const Vector2 scale(entity->localScale), cells = scale / Cell;
    Brush own = brush;
    own.matrix = glm::scale(brush.matrix, {Cell / scale.x, Cell / scale.y, 1});
    own.pixels = Sprite::SceneScale() * sprite->pixelsPerUnit;
    own.color.a = std::min(1.0f, own.color.a * Strength);
    const bool isRefused = material && EndsWith(material->path, "NotCanPlace");
    list.Add(own, isRefused ? refused : sprite, {-cells.x / 2, -cells.y / 2, cells.x, cells.y}, 1 / sprite->pixelsPerUnit);
}

void FootprintPicture::Fit() {
    const auto building = FindComponentAbove<CellObject>(true);
    const Vector2 size = building ? building->Size() : Vector2(widths[0]);
    int chosen = 0;
    while (chosen + 1 < pictures.Count() && widths[chosen] < size.x) ++chosen;
    for (int i = 0; i < pictures.Count(); ++i) pictures[i]->SetActive(i == chosen);
    auto& picture = pictures[chosen];
    picture->localScale *= size.x / widths[chosen];
    picture->localPosition.y = Foot - (isAtFront ? 0 : size.y * Cell / 2);
}
