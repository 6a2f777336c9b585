/*
 * Drives the debug console from tests: a key opens a page, a path is walked column by column, and
 * the entry it ends at is chosen. Drawn controls are pressed by fed pointer input instead.
 */
#pragma once
#include <gtest/gtest.h>
#include "devtools/console/Console.h"
#include "devtools/console/GameDebugUI.h"
#include "input/Input.h"

/// Uses the console as a developer does.
struct ConsoleHand {
    static DropdownSelectListWindow& Shown() { return *DropdownSelectListWindow::Instance(); }
    /// "道具/添加道具/*/1个": a star is the first one. The list has moved there.
    static bool MoveTo(KeyCode page, const string& path) {
        GameDebugUI::Instance()->TriggerKey(page);
        const auto steps = Split(path, "/");
        for (int column = 0; column < steps.Count(); ++column) {
            // Read anew for each column, since a selection can change what the next one offers. A
            // column that is not there counts as empty.
            const auto entries =
                column < Shown().selectGroupData.Count() ? Shown().selectGroupData[column] : List<Ref<DropdownSelectData>>();
            const int index =
                steps[column] == "*" ? 0 : entries.FindIndex([&](auto& entry) { return entry->path == steps[column]; });
            // A star in an empty column fails here too: index 0 is not below a count of 0.
            if (index < 0 || index >= entries.Count()) return ADD_FAILURE() << path << " lacks " << steps[column], false;
            Shown().Select(column, index);
        }
        return true;
    }
    static void Choose(KeyCode page, const string& path) {
        if (!MoveTo(page, path)) return;
        Shown().Choose();
        Frame::Step();
    }
    /// What was drawn under this name.
    static void Press(const char* name) {
        const auto place = Console::Find(name);
        ASSERT_TRUE(place) << name;
        // Each kind gets a frame of its own, so the game sees a move, then a press, then a
        // release.
        for (auto kind : {InputKind::PointerMove, InputKind::PointerDown, InputKind::PointerUp}) {
            Input::Feed({.kind = kind, .pointer = -1, .position = *place});
            Frame::Step();
        }
        Frame::Step();
    }
};
