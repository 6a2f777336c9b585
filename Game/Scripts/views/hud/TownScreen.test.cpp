/*
 * Tests the pieces of the town's screen together, built from a template without a town behind
 * them. The tests drive the real modules and press the real buttons, let frames run so that tweens
 * and routines get their time, and then read what the pieces show. They cover the pad mode, the
 * sun and moon, the introduction of new features, the task list with its card, and the guiding
 * finger. Many checks depend on how much time has passed, so the lengths of the runs matter.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Shots.h"
#include "frame/Visitor.h"
#include "items/StoreWindow.h"
#include "resources/Template.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/UnlockFunctionTipWindow.h"
#include "scene/DayNightModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"
#include "views/hud/LevelSceneViewMenu.h"
#include "views/hud/RightPadItemUI.h"
#include "views/hud/TaskEventListUI.h"
#include "views/hud/TaskGuideUI.h"

namespace {
/// The pieces of the town's screen, without the town.
struct TownScreen : testing::Test, ModuleControl {
    // The pieces are put into the window container and get one second to settle before a test
    // begins.
    TownScreen()
        : town(Instantiate(
              TemplateFromText(
                  "<ui><obj name=\"town\" fill=\"0\"><picture color=\"green\" "
                  "fill=\"0\"/><town-info/><town-tasks/><town-currency/><town-menu/><town-pad/><town-guide/></obj></ui>"),
              Visitor::Window->GetContainer())) {
        Frame::Run(1);
    }
    // Asks the child "showActive", not the piece itself, whether it is active.
    bool Shows(const string& piece) const { return town->Find(piece)->Find("showActive")->IsActive(); }
    template <class T> Ref<T> Piece() const { return town->FindComponent<T>(true); }
    Ref<Entity> town;
};
}    // namespace

TEST_F(TownScreen, ThePadTakesTheWholeScreen) {
    Shots::KeepSizes("town");
    EXPECT_TRUE(Shows("townMenu") && Shows("townInfo") && Shows("townTasks") && Shows("townCurrency"));
    EXPECT_FALSE(Shows("townPad"));
    Piece<LevelSceneViewMenu>()->ClickPadMode();
    // Half a second is enough for the pieces to change places; the checks below read the result.
    Frame::Run(0.5f);
    EXPECT_TRUE(Shows("townPad"));
    EXPECT_FALSE(Shows("townMenu") || Shows("townInfo") || Shows("townTasks") || Shows("townCurrency"));
    Shots::KeepSizes("pad");

    auto other = New<Entity>("other", town);    // some leave it open
    other->AddComponent<RightPadItemUI_Feedback>()->Click();
    EXPECT_TRUE(LevelSceneView::Instance()->IsOpenPadMode());
    other->AddComponent<RightPadItemUI_Activity>()->Click();
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    Frame::Run(0.5f);
    // Closes what the two items may have opened, so that the next part starts from the plain town
    // screen.
    Visitor::Window->CloseAll(false);
    Frame::Run(0.5f);

    Piece<LevelSceneViewMenu>()->ClickPadMode();
    // Only 0.2 seconds after the opening, ClosePadMode is expected to do nothing, so the second
    // press of a double click can't close the pad. OnBack, called at the same moment, does close
    // it.
    Frame::Run(0.2f);
    Piece<PadViewMenu>()->ClosePadMode();
    EXPECT_TRUE(LevelSceneView::Instance()->IsOpenPadMode()) << "a double click opens it";
    LevelSceneView::Instance()->OnBack();
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());

    Piece<LevelSceneViewMenu>()->ClickPadMode();
    Frame::Run(0.5f);
    // Closing all windows has to take the pad along, though nobody pressed its own button.
    UIExtensionModule->UIEvent->PostEvent(UIEventName::OnCloseAllWindow);
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    Frame::Run(0.5f);
    EXPECT_TRUE(Shows("townMenu"));
}

TEST_F(TownScreen, SunAndMoonPassBy) {
    // Measured from the middle of the dial, so it doesn't matter where on the screen the dial
    // stands. Less than 10 counts as in sight.
    const auto height = [&](const char* name) { return town->Find(name)->Position().y - town->Find("dayNight")->Position().y; };
    // An empty name means that neither is in sight, as at 6:00. The hours 11.9 and 12.1 lie on
    // both sides of the jump at noon: with a maxOffsetY of 32.5 the strip goes from about +32 to
    // -32, and the sun must be in sight at both.
    for (auto& [hour, shown] : {std::pair(0.1f, "night"), {6.0f, ""}, {11.9f, "day"}, {12.1f, "day"}, {23.9f, "night"}}) {
        DayNightModule->SetDayNightTimeH(hour);
        // The effects listen to the light and not to the hour, so the light is set after the hour.
        DayNightModule->SetLightIntensity(1, true);
        Frame::Run(0.1f);
        for (auto* name : {"day", "night"})
            EXPECT_EQ(std::abs(height(name)) < 10, string(shown) == name) << name << " at " << hour << ": " << height(name);
        Shots::Keep(Format("hour_{0:0}", hour));
    }
}

TEST_F(TownScreen, ANewFeatureIntroducesItselfOnce) {
    auto button = town->Find("buildBtn");
    const auto isSeen = [&] { return button->Find("shown")->IsActive(); };
    // Each call lets half a second pass before it looks, so the calls also move the test's clock
    // on.
    const auto introduces = [] {
        Frame::Run(0.5f);
        return UnlockFunctionTipWindow::Instance()->IsOpen();
    };
    EXPECT_FALSE(isSeen() || introduces());
    ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    // The button is checked first, before another frame has run: it must appear at once, while the
    // window may take its half second.
    EXPECT_TRUE(isSeen() && introduces());
    EXPECT_NE(
        UnlockFunctionTipWindow::Instance()->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText(), "");
    Shots::Keep("unlocked");
    Frame::Run(4);
    Shots::Keep("halo");
    // The window has closed by itself by now; nobody pressed anything.
    EXPECT_FALSE(introduces());
    Frame::Run(2);
    const auto menu = town->Find("townMenu")->Find("showActive");
    // Switching the menu off and on enables its buttons anew, which must not start the halo again.
    menu->SetActive(false);
    menu->SetActive(true);
    EXPECT_EQ(button->Find("halo")->GetComponent<Group>()->alpha, 0) << "it is over, also when the buttons come back";
    ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);    // as at each start
    EXPECT_FALSE(introduces());
    // The unlocked button also has to work, not just be seen.
    button->FindComponent<Button>()->Click();
    EXPECT_TRUE(LevelSceneView::Instance()->IsBuildingMode());
}

TEST_F(TownScreen, ANewFeatureLeavesWhoBuildsInPeace) {
    const HeardLog log{"GroundObjectMap.Instance==null", "未登录，不能上传玩家存档数据"};    // there is no island to save
    ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    // Lets the introduction of the build button come and go, so that a window seen later can only
    // belong to the second feature.
    Frame::Run(5);
    const auto isTold = [] { return UnlockFunctionTipWindow::Instance()->IsOpen(); };
    // Asserted, since the rest would prove nothing with the first window still open.
    ASSERT_FALSE(isTold());
    town->Find("buildBtn")->FindComponent<Button>()->Click();
    // One short step, so that the next unlock falls into the first moments of the building mode.
    Frame::Step(0.04f);
    ObjectStateModule->SetUnlock(UnlockId::ShopingButton, true);    // while its button still fades
    Frame::Run(1);
    EXPECT_FALSE(isTold());
    LevelSceneView::Instance()->ExitBuildingMode();
    // The introduction was put off and not dropped: it comes within a second of leaving the
    // building mode.
    Frame::Run(1);
    EXPECT_TRUE(isTold());
}

/// A talk or a window has just taken its place.
TEST_F(TownScreen, AFeatureUnlockedOutOfSightIntroducesItselfLater) {
    const auto isTold = [] {
        Frame::Run(1);
        return UnlockFunctionTipWindow::Instance()->IsOpen();
    };
    StoreWindow::Instance()->Show();
    // Checked before the unlock as well, to be sure that opening the store alone brings no
    // introduction.
    EXPECT_FALSE(isTold());
    ObjectStateModule->SetUnlock(UnlockId::ShopingButton, true);
    EXPECT_FALSE(isTold());
    StoreWindow::Instance()->Close();
    EXPECT_TRUE(isTold());
    Frame::Run(4);
    // It has gone by itself and doesn't come a second time.
    EXPECT_FALSE(isTold());
}

TEST_F(TownScreen, TheTasksMakeRoom) {
    auto list = Piece<TaskEventListUI>();
    // The left edge tells whether the list has come back to its old place, not just that it is
    // active again.
    const auto left = [&] { return list->hideContent->rect->WorldRect().Min().x; };
    const float place = left();
    // The same button hides, shows and hides again. The place is compared only while the list is
    // shown, and the last round leaves it hidden for the picture.
    for (bool isHidden : {true, false, true}) {
        list->arrow->GetComponent<Button>()->Click();
        Frame::Run(0.5f);
        EXPECT_EQ(list->hideContent->IsActive(), !isHidden);
        if (!isHidden) EXPECT_NEAR(left(), place, 1);
    }
    Shots::Keep("tasks_hidden");
}

TEST_F(TownScreen, TheTaskThatHePointsAtIsInSightOnceTheyAreBack) {
    auto list = Piece<TaskEventListUI>();
    string rows = "TaskEventId,Sketch,Description,EventCompletionType,EventCompletionParameter\n";
    // Seven tasks are more than the list can show at once, so reaching t6 takes scrolling.
    for (int i = 0; i < 7; ++i) rows += Format("t{0},种下小麦,,Order,2\n", i);
    TaskEventCfg::Instance()->LoadCSV(*New<CSV>("T", rows));
    for (int i = 0; i < 7; ++i) TaskModule->StartTaskEvent(Format("t{0}", i), false, false);
    Frame::Run(0.5f);
    const auto scroll = list->taskEventTipsSelectUI->entity->FindComponentAbove<ScrollView>();
    // 1 is the top of the list and 0 its bottom.
    EXPECT_NEAR(scroll->NormalizedPosition().y, 1, 0.01f);
    scroll->entity->SetActive(false);
    // The first call comes while the list is out of sight. The second names the same task again
    // and must still scroll to it, so an unchanged task is no reason to do nothing.
    list->PointAt("t6");
    scroll->entity->SetActive(true);
    list->PointAt("t6");
    EXPECT_NEAR(scroll->NormalizedPosition().y, 0, 0.01f);
}

TEST_F(TownScreen, RewardsComeFirstAmongTheTasks) {
    auto list = Piece<TaskEventListUI>();
    const auto shown = [&] {
        // The list gets a moment to rebuild before its ids are read, in the order in which they
        // stand.
        Frame::Run(0.2f);
        return Join(list->taskEventTipsSelectUI->GetListAT().Select(
                        [](auto& item) { return item->template GetIData<TaskEventTipsSelectData>()->taskEventId; }),
            " ");
    };
    EXPECT_EQ(shown(), "SubmitOrder");    // there is always something to do
    TaskEventCfg::Instance()->LoadCSV(*New<CSV>("T",
        "TaskEventId,Sketch,Description,EventCompletionType,EventCompletionParameter,HideTask,HideOtherTaskEvent,CompleteByAuto,"
        "RewardItemList\n"
        "later,种下小麦,松一松土，把两块田种上小麦。,Order,2,,,,5001#40\nhidden,,,Order,1,1,,,\nauto,收下小麦,,Order,5,,,1,"
        "\nsoon,第一炉面包,用两份小麦，烤一个贝壳面包。,Order,1,,,,5003#6;5001#40\nonly,,,Trade,1,,1,,\n"));
    // The tasks are started in another order than the one expected below, so the list has to sort
    // them itself.
    for (auto* id : {"later", "hidden", "auto", "soon"}) TaskModule->StartTaskEvent(id, false, false);
    // One order completes "soon" at 1/1 and "hidden" too, which stays out of the list because of
    // its HideTask. "later" stands at 1/2 and "auto" at 1/5, so only "soon" leads with a reward.
    TaskModule->TriggerTaskEvent(TaskEventType::Order, {});
    EXPECT_EQ(shown(), "soon auto later");

    // One is looked at; its reward closes it
    auto first = list->taskEventTipsSelectUI->GetListAT()[0];
    EXPECT_TRUE(first->completeTip->IsActive());
    list->taskEventTipsSelectUI->LoopIndex(0);    // the pointer is there
    first->OnClick();
    Frame::Run(0.3f);
    auto info = list->taskEventInfoUI;
    // With the reward waiting, the card offers to take it and no longer offers the way to the
    // task.
    EXPECT_TRUE(info->IsOpen() && info->completeButton->IsActive());
    EXPECT_FALSE(info->jumpButton->IsActive());
    EXPECT_EQ(info->taskEventValueLabel->CurrentText(), "1/1");
    Shots::KeepSizes("task");
    info->CloseInfo();

    // The card follows the task, and tells how far it is while it goes on
    Frame::Run(0.3f);
    auto second = list->taskEventTipsSelectUI->GetListAT()[1];
    info->ShowData("auto", second->entity->Position());
    Frame::Run(0.3f);
    // The arrow has to stand level with the row whose position was handed over, here the second
    // one.
    EXPECT_NEAR(info->arrow->Position().y, second->entity->Position().y, 1);
    EXPECT_EQ(info->taskEventValueLabel->CurrentText(), "1/5");
    TaskModule->TriggerTaskEvent(TaskEventType::Order, {});
    // The open card isn't told to refresh; it gets a little over a second to catch up by itself.
    Frame::Run(1.1f);
    EXPECT_EQ(info->taskEventValueLabel->CurrentText(), "2/5");
    info->CloseInfo();
    Frame::Run(0.3f);
    info->ShowData("soon", first->entity->Position());
    info->OnClickComplete();
    // No frame runs in between, so taking the reward must close the card at once.
    EXPECT_FALSE(info->IsOpen());
    // The second order brought "later" to 2/2, so it now leads with its reward, before "auto" at
    // 2/5. "soon" left when its reward was taken.
    EXPECT_EQ(shown(), "later auto");    // both orders have come

    TaskModule->StartTaskEvent("only", false, false);
    // Its HideOtherTaskEvent hides the rest, even "later" with its reward still waiting.
    EXPECT_EQ(shown(), "only");
}

TEST_F(TownScreen, TheLastCardGoesWithTheLevel) {
    auto list = Piece<TaskEventListUI>();
    Frame::Run(0.5f);
    // Reads the first row anew each time, so a row that was replaced in the meantime does no harm.
    const auto title = [&] { return list->taskEventTipsSelectUI->GetListAT()[0]->titleLabel->CurrentText(); };
    EXPECT_EQ(title(), "让小岛长大");
    PlayerModule->SetLevel(10);
    // No frame runs after the level is set, so the title has to change with the event itself.
    EXPECT_EQ(title(), "新的愿望");
}

TEST_F(TownScreen, AHandShowsTheWayUntilThePlayerDoesIt) {
    auto guide = Piece<TaskGuideUI>();
    auto hand = guide->iconParent->entity;
    EXPECT_FALSE(hand->IsActive());
    // Compared without depth, since only the place on the screen counts.
    EXPECT_EQ(Vector2(guide->startPos), Vector2(town->Position()));    // the middle, where the chosen building stands
    guide->FirstSelectSpecifyBuilding("2001");                         // nothing to show, but it ends with the next way
    guide->ShowTaskGuide({200, 100, 0}, guide->startPos);
    // The hand stands at the start before any frame has run, thus before the tween has moved it.
    EXPECT_EQ(Vector2(hand->Position()), Vector2(200, 100));
    Frame::Run(1);
    EXPECT_TRUE(hand->IsActive());
    // After a second the delay of 0.25 set by FirstSelectSpecifyBuilding is over, and the hand has
    // left x = 200 for the middle.
    EXPECT_GT(hand->Position().x, 210);
    Shots::Keep("guide");
    Frame::Run(5);
    EXPECT_TRUE(hand->IsActive());
    // The event reaches OnDraw. No building is chosen here, so an empty id is passed on, which
    // hides the hand at once and starts no new wait.
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::ChangedUseingFarmItemId);
    EXPECT_FALSE(hand->IsActive());
}
