#pragma once
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "resources/Level.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "ui/ViewManager.h"
#include "views/LevelSceneView.h"
#include <gtest/gtest.h>

/// The town of the first morning, for tests.
struct Town {
    /// Without menu and buttons.
    static void Load() {
        Visitor::IsReady(true);
        Level::LoadNow("LevelScene_GridSystem");
        Build();
    }
    /// As a player enters it.
    static void Enter() {
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        Build([] { return Visitor::View->IsCurrentView<LevelSceneView>(); });
        Frame::Run(4);
    }
    /// Until the last ruin stands and the last cell is known.
    static void Build(bool (*isMore)() = [] { return true; }) {
        for (int i = 0; i < 4000 && !(isMore() && IsBuilt()); ++i) Frame::Step();
        EXPECT_TRUE(IsBuilt()) << "the island is never ready";
    }
    static bool IsBuilt() {
        const auto grid = GridSystem::Instance();
        const auto ground = GroundObjectMap::Instance();
        return grid && ground && ground->IsIndexed() && !grid->IsInitingCellObject() &&
               !ModuleControl::SceneBuildModule->IsLoadingMap();
    }
};
