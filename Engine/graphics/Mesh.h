#pragma once
#include "graphics/Renderer.h"

/// Triangles with their texture coordinates and colours. Front faces run clockwise.
struct Mesh : Resource {
    Mesh() = default;
    explicit Mesh(const string& name) { path = name; }
    void Clear();
    void RecalculateNormals();
    void RecalculateBounds();
    /// Tells who shows it that its lists were changed.
    void Changed() { ++version; }
    void Destroy() { MarkDestroyed(); }
    int SubMeshCount() const { return std::max(1, subMeshes.Count()); }
    const List<int>& Triangles(int subMesh) const { return subMesh == 0 && subMeshes.IsEmpty() ? triangles : subMeshes[subMesh]; }

    List<Vector3> vertices;
    List<Vector2> uv, uv2;
    List<Color> colors;
    List<Vector3> normals;
    List<int> triangles;          // of the first part
    List<List<int>> subMeshes;    // only when there are several: each with a material of its own
    Bounds bounds;
    unsigned version = 1;
};

/// Holds the mesh that the renderer beside it draws.
struct MeshFilter : Component {
    Ref<Mesh> mesh;         // shared
    Ref<Mesh> OwnMesh();    // a copy of its own, made on the first call
    void OwnMesh(const Ref<Mesh>& value) {
        mesh = value;
        isOwn = true;
    }
private:
    bool isOwn = false;
};

/// Puts a part of a mesh into a list, with the main texture of a material.
void AddMesh(DrawList& list, const Brush& brush, const Mesh& mesh, int subMesh, const Ref<Material>& material);

/// Draws the mesh of the MeshFilter beside it, with "_MainTex" and "_Color" of its material.
struct MeshRenderer : Renderer {
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
    List<Ref<Material>> Materials() override;
    List<Ref<Material>> OwnMaterials() override;
    List<Ref<Material>> more;    // of the second and later parts
private:
    bool ownsMore = false;
    Ref<MeshFilter> filter;
    const Mesh* shown = nullptr;
    unsigned shownVersion = 0;
};
