#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/story/BehaviorContentData.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "story/actions/StateActions.h"
#include "story/actions/WindowActions.h"

static Ref<BehaviorContentData> Read(const string& cell) { return ConfigUtil::ParserToKeyData<BehaviorContentData>(cell); }

TEST(StoryActions, AreReadByNameOrNumberAndWrittenBack) {
    const List<std::pair<string, string>> cells{
        {"SetItem#Add#5001#300", "SetItem#Add#5001#300"}, {"1#1#5001#300", "SetItem#Add#5001#300"}, {"SetUnlock#Fishing#true", "SetUnlock#Fishing#1"},
        {"OpenWindow#ShopWindow", "OpenWindow#ShopWindow#Show"}, {"PlayTextCG#A#B", "PlayTextCG#A#B"}, {"MoveToPoint#Move#a#b", "MoveToPoint#Move#a#b"},
        {"Nothing#Add#1001#5", "None#Add#1001#5"}, {"ActionOpenTutorialPageWindow#p1#p2", "ActionOpenTutorialPageWindow#{p1;p2}"}};
    for (auto& [cell, written] : cells) EXPECT_EQ(Read(cell)->GetTableStringData(), written);
    EXPECT_EQ(BehaviorContentData_CheckNewType::GetDataType(Read("Dialogue#D1")->action), ActionObjectType::Dialogue);
    EXPECT_EQ(BehaviorContentData_CheckNewType::GetDataType(nullptr), ActionObjectType::None);
    HeardLog log;
    EXPECT_FALSE(Read("AddSleepScenePerformance#x")->action);
    EXPECT_FALSE(Read("99#x")->action);
    EXPECT_EQ(log.Count("行为未解析：x"), 2);
}

TEST(StoryActions, EndOnceWithTheirOutcome) {
    ModuleControl::ItemModule->AddItem("1301", 5);
    const List<std::tuple<string, string, string>> cells{
        {"SetItem#Remove#1301#3", "CS", ""}, {"SetItem#None#1301#2", "CS", ""}, {"SetUnlock", "CF", "ActionSetUnlock error: unlockId is null"},
        {"SetUnlock#BuildButton#1", "CS", ""}, {"ChangeState#lamp#3", "CS", ""}, {"StartTaskEvent#T_none", "CF", "ActionStartTaskEvent error: taskEventId is T_none"},
        {"CompleteAllProduction", "CS", ""}, {"Dialogue", "CF", "ActionDialogue error: dialogueId is null"}, {"Dialogue#D_none", "CF", "ActionDialogue error: dialogueId = D_none"},
        {"PlayTextCG", "CF", "ActionPlayTextCG error: textCGId is null"}, {"PlayTextCG#A", "CS", ""}, {"ShowDialogueCGWindow", "CF", "ActionDialogue error: dialogueId is null"},
        {"PlayDynamicComics", "CF", "ActionPlayDynamicComics error: dynamicComicsId and textCGId is null"}, {"ScenePerformance#later", "CS", ""},
        {"AddSleepScenePerformance#x", "CF", ""}, {"OpenWindow#NoSuchWindow#ShowWaitClose", "CS", ""}};
    for (auto& [cell, outcome, error] : cells) {
        HeardLog log{"行为未解析：x"};
        string ended;
        const auto note = [&](const char* mark) { return Action<>(nullptr, [&ended, mark] { ended += mark; }); };
        Read(cell)->StartAct({note("C"), note("S"), note("F")});
        EXPECT_EQ(ended, outcome) << cell;
        if (!error.empty()) EXPECT_EQ(log.Count(error), 1) << cell;
    }
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("1301"), 2);
    EXPECT_TRUE(ModuleControl::ObjectStateModule->IsUnlock(UnlockId::BuildButton));
    EXPECT_EQ(ModuleControl::ObjectStateModule->GetState("lamp"), 3);
}
