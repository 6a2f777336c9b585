/*
 * Checks the order in which the town view tells of its editing modes, and how the menu and the
 * town place their parts when the screen has a notch. The first test gives each event a letter and
 * compares the string that grows from them. The second sets a safe area, steps one frame and
 * compares left edges.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "ui/RectTransform.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

TEST(LevelSceneView, SwitchesOneWayOfEditingAtATime) {
    const HeardLog log{"GroundObjectMap.Instance==null", "未登录，不能上传玩家存档数据"};
    auto view = LevelSceneView::Instance();
    string heard;
    // Makes a listener that adds its letter, so heard shows both the order and the number of
    // events.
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
    // Opening gives b, the plan gives f, and the exit gives b and then f. Quick placing was off
    // and adds nothing.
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
    // One s for the selection, p for quick placing, a single r for the two openings, r for the
    // exit, and s for the selection again.
    EXPECT_EQ(heard.substr(0, 5), "sprrs");
    EXPECT_EQ(heard.back(), 's');
    // If no e was heard, find gives npos, the largest value, and the test fails as well.
    EXPECT_LT(heard.find('e'), heard.rfind('s'));
}

TEST(Views, KeepClearOfNotches) {
    const HeardLog log{"MainCamera is null"};
    Screen::SetSize(1920, 1080);
    Screen::SafeArea(Rect{100, 0, 1820, 1080});    // a camera hole at the left
    auto layer = Visitor::Window->GetContainer()->Parent()->Child("viewLayer");
    const auto left = [](const Ref<Entity>& object) { return RectTransform::Of(object)->WorldRect().x; };
    auto menu = Instantiate(LoadTemplate("UI/View/MainMenuView"), layer);
    auto town = Instantiate(LoadTemplate("UI/View/LevelSceneView"), layer);
    // Wakes the button and each parent below the town, so that the whole chain is active when the
    // frame is laid out.
    for (auto veil = town->Find("closePadModeBtn"); veil != town; veil = veil->Parent()) veil->SetActive(true);
    Frame::Step();
    EXPECT_EQ(left(menu->Find("version")), 32 + 50);    // half of it is enough beside round corners
    EXPECT_LT(left(menu->Find("harbour")), 0);
    EXPECT_EQ(left(town->Find("townInfo")), 32 + 50);
    EXPECT_EQ(left(town->Find("closePadModeBtn")), 0);    // a veil goes to the edge
    // The screen is shared, so the notch would otherwise stay for the tests that follow.
    Screen::SafeArea(std::nullopt);
}
