#include "animals/AnimalCultivateUI.h"
#include <gtest/gtest.h>
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "items/ItemModule.h"

namespace {
struct Feeding : testing::Test, ModuleControl {
    void SetUp() override {
        AnimalModule->Init();
        AnimalModule->UnlockAnimal("XiaoHu");
        fox = AnimalModule->GetAnimalData("XiaoHu");
    }
    Ref<AnimalCultivateUI> Open() {
        AnimalInfoWindow::ShowAnimal("XiaoHu");
        auto page = AnimalCultivateUI::Instance();
        page->OnClickStartUpgradeBtn();
        return page;
    }
    static List<int> Chosen(const Ref<AnimalCultivateUI>& page) {
        return page->costExpItemUIContainer.objects.Select([](auto& cell) { return cell->selectItemCount; });
    }
    Ref<AnimData> fox;
};
}

/// Level 9 with 80 of 120 points: 40 more are of use until the next stage. One biscuit too many is not counted, but eaten.
TEST_F(Feeding, GivesNoMoreThanHeCanLearn) {
    ItemModule->AddItem("5301", 2);
    ItemModule->AddItem("5302", 1);
    ItemModule->AddItem(ItemId::Coin, 1000);
    const int coins = ItemModule->GetCoin();
    fox->level = 9;
    fox->exp = 80;
    auto page = Open();
    page->costExpItemUIContainer.objects[1]->ClickAddExp();
    EXPECT_EQ(page->addExpShowCount, 40);
    page->costExpItemUIContainer.objects[0]->ClickAddExp();    // he has enough
    EXPECT_EQ(Chosen(page), (List<int>{0, 1}));
    page->ClickAddExpConfirm();
    page->ClickAddExpConfirm();
    EXPECT_EQ(fox->Level(), 10);
    EXPECT_EQ(fox->exp, 0);
    EXPECT_EQ(ItemModule->GetItemCount("5302"), 0);
    EXPECT_EQ(ItemModule->GetCoin(), coins - 90);
}

TEST_F(Feeding, PicksByItself) {
    ItemModule->AddItem("5301", 3);
    ItemModule->AddItem("5302", 9);
    auto page = Open();
    page->ClickAutoSelectItemCount();    // 660 points until level 10
    EXPECT_EQ(Chosen(page), (List<int>{3, 3}));
    EXPECT_EQ(page->addExpShowCount, 660);
    page->costExpItemUIContainer.objects[0]->ClickResetExp();
    EXPECT_EQ(Chosen(page), (List<int>{2, 3}));
    page->OnClickBack();
    EXPECT_EQ(Chosen(page), (List<int>{0, 0}));
    page->costExpItemUIContainer.objects[0]->ClickAddExp();    // nobody is fed outside the feeding
    EXPECT_EQ(Chosen(page), (List<int>{0, 0}));
}

TEST_F(Feeding, TakesNothingWithoutCoins) {
    ItemModule->ClearItem(ItemId::Coin);
    ItemModule->AddItem("5301", 1);
    auto page = Open();
    page->costExpItemUIContainer.objects[0]->ClickAddExp();
    page->ClickAddExpConfirm();
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 1);
    EXPECT_EQ(fox->exp, 0);
}

/// Mushrooms stand in for a missing badge, as long as enough are left for the stage itself.
TEST_F(Feeding, TakesMushroomsForWhatIsMissing) {
    ItemModule->AddItem({ItemCount::Of(ItemId::Coin, 1000), ItemCount::Of(ItemId::Mushroom, 8)});
    const auto stage = fox->GetAdvancedItemData();    // 800 coins, 5 mushrooms, a badge that is worth 4
    EXPECT_FALSE(AnimalModule->IsConversionItemEnoughToAdvance(stage, 1));
    ItemModule->AddItem(ItemId::Mushroom, 1);
    EXPECT_TRUE(AnimalModule->IsConversionItemEnoughToAdvance(stage, 1));
}

/// Whoever grows past others stands in front of them in the book. The arrows still lead on from him.
TEST_F(Feeding, ArrowsLeadOnFromWhoeverIsShown) {
    AnimalModule->UnlockAnimal("TanTan");
    const auto otter = AnimalModule->GetAnimalData("TanTan");
    AnimalInfoWindow::ShowAnimal("TanTan");
    AnimalInfoWindow::UnlockAnim({otter, fox});
    AnimalInfoWindow::Instance()->Control()->ClickRightBtn();
    EXPECT_EQ(AnimalModule->GetSelectAnimData_UI(), fox);
}
