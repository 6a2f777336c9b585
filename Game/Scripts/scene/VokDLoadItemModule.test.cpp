/*
 * Queues four placeholders, one without a template and one destroyed while it waits, then checks
 * after five frames that the others were replaced in their places and the failed load was logged
 * once.
 */
#include "scene/VokDLoadItemModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

TEST(WhatASceneWaitsFor, ComesOneInEachFrame) {
    HeardLog log;
    auto scene = New<Entity>("scene");
    auto wait = [&](const char* path) {
        auto place = New<Entity>(path, scene);
        // Inactive until prefabPath is set, since OnAwake queues the item and may load it at once.
        place->SetActive(false);
        place->AddComponent<VokDLoadItem>()->prefabPath = path;
        place->SetActive(true);
        return place;
    };
    auto names = [&] {
        string all;
        for (auto& child : scene->Children())
            if (child && !child->IsDestroyed()) all += child->name + " ";
        return all;
    };
    wait("Wildlife"), wait("Nothing"), wait("Gone")->Destroy(), wait("NightSea"), New<Entity>("end", scene);
    string seen;
    for (int i = 0; i < 5; ++i) {
        seen += names() + "| ";
        Frame::Step();
    }
    EXPECT_EQ(names(), "Wildlife Nothing NightSea end ") << seen;    // what has no template keeps its place
    EXPECT_EQ(log.Count("加载失败 DLoad/Nothing"), 1);
}
