/*
 * Drives two pages. The first keeps an outline, its triangle lines and its counter in step with
 * draggable corners: Update compares them with the ones last shown and rebuilds on a difference,
 * so the buttons just change corners or clear that memory. One frame after the start a routine
 * sets up the town and shows camera targets as textures on other outlines. The second page refolds
 * a strip and its guide lines after each change, and can replace a group of sprites with one
 * merged mesh.
 */
#include "devtools/workbench/ShapePages.h"
#include "devtools/workbench/CameraMesh.h"
#include "devtools/workbench/SpriteToMesh.h"
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "physics/Physics2D.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/layout/DrawLine.h"
#include "ui/widgets/DragUIController.h"
#include "util/VectorEx.h"

DESCRIBE(ShapesPage, BaseObject, corners, shape, lines, counted, star, area, flags, meadow, AddCorner, UseRectangles);
DESCRIBE(StripsPage, BaseObject, bent, cuts, pictures, merged, atlas, Bend, AddCut, Merge);

static Ref<Material> Showing(const Ref<Texture>& texture) {
    auto material = New<Material>(Shader::Find("Unlit/Texture"));
    material->MainTexture(texture);
    return material;
}

void ShapesPage::OnStart() {
    BaseObject::OnStart();
    auto grass = Showing(Load<Sprite>("ground/grass")->Texture());
    shape->SetMaterial(grass);
    flags->SetMaterial(grass);
    meadow->material = grass;
    meadow->BuildMesh();
    for (auto& corner : corners->Children()) corner->GetComponent<DragUIController>()->parentZoom = corners->WorldScale().x;
    StartRoutine(ShowTown());
}
void ShapesPage::OnDestroy() {
    BaseObject::OnDestroy();
    // The town is made without naming a parent, so the page destroys it itself; it is still null
    // if the page goes before ShowTown has resumed.
    if (town) town->Destroy();
}
Routine ShapesPage::ShowTown() {
    co_await NextFrame();    // the canvas knows its size, and all outlines are drawn
    const Vector3 place = star->entity->Position();
    town = New<Entity>("town");
    town->Position(place);
    town->localScale = star->entity->WorldScale() * 60.0f;
    town->AddComponent<SpriteRenderer>()->sprite = Load<Sprite>("scene/menu_5_town");
    // The target must be set before the next line wraps it in a material.
    star->uvCamera->target = New<RenderTarget>(1024, 1024);
    star->SetMaterial(Showing(star->uvCamera->target));
    star->UpdateShow();
    area->BuildImageByPoint();
    area->SetMaterial(Showing(area->buildDataCamera->target));
    flags->entity->Position(Vector3(0));
    flags->UpdateMesh();
}

List<Vector2> ShapesPage::Points() const {
    return corners->Children().Select([](auto& corner) { return Vector2(corner->localPosition); });
}
void ShapesPage::Update() {
    auto points = Points();
    if (points == shown) return;
    shown = points;
    shape->polygonCollider2D->points = points;
    shape->UpdateMesh();
    lines->Clean();
    auto& places = shape->triangles;
    for (int i = 0; i < places.Count(); ++i) {
        // Closes the triangle: i = 3, 4, 5 are joined to 4, 5, 3.
        const int next = i % 3 == 2 ? i - 2 : i + 1;
        lines->DrawLineBy({Vector3(points[places[i]], 0), Vector3(points[places[next]], 0), {1, 1, 1}});
    }
    counted->ChangeText(Format("{0} 个角 · {1} 个三角形", points.Count(), places.Count() / 3));
}
void ShapesPage::AddCorner() {
    const auto points = Points();
    // A factor of 0.5 would be the middle between the last and the first corner; 0.55 puts it a
    // tenth further from the origin, so (-2, -1) and (2, -1) give (0, -1.1). Update then sees the
    // longer list.
    Instantiate(corners->Child(0), corners)->localPosition = Vector3((points.First() + points.Last()) * 0.55f, 0);
}
/// A rectangle, with what corners are left on its lower side.
void ShapesPage::UseRectangles() {
    const bool isOn = shape->triangulatorType != TriangulatorType::Rectangle;
    shape->triangulatorType = isOn ? TriangulatorType::Rectangle : TriangulatorType::None;
    // Makes the next Update rebuild with the new triangulator even when no corner has moved.
    shown.Clear();
    if (!isOn) return;
    const auto points = Points();
    const Vector2 low = Vector2Ex::GetLeftDownAnchor(points), high = Vector2Ex::GetRightUpAnchor(points);
    const int last = points.Count() - 3;    // the right end of that side
    for (int i = 0; i < points.Count(); ++i) {
        // With 6 corners last is 3: corners 0 to 3 lie at 0, 1/3, 2/3 and 1 of the lower side, 4
        // goes to the upper right and 5 to the upper left.
        const Vector2 place = i <= last       ? Vector2(Lerp(low.x, high.x, float(i) / float(last)), low.y)
                              : i == last + 1 ? high
                                              : Vector2(low.x, high.y);
        corners->Child(i)->localPosition = Vector3(place, 0);
    }
}

void StripsPage::OnStart() {
    BaseObject::OnStart();
    Build();
}
void StripsPage::Build() {
    // The call below rebuilds only while autoUpdate is on. It replaces offsetDatas, so the guide
    // lines have to be drawn after it.
    bent->RangeBuild().autoUpdate = true;
    bent->OffsetDataRangeBuildValueChange();
    cuts->Clean();
    for (auto& line : bent->offsetDatas) cuts->DrawLineBy({{line.xAnchor, -1, 0}, {line.xAnchor, 7, 0}, {0.9f, 0.45f, 0.2f}});
}
void StripsPage::Bend(float degrees) {
    bent->offsetDataRangeBuild.baseOffsetData.rotateAngle = degrees;
    Build();
}
void StripsPage::AddCut() {
    // Goes 1, 2, 3, 4 and back to 1. Lines come in pairs, so that is 2 to 8 of them.
    bent->offsetDataRangeBuild.count = bent->offsetDataRangeBuild.count % 4 + 1;
    Build();
}
void StripsPage::Merge() {
    auto info = SpriteToMeshTool::Instance()->GenerateMeshAndMaterial(
        pictures->FindComponents<SpriteRenderer>(true), "Merge", Shader::Find("Unlit/Texture"));
    if (!info) return;
    pictures->SetActive(false);
    merged->mesh = info->mesh;
    merged->entity->Position(Vector3(0));    // its corners stand where they stood in the world
    // Cancels the parent's scale, since the vertices are already in world units: under a parent
    // scaled by 2 the mesh gets 0.5.
    merged->entity->localScale = Vector3(1) / merged->entity->Parent()->WorldScale();
    auto renderer = merged->GetComponent<MeshRenderer>();
    renderer->OwnMaterial(info->material);
    renderer->Enabled(true);
    renderer->Redraw();
    atlas->texture = info->texture;
    atlas->entity->SetActive(true);
}
