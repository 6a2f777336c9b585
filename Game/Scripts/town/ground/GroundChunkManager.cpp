#include "town/ground/GroundChunkManager.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/GroundMap.h"
#include "town/ground/GroundObjectConfig.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"

/// Small things that lie on the open meadow.
static const List<string> strewn{"ground/strew_1", "ground/strew_2", "ground/strew_3", "ground/strew_4",
                                 "ground/strew_5", "ground/strew_6", "ground/strew_7", "ground/strew_8"};

/// The picture on the ground map's own root, made with the first cell.
Ref<GroundMap> GroundChunkManager::Picture() {
    if (auto known = picture.Lock()) return known;
    auto map = GroundObjectMap::Instance();
    if (!map || !map->groundChunkRoot) return nullptr;
    auto made = map->groundChunkRoot->GetOrAdd<GroundMap>();
    picture = made;

    auto& module = ModuleControl::SceneBuildModule.Get();
    const Point2D size = module->GetMapSize(), middle = module->GetMapCellOffset();
    const float cell = module->cellSize.x;
    made->SetSize(size.x, size.y, {float(middle.x), float(middle.y)}, cell);
    auto table = BuildingObjectSceneInfoCfg::Instance();
    auto grounds = table->GetDatasByType(BuildingType::GroundObject).Select([](auto& row) { return row->BuildingId; });
    table->CheckMaskSort(grounds);
    for (const char* lowest : {GroundId::Default_Obstacle, GroundId::Default}) {
        grounds.Remove(lowest);
        grounds.Insert(0, lowest);
    }
    kinds.Clear();
    made->AddKind({.name = "Taken"});                        // shows nothing, but nothing is strewn there either
    for (auto& id : grounds) {
        auto config = table->GetGroundObjectConfig(id);
        if (!config || !config->ValidateConfig()) { LogError("地面没有图片配置: {0}", id); continue; }
        auto& data = *config->data;
        GroundKind kind{.name = id, .edge = data.maskChamferPath};
        if (id == GroundId::Default) kind.chunk = data.ownerSpritePath, kind.strewn = strewn;
        else kind.tiles = data.autoMapTextureRandomConfigList.Select([](auto& variant) { return variant->texturePath; });
        kinds[id] = 1u << made->AddKind(kind);
    }
    if (auto sea = map->groundChunkRoot->GetComponent<SeaMap>()) {
        sea->origin = -Vector2(float(middle.x), float(middle.y)) * cell;
        sea->size = Vector2(float(size.x), float(size.y)) * cell;
        sea->Redraw();
    }
    return made;
}

unsigned GroundChunkManager::KindsOf(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds) const {
    unsigned carried = kinds.Get(GroundId::Default) | (ModuleControl::SceneBuildModule->HasCellObject(cell) ? 1 : 0);
    for (auto& ground : grounds) carried |= kinds.Get(ground->groundId);
    return carried;
}

bool GroundChunkManager::IsPointInValidMapArea(Point2D cell) const {
    auto map = GroundObjectMap::Instance();
    return map && (map->HasDefaultGroundPoint(cell) || map->HasObstacleGroundPoint(cell));
}

void GroundChunkManager::NotifyGroundObjectUpdate(Point2D cell, const List<Ref<GroundObjectBlendSaveData>>& grounds, bool) {
    if (grounds.IsEmpty() || !IsPointInValidMapArea(cell)) return;
    auto shown = Picture();
    if (!shown) return;
    if (isEditingGroundMode && !backups.Contains(cell)) backups[cell] = shown->Get(cell.x, cell.y);
    shown->Set(cell.x, cell.y, KindsOf(cell, grounds));
}
void GroundChunkManager::NotifyGroundObjectUpdateBatch(const List<GroundUpdate>& updates, bool isIniting) {
    for (auto& [cell, grounds] : updates) NotifyGroundObjectUpdate(cell, grounds, isIniting);
}
bool GroundChunkManager::IsChunkPointsInitialized(Point2D cell) {
    auto shown = Picture();
    return shown && shown->Get(cell.x, cell.y) != 0;
}

void GroundChunkManager::ClearAllChunks() {
    backups.Clear();
    if (auto shown = picture.Lock()) for (int y = 0; y < shown->Height(); ++y) for (int x = 0; x < shown->Width(); ++x) shown->Set(x, y, 0);
}

void GroundChunkManager::SetEditingGroundMode(bool isEditing) {
    if (std::exchange(isEditingGroundMode, isEditing) != isEditing) Log("GroundChunkManager: 编辑模式状态变更为 {0}", isEditing ? "True" : "False");
}
void GroundChunkManager::RestoreAllBackupTextures() {
    if (auto shown = Picture()) for (auto& [cell, before] : backups) shown->Set(cell.x, cell.y, before);
}
