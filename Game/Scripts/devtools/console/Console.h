#pragma once
#include "core/Core.h"

/// Something that developers see over the game, written anew in each frame with Dear ImGui:
///   static const ConsolePart memory([] { return isShown; },
///       [] { if (Console::Begin("内存", {0, 0, 600, 400})) ImGui::Text("…"); ImGui::End(); });
struct ConsolePart {
    ConsolePart(bool (*isOpen)(), void (*draw)());
};

/// Dear ImGui on the game's own drawing and input. Its windows lie over everything and catch pointers as any other interface.
struct Console {
    /// In units of 1080 lines, from the upper left corner; there when it first opens. Without a height as high as it needs.
    static bool Begin(const string& title, Rect place);
    /// Letters that are about to be shown. The font gets those that it lacks before the next frame.
    static void Learn(string_view text);
    static bool Button(const string& text);    // with its letters and its name
    static bool IsTyping();                    // one of its fields has the keys
    static float Unit();                       // pixels

    /// Scripts find what was drawn last under this name; a list is scrolled to it.
    static void Name(const string& name);
    static optional<Vector2> Find(const string& name);
};
