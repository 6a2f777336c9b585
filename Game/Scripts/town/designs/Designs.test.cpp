/*
 * Tests the designs and layouts of the town from the geometry of the selection frame to putting
 * buildings up for coins. The early cases work on bare data, while those that touch stock, coins
 * or houses call Town::Load first to have an island to act on. Several feed in oversized or broken
 * data and check that the result stays small enough for a save. The expected numbers are worked by
 * hand, so they also document rounding, limits and the form of share codes.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "save/DataFactory.h"
#include "town/build/BuildingGroup.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildSkinUI.h"
#include "town/build/ui/BuildingOffer.h"
#include "town/designs/BlueprintWindow.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingModule.h"
#include "town/designs/LandscapingTool.h"
#include "town/designs/SceneBuildBlueprintModule.h"
#include "town/designs/SharedLayout.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"

namespace {
struct Designs : testing::Test, ModuleControl {
    // Makes an object that has no id of its own yet. It is moved to its place at once, since the
    // groups built from it are put up where they stand.
    static Ref<CellObject> Provisional(const string& id, Point2D cell, Vector2 offset = Vector2(0)) {
        auto object = SceneBuildModule->CreateDynamicCellObject(id, "", cell, "", offset);
        object->UpdateToPosition();
        return object;
    }
    // The layout is present but empty, which is enough for keeping a favourite, though
    // KeepWhatIsSound refuses it.
    static Ref<LandscapingData> Design(const string& name, const string& creator) {
        auto design = New<LandscapingData>();
        design->landscapingName = name;
        design->creatorUserId = creator;
        design->buildingSaveData = New<BuildingSaveData>();
        return design;
    }
};
}    // namespace

TEST_F(Designs, PullTheFrameByItsCorners) {
    // The fields are point, size and offset: a frame of 10 by 10 cells at (5, 5), exactly on the
    // grid.
    const LandscapingArea at{{5, 5}, {10, 10}, {0, 0}};
    const struct {
        int corner;
        Vector2 way;
        Point2D point;
        // Corner -1 moves the whole frame: 5 + 2.3 = 7.3 becomes cell 7 and offset 0.3. Halves go
        // to the even cell, so 2.5 gives 2 with 0.5, and 3.5 gives 4 with -0.5. Corner 0 moves the
        // point and keeps the far side at 15: 8 + 7. Corner 1 moves the left edge by -2 and the
        // upper side by 1, giving 12 by 11. Corner 3 changes the size alone, which stops at 1 by
        // 1, and a NAN in the way leaves the frame as it was.
        Vector2 offset, size;
    } cases[] = {{-1, {2.3f, -0.6f}, {7, 4}, {0.3f, 0.4f}, {10, 10}}, {-1, {-2.5f, -1.5f}, {2, 4}, {0.5f, -0.5f}, {10, 10}},
        {0, {3, 3}, {8, 8}, {0, 0}, {7, 7}}, {1, {-2, 1}, {3, 5}, {0, 0}, {12, 11}}, {3, {-20, -20}, {5, 5}, {0, 0}, {1, 1}},
        {3, {NAN, 1}, {5, 5}, {0, 0}, {10, 10}}};
    for (auto& [corner, way, point, offset, size] : cases) {
        const auto moved = LandscapingTool::CalculateSelectionByControlPoint(at, corner, way);
        EXPECT_EQ(moved.point, point) << corner;
        EXPECT_NEAR(glm::distance(moved.offset, offset), 0, 1e-4) << corner;
        EXPECT_NEAR(glm::distance(moved.size, size), 0, 1e-4) << corner;
    }
}

TEST_F(Designs, KeepNeighboursThatStandHalfACellApart) {
    auto layout = New<BuildingSaveData>();
    // 13.0 and 13.5 both fall in cell 13 and differ only in their offset, so anything that told
    // the fences apart by cell alone would lose one of the three.
    for (float x : {12.5f, 13.0f, 13.5f}) {
        auto fence = New<DynamicCellObjectSaveData>();
        fence->buildingObjectId = "4401";
        fence->point = {int(x), 25};
        fence->offset = {x - float(int(x)), 0};
        layout->SetDynamicCellObjectSaveData(Text(x), fence);
    }
    // The area itself stands half a cell off the grid, so the fences' own halves and the area's
    // half have to be combined without rounding two fences together.
    LandscapingTool::NormalizeBuildingDataToLocalCoordinates({{10, 20}, {9, 8}, {0.5f, 0}}, *layout);
    EXPECT_EQ(layout->dynamicCellObjectSaveDatas.Count(), 3);
    EXPECT_EQ(layout->dynamicCellObjectSaveDatas.Get("13")->point, (Point2D{1, 3}));
    EXPECT_NEAR(layout->Offset.x, 0.75f, 1e-4);
    EXPECT_NEAR(layout->Offset.y, 0, 1e-4);
}

TEST_F(Designs, OfOthersAreKeptOnceAndAsCopies) {
    const auto theirs = Design("小路", "slate");
    // A player's own design can't become a favourite, which is why this one carries her own user
    // id.
    EXPECT_FALSE(LandscapingModule->FavoriteLandscaping(Design("小路", PlayerModule->GetWendleGameUserId())));
    EXPECT_TRUE(LandscapingModule->FavoriteLandscaping(theirs));
    EXPECT_FALSE(LandscapingModule->FavoriteLandscaping(theirs));
    const auto kept = LandscapingModule->GetFavoriteLandscapingData()[0], another = Design("小路", "slate");
    // The kept copy has a new id, yet it is found by the id of the design it was taken from.
    EXPECT_EQ(LandscapingModule->GetLandscapingData(theirs->landscapingUId), kept) << "also when she shares it no more";
    EXPECT_FALSE(LandscapingModule->KeptCopyOf(another)) << "she has two of that name";
    // Without originalUId the match falls back on what the designs hold. Both layouts are still
    // empty here, so the copy is recognised; once another gains a building it no longer matches,
    // though name and creator are the same.
    kept->originalUId.clear();
    EXPECT_EQ(LandscapingModule->KeptCopyOf(theirs), kept) << "older copies don't know their number";
    another->buildingSaveData->SetDynamicCellObjectSaveData("1", New<DynamicCellObjectSaveData>());
    EXPECT_FALSE(LandscapingModule->KeptCopyOf(another)) << "nor do they know another one of that name";
    EXPECT_NE(kept->landscapingUId, theirs->landscapingUId);
    EXPECT_NE(kept->buildingSaveData, theirs->buildingSaveData);
    EXPECT_FALSE(LandscapingModule->SetLandscapingShareStatus(kept->landscapingUId, true).Result());

    const HeardLog log{"TopMiddleMessage"};    // there is no screen to tell it on
    // An empty id means refusal: ten designs are made and only the eleventh fails. With no name
    // given, each gets a numbered one, so the last is the tenth.
    for (int i = 1; i <= 11; ++i)
        EXPECT_EQ(LandscapingModule->CreateLandscapingFromSelection("", "", New<BuildingSaveData>(), "", 8, 8).empty(), i > 10);
    EXPECT_EQ(LandscapingModule->GetMyLandscapingData().Last()->landscapingName, "布景10");
}

TEST_F(Designs, FromOutsideBringOnlyWhatAnIslandCanHold) {
    auto layout = New<BuildingSaveData>();
    auto add = [&](const string& uid, const string& id, Point2D cell, float offset) {
        auto record = New<DynamicCellObjectSaveData>();
        record->buildingObjectId = id;
        record->point = cell;
        record->offset = {offset, 0};
        layout->SetDynamicCellObjectSaveData(uid, record);
    };
    // The one record that should survive. Each of the next four breaks a single rule: an unknown
    // building, a cell off the island, an endless offset and an id a million characters long.
    add("good", "4101", {40, 40}, 0.5f);
    add("unknown", "nothing", {40, 40}, 0);
    add("beyond", "4101", {4000, 40}, 0);
    add("endless", "4101", {40, 40}, INFINITY);
    add(string(1'000'000, '7'), "4101", {40, 40}, 0);
    // A hundred fences on one cell test the limit per place, and fifty ships spread over different
    // cells test the limit per kind.
    for (int i = 0; i < 100; ++i) add(Format("heap{0}", i), "4401", {50, 50}, 0);
    for (int i = 0; i < 50; ++i) add(Format("port{0}", i), BuildingObjectId::Ships, {50 + i, 10}, 0);
    layout->dynamicCellObjectSaveDatas.Get("good")->buildingSkinId = string(1'000'000, 's');
    layout->buildingName = layout->code = string(1'000'000, 'n');
    for (int i = 0; i < 200'000; ++i) layout->groundCornerRotate[Format("({0},{1})", i, -i)] = i;
    auto ground = layout->groundObjectSaveDatas.Add(GroundObjectSaveData::Make(string(1'000'000, 'g'), {40, 40}));
    ground->SetBlendData(string(1'000'000, 'l'), GroundId::Road);
    const auto kept = SharedLayout::CopyWhatFits(*layout);
    // RemoveWhere both counts and removes, so after these two calls only the records added by hand
    // could be left for the check of the keys.
    EXPECT_EQ(kept->dynamicCellObjectSaveDatas.RemoveWhere([](auto& uid, auto&) { return uid.starts_with("heap"); }), 10);
    EXPECT_EQ(kept->dynamicCellObjectSaveDatas.RemoveWhere([](auto& uid, auto&) { return uid.starts_with("port"); }), 11)
        << "each has three ships";
    EXPECT_EQ(Join(kept->dynamicCellObjectSaveDatas.Keys(), ","), "good");
    // The oversized base ground is dropped or replaced, but the valid road on top must still be
    // what shows.
    EXPECT_EQ(kept->groundObjectSaveDatas[0]->GetShowGroundId(), GroundId::Road);
    EXPECT_LT(ToJson(kept).size(), 5000u);
    EXPECT_FALSE(SharedLayout::IsSmallPicture("no picture at all, but long enough"));

    auto design = Design(string(1'000'000, 'n'), "slate");
    EXPECT_FALSE(design->KeepWhatIsSound()) << "nothing stands in it";
    // The layout is given unfiltered, with its heap, ports and ground, because KeepWhatIsSound has
    // to do the filtering itself.
    design->buildingSaveData = layout;
    design->landscapingDescription = string(1'000'000, 'd');
    EXPECT_TRUE(design->KeepWhatIsSound());
    EXPECT_LT(ToJson(design).size(), 4000u);
    design->landscapingName = "<size=99>大桥";
    EXPECT_TRUE(design->KeepWhatIsSound());
    EXPECT_EQ(design->landscapingName, "大桥") << "it would cover the window";
}

TEST_F(Designs, LeaveRoomForTheTownInTheSave) {
    // Random pixels hardly compress, so a picture of twice the kept size forces KeepPicture to
    // shrink it by more than its usual limit. The fixed seed makes each run the same.
    Picture confetti(2 * LandscapingData::PictureWidth, 2 * LandscapingData::PictureHeight);
    Dice dice{7};
    for (auto& pixel : confetti.pixels) pixel = Pixel(dice.Roll(0, 256), dice.Roll(0, 256), dice.Roll(0, 256));
    auto design = Design("热闹的一角", "slate");
    design->KeepPicture(confetti);
    EXPECT_LE(design->screenshotData.size(), LandscapingData::LongestPicture);
    ASSERT_TRUE(design->GetScreenshotSprite());
    EXPECT_GT(design->GetScreenshotSprite()->size.x, 100);
    // A picture of one colour compresses well and should pass at full size; the check is that it
    // isn't lost.
    design->KeepPicture(Picture(LandscapingData::PictureWidth, LandscapingData::PictureHeight, Pixel(90, 180, 90)));
    EXPECT_GT(design->screenshotData.size(), 0u);
}

TEST_F(Designs, AreSharedUnderACodeOfThreeParts) {
    // 26 is 1A in hexadecimal, padded to eight digits, then comes the last character of the user
    // id, 7, and the slot, 2. The second code shows that the user's character keeps its case.
    EXPECT_EQ(SceneBuildBlueprintModule->MakeCode(26, "user7", 2), "0000001A72");
    EXPECT_EQ(SceneBuildBlueprintModule->MakeCode(1, "9b", 1), "00000001b1");
}

TEST_F(Designs, UseWhatIsInStockBeforeTheyBuy) {
    Town::Load();
    ItemModule->AddItem(ItemCount::Of(ItemId::Coin, 1000));
    PlayerModule->AddBuildingObjectToStorage("4101");
    const string stored = PlayerModule->GetStorageBuildingObjectUId("4101");
    // The count is taken after one piece went into storage, so it already includes that piece.
    const int price = BuildingObject_DataCfg::Instance()->GetData("4101")->NeedItem,
              owned = PlayerModule->GetBuildingObjectCount("4101"), before = ItemModule->GetCoin();
    const List<Ref<CellObject>> copies{
        Provisional("4101", {53, 32}), Provisional("4101", {54, 32}), Provisional("4101", {55, 32}, {0.5f, 0})};
    // Three copies less the one in stock leaves two to buy. PutUp then has to charge just that
    // sum, and the owned count grows by two, not three.
    EXPECT_EQ(BuildingGroup(copies).Coins(), 2 * price);
    EXPECT_TRUE(BuildingGroup(copies).PutUp({}));
    EXPECT_EQ(ItemModule->GetCoin(), before - 2 * price);
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("4101"), owned + 2);
    // The first copy takes over the id of the stored piece, so it is that piece which is put up
    // and not a new one.
    EXPECT_EQ(copies[0]->GetUId(), stored);
    const auto record = SceneBuildModule->GetDynamicCellObjectSaveData(copies[2]->GetUId());
    EXPECT_EQ(record->point.x, 55);
    EXPECT_EQ(record->offset.x, 0.5f);
    EXPECT_FALSE(BuildingGroup({Provisional("4103", {57, 32})}).PutUp({})) << "it is not unlocked yet";
    DataFactory::Instance()->PlayerDiskData->level = 9;
    EXPECT_TRUE(BuildingOffer::Of("3020").MayGetMore());
    EXPECT_EQ(BuildingOffer::Of("3020").Obtainable(), 0) << "a mine is only found where it fell in";
}

TEST_F(Designs, DressTheSameHouse) {
    Town::Load();
    const auto house = SceneBuildModule->GetCellObjects("1001")[0];
    const string uid = house->GetUId();
    const int owned = PlayerModule->GetBuildingObjectCount("1001"), comfort = PlayerModule->GetLivability();
    BuildSkinSelectUIControl control;
    control.selectingCellObject = house;
    BuildingSkinSelectData look;
    // The choice is made with a building, a skin id and an index, while the house and its save
    // record both keep the resolved skin name.
    look.buildingId = "1001";
    look.buildingSkinId = "S1001";
    look.peSkinIndex = 1;
    control.ChangeSkin(look);
    EXPECT_EQ(house->CurrentSkin(), "CoralCottage_Salt");
    EXPECT_EQ(SceneBuildModule->GetDynamicCellObjectSaveData(uid)->buildingSkinId, "CoralCottage_Salt");
    // Dressing must not replace the house: the record is found under the same id, and neither the
    // number owned nor the comfort may change.
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("1001"), owned);
    EXPECT_EQ(PlayerModule->GetLivability(), comfort);
}

/// While their window goes, the menu behind it can be pressed: what comes out of it must come into the hand.
TEST_F(Designs, LetHousesMoveAsSoonAsTheirWindowGoes) {
    BlueprintWindow::Instance()->Show();
    Frame::Run(1);
    EXPECT_FALSE(InputControlModule->IsCanPickUp());
    BlueprintWindow::Instance()->Close();
    // No frame runs after Close, so this fails if picking up is only allowed again once the window
    // has finished going.
    EXPECT_TRUE(InputControlModule->IsCanPickUp());
}
