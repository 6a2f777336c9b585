/*
 * Tries the well through its real module, window and table. Coins are added before the window is
 * shown, and the wish button is clicked as a player would. Then the texts, the sparkle, the record
 * and the table rows are compared with what they should be.
 */
#include <gtest/gtest.h>
#include "localization/LocalizationManager.h"
#include "modules/ModuleControl.h"
#include "ui/Controls.h"
#include "well/WellDiskData.h"
#include "well/WellModule.h"
#include "well/WellWindow.h"
#include "well/WishCfg.h"

TEST(Well, SellsAWish) {
    ModuleControl::WellModule->AddCoins(12);
    WellWindow::Instance()->Show();
    auto window = WellWindow::Instance()->Asset();
    window->Find("wish")->GetComponent<Button>()->Click();
    EXPECT_EQ(window->Find("coinLabel")->GetComponent<LocalizationLabel>()->CurrentText(), "02 枚金币");
    EXPECT_TRUE(window->Find("sparkle")->IsActive());
    // Longer than the 0.5 seconds of the sparkle, so its routine has come to its end.
    Frame::Run(0.6f);
    EXPECT_FALSE(window->Find("sparkle")->IsActive());

    auto saved = FromJson<Ref<WellDiskData>>(ToJson(BaseModule::WellDiskData()));
    EXPECT_EQ(saved->wishes[0]->text, "雨");
}

TEST(Well, SpeaksEnglish) {
    // Comes before the window is shown, because coins and wishes are put into words at the moment
    // they are written to their labels.
    LocalizationManager::Instance()->Init(LanguageId::English, LanguageId::None, LanguageId::English);
    ModuleControl::WellModule->AddCoins(12);
    WellWindow::Instance()->Show();
    WellWindow::Instance()->Asset()->Find("wish")->GetComponent<Button>()->Click();
    List<string> texts;
    for (auto& label : WellWindow::Instance()->Asset()->FindComponents<LocalizationLabel>(true)) texts.Add(label->CurrentText());
    EXPECT_EQ(Join(texts, "; "), "02 coins; Rain; Nobody has wished for anything yet.; Make a wish; Wishing well");
}

TEST(Well, ReadsItsTable) {
    auto wishes = WishCfg::Instance();
    EXPECT_EQ(wishes->GetData("rain")->Price, 10);
    EXPECT_EQ(wishes->GetData("gold")->Mood, WellMood::Dry);
    EXPECT_FALSE(wishes->HasData("snow"));
    // An unknown key still gives a row, with the default price, not null.
    EXPECT_EQ(wishes->GetData("snow")->Price, 0);
}
