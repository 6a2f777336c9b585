#include <gtest/gtest.h>

/// Every test plays a game of its own: modules, records, scene, clock and dice begin anew.
struct FreshGame : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Core::BeginFreshGame(); }
    void OnTestEnd(const testing::TestInfo&) override { Core::BeginFreshGame(); }
};
static const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshGame), true);
