#include <gtest/gtest.h>
#include "graphics/Screen.h"
#include "resources/Template.h"
#include "scene/TumbroSceneInput.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "units/PlayModule.h"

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
