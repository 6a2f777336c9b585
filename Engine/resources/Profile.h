#pragma once
#include "core/Core.h"

/// All that one player keeps on this machine: saves, preferences, captures. Two games at a time need two.
/// Tests that open none get an empty folder each.
struct Profile {
    /// A name, or a path. Throws one clear sentence when another game has it, or when nothing can be written there.
    static void Open(const string& application, const string& nameOrPath = "player");
    static const string& Folder();
    static string Path(string_view file) { return Folder() + "/" + string(file); }
    static const string& Name();
    /// Of all profiles, and of what else runs for the game on this machine.
    static string ApplicationFolder(const string& application);
    static bool IsForTests();                 // secrets may lie in a plain file
    static inline bool isForTests = false;    // set before Open
};

/// Writes beside the old file, then exchanges the two: whatever happens, one of them is there whole.
/// False when it could not be written; the log and `problem` say why in a sentence for players.
bool WriteFileSafely(const string& path, string_view content, string* problem = nullptr, unsigned mode = 0644);

/// None when there is no such file or it cannot be read.
optional<string> ReadFile(const string& path);
