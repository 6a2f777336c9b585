#include <gtest/gtest.h>
#include "resources/Checker.h"
#include "resources/Resources.h"

/// The example brings its own table and window. This listener stands behind the one that gives each test a fresh game.
struct ExampleAssets : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { AssetFolders::Add("Tests/Example/Assets"); }
};
static const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new ExampleAssets), true);

TEST(ExampleAssets, CanBeCopied) {
    const string window = "UI/Window/WellWindow";
    const auto faults = Checker::Template(window, *FindFile(window, ".xml"));
    EXPECT_TRUE(faults.IsEmpty()) << faults.ToText();
}
