/*
 * Tries profiles, preferences and credentials on real files in temporary folders. What would spoil
 * the test's own process, such as opening a profile or a limit on file sizes, happens in a forked
 * child that answers through a pipe or its exit status. Core::BeginFreshGame separates the steps
 * of a test: what follows starts with an empty folder and reads the files put there.
 */
#include "resources/Profile.h"
#include "resources/Credentials.h"
#include "resources/Preferences.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <csignal>
#include <unistd.h>

namespace {

/// Runs a start of the game in a process of its own; gives what it says.
string Opened(const string& profile, const std::function<void()>& before = [] {}) {
    int line[2];
    EXPECT_EQ(pipe(line), 0);
    const int child = fork();
    if (child == 0) {
        string said = "open";
        try {
            before();
            Profile::Open("game", profile);
        } catch (const Error& error) { said = error.message; }
        // _exit runs no destructors of static objects: otherwise the child would delete the
        // temporary folder that its parent still uses.
        _exit(write(line[1], said.data(), said.size()) < 0);
    }
    // With this end left open, read would wait forever for a child that died without a word.
    close(line[1]);
    string said(2000, 0);
    said.resize(size_t(std::max(ssize_t(0), read(line[0], said.data(), said.size()))));
    close(line[0]);
    // Once the child is gone its lock is too, so the next call may open the same folder.
    waitpid(child, nullptr, 0);
    return said;
}

TEST(Profile, SaysInOneSentenceWhyItCannotOpen) {
    const string folder = Profile::Path("second");
    EXPECT_EQ(Opened(folder), "open");
    // Both calls happen in one child: flock belongs to the opened file, so a second open in the
    // same process is refused as well.
    EXPECT_EQ(Opened(folder, [&] { Profile::Open("game", folder); }),
        Format("The game is already running for \"{0}\". Please go on there, or start a second player with --profile NAME.",
            folder));
    EXPECT_EQ(Opened(folder), "open");    // the lock ends with its process
    EXPECT_EQ(Opened("/proc/nowhere/a").find("/proc/nowhere"), 0u) << Opened("/proc/nowhere/a");
    EXPECT_EQ(Opened("..").find("\"..\" can't be the name"), 0u);
    const string full = Opened("/dev/full/a");
    EXPECT_TRUE(Contains(full, "--profile /some/folder")) << full;
}

TEST(Profile, WritesSafely) {
    const string path = Profile::Path("saves/a.json");
    EXPECT_EQ(ReadFile(path), std::nullopt);
    EXPECT_TRUE(WriteFileSafely(path, "old"));
    // A disk that is full after a few bytes: the old file stays, nothing is left beside it.
    const int child = fork();
    if (child == 0) {
        // With the signal ignored the child lives on, and write fails with an error once 100 bytes
        // are there.
        std::signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{100, 100};
        setrlimit(RLIMIT_FSIZE, &limit);
        string problem;
        _exit(!WriteFileSafely(path, string(5000, 'x'), &problem) && Contains(problem, path) ? 0 : 1);
    }
    int status = 1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(ReadFile(path), "old");
    EXPECT_TRUE(WriteFileSafely(path, "new"));
    EXPECT_EQ(ReadFile(path), "new");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(Profile::Path("saves")), {}), 1);
}

TEST(Preferences, LastAndKeepTheirTypes) {
    const HeardLog log{"so the settings begin anew"};
    Preferences::Set("name", "面包");
    Preferences::Set("volume", 0.1f);
    // Without a fraction it may look like an int in the file, and must still be read as a float.
    Preferences::Set("whole", 5.0f);
    Preferences::Set("level", -7);
    Preferences::Set("gone", 1);
    Preferences::Delete("gone");
    const auto check = [] {
        EXPECT_EQ(Preferences::Get("name"), "面包");
        EXPECT_EQ(Preferences::Get("volume", 1.0f), 0.1f);
        EXPECT_EQ(Preferences::Get("whole", 1.0f), 5.0f);
        EXPECT_EQ(Preferences::Get("level", 0), -7);
        EXPECT_EQ(Preferences::Get("level", "none"), "none");    // another type counts as none
        EXPECT_EQ(Preferences::Get("gone", 3), 3);
        EXPECT_FALSE(Preferences::Has("gone"));
    };
    check();
    const string path = Profile::Path("preferences.json");
    EXPECT_FALSE(std::filesystem::exists(path));
    // Longer than the second that the preferences wait before they write.
    Frame::Run(1.2f);
    const auto saved = ReadFile(path);
    ASSERT_TRUE(saved);

    Core::BeginFreshGame();
    // Must be there before the first call to Preferences, which reads the file.
    WriteFileSafely(Profile::Path("preferences.json"), *saved);
    check();

    Core::BeginFreshGame();
    WriteFileSafely(Profile::Path("preferences.json"), "{\"name\":");    // broken: kept aside
    EXPECT_EQ(Preferences::Get("name", "none"), "none");
    EXPECT_EQ(ReadFile(Profile::Path("preferences.json.broken")), "{\"name\":");

    Core::BeginFreshGame();
    // A folder in place of the file exists but gives no text; the rename moves it away with all it
    // holds.
    std::filesystem::create_directories(Profile::Path("preferences.json/old"));    // can't be read at all: neither lost
    Preferences::Set("name", "new");
    Preferences::Flush();
    EXPECT_EQ(ReadFile(Profile::Path("preferences.json")), "{\"name\":\"new\"}");
    EXPECT_TRUE(std::filesystem::exists(Profile::Path("preferences.json.broken/old")));
}

TEST(Credentials, LeaveThePreferences) {
    Preferences::Set("token", "secret");
    EXPECT_EQ(Credentials::Read("token"), "secret");
    EXPECT_FALSE(Preferences::Has("token"));
    EXPECT_EQ(Credentials::Read("token"), "secret");
    Preferences::Set("token", "");
    EXPECT_EQ(Credentials::Read("token"), "secret") << "what is in the safe counts";
    EXPECT_FALSE(Preferences::Has("token"));
    // Empty text takes the place of the old one; the entry isn't removed.
    EXPECT_TRUE(Credentials::Store("token", ""));
    EXPECT_EQ(Credentials::Read("token"), "");
    EXPECT_EQ(ReadFile(Profile::Path("credentials.json")), R"({"token":""})") << "a locked safe may still hold the old one";
}

TEST(Credentials, DoNotWaitForASilentDesktop) {
    const string folder = Profile::Path("third");
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    Profile::Path("bus").copy(address.sun_path, sizeof(address.sun_path) - 1);
    const int desktop = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // Each call gives 0 or -1, so the sum is 0 when both worked. Nobody accepts: a connection
    // waits in the queue and gets no answer.
    ASSERT_EQ(bind(desktop, reinterpret_cast<sockaddr*>(&address), sizeof(address)) + listen(desktop, 5), 0);
    const auto play = [&] {
        // Ends a child that waits too long; the pipe then gives empty text and the test fails.
        alarm(20);
        setenv("DBUS_SESSION_BUS_ADDRESS", Format("unix:path={0}", address.sun_path).c_str(), 1);
        Profile::isForTests = false;
        Profile::Open("game", folder);
        Credentials::Store("password", "acorn");
        Credentials::Store("token", "leaf", true);
        // The error carries the result out: Opened sends its message through the pipe.
        throw Error("{0}, {1}", Credentials::Read("token"), Credentials::Read("password"));
    };
    EXPECT_EQ(Opened(folder, play), "leaf, ");
    EXPECT_EQ(ReadFile(folder + "/credentials.json"), R"({"password":"","token":"leaf"})")
        << "the safe may hold an older password";
    close(desktop);
}

}    // namespace
