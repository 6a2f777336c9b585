/*
 * Exercises building in a town as the player meets it: placing, moving, buying, cancelling and
 * putting away. Tests that need the map call Town::Load first, then set buildings with Place or
 * take them into the hand through the scene input or SceneBuildModule. After that they act on the
 * modules and compare places, coins, counts, looks or uploads. State lives in shared modules, so
 * the order of steps within a test matters, and several cases build on what the one before left
 * behind.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "items/ItemModule.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "save/DataFactory.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/CellViewSystem.h"
#include "town/build/ConstructionSite.h"
#include "town/build/FootprintLooks.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingObjectSelectItemUI.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/CellObject_Fence.h"
#include "town/grid/GridSystem.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "views/LevelSceneView.h"

namespace {
// Stands in for the network and counts the forced uploads: the flag adds 1 when true and 0 when
// false, so ordinary requests leave the number alone.
struct CountingNet : ::NetModule {
    Task<> UploadPlayerSaveData(bool forceUpload) override {
        forced += forceUpload;
        co_return;
    }
    int forced = 0;
};

// Inherits ModuleControl so that a test can put its own module in place, as the one about sending
// does with the network.
struct Building : testing::Test, ModuleControl {
    // Creating the object is not the whole placement: it is also handed to the save data and added
    // to the scene. The offset is a part of a cell on top of the cell itself.
    static Ref<CellObject> Place(const string& id, Point2D cell, Vector2 offset = Vector2(0)) {
        auto object = SceneBuildModule->CreateDynamicCellObject(id, "", cell, "", offset);
        SceneBuildModule->CheckSave(object);
        SceneBuildModule->AddSceneCellObject(object);
        return object;
    }
};
}    // namespace

TEST_F(Building, GoesOnTheWayThePlayerBuilds) {
    // One place, or the same place twice, gives no direction. From (5, 5) to (2, 5.5) the step is
    // (-3, 0.5), nearest to straight left. The turn at (0, 2) shows that the latest step decides,
    // for the whole way would be diagonal. In the last case (9, 9) has already dropped out of the
    // three places kept.
    const struct {
        List<Vector2> places;
        Vector2 ahead;
    } cases[] = {{{{5, 5}}, {0, 0}}, {{{5, 5}, {5, 8}}, {0, 1}}, {{{5, 5}, {2, 5.5f}}, {-1, 0}}, {{{5, 5}, {5, 5}}, {0, 0}},
        {{{0, 0}, {0, 2}, {2, 2}}, {1, 0}}, {{{9, 9}, {0, 0}, {0, -2}, {0, -4}}, {0, -1}}};
    for (auto& [places, ahead] : cases) {
        // Without this the places of the previous case would count as the start of this row.
        InputControlModule->ClearContinuousPlaceHistory();
        // Splits a place into cell and remainder: (2, 5.5) becomes cell (2, 5) with offset (0,
        // 0.5). Truncation and floor agree on these values, but they would not for a negative
        // fraction: -0.5 would turn into cell 0 with offset 0.5.
        for (auto& place : places)
            InputControlModule->RecordContinuousPlacePoint({int(place.x), int(place.y)}, place - glm::floor(place));
        EXPECT_EQ(InputControlModule->CalculateMainDirection(), ahead)
            << places.Count() << " " << places.Last().x << "," << places.Last().y;
    }
}

TEST_F(Building, JoinsFencesOfOneKindToTheNextPiece) {
    Town::Load();
    const auto fence = As<CellObject_Fence>(Place("4401", {58, 32}));
    // The lambda below dereferences the fence, so the test has to stop here if the cast fails.
    ASSERT_TRUE(fence);
    // Puts the two connecting pieces into one string, so that a single comparison also catches a
    // piece that shows when it should not.
    const auto reaches = [&] {
        return string(fence->rightHasActive->IsActive() ? "right " : "") + (fence->upHasActive->IsActive() ? "up" : "");
    };
    // A neighbour half a cell to the right or above joins. A whole cell away, half a cell off both
    // ways, or of another id, it does not.
    const struct {
        const char* id;
        Point2D cell;
        Vector2 offset;
        const char* reaches;
    } cases[] = {{"4401", {58, 32}, {0.5f, 0}, "right "}, {"4401", {58, 32}, {0, 0.5f}, "up"}, {"4401", {59, 32}, {0, 0}, ""},
        {"4401", {58, 32}, {0.5f, 0.5f}, ""}, {"4402", {58, 32}, {0.5f, 0}, ""}};
    for (auto& [id, cell, offset, expected] : cases) {
        const auto other = Place(id, cell, offset);
        EXPECT_EQ(reaches(), expected) << id << " " << cell.x << "+" << offset.x << "," << offset.y;
        // Taking the neighbour away must undo the join, and it leaves the fence bare for the next
        // case.
        SceneBuildModule->RemoveSceneCellObject(other);
        EXPECT_EQ(reaches(), "");
    }
}

TEST_F(Building, OffersTheNextPieceOnTheSameGround) {
    Town::Load();
    const auto map = SceneBuildModule->GetMapSize();
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    int shores = 0;
    // The outermost cells are left out so that the neighbours asked for below lie within the map.
    for (int y = 1; y < map.y - 1; ++y)
        for (int x = 1; x < map.x - 1; ++x) {
            // Keeps dry cells that have water to the right or just below, where a next piece could
            // most easily slip into it.
            if (layout->IsWater(x, y) || (!layout->IsWater(x + 1, y) && !layout->IsWater(x, y - 1))) continue;
            Point2D next;
            Vector2 offset;
            // Finding no place at all is a fair answer here; only an offered place in the water
            // fails.
            if (InputControlModule->FindPointForContinuousMode({x, y}, {0, 0}, {1, 1}, 10, next, offset))
                EXPECT_FALSE(layout->IsWater(next.x, next.y)) << x << "," << y;
            ++shores;
        }
    // Guards against passing without having looked at anything, should the map have hardly any
    // shore.
    EXPECT_GT(shores, 20);
}

/// Parts of a design stand a tenth of a cell apart from the others.
TEST_F(Building, ReachesNeitherIntoAPondNorIntoARuin) {
    Town::Load();
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    const auto tulip = SceneBuildModule->CreateBuildingObject("4101", "");
    int ponds = 0, ruins = 0;
    for (int y = 1; y < CellLayout::yMax() - 1; ++y)
        for (int x = 1; x < CellLayout::xMax() - 2; ++x) {
            const bool isBeforePond = layout->IsWater(x + 1, y), isBeforeRuin = layout->IsObstacle(x + 1, y);
            tulip->Point({x, y});
            tulip->Offset(Vector2(0));
            // Goes on only where the tulip may stand exactly on its cell, so a refusal below comes
            // from the offset and not from the cell itself.
            if ((!isBeforePond && !isBeforeRuin) || !SceneBuildModule->IsCanPlaceBuilding(tulip)) continue;
            // Even a tenth of a cell into the forbidden neighbour has to be refused, not just the
            // larger part of it.
            for (float way : {0.1f, 0.4f, 0.9f}) {
                tulip->Offset({way, 0});
                EXPECT_FALSE(SceneBuildModule->IsCanPlaceBuilding(tulip)) << x << "+" << way << "," << y;
            }
            // A millionth of a cell is rounding noise and must not count as reaching into the cell
            // on the left.
            tulip->Offset({-1e-6f, 0});
            EXPECT_TRUE(SceneBuildModule->IsCanPlaceBuilding(tulip)) << x << "," << y;
            (isBeforePond ? ponds : ruins) += 1;
        }
    // The smaller of the two counts is tested, so that plenty of ponds cannot hide a lack of
    // ruins.
    EXPECT_GT(std::min(ponds, ruins), 5);
}

TEST_F(Building, StaysUnderTheFingerAmongManyThings) {
    Town::Load();
    const Vector2 wanted(54, 33);
    // Gives a staggered pile: left edges at 54, 54.5 and 55 in rows 33, 34 and 35. The halves come
    // from row % 2, the whole cells from row / 2.
    for (int row = 0; row < 3; ++row)
        Place("4401", {54 + row / 2, 33 + row}, {row % 2 ? 0.5f : 0, 0});    // each pushes by half a cell
    const auto house = SceneBuildModule->CreateBuildingObject("2021", "");
    const auto place =
        GridSystem::Layout(BuildingType::SceneObject)->GetAutoMoveToPosition(*house->entity, wanted.x, wanted.y, house->Size());
    SceneBuildModule->UpdatePickUpBuilding(house, place, true, false);
    // Three pushes of half a cell would come to 1.5 if they simply added up; the house must stay
    // within half of that.
    EXPECT_LE(glm::distance(house->LeftDownPos(), wanted), 0.75f) << house->LeftDownPos().x << "," << house->LeftDownPos().y;
}

TEST_F(Building, EndsWhileTheTownIsHidden) {
    Town::Load();
    const auto house = Place("2021", {54, 33});
    Frame::Run(1);
    // The site is dereferenced at the end, and without it there would be no construction to
    // finish.
    ASSERT_TRUE(house->buildingConstructionSite);
    EXPECT_FALSE(house->CheckGroup()->IsActive());
    // Construction is finished while the entity is inactive. No frame runs after it is shown
    // again, so the looks must be right at once and not catch up later.
    house->entity->SetActive(false);
    PlayerModule->JumpBuildRemainTime(house->GetUId());
    house->entity->SetActive(true);
    EXPECT_TRUE(house->CheckGroup()->IsActive());
    EXPECT_TRUE(house->buildingConstructionSite->boxShow->IsActive());
}

TEST_F(Building, KeepsAHouseWhereThePlayerMovedIt) {
    Town::Load();
    const auto house = SceneBuildModule->GetCellObjectByUId("1");
    const auto store = DataFactory::Instance()->buildingDiskData;
    const Point2D place = house->Point() + Point2D{1, 0};
    SceneBuildModule->PickUpBuilding(house);
    house->Point(place);
    // Picking up and moving may have set the mark already. Cleared here, it can only come from
    // putting the house down.
    store->ClearDirty();
    InputControlModule->CheckPickDownBuilding(house);
    EXPECT_EQ(store->GetBuildingSaveData()->GetDynamicCellObjectSaveData("1")->point, place);
    EXPECT_TRUE(store->GetDirty());    // else it would be back at its old place tomorrow
}

TEST_F(Building, StandsAsBeforeWhenThePlayerThinksBetterOfIt) {
    Town::Load();
    const auto house = SceneBuildModule->GetCellObjectByUId("1");
    const Point2D place = house->Point();
    // Goes through the scene's input, as a player's pick would, before the house is turned and
    // moved; cancelling has to undo both changes.
    TumbroSceneInput::Instance()->ChangePick(house);
    house->SetFlip(true);
    house->Point(place + Point2D{1, 0});
    InputControlModule->CancelPickUpBuilding();
    EXPECT_EQ(house->Point(), place);
    // Relies on this house standing unflipped in the loaded town.
    EXPECT_FALSE(house->GetFlip());
}

/// One that may not stand goes back to where it was: there the next one could stand by then.
TEST_F(Building, SeveralAreMovedOnlyTogether) {
    Town::Load();
    const auto first = Place("4401", {54, 33}), second = Place("4401", {55, 33});
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    Point2D pond;
    // Looks along row 33 for the first free water cell inside the map; the loop ends once pond
    // differs from the default point.
    for (int x = 0; x < CellLayout::xMax() && pond == Point2D(); ++x)
        if (layout->IsWater(x, 33) && !layout->IsMapOut(x, 33) && !layout->HasCellObject({x, 33})) pond = {x, 33};
    // If the search found nothing, pond is still the default point, and this stops the test unless
    // that happens to be water.
    ASSERT_TRUE(layout->IsWater(pond.x, pond.y));
    LevelSceneView::Instance()->OpenMultipleSelectMode();
    for (auto& fence : {second, first}) TumbroSceneInput::Instance()->ChangePick(fence);
    // First one of the two stands in water, then both want the same cell, and neither may be set
    // down. Last they swap places, which works only if their old cells do not count as taken.
    const struct {
        Point2D first, second;
        bool can;
    } cases[] = {{pond, {54, 33}, false}, {{56, 34}, {56, 34}, false}, {{55, 33}, {54, 33}, true}};
    for (auto& [one, other, can] : cases) {
        first->Point(one);
        second->Point(other);
        EXPECT_EQ(InputControlModule->ConfirmMultipleSelectBuildings(), can) << one.x;
        // After a refusal both must still be in the hand, because the next case moves the same
        // two. The case that succeeds has to come last, since it empties the hand.
        EXPECT_EQ(InputControlModule->HasPickUpCellObject(), !can) << one.x;
    }
    EXPECT_EQ(first->Point(), Point2D(55, 33));
    EXPECT_EQ(second->Point(), Point2D(54, 33));
}

/// One of several was let go where another had stood; then the player thinks better of the rest.
TEST_F(Building, ComesBackBesideWhoeverStandsThereByNow) {
    Town::Load();
    const auto first = Place("2010", {54, 33}), second = Place("2010", {56, 33});
    LevelSceneView::Instance()->OpenMultipleSelectMode();
    for (auto& field : {first, second}) TumbroSceneInput::Instance()->ChangePick(field);
    // Both move two cells to the right, so the first now lies where the second stood.
    first->Point({56, 33});
    second->Point({58, 33});
    // Only the first is put down. Cancelling then sends the second back towards (56, 33), which is
    // taken by now.
    InputControlModule->CheckPickDownBuildingInMultipleMode(first, false);
    InputControlModule->CancelMultipleSelectBuildings();
    EXPECT_EQ(first->Point(), Point2D(56, 33));
    // Where exactly the second ends up is left open; it just must not overlap the first.
    EXPECT_TRUE(CellLayout::AreApart(first->LeftDownPos(), first->LeftDownPos() + first->Size(), *second))
        << second->Point().ToText();
}

TEST_F(Building, IsSentAsSoonAsItStands) {
    Town::Load();
    const auto net = New<CountingNet>();
    // Put in place after the town has loaded, so uploads during loading are not counted.
    ModuleControl::NetModule = net;
    InputControlModule->isBuildingMode = true;
    TumbroSceneInput::Instance()->ChangePick(SceneBuildModule->GetCellObjectByUId("1"));
    // Picking up alone must force nothing, which ties the single upload below to the setting down.
    EXPECT_EQ(net->forced, 0);
    InputControlModule->CheckPickUpBuildingMoveEnd();
    EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
    EXPECT_EQ(net->forced, 1);
}

/// The next one lies in the hand as soon as one stands: a quick second tap buys no second one, and no more are sold
/// than the player may have.
TEST_F(Building, IsBoughtOnceForEachTapAndWithinItsLimit) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};
    Town::Load();
    const auto buy = [](const char* id) {
        // Fills the hand only when it is empty. After a purchase the next piece may already lie
        // there, and then the call is just another tap.
        if (!InputControlModule->HasPickUpCellObject()) {
            InputControlModule->isBuildingMode = true;
            InputControlModule->SetEditingFromBuildingList(true);
            InputControlModule->SetCreateMode(true);
            SceneBuildModule->CreateBuildingObjectAndPickUp(id, "");
        }
        InputControlModule->CheckPickUpBuildingMoveEnd();
    };
    const int bushes = PlayerModule->GetBuildingObjectCount("4101");
    // The purse is emptied first so that the sums below are exact: 40 to 22 and 22 to 4, which is
    // 18 for each purchase.
    ItemModule->RemoveAllItem(ItemId::Coin);
    ItemModule->AddItem(ItemId::Coin, 40);
    buy("4101");
    // No time has passed since the first tap, so this one must neither cost coins nor add a bush.
    buy("4101");
    EXPECT_EQ(ItemModule->GetCoin(), 22);
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("4101"), bushes + 1);
    // Lets enough time go by for the next tap to count as a purchase of its own.
    Frame::Run(0.5f);
    buy("4101");
    EXPECT_EQ(ItemModule->GetCoin(), 4);
    // Puts away the bush that may still be in the hand; otherwise buy would go on with it instead
    // of creating a house.
    InputControlModule->CancelPickUpBuilding();

    // What may still be bought plus what is already owned gives the full limit. The loop taps once
    // more than that, so it runs into the limit whatever the town starts with.
    const int houses = PlayerModule->GetCanBuyBuildingObjectCount("3003") + PlayerModule->GetBuildingObjectCount("3003");
    for (int i = 0; i < houses + 1; ++i) {
        Frame::Run(0.5f);
        buy("3003");
    }
    EXPECT_EQ(PlayerModule->GetBuildingObjectCount("3003"), houses);
    // With the limit reached, no further house may be offered to the hand.
    EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
}

/// Whoever has bought some from the menu and then moves one that stands wants no other.
TEST_F(Building, IsMovedWithoutSellingAnother) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};
    Town::Load();
    ItemModule->AddItem(ItemId::Coin, 1000);
    InputControlModule->isBuildingMode = true;
    // The list flag alone must not lead to a sale. SetCreateMode is not called, so the fence in
    // the hand counts as one that already stood.
    InputControlModule->SetEditingFromBuildingList(true);
    const int coins = ItemModule->GetCoin();
    TumbroSceneInput::Instance()->ChangePick(SceneBuildModule->GetCellObjects("4401")[0]);
    InputControlModule->CheckPickUpBuildingMoveEnd();
    EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
    EXPECT_EQ(ItemModule->GetCoin(), coins);
}

/// A card in the menu was tapped: the building goes where there is room, and shows that there is.
TEST_F(Building, IsGreenWhereItHasRoom) {
    Town::Load();
    const auto cottage = SceneBuildModule->GetCellObject("1001");
    InputControlModule->SetCreateMode(true);
    const auto held = SceneBuildModule->CreateBuildingObjectAndPickUp("1001", "", cottage->entity->localPosition);
    // Finds the footprint by its place, within a tenth of a cell of the held building, and answers
    // with the name of its material; "none" means no footprint is there.
    const auto look = [&] {
        for (auto& tint : GridSystem::Instance()->dynamicObjectParent->FindComponents<FootprintTint>())
            if (glm::distance(Vector2(tint->entity->localPosition), Vector2(held->entity->localPosition)) < 0.1f)
                return tint->material->Name();
        return string("none");
    };
    // Starts on top of a cottage that stands, so the footprint has to show that there is no room.
    EXPECT_EQ(look(), "NotCanPlace");
    // The view is centred on the occupied place, so the building has to look for free ground
    // nearby and not just take the middle.
    TumbroSceneInput::Instance()->FocusToPoint(cottage->entity->Position(), false, {}, false);
    Frame::Run(0.5f);
    BuildingObjectSelectItemUI::AutoMoveToCenterPoint(held);
    EXPECT_TRUE(SceneBuildModule->IsCanPlaceBuilding(held));
    EXPECT_EQ(look(), "CanPlace");
}

TEST_F(Building, ForgetsANeighbourThatWasPutAway) {
    Town::Load();
    const auto cottage = SceneBuildModule->GetCellObject("1001");
    const Vector3 place = cottage->entity->localPosition;
    InputControlModule->SetCreateMode(true);
    const auto held = SceneBuildModule->CreateBuildingObjectAndPickUp("1001", "", place);
    // Moves the held cottage one step beside the standing one, so that the layout has a neighbour
    // to remember before that neighbour goes.
    SceneBuildModule->UpdatePickUpBuilding(held, place + Vector3(1, 0, 0), true, true);
    SceneBuildModule->RecycleCellObject(cottage, false);
    Frame::Step();
    SceneBuildModule->UpdatePickUpBuilding(
        held, place - Vector3(1000, 0, 0), true, true);    // beyond the map: nothing more is asked there
    // A neighbour left in this cache would be an object that has already been put away.
    EXPECT_TRUE(SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetCacheNearbyObjects().IsEmpty());
}

TEST_F(Building, AnswersATapByWhatItIs) {
    Town::Load();
    const auto views = InputControlModule->GetCellViewSystem();
    for (auto& [id, view] : {std::pair{"4601", BuildingViewType::GachaBuilding}, {"4504", BuildingViewType::WishBuilding},
             {"3017", BuildingViewType::Campfire}, {"4401", BuildingViewType::Others}}) {
        const auto object = SceneBuildModule->CreateDynamicCellObject(id, "", {54, 33}, "");
        // Completed first, so the answer is that for a finished building and not for one under
        // construction.
        PlayerModule->CompleteBuilding(object->GetUId());
        EXPECT_EQ(views->CheckBuildingViewType(object), view) << id;
        // Clears the cell, as the next case creates its object at the same place.
        object->entity->Destroy();
    }
}

TEST_F(Building, ComesOutOfItsItemAndIsCountedAsOne) {
    const HeardLog log{"TopMiddleMessage == null"};
    // One item stands for one stored building of another id. Both counts must rise and fall
    // together, although only the item is added and removed here.
    ItemModule->AddItem("9501", 1);
    EXPECT_EQ(ItemModule->GetItemCount("9501"), 1);
    EXPECT_EQ(PlayerModule->GetStorageBuildingObjectCount("4604"), 1);
    ItemModule->RemoveItem("9501", 1);
    EXPECT_EQ(ItemModule->GetItemCount("9501"), 0);
    EXPECT_EQ(PlayerModule->GetStorageBuildingObjectCount("4604"), 0);
}
