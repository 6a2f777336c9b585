/*
 * Tries the tilt slider first in the settings window at the menu, where there is no camera, and
 * then on a pane built by hand in the town. There the tilt goes from slider to camera, from camera
 * to slider, and back to its first value by the button.
 */
#include "settings/CameraRotateSlider.h"
#include <gtest/gtest.h>
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "settings/GameSettingControl.h"
#include "settings/GameSettingWindow.h"
#include "town/grid/GridSystem.h"
#include "ui/Controls.h"

TEST(CameraRotateSlider, KeepsStepWithFingersAndPutsTheCameraBack) {
    GameSettingWindow::Instance()->Show();
    Frame::Run(0.5f);
    GameSettingWindow::Instance()->Asset()->FindComponent<GameSettingControl>()->tagSelect->LoopIndex(2);
    auto tilt = GameSettingWindow::Instance()->Asset()->FindComponent<CameraRotateSlider>();
    ASSERT_TRUE(tilt);
    tilt->SetValue(1);    // at the menu there is nothing to tilt
    tilt->OnResetButtonClicked();
    GameSettingWindow::Instance()->Close();

    Visitor::Level()->LoadScene(TumbroLevelManager::Town);
    // Loading takes many frames; waits up to 4000 for the town's camera control.
    for (int i = 0; i < 4000 && !ModuleControl::CameraModule->MoveControl(); ++i) Frame::Step();
    Frame::Run(1);
    auto town = ModuleControl::CameraModule->MoveControl();
    auto pane = New<Entity>("pane");
    // Off while it is put together, so that the component wakes with its slider and button already
    // given.
    pane->SetActive(false);
    auto slider = pane->AddComponent<CameraRotateSlider>();
    slider->rotateSlider = New<Entity>("slider", pane)->AddComponent<Slider>();
    slider->resetButton = New<Entity>("reset", pane)->AddComponent<Button>();
    pane->SetActive(true);
    const float first = town->CameraRotateLerp();
    EXPECT_NEAR(slider->GetValue(), first, 0.01f);
    slider->SetValue(2);
    EXPECT_NEAR(town->CameraRotateLerp(), 1, 0.01f);
    town->CameraRotateLerp(0.2f);
    // One frame lets Update carry the camera's tilt to the slider.
    Frame::Step();
    EXPECT_NEAR(slider->GetValue(), 0.2f, 0.01f);
    slider->resetButton->Click();
    // No frame is needed here, as the button's handler syncs the slider itself.
    EXPECT_NEAR(slider->GetValue(), first, 0.01f);
}
