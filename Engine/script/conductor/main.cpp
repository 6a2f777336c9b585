/*
 * Turns the command line into a cast, sets the clock, language and signal handlers of this
 * process, then reads one script and plays it. All of that has to be in place before the
 * performance starts its first child. The closing line and the exit code both depend on whether
 * Play reached the end of the story.
 */
#include "resources/Profile.h"
#include "script/conductor/Performance.h"
#include <csignal>

static constexpr const char* Help =
    "conductor --game PROGRAM [--services PROGRAM] --script FILE [--shots FOLDER] [--size 1920x1080] [--seed 7] [--quiet] [more "
    "for the game]\n"
    "Plays a script. Ends with \"N passed, M failed\", and with code 0 only if all steps have passed.\n";

int main(int argc, char** argv) {
    Performance::Cast cast;
    string script;
    const std::map<string, string*> options = {{"--game", &cast.game}, {"--services", &cast.services}, {"--script", &script},
        {"--shots", &cast.shots}, {"--size", &cast.size}};
    // An option that stands last has no value to take, so it joins cast.arguments like an unknown
    // word.
    for (int i = 1; i < argc; ++i) {
        auto option = options.find(argv[i]);
        if (option != options.end() && i + 1 < argc) *option->second = argv[++i];
        else if (string_view(argv[i]) == "--quiet") cast.isQuiet = true;
        else if (string_view(argv[i]) == "--seed" && i + 1 < argc) cast.seed = ParseNumber<int>(argv[++i]).value_or(7);
        else cast.arguments.Add(argv[i]);
    }
    if (cast.game.empty() || script.empty()) {
        std::fputs(Help, stderr);
        return 2;
    }

    // The same clock and language wherever a story plays. Games and services inherit them.
    setenv("TZ", "CST-8", 1);
    setenv("LANG", "zh_CN.UTF-8", 1);
    for (auto* variable : {"LC_ALL", "LC_MESSAGES", "LANGUAGE"}) unsetenv(variable);
    tzset();
    // The flags stay zero, without SA_RESTART, so a signal also wakes a blocking call, which then
    // fails with EINTR.
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
        struct sigaction action{};
        action.sa_handler = [](int) { Child::interrupted = 1; };
        sigaction(signal, &action, nullptr);
    }

    Profile::isForTests = true;
    int passed = 0;
    // Stays false when something throws: the run then ends with "0 passed, 1 failed" and code 1.
    bool isWhole = false;
    try {
        if (!cast.shots.empty()) cast.shots = std::filesystem::absolute(cast.shots).string();
        const auto story = ReadStory(script);
        Performance performance(cast);
        isWhole = performance.Play(story);
        passed = performance.passed;
    } catch (const std::exception& error) { std::printf("%s\n", error.what()); }
    std::printf("%d passed, %d failed\n", passed, isWhole ? 0 : 1);
    return isWhole ? 0 : 1;
}
