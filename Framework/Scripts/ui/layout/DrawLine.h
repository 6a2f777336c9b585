#pragma once
#include "graphics/Renderer.h"
#include "ui/BaseObject.h"

struct LineRenderer;

struct DrawLineVO {
    Vector3 from{0}, to{0};
    Color color;
};

/// Draws straight lines, and uses those that were cleaned away again.
struct DrawLine : BaseObject {
    void DrawByPoints(const List<DrawLineVO>& lines) {
        for (auto& line : lines) DrawLineBy(line);
    }
    void DrawLineBy(const DrawLineVO& line);
    void Clean();
    void OnAwake() override;

    Ref<Entity> lineInstance, parent;    // what a line looks like, and where the lines lie
    Ref<Material> material;
    bool useWorldSpace = false;
    float thick = 0.1f;
    SortingLayer sortLayerName = SortingLayer::Default;
    int sortOrder = 0;
private:
    List<Ref<LineRenderer>> cacheLines;
};
