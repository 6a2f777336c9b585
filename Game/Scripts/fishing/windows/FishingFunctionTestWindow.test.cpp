/*
 * Opens the window with no helper, then sets one animal to help, spends its help times, recovers
 * them and reads the labels again. The page is fetched once and kept, so a refresh has to fill
 * that same entry.
 */
#include "fishing/windows/FishingFunctionTestWindow.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "items/ItemModule.h"
#include "ui/LocalizationLabel.h"

struct FishingFigures : testing::Test, SeaGround {};

TEST_F(FishingFigures, TellWhatFriendsAdd) {
    AnimalModule->Init();
    AnimalModule->UnlockAnimal("XiaoHu");
    FishingFunctionTestWindow::Instance()->Show();
    Frame::Run(0.5f);
    const auto page = FishingFunctionTestWindow::Instance()->Control()->viewSelectUI->GetListAT()[0];
    EXPECT_EQ(page->throwDistanceLabel->CurrentText(), "20 => 20");
    EXPECT_EQ(page->bonusSummarizeLabel->CurrentText(), "力量：0% 技巧：0% 速度：0%");
    EXPECT_TRUE(page->nobody->IsActive());

    ItemModule->AddItem(ItemId::FishingAnimalSlot, 10);
    FishingModule->UnlockAnimalSlot("1");
    FishingModule->SetHelpingAnimal("1", "XiaoHu");
    const int times = FishingModule->GetAnimalCanHelpMaxTimes("XiaoHu");
    // Spends every help time first. Otherwise the check after OnClickRecover would pass even if it
    // recovered nothing.
    for (int i = 0; i < times; ++i) FishingModule->AddAnimalHelpedTimes("XiaoHu");
    page->OnClickRecover();
    EXPECT_EQ(FishingModule->GetAnimalRemainHelpTimes("XiaoHu"), times);
    // Asks just for a difference, so the animal's own percentages can be tuned without touching
    // this test.
    EXPECT_NE(page->bonusSummarizeLabel->CurrentText(), "力量：0% 技巧：0% 速度：0%");
    // Stops the test here if the list is empty, before entry 0 is read below.
    ASSERT_EQ(page->animalSelectUI->Count(), 1);
    EXPECT_TRUE(page->animalSelectUI->GetListAT()[0]->vitLabel->CurrentText().starts_with(Format("{0}/{0}(", times)));
    Frame::Run(0.5f);
    Shots::Keep("figures");
    page->OnClick();
    Frame::Run(0.5f);
    EXPECT_TRUE(AnimalGroupSelectWindow::Instance()->IsOpen());
}
