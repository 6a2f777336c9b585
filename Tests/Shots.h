#pragma once
#include "graphics/Screen.h"

/// For tests: pictures to look at, when somebody wants them: SHOTS=/tmp/shots ./tests --gtest_filter='TownScreen.*'
struct Shots {
    static void Keep(const string& name) {
        const char* folder = std::getenv("SHOTS");
        if (!folder) return;
        Screen::NeedsPicture();
        Frame::Step();
        Screen::Capture().Save(std::filesystem::path(folder) / (name + ".png"), false);
    }
    /// On a usual screen, a long one and a short one.
    static void KeepSizes(const string& name) {
        if (!std::getenv("SHOTS")) return;
        const Vector2 before(Screen::Width(), Screen::Height());
        for (int width : {2400, 1440, 1920}) {
            Screen::SetSize(width, 1080);
            Frame::Run(0.2f);
            Keep(Format("{0}_{1}", name, width));
        }
        Screen::SetSize(int(before.x), int(before.y));
        Frame::Run(0.2f);
    }
};
