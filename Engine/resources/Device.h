#pragma once
#include "core/Core.h"

enum class DeviceOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };
enum class Reachability { None, Mobile, Local };

/// The machine that the game runs on, and what it does for an application. What is drawn on it is the Screen's.
struct Device {
    static void OpenUrl(const string& url);                          // in the browser; only http, https and mailto
    static inline void (*noBrowser)(const string& url) = nullptr;    // hears what no browser has opened
    static void Clipboard(const string& text);
    static string Clipboard();

    static string Platform() { return "Linux"; }    // as folder names have it
    static inline string version = "1.0.0";         // of the game
    static int Language();                          // 6 Chinese, 10 English, 40 simplified Chinese, 41 traditional, 43 unknown
    static string Name();
    static string Model();
    static string System();
    static string Processor();
    static int ProcessorCount();
    static int MemoryMegabytes();
    static Action<>& LowMemory();    // says: let go of whatever can be loaded again
    static void WatchMemory();       // desktops give no such signal: the window looks now and then
    static string Graphics();        // empty before something was drawn
    static Reachability Network();

    static string PicturesFolder();    // where players look for their photos
    static string LocalFolder();       // application data that stays on this machine

    static float Dpi();    // 0: unknown
    static DeviceOrientation Orientation();
    static List<Vector2> Resolutions();    // smallest first
    static void Resolution(int width, int height, bool isFullScreen);
    static bool IsFullScreen();
    static void NeverSleep(bool isOn);
    static int VerticalSync();    // -1, 0 or 1
    static void VerticalSync(int count);
    static bool IsHidden();                        // nobody can see the window now
    static inline bool runsInBackground = true;    // else the game rests while it is hidden
};
