/*
 * Feeds small dialogue tables as text into the shared table object and reads back a dialogue's
 * options and a friend's talks.
 */
#include <gtest/gtest.h>
#include "config/story/BehaviorContentData.h"
#include "config/story/DialogueCfg.h"

TEST(Dialogues, OptionsAndTalksOfFriends) {
    auto load = [](const string& rows) {
        DialogueCfg::Instance()->LoadCSV(*New<CSV>("Dialogue",
            "DialogueId,Message,SelectMessageA,SelectDialogueA,SelectMessageB,SelectDialogueB,SelectBehaviorB\n" + rows));
    };
    load("Rest_Fox,嗯,,x,好,D2,StartTaskEvent#M1\nRest_Fox_2,啊,,,,,\nFirstClick_Fox_1,嗨,,,,,\nRest,哦,,,,,\nIntro_Fox,喂,,,,,"
         "\n");
    auto talks = DialogueCfg::Instance();
    auto options = talks->GetData("Rest_Fox")->SelectDatas;
    // Option A has a dialogue but no message and is left out, so only B remains, with index 0.
    ASSERT_EQ(options.Count(), 1);
    EXPECT_EQ(options[0]->ConfigIndex, 0);
    EXPECT_EQ(options[0]->Dialogue, "D2");
    EXPECT_EQ(options[0]->SelectBehavior[0]->Subject(), "M1");
    EXPECT_EQ(talks->GetRestTalks("Fox"), (List<string>{"Rest_Fox", "Rest_Fox_2"}));
    EXPECT_EQ(talks->GetFirstClickTalks("Fox").Count(), 1);
    // Loading again must replace the earlier lists, not add to them.
    load("Rest_Fox,嗯,,,,,\n");
    EXPECT_TRUE(talks->GetFirstClickTalks("Fox").IsEmpty());
    EXPECT_EQ(talks->GetRestTalks("Fox").Count(), 1);
}
