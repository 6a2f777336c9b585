#pragma once
#include "graphics/Renderer.h"
#include "ui/BaseObject.h"
#include "util/Triangulator.h"

struct Material;
struct MeshFilter;
struct MeshRenderer;
struct ParticleSystem;

/// Fills one or several outlines with the picture of its material. Its heirs say where they come from.
struct BaseDrawMesh : BaseObject {
    virtual void OnUpdateMeshHandle() {}
    void OnStart() override;
    void UpdateMesh();
    void UpdateComponent() { UpdateMesh(); }
    void LoadMeshInfo();    // takes over what the mesh has now
    void SetVertices(const List<Vector2>& points);
    void SetVertices(const List<List<Vector2>>& outlines);
    void AutoBuildUV();                               // all of the picture on each
    void UpdateUVByCamera(const Ref<Camera>& uvC);    // what that camera sees behind it
    void SetMaterial(const Ref<Material>& material);
    Ref<Material> GetMaterial();
    const Ref<MeshFilter>& Filter();
    Ref<Mesh> MeshSet();    // its own; none without a filter
    const List<Vector2>& ThisUV() const { return uv; }
    void ThisUV(const List<Vector2>& value) { uv = value; }

    TriangulatorType triangulatorType = TriangulatorType::None;
    Ref<MeshFilter> meshFilter;
    Ref<MeshRenderer> meshRenderer;
    List<Ref<MeshFilter>> bindingMeshs;    // show the same mesh
    List<Vector3> vertices;
    List<Vector2> uv;
    List<int> triangles;
    List<List<Vector3>> verticesGroup;    // of several outlines, one by one
    List<List<Vector2>> uvGroup;
    List<List<int>> trianglesGroup;
private:
    void ShowUV();
};

struct DrawMesh : BaseDrawMesh {
    void OnUpdateMeshHandle() override;
    Ref<PolygonCollider2D> polygonCollider2D;
};
/// Several colliders, wherever they stand. Its own object stays at 0, 0.
struct DrawMeshs : BaseDrawMesh {
    void OnUpdateMeshHandle() override;
    List<Ref<PolygonCollider2D>> polygonCollider2D;
};

/// One that code makes.
struct MeshObject2D : BaseDrawMesh {
    using BaseDrawMesh::UpdateMesh;
    void UpdateMesh(const List<Vector2>& points, const Ref<Entity>& parent);
    void Init();
    void SetSortingLayer(const string& layer);
    void SetIsShow(bool isShown);
    bool isInit = false;
};

struct BasePolygonCollider2DMesh : MeshObject2D {
    void OnStart() override;
    void BuildMesh();
    virtual void OnBuildMesh();
    string ID();    // empty without a mesh
    ::SortingLayer SortingLayer = ::SortingLayer::Default;
    Ref<Material> material;
    Ref<PolygonCollider2D> polygonCollider2D;    // none: that of its own object
    Ref<Texture> texture2D;
    bool autoBuildUV = true;
protected:
    void EmitFromMesh(const Ref<ParticleSystem>& particles) const;
};
/// Particles begin all over it.
struct PolygonCollider2DMesh : BasePolygonCollider2DMesh {
    void OnStart() override;
    Ref<ParticleSystem> pts;
};

struct MaterialName {
    static constexpr const char *MonsterAlert = "MonsterAlert", *AntiStealth = "AntiStealth";
};
struct MaterialManager {
    static Ref<Material> Get(const string& name);
};

/// Makes meshes under numbers, for some time if wanted.
struct DrawMeshSystem : Object {
    static Ref<DrawMeshSystem> Instance() { return InstanceOf<DrawMeshSystem>(); }
    Ref<MeshObject2D> DrawMesh(int key, const List<Vector2>& points, const Ref<Entity>& parent);
    void DeleteMesh(int key);
    /// Drawn again meanwhile, it stays so much longer.
    void DrawMesh_ByTime(int key, const List<Vector2>& points, const Ref<Entity>& parent, const string& materialURL, float time);
    Dictionary<int, Ref<MeshObject2D>> MeshObject2Ds;
    Dictionary<int, int> drawings;    // how often each was drawn for a time
private:
    Task<void> DeleteLater(int key, float time);
};

/// Marks an outline for danger.
struct DrawMeshTest : BaseObject {
    void DrawMesh();
    Ref<PolygonCollider2D> polygonCollider2D;
};
