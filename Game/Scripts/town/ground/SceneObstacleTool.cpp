/*
 * Brings the ruins of an island into the town, keeps their cells blocked and draws them.
 * SceneObstacleTool creates the group that carries the loader and starts it; the loader walks
 * through the configured ruins from the middle of the view outwards, skips cleared ones and hands
 * the rest to the grid over several frames. Either the loading screen waits for this, or the cells
 * are marked beforehand and the ruins follow while the game goes on. The saved record of a ruin
 * decides whether it still stands and where. RuinPieces then composes its picture from a text
 * file.
 */
#include "town/ground/SceneObstacleTool.h"
#include "config/settings/GameLoadingSettings.h"
#include "config/town/SceneObstacleConfig.h"
#include "frame/Visitor.h"
#include "graphics/Renderer.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "physics/Physics.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/LoadingMapModule.h"
#include "scene/CameraModule.h"
#include "scene/SceneDecorations.h"
#include "scene/TumbroTreeEffect.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(SceneObstacleLoader, BaseObject);
DESCRIBE(SceneObstacleTool, BaseObject, obstacleResPath, (buildToParent));
DESCRIBE(RuinPieces, BaseObject, pattern);

static constexpr const char* LoaderName = "SceneObstacleLoader";

// ---- the loader

static PerGame<Ref<SceneObstacleLoader>> loader;
Ref<SceneObstacleLoader> SceneObstacleLoader::Instance() { return loader; }
void SceneObstacleLoader::OnAwake() {
    BaseObject::OnAwake();
    if (Visitor::IsReady()) loader = this;
}

void SceneObstacleLoader::OnEnable() {
    BaseObject::OnEnable();
    // Takes up loading again if the object was switched off in the middle of it. The exchange
    // clears the mark, so a later switching on does not load once more.
    if (std::exchange(wasCutOff, false)) InitObstacle();
}
void SceneObstacleLoader::OnDisable() {
    BaseObject::OnDisable();
    wasCutOff = IsLoading();
}

// Without a config there are simply no ruins; callers need no check of their own.
static const List<Ref<ObstacleInfo>>& Infos() {
    static const List<Ref<ObstacleInfo>> none;
    auto config = SceneObstacleConfig::Instance();
    return config ? config->obstacleInfoList : none;
}
static Ref<CellLayout> ObstacleLayout() { return ModuleControl::SceneBuildModule->GetCellLayout(BuildingType::ObstacleObject); }
// A saved place goes before the configured one.
static Point2D CellOf(const ObstacleInfo& info) {
    auto record = ModuleControl::SceneBuildModule->GetStaticCellObjectSaveData(info.uId);
    return record ? record->point : info.position;
}

bool SceneObstacleLoader::IsLoading() const { return LoadingMapModule->IsLoadingObstacle; }
bool SceneObstacleLoader::IsCleared(const string& uid) const {
    auto record = SceneBuildModule->GetStaticCellObjectSaveData(uid);
    // A ruin without a record counts as standing.
    return record && record->isRecovery;
}

void SceneObstacleLoader::InitObstacle() {
    // A run still under way is stopped first, or two of them would place the same ruins.
    if (IsLoading()) StopAllRoutines();
    const auto island = SceneBuildModule->GetBuildingSaveData();
    // Each owner has his own ruins: what is cleared elsewhere stands here, and nobody works at it
    if (std::exchange(builtFor, Weak(island)) != island)
        for (auto& [uid, ruin] : std::exchange(obstacleList, {})) {
            // A ruin that never reached the grid is not taken out of it, just destroyed.
            if (ObstacleLayout()->GetCellObjectByUId(uid)) SceneBuildModule->RemoveSceneCellObject(ruin);
            ruin->entity->Destroy();
        }
    for (auto& [uid, ruin] : obstacleList)
        if (ObstacleLayout()->GetCellObjectByUId(uid))
            SceneBuildModule->RemoveSceneCellObject(ruin);    // it came while the grid was built anew
    StartRoutine(LoadObstacle());
}

Routine SceneObstacleLoader::LoadObstacle() {
    LoadingMapModule->AddLoader(LoaderName);
    // Both marks are raised before the first wait. IsInitedObstacleData falls in FinishLoading,
    // IsLoadingObstacle only after the last ruin, which in the asynchronous case is much later.
    LoadingMapModule->IsLoadingObstacle = LoadingMapModule->IsInitedObstacleData = true;
    if (GameLoadingSettings::allowAsyncObstacleLoading()) {
        Log("使用异步模式加载障碍物，不阻塞加载流程");
        // Has to come before the loading screen ends: the ruins themselves arrive frames later,
        // and until then their cells would look free.
        PreSetObstaclePoints();
        // Started but not awaited, so FinishLoading runs while ruins are still coming.
        StartRoutine(LoadObstacleAsync());
    } else co_await LoadObstacleSync();
    FinishLoading();
}
Routine SceneObstacleLoader::LoadObstacleSync() {
    LoadingMapModule->DisplayProgressBar(MapLoadingKey::ObstacleLoading, "正在清理废墟", 0);
    co_await LoadAllObstacles(true);
    UpdateObstacleStatistics();
    LoadingMapModule->DisplayProgressBar(MapLoadingKey::ObstacleLoading, "障碍物加载完成", 1);
}
Routine SceneObstacleLoader::LoadObstacleAsync() {
    co_await LoadAllObstacles(false);
    UpdateObstacleStatistics();
    // A visit must not write to the save.
    if (SceneBuildModule->IsFriendMode()) co_return;
    SceneBuildModule->CheckSave();    // else leaving a new island would change it, though he has done nothing there
    SceneBuildModule->SaveSceneBuildData();
}
void SceneObstacleLoader::FinishLoading() {
    LoadingMapModule->IsInitedObstacleData = false;
    LoadingMapModule->EndLoading(LoadingMapIndex::InitSceneObstacleLoader);
    LoadingMapModule->RemoveLoader(LoaderName);
}

/// Marks the cells of all ruins, so that ground and buildings know of them before they stand.
void SceneObstacleLoader::PreSetObstaclePoints() {
    Log("预设置障碍物点数据中...");
    SLGModule->ClearCanRemoveCellObjectCache();
    const auto layout = ObstacleLayout();
    for (auto& info : Infos()) {
        if (IsCleared(info->uId)) continue;
        // The same cell that the ruin itself will get later, so that mark and ruin agree.
        const Point2D cell = CellOf(*info);
        if (info->size.x <= 0 || info->size.y <= 0 || cell.x < 0 || cell.y < 0) {
            LogWarning("障碍物 {0} 的坐标或尺寸无效: 位置({1},{2}), 尺寸({3},{4})", info->path, cell.x, cell.y, info->size.x,
                info->size.y);
            continue;
        }
        const int width = RoundToInt(info->size.x), height = RoundToInt(info->size.y);
        // A ruin may touch the edge: with an xMax of 100, a width of 5 fits at x 95 but not at 96.
        // Nothing is marked for one that reaches beyond.
        if (cell.x + width > CellLayout::xMax() || cell.y + height > CellLayout::yMax())
            LogError("设置障碍物点数据失败，{0}, 位置: ({1},{2}), 尺寸: ({3},{4}), 错误: {5}", info->path, cell.x, cell.y, width,
                height, "超出地图");
        else layout->AddObstacle(cell.x, cell.y, width, height);
    }
    Log("障碍物点数据预设置完成，共处理 {0} 个障碍物，地块系统现在可以正确显示障碍物状态", Infos().Count());
}

// In cells of the obstacle layout, not in world units, so it can be compared with the configured
// positions. If the camera cannot answer, the middle of the map stands in.
Vector3 SceneObstacleLoader::GetCameraCenterPoint() const {
    try {
        return SceneBuildModule->WorldPositionToPoint(BuildingType::ObstacleObject,
            CameraModule->ScreenToWorldPoint({float(Screen::Width() / 2), float(Screen::Height() / 2)}));
    } catch (const std::exception& error) {
        LogWarning("获取摄像头中心点失败，使用默认中心点: {0}", error.what());
        const Point2D map = SceneBuildModule->GetMapSize();
        return {float(map.x) / 2, float(map.y) / 2, 0};
    }
}
// Sorts indices instead of the config's own list, which is shared and must keep its order.
List<int> SceneObstacleLoader::SortObstaclesByDistanceToCamera() const {
    const Vector2 center(GetCameraCenterPoint());
    List<int> order;
    for (int i = 0; i < Infos().Count(); ++i) order.Add(i);
    order.SortBy([&](int index) {
        auto& at = Infos()[index]->position;
        return glm::distance(Vector2(float(at.x), float(at.y)), center);
    });
    Log("障碍物排序完成，共 {0} 个障碍物，优先加载距离摄像头中心最近的障碍物", order.Count());
    return order;
}

Routine SceneObstacleLoader::LoadAllObstacles(bool showProgress) {
    const auto order = SortObstaclesByDistanceToCamera();
    // One after another, each waiting for the one before; the nearest ruins are therefore complete
    // first.
    for (int index : order) co_await LoadSingleObstacle(index, order.Count(), showProgress);
    LoadingMapModule->IsLoadingObstacle = false;
}

Routine SceneObstacleLoader::LoadSingleObstacle(int index, int total, bool showProgress) {
    const auto info = Infos()[index];
    if (showProgress)
        LoadingMapModule->DisplayProgressBar(MapLoadingKey::ObstacleLoading,
            Format(Localized("正在加载障碍物: {0}/{1}"), index + 1, total), float(index) / float(total));
    // Asked when its turn comes and not when the list was sorted, because a ruin may be cleared
    // while others are loading.
    if (IsCleared(info->uId)) {
        HandleClearedObstacle(info->uId);
        co_return;
    }
    const string path = "Prefabs/Scene/Obstacle/Groups/" + info->path;
    const auto pattern = LoadTemplate(path);
    if (!pattern) {
        LogError("加载障碍物预制失败，路径：{0}", path);
        co_return;
    }
    // The waits spread loading, creating and building over separate frames. A standing ruin takes
    // three frames, so 50 of them take about 150; cleared ones take none.
    co_await NextFrame();
    const auto object = GetOrCreateObstacleInstance(pattern, info);
    co_await NextFrame();
    // Null if the prefab has no CellObject; the ruin is then left out and loading goes on.
    if (object) SceneBuildModule->GridSystem()->BuildStaticCellObject(object);
    co_await NextFrame();
}

Ref<CellObject> SceneObstacleLoader::GetOrCreateObstacleInstance(const Ref<Entity>& pattern, const Ref<ObstacleInfo>& info) {
    auto object = obstacleList.Get(info->uId);
    if (!object) {
        Ref<Entity> made;
        {
            const Entity::Aside aside;    // it wakes up knowing who it is
            made = Instantiate(pattern);
        }
        object = made->GetComponent<CellObject>();
        if (!object) return LogError("没有找到建筑物CellObject组件： {0}", info->path), nullptr;
        object->isStaticCellObject = true;
        object->staticCellObjectId = info->uId;
        object->buildingObjectId = BuildingObjectId::Obstacle;
        object->buildingType = BuildingType::ObstacleObject;
        object->dmapData->decorateData->size = info->size;
        if (auto box = made->FindComponent<BoxCollider>(true)) {    // the template knows only one size
            const Vector3 cell = SceneBuildModule->GetCellSize();
            // Width and height follow the ruin, the depth stays as in the template: cells of 2 by
            // 1 and a ruin of 5 by 4 give a box of 10 by 4.
            box->size = {cell.x * info->size.x, cell.y * info->size.y, box->size.z};
        }
        object->Point(CellOf(*info));
        made->SetParent(entity, false);
        // Registered under its id, so the next run on this island finds it instead of making a
        // second one.
        obstacleList[info->uId] = object;
    }
    // A ruin used again may have another place in its record by now, so the cell is set anew
    // before the position follows from it.
    object->Point(CellOf(*info));
    object->UpdateToPosition();
    return object;
}
void SceneObstacleLoader::HandleClearedObstacle(const string& uid) {
    auto object = obstacleList.Get(uid);
    // Cleared before it was ever made: there is nothing to take away.
    if (!object) return;
    SceneBuildModule->RemoveSceneCellObject(object);
    // Hidden, not destroyed; it remains in obstacleList until another island is built. The ground
    // is updated last, when the grid no longer holds it.
    object->entity->SetActive(false);
    SceneBuildModule->UpdateGroundByCellObject(object, false);
}
void SceneObstacleLoader::UpdateObstacleStatistics() {
    if (SceneBuildModule->IsFriendMode()) return;    // those are not the player's merits
    const int clearedCount = Infos().Where([this](auto& info) {
        return IsCleared(info->uId);
    }).Count();    // now: one may have gone since they began to come
    // Written only when the number differs, so repeated loading sets nothing.
    if (GameStatisticsModule->GetNumber(GameStatisticsKey::CleanObstacle) != clearedCount)
        GameStatisticsModule->SetNumber(GameStatisticsKey::CleanObstacle, clearedCount);
}

// ---- its place in the town

static PerGame<Ref<SceneObstacleTool>> tool;
Ref<SceneObstacleTool> SceneObstacleTool::Instance() { return tool; }
void SceneObstacleTool::OnAwake() {
    BaseObject::OnAwake();
    if (Visitor::IsReady()) tool = this;
}
void SceneObstacleTool::LoadBuilding() {
    auto pattern = LoadTemplate(obstacleResPath);
    if (!pattern) return LogError("加载障碍物组预制失败，路径：{0}", obstacleResPath);
    buildToParent = Instantiate(pattern, entity);
}
void SceneObstacleTool::ShowBuildToParent() {
    // The group is created on first use and kept; later calls just switch it on. Without an
    // instance nothing happens.
    auto own = Instance();
    if (!own) return;
    if (!own->buildToParent) own->LoadBuilding();
    if (own->buildToParent) own->buildToParent->SetActive(true);
}
void SceneObstacleTool::InitObstacleLoad() {
    // Must come first, since it creates the group on which the loader is looked up.
    ShowBuildToParent();
    auto own = Instance();
    auto found = own && own->buildToParent ? own->buildToParent->GetComponent<SceneObstacleLoader>() : nullptr;
    if (found) found->InitObstacle();
    else if (own) LogError("SceneObstacleLoader引用为空，无法初始化障碍物加载");
}

// ---- what a ruin looks like

namespace {
struct RuinPiece {
    string picture;
    float x = 0, y = 0, scale = 1;
    bool isMirrored = false;
};
}
/// From nature/ruins: the pieces of each pattern, on an area of 5x4 or 7x6 cells.
static const List<RuinPiece>& PiecesOf(const string& pattern) {
    static PerGame<Dictionary<string, List<RuinPiece>>> patterns;
    // The file is read on the first call. The lookup at the end adds an entry even for an unknown
    // pattern, so a file without patterns is not read again.
    if (patterns->IsEmpty()) {
        string current;
        for (auto& line : Split(LoadText("nature/ruins").value_or(""), "\n")) {
            const auto words = Split(Trim(line), " ", true);
            // Two words open a pattern, such as "Forest 5x4", and lines of five add pieces to it:
            // picture, x, y, scale and whether it is mirrored. Other lines are passed over, as are
            // pieces before the first heading; a number that cannot be read becomes 0.
            if (words.size() == 2) current = words[0] + " " + words[1];
            if (words.size() != 5 || current.empty()) continue;
            auto number = [&](size_t word) { return ParseNumber<float>(words[word]).value_or(0); };
            (*patterns)[current].Add({words[0], number(1), number(2), number(3), number(4) != 0});
        }
    }
    return (*patterns)[pattern];
}

void RuinPieces::OnStart() {
    BaseObject::OnStart();
    auto ruin = GetComponent<CellObject>();
    const Vector2 size = ruin->Size();
    // The width alone chooses the drawing: up to 5 cells take the 5x4 one, wider ruins the 7x6
    // one, stretched to the real size below.
    const bool isSmall = size.x <= 5;
    const Vector2 area = isSmall ? Vector2(5, 4) : Vector2(7, 6);
    auto& pieces = PiecesOf(pattern + (isSmall ? " 5x4" : " 7x6"));
    if (pieces.IsEmpty()) return LogError("废墟没有图案: {0}", pattern);
    const Vector2 cell(ModuleControl::SceneBuildModule->cellSize);
    const float partScale = 1 / ruin->entity->WorldScale().x;          // below the grid things are drawn at half their size
    const bool isHigh = pattern == "Forest" || pattern == "Temple";    // they throw long shadows
    auto add = [](const Ref<Entity>& parent, const string& picture, const char* material, SortingLayer layer) {
        auto renderer = New<Entity>(picture, parent)->AddComponent<SpriteRenderer>();
        renderer->sprite = Load<Sprite>(picture);
        renderer->material = Load<Material>(material);
        renderer->sortingLayer = layer;
        return Ref<Entity>(renderer->entity);
    };
    static const List<string> growing{
        "ruin_Forest_1", "ruin_Forest_2", "ruin_Forest_4", "ruin_Forest_6"};    // what the wind moves: no stumps
    for (auto& piece : pieces) {
        auto foot = New<Entity>(piece.picture, ruin->CheckGroup());
        // Measured from the middle of the ruin. On 5x4 a piece at (2.5, 2) lands in the centre;
        // one at x 5 gets 0.5 * 5 cells * partScale. With cells of 1 and a world scale of 0.5 that
        // is 5 locally, drawn as 2.5, the ruin's edge.
        foot->localPosition = Vector3((Vector2(piece.x, piece.y) / area - 0.5f) * size * cell * partScale, 0);
        foot->localScale = Vector3(partScale);
        const auto shadow = add(foot, "shadow/round", "Materials/Shadow", SortingLayer::Shadow);
        // The shadow hangs on the foot beside the picture, so the picture's tilt and mirroring do
        // not reach it.
        shadow->localScale = Vector3(piece.scale * (isHigh ? 1.3f : 0.8f));
        shadow->AddComponent<StaticShadow>();
        auto picture = add(foot, "nature/" + piece.picture,
            growing.Contains(piece.picture) ? "Materials/Tree" : "Materials/Scene", SortingLayer::Default);
        picture->localRotation = {-60, 0, 0};
        // A negative width mirrors the picture.
        picture->localScale = {piece.isMirrored ? -piece.scale : piece.scale, piece.scale, 1};
        // All pieces of a forest join one effect, created with the first of them.
        if (pattern == "Forest") GetOrAdd<TumbroTreeEffect>()->shakeGroup.Add(picture);
    }
}
