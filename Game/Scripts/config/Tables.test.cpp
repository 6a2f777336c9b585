/*
 * Loads the game's tables and expects silence, then feeds a small table with faulty cells to see
 * what is logged, and at last switches the language under rows that are already loaded. The middle
 * test depends on exact log counts, so a new or reworded message in the reader has to be matched
 * here.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GameLoadingSettings.h"
#include "config/story/DialogueCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "localization/LocalizationManager.h"

TEST(Tables, AllLoadWithoutAWord) {
    HeardLog log;
    const auto tables = BaseConfig::AllInstances();
    EXPECT_GT(tables.Count(), 40);
    // A table without a file name may lack headers; the others must have read some.
    for (auto& table : tables) EXPECT_TRUE(table->FileName().empty() || !table->Headers().IsEmpty()) << table->FileName();
    EXPECT_EQ(log.All(), "");
    EXPECT_EQ(SceneObstacleConfig::Instance()->GetSortedObstacles().Count(), 36);
    EXPECT_EQ(GameLoadingSettings::Instance()->GetLoadingProgress("BuildingLoading")->endProgress, 0.8f);
}

namespace {
struct SnackVO : Object {
    string Id;
    int Price = 0;
    ::Rarity Rarity = ::Rarity::White;
    Color Colour{0, 0, 0, 0};
    List<Ref<ItemCount>> Stuff;
    string Note;
    // The text below has no such column, which is what the test wants to hear about.
    float Weight = 0;
};
struct SnackCfg : CSVConfig<SnackVO, SnackCfg> {
    static constexpr const char* File = "";
};
}

DESCRIBE(SnackVO, Object, Id, Price, Rarity, Colour, Stuff, Weight, (Note));

TEST(Tables, DescribedRowsReadThemselvesAndTellWhatIsWrong) {
    HeardLog log;
    auto snacks = New<SnackCfg>();
    snacks->LoadCSV(
        *New<CSV>("Snack", "\xEF\xBB\xBF"
                           "Id,Price,Rarity,Colour,Stuff\nbun,7,Gold,F00,1101#2;1102\npie,many,Golden,,\nbun,9,White,,\n"));
    auto bun = snacks->GetData("bun"), pie = snacks->GetData("pie");
    // "bun" comes twice, and the first row wins: 7, not 9.
    EXPECT_EQ(bun->Price, 7);
    EXPECT_EQ(bun->Rarity, Rarity::Gold);
    // Three digits are enough for a colour: F is full red, the zeros are no green and no blue.
    EXPECT_EQ(bun->Colour, Color(1, 0, 0));
    // 1102 came without a number and so counts 0.
    EXPECT_EQ(ConfigUtil::KeyDatasToText(bun->Stuff), "1101#2;1102#0");
    // A cell that can't be read leaves the field at its default.
    EXPECT_EQ(pie->Price, 0);
    EXPECT_EQ(pie->Rarity, Rarity::White);
    EXPECT_EQ(log.Count("没有Weight"), 1);    // one line for all rows; a Note may be missing
    EXPECT_EQ(log.Count("pie的Price读不懂：many"), 1);
    EXPECT_EQ(log.Count("pie的Rarity读不懂：Golden"), 1);
    EXPECT_EQ(log.Count("重复"), 2);
    EXPECT_EQ(log.Count("BOM"), 1);
    // The lines above add up to this, 1 + 1 + 1 + 2 + 1, so the blank cells of "pie" and the
    // second "bun" brought no complaint.
    EXPECT_EQ(log.Count(""), 6);
}

TEST(Tables, RowsFollowTheLanguage) {
    auto wheat = ItemCfg::Instance()->GetData("1101");
    // A copy, because a change of language rewrites Name in the same row.
    const string chinese = wheat->Name;
    auto texts = LocalizationManager::Instance();
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    EXPECT_EQ(wheat->Name, chinese);
    texts->ChangeLanguage(LanguageId::English);
    EXPECT_EQ(wheat->Name, texts->GetLocalization("item_Name_1101"));
    EXPECT_NE(wheat->Name, chinese);
    // Still found by its Chinese name while the row shows the English one.
    EXPECT_EQ(ItemCfg::Instance()->GetDataByName(chinese), wheat);

    auto line = DialogueCfg::Instance()->GetData("Click_Tumbro_1");    // asks for its text itself; typing is timed by the Chinese
    EXPECT_EQ(line->MessageLC(), texts->GetLocalization("dialogue_Message_Click_Tumbro_1"));
    EXPECT_NE(line->MessageLC(), line->Message);
    // The manager is shared, so Chinese is restored for whatever runs next.
    texts->ChangeLanguage(LanguageId::Chinese);
    EXPECT_EQ(wheat->Name, chinese);
}
