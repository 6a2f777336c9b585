#pragma once
#include "resources/Profile.h"
#include "script/Program.h"
#include <gtest/gtest.h>
#include <sys/wait.h>

/// A test program is the game of its own scripts: when a conductor starts it, it plays what `start` builds instead of testing.
/// With --play it shows that in a window.
struct GameOfStories {
    explicit GameOfStories(void (*start)()) { testing::AddGlobalTestEnvironment(new Instead(start)); }
private:
    struct Instead : testing::Environment {
        explicit Instead(void (*start)()) : start(start) {}
        void SetUp() override {
            std::ifstream file("/proc/self/cmdline");
            std::vector<string> words;
            for (string word; std::getline(file, word, '\0');) words.push_back(word);
            if (std::none_of(words.begin(), words.end(), [](auto& word) { return word == "--conductor" || word == "--play"; }))
                return;
            std::vector<char*> pointers;
            for (auto& word : words) pointers.push_back(word.data());
            std::exit(RunProgram(int(words.size()), pointers.data(), start));
        }
        void (*start)();
    };
};

struct PlayedStory {
    string said;    // by the conductor
    int code = 0;
    string journal;    // what was asked of the services, and when
};

/// Plays a script with this program as the game. Several may play at once.
inline PlayedStory PlayStory(const string& story, const string& options = {}) {
    static std::atomic<int> count = 0;
    const string name = Profile::Path(Format("story{0}", ++count));
    WriteFileSafely(name + ".play", story);
    const string program = std::filesystem::read_symlink("/proc/self/exe").string(),
                 build = std::filesystem::path(program).parent_path().string();
    const string command = Format("env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX '{0}/conductor' --game '{1}' --services "
                                  "'{0}/Services/services' --script '{2}.play' --shots '{3}' --journal '{2}.journal' {4} 2>&1",
        build, program, name, Profile::Folder(), options);
    PlayedStory result;
    FILE* pipe = popen(command.c_str(), "r");
    char part[4096];
    while (const size_t length = fread(part, 1, sizeof(part), pipe)) result.said.append(part, length);
    result.code = WEXITSTATUS(pclose(pipe));
    result.journal = ReadFile(name + ".journal").value_or("");
    return result;
}
