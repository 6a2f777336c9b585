/*
 * Answers questions about the Linux machine through SDL, POSIX calls and text files under /proc,
 * /sys and the user's configuration folder. What concerns the window looks first whether there is
 * one; otherwise it uses a value kept here, gives an empty or unknown answer, or does nothing. A
 * web address goes to a separate process, which a task then watches from frame to frame while the
 * game runs on. Between calls only the clipboard of a game without a window, the listeners for low
 * memory, the time of the next memory look and the wished vertical sync are kept.
 */
#include "resources/Device.h"
#include "graphics/Screen.h"
#include "resources/Profile.h"
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <net/if.h>
#include <ifaddrs.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// With a start, gives what follows the first colon of the first line that begins so:
// "MemAvailable:  2048 kB" gives "2048 kB". A line without a colon comes back whole, since npos +
// 1 is 0. A file that can't be read, or has no such line, gives the empty text.
static string FirstLine(const char* path, string_view start = {}) {
    std::ifstream file(path);
    for (string line; std::getline(file, line);)
        if (line.starts_with(start)) return Trim(start.empty() ? line : line.substr(std::min(line.find(':') + 1, line.size())));
    return {};
}
// A string can't be built from null, so a variable that is not set looks like an empty one.
static string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

/// The browser outlives the game and the terminal of both, so it gets a session of its own, and none of our connections.
static int StartBrowser(string url, pid_t& id) {    // 0, or what went wrong
    string program = "xdg-open";
    char* words[] = {program.data(), url.data(), nullptr};
    posix_spawnattr_t apart;
    posix_spawn_file_actions_t files;
    posix_spawnattr_init(&apart);
    posix_spawnattr_setflags(&apart, POSIX_SPAWN_SETSID);
    posix_spawn_file_actions_init(&files);
    // Closes 3 and upwards in the child; input, output and errors, 0 to 2, stay open.
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    // Gives the error number itself instead of setting errno, so the caller can hand it to
    // strerror.
    const int problem = posix_spawnp(&id, words[0], &files, &apart, words, environ);
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&apart);
    return problem;
}
/// What it starts may last as long as the browser's window. Only an early end says that there is none.
static Task<> ShowInBrowser(string url) {
    const double soon = Frame::RealTime() + 30;
    pid_t id = 0;
    int end = 0;
    const int problem = StartBrowser(url, id);
    // With WNOHANG, waitpid gives 0 while the process runs, so the task waits without holding up a
    // frame. The call that sees the end also clears the process away, which would else stay as a
    // zombie.
    if (!problem) co_await Until([id, end = &end] { return waitpid(id, end, WNOHANG) != 0; });
    // A failure counts only within 30 seconds: code 3 after 2 seconds is reported, the same code
    // after 45 seconds may just be a browser that was closed.
    if (!problem && (end == 0 || Frame::RealTime() > soon)) co_return;
    LogWarning("no browser opens {0}: {1}", url, problem ? std::strerror(problem) : "xdg-open has failed");
    if (Device::noBrowser) Device::noBrowser(url);
}

void Device::OpenUrl(const string& url) {
    const string scheme = ToLower(url.substr(0, std::min(url.find(':'), url.size())));
    if (scheme != "http" && scheme != "https" && scheme != "mailto")
        return LogWarning("\"{0}\" is not opened: it is no web address", url);
    if (Screen::HasWindow()) ShowInBrowser(url);
    else Log("a browser would open {0}", url);
}

static PerGame<string> ownClipboard;    // without a window
void Device::Clipboard(const string& text) {
    if (Screen::HasWindow()) SDL_SetClipboardText(text.c_str());
    else ownClipboard = text;
}
string Device::Clipboard() {
    if (!Screen::HasWindow()) return ownClipboard.Get();
    // SDL hands over a text of its own that the caller must free, so it is copied before SDL_free.
    char* text = SDL_GetClipboardText();
    string result = text ? text : "";
    SDL_free(text);
    return result;
}

// The first variable that is not empty decides, in the order in which locales give way to each
// other. "de_AT.UTF-8" becomes "de_AT", then "de", then 15; "C" or nothing at all ends at 43.
int Device::Language() {
    string name;
    for (auto* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (name.empty()) name = Variable(variable);
    name = name.substr(0, name.find('.'));
    // Chinese needs the region, which the table below ignores: zh_TW gives 41, zh_CN 40, zh alone
    // 6.
    if (name.starts_with("zh")) return name == "zh_TW" || name == "zh_HK" || name == "zh_MO" ? 41 : name == "zh" ? 6 : 40;
    static constexpr std::pair<const char*, int> languages[] = {{"af", 0}, {"ar", 1}, {"eu", 2}, {"be", 3}, {"bg", 4}, {"ca", 5},
        {"cs", 7}, {"da", 8}, {"nl", 9}, {"en", 10}, {"et", 11}, {"fo", 12}, {"fi", 13}, {"fr", 14}, {"de", 15}, {"el", 16},
        {"he", 17}, {"hu", 18}, {"is", 19}, {"id", 20}, {"it", 21}, {"ja", 22}, {"ko", 23}, {"lv", 24}, {"lt", 25}, {"nb", 26},
        {"nn", 26}, {"no", 26}, {"pl", 27}, {"pt", 28}, {"ro", 29}, {"ru", 30}, {"sr", 31}, {"hr", 31}, {"sk", 32}, {"sl", 33},
        {"es", 34}, {"sv", 35}, {"th", 36}, {"tr", 37}, {"uk", 38}, {"vi", 39}};
    for (auto& [code, number] : languages)
        if (name.substr(0, name.find('_')) == code) return number;
    return 43;
}

string Device::Name() {
    char name[256] = "";
    // The last byte is held back and stays zero, so a name that was cut still ends.
    gethostname(name, sizeof(name) - 1);
    return name;
}
string Device::Model() {
    const string model = FromCharacters(
        ToCharacters(FirstLine("/sys/class/dmi/id/product_name")));    // makers write anything there, and saves hold it
    return model.empty() ? "PC" : model;
}
string Device::System() {
    utsname system{};
    uname(&system);
    return string(system.sysname) + " " + system.release;
}
string Device::Processor() { return FirstLine("/proc/cpuinfo", "model name"); }
// The library may answer 0 when it can't tell.
int Device::ProcessorCount() { return int(std::max(1u, std::thread::hardware_concurrency())); }
// 4194304 pages of 4096 bytes: 4096 * 4096 / 1024 gives 16384.
int Device::MemoryMegabytes() { return int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024); }
Action<>& Device::LowMemory() {
    static PerGame<Action<>> signal;
    return signal.Get();
}
// Can be called every frame: the file is read at most every 5 seconds, and after a signal a minute
// passes before the next.
void Device::WatchMemory() {
    static double nextLook = 0;
    if (Frame::RealTime() < nextLook) return;
    // The file counts in kB: 2048000 gives 2000. A number that can't be read counts as plenty, so
    // no signal goes out.
    const int left = ParseNumber<int>(Replace(FirstLine("/proc/meminfo", "MemAvailable"), " kB", "")).value_or(INT_MAX) / 1024;
    // A sixteenth of the memory, but 300 at most: 256 of 4096, 300 of 16384.
    const bool isLow = left < std::min(300, MemoryMegabytes() / 16);
    nextLook = Frame::RealTime() + (isLow ? 60 : 5);
    if (isLow) LowMemory()();
}
string Device::Graphics() {
    if (!SDL_GL_GetCurrentContext()) return {};
    auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name ? name : "";
}

Reachability Device::Network() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Reachability::Local;    // can't tell: let the game try
    auto found = Reachability::None;
    for (auto* one = all; one; one = one->ifa_next) {
        // An interface appears once for each address, and may have none.
        if (!one->ifa_addr || (one->ifa_addr->sa_family != AF_INET && one->ifa_addr->sa_family != AF_INET6)) continue;
        if (!(one->ifa_flags & IFF_UP) || (one->ifa_flags & IFF_LOOPBACK)) continue;
        // Linux names mobile broadband interfaces so, as in wwan0.
        const bool isMobile = string_view(one->ifa_name).starts_with("ww");
        // Local wins in either order: Mobile is only set while nothing else was found.
        if (!isMobile) found = Reachability::Local;
        else if (found == Reachability::None) found = Reachability::Mobile;
    }
    freeifaddrs(all);
    return found;
}

string Device::PicturesFolder() {
    if (Profile::IsForTests()) return Profile::Path("Pictures");
    const string home = Variable("HOME");
    std::ifstream file(
        (Variable("XDG_CONFIG_HOME").empty() ? home + "/.config" : Variable("XDG_CONFIG_HOME")) + "/user-dirs.dirs");
    // The prefix has 18 characters, and the closing quote makes 19:
    // XDG_PICTURES_DIR="$HOME/Bilder" gives Bilder in the home folder.
    for (string line; std::getline(file, line);)
        if (line.starts_with("XDG_PICTURES_DIR=\"") && line.ends_with('"'))
            return Replace(line.substr(18, line.size() - 19), "$HOME", home);
    return home.empty() ? Profile::Path("Pictures") : home + "/Pictures";
}
string Device::LocalFolder() { return Profile::Path("Local"); }

float Device::Dpi() {
    float dpi = 0;
    return Screen::HasWindow() && SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}
DeviceOrientation Device::Orientation() {
    switch (Screen::HasWindow() ? SDL_GetDisplayOrientation(0) : SDL_ORIENTATION_UNKNOWN) {
    case SDL_ORIENTATION_LANDSCAPE: return DeviceOrientation::LandscapeLeft;
    case SDL_ORIENTATION_LANDSCAPE_FLIPPED: return DeviceOrientation::LandscapeRight;
    case SDL_ORIENTATION_PORTRAIT: return DeviceOrientation::Portrait;
    case SDL_ORIENTATION_PORTRAIT_FLIPPED: return DeviceOrientation::PortraitUpsideDown;
    // Also reached without a window, or when SDL can't tell.
    default: return Screen::IsUpright() ? DeviceOrientation::Portrait : DeviceOrientation::Unknown;
    }
}

List<Vector2> Device::Resolutions() {
    List<Vector2> found;
    if (Screen::HasWindow())
        for (int i = SDL_GetNumDisplayModes(0) - 1; i >= 0; --i) {
            SDL_DisplayMode mode;
            if (SDL_GetDisplayMode(0, i, &mode) == 0) found.AddOnce({float(mode.w), float(mode.h)});
        }
    // The list is never empty: without a window it holds the size of the screen.
    if (found.IsEmpty()) found.Add(Screen::Size());
    return found.SortCompare([](auto& a, auto& b) { return a.x != b.x ? a.x - b.x : a.y - b.y; });
}
static SDL_Window* Window() { return Screen::HasWindow() ? SDL_GL_GetCurrentWindow() : nullptr; }
void Device::Resolution(int width, int height, bool isFullScreen) {
    if (width <= 0 || height <= 0) throw Error("a screen of {0} x {1} is impossible", width, height);
    auto* window = Window();
    if (!window) return;
    // This kind of full screen keeps the desktop's own mode, so width and height matter only for a
    // window.
    SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!isFullScreen) SDL_SetWindowSize(window, width, height);
}
// The mask includes the bit of SDL_WINDOW_FULLSCREEN, so either kind of full screen counts.
bool Device::IsFullScreen() { return Window() && (SDL_GetWindowFlags(Window()) & SDL_WINDOW_FULLSCREEN_DESKTOP); }
bool Device::IsHidden() { return Window() && (SDL_GetWindowFlags(Window()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }
void Device::NeverSleep(bool isOn) {
    if (!Screen::HasWindow()) return;
    if (isOn) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
}

static int verticalSync = 1;
int Device::VerticalSync() { return verticalSync; }
// Keeps the clamped wish, also without a window: 3 becomes 1. Where the driver refuses -1, it gets
// 1, while the getter still says -1.
void Device::VerticalSync(int count) {
    verticalSync = std::clamp(count, -1, 1);
    if (Screen::HasWindow() && SDL_GL_SetSwapInterval(verticalSync) != 0 && verticalSync < 0)
        SDL_GL_SetSwapInterval(1);    // -1 is not everywhere
}
