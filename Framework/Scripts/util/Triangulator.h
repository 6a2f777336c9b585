#pragma once
#include "core/Shapes.h"
#include "util/GameUtils.h"

struct Camera;
struct Mesh;
struct PolygonCollider2D;

ENUM(TriangulatorType, None, Rectangle);

/// Covers an outline with triangles: places in the list of its points, three each.
struct Triangulator {
    explicit Triangulator(const List<Vector2>& points) : m_points(points) {}
    List<int> Triangulate() const {
        return triangulatorType == TriangulatorType::Rectangle ? BuildTriangulateByRectangle() : BuildTriangulateByNone();
    }
    List<int> BuildTriangulateByNone() const { return Shapes::Triangles(m_points); }
    List<int> BuildTriangulateByRectangle() const;    // where corners along the axes make one; the log says which do not
    float Area() const { return Shapes::Area(m_points); }
    bool Snip(int u, int v, int w, int n, const List<int>& V) const { return Shapes::Snip(m_points, u, v, w, V.Range(0, n)); }
    static bool InsideTriangle(Vector2 A, Vector2 B, Vector2 C, Vector2 P) { return Shapes::InsideTriangle(A, B, C, P); }

    List<Vector2> m_points;
    TriangulatorType triangulatorType = TriangulatorType::None;
};

struct BuildMeshTool {
    using Lines = Dictionary<float, List<Vector2>>;    // points by their x or y
    /// The rim of points on a grid, each once: the lowest of each column, the right-most of each row, the highest and
    /// the left-most.
    static List<Vector2> GetEdge(const List<Vector2>& inMapCellPoint, Lines& byX, Lines& byY, List<Vector2>& downEdge,
        List<Vector2>& rightEdge, List<Vector2>& upEdge, List<Vector2>& leftEdge);
    static List<Vector2> GetEdge(const List<Vector2>& inMapCellPoint, List<Vector2>& downEdge, List<Vector2>& rightEdge,
        List<Vector2>& upEdge, List<Vector2>& leftEdge) {
        Lines byX, byY;
        return GetEdge(inMapCellPoint, byX, byY, downEdge, rightEdge, upEdge, leftEdge);
    }
};

/// Flat meshes.
struct GameUtils::Graphical {
    using Triangulator = ::Triangulator;
    static Ref<Mesh> DrawMesh(Ref<Mesh> mesh, const List<Vector2>& poly);    // without a mesh: a new one
};
/// What of a picture lies on them.
struct GameUtils::TA {
    static Ref<Mesh> CreateMeshByPolygon(const PolygonCollider2D& polygonCollider2D);
    static List<Vector2> GetAutoUV(const List<Vector3>& vertices);    // all of it, stretched
    static List<Vector2> GetUVByCamera(const Ref<Camera>& uvC, const List<Vector3>& vertices,
        const Ref<Entity>& objectTransform);    // what the camera sees behind them
    /// Where the first line meets the other, and whether both reach that far.
    static bool GetCrossPoint(
        Vector3 lineAPointA, Vector3 lineAPointB, Vector3 lineBPointA, Vector3 lineBPointB, Vector3& crossPoint);
};
