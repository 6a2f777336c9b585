/*
 * Turns flat outlines, many of them from polygon colliders, into triangulated meshes with UVs.
 * SetVertices fills lists of vertices, triangles and UVs, and UpdateMesh copies them into the
 * mesh, as one piece or as a submesh for each outline. MeshObject2D gets its points from a caller
 * and makes its own components on first use, while BasePolygonCollider2DMesh feeds it from a
 * collider. DrawMeshSystem keeps such objects by key, draws into them again, and can remove them
 * after a time.
 */
#include "devtools/workbench/DrawMesh.h"
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "graphics/Particles.h"
#include "physics/Physics2D.h"
#include "util/VokTool.h"

DESCRIBE(BaseDrawMesh, BaseObject, triangulatorType, (bindingMeshs));
DESCRIBE(DrawMesh, BaseDrawMesh, polygonCollider2D);
DESCRIBE(DrawMeshs, BaseDrawMesh, polygonCollider2D);
DESCRIBE(MeshObject2D, BaseDrawMesh);
DESCRIBE(BasePolygonCollider2DMesh, MeshObject2D, SortingLayer, (material), (polygonCollider2D), autoBuildUV);
DESCRIBE(PolygonCollider2DMesh, BasePolygonCollider2DMesh, (pts));
DESCRIBE(DrawMeshTest, BaseObject, polygonCollider2D, DrawMesh);

void BaseDrawMesh::OnStart() {
    BaseObject::OnStart();
    UpdateMesh();
}
const Ref<MeshFilter>& BaseDrawMesh::Filter() {
    if (!meshFilter) meshFilter = GetComponent<MeshFilter>();
    return meshFilter;
}
// Gives null when there is no mesh filter, and the callers here then leave the mesh alone.
Ref<Mesh> BaseDrawMesh::MeshSet() { return Filter() ? meshFilter->OwnMesh() : nullptr; }
Ref<Material> BaseDrawMesh::GetMaterial() {
    if (!meshRenderer) meshRenderer = GetComponent<MeshRenderer>();
    return meshRenderer->OwnMaterial();
}
void BaseDrawMesh::SetMaterial(const Ref<Material>& material) {
    if (!meshRenderer) meshRenderer = GetComponent<MeshRenderer>();
    meshRenderer->OwnMaterial(material);
    meshRenderer->Redraw();
}

void BaseDrawMesh::UpdateMesh() {
    // The hook comes before the mesh is cleared, since it may fill the lists that are copied
    // below.
    OnUpdateMeshHandle();
    auto mesh = MeshSet();
    if (!mesh) return;
    mesh->Clear();
    if (verticesGroup.IsEmpty()) {
        mesh->vertices = vertices;
        mesh->triangles = triangles;
        mesh->uv = uv;
    } else {
        if (uvGroup.Count() != verticesGroup.Count() || trianglesGroup.Count() != verticesGroup.Count())
            return LogError("Error: verticesGroup, uvGroup, and trianglesGroup size mismatch.");
        for (int i = 0; i < verticesGroup.Count(); ++i) {
            // Each outline counts its vertices from 0, but they all share one list. After a first
            // outline of 4 vertices, the triangle 0, 1, 2 of the second becomes 4, 5, 6. The
            // offset must be taken before the new vertices are added.
            mesh->subMeshes.Add(trianglesGroup[i].Select([first = mesh->vertices.Count()](int place) { return first + place; }));
            mesh->vertices.AddRange(verticesGroup[i]);
            mesh->uv.AddRange(uvGroup[i]);
        }
    }
    // The bound filters share this one mesh, so later changes of its UVs show there as well.
    for (auto& filter : bindingMeshs) filter->mesh = mesh;
    mesh->RecalculateBounds();
    mesh->Changed();
}
void BaseDrawMesh::LoadMeshInfo() {
    auto mesh = MeshSet();
    if (!mesh) return;
    vertices = mesh->vertices;
    uv = mesh->uv;
    triangles = mesh->triangles;
}

static List<Vector3> OnPlane(const List<Vector2>& points) {
    return points.Select([](Vector2 point) { return Vector3(point, 0); });
}
void BaseDrawMesh::SetVertices(const List<Vector2>& points) {
    Triangulator cutter(points);
    cutter.triangulatorType = triangulatorType;
    vertices = OnPlane(points);
    triangles = cutter.Triangulate();
    AutoBuildUV();
}
void BaseDrawMesh::SetVertices(const List<List<Vector2>>& outlines) {
    Log("{0}", outlines.Count());
    verticesGroup = outlines.Select(&OnPlane);
    trianglesGroup = outlines.Select([](auto& outline) { return Triangulator(outline).Triangulate(); });
    AutoBuildUV();
}

void BaseDrawMesh::AutoBuildUV() {
    uvGroup = verticesGroup.Select(&GameUtils::TA::GetAutoUV);
    // With grouped outlines only, the single list is empty. Their UVs wait in uvGroup until
    // UpdateMesh copies them.
    if (vertices.IsEmpty()) return;
    uv = GameUtils::TA::GetAutoUV(vertices);
    ShowUV();
}
void BaseDrawMesh::UpdateUVByCamera(const Ref<Camera>& uvC) {
    uv = GameUtils::TA::GetUVByCamera(uvC, vertices, entity);
    // The UVs are worked out in either case, but go to the mesh only when the camera renders into
    // a target.
    if (uvC->target) ShowUV();
}
void BaseDrawMesh::ShowUV() {
    auto mesh = MeshSet();
    // SetVertices gets here before UpdateMesh has copied the new vertices, so the mesh may still
    // hold the old outline. UVs of another count are held back, and UpdateMesh writes them along
    // with the vertices.
    if (!mesh || mesh->vertices.Count() != uv.Count()) return;
    mesh->uv = uv;
    mesh->Changed();
}

// ---- outlines of colliders

void DrawMesh::OnUpdateMeshHandle() { SetVertices(polygonCollider2D->points); }
void DrawMeshs::OnUpdateMeshHandle() {
    SetVertices(polygonCollider2D.Select([](auto& collider) {
        const Vector2 place(collider->entity->Position());
        // Points of a collider are relative to its entity. Adding the entity's position brings the
        // outlines of several colliders into one common space.
        return collider->points.Select([=](Vector2 point) { return point + place; });
    }));
}

void MeshObject2D::UpdateMesh(const List<Vector2>& points, const Ref<Entity>& parent) {
    if (parent != entity) entity->SetParent(parent, false);    // first of all: below a window it belongs there
    // The filter must exist before UpdateMesh runs, or there would be no mesh to write to.
    if (!isInit) Init();
    SetVertices(points);
    UpdateMesh();
}
void MeshObject2D::Init() {
    meshFilter = GetOrAdd<MeshFilter>();
    meshRenderer = GetOrAdd<MeshRenderer>();
    isInit = true;
}
void MeshObject2D::SetSortingLayer(const string& layer) {
    // A name that matches no sorting layer falls back to the default one.
    meshRenderer->sortingLayer = ValueOf<::SortingLayer>(layer).value_or(::SortingLayer::Default);
}
void MeshObject2D::SetIsShow(bool isShown) { meshRenderer->Enabled(isShown); }

void BasePolygonCollider2DMesh::OnStart() {
    MeshObject2D::OnStart();
    BuildMesh();
}
void BasePolygonCollider2DMesh::BuildMesh() {
    // Has to come first: on the first call it leads through UpdateMesh to Init, which makes the
    // renderer used below.
    OnBuildMesh();
    SetMaterial(material);
    meshRenderer->sortingLayer = SortingLayer;
    if (autoBuildUV) AutoBuildUV();
}
void BasePolygonCollider2DMesh::OnBuildMesh() {
    if (!polygonCollider2D) polygonCollider2D = GetComponent<PolygonCollider2D>();
    UpdateMesh(polygonCollider2D->points, entity);
}
string BasePolygonCollider2DMesh::ID() { return Filter() && meshFilter->mesh ? Text(meshFilter->Id()) : string(); }
// Lets particles start only inside the outline: the box around the mesh gives the places, and the
// test drops those outside the polygon. Needs a built mesh for its bounds. The outline is copied
// into the test, so a later change of the collider takes effect only after another call.
void BasePolygonCollider2DMesh::EmitFromMesh(const Ref<ParticleSystem>& particles) const {
    if (!particles) return;
    const Bounds& area = meshFilter->mesh->bounds;
    particles->shape = ParticleShape::Box;
    particles->shapePosition = area.Center();
    particles->shapeScale = area.Size();
    particles->staysInWorld = false;
    particles->mayBegin = [outline = polygonCollider2D->points](
                              Vector3 place, float) { return VokTool::IsPositionInPoly(outline, Vector2(place)); };
}
void PolygonCollider2DMesh::OnStart() {
    BasePolygonCollider2DMesh::OnStart();
    EmitFromMesh(pts);
}

// ---- made by code

Ref<Material> MaterialManager::Get(const string& name) { return Load<Material>("Materials/" + name); }

Ref<MeshObject2D> DrawMeshSystem::DrawMesh(int key, const List<Vector2>& points, const Ref<Entity>& parent) {
    // A key that is already known gets its object back with a new outline, so one key never shows
    // two meshes.
    auto& drawn = MeshObject2Ds[key];
    if (!drawn) drawn = New<Entity>(Text(key))->AddComponent<MeshObject2D>();
    drawn->UpdateMesh(points, parent);
    return drawn;
}
void DrawMeshSystem::DeleteMesh(int key) {
    auto drawn = MeshObject2Ds.Get(key);
    if (!drawn) return;
    // Once the key is gone from the map, the next drawing under it makes a new object and doesn't
    // touch the destroyed one.
    MeshObject2Ds.Remove(key);
    drawn->entity->Destroy();
}
void DrawMeshSystem::DrawMesh_ByTime(
    int key, const List<Vector2>& points, const Ref<Entity>& parent, const string& materialURL, float time) {
    auto drawn = DrawMesh(key, points, parent);
    drawn->SetMaterial(MaterialManager::Get(materialURL));
    drawn->entity->localPosition = Vector3(0);
    drawn->entity->localScale = parent->localScale;
    DeleteLater(key, time);
}
Task<void> DrawMeshSystem::DeleteLater(int key, float time) {
    // Every timed drawing takes the next number for its key, and its timer deletes the mesh only
    // if no newer one has come. Drawn at 0 and again at 2 seconds, for 3 seconds each, the first
    // timer wakes at 3 with number 1 against 2 and does nothing; the second deletes the mesh at 5.
    const int drawing = ++drawings[key];
    co_await Seconds(time);
    if (drawing == drawings[key]) DeleteMesh(key);
}
void DrawMeshTest::DrawMesh() {
    DrawMeshSystem::Instance()
        ->DrawMesh(Id(), polygonCollider2D->points, entity)
        ->SetMaterial(MaterialManager::Get(MaterialName::MonsterAlert));
}
