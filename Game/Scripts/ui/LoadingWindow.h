#pragma once

/// The long wait for a level.
struct LoadingWindow {
    static void DisplayProgressBar(const string& title, const string& info, float progress, bool isDownloading) {}
};
