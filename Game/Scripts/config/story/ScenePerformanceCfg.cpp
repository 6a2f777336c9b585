#include "config/story/ScenePerformanceCfg.h"
#include "config/progress/LevelCfg.h"

DESCRIBE(ScenePerformanceVO, Object, Id, PerformanceGroup);
DESCRIBE(ScenePerformanceCfg, BaseConfig);

string ScenePerformanceCfg::GetScenePerformanceLevel(const string& performanceId) const {
    return LevelCfg::Instance()->GetScenePerformanceLevel(performanceId);
}
