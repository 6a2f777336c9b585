/*
 * Checks how a BaseCompleteTipUI places its bubble on the canvas for an object in the world. The
 * test builds a canvas, a camera, a bubble and a board, moves the board and calls UpdateIsFollow
 * by hand after each move.
 */
#include "views/hud/CompleteTips.h"
#include <gtest/gtest.h>
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "town/grid/CellObject.h"
#include "ui/Canvas.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"

/// It stands over the board wherever the camera looks, and is not seen while the board is off the screen.
TEST(CompleteTips, TheBubbleFollowsTheBoard) {
    using Modules = ModuleControl;
    auto canvas = New<Entity>("Canvas")->AddComponent<Canvas>();
    Modules::UIExtensionModule->SetRootCanvas(canvas);
    auto eye = New<Entity>("Main");
    eye->tag = "MainCamera";
    eye->AddComponent<Camera>();
    // With the camera 50 back on z and the board at the origin, the bubble belongs at half the
    // screen width.
    eye->localPosition = {0, 0, -50};
    auto tip = New<Entity>("tip", canvas->entity)->AddComponent<BaseCompleteTipUI>();
    tip->bubble = New<Entity>("bubble", tip->entity);
    RectTransform::Of(tip->bubble)->Size({100, 100});
    tip->orderBuilding = New<Entity>("board")->AddComponent<CellObject>();
    tip->UpdateIsFollow();
    const Vector3 middle = tip->bubble->Position();
    EXPECT_NEAR(middle.x, float(Screen::Width()) / 2, 2);
    tip->orderBuilding->entity->localPosition = {5, 0, 0};
    tip->UpdateIsFollow();
    EXPECT_GT(tip->bubble->Position().x, middle.x + 10);
    // 500 sideways at a distance of 50 is about 84 degrees off the axis, far outside the picture.
    tip->orderBuilding->entity->localPosition = {500, 0, 0};
    tip->UpdateIsFollow();
    EXPECT_EQ(tip->bubble->GetComponent<Group>()->alpha, 0);
    // Coming back must undo the hiding, not just move the bubble.
    tip->orderBuilding->entity->localPosition = {0, 0, 0};
    tip->UpdateIsFollow();
    EXPECT_EQ(tip->bubble->GetComponent<Group>()->alpha, 1);
}
