/*
 * Checks the building menu as a player meets it: the order of its cards, what a card tells, the
 * way through kinds inside kinds, the sounds, and when it has to go. The fixture fills small
 * config tables first, and Open then builds the menu from a template and switches building mode
 * on. Stock and first-seen marks are set before the list is made, since a card reads them when it
 * loads. Expected texts follow from the fixture's tables, so a changed row there changes the
 * results here.
 */
#include <gtest/gtest.h>
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Screen.h"
#include "player/PlayerModule.h"
#include "resources/Template.h"
#include "save/DataFactory.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellObject.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

namespace {
struct BuildingMenu : testing::Test, ModuleControl {
    BuildingMenu() {
        FillTable<GlobalSettingCfg>("key,value\nIsRuntimeMode,1\nLevelMax,9\n");
        // YuanLiao is the one kind with a parent, so it alone is reached through another kind,
        // ShengChan.
        FillTable<BuildingObject_TagCfg>("BuildingTag,BuildingTagName,ParentTag,BuildingType\nMinJu,小屋,,SceneObject\nShengChan,"
                                         "生产,,SceneObject\nYuanLiao,农田,ShengChan,SceneObject\n");
        FillTable<BuildingObjectSceneInfoCfg>(
            "BuildingId,BuildingName,BuildingTag,FloorSpace\n"
            "hut,棚屋,MinJu,2#2\nhouse,小屋,MinJu,3#3\nhall,大屋,MinJu,4#4\ntower,塔,MinJu,1#1\n2010,农田,YuanLiao,2#2\n");
        // The tower has no price, which the card shows as free; the house alone has livability.
        FillTable<BuildingObject_DataCfg>("BuildingId,NeedItem,Livability\nhut,30,\nhouse,10,4\nhall,20,\ntower,,\n2010,40,\n");
        // UnlockCount -1 lets the player have any number of houses. The hall is the one building
        // whose unlock needs level 5.
        FillTable<BuildingObject_UnlockCfg>(
            "TriggerId,UnlockBuildingId,UnlockLevel,UnlockCount\na,hut,1,2\nb,house,1,-1\nc,hall,5,1\nd,tower,1,1\ne,2010,1,6\n");
    }
    // The mode is set by hand here, so the menu is also told by hand, through UpdateIsActive, to
    // look at it again. The frames run in between let work that waits for a later frame happen.
    void Open() {
        canvas = New<Entity>("Canvas");
        canvas->AddComponent<Canvas>();
        canvas->AddComponent<CanvasScaler>();
        menu = Instantiate(TemplateFromText("<ui><build-menu/></ui>"), canvas)->GetComponent<BuildingSelectList>();
        InputControlModule->isBuildingMode = true;
        Frame::Run(0.1f);
        menu->UpdateIsActive();
    }
    // Reads the ids from the cards in the order of the list, joined by spaces, so that one string
    // compares the whole order.
    string Shown() const {
        string text;
        for (int i = 0; i < menu->buildingObjectSelectUI->Count(); ++i) text += (i ? " " : "") + Card(i)->Building()->BuildingId;
        return text;
    }
    Ref<BuildingObjectSelectItemUI> Card(int index) const {
        return As<BuildingObjectSelectItemUI>(menu->buildingObjectSelectUI->GetItem(index));
    }
    Ref<Entity> canvas;
    Ref<BuildingSelectList> menu;
};
}    // namespace

TEST_F(BuildingMenu, SortsAsThePlayerChoosesAndTheOtherWayRound) {
    PlayerModule->AddBuildingObjectToStorage("hut", 2);
    // A building still marked as new would come first in every order and hide what the sorting
    // itself does.
    DataFactory::Instance()->BuildingFirstSeenDiskData->MarkAsViewed("hut");
    Open();
    menu->OnJumpToBuildingUIByTag("MinJu");
    // hall waits for level 5
    const struct {
        // Default puts hall last because it is locked, and hut behind house and tower because two
        // are owned. House and tower tie there and keep the order of the table. Price the other
        // way round turns only the price: house (10) passes tower (0), while hut stays behind for
        // being owned and hall for being locked. Area puts the largest first: 16, 9, 1, and then
        // the owned hut.
        SelectBuildingSortingType type;
        bool order;
        const char* shown;
    } cases[] = {{SelectBuildingSortingType::Default, true, "house tower hut hall"},
        {SelectBuildingSortingType::Default, false, "hall hut house tower"},
        {SelectBuildingSortingType::Count, true, "hut house tower hall"},
        {SelectBuildingSortingType::Price, true, "tower house hut hall"},
        {SelectBuildingSortingType::Price, false, "house tower hut hall"},
        {SelectBuildingSortingType::Area, true, "hall house tower hut"}};
    for (auto& [type, order, shown] : cases) {
        menu->sortingType = type;
        menu->UpdateShowList(order);
        EXPECT_EQ(Shown(), shown) << NameOf(type) << order;
    }
    DataFactory::Instance()->BuildingFirstSeenDiskData->MarkAsFirstSeen(
        "hall");    // a new one is first, until the menu has closed
    menu->UpdateShowList(true);
    EXPECT_TRUE(StartsWith(Shown(), "hall"));
    // Closing is what marks the new ones as viewed; UpdateShowList had noted hall for that.
    InputControlModule->isBuildingMode = false;
    menu->UpdateIsActive();
    EXPECT_FALSE(DataFactory::Instance()->BuildingFirstSeenDiskData->GetBuildingFirstSeen("hall"));
}

TEST_F(BuildingMenu, TellsPriceStockAndWhatABuildingWaitsFor) {
    PlayerModule->AddBuildingObjectToStorage("hut", 2);
    Open();
    menu->OnJumpToBuildingUIByTag("MinJu");
    const struct {
        // The two huts are in storage, so the card shows none placed of two and no price. The hall
        // may not be had yet, so it shows its condition in place of a price.
        const char *id, *price, *count, *waits;
    } cases[] = {{"hut", "", "0/2", ""}, {"house", "10", "", ""}, {"tower", "免费", "", ""}, {"hall", "", "", "等级5"}};
    for (auto& [id, price, count, waits] : cases) {
        // The cards are sorted, so each is sought by its id; an id in the table must be on show
        // for the search to end.
        int index = 0;
        while (Card(index)->Building()->BuildingId != id) ++index;
        const auto card = Card(index);
        // A hidden part counts as empty whatever its label holds: the house's count label says 0/0
        // while its panel is off.
        const auto shown = [](const Ref<Entity>& part, const Ref<LocalizationLabel>& label) {
            return part->IsActive() ? label->CurrentText() : string();
        };
        EXPECT_EQ(shown(card->needCoinCountObj, card->needCoinCountLabel), price) << id;
        EXPECT_EQ(shown(card->countGo, card->countLabel), count) << id;
        EXPECT_EQ(shown(card->unlockInfoObj, card->unlockInfo), waits) << id;
        EXPECT_EQ(card->needUnlock, *waits != 0) << id;
    }
}

TEST_F(BuildingMenu, OpensOneKindInsideAnotherAndFindsTheWayBack) {
    Open();
    // The farm belongs to YuanLiao, so the menu must open inside ShengChan and offer the way out.
    menu->OnJumpToBuildingUI("2010");
    EXPECT_EQ(Shown(), "2010");
    EXPECT_TRUE(menu->subTagExitBtn->IsActive());
    // The arrow is set a frame after the list has been opened.
    Frame::Run(0.1f);
    EXPECT_TRUE(Card(0)->taskEventTips->IsActive());
    menu->OnClickExitSubTag();
    EXPECT_FALSE(menu->subTagExitBtn->IsActive());
    // Going back shows the upper kinds again but leaves the buildings as they were until another
    // kind is picked.
    EXPECT_EQ(Shown(), "2010");
    menu->buildingTagSelectUI->SetSelectIndex(0);
    EXPECT_EQ(menu->buildingTag, "MinJu");
}

TEST_F(BuildingMenu, MakesCardsOnlyForWhatIsInView) {
    string scene = "BuildingId,BuildingName,BuildingTag,FloorSpace\n", prices = "BuildingId,NeedItem,Livability\n",
           unlocks = "TriggerId,UnlockBuildingId,UnlockLevel,UnlockCount\n";
    // Each has the same size and unlock and differs in price. The tables replace those of the
    // fixture: with its four MinJu buildings still there, the count below would be 204.
    for (int i = 0; i < 200; ++i) {
        scene += Format("b{0},屋{0},MinJu,2#2\n", i);
        prices += Format("b{0},{0},1\n", i);
        unlocks += Format("u{0},b{0},1,9\n", i);
    }
    FillTable<BuildingObjectSceneInfoCfg>(scene);
    FillTable<BuildingObject_DataCfg>(prices);
    FillTable<BuildingObject_UnlockCfg>(unlocks);
    Open();
    menu->OnJumpToBuildingUIByTag("MinJu");
    Frame::Run(0.1f);
    EXPECT_EQ(menu->buildingObjectSelectUI->Count(), 200);
    // The list knows all 200, yet cards exist only for a small part of them.
    EXPECT_LT(menu->FindComponents<BuildingObjectSelectItemUI>(true).Count(), 40);
}

TEST_F(BuildingMenu, SoundsOnlyWhenItIsSeenToOpenOrClose) {
    // Gives one mark for opening and one for closing, x if that sound was played in this very
    // frame, then steps on so that the next call hears only what is new.
    const auto heard = [] {
        string text;
        for (auto key : {AudioKey::Effect_Open_Building, AudioKey::Effect_Close_Building})
            text += AudioModule->framePlayAudioDic.Get(key) == Frame::count ? "x" : "-";
        Frame::Step();
        return text;
    };
    Open();
    const auto thing = New<Entity>("thing")->AddComponent<CellObject>();
    InputControlModule->SetPickUpCellObjects(thing);
    EXPECT_EQ(heard(), "-x");
    InputControlModule->SetPickUpCellObjects(nullptr);
    // Put down and picked up within one frame, the menu opens and closes unheard, because it had
    // closed for a thing in the hand.
    InputControlModule->SetPickUpCellObjects(thing);    // the next one
    EXPECT_EQ(heard(), "--");
    InputControlModule->SetPickUpCellObjects(nullptr);
    // With nothing picked up at once, the opening sound is made up for at the end of the frame.
    Frame::Step();
    EXPECT_EQ(heard(), "x-");
    InputControlModule->SetPickUpCellObjects(thing);
    EXPECT_EQ(heard(), "-x");
}

/// A card of a window that is just closing can still be pressed, when the menu is there again.
TEST_F(BuildingMenu, GoesWhileADesignIsFramedOrPutUp) {
    Open();
    for (const bool isFraming : {true, false}) {
        // Called with a value, both of these set their mode.
        const auto design = [&](bool isOn) {
            isFraming ? InputControlModule->IsLandscapingSelectionMode(isOn)
                      : InputControlModule->IsLandscapingPlacementMode(isOn);
        };
        // On the second round this also checks that leaving the first mode has brought the menu
        // back.
        EXPECT_TRUE(menu->IsOpen());
        design(true);
        EXPECT_FALSE(menu->IsOpen());
        design(false);
    }
}
