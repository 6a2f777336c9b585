/*
 * Holds triangle lists and turns them into quads for the draw list, part by part, each part with
 * its material. The renderer finds the filter beside it, draws the filter's mesh and remembers
 * that mesh and its version. A later check compares both, so code that edits a mesh's lists
 * directly must call Changed for the edit to be noticed.
 */
#include "graphics/Mesh.h"
#include "graphics/SceneDrawing.h"

DESCRIBE(Mesh, Resource);
DESCRIBE(MeshFilter, Component, (mesh));
DESCRIBE(MeshRenderer, Renderer, (more));

void Mesh::Clear() {
    vertices.Clear(), uv.Clear(), uv2.Clear(), colors.Clear(), normals.Clear(), triangles.Clear(), subMeshes.Clear();
    bounds = {};
    Changed();
}

void Mesh::RecalculateNormals() {
    normals = List<Vector3>(vertices.size(), Vector3(0));
    for (int part = 0; part < SubMeshCount(); ++part) {
        auto& corners = Triangles(part);
        for (int i = 0; i + 2 < corners.Count(); i += 3) {
            // The cross product is left at its full length, twice the triangle's area, so large
            // triangles weigh more in a shared corner: areas of 3 and 1 count three to one.
            const Vector3 a = vertices[corners[i]],
                          normal = glm::cross(vertices[corners[i + 1]] - a, vertices[corners[i + 2]] - a);
            for (int k = 0; k < 3; ++k) normals[corners[i + k]] += normal;
        }
    }
    // A vertex that no triangle uses keeps a zero normal, which cannot be normalized.
    for (auto& normal : normals)
        if (glm::length(normal) > 0) normal = glm::normalize(normal);
}
void Mesh::RecalculateBounds() {
    bounds = {};
    if (vertices.IsEmpty()) return;
    // Starting from a vertex keeps the origin out of the box unless the mesh reaches it.
    bounds.min = bounds.max = vertices[0];
    for (auto& vertex : vertices) bounds.Include(vertex);
}

Ref<Mesh> MeshFilter::OwnMesh() {
    // The copy keeps edits away from others who share the mesh. A mesh handed over through the
    // other OwnMesh counts as own already and is not copied.
    if (!isOwn) OwnMesh(mesh ? New<Mesh>(*mesh) : New<Mesh>());
    return mesh;
}

void AddMesh(DrawList& list, const Brush& brush, const Mesh& mesh, int subMesh, const Ref<Material>& material) {
    if (mesh.vertices.IsEmpty() || subMesh >= mesh.SubMeshCount()) return;
    auto texture = material ? material->MainTexture() : nullptr;
    const Vector2 scale = material ? material->mainTextureScale : Vector2(1),
                  offset = material ? material->mainTextureOffset : Vector2(0);
    DrawList white;    // where plain white lies, for meshes without a texture
    if (!texture) white.Add(Brush{}, Rect{0, 0, 1, 1});
    if (!texture && white.quads.empty()) return;
    auto& corners = mesh.Triangles(subMesh);
    std::vector<Quad> quads;
    quads.reserve(size_t(corners.Count()) / 3);
    for (int i = 0; i + 2 < corners.Count(); i += 3) {
        Quad quad;
        for (int k = 0; k < 4; ++k) {
            // A triangle fills a quad by repeating its last corner: 0, 1, 2, 2. The second half
            // then has no area.
            const int index = corners[i + std::min(k, 2)];
            auto& corner = quad.corners[k];
            corner.position = mesh.vertices[index];
            if (texture) {
                corner.uv = index < mesh.uv.Count() ? mesh.uv[index] * scale + offset : Vector2(0);
                corner.page = Vertex::NoPage;
            } else {
                corner.uv = white.quads[0].corners[0].uv;
                corner.page = white.quads[0].corners[0].page;
            }
            if (index < mesh.colors.Count()) corner.color = mesh.colors[index];
            corner.lit = (unsigned char)(brush.lit * 255);
        }
        quads.push_back(quad);
    }
    list.Add(brush, quads, texture);
}

bool MeshRenderer::HasChanged() {
    if (!filter) filter = GetComponent<MeshFilter>();
    const Mesh* mesh = filter && filter->mesh ? filter->mesh.pointer : nullptr;
    return mesh != shown || (mesh && mesh->version != shownVersion);
}

void MeshRenderer::Draw(DrawList& list, const Brush& brush) {
    if (!filter) filter = GetComponent<MeshFilter>();
    shown = filter && filter->mesh ? filter->mesh.pointer : nullptr;
    if (!shown) return;
    shownVersion = shown->version;
    for (int part = 0; part < shown->SubMeshCount(); ++part) {
        // Parts beyond the list fall back on the first material. With three parts and one entry in
        // more, part 1 takes more[0] and part 2 takes material.
        const auto worn = part == 0 || part > more.Count() ? material : more[part - 1];
        if (!worn) continue;    // without a material it is not seen
        Brush own = part == 0 ? brush : BrushFor(worn.pointer, block.pointer);
        own.matrix = brush.matrix;
        own.material = worn;
        AddMesh(list, own, *shown, part, worn);
    }
}

List<Ref<Material>> MeshRenderer::Materials() {
    List<Ref<Material>> all{material};
    all.AddRange(more);
    return all;
}
List<Ref<Material>> MeshRenderer::OwnMaterials() {
    // Copies are made on the first call alone, so references handed out earlier stay the ones in
    // use.
    if (!std::exchange(ownsMore, true))
        for (auto& one : more) one = one ? New<Material>(*one) : New<Material>();
    List<Ref<Material>> all{OwnMaterial()};
    all.AddRange(more);
    return all;
}
