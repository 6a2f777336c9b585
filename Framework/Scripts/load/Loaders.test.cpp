/*
 * Checks that a template loader and a level loader, both waiting on slow custom functions, report
 * nothing once stopped and exactly one completion each when left alone.
 */
#include "load/Loaders.h"
#include <gtest/gtest.h>

static Task<Ref<Entity>> LoadSlowly(string path) {
    co_await Seconds(0.5f);
    co_return New<Entity>(path);
}
static Task<> PrepareSlowly(string) { co_await Seconds(0.5f); }

TEST(Loaders, WhoeverHasStoppedOneHearsNothingMore) {
    auto engine = New<CustomLoaderEngine>(&LoadSlowly, &PrepareSlowly);
    // The stopped round goes first: it expects no current level, and the second round leaves
    // "Empty" loaded.
    for (const bool isStopped : {true, false}) {
        int ends = 0;
        auto window = As<NodeAction>(engine->LoadUI("window"));
        auto level = engine->LoadScene("Empty", LevelMode::Single);
        for (auto& loader : {window, Ref<NodeAction>(level)}) {
            loader->AddListener(EventName::COMPLETE, {nullptr, [&ends] { ++ends; }});
            if (isStopped) loader->Stop();
        }
        Frame::Run(1);
        EXPECT_EQ(ends, isStopped ? 0 : 2);
        EXPECT_EQ(Level::Current(), isStopped ? "" : "Empty");
    }
}
