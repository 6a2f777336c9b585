#pragma once
#include "config/CSVConfig.h"

/// A scene that the island plays. Its other columns come with the stage that plays it.
struct ScenePerformanceVO : Object {
    string Id;
    List<string> PerformanceGroup;       // those that belong to it
};
struct ScenePerformanceCfg : CSVConfig<ScenePerformanceVO, ScenePerformanceCfg> {
    static constexpr const char* File = "Config/ScenePerformance";
    string GetScenePerformanceLevel(const string& performanceId) const;      // the player's level that brings it; empty: none
};
