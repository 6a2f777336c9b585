/*
 * Plays the well by a written story, which looks, taps and waits on the open window and also reads
 * the save record.
 */
#include "Tests/Stories.h"
#include "modules/ModuleControl.h"
#include "resources/Resources.h"
#include "script/Script.h"
#include "well/WellDiskData.h"
#include "well/WellModule.h"
#include "well/WellWindow.h"

// 12 coins pay for one wish at 10; the 2 left make the story's second tap fail.
static const GameOfStories game([] {
    AssetFolders::Add("Tests/Example/Assets");
    ModuleControl::WellModule->AddCoins(12);
    WellWindow::Instance()->Show();
});
// Lets the story reach the record by its name; other names give null.
static const ScriptRecords records(
    [](const string& name) -> Ref<Object> { return name == "WellDiskData" ? Ref<Object>(BaseModule::WellDiskData()) : nullptr; });

TEST(Well, IsPlayedByFingers) {
    auto played = PlayStory(R"(
see "12 枚金币"
expect window = WellWindow
see "还没有人许过愿。"
tap "许愿"
wait event CoinsChanged
see "02 枚金币"
see sparkle
see "雨"
gone "还没有人许过愿。"
gone sparkle
expect WellDiskData.wishes.0.text = "雨"
tap "许愿"                       # too expensive now
expect WellDiskData.wishes.count = 1
)");
    EXPECT_EQ(played.code, 0) << played.said;
}
