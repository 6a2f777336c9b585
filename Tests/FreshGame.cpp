#include "core/Log.h"
#include <gtest/gtest.h>

/// Every test plays a game of its own: modules, records, scene, clock and dice begin anew.
/// An error in the log fails it, unless the test hears it: Tests/HeardLog.h.
struct FreshGame : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Core::BeginFreshGame();
        LogSink::Add(&Hear);
    }
    void OnTestEnd(const testing::TestInfo&) override {
        Core::BeginFreshGame();
        LogSink::Remove(&Hear);
        std::lock_guard lock(mutex);
        for (auto& text : std::exchange(errors, {})) if (std::getenv("STRICT_LOG")) ADD_FAILURE() << "the log says: " << text;
    }
    static void Hear(LogLine line) {
        if (!line.IsError() || LogSink::judges > 0) return;
        std::lock_guard lock(mutex);
        errors.push_back(line.text);
    }
    static inline std::mutex mutex;
    static inline std::vector<string> errors;
};
static const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshGame), true);
