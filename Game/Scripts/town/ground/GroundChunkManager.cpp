/*
 * Turns the grounds of a cell into a set of bits and hands it to one picture, which draws the
 * ground in chunks. Picture builds that picture when it is first needed, and AddKinds gives each
 * ground its bit, lowest first, so a larger bit lies higher. NotifyGroundObjectUpdate then works
 * out which bits of a cell are seen, adds beach and occupancy, stores them and refreshes a piece
 * registered there. Cells outside the island's known areas are ignored.
 */
#include "town/ground/GroundChunkManager.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/GroundMap.h"
#include "settings/SettingsModule.h"
#include "town/ground/GroundChunkConfig.h"
#include "town/ground/GroundObject.h"
#include "town/ground/GroundObjectConfig.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/IslandLand.h"
#include "town/map/SceneBuildModule.h"

/// Small things that lie on the open meadow.
static const List<string> strewn{"ground/strew_1", "ground/strew_2", "ground/strew_3", "ground/strew_4", "ground/strew_5",
    "ground/strew_6", "ground/strew_7", "ground/strew_8"};

/// What the shore is made of. Whatever the player wipes away there, the beach remains.
constexpr const char* Beach = "Ground_Sand";

// A cell counts when it is not bay itself and has sea beside it; without land data none does.
static bool IsShore(Point2D cell) {
    const auto land = IslandLand::Instance();
    return land && land->At(cell.x, cell.y) != IslandLand::Bay && std::ranges::any_of(AllDirections, [&](auto& beside) {
        return land->At(cell.x + beside.second.x, cell.y + beside.second.y) == IslandLand::Sea;
    });
}

/// The picture on the ground map's own root, made with the first cell.
Ref<GroundMap> GroundChunkManager::Picture() {
    // The root owns the picture and this is only a weak hold, so a new root gets a new picture on
    // the next call.
    if (auto known = picture.Lock()) return known;
    auto map = GroundObjectMap::Instance();
    if (!map || !map->groundChunkRoot) return nullptr;
    auto made = map->groundChunkRoot->GetOrAdd<GroundMap>();
    picture = made;

    auto& module = ModuleControl::SceneBuildModule.Get();
    const Point2D size = module->GetMapSize(), middle = module->GetMapCellOffset(),
                  chunk = GroundChunkConfig::Instance()->chunkSize;
    const float cell = module->cellSize.x;
    const Vector2 corner = -Vector2(float(middle.x), float(middle.y)) * cell;
    made->SetSize(size.x, size.y, cell);
    made->IsDetailed(ModuleControl::SettingsModule->GetPlotDetailMode() == PlotDetailMode::High);
    made->mask = GroundChunkConfig::Instance()->defaultGroundMaskTexturePath;
    // -1 means not worked out yet. The table lies row by row and belongs to the lambda, which
    // fills in a cell's turn when it is first asked for.
    std::vector<signed char> turns(size_t(size.x * size.y), -1);
    made->turnOf = [turns, size](int x, int y) mutable {    // asked at every stroke
        auto& turn = turns[size_t(y * size.x + x)];
        if (turn < 0) turn = (signed char)(BaseGroundObjectMap::GetMaskTurn({x, y}));
        return int(turn);
    };
    AddKinds(*made);
    for (int y = 0; y < size.y; y += chunk.y)
        for (int x = 0; x < size.x; x += chunk.x) {
            auto piece = New<Entity>(Format("GroundChunk_{0}_{1}", x, y), map->groundChunkRoot);
            piece->localPosition = Vector3(corner + Vector2(float(x), float(y)) * cell, 0);
            // The last pieces are cut to the map: with 100 cells and chunks of 32, the one at 96
            // is 4 wide.
            made->Show(piece, {x, y, std::min(chunk.x, size.x - x), std::min(chunk.y, size.y - y)});
        }
    if (auto sea = map->groundChunkRoot->GetComponent<SeaMap>()) {
        sea->origin = corner;
        sea->size = Vector2(float(size.x), float(size.y)) * cell;
        sea->Redraw();
    }
    return made;
}

void GroundChunkManager::AddKinds(GroundMap& made) {
    auto table = BuildingObjectSceneInfoCfg::Instance();
    auto grounds = table->GetDatasByType(BuildingType::GroundObject).Select([](auto& row) { return row->BuildingId; });
    table->CheckMaskSort(grounds);
    // Each goes to the front in turn, so the last one named ends up lowest: default, obstacle
    // default, beach, then the sorted rest.
    for (const char* lowest : {Beach, GroundId::Default_Obstacle, GroundId::Default}) {
        grounds.Remove(lowest);
        grounds.Insert(0, lowest);
    }
    kinds.Clear();
    // It must be added first: NotifyGroundObjectUpdate sets it as plain bit 1.
    made.AddKind({.name = "Taken"});    // shows nothing, but nothing is strewn there either
    for (auto& id : grounds) {
        auto config = table->GetGroundObjectConfig(id);
        if (!config || !config->ValidateConfig()) {
            LogError("地面没有图片配置: {0}", id);
            continue;
        }
        const auto data = config->data;
        GroundKind kind{.name = id, .edge = data->maskChamferPath, .masks = data->maskMapTexturePathList};
        if (id == GroundId::Default_Obstacle) kind.shade = 0.8f;    // ruins cast it on the paths below
        // For water the answer is no on bay cells; every other ground that gets this function says
        // yes everywhere.
        if (id != Beach && !GroundObjectMap::IsDefaultGround(id))
            kind.endsAtSea = [isWater = id == GroundId::Water](
                                 int x, int y) { return !isWater || IslandLand::Instance()->At(x, y) != IslandLand::Bay; };
        kind.maskOf = [data](int x, int y) { return data->maskMapTexturePathList.IndexOf(data->GetMaskTexturePath({x, y})); };
        if (id == GroundId::Default) kind.chunk = data->ownerSpritePath, kind.strewn = strewn;
        else {
            kind.tiles = data->autoMapTextureRandomConfigList.Select([](auto& variant) { return variant->texturePath; });
            // tileOf looks paths up in this list, so the ground's own sprite has to be in it as
            // well.
            kind.tiles.AddOnce(data->ownerSpritePath);
            kind.tileOf = [data, tiles = kind.tiles](int x, int y) { return tiles.IndexOf(data->GetMainTexturePath({x, y})); };
        }
        // One bit for each kind, so all of them, Taken included, must fit into an unsigned.
        kinds[id] = 1u << made.AddKind(kind);
    }
}

/// What was painted last is seen, also where a path lay before: so nothing that is drawn above it.
unsigned GroundChunkManager::SeenOf(const List<string>& groundIds) const {
    // With grass at 16 and road at 32, a cell painted Road then Grass keeps default and grass; the
    // road's 32 is above 16 and drops out. Painted Grass then Road, it keeps both.
    unsigned seen = kinds.Get(GroundId::Default);
    const unsigned highest = groundIds.IsEmpty() ? seen : kinds.Get(groundIds.Last());
    for (auto& id : groundIds)
        if (const unsigned kind = kinds.Get(id); kind <= highest) seen |= kind;
    return seen;
}

bool GroundChunkManager::IsPointInValidMapArea(Point2D cell) const {
    auto map = GroundObjectMap::Instance();
    return map && (map->HasDefaultGroundPoint(cell) || map->HasObstacleGroundPoint(cell));
}

void GroundChunkManager::NotifyGroundObjectUpdate(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds) {
    // No grounds means no change: what the cell showed before stays.
    if (grounds.IsEmpty() || !IsPointInValidMapArea(cell)) return;
    const auto shown = Picture();
    if (!shown) return;
    unsigned seen = SeenOf(grounds.Select([](auto& ground) { return ground->groundId; }));
    if (IsShore(cell)) seen |= kinds.Get(Beach);
    shown->Set(cell.x, cell.y, seen | (ModuleControl::SceneBuildModule->HasCellObject(cell) ? 1 : 0));
    if (auto* piece = pieces.Find(cell))
        if (auto known = piece->Lock()) known->UpdateShow();
}
void GroundChunkManager::NotifyGroundObjectUpdate(const Ref<GroundObject>& piece) {
    pieces[piece->point] = Weak(piece);
    piece->UpdateShow();
}
void GroundChunkManager::NotifyGroundObjectUpdateBatch(const List<GroundUpdate>& updates) {
    for (auto& [cell, grounds] : updates) NotifyGroundObjectUpdate(cell, grounds);
}
// The default ground's bit goes into each set that SeenOf makes, so 0 means not shown yet or
// cleared.
bool GroundChunkManager::IsChunkPointsInitialized(Point2D cell) {
    auto shown = Picture();
    return shown && shown->Get(cell.x, cell.y) != 0;
}
void GroundChunkManager::ClearAllChunks() {
    // Goes by the weak hold and not by Picture, so that clearing never builds one.
    if (auto shown = picture.Lock())
        for (int y = 0; y < shown->Height(); ++y)
            for (int x = 0; x < shown->Width(); ++x) shown->Set(x, y, 0);
}
