#include "frame/PlayerLeft.h"
#include <gtest/gtest.h>
#include "Tests/Town.h"
#include "frame/LevelManager.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "player/PlayerModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/ViewManager.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"
#include "views/LevelSceneView.h"
#include "views/MainMenuView.h"

namespace {
struct Leaving : testing::Test, ModuleControl {};
}  // namespace

TEST_F(Leaving, EndsATownThatIsStillOnItsWay) {
    Visitor::Window.Get();
    Frame::Run(1);                                       // the game has started
    for (int frames : {0, 1, 2, 5, 12, 30}) {
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        for (int i = 0; i < frames; ++i) Frame::Step();
        Visitor::Level()->BackToMenu();
        Frame::Run(5);
        EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>()) << frames;
        EXPECT_FALSE(Visitor::Window->HasShowWindow()) << frames << " " << Visitor::Window->TopWindowName();
        EXPECT_FALSE(GridSystem::Instance()) << frames;
    }
    Town::Enter();                                       // and the next one comes
    EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
}

TEST_F(Leaving, PutsBackWhatIsInTheHandAndForgets) {
    Town::Enter();
    const auto house = SceneBuildModule->GetCellObjectByUId("1");
    const Point2D place = house->Point();
    LevelSceneView::Instance()->OpenBuildingMode();
    TumbroSceneInput::Instance()->ChangePick(house);
    house->Point(place + Point2D{1, 0});
    InputControlModule->SetCreateMode(false);
    LevelSceneView::Instance()->OpenPadMode();
    string said;
    CheckActionList::AddAction("tips", {nullptr, [&](CheckActionEnd end) { AlertWindow::Show({.content = "1", .closeAction = {nullptr, [&said, end] { said += "1"; end(); }}}); }});
    CheckActionList::AddAction("tips", {nullptr, [&](CheckActionEnd) { said += "never"; }});
    AlertWindow::Show({.content = "2", .closeAction = {nullptr, [&said] { said += "2"; }}});          // waits its turn
    Frame::Run(1);

    Visitor::Level()->BackToMenu();
    Frame::Run(1);
    EXPECT_EQ(said, "21");
    EXPECT_FALSE(Visitor::Window->HasShowWindow());
    EXPECT_FALSE(InputControlModule->IsBuildingMode() || InputControlModule->HasPickUpCellObject());
    EXPECT_TRUE(PlayerModule->buildingPlaceDatas.IsEmpty());
    EXPECT_EQ(SceneBuildModule->GetBuildingSaveData()->GetDynamicCellObjectSaveData("1")->point, place);

    Town::Enter();
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    EXPECT_TRUE(PlayerModule->IsPlaceBuilding("1"));
    EXPECT_EQ(SceneBuildModule->GetCellObjectByUId("1")->Point(), place);
}
