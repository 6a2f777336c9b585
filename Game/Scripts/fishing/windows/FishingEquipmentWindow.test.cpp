/*
 * Plays through the gear windows as a player would, calling the click handlers and then reading
 * labels, panels, medals and the bag. Each test starts from the fixture's 1000 medals, so a
 * balance checked later is 1000 minus what was really charged. Settle lets frames run wherever a
 * window or a hint needs time to appear. Many clicks are made once too often on purpose, to show
 * that a full, owned or empty thing neither costs nor changes anything. Pictures are kept along
 * the way through Shots.
 */
#include "fishing/windows/FishingEquipmentWindow.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/KeyRecords.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/windows/FishingFriends.h"
#include "fishing/windows/FishingGadgets.h"
#include "fishing/windows/FishingItemWindow.h"
#include "fishing/windows/FishingParts.h"
#include "fishing/windows/FishingproduceWindow.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/IdUnlockBtn.h"

namespace {
struct GearWindows : testing::Test, SeaGround {
    // The balances in the tests count down from this sum, so another amount here would break their
    // numbers.
    GearWindows() { ItemModule->AddItem(ItemId::FishingMedal, 1000); }
    // Asks the window anew at each call and holds no reference between steps.
    static Ref<FishingEquipmentUIControl> Gear() { return FishingEquipmentWindow::Instance()->Control(); }
    static void Settle() { Frame::Run(0.5f); }
    template <class T> static Ref<T> Entry(const Ref<GameSelectUI>& list, int index) { return As<T>(list->GetItem(index)); }
};
}    // namespace

TEST_F(GearWindows, TheRodPageFollowsWhatIsFitted) {
    FishingEquipmentWindow::Instance()->ShowRod();
    Settle();
    const auto parts = Gear()->fishingTempItemSelectUI;
    EXPECT_EQ(Gear()->rodName->CurrentText(), "竹钓竿");
    EXPECT_EQ(Gear()->lineName->CurrentText(), "麻线");
    EXPECT_EQ(parts->Count(), 1);
    EXPECT_TRUE(parts->GetListAT()[0]->GetIData()->emptySlot);
    // Walks the line through its five levels. At level 3 the price reads 30 before the click;
    // after it three marks are lit and the value is 70 + 4 * 3 = 82.
    for (const int level : {1, 2, 3, 4, 5}) {
        EXPECT_TRUE(Gear()->canLineLevelUpGo->IsActive());
        EXPECT_EQ(Gear()->lineLevelUpCurrencyLabel->CurrentText(), Text(level * 10));
        Gear()->OnClickAddLineLevel();
        EXPECT_EQ(Gear()->lineLevelUpSelectUI->GetListAT().Where([](auto& mark) { return mark->GetIData()->isUpgraded; }).Count(),
            level);
        EXPECT_EQ(Gear()->lineLevelUpValueLabel->CurrentText(), Text(70 + 4 * level));
    }
    EXPECT_TRUE(Gear()->lineFullLevelGo->IsActive());
    // A click too many at full level. The five upgrades cost 10 + 20 + 30 + 40 + 50 = 150, and
    // 1000 - 150 = 850 shows that the sixth took nothing.
    Gear()->OnClickAddLineLevel();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 850);
    FishingEquipmentWindow::Instance()->ShowShip();    // it is open: the page stays
    EXPECT_EQ(Gear()->tagSelectUI->SelectItemAT()->equipmentType, FishingEquipmentType::Rod);

    // The rod goes first because the part needs a place on it. Nothing is reopened or settled
    // before the checks, so the open page has to follow the change by itself: two places now, the
    // first one filled.
    for (auto gear : {"8002", "8203"}) {
        FishingModule->CheckBuy(gear, 1);
        FishingModule->EquipItem(gear, 0, 1);
    }
    EXPECT_EQ(Gear()->rodName->CurrentText(), "桐木钓竿");
    EXPECT_EQ(parts->Count(), 2);
    EXPECT_FALSE(parts->GetListAT()[0]->GetIData()->emptySlot);
    Shots::Keep("gear_rod");
}

TEST_F(GearWindows, HintsComeOneByOneAndAgainWhenAsked) {
    FishingEquipmentWindow::Instance()->ShowRod();
    const auto control = Gear()->entity->Parent()->FindComponent<TutorialUIControl>(true);
    // Joins the names of all hints in view. Two at once would give "a,b" and fail the comparison
    // with one name, and none gives an empty text.
    const auto seen = [&] {
        Settle();
        return Join(control->childTutorials.Where([](auto& hint) {
            return hint->activeChild->IsActiveInScene();
        }).Select([](auto& hint) { return hint->stepName; }),
            ",");
    };
    // The second round proves the reset button: it passes only if all three hints come back in the
    // same order after they have been ended.
    for (int time = 0; time < 2; ++time) {
        for (const int step : {0, 1, 2}) {
            EXPECT_EQ(seen(), control->childTutorials[step]->stepName);
            control->childTutorials[step]->OnClickEnd();
        }
        EXPECT_EQ(seen(), "");
        control->resetBtn->onClick();
    }
}

TEST_F(GearWindows, TheLessonAboutBoatsWaitsForThem) {
    FishingEquipmentWindow::Instance()->ShowRod();
    Settle();
    const auto isHeard = [] { return TutorialModule->CheckIsInTutorial(TutorialId::Tutorial_Fishing_BuyShip); };
    // The lesson is checked before each hint is ended, so it must stay silent after none, one and
    // two of them, and start only once the third is done.
    for (const int step : {0, 1, 2}) {
        EXPECT_FALSE(isHeard());
        Gear()->entity->Parent()->FindComponent<TutorialUIControl>(true)->childTutorials[step]->OnClickEnd();
        Settle();
    }
    EXPECT_TRUE(isHeard());
}

TEST_F(GearWindows, RodsAreBoughtOneAfterTheOther) {
    FishingEquipmentWindow::Instance()->ShowRod();
    Gear()->OnClickRodIcon();
    Settle();
    const auto list = FishingItemWindow::Instance()->Control()->gameSelectUI;
    // The buttons expected on one rod. All four false stands for the rod in use, which offers no
    // way to take it off, only to fit another instead.
    struct Row {
        bool equip, unEquip, buy, cannotBuy;
    };
    // Compares as many rods as there are rows, from the top of the list; the index is printed on
    // failure to tell which rod was wrong.
    const auto look = [&](std::initializer_list<Row> rows) {
        int i = 0;
        for (auto& row : rows) {
            const auto rod = list->GetListAT()[i];
            EXPECT_EQ(rod->equipBtn->IsActive(), row.equip) << i;
            EXPECT_EQ(rod->unEquipBtn->IsActive(), row.unEquip) << i;
            EXPECT_EQ(rod->buyBtn->IsActive(), row.buy) << i;
            EXPECT_EQ(rod->cannotBuyTip->IsActive(), row.cannotBuy) << i;
            ++i;
        }
    };
    // The first rod is in use, the second is for sale, and the third waits until the second is
    // owned.
    look({{false, false, false, false}, {false, false, true, false}, {false, false, false, true}});
    EXPECT_EQ(list->GetListAT()[2]->cannotBuyLabel->CurrentText(), "需要桐木钓竿");
    // The second click falls on a rod already owned. The balance drops by 120 in all, from 1000 to
    // 880.
    for (int i = 0; i < 2; ++i) list->GetListAT()[1]->OnClickBuy();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 880);
    // Owning the second rod is enough to put the third on sale; it need not be fitted first.
    look({{false, false, false, false}, {true, false, false, false}, {false, false, true, false}});
    list->GetListAT()[1]->OnClickEquip();
    EXPECT_EQ(FishingModule->GetCurrentFishingRodId(), "8002");
    // Fitting the second rod frees the first, which now offers to be fitted again.
    look({{true, false, false, false}, {false, false, false, false}, {false, false, true, false}});
    Shots::Keep("gear_rods");
}

TEST_F(GearWindows, GadgetsAreTakenAlongAndPutBack) {
    FishingEquipmentWindow::Instance()->ShowProp();
    Settle();
    const auto page = FishingEquipmentWindow::Instance()->Asset()->FindComponent<FishingEquipmentView_Prop>();
    const auto plane = [&] { return page->selectUI->GetListAT().Find([](auto& one) { return one->itemId == "8301"; }); };
    const auto carried = [&] { return page->equippedSelectUI->GetListAT()[0]; };
    EXPECT_TRUE(plane()->equipMaskBtn->IsLock()) << "he has none";
    // Three of them cost 36 together, hence 964. Unlike a rod, a gadget that is used up can be
    // bought again and again.
    for (int i = 0; i < 3; ++i) plane()->OnClickBuy();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 964);
    // One click takes along the whole stock of three, not a single piece.
    plane()->OnClickEquip();
    EXPECT_EQ(carried()->GetIData()->itemCount->Count, 3);
    plane()->OnClickBuy();    // the fourth comes along
    EXPECT_EQ(carried()->GetIData()->itemCount->Count, 4);
    // Read after the fourth plane, so that the difference below belongs to the bulb alone.
    const int medals = FishingModule->GetCurrentMedal();
    const auto bulb = page->selectUI->GetListAT().Find([](auto& one) { return one->itemId == "8305"; });
    for (int i = 0; i < 2; ++i) bulb->OnClickBuy();
    EXPECT_EQ(FishingModule->GetCurrentMedal(), medals - 20) << "it lasts for ever";
    EXPECT_FALSE(bulb->priceLabel->entity->IsActiveInScene());
    Shots::Keep("gear_gadgets");
    // A click on a carried gadget puts it back. The place then counts -1, which marks it as empty
    // and is not the same as a count of zero.
    carried()->OnClick();
    EXPECT_EQ(carried()->GetIData()->itemCount->Count, -1);
    carried()->OnClick();    // there is nothing
    // All four are back in the bag, and the click on the empty place has added none.
    EXPECT_EQ(ItemModule->GetItemCount("8301"), 4);

    // Tries to buy and take along every offer in turn; the places run out at four, and the offers
    // after that must be turned away.
    for (auto& offer : page->selectUI->GetListAT()) {
        offer->OnClickBuy();
        offer->OnClickEquip();
    }
    EXPECT_EQ(FishingModule->GetEquippedTempItems().Count(), 4) << "there is no more room";
    // The first offer took the first place in the loop above. One more of it joins those already
    // there, 1 + 1 = 2, although no place is free.
    page->selectUI->GetListAT()[0]->OnClickBuy();
    EXPECT_EQ(carried()->GetIData()->itemCount->Count, 2) << "but for another of those";
}

TEST_F(GearWindows, AFreePlaceOfTheRodTakesAPart) {
    auto param = New<FishingItemWindowV2Param>();
    param->type = FishingWindowTypeEnum::SlotItem;
    FishingItemWindowV2::Instance()->Show(param);
    Settle();
    const auto list = FishingItemWindowV2::Instance()->Control()->selectUI;
    const auto part = [&](int index) { return list->GetListAT()[index]; };
    EXPECT_EQ(part(2)->singleBtnLabel->CurrentText(), "30");
    // One button does three things in turn: it buys at 30, then fits the part, then takes it off.
    // Its label names what the next click will do.
    for (auto words : {"装备", "卸下"}) {
        part(2)->OnClickBuyAndEquip();
        EXPECT_EQ(part(2)->singleBtnLabel->CurrentText(), words);
    }
    // The only place is taken by the other part, so this click must not even buy. The balance at
    // the end, 1000 - 30 = 970, confirms that just one part was paid for.
    part(0)->OnClickBuyAndEquip();
    EXPECT_EQ(ItemModule->GetItemCount("8201"), 0) << "the first rod has one place";
    Shots::Keep("gear_parts");
    part(2)->OnClickBuyAndEquip();
    EXPECT_EQ(part(2)->singleBtnLabel->CurrentText(), "装备");
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 970);
}

TEST_F(GearWindows, FriendsSitDownAndHelp) {
    for (auto unitId : {"XiaoHu", "TanTan"}) AnimalModule->UnlockAnimal(unitId);
    FishingEquipmentWindow::Instance()->ShowAnimal();
    Settle();
    const auto page = FishingEquipmentWindow::Instance()->Asset()->FindComponent<FishingEquipmentView_Animal>();
    const auto seat = [&](int index) { return page->selectUI->GetListAT()[index]; };
    // With no seat open, the click must end in the seat itself and not open the choice of friends.
    seat(0)->OnClick();
    EXPECT_FALSE(AnimalGroupSelectWindow::Instance()->IsOpen()) << "there is no seat for anybody";
    // Opens the first seat directly in the saved data, with nobody in it. The event is then posted
    // by hand, which makes the page load its seats again.
    FishingModule->FishingDiskData()->SetUnlockedAnimalSlot("1", "");
    FishingModule->FishingEvent->PostEvent(FishingEventName::FishingAnimalsChanged);
    EXPECT_TRUE(seat(0)->emptyPanel->IsActive());
    EXPECT_TRUE(seat(1)->lockPanel->IsActive());
    seat(1)->OnClickUnlock();
    EXPECT_TRUE(seat(1)->lockPanel->IsActive()) << "he is no master yet";
    // Helpers on the left, open seats on the right; the refused unlock has not raised the right
    // number.
    EXPECT_EQ(page->groupNumberLabel->CurrentText(), "协助人数 0/1");
    seat(0)->OnClick();
    Settle();
    Shots::Keep("gear_who_helps");
    AnimalGroupSelectWindow::Instance()->Control()->CheckGroupAnimal("TanTan");
    // Saving the group is what seats the friend. The page behind is not reopened, so the seat, the
    // count and the sums must all refresh on their own.
    AnimalGroupSelectWindow::Instance()->Control()->SaveGroup();
    Settle();
    EXPECT_TRUE(seat(0)->infoPanel->IsActive());
    EXPECT_EQ(seat(0)->unitId, "TanTan");
    EXPECT_EQ(page->groupNumberLabel->CurrentText(), "协助人数 1/1");
    EXPECT_NE(page->strengthLabel->CurrentText(), "+0%");
    Shots::Keep("gear_friends");
}

TEST_F(GearWindows, TwoCushionsAreNotThree) {
    // Lifts the fishing level far enough that only the cushions can still hold a seat back.
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 50 * BuiltInGameModule->GetLevelUpNeedExp(BuiltInGameId::Fishing));
    ItemModule->AddItem("8601", 2);
    FishingEquipmentWindow::Instance()->ShowAnimal();
    Settle();
    const auto seats = FishingEquipmentWindow::Instance()->Asset()->FindComponent<FishingEquipmentView_Animal>()->selectUI;
    // Both seats were loaded while two cushions lay in the bag. The first unlock leaves one, so
    // the other seat must be judged again at the click, not by what it knew when it was loaded.
    for (const int place : {1, 2}) seats->GetListAT()[place]->OnClickUnlock();    // one costs one, the next two
    Settle();
    EXPECT_TRUE(FishingModule->CheckIsAnimalSlotUnlocked("2"));
    EXPECT_FALSE(FishingModule->CheckIsAnimalSlotUnlocked("3"));
    // The refusal has to be told to the player as well, so the text is searched for among the
    // messages in view.
    EXPECT_TRUE(TopMiddleMessage::This()->FindComponents<TextUI>().Any(
        [](auto& line) { return line->textUI->CurrentText() == "未达到解锁条件"; }));
}

TEST_F(GearWindows, ScatteredBaitIsChargedOnce) {
    FishingproduceWindow::Instance()->Show();
    Settle();
    Shots::Keep("gear_no_bait");
    ItemModule->AddItem("8401", 3);
    ItemModule->AddItem("8402", 1);
    const auto control = FishingproduceWindow::Instance()->Asset()->FindComponent<FishingProduceUIControl>();
    const auto farness = [&] { return control->resultFishSelectUI->GetListAT()[0]->appearDistance->CurrentText(); };
    EXPECT_EQ(control->fishingProduceSelectUI->Count(), 2);
    // The first bait reads as very far, the second brings the fish a step nearer, and the third
    // changes nothing that the label shows.
    for (auto far : {"很远", "较远", "较远"}) {
        control->OnClickEquipBaitGroup();
        EXPECT_EQ(farness(), far);
    }
    // The three clicks used up the first kind, so only the other is still on offer.
    EXPECT_EQ(control->fishingProduceSelectUI->Count(), 1);
    EXPECT_EQ(FishingModule->GetBaitProduceCount("8401"), 3) << "also the last one, which leaves the list";
    EXPECT_EQ(FishingModule->GetBaitGroups(), List<string>{"8401"});
    Shots::Keep("gear_bait");
    // Two baits stay in the group and one returns to the bag. Starting must leave that one alone,
    // since the others were already taken from the bag when they were put in.
    control->resultSelectUI->GetListAT()[0]->OnClick();    // one comes back
    EXPECT_EQ(ItemModule->GetItemCount("8401"), 1);
    control->OnClickStart();
    Settle();
    EXPECT_EQ(ItemModule->GetItemCount("8401"), 1);
    EXPECT_EQ(FishingModule->GetSceneFishAreas("Fish_1106").Count(), 1) << "it always comes";
    EXPECT_FALSE(FishingproduceWindow::Instance()->IsOpen());
    FishingproduceWindow::Instance()->Show();
    Settle();
    control->OnClickStart();    // nothing lies in the water
    EXPECT_TRUE(FishingproduceWindow::Instance()->IsOpen());
}
