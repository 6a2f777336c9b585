#pragma once
#include "config/CSVConfig.h"

ENUM(DayNightType, None, Day, Night);

/// A show that the island plays.
struct ScenePerformanceVO : Object {
    Ref<Entity> GetPrefab() const;    // its stage; none: there is no such template
    const string& GetPrefabRes() const { return PrefabRes.empty() ? Id : PrefabRes; }

    string Id, Name, Explain, BGM, PrefabRes;
    List<string> NotHideCheck;    // houses that nobody hides behind
    bool NotHideAllBuilding = false;
    List<string> NeedSceneUnit;
    List<string> PerformanceGroup;         // shows that make up this one, in their order
    bool PlayEndSetRandomPoint = false;    // its actors scatter afterwards
    string PerformancePoint, DialogueParagraph;
    bool IsMainTaskEvent = false;
    string EndFocusToBuildingId;
    bool Unskippable = false, PlayNeedBlackScreen = false;
    DayNightType PerformanceDayNight = DayNightType::None;    // when it has to be played
};
struct ScenePerformanceCfg : CSVConfig<ScenePerformanceVO, ScenePerformanceCfg> {
    static constexpr const char* File = "Config/ScenePerformance";
    static constexpr const char* Folder = "Prefabs/Scene/Performance/";
    void OnParserEndHandle() override;
    Ref<ScenePerformanceVO> GetDataByPrefabRes(const string& prefabRes) { return GetData(prefabResLinkId.Get(prefabRes)); }
    string GetScenePerformanceLevel(const string& performanceId) const;    // the player's level that brings it; empty: none
    Dictionary<string, string> prefabResLinkId;                            // template to show; of several the last one
};
