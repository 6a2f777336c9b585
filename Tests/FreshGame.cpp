/*
 * Keeps the log of a running test and fails the test at its end for an announced text that never
 * came, or for an error nobody expected.
 */
#include "Tests/HeardLog.h"

void TestLog::Begin() {
    lines.Clear();
    announced.Clear();
    ++LogSink::judges;
    LogSink::Add(listener);
}
void TestLog::End() {
    LogSink::Remove(listener);
    --LogSink::judges;
    std::lock_guard lock(mutex);
    for (auto& part : announced) {
        bool isSaid = false;
        // No early stop: one announced part marks each line that contains it, so a repeated error
        // is forgiven every time.
        for (auto& line : lines)
            if (Contains(line.text, part)) isSaid = line.isExpected = true;
        if (!isSaid) ADD_FAILURE() << "the log never said: " << part;
    }
    for (auto& line : lines)
        if (line.isError && !line.isExpected) ADD_FAILURE() << "nobody expected in the log: ERROR " << line.text;
}

/// Every test plays a game of its own: modules, records, scene, clock and dice begin anew.
struct FreshGame : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Core::BeginFreshGame();
        TestLog::Get().Begin();
    }
    void OnTestEnd(const testing::TestInfo&) override {
        // Comes before End, so that what the closing game logs is still heard and judged.
        Core::BeginFreshGame();
        TestLog::Get().End();
    }
};
static const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshGame), true);
