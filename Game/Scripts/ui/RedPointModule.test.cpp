/*
 * Tests the tree of marks and the dot that draws from it. The first test follows which paths show,
 * what listeners are told and what clearing takes away; the second compares counts with the text a
 * RedPointItem puts on its label.
 */
#include "ui/RedPointModule.h"
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/WindowManager.h"
#include <gtest/gtest.h>

TEST(RedPoint, ShowsOnAllThatLeadsToIt) {
    const auto marks = RedPointModule::Instance();
    List<string> told;
    marks->OnRedPointStateChanged += {nullptr, [&](const string& path) { told.Add(path); }};
    marks->SetRedPointActive("TodoList/Daily/DailyEvent/D01", true);
    // The repeat changes nothing, so told has this path once.
    marks->SetRedPointActive("TodoList/Daily/DailyEvent/D01", true);
    // Already shows because of D01, but a mark of its own is a change and is told.
    marks->SetRedPointActive("TodoList/Daily", true);
    EXPECT_EQ(told, (List<string>{"TodoList/Daily/DailyEvent/D01", "TodoList/Daily"}));
    for (auto* path : {"TodoList", "TodoList/Daily/", "TodoList/Daily/DailyEvent"}) EXPECT_TRUE(marks->HasRedPoint(path)) << path;
    // Paths match by whole steps, and D0 is merely the beginning of D01.
    EXPECT_FALSE(marks->HasRedPoint("TodoList/Daily/DailyEvent/D0"));
    EXPECT_FALSE(marks->HasRedPoint("BattlePass"));
    EXPECT_TRUE(marks->GetRedPointActive("BattlePass", {"Activity", "TodoList"}));

    marks->ClearRedPointActive("TodoList/Daily/");
    EXPECT_FALSE(marks->HasRedPoint("TodoList"));
    marks->SetRedPointActive("TodoList/Daily/DailyEvent/D01", true);
    EXPECT_TRUE(marks->HasRedPoint("TodoList/Daily")) << "after clearing, too";
    // Starts with D01 marked: the first round swaps it for two others, the second drops D02, the
    // last leaves none, so the counts are 2, 1 and 0.
    for (auto& ids : List<List<string>>{{"D02", "D03"}, {"D03"}, {}}) {
        marks->SetRedPointsBelow("TodoList/Daily/DailyEvent/", ids);
        EXPECT_EQ(marks->GetRedPointCount("TodoList"), ids.Count()) << "these, and no others";
    }
    marks->SetRedPointActive("BattlePass", true);
    marks->ClearAll();
    EXPECT_TRUE(marks->GetAllActivePaths().IsEmpty());
}

TEST(RedPoint, CountsWhatLiesBelow) {
    const auto marks = RedPointModule::Instance();
    auto dot = Instantiate(
        TemplateFromText(
            R"(<ui><obj><RedPointItem redPointPath="Chat" isShowRedPointCount="true" redPointCountLabel="number"/><obj name="child"/><body name="number"/></obj></ui>)"),
        Visitor::Window->GetContainer())
                   ->GetComponent<RedPointItem>();
    struct Case {
        int own;
        const char* shown;
    };
    // Slate adds one to the number of Russet: 98 gives 99, the last to be written out, and 99
    // gives 100, shown as "99+".
    for (auto& c : List<Case>{{0, ""}, {1, "2"}, {3, "4"}, {98, "99"}, {99, "99+"}}) {
        marks->SetRedPointCount("Chat/Russet", c.own);
        marks->SetRedPointActive("Chat/Slate", c.own > 0);    // one without a number
        EXPECT_EQ(dot->child->IsActive(), c.own > 0);
        EXPECT_EQ(dot->redPointCountLabel->CurrentText(), c.shown);
    }
    // Leaves the plain mark at Slate, which counts as one.
    marks->SetRedPointCount("Chat/Russet", 0);
    EXPECT_EQ(marks->GetRedPointCount("Chat"), 1);
    EXPECT_EQ(marks->GetRedPointCount("Nobody"), 0);
}
