/*
 * Feeds story actions with the cells that tables hold and checks what they do to the game. The
 * tests go from reading and writing cells, over the callbacks at the end, to actions that wait for
 * windows or for loading, and then to the clock, the places of friends, behaviour trees and tags
 * in texts. Most start an action through Read and look at module state afterwards, so the order of
 * cells within a test often matters.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "behaviour/BehaviorTree.h"
#include "config/story/BehaviorContentData.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "localization/RichTagManager.h"
#include "online/LCUserData.h"
#include "progress/ObjectStateModule.h"
#include "scene/DayNightModule.h"
#include "story/actions/StateActions.h"
#include "story/actions/WindowActions.h"
#include "story/dialogue/DialogueCGWindow.h"
#include "ui/LoadingWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

static Ref<BehaviorContentData> Read(const string& cell) { return ConfigUtil::ParserToKeyData<BehaviorContentData>(cell); }

TEST(StoryActions, AreReadByNameOrNumberAndWrittenBack) {
    // Each pair is a cell and what it is written back as. Numbers work like names: "1#1" comes
    // back as "SetItem#Add" and "2#4" as "MoveToPoint#Run". Fields left out come back with their
    // defaults, such as "Show" for a window or six zeros and an empty id for a move, and the pages
    // of a tutorial are gathered in braces.
    const List<std::pair<string, string>> cells{{"SetItem#Add#5001#300", "SetItem#Add#5001#300"},
        {"1#1#5001#300", "SetItem#Add#5001#300"}, {"SetUnlock#Fishing#true", "SetUnlock#Fishing#1"},
        {"OpenWindow#ShopWindow", "OpenWindow#ShopWindow#Show"}, {"PlayTextCG#A#B", "PlayTextCG#A#B"},
        {"MoveToPoint#Move#a#b", "MoveToPoint#Move#a#b#0#0#0#0#0#0#"},
        {"2#4#a#b#1#0#1#0#2.5#-3#c", "MoveToPoint#Run#a#b#1#0#1#0#2.5#-3#c"}, {"Nothing#Add#1001#5", "None#Add#1001#5"},
        {"ActionOpenTutorialPageWindow#p1#p2", "ActionOpenTutorialPageWindow#{p1;p2}"}};
    for (auto& [cell, written] : cells) EXPECT_EQ(Read(cell)->GetTableStringData(), written);
    EXPECT_EQ(BehaviorContentData_CheckNewType::GetDataType(Read("Dialogue#D1")->action), ActionObjectType::Dialogue);
    EXPECT_EQ(BehaviorContentData_CheckNewType::GetDataType(nullptr), ActionObjectType::None);
    HeardLog log;
    // Both cells give a content object without an action, one by name and one by number. Both
    // carry "x", so the same message is counted twice.
    EXPECT_FALSE(Read("AddSleepScenePerformance#x")->action);
    EXPECT_FALSE(Read("99#x")->action);
    EXPECT_EQ(log.Count("行为未解析：x"), 2);
}

TEST(StoryActions, EndOnceWithTheirOutcome) {
    New<Entity>("camera")->AddComponent<Camera>()->entity->tag = "MainCamera";
    ModuleControl::ItemModule->AddItem("1301", 5);
    // Cell, outcome, error. The outcome holds the marks in the order of the calls: C for complete,
    // S for success, F for failure. Complete comes first in either case, and a doubled or missing
    // call changes the string. An empty error means that the message isn't checked, not that there
    // is none.
    const List<std::tuple<string, string, string>> cells{{"SetItem#Remove#1301#3", "CS", ""}, {"SetItem#None#1301#2", "CS", ""},
        {"SetUnlock", "CF", "ActionSetUnlock error: unlockId is null"}, {"SetUnlock#BuildButton#1", "CS", ""},
        {"ChangeState#lamp#3", "CS", ""}, {"StartTaskEvent#T_none", "CF", "ActionStartTaskEvent error: taskEventId is T_none"},
        {"CompleteAllProduction", "CS", ""}, {"Dialogue", "CF", "ActionDialogue error: dialogueId is null"},
        {"Dialogue#D_none", "CF", "ActionDialogue error: dialogueId = D_none"},
        {"MoveToPoint#Set#nobody#there", "CF", "ActionMoveToPoint error: idObject = nobody, actionPoint = there"},
        {"UnitPlayAnimation#nobody#act_greet", "CF", "ActionUnitPlayAnimation error: idObject = nobody"},
        {"ScenePerformance", "CF", "ActionScenePerformance error: performanceId is null"},
        {"InteractWithBuilding#3006", "CF", "请检查建筑交互节点的Sceneunit配置"},
        {"ShakeScreen#1#2#3", "CS", "ActionShakeScreen success!"}, {"StoryMode#Open", "CS", ""}, {"StoryMode#Close", "CS", ""},
        {"PlayTextCG", "CF", "ActionPlayTextCG error: textCGId is null"},
        {"ShowDialogueCGWindow", "CF", "ActionDialogue error: dialogueId is null"},
        {"PlayDynamicComics", "CF", "ActionPlayDynamicComics error: dynamicComicsId and textCGId is null"},
        {"ScenePerformance#later", "CF", "scenePerformanceVo not find"}, {"AddSleepScenePerformance#x", "CF", ""},
        {"OpenWindow#NoSuchWindow#ShowWaitClose", "CS", ""}};
    for (auto& [cell, outcome, error] : cells) {
        // A new log for each cell, so a count of 1 belongs to this cell alone.
        HeardLog log{"行为未解析：x"};
        string ended;
        // The callbacks write into a string of this round, so they must not be called after it.
        const auto note = [&](const char* mark) { return Action<>(nullptr, [&ended, mark] { ended += mark; }); };
        Read(cell)->StartAct({note("C"), note("S"), note("F")});
        // No frame runs between the start and this line: each action listed has to end within
        // StartAct. Even waiting for a window's closing ends at once if there is no such window.
        EXPECT_EQ(ended, outcome) << cell;
        if (!error.empty()) EXPECT_EQ(log.Count(error), 1) << cell;
    }
    // Of 5, "Remove" takes 3, and "None" with a count of 2 changes nothing.
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("1301"), 2);
    EXPECT_TRUE(ModuleControl::ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    EXPECT_EQ(ModuleControl::ObjectStateModule->GetState("lamp"), 3);
}

TEST(StoryActions, WaitForTheirWindow) {
    Visitor::Window.Get();
    // The second round opens the window again after it was closed, and its closing must be told
    // again too.
    for (int i = 0; i < 2; ++i) {
        string ended;
        // Only success is listened to. It has to stay away while the window is open, which is why
        // the string is still empty after half a second.
        Read("OpenWindow#GameTutorialWindow#ShowWaitClose")->StartAct({{}, {nullptr, [&ended] { ended += "S"; }}, {}});
        Frame::Run(0.5f);
        EXPECT_EQ(ended, "");
        EXPECT_EQ(Visitor::Window->TopWindowName(), "GameTutorialWindow");
        Visitor::Window->CloseTopWindow();
        Frame::Run(0.5f);
        EXPECT_EQ(ended, "S");
    }
}

/// The game went off while a letter was on the screen: it comes again at the next start, which shows the island first.
TEST(StoryActions, WaitForTheIsland) {
    Visitor::Window.Get();
    LoadingWindow::DisplayProgressBar("前往小岛", "", 0.2f, false);
    // Started once only. While the bar is up the letter must not open, and after the bar is
    // cleared it has to come from this same start.
    Read("ShowDialogueCGWindow#M814_Letter")->StartAct();
    Frame::Run(1);
    EXPECT_FALSE(DialogueCGWindow::Instance()->IsOpen());
    LoadingWindow::ClearProgressBar(false);
    Frame::Run(1.5f);
    EXPECT_TRUE(DialogueCGWindow::Instance()->IsOpen());
}

// 20 stops the clock at that hour. 0 is no hour but lets the clock run, so the time must still be
// 20 and not midnight.
TEST(StoryActions, LockTheClock) {
    auto& clock = ModuleControl::DayNightModule;
    Read("SetTimeLock#20")->StartAct();
    EXPECT_TRUE(clock->GetIsStop());
    EXPECT_EQ(clock->GetDayNightTimeH(), 20);
    Read("SetTimeLock#0")->StartAct();
    EXPECT_FALSE(clock->GetIsStop());
    EXPECT_EQ(clock->GetDayNightTimeH(), 20);
}

TEST(StoryActions, MoveAFriendByHisId) {
    auto& units = ModuleControl::UnitModule;
    // Registers an object the way the actions look for it: by the id of its SceneUnitIDObject,
    // which leads to the unit that moves.
    auto friendOf = [&](const string& id, Vector3 place) {
        auto object = New<Entity>(id);
        object->Position(place);
        auto known = object->AddComponent<SceneUnitIDObject>();
        known->sceneUnit = object->AddComponent<SceneUnit>();
        known->id = id;
        units->AddIdObject(known);
        return known->sceneUnit;
    };
    auto fox = friendOf("U_Fox", {1, 0, 1}), duck = friendOf("U_Duck", {5, 0, 5});
    auto well = New<Entity>("well");
    well->Position({10, 2, 20});
    auto point = well->AddComponent<ActionPoint>();
    point->id = "P_Well";
    units->AddIdObject(point);

    // Each cell starts from where the one before left the fox, so their order counts. The first
    // finds no point and adds 2 and 3 to x and z: from 1, 0, 1 to 3, 0, 4. The second has the axis
    // choice switched on with y alone, and takes only the well's height 2.
    const List<std::pair<string, Vector3>> cells{
        {"MoveToPoint#Set#U_Fox#nowhere#0#0#0#0#2#3", {3, 0, 4}},    // from where he stands
        {"MoveToPoint#Set#U_Fox#P_Well#1#0#1#0", {3, 2, 4}},         // only the height
        {"MoveToPoint#Set#U_Fox#P_Well", {10, 2, 20}},
        {"MoveToPoint#Set#U_Fox#P_Well#0#0#0#0#0#0#U_Duck", {15, 4, 35}}};    // the way that leads the duck there
    for (auto& [cell, place] : cells) {
        Read(cell)->StartAct();
        EXPECT_EQ(fox->Position(), place) << cell;
    }
}

TEST(StoryActions, StandInTreesAndTexts) {
    // "do" takes a cell as tables have it, the other tasks name their fields. Both ways must end
    // with the same effect on the modules.
    const List<std::pair<string, string>> trees{{"do SetUnlock#BuildButton#1", "+"}, {"do SetUnlock", "-"},
        {"LCBDActionSetUnlock unlockId=EMailButton isUnlock=1", "+"},
        {"LCBDActionSetItem operationType=Add propId=1301 count=3", "+"}, {"LCBDActionStoryMode isEnter=Close showSkip=0", "+"}};
    for (auto& [task, outcome] : trees) {
        HeardLog log{};
        auto asset = New<ExternalBehavior>();
        // If the task succeeds, the sequence goes on and sets "+". If it fails, the sequence
        // breaks off and "any" tries its second branch, which sets "-".
        asset->Read("any\n seq\n  " + task + "\n  set outcome +\n set outcome -");
        auto tree = New<Entity>("tree")->AddComponent<BehaviorTree>();
        tree->External(asset);
        Frame::Step();
        EXPECT_EQ(tree->GetVariable<string>("outcome"), outcome) << task;
        log.Count("unlockId is null");
    }
    EXPECT_TRUE(ModuleControl::ObjectStateModule->IsUnlock(UnlockId::EMailButton));
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("1301"), 3);
    // Converting the text runs the action in its tag: the tag leaves only "</nobr>" behind, and
    // the count goes from 3 to 4.
    EXPECT_EQ(RichTagManager::Instance()->CovertText("a<RunAction=SetItem#Add#1301#1>b", true), "a</nobr>b");
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("1301"), 4);
}

TEST(StoryActions, StartFromNoWordsOfAnotherPlayer) {
    // The same kind of tag that gave an item in the test above. Here it must vanish without
    // running, both from a player's name and from a label that reads rich tags.
    const string trick = "<RunAction=SetItem#Add#1301#1>糖";
    auto stranger = New<LCUserData>();
    stranger->PlayerName(trick);
    EXPECT_EQ(stranger->PlayerName(), "糖");
    auto object = New<Entity>("words");
    object->AddComponent<SdfText>();
    auto label = object->AddComponent<LocalizationLabel>();
    label->useRichTag = true;
    label->ChangeText(trick);
    EXPECT_EQ(label->CurrentText(), "糖");
    // One item here would mean that the name or the label had run the tag.
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("1301"), 0);
}
