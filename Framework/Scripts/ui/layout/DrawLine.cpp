/*
 * Draws lines from a pool of line renderers: waking collects those already below the parent, a
 * draw takes one whose object is inactive or else copies the template, and cleaning only
 * deactivates them for the next draw.
 */
#include "ui/layout/DrawLine.h"
#include "graphics/Lines.h"
#include "graphics/Material.h"
#include "util/VokTool.h"

DESCRIBE(DrawLine, BaseObject, lineInstance, parent, (material), useWorldSpace, thick, sortLayerName, sortOrder);

void DrawLine::OnAwake() {
    BaseObject::OnAwake();
    if (parent)
        for (auto& child : parent->Children())
            if (auto line = child->GetComponent<LineRenderer>()) cacheLines.Add(line);
}
void DrawLine::DrawLineBy(const DrawLineVO& data) {
    auto line = cacheLines.Find([](auto& known) { return known && !known->entity->IsActive(); });
    if (!line) {
        auto made = VokTool::Instance(lineInstance, parent);
        // A copy without a LineRenderer is destroyed at once, so nothing is drawn or kept.
        if (!(line = made->GetComponent<LineRenderer>())) return made->Destroy();
        cacheLines.Add(line);
    }
    line->entity->SetActive(true);
    // A reused line still carries its last settings, so they are written at each draw.
    line->isWorld = useWorldSpace;
    line->sortingLayer = sortLayerName;
    line->sortingOrder = sortOrder;
    if (material) line->material = material;
    line->startWidth = line->endWidth = thick;
    line->startColor = line->endColor = data.color;
    line->points = {data.from, data.to};
}
void DrawLine::Clean() {
    for (auto& line : cacheLines)
        if (line) line->entity->SetActive(false);
}
