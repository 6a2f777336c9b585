#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "progress/ObjectStateModule.h"
#include "scene/DayNightModule.h"
#include "tasks/TaskModule.h"
#include "ui/ComingWindows.h"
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
    TownScreen() : town(Instantiate(TemplateFromText("<ui><obj name=\"town\" fill=\"0\"><picture color=\"green\" fill=\"0\"/><town-info/><town-tasks/><town-currency/><town-menu/><town-pad/><town-guide/></obj></ui>"),
                                    Visitor::Window->GetContainer())) {
        Frame::Run(1);
    }
    bool Shows(const string& piece) const { return town->Find(piece)->Find("showActive")->IsActive(); }
    template <class T> Ref<T> Piece() const { return town->FindComponent<T>(true); }
    Ref<Entity> town;
};
}  // namespace

TEST_F(TownScreen, ThePadTakesTheWholeScreen) {
    Shots::KeepSizes("town");
    EXPECT_TRUE(Shows("townMenu") && Shows("townInfo") && Shows("townTasks") && Shows("townCurrency"));
    EXPECT_FALSE(Shows("townPad"));
    Piece<LevelSceneViewMenu>()->ClickPadMode();
    Frame::Run(0.5f);
    EXPECT_TRUE(Shows("townPad"));
    EXPECT_FALSE(Shows("townMenu") || Shows("townInfo") || Shows("townTasks") || Shows("townCurrency"));
    Shots::KeepSizes("pad");

    Piece<RightPadItemUI_Feedback>()->Click();                       // some leave it open
    EXPECT_TRUE(LevelSceneView::Instance()->IsOpenPadMode());
    Piece<RightPadItemUI_Activity>()->Click();
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    Frame::Run(0.5f);

    Piece<LevelSceneViewMenu>()->ClickPadMode();
    Frame::Run(0.5f);
    UIExtensionModule->UIEvent->PostEvent(UIEventName::OnCloseAllWindow);
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    Frame::Run(0.5f);
    EXPECT_TRUE(Shows("townMenu"));
}

TEST_F(TownScreen, SunAndMoonPassBy) {
    const auto height = [&](const char* name) { return town->Find(name)->Position().y - town->Find("dayNight")->Position().y; };
    for (auto& [hour, shown] : {std::pair(0.1f, "night"), {6.0f, ""}, {11.9f, "day"}, {12.1f, "day"}, {23.9f, "night"}}) {
        DayNightModule->SetDayNightTimeH(hour);
        DayNightModule->SetLightIntensity(1, true);
        Frame::Run(0.1f);
        for (auto* name : {"day", "night"}) EXPECT_EQ(std::abs(height(name)) < 10, string(shown) == name) << name << " at " << hour << ": " << height(name);
        Shots::Keep(Format("hour_{0:0}", hour));
    }
}

TEST_F(TownScreen, BuildingOpensWithItsTask) {
    auto button = town->Find("buildBtn")->GetComponent<Button>();
    button->Click();
    EXPECT_FALSE(LevelSceneView::Instance()->IsBuildingMode());
    ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);       // while the player looks at it
    button->Click();
    EXPECT_TRUE(LevelSceneView::Instance()->IsBuildingMode());
}

TEST_F(TownScreen, RewardsComeFirstAmongTheTasks) {
    auto list = Piece<TaskEventListUI>();
    const auto shown = [&] {
        Frame::Run(0.2f);
        return Join(list->taskEventTipsSelectUI->GetListAT().Select([](auto& item) { return item->template GetIData<TaskEventTipsSelectData>()->taskEventId; }), " ");
    };
    EXPECT_EQ(shown(), "SubmitOrder");                               // there is always something to do
    TaskEventCfg::Instance()->LoadCSV(*New<CSV>("T", "TaskEventId,Sketch,Description,EventCompletionType,EventCompletionParameter,HideTask,HideOtherTaskEvent,CompleteByAuto,RewardItemList\n"
        "later,种下小麦,松一松土，把两块田种上小麦。,Order,2,,,,5001#40\nhidden,,,Order,1,1,,,\nauto,收下小麦,,Order,5,,,1,\nsoon,第一炉面包,用两份小麦，烤一个贝壳面包。,Order,1,,,,5003#6;5001#40\nonly,,,Trade,1,,1,,\n"));
    for (auto* id : {"later", "hidden", "auto", "soon"}) TaskModule->StartTaskEvent(id, false, false);
    TaskModule->TriggerTaskEvent(TaskEventType::Order, {});
    EXPECT_EQ(shown(), "soon auto later");

    // One is looked at; its reward closes it
    auto first = list->taskEventTipsSelectUI->GetListAT()[0];
    EXPECT_TRUE(first->completeTip->IsActive());
    list->taskEventTipsSelectUI->LoopIndex(0);                       // the pointer is there
    first->OnClick();
    Frame::Run(0.3f);
    auto info = list->taskEventInfoUI;
    EXPECT_TRUE(info->IsOpen() && info->completeButton->IsActive());
    EXPECT_FALSE(info->jumpButton->IsActive());
    EXPECT_EQ(info->taskEventValueLabel->CurrentText(), "1/1");
    Shots::KeepSizes("task");
    info->OnClickComplete();
    EXPECT_FALSE(info->IsOpen());
    EXPECT_EQ(shown(), "auto later");

    TaskModule->StartTaskEvent("only", false, false);
    EXPECT_EQ(shown(), "only");
}

TEST_F(TownScreen, AHandShowsTheWayOnce) {
    auto guide = Piece<TaskGuideUI>();
    auto hand = guide->iconParent->entity;
    EXPECT_FALSE(hand->IsActive());
    EXPECT_EQ(Vector2(guide->startPos), Vector2(town->Position()));  // the middle, where the chosen building stands
    guide->FirstSelectSpecifyBuilding("2001");                       // nothing to show, but it ends with the next way
    guide->ShowTaskGuide({200, 100, 0}, guide->startPos);
    EXPECT_EQ(Vector2(hand->Position()), Vector2(200, 100));
    Frame::Run(1);
    EXPECT_TRUE(hand->IsActive());
    EXPECT_GT(hand->Position().x, 210);
    Shots::Keep("guide");
    Frame::Run(1.5f);
    EXPECT_FALSE(hand->IsActive());
}
