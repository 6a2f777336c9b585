/*
 * Hands the positions of the linked objects to two sets of lines, the second one raised by the
 * offset.
 */
#include "scene/LineLinkTransform.h"
#include "graphics/Lines.h"

DESCRIBE(LineLinkTransform, BaseObject, LineRenderers, (offsetLineRenderers), offset, Transforms, lastUpdate);
DESCRIBE(AnimationCurveValue, SettingsAsset, curve);

void LineLinkTransform::UpdateLine() {
    // Without first lines the second ones are not updated either.
    if (LineRenderers.IsEmpty()) return;
    auto points = Transforms.Select([this](auto& point) { return GetPosition(point); });
    for (auto& line : LineRenderers) line->points = points;
    for (auto& point : points) point.y += offset;
    for (auto& line : offsetLineRenderers) line->points = points;
}
