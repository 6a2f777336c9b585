#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "resources/Level.h"
#include "resources/Template.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

TEST(TumbroSceneInput, ForgetsAPressThatEndedBehindAStory) {
    Screen::SetSize(1920, 1080);
    auto button = New<Entity>("button", New<Entity>("Canvas")->AddComponent<Canvas>()->entity);
    button->AddComponent<Image>();
    auto town = Instantiate(TemplateFromText(R"(<scene><obj name="Town"><obj name="Main" tag="MainCamera"><Camera/></obj><obj name="CameraRig"><CameraMoveControl/><obj name="virtualCamera"><VirtualCamera/></obj></obj><TumbroSceneInput/></obj></scene>)"));
    auto input = town->FindComponent<TumbroSceneInput>();
    Frame::Step();
    const auto point = [](InputKind kind) {
        Input::Feed({.kind = kind, .pointer = -1, .position = {960, 540}});
        Frame::Step();
    };
    point(InputKind::PointerDown);
    EXPECT_TRUE(input->IsOnUI());
    ModuleControl::PlayModule->SetIsClipBuilding(true);
    point(InputKind::PointerUp);
    ModuleControl::PlayModule->SetIsClipBuilding(false);
    Frame::Step();
    EXPECT_FALSE(input->IsOnUI());                   // else the next tap on the town would be lost
}

TEST(TumbroSceneInput, AFriendBeforeAFenceAnswersFirst) {
    using Modules = ModuleControl;
    Visitor::IsReady(true);
    Screen::SetSize(1920, 1080);
    Level::LoadNow("LevelScene_GridSystem");
    const auto fences = [] { return Modules::SceneBuildModule->GetCellObjects("4401"); };
    for (int i = 0; i < 2000 && (fences().IsEmpty() || GridSystem::Instance()->IsInitingCellObject()); ++i) Frame::Step();
    const auto fence = fences()[0];
    const Vector3 place = fence->entity->Position() + Vector3(0, 0, -0.7f);
    auto fox = Modules::UnitModule->CreateSceneUnit("XiaoHu", GridSystem::Instance()->dynamicObjectParent, place, false);
    Frame::Step();
    const Vector2 finger(Modules::CameraModule->WorldToScreenPoint(fox->Position() + Vector3(0, 0.7f, 0)));
    const auto tap = [&] { return TumbroSceneInput::Instance()->CheckCellObject(finger); };
    const auto first = tap(), second = tap();
    EXPECT_EQ(first->Transform(), fox->entity);
    EXPECT_EQ(second->CellObjectSelf(), fence);              // what lies behind him comes with the next tap
    fox->entity->Destroy();
    Frame::Step();
    EXPECT_EQ(tap()->CellObjectSelf(), fence);
}
