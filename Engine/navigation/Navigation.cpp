/*
 * Keeps the ground that agents walk on as a Detour mesh of square tiles, built with Recast from
 * the enabled surfaces less the outlines of obstacles. A change to either marks the tiles it
 * touches as dirty; once things have calmed down, a batch of them is copied into TileWork, made in
 * the background and put into the mesh, which raises the version that agents compare with their
 * own. Whoever asks about a tile that was never made has it made on the spot. Change numbers on
 * each tile keep late work from replacing newer work.
 */
#include "navigation/Navigation.h"
#include "graphics/Mesh.h"
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

DESCRIBE(NavMeshSurface, Component, center, size);
DESCRIBE(NavMeshObstacle, Component, center, size, carving, carveOnlyStationary, carvingMoveThreshold, carvingTimeToStationary);
DESCRIBE(NavMeshAgent, Component, speed, stoppingDistance);

namespace {

constexpr float CellSize = 0.32f, CellHeight = 0.2f;    // an eighth of the town's cells
constexpr int TileCells = 96;
// 96 cells of 0.32 make 30.72 a side. Keys are rounded down, so x = 40 lies in tile 1 and x = -1
// in tile -1.
constexpr float TileSize = TileCells * CellSize;
constexpr int AgentCells = 1;    // friends keep so far from what they can't cross
constexpr float Lowest = -20, Highest = 40;
// Where Detour's polygon references have 32 bits, 1024 tiles take 10 of them and 4096 polygons 12.
// That leaves the 10 bits which init demands for its salt: with either number doubled it fails.
constexpr int MostTiles = 1024, MostPolygons = 4096;

using TileKey = std::pair<int, int>;

// Recast and Detour allocate with functions of their own, so each kind of object has to go back
// through its matching one, picked here by the type of the pointer.
struct Free {
    void operator()(rcHeightfield* made) const { rcFreeHeightField(made); }
    void operator()(rcCompactHeightfield* made) const { rcFreeCompactHeightfield(made); }
    void operator()(rcContourSet* made) const { rcFreeContourSet(made); }
    void operator()(rcPolyMesh* made) const { rcFreePolyMesh(made); }
    void operator()(dtNavMesh* made) const { dtFreeNavMesh(made); }
    void operator()(dtNavMeshQuery* made) const { dtFreeNavMeshQuery(made); }
};
template <class T> using Owned = std::unique_ptr<T, Free>;

/// What a worker needs to make a tile, and what it has made.
struct TileWork {
    TileKey key;
    int change = 0;    // the last one that it knows
    // Shared and constant, so that a worker can go on reading them while the surface is disabled
    // or gets new corners.
    std::vector<std::shared_ptr<const std::vector<Vector3>>> surfaces;
    std::vector<std::vector<float>> outlines;    // of obstacles, three numbers for each corner
    std::shared_ptr<unsigned char> data;         // none where nobody can walk
    int size = 0;
    void Make();
};

/// The outline of a box, seen from above.
std::vector<Vector2> OutlineOf(const Entity& object, Vector3 center, Vector3 size) {
    std::vector<Vector2> points;
    const Matrix4 matrix = object.Matrix();
    for (int i = 0; i < 8; ++i) {
        const Vector3 corner = center + size * Vector3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f);
        const Vector4 world = matrix * Vector4(corner, 1);
        points.emplace_back(world.x, world.z);
    }
    // The hull below relies on this order: it walks the points from left to right, then back.
    std::sort(points.begin(), points.end(), [](Vector2 a, Vector2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    std::vector<Vector2> hull;
    for (int round = 0; round < 2; ++round) {    // the lower side, then the upper one
        const size_t start = hull.size();
        for (auto point : points) {
            while (hull.size() >= start + 2) {
                const Vector2 a = hull.back() - hull[hull.size() - 2], b = point - hull.back();
                // Only a clear turn to the left keeps the last point. Points in a line or on top
                // of each other go: the eight corners of an upright box fall in pairs onto four
                // places, and four remain.
                if (a.x * b.y - a.y * b.x > 1e-5f) break;
                hull.pop_back();
            }
            hull.push_back(point);
        }
        // The last point of one side is the first of the other and would be there twice.
        hull.pop_back();
        std::reverse(points.begin(), points.end());
    }
    return hull;
}

struct Area {
    // Starts inside out, so that the first point sets both ends. Without any point it stays so,
    // which is why At returns early on an empty list.
    Vector2 low{std::numeric_limits<float>::max()}, high{std::numeric_limits<float>::lowest()};
};
template <class Points> Area AreaOf(const Points& points) {
    Area area;
    for (auto& point : points) {
        Vector2 flat;
        // A flat point already has the world's z as its y; any other gives its x and z and loses
        // its height.
        if constexpr (std::same_as<std::decay_t<decltype(point)>, Vector2>) flat = point;
        else flat = {point.x, point.z};
        area.low = glm::min(area.low, flat);
        area.high = glm::max(area.high, flat);
    }
    return area;
}

void TileWork::Make() {
    // Without surfaces there is no data, and Put then only takes the old tile out of the mesh.
    if (surfaces.empty()) return;
    rcContext quiet(false);
    // A border of 4 cells on each side makes 104 cells, so tile 0 is built from -1.28 to 32. It
    // shows what lies beyond the edge: without it erosion would eat a gap between neighbouring
    // tiles.
    const int border = AgentCells + 3, width = TileCells + 2 * border;
    const float low[3]{float(key.first) * TileSize - border * CellSize, Lowest, float(key.second) * TileSize - border * CellSize};
    const float high[3]{low[0] + width * CellSize, Highest, low[2] + width * CellSize};
    // Recast counts in cells of 0.2 here: a step of 1 is 5 cells, headroom of 2 is 10. Detour gets
    // the same in world units below, and the two have to agree.
    const int climb = int(1 / CellHeight), height = int(2 / CellHeight);

    Owned<rcHeightfield> field(rcAllocHeightfield());
    if (!rcCreateHeightfield(&quiet, *field, width, width, low, high, CellSize, CellHeight)) return;
    // Every triangle goes in as walkable whatever its slope; only the climb between neighbouring
    // cells and the headroom limit where one can go.
    for (auto& corners : surfaces)
        for (size_t i = 0; i + 2 < corners->size(); i += 3)
            rcRasterizeTriangle(
                &quiet, &(*corners)[i].x, &(*corners)[i + 1].x, &(*corners)[i + 2].x, RC_WALKABLE_AREA, *field, climb);
    Owned<rcCompactHeightfield> ground(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&quiet, height, climb, *field, *ground)) return;
    // An outline closes the ground from the lowest to the highest point of the field, whatever the
    // height of its obstacle. This has to come before the erosion, which then keeps one cell,
    // 0.32, away from obstacles as well as from edges.
    for (auto& outline : outlines)
        rcMarkConvexPolyArea(&quiet, outline.data(), int(outline.size() / 3), Lowest, Highest, RC_NULL_AREA, *ground);
    rcErodeWalkableArea(&quiet, AgentCells, *ground);
    Owned<rcContourSet> contours(rcAllocContourSet());
    Owned<rcPolyMesh> polygons(rcAllocPolyMesh());
    // Monotone regions need no distance field to be built first. The border is left out of them
    // here, so the polygons end at the edge of the tile.
    if (!rcBuildRegionsMonotone(&quiet, *ground, border, 4, 20) || !rcBuildContours(&quiet, *ground, 1.2f, 0, *contours) ||
        !rcBuildPolyMesh(&quiet, *contours, DT_VERTS_PER_POLYGON, *polygons) || polygons->npolys == 0)
        return;
    // Recast leaves the flags at 0, and Detour's default filter passes over polygons without any:
    // no way would ever be found.
    std::fill_n(polygons->flags, polygons->npolys, (unsigned short)1);

    dtNavMeshCreateParams params{};
    params.verts = polygons->verts;
    params.vertCount = polygons->nverts;
    params.polys = polygons->polys;
    params.polyAreas = polygons->areas;
    params.polyFlags = polygons->flags;
    params.polyCount = polygons->npolys;
    params.nvp = polygons->nvp;
    params.walkableHeight = 2;
    params.walkableRadius = AgentCells * CellSize;
    params.walkableClimb = 1;
    params.tileX = key.first;
    params.tileY = key.second;
    std::copy_n(polygons->bmin, 3, params.bmin);
    std::copy_n(polygons->bmax, 3, params.bmax);
    params.cs = CellSize;
    params.ch = CellHeight;
    params.buildBvTree = true;
    unsigned char* made = nullptr;
    if (dtCreateNavMeshData(&params, &made, &size)) data.reset(made, &dtFree);
}

}    // namespace

struct NavigationTiles {
    struct Tile {
        List<NavMeshSurface*> surfaces;
        List<NavMeshObstacle*> obstacles;
        int changes = 0, made = 0;    // made: the last change that it shows
        std::shared_ptr<unsigned char> data;
    };
    std::map<TileKey, Tile> tiles;
    std::set<TileKey> dirty;                   // changed, and nobody works on it
    double firstChange = 0, lastChange = 0;    // since the last work
    bool isWorking = false;
    List<NavMeshObstacle*> obstacles;
    int nextSeen = 0;
    int version = 1;
    // The order of these members matters. They are destroyed from the last to the first: the query
    // before the mesh that it points to, the mesh before the tiles whose data it uses.
    Owned<dtNavMesh> mesh;
    Owned<dtNavMeshQuery> query;

    static NavigationTiles& Get() {
        static PerGame<NavigationTiles> tiles;
        return tiles;
    }

    NavigationTiles() : mesh(dtAllocNavMesh()), query(dtAllocNavMeshQuery()) {
        // The origin stays at 0, so that Detour's tile numbers are the same rounded quotients that
        // At and MakeAt work out.
        dtNavMeshParams params{};
        params.tileWidth = params.tileHeight = TileSize;
        params.maxTiles = MostTiles;
        params.maxPolys = MostPolygons;
        mesh->init(&params);
        query->init(mesh.get(), 4096);
    }

    /// Every tile that the points touch, with a rim: what stands beside a tile narrows it too.
    template <class Points, class F> void At(const Points& points, F work) {
        if (points.empty()) return;
        // The rim is the border of a tile, 1.28. Points between x = 29 and 30 touch tile 0 and
        // also tile 1, as 31.28 is beyond 30.72.
        const float rim = (AgentCells + 3) * CellSize;
        const Area area = AreaOf(points);
        for (int x = int(std::floor((area.low.x - rim) / TileSize)); x <= int(std::floor((area.high.x + rim) / TileSize)); ++x)
            for (int z = int(std::floor((area.low.y - rim) / TileSize)); z <= int(std::floor((area.high.y + rim) / TileSize));
                ++z) {
                const TileKey key(x, z);
                work(tiles[key]);
                ++tiles[key].changes;
                // Set only when nothing was dirty before. While some tiles are left over from a
                // batch it keeps its old time, so after the longest wait they needn't wait for
                // calm again.
                if (dirty.empty()) firstChange = Frame::unscaledTime;
                lastChange = Frame::unscaledTime;
                dirty.insert(key);
            }
    }

    void Add(NavMeshSurface* surface) {
        std::vector<Vector3> corners;
        const auto filter = surface->GetComponent<MeshFilter>();
        // A surface with a size is a flat sheet at the height of its center, cut into a fan of
        // triangles: four corners give 0,1,2 and 0,2,3. Without a size its mesh counts, and with
        // neither it touches no tile. The corners are taken once, so moving it later changes
        // nothing here.
        if (surface->size != Vector3(0)) {
            const auto outline = OutlineOf(*surface->entity, surface->center, surface->size);
            const float height = surface->entity->ToWorld(surface->center).y;
            auto corner = [&](size_t i) { return Vector3(outline[i].x, height, outline[i].y); };
            for (size_t i = 2; i < outline.size(); ++i) corners.insert(corners.end(), {corner(0), corner(i - 1), corner(i)});
        } else if (filter && filter->mesh) {
            const auto& shown = *filter->mesh;
            for (int i = 0; i < shown.SubMeshCount(); ++i)
                for (int vertex : shown.Triangles(i)) corners.push_back(surface->entity->ToWorld(shown.vertices[vertex]));
        }
        surface->corners = std::make_shared<const std::vector<Vector3>>(std::move(corners));
        At(*surface->corners, [&](Tile& tile) { tile.surfaces.Add(surface); });
    }
    void Remove(NavMeshSurface* surface) {
        // Uses the stored corners, not the present place: they lead to just those tiles that Add
        // has put it into.
        if (surface->corners) At(*surface->corners, [&](Tile& tile) { tile.surfaces.Remove(surface); });
    }

    void Carve(NavMeshObstacle* obstacle) {
        // What was carved is remembered, as FollowObstacles compares it with the present values to
        // find out whether to carve anew.
        obstacle->place = obstacle->entity->Position();
        obstacle->carvedCenter = obstacle->center;
        obstacle->carvedSize = obstacle->size;
        obstacle->outline =
            obstacle->carving ? OutlineOf(*obstacle->entity, obstacle->center, obstacle->size) : std::vector<Vector2>();
        At(obstacle->outline, [&](Tile& tile) { tile.obstacles.Add(obstacle); });
    }
    void Release(NavMeshObstacle* obstacle) {
        At(obstacle->outline, [&](Tile& tile) { tile.obstacles.Remove(obstacle); });
        obstacle->outline.clear();
    }
    /// Looks at all obstacles within 0.4 s: they seldom move.
    void FollowObstacles() {
        // At 0.02 s a frame the share is 0.05: of 90 obstacles 5 are looked at, and all have had
        // their turn after 18 frames, 0.36 s.
        const float share = std::min(Frame::deltaTime / 0.4f, 1.0f);
        for (int i = int(float(obstacles.Count()) * share) + 1; i > 0 && !obstacles.IsEmpty(); --i) {
            auto* obstacle = obstacles[nextSeen++ % obstacles.Count()];
            const Vector3 place = obstacle->entity->Position();
            // A moved obstacle gives its ground back at once and its rest starts anew. One that
            // carves only when stationary then has no outline, which leads to the next branch
            // until it has rested long enough.
            if (glm::distance(place, obstacle->place) > obstacle->carvingMoveThreshold) {
                Release(obstacle);
                obstacle->place = place;
                obstacle->restSince = Frame::time;
                if (!obstacle->carveOnlyStationary) Carve(obstacle);
            } else if (obstacle->outline.empty()) {
                if (obstacle->carving && Frame::time - obstacle->restSince >= obstacle->carvingTimeToStationary) Carve(obstacle);
            } else if (obstacle->size != obstacle->carvedSize ||
                       obstacle->center != obstacle->carvedCenter) {    // mostly set just after it was made
                Release(obstacle);
                Carve(obstacle);
            }
        }
    }

    /// Whoever asks can't wait for ground that was never there. A change may reach him some frames later.
    void MakeAt(Vector3 point) {
        // Looks the tile up without creating it. Only one that was never made is made here; one
        // that is merely out of date answers as it is until its work is put in.
        const auto tile = tiles.find({int(std::floor(point.x / TileSize)), int(std::floor(point.z / TileSize))});
        if (tile != tiles.end() && tile->second.made == 0) MakeNow(tile->first);
    }
    void MakeNow(TileKey key) {
        auto work = WorkAt(key);
        work.Make();
        Put(work);
    }
    void Refresh() {
        // The keys exist already, so making a tile adds nothing to the map while it is walked
        // through.
        for (auto& [key, tile] : tiles)
            if (tile.made < tile.changes) MakeNow(key);
    }

    /// While a town is set up it changes in every frame: its ground waits for that.
    bool IsTime() const {
        constexpr float Rest = 0.1f, Longest = 2;
        return !dirty.empty() && !isWorking &&
               (Frame::unscaledTime - lastChange >= Rest || Frame::unscaledTime - firstChange >= Longest);
    }
    /// All around a house come together: friends look for new ways but once.
    static Task<> MakeSome() {
        static constexpr int Most = 8;
        auto& all = Get();
        // Held by the coroutine and by the background work alike. The worker touches nothing but
        // these copies; tiles and mesh are changed only after the await, and isWorking keeps a
        // second batch from starting meanwhile.
        const auto works = std::make_shared<std::vector<TileWork>>();
        while (!all.dirty.empty() && works->size() < Most) works->push_back(all.WorkAt(*all.dirty.begin()));
        all.isWorking = true;
        co_await InBackground<void>({nullptr, [works] {
            for (auto& work : *works) work.Make();
        }});
        all.isWorking = false;
        for (auto& work : *works) all.Put(work);
    }

    TileWork WorkAt(TileKey key) {
        // No longer dirty from here on, so a change that comes while the work is under way marks
        // the tile again and gets a batch of its own.
        dirty.erase(key);
        const Tile& tile = tiles[key];
        TileWork work{.key = key, .change = tile.changes};
        for (auto* surface : tile.surfaces) work.surfaces.push_back(surface->corners);
        for (auto* obstacle : tile.obstacles) {
            auto& outline = work.outlines.emplace_back();
            for (auto point : obstacle->outline) outline.insert(outline.end(), {point.x, 0, point.y});
        }
        return work;
    }
    void Put(const TileWork& work) {
        Tile& tile = tiles[work.key];
        // If a worker took change 3 and MakeNow has put in change 4 since, the 3 that comes later
        // is dropped.
        if (tile.made >= work.change) return;    // somebody couldn't wait for it
        tile.made = work.change;
        ++version;
        // The mesh uses the buffer without owning it, so the old tile has to leave the mesh before
        // its data is let go in the next line.
        if (auto old = mesh->getTileRefAt(work.key.first, work.key.second, 0)) mesh->removeTile(old, nullptr, nullptr);
        tile.data = work.data;
        if (tile.data && dtStatusFailed(mesh->addTile(tile.data.get(), work.size, 0, 0, nullptr)))
            LogError("there is no room for more ground to walk on at tile {0},{1}", work.key.first, work.key.second);
    }

    static const dtQueryFilter& Everywhere() {
        static const dtQueryFilter filter;
        return filter;
    }
    dtPolyRef Nearest(Vector3 point, float distance, Vector3& found) {
        MakeAt(point);
        const float reach[3]{distance, 4, distance};
        dtPolyRef polygon = 0;
        query->findNearestPoly(&point.x, reach, &Everywhere(), &polygon, &found.x);
        // Detour searches a box, whose corners lie farther off than asked: up to 11.3 for a
        // distance of 8. This cuts it down to a circle, seen from above.
        if (polygon && std::hypot(found.x - point.x, found.z - point.z) > distance) polygon = 0;
        if (polygon) found.y = std::abs(found.y - point.y) <= 2 * CellHeight ? point.y : found.y;    // heights are kept in steps
        return polygon;
    }
};

static const Core::InFrame refreshing(Phase::Start, [] {
    auto& tiles = NavigationTiles::Get();
    tiles.FollowObstacles();
    if (tiles.IsTime()) tiles.MakeSome();
});

optional<Vector3> Navigation::Sample(Vector3 point, float distance) {
    Vector3 found = point;
    return NavigationTiles::Get().Nearest(point, distance, found) ? optional(found) : std::nullopt;
}
void Navigation::Refresh() { NavigationTiles::Get().Refresh(); }
int Navigation::Version() { return NavigationTiles::Get().version; }

std::vector<Vector3> Navigation::FindPath(Vector3 from, Vector3 to) {
    constexpr float Reach = 30;    // how far beside the surface a goal may lie
    auto& tiles = NavigationTiles::Get();
    Vector3 start = from, end = to;
    // The two failures differ for the caller: no corners at all if the start is more than 1 beside
    // the surface, a single one if there is no ground near the goal.
    const auto first = tiles.Nearest(from, 1, start);
    if (!first) return {};
    const auto last = tiles.Nearest(to, Reach, end);
    if (!last) return {start};
    dtPolyRef way[512];
    int count = 0;
    tiles.query->findPath(first, last, &start.x, &end.x, &NavigationTiles::Everywhere(), way, &count, 512);
    if (count == 0) return {start};
    // Where the goal can't be reached, Detour gives the way to the polygon nearest to it, so the
    // end moves onto that one. The same goes for a way cut off at 512 polygons.
    if (way[count - 1] != last) {    // as near as possible
        Vector3 nearest = end;
        tiles.query->closestPointOnPoly(way[count - 1], &end.x, &nearest.x, nullptr);
        end = nearest;
    }
    // Detour writes plain floats, three a corner, straight into this list, which therefore has its
    // full size beforehand and is cut to what was found afterwards.
    std::vector<Vector3> corners(256);
    int found = 0;
    tiles.query->findStraightPath(&start.x, &end.x, way, count, &corners[0].x, nullptr, nullptr, &found, int(corners.size()));
    corners.resize(size_t(found));
    // Corners within 0.4 of the start's height take on that height, so that the steps of the cells
    // don't show on level ground.
    for (auto& corner : corners)
        if (std::abs(corner.y - start.y) <= 2 * CellHeight) corner.y = start.y;
    return corners;
}

void NavMeshSurface::OnEnable() { NavigationTiles::Get().Add(this); }
void NavMeshSurface::OnDisable() { NavigationTiles::Get().Remove(this); }

void NavMeshObstacle::OnEnable() {
    NavigationTiles::Get().obstacles.Add(this);
    NavigationTiles::Get().Carve(this);
}
void NavMeshObstacle::OnDisable() {
    // Tiles and the list hold bare pointers to the obstacle, so both have to forget it. Release
    // finds the tiles by the outline that Carve has stored.
    NavigationTiles::Get().Release(this);
    NavigationTiles::Get().obstacles.Remove(this);
}
