/*
 * Checks the fishing gear through the live modules: what fitted items add up to, what levels and
 * purchases cost, how boats and helping animals change things, and when the marks on buttons show.
 * Each test starts from rod 8001 with the equipment saved by SetUp, sets the medal balance it
 * needs and then compares balances, statuses or labels. Within a test the steps build on each
 * other, so a row or call moved elsewhere changes the numbers expected after it. The tests with
 * windows also run frames between opening, tapping and looking.
 */
#include <gtest/gtest.h>
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/KeyRecords.h"
#include "config/animals/AnimalAttributesCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/windows/FishingMarks.h"
#include "fishing/windows/FishingShips.h"
#include "items/ItemModule.h"
#include "items/shop/ShopPurchase.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "resources/Markup.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"

namespace {
struct FishingGear : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        FishingModule->SetRod("8001");
        FishingModule->SaveEquipmentStatus();
    }
    // Adds the difference to the present balance, so the test ends up with exactly count medals
    // whatever it had before. With 49 left, HaveMedals(50) adds 1; with more than count the amount
    // added is negative.
    static void HaveMedals(int count) { ItemModule->AddItem(ItemId::FishingMedal, count - FishingModule->GetCurrentMedal()); }
};
}    // namespace

TEST_F(FishingGear, AddsUpWhatIsFitted) {
    // The rows are cumulative: each one fits a further item and expects the totals of everything
    // in effect by then. The distance goes 20, then 23 with the sinker, then 31 with the planes'
    // 8. On rod 8002 it is 30 of its own plus the same 8, without the sinker's 3.
    const struct {
        const char* shopItemId;
        int count, strength;
        float distance;
        int takeupSpeed;
        float broken;
    } fittings[] = {
        {"8101", 1, 30, 20, 12, 70},     // what everybody begins with
        {"8203", 1, 30, 23, 12, 70},     // a sinker
        {"8301", 3, 30, 31, 12, 70},     // three paper planes fly as far as one
        {"8102", 1, 45, 31, 12, 110},    // another line
        {"8002", 1, 65, 38, 15, 140},    // another rod: line and planes come along, the sinker stays on the old one
    };
    for (auto& [shopItemId, count, strength, distance, takeupSpeed, broken] : fittings) {
        FishingModule->EquipItem(shopItemId, 0, count);
        const auto sum = FishingModule->GetFishingEquipmentStatus();
        EXPECT_EQ(sum->strength, strength) << shopItemId;
        EXPECT_EQ(sum->throwDistance, distance) << shopItemId;
        EXPECT_EQ(sum->takeupSpeed, takeupSpeed) << shopItemId;
        EXPECT_EQ(sum->brokenValue, broken) << shopItemId;
        EXPECT_TRUE(FishingModule->GetSkillStatus(shopItemId)) << shopItemId;
    }
    // The sinker was fitted to rod 8001, so it has no effect while 8002 is in hand.
    EXPECT_FALSE(FishingModule->GetSkillStatus("8203"));
    // Planes come off one at a time. The skill holds while at least one is left, and only the last
    // one takes its 8 off the distance, from 38 to 30.
    for (const int left : {2, 1, 0}) {
        FishingModule->CancelTempItem(ItemCount::Of("8301", 1));
        EXPECT_EQ(FishingModule->GetEquippedTempItemCount("8301"), left);
        EXPECT_EQ(FishingModule->GetSkillStatus("8301"), left > 0);
    }
    EXPECT_EQ(FishingModule->GetFishingEquipmentStatus()->throwDistance, 30);
}

TEST_F(FishingGear, EachLevelOfALineCostsMore) {
    // One medal short of all five levels: the first four take 100, and the 49 left do not pay for
    // the fifth at 50.
    HaveMedals(149);
    int levels = 0;
    while (FishingModule->LevelUpItem("8101", false)) ++levels;
    EXPECT_EQ(levels, 4) << "10 + 20 + 30 + 40, and 50 for the last one";
    // Tops the remaining 49 up to 50, which the last level then uses up entirely.
    HaveMedals(50);
    EXPECT_TRUE(FishingModule->LevelUpItem("8101", false));
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 0);
    EXPECT_EQ(FishingModule->GetFishingLinesStatus("8101")->brokenValue, 60);
    EXPECT_EQ(FishingModule->GetFishingLineStrength(), 90) << "with the rod's 30";
    // With plenty of medals a refusal can only mean that the top level is reached; the price of a
    // further level is then 0.
    HaveMedals(1000);
    EXPECT_FALSE(FishingModule->LevelUpItem("8101", false));
    EXPECT_EQ(FishingModule->GetLevelUpNeedCurrencyCount("8101"), 0);
}

TEST_F(FishingGear, IsPaidOnce) {
    HaveMedals(300);
    // A line is owned once and for all: the first call takes 90 from 300, the second takes
    // nothing.
    for (int i = 0; i < 2; ++i) FishingModule->CheckBuy("8102", 1);
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 210);
    // Hooks can be bought again and again, so here it is the balance that stops the second call:
    // two cost 120, and only 90 are left after the first.
    for (int i = 0; i < 2; ++i) FishingModule->CheckBuy("8304", 2);
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 90) << "120 for two hooks, and no more than that is there";
    EXPECT_EQ(ItemModule->GetItemCount("8304"), 2);
}

TEST_F(FishingGear, MayAlsoComeFromTheIslandsShop) {
    // Gives the shop row's reason for being closed, as the player reads it; an empty string means
    // that it can be bought.
    const auto whyNot = [](const char* id) { return ShopItemCfg::Instance()->GetData(id)->WhyClosed(); };
    HaveMedals(400);
    ItemModule->AddItem("8001", 1);
    ItemModule->AddItem("8101", 1);
    FishingModule->SetRunningQuest("FQ7");    // asks for the second rod
    EXPECT_EQ(whyNot("Gear_8003"), "需要桐木钓竿") << "he could not fit it";
    // Buying in the island's shop has to end the running quest just as buying at sea would. The
    // balance shows both sides: 120 go for the rod and 40 come in, so 400 becomes 320.
    ShopPurchase::Start("Gear_8002", CfgShopType::NormalShop, 1);
    EXPECT_FALSE(FishingModule->GetIsRunningQuest("FQ7"));
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 400 - 120 + 40);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::CollectFishingRod), 1);
    EXPECT_EQ(whyNot("Gear_8003"), "");
    // Bought through the fishing module this time, and the island's shop must know of it too.
    FishingModule->CheckBuy("8102", 1);
    EXPECT_EQ(whyNot("Gear_8102"), "已拥有");
}

TEST_F(FishingGear, ABoatIsBoughtOnce) {
    // One medal less than the boat's price of 60, so the first attempt must leave the balance
    // alone.
    HaveMedals(59);
    FishingShipWindow::Instance()->Show();
    Frame::Run(0.5f);
    const auto boat = FishingShipWindow::Instance()->Asset()->FindComponent<FishingShipUnitSelectUI>()->GetListAT()[0];
    // Taps the button and confirms up to two alerts in a row, since confirming one may open
    // another. If none is open, nothing is confirmed, so the same steps serve for the refused and
    // the successful purchase.
    const auto buy = [&] {
        boat->OnClickBuyOrEquip();
        for (int i = 0; i < 2; ++i)
            if (AlertWindow::Instance()->IsOpen()) AlertWindow::Instance()->OnConfirm();
        Frame::Run(0.5f);
    };
    buy();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 59);
    EXPECT_FALSE(FishingShipWindow::HasSomethingToBuy());
    HaveMedals(130);
    EXPECT_TRUE(FishingShipWindow::HasSomethingToBuy());    // the task for a boat leads here now
    Shots::Keep("boats");
    EXPECT_EQ(boat->priceLabel->SdfText()->color, *PaletteColor("white")) << "on a dark button";
    buy();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 70);
    EXPECT_EQ(FishingModule->GetUnlockedFishingShips(), List<string>{"8501"});
    EXPECT_EQ(FishingModule->GetUnlockedAreas(), List<string>{"Shore"});
    EXPECT_EQ(ItemModule->GetItemCount("8501"), 1);
    EXPECT_EQ(boat->priceLabel->CurrentText(), "装备");
    // 70 medals are left, yet the hint goes out: the boat just bought no longer counts.
    EXPECT_FALSE(FishingShipWindow::HasSomethingToBuy());
    EXPECT_FALSE(boat->buyBtn->IsActive());    // nobody steps aboard on land
    Shots::Keep("bought");

    FishingShipWindow::Instance()->Close();
    Frame::Run(0.5f);
    // Taken away while the window is closed, so the price can only come back if Show reads the
    // ownership anew.
    FishingModule->RemoveShip("8501");
    FishingShipWindow::Instance()->Show();
    EXPECT_EQ(boat->priceLabel->CurrentText(), "60");
}

TEST_F(FishingGear, FriendsHelpAsLongAsTheyCan) {
    AnimalModule->Init();
    AnimalModule->UnlockAnimal("XiaoHu");
    const auto friendly = AnimalModule->GetAnimalData("XiaoHu");
    // Unlocking the same slot twice must still leave room for one helper, not two.
    for (int i = 0; i < 2; ++i) FishingModule->UnlockAnimalSlot("1");
    EXPECT_EQ(FishingModule->GetCanHelpAnimalMaxCount(), 1);
    EXPECT_TRUE(FishingModule->CheckIsSlotEmpty("1"));
    // The distance without a helper, against which the later ones are measured.
    const float alone = FishingModule->GetThrowDistance(1);
    FishingModule->SetHelpingAnimal("1", "XiaoHu");
    // The helper's share is a percentage: with a share of 5, a distance of 20 becomes 21.
    const float share =
        friendly->GetFishingAttribute(AnimalAttributeType::Power, false) * friendly->LevelVO()->LevelFishThrowDistance;
    EXPECT_GT(share, 0);
    EXPECT_FLOAT_EQ(FishingModule->GetThrowDistance(1), alone * (1 + share / 100));
    const int times = FishingModule->GetAnimalCanHelpMaxTimes("XiaoHu");
    EXPECT_GT(times, 0);
    // Two calls more than he can manage, to show that the count stops at his maximum.
    for (int i = 0; i < times + 2; ++i) FishingModule->AddAnimalHelpedTimes();
    EXPECT_EQ(FishingModule->GetAnimalHelpedTimes("XiaoHu"), times);
    EXPECT_EQ(FishingModule->GetThrowDistance(1), alone) << "he is tired";
    EXPECT_GT(FishingModule->GetAnimalBonusValue(AnimalAttributeType::Power, true, false, true), 0) << "and still shown";
    FishingModule->ResetAnimalHelpedTimes();
    EXPECT_GT(FishingModule->GetThrowDistance(1), alone);
}

// ---- marks on buttons

/// A component as a template has it: its fields are there before it is enabled.
template <class T> static Ref<T> Marked(Ref<Entity> T::* mark) {
    // The entity is switched off before the component is added, so enabling waits until the mark
    // is in place. The caller sets any further fields and then activates the entity itself.
    auto button = New<Entity>("button");
    button->SetActive(false);
    auto made = button->AddComponent<T>();
    (*made).*mark = New<Entity>("mark");
    return made;
}
TEST_F(FishingGear, AClosedButtonSaysSo) {
    int taps = 0;
    const auto lock = Marked(&FishingButtonUnlockState::notUnlock);
    lock->unlockId = "Fishing_Bait";
    lock->onClick += {nullptr, [&taps] { ++taps; }};
    lock->entity->SetActive(true);
    // Closed comes first, so the tap count must stay 0, then reach 1 with the single tap after
    // opening. The mark has to follow SetUnlock without the button being enabled again.
    for (const bool isOpen : {false, true}) {
        ObjectStateModule->SetUnlock("Fishing_Bait", isOpen);
        EXPECT_EQ(lock->notUnlock->IsActive(), !isOpen);
        lock->OnClick();
        EXPECT_EQ(taps, int(isOpen));
    }
}
TEST_F(FishingGear, AMarkTellsWhatCouldBeBetter) {
    // The first tip keeps its default item type and looks at all gear; the second looks at rods
    // alone.
    const auto all = Marked(&FishingItemUpgradeTip::child), rod = Marked(&FishingItemUpgradeTip::child);
    rod->ItemType = FishingUpgradeItemType::Rod;
    for (auto& tip : {all, rod}) tip->entity->SetActive(true);
    EXPECT_FALSE(all->child->IsActive());
    HaveMedals(150);
    // After each level the mark must agree with whether the next one can be paid, so it has to
    // follow both the balance and the level.
    while (FishingModule->LevelUpItem("8001", false))
        EXPECT_EQ(rod->child->IsActive(), FishingModule->IsCanLevelUpItem("8001", false));
    // Ten medals pay for the first level of the line but do nothing for a rod at its top level,
    // which tells the two tips apart.
    HaveMedals(10);
    EXPECT_FALSE(rod->child->IsActive()) << "it is as good as it gets";
    EXPECT_TRUE(all->child->IsActive()) << "the line is not";
}
