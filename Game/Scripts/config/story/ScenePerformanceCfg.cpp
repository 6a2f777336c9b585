/*
 * Gives a show its template and finds a show by that template, through an index filled once the
 * table is parsed; levels are asked of LevelCfg.
 */
#include "config/story/ScenePerformanceCfg.h"
#include "config/progress/LevelCfg.h"
#include "resources/Resources.h"

DESCRIBE(ScenePerformanceVO, Object, Id, Name, Explain, BGM, PrefabRes, NotHideCheck, NotHideAllBuilding, NeedSceneUnit,
    PerformanceGroup, PlayEndSetRandomPoint, PerformancePoint, DialogueParagraph, IsMainTaskEvent, EndFocusToBuildingId,
    Unskippable, PlayNeedBlackScreen, PerformanceDayNight);
DESCRIBE(ScenePerformanceCfg, BaseConfig);

Ref<Entity> ScenePerformanceVO::GetPrefab() const { return Load<Entity>(ScenePerformanceCfg::Folder + GetPrefabRes()); }

void ScenePerformanceCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    // Emptied first, so a reload keeps no template that is gone. A row with Id "A" and no
    // PrefabRes is indexed from "A" to "A".
    prefabResLinkId.Clear();
    for (auto& row : ConfigList()) prefabResLinkId[row->GetPrefabRes()] = row->Id;
}
string ScenePerformanceCfg::GetScenePerformanceLevel(const string& performanceId) const {
    return LevelCfg::Instance()->GetScenePerformanceLevel(performanceId);
}
