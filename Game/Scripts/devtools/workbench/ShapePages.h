#pragma once
#include "ui/BaseObject.h"

struct Camera;
struct CameraDrawMesh;
struct DrawLine;
struct DrawMesh;
struct DrawMeshs;
struct LocalizationLabel;
struct MeshFilter;
struct PolygonCollider2DMesh;
struct RawImage;
struct SpaceDisorderAreaMesh;
struct SpriteToMeshEditor;

// What the buttons of some pages of the workbench do.

/// An outline whose corners can be pulled, and others that are windows onto a small town behind the page.
struct ShapesPage : BaseObject {
    void OnStart() override;
    void Update() override;
    void OnDestroy() override;
    void AddCorner();
    void UseRectangles();
    Ref<Entity> corners;
    Ref<DrawMesh> shape;
    Ref<DrawLine> lines;
    Ref<LocalizationLabel> counted;
    Ref<CameraDrawMesh> star;
    Ref<SpaceDisorderAreaMesh> area;
    Ref<DrawMeshs> flags;
    Ref<PolygonCollider2DMesh> meadow;
private:
    Routine ShowTown();
    List<Vector2> Points() const;
    List<Vector2> shown;
    Ref<Entity> town;
};

struct StripsPage : BaseObject {
    void OnStart() override;
    void Bend(float degrees);
    void AddCut();
    void Merge();
    Ref<SpriteToMeshEditor> bent;
    Ref<DrawLine> cuts;
    Ref<Entity> pictures;
    Ref<MeshFilter> merged;
    Ref<RawImage> atlas;
private:
    void Build();
};
