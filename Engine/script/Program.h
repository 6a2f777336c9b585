#pragma once
#include "core/Core.h"

/// The running program: how it was started, and its end.
struct Program {
    static inline string title = "Game";     // of the window; in lower case also the folder of its data
    static inline string icon;               // of the window, as "Icon/Lamp"
    static inline List<string> arguments;    // what the engine does not know itself, as "--gallery"
    static inline string services;           // address of the services of this run; empty: the configured ones
    static inline string servicesFolder;     // where they keep what the game reads from them, as keys
    static inline string hostKeys;           // of another machine's services: what such a folder has in keys.json

    static bool Has(string_view argument) { return arguments.Contains(string(argument)); }
    static string Option(string_view argument, string otherwise = {});    // the word after it
    static bool IsScripted();                                             // no window, time by turns
    static void Quit();                                                   // after this frame
    static inline bool isQuitting = false;
    static inline PerGame<Task<>> farewell;    // what still goes out at the end, which waits for it a moment
};

/// The main loop of every program that shows the game. `start` builds the first scene. Returns the exit code.
///   --profile NAME      another player on this machine; a path is a folder of its own
///   --size 1920x1080    of the window
///   --services URL      instead of the configured ones
///   --join CODE         plays with the services of another machine, which has shown this code.
///                       Each host has a profile of its own
int RunProgram(int argc, char** argv, Action<> start);
