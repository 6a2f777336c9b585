#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "resources/Level.h"
#include "scene/CameraMoveControl.h"
#include "scene/DayNightModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/ViewManager.h"
#include "views/LevelSceneView.h"

TEST(LevelSceneView, SwitchesOneWayOfEditingAtATime) {
    auto view = LevelSceneView::Instance();
    string heard;
    auto note = [&heard](char letter) { return Action<>(nullptr, [&heard, letter] { heard += letter; }); };
    view->OnBuildingModeStateChanged += note('b');
    view->OnFoundationModeStateChanged += note('f');
    view->OnMultipleSelectModeStateChanged += note('s');
    view->OnMultipleEditModeStateChanged += note('e');
    view->OnQuickPlaceModeStateChanged += note('p');
    view->OnQuickRecycleModeStateChanged += note('r');
    string asked;
    view->OnJumpToBuildingUI += {nullptr, [&asked](string id) { asked = id; }};

    view->OpenBuildingModeAndJumpTo("2001");
    EXPECT_TRUE(view->IsBuildingMode());
    EXPECT_EQ(asked, "2001");
    view->SetFoundationMode();
    view->ExitBuildingMode();
    EXPECT_FALSE(view->IsBuildingMode() || view->IsFoundationMode());
    EXPECT_EQ(heard, "bfbf");

    heard.clear();
    view->ExitQuickRecycleMode();
    EXPECT_EQ(heard, "");
    view->CheckMultipleSelectMode();
    view->SetQuickPlaceMode();
    EXPECT_FALSE(view->IsMultipleSelectMode());
    view->OpenQuickRecycleMode();
    view->OpenQuickRecycleMode();
    EXPECT_FALSE(view->IsQuickPlaceMode());
    view->ExitQuickRecycleMode();
    view->CheckMultipleSelectMode();
    view->CheckMultipleSelectMode();
    EXPECT_EQ(heard.substr(0, 5), "sprrs");
    EXPECT_EQ(heard.back(), 's');
    EXPECT_LT(heard.find('e'), heard.rfind('s'));
}

TEST(LevelSceneView, Looks) {
    if (!getenv("LOOK")) GTEST_SKIP();
    Screen::SetSize(1920, 1080);
    Visitor::IsReady(true);
    Level::LoadNow("LevelScene_GridSystem");
    Frame::Run(1);
    for (int i = 0; i < 2000 && (GridSystem::Instance()->IsInitingCellObject() || ModuleControl::SceneBuildModule->IsLoadingMap()); ++i) Frame::Step();
    Visitor::View->ChangeView(LevelSceneView::Instance());
    auto save = [](const string& name) {
        Frame::Run(0.5f);
        Screen::NeedsPicture();
        Frame::Step();
        Screen::Capture().Save("/tmp/look/" + name + ".png", false);
    };
    auto& clock = ModuleControl::DayNightModule;
    auto camera = FindInScene<CameraMoveControl>();
    auto look = [&](const string& name, Vector3 place, float zoom) {
        camera->cameraDistanceLerp(zoom);
        camera->CheckDistance();
        camera->Focus(place, false, {}, false);
        save(name);
    };
    for (auto [name, hour] : {std::pair("town_day", 12.0f), {"town_evening", 18.5f}, {"town_night", 22.0f}}) {
        clock->SetDayTimeM(hour * 60);
        save(name);
    }
    clock->SetDayTimeM(600);
    look("town_far", {0, 0, 0}, 1);
    look("town_harbour", {30, 0, -60}, 0.7f);
    auto house = As<CellObject>(ModuleControl::SceneBuildModule->GetCellObjects().Find([](auto& object) { return object->WholeSize().x >= 3; }));
    house->SetActiveOutline(true);
    look("town_outline", house->entity->Position(), 0.3f);
    house->SetActiveOutline(false);
    LevelSceneView::Instance()->OpenBuildingMode();
    save("town_building");
    ModuleControl::InputControlModule->SetUseingGroundId("Ground_Sand");
    save("town_ground");
    ModuleControl::InputControlModule->CancelUseingGround();
    LevelSceneView::Instance()->ExitBuildingMode();
    clock->SetDay(true);
    for (const char* name : {"rest_1", "rest_2", "rest_3", "rest_4"}) save(name);
}
