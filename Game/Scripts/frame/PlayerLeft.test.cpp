/*
 * Checks that whoever leaves the town leaves nothing behind, neither for the next player nor for
 * his own next visit. One fixture signs players up and compares the first morning of a fresh one
 * before and after somebody else has played for long. The other goes to the menu, by BackToMenu or
 * straight through PlayerLeft::Leave, and then looks at windows, views, the hand, the queues and
 * the save. Entering the town once more is part of these tests, since leftovers often show only
 * there.
 */
#include "frame/PlayerLeft.h"
#include <regex>
#include "Tests/OnlineGame.h"
#include "Tests/Town.h"
#include "animals/AnimalModule.h"
#include "flow/BehaviorActionModule.h"
#include "frame/LevelManager.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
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

struct FirstMorning : Online {
    void Begin(const string& player) {
        SignUp(player);
        Change(player);
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        // A failed assertion here ends Begin, not the test that called it. The wait covers both
        // the view and the town, as either may come later.
        ASSERT_TRUE(Wait([] { return Visitor::View->IsCurrentView<LevelSceneView>() && Town::IsBuilt(); }));
        // The same span for every player, so that their mornings are compared at the same point.
        Play(20);
    }
    /// All that is saved and that the town's buttons show; without ids, times and dice.
    static List<string> Look() {
        List<string> seen;
        // The record is looked up by the key without its first twelve characters. Whatever differs
        // between two equal games becomes #: ids, decimals, numbers of nine digits or more, clock
        // times and dates. Shorter whole numbers stay, so 100000 coins left by another player
        // would show, while 0.35 would not.
        for (auto& key : DataFactory::GetSaveDataKey())
            seen.Add(
                key + std::regex_replace(ToJson(DataFactory::FindRecord(key.substr(12))),
                          std::regex("01[0-9a-f]{10}|-?[0-9]+\\.[0-9]+|-?[0-9]{9,}|[0-9/]+ [0-9]+:[0-9:]+|[0-9-]+T[0-9:.+Z]+"),
                          "#"));
        // The path goes along with the text, so that a difference tells which label it is in.
        for (auto& text : LevelSceneView::Instance()->Asset()->FindComponents<SdfText>())
            seen.Add(text->entity->Path() + " " + text->text);
        return seen;
    }
};
}    // namespace

TEST_F(FirstMorning, IsTheSameWhoeverHasPlayedBefore) {
    const HeardLog log;
    Begin(Slate);
    // Taken from the first player, before anybody else has left traces; this is the measure for
    // the third.
    const auto usual = Look();
    Begin(Russet);
    // From here the second player changes as much as he can, in the save and on the screen: level,
    // coins, animals, building mode and a house in the hand. He is then signed out in the middle
    // of it.
    SetLevel(20);
    ItemModule->AddItem(ItemId::Coin, 100000);
    for (auto* id : {"XiaoHu", "TanTan", "MuXu"}) AnimalModule->UnlockAnimal(id);
    PlayerModule->AddExp(5000, false);
    LevelSceneView::Instance()->OpenBuildingMode();
    Play(5);
    TumbroSceneInput::Instance()->ChangePick(SceneBuildModule->GetCellObjectByUId("1"));
    Visitor::user->Logout();    // another device
    Begin("amber03");
    const auto now = Look();
    // Has to hold before the loop, which uses one index for both lists.
    ASSERT_EQ(now.Count(), usual.Count());
    for (int i = 0; i < now.Count(); ++i) EXPECT_EQ(now[i], usual[i]);
    log.Count("未登录，不能上传玩家存档数据");    // a save may be due while nobody is signed in
}

TEST_F(Leaving, EndsATownThatIsStillOnItsWay) {
    Visitor::Window.Get();
    Frame::Run(1);    // the game has started
    // The way to the menu cuts the loading off at different stages: with 0 not one frame has run
    // since LoadScene, with 30 it is well under way.
    for (int frames : {0, 1, 2, 5, 12, 30}) {
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        for (int i = 0; i < frames; ++i) Frame::Step();
        Visitor::Level()->BackToMenu();
        Frame::Run(5);
        EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>()) << frames;
        EXPECT_FALSE(Visitor::Window->HasShowWindow()) << frames << " " << Visitor::Window->TopWindowName();
        EXPECT_FALSE(GridSystem::Instance()) << frames;
    }
    Town::Enter();    // and the next one comes
    EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
}

TEST_F(Leaving, TheNextPlayerGetsATownsViewOfHisOwn) {
    Town::Enter();
    // Weak, so that the test does not keep the old view alive itself. Once Lock gives nothing, the
    // view is really gone and not just hidden.
    const Weak<Entity> first = LevelSceneView::Instance()->Asset();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    // Leave forgets closed views only while NetModule is not inited, and this test counts on that
    // branch.
    PlayerLeft::Leave();    // signed out
    Frame::Run(1);
    EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
    EXPECT_FALSE(first.Lock());
    Town::Enter();
    EXPECT_TRUE(LevelSceneView::Instance()->Asset()->IsActiveInScene());
}

TEST_F(Leaving, PutsBackWhatIsInTheHandAndForgets) {
    Town::Enter();
    const auto house = SceneBuildModule->GetCellObjectByUId("1");
    // The place before the move, kept for the comparisons after leaving. The house is then shifted
    // by one cell while still in the hand, and that shift must not reach the save.
    const Point2D place = house->Point();
    LevelSceneView::Instance()->OpenBuildingMode();
    TumbroSceneInput::Instance()->ChangePick(house);
    house->Point(place + Point2D{1, 0});
    InputControlModule->SetCreateMode(false);
    LevelSceneView::Instance()->OpenPadMode();
    string said;
    CheckActionList::AddAction("tips", {nullptr, [&](CheckActionEnd end) {
        AlertWindow::Show({.content = "1", .closeAction = {nullptr, [&said, end] {
            said += "1";
            end();
        }}});
    }});
    // Would run once the first action calls its end. Closing alert 1 does call it, but by then
    // Leave has cleared the list.
    CheckActionList::AddAction("tips", {nullptr, [&](CheckActionEnd) { said += "never"; }});
    AlertWindow::Show({.content = "2", .closeAction = {nullptr, [&said] { said += "2"; }}});    // waits its turn
    Frame::Run(1);
    // Due after half a second, while a whole second passes after leaving, so a missing "late"
    // means that it was stopped and not merely early.
    BehaviorActionModule::Instance()->WaitDelay(0.5f, {nullptr, [&said] { said += "late"; }});

    Visitor::Level()->BackToMenu();
    Frame::Run(1);
    // Leave drops the waiting windows before it closes the open ones, so alert 2 reports first
    // although it never had its turn, and alert 1 follows.
    EXPECT_EQ(said, "21");
    EXPECT_FALSE(Visitor::Window->HasShowWindow());
    EXPECT_FALSE(InputControlModule->IsBuildingMode() || InputControlModule->HasPickUpCellObject());
    EXPECT_TRUE(PlayerModule->buildingPlaceDatas.IsEmpty());
    EXPECT_EQ(SceneBuildModule->GetBuildingSaveData()->GetDynamicCellObjectSaveData("1")->point, place);

    Town::Enter();
    // The pad was open when he left and must not be open on the next visit, while the house stands
    // placed where it was.
    EXPECT_FALSE(LevelSceneView::Instance()->IsOpenPadMode());
    EXPECT_TRUE(PlayerModule->IsPlaceBuilding("1"));
    EXPECT_EQ(SceneBuildModule->GetCellObjectByUId("1")->Point(), place);
}
