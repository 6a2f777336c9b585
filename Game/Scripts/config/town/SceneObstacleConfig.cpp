/*
 * Loads the ruins of the island from their asset and makes them easy to find. Instance() loads on
 * first use and calls Initialize(), which builds the dictionary by uId and the sorted list;
 * GetNeighborUIds() depends on that dictionary.
 */
#include "config/town/SceneObstacleConfig.h"
#include "config/town/BuildingObject_UnlockCfg.h"

DESCRIBE(ObstacleInfo, Object, path, position, size, uId, neighborUIds);
DESCRIBE(SceneObstacleConfig, SettingsAsset, obstacleInfoList);

// The rank is the CleanNeedLevel of the ruin's row in the clearing table, so a ruin for level 3
// sorts before one for level 5.
int ObstacleInfo::UnlockIndex() const { return BuildingObject_CleanObstacleCfg::Instance()->GetData(uId)->CleanNeedLevel; }

Ref<SceneObstacleConfig> SceneObstacleConfig::Instance() {
    static PerGame<Ref<SceneObstacleConfig>> instance;
    // A failed load leaves this null, so the next call tries, and logs, again.
    if (instance) return instance;
    instance = Load<SceneObstacleConfig>("Config/Scene/SceneObstacleConfig");
    if (instance) instance->Initialize();
    else LogError("SceneObstacleConfig 未找到，请确保资源存在于 Resources/Config/Scene/ 路径下");
    return instance;
}
void SceneObstacleConfig::Initialize() {
    obstacleDict.Clear();
    for (auto& info : obstacleInfoList)
        if (!info->uId.empty()) obstacleDict[info->uId] = info;
    // Sorting a copy leaves obstacleInfoList in its own order.
    sortedObstacleList = obstacleInfoList;
    sortedObstacleList.SortBy([](auto& info) { return info->UnlockIndex(); });
    Log("SceneObstacleConfig 初始化完成，共 {0} 个障碍物配置", obstacleInfoList.Count());
}
// Sorts as text, so "10" comes before "9". The list sorted by level is not touched.
void SceneObstacleConfig::SortByObstacleId() {
    obstacleInfoList.SortBy([](auto& info) { return info->uId; });
    Log("障碍物列表已按ID排序，共 {0} 个障碍物", obstacleInfoList.Count());
}
List<string> SceneObstacleConfig::GetNeighborUIds(const string& uId) const {
    auto info = GetObstacleInfo(uId);
    return info ? info->neighborUIds : List<string>();
}
