/*
 * Feeds pointer events to a loaded town, lets frames pass, and checks what the hand holds, what is
 * painted or taken away, and how far the view has moved. The first two tests ask CheckCellObject
 * directly who answers a tap; the later ones go through Input::Feed, so that the whole path of a
 * press runs. The fixture below readies the town and a fence in view for them. Order matters
 * throughout: an event is fed, a frame follows, and only then is the result read. The modules keep
 * their state within a test, so each round of a loop has to empty the hand again.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "graphics/Screen.h"
#include "save/DataFactory.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "scene/TumbroSceneInput.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/FarmViewUI.h"
#include "progress/ObjectStateModule.h"
#include "town/build/BuildPickUpTips.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

TEST(TumbroSceneInput, AFriendBeforeAFenceAnswersFirst) {
    using Modules = ModuleControl;
    Screen::SetSize(1920, 1080);
    Town::Load();
    const auto fence = Modules::SceneBuildModule->GetCellObjects("4401")[0];
    const Vector3 place = fence->entity->Position() + Vector3(0, 0, -0.7f);
    auto fox = Modules::UnitModule->CreateSceneUnit("XiaoHu", GridSystem::Instance()->dynamicObjectParent, place, false);
    Frame::Step();
    const Vector2 finger(Modules::CameraModule->WorldToScreenPoint(fox->Position() + Vector3(0, 0.7f, 0)));
    // Each call counts as a tap of its own: repeated taps at one point step through what was found
    // there, so the number of calls decides the answer.
    const auto tap = [&] { return TumbroSceneInput::Instance()->CheckCellObject(finger); };
    const auto first = tap(), second = tap();
    EXPECT_EQ(first->Transform(), fox->entity);
    EXPECT_EQ(second->CellObjectSelf(), fence);    // what lies behind him comes with the next tap
    fox->entity->Destroy();
    Frame::Step();
    EXPECT_EQ(tap()->CellObjectSelf(), fence);
}

TEST(TumbroSceneInput, ARuinAnswersBeforeItsNeighboursOnceItCanBeCleared) {
    using Modules = ModuleControl;
    Screen::SetSize(1920, 1080);
    Town::Load();
    const auto tree = Modules::SceneBuildModule->GetCellObjectByUId("67");
    const auto ruin = Modules::SceneBuildModule->GetCellObjectByUId("Z105", BuildingType::ObstacleObject);    // behind its top
    // The point is taken from the tree, two units above its foot, where the ruin behind also lies
    // under the finger.
    const Vector2 finger(Modules::CameraModule->WorldToScreenPoint(tree->entity->Position() + Vector3(0, 2, 0)));
    const auto taps = [&](int count) {
        List<Ref<CellObject>> answers;
        for (int i = 0; i < count; ++i) answers.Add(TumbroSceneInput::Instance()->CheckCellObject(finger)->CellObjectSelf());
        return answers;
    };
    // The first tap starts with the one in front, the second steps on. Twice the tree means that
    // the ruin is not among the answers at all yet.
    EXPECT_EQ(taps(2), (List{tree, tree})) << "of a higher level";
    Modules::PlayerModule->SetLevel(2);
    EXPECT_EQ(taps(2), (List{ruin, tree}));
    Modules::InputControlModule->AddLinkBuildingClickTips(tree, nullptr);
    EXPECT_EQ(taps(2), (List{tree, tree})) << "an arrow points there";
}

namespace {
// Loads a town in which the player has control and brings the fence into view. The tests then act
// through Touch and measure through OnFence and ViewMoved.
struct Fingers : testing::Test, ModuleControl {
    void SetUp() override {
        Screen::SetSize(1920, 1080);
        ObjectStateModule->Mark(StateMarkId::StartGameBehavior);    // nobody talks
        ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
        Town::Load();
        fence = SceneBuildModule->GetCellObjects("4401")[0];
        input = TumbroSceneInput::Instance();
        // Without a tween the view is there at once; the two seconds that follow let everything
        // settle before screen points are worked out.
        input->FocusToPoint(fence->entity->Position(), false, {}, false);
        Frame::Run(2);
        // A fatal failure in SetUp keeps the test body from running, so no test goes on in a scene
        // that takes no input.
        ASSERT_FALSE(PlayModule->NotCanControl());
    }
    // Pointers from 0 up are fingers, -1 is the mouse. A frame has to follow before the effect can
    // be checked.
    static void Touch(InputKind kind, int finger, Vector2 place) {
        Input::Feed({.kind = kind, .pointer = finger, .position = place});
    }
    // Worked out anew at each call, so it follows both the view and the fence. A test that moves
    // either and needs a fixed point must keep a copy.
    Vector2 OnFence() const { return Vector2(CameraModule->WorldToScreenPoint(fence->entity->Position())); }
    // Compares with the last RememberView; without one it would measure from the world's origin.
    float ViewMoved() const { return glm::distance(view, input->cameraMoveControl->entity->Position()); }
    void RememberView() { view = input->cameraMoveControl->entity->Position(); }
    Ref<CellObject> fence;
    Ref<TumbroSceneInput> input;
    Vector3 view{0};
};
}    // namespace

TEST_F(Fingers, NeitherHoldNorPaintWhileThereAreTwo) {
    auto ring = New<Entity>("ring")->AddComponent<BuildPickUpTips>();
    ring->child = New<Entity>("child", ring->entity);
    ring->loadingImage = ring->child->AddComponent<Image>();
    InputControlModule->buildPickUpTips = ring;
    Touch(InputKind::PointerDown, 0, OnFence());
    // The offsets run 0, 1, 2, 3, 4 and back to 0, so the finger is never more than 4 pixels from
    // where it began and must still count as resting.
    for (int frame = 0; frame < 60; ++frame) {    // none stands quite still
        Frame::Step();
        Touch(InputKind::PointerMove, 0, OnFence() + Vector2(frame % 5, 0));
    }
    EXPECT_TRUE(InputControlModule->HasPickUpCellObject()) << "one alone does";
    Touch(InputKind::PointerUp, 0, OnFence());
    InputControlModule->CancelPickUpBuilding();
    Frame::Run(0.5f);
    Touch(InputKind::PointerDown, 0, OnFence());
    // Has to stay shorter than the time a hold needs, or the fence would already be in the hand
    // when the show begins.
    Frame::Run(0.3f);
    PlayModule->SetIsClipBuilding(true);    // a show begins while he holds it
    Frame::Run(1);
    EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
    Touch(InputKind::PointerUp, 0, OnFence());
    PlayModule->SetIsClipBuilding(false);
    Frame::Run(0.5f);

    for (const char* ground : {"", GroundId::Road}) {
        InputControlModule->SetUseingGroundId(ground);
        // The round with the road starts 200 pixels off the fence, on ground that takes paint; the
        // other rests on the fence, where a hold would pick it up.
        const Vector2 resting = OnFence() + Vector2(0, ground[0] ? -200 : 0);
        Touch(InputKind::PointerDown, 0, resting);
        Frame::Step();
        Touch(InputKind::PointerDown, 1, resting + Vector2(300, 0));
        // The second finger goes from 300 to 536 pixels away in steps of 4 while the first stays
        // put. That one rests long enough for a hold, but the pair must rule it out.
        for (int i = 0; i < 60; ++i) {
            Frame::Step();
            Touch(InputKind::PointerMove, 1, resting + Vector2(300 + 4 * float(i), 0));
        }
        EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
        Touch(InputKind::PointerUp, 1, resting + Vector2(540, 0));
        Frame::Step();
        // The finger that is left moves 90 pixels. It was one of two, so this must not turn into a
        // stroke of the brush either.
        Touch(InputKind::PointerMove, 0, resting + Vector2(-90, 0));
        Frame::Step();
        Touch(InputKind::PointerUp, 0, resting + Vector2(-90, 0));
        Frame::Run(0.1f);
        EXPECT_EQ(GroundObjectMap::Instance()->GroundChangeCount(), 0);
    }
}

/// The view flies to what the first half has met, so something else lies under the second one.
TEST_F(Fingers, MeetOneBuildingWithADoubleClick) {
    const auto field = SceneBuildModule->GetCellObjects("2010")[0];
    // The field is kept out of the middle, so that the flight after the first click really shifts
    // what lies under the mouse.
    input->FocusToPoint(field->entity->Position() + Vector3(8, 0, 5), false, {}, false);
    Frame::Run(1);
    // Kept as a fixed point: both clicks hit the same pixel although the view moves in between.
    const Vector2 place(CameraModule->WorldToScreenPoint(field->entity->Position()));
    const auto click = [&](float wait, float held = 0) {
        Frame::Run(wait);
        Touch(InputKind::PointerMove, -1, place);
        Touch(InputKind::PointerDown, -1, place);
        Frame::Step();
        Frame::Run(held);
        Touch(InputKind::PointerMove, -1, place + Vector2(1, 0));    // a mouse hardly ever stands still
        Frame::Step();
        Touch(InputKind::PointerUp, -1, place + Vector2(1, 0));
        Frame::Step();
    };
    click(0);
    // The press comes 0.24 s after the first click and lasts 0.12 s, so its release is more than a
    // third of a second later. The two must still count as one double click.
    click(0.24f, 0.12f);
    Frame::Run(1);
    EXPECT_EQ(InputControlModule->GetSelectingCellObject_UI(), field);
    click(0);
    EXPECT_NE(InputControlModule->GetSelectingCellObject_UI(), field) << "later it is a click of its own";
}

/// A hand that holds the screen rests there. Beside the rim a finger takes up what it likes, and leads the view once it moves.
TEST_F(Fingers, TakeNothingAtTheRim) {
    auto ring = New<Entity>("ring")->AddComponent<BuildPickUpTips>();
    ring->child = New<Entity>("child", ring->entity);
    ring->loadingImage = ring->child->AddComponent<Image>();
    InputControlModule->buildPickUpTips = ring;
    // Kept from case to case and only ever growing, which pushes the fence farther left. The cases
    // must therefore be listed with x falling or equal: 90, 28, 28.
    Vector3 beside(0);
    const struct {
        int pointer;
        float x;
        bool takes, leads;
    } cases[] = {{0, 90, true, false}, {0, 28, false, false}, {-1, 28, true, true}};
    for (auto& [pointer, x, takes, leads] : cases) {
        SCOPED_TRACE(Format("{0} at {1}", pointer, x));
        while (OnFence().x > x) {
            beside.x += 0.2f;
            input->FocusToPoint(fence->entity->Position() + beside, false, {}, false);
            Frame::Run(0.1f);
            // Ends the search after about 200 steps of 0.2 if the fence never gets near the rim.
            ASSERT_LT(beside.x, 40);
        }
        // Makes sure that the fence is what the pointer meets. Otherwise taking nothing would
        // prove nothing.
        ASSERT_EQ(TumbroSceneInput::CheckCellObjectInput(OnFence())[0]->CellObjectSelf(), fence);
        // The view must have come to rest first, or the remainder of its glide would count as led
        // by the pointer.
        Frame::Run(1);
        RememberView();
        Touch(InputKind::PointerDown, pointer, OnFence());
        // No move is fed in these two seconds, so a view that moves is led by a pointer merely
        // resting near the edge with something in hand.
        Frame::Run(2);
        EXPECT_EQ(InputControlModule->HasPickUpCellObject(), takes);
        EXPECT_EQ(ViewMoved() > 0.1f, leads);
        Touch(InputKind::PointerUp, pointer, OnFence());
        InputControlModule->CancelPickUpBuilding();
    }
}

/// No finger stands quite still, and some are slow.
TEST_F(Fingers, PaintTheCellOnWhichTheyLift) {
    const Vector2 meadow = OnFence() + Vector2(0, -200);
    // A quick tap, a quick tap that slips 12 pixels on both axes, about 17 in all, and a press of
    // 0.8 s that must not be taken for a hold.
    for (auto& [seconds, wobble] : {std::pair{0.1f, 0.0f}, {0.1f, 12.0f}, {0.8f, 0.0f}}) {
        InputControlModule->SetUseingGroundId(GroundId::Road);
        Touch(InputKind::PointerDown, 0, meadow);
        Frame::Run(seconds);
        Touch(InputKind::PointerMove, 0, meadow + wobble);
        Frame::Step();
        Touch(InputKind::PointerUp, 0, meadow + wobble);
        Frame::Run(0.1f);
        // Zero would mean that the tap was lost, two that the slip has spilled into a neighbouring
        // cell.
        EXPECT_EQ(GroundObjectMap::Instance()->GroundChangeCount(), 1) << seconds << " s, " << wobble;
        InputControlModule->CancelUseingGround();
    }
}

TEST_F(Fingers, TakeNothingAwayWhileTheyZoom) {
    InputControlModule->IsQuickRecycleMode(true);
    // Two fingers go first because they must leave the count at 0. After the single finger it
    // would already be 1.
    for (const bool areTwo : {true, false}) {
        Touch(InputKind::PointerDown, 0, OnFence());
        // The first finger is alone for one frame, so its stroke has to wait and see whether a
        // second one joins.
        Frame::Step();
        if (areTwo) Touch(InputKind::PointerDown, 1, OnFence() + Vector2(300, 0));
        Frame::Run(0.2f);
        for (int finger : {0, 1}) Touch(InputKind::PointerUp, finger, OnFence() + Vector2(300.0f * float(finger), 0));
        Frame::Run(0.2f);
        EXPECT_EQ(InputControlModule->GetQuickRecycleBuildingCount(), areTwo ? 0 : 1);
    }
}

/// A show begins while he holds something, and the finger lifts meanwhile.
TEST_F(Fingers, HoldNothingThatTheyLetGoDuringAShow) {
    const auto& hand = InputControlModule;
    // The finger lifts while the scene is locked, so the release falls into the time when presses
    // are not played out. Once the lock is gone, the hand must notice that nobody holds the
    // screen.
    const auto liftDuringAShow = [&](Vector2 place) {
        Frame::Step();
        PlayModule->SetLockPlayScenePerformanceMode(true);
        Frame::Step();
        Touch(InputKind::PointerUp, 0, place);
        Frame::Run(0.1f);
        PlayModule->SetLockPlayScenePerformanceMode(false);
        Frame::Run(0.1f);
    };
    const struct {
        const char* name;
        Action<> take;
        Func<bool> isHeld;
    } things[] = {{"sickle", {nullptr, [&] { hand->SetIsHarvest(true); }}, {nullptr, [&] { return hand->IsHarvest(); }}},
        {"can", {nullptr, [&] { hand->SetIsWatering(true); }}, {nullptr, [&] { return hand->IsWatering(); }}},
        {"seeds", {nullptr, [&] { hand->SetUseingFarmItemId("1101"); }}, {nullptr, [&] { return hand->HasUseingFarmItem(); }}},
        {"what is ready", {nullptr, [&] { hand->SetIsHarvestSequence(true); }},
            {nullptr, [&] { return hand->IsHarvestSequence(); }}},
        {"house", {nullptr, [&] { SceneBuildModule->TriggerPickUpCellObjectAndStartMove(fence); }},
            {nullptr, [&] { return hand->IsMoveingBuilding(); }}}};
    for (auto& [name, take, isHeld] : things)
        for (const bool isFromPanel : {true, false}) {
            const Vector2 place = OnFence() + Vector2(0, 200);
            // Something dragged from a panel has no press on the scene behind it; otherwise the
            // press comes first and the thing is taken under it. Both ways must end alike.
            if (!isFromPanel) Touch(InputKind::PointerDown, 0, place);
            Frame::Step();
            take();
            // Shows that it was really taken, so that the check after the show cannot pass on an
            // empty hand.
            EXPECT_TRUE(isHeld()) << name;
            liftDuringAShow(place);
            EXPECT_FALSE(isHeld()) << name;
        }
    // The house has stopped moving but may still be picked up, and that would get in the way of
    // the strokes below.
    hand->CancelPickUpBuilding();

    hand->IsQuickRecycleMode(true);
    for (const float side : {-150.0f, 150.0f}) {    // two strokes, not one through the fence
        Touch(InputKind::PointerDown, 0, OnFence() + Vector2(side, 0));
        Frame::Run(0.2f);
        liftDuringAShow(OnFence() + Vector2(side, 0));
    }
    // The strokes lie 150 pixels to either side of the fence. If the first were still remembered
    // after the show, the second would be joined to it and run straight over the fence.
    EXPECT_TRUE(fence->entity->IsActive());
}

TEST_F(Fingers, LeadTheViewInTurns) {
    const Vector2 middle(960, 300);
    Touch(InputKind::PointerDown, 0, middle);
    Frame::Step();
    Touch(InputKind::PointerMove, 0, middle + Vector2(20, 0));
    Frame::Step();
    Touch(InputKind::PointerDown, 1, middle + Vector2(600, 0));
    Frame::Step();
    Touch(InputKind::PointerUp, 0, middle + Vector2(20, 0));
    Frame::Step();
    Frame::Run(0.5f);    // it glides to a stop
    RememberView();
    // The first finger was last at 980, the second is at 1560. One pixel must move the view by one
    // pixel's worth, not by the 580 between them; the next 99 pixels then lead it as usual.
    Touch(InputKind::PointerMove, 1, middle + Vector2(601, 0));
    Frame::Step();
    EXPECT_LT(ViewMoved(), 0.5f);
    Touch(InputKind::PointerMove, 1, middle + Vector2(700, 0));
    Frame::Step();
    EXPECT_GT(ViewMoved(), 1);
}

TEST_F(Fingers, ZoomInTurns) {
    const Vector2 middle(960, 300);
    const auto zoom = [] { return CameraModule->CameraDistanceLerp(); };
    const float before = zoom();
    // Puts a finger down and draws it 300 pixels to the right in 30 steps. With the first finger
    // resting in the middle, that spreads the pair and brings the view nearer.
    const auto part = [&](int finger, float from) {
        Touch(InputKind::PointerDown, finger, middle + Vector2(from, 0));
        Frame::Step();
        for (int i = 1; i <= 30; ++i) {
            Touch(InputKind::PointerMove, finger, middle + Vector2(from + 10 * float(i), 0));
            Frame::Step();
        }
    };
    Touch(InputKind::PointerDown, 0, middle);
    Frame::Step();
    part(1, 100);
    const float nearer = zoom();
    EXPECT_LT(nearer, before);
    Touch(InputKind::PointerDown, 2, middle + Vector2(0, 100));    // a third makes no difference, until it is one of two
    Frame::Step();
    Touch(InputKind::PointerUp, 1, middle + Vector2(400, 0));
    Frame::Run(0.1f);
    // The pair is now fingers 0 and 2, 100 pixels apart, where it was 400 before. The change of
    // partner must not be read as a pinch; only the last pixel counts.
    Touch(InputKind::PointerMove, 2, middle + Vector2(0, 101));
    Frame::Step();
    EXPECT_NEAR(zoom(), nearer, 0.01f);
    Touch(InputKind::PointerUp, 2, middle + Vector2(0, 101));
    Frame::Run(0.1f);
    // The new finger lands exactly on the one still resting in the middle, so the pinch starts
    // from a distance of zero and must still zoom properly.
    part(3, 0);
    EXPECT_LT(zoom(), nearer);
}

TEST_F(Fingers, LetGoOfAHouseThatGoesHome) {
    const Vector2 home = fence->LeftDownPos();
    for (const bool isNew : {false, true}) {
        InputControlModule->isBuildingMode = true;
        InputControlModule->SetCreateMode(isNew);
        auto held = isNew ? SceneBuildModule->CreateBuildingObjectAndPickUp("4401", "", fence->entity->localPosition) : fence;
        if (!isNew) input->ChangePick(fence);
        // Copied before the drag, since OnFence would wander along with the fence.
        const Vector2 place = OnFence();
        Touch(InputKind::PointerDown, 0, place);
        Frame::Step();
        ASSERT_TRUE(InputControlModule->IsMoveingBuilding());
        Touch(InputKind::PointerMove, 0, place + Vector2(0, -150));
        Frame::Step();
        EXPECT_NE(held->LeftDownPos(), home);
        // The finger is still down here. What it does from now on belongs neither to the house nor
        // to the view.
        InputControlModule->CancelPickUpBuilding();    // Escape
        EXPECT_FALSE(InputControlModule->IsMoveingBuilding());
        RememberView();
        // Ten moves of one pixel each: too little to go far, but enough to show a house that is
        // still carried or a view that jumps by the whole way so far.
        for (int i = 0; i < 10; ++i) {
            Touch(InputKind::PointerMove, 0, place + Vector2(0, -150 - float(i)));
            Frame::Step();
        }
        EXPECT_LT(ViewMoved(), 1);
        Touch(InputKind::PointerUp, 0, place + Vector2(0, -160));
        Frame::Step();
        EXPECT_EQ(fence->LeftDownPos(), home);
        // An old house goes home and lives on, while a new one that is cancelled is gone, which
        // leaves the reference empty.
        EXPECT_EQ(bool(held), !isNew);
        EXPECT_FALSE(InputControlModule->HasPickUpCellObject());
        SceneBuildModule->CheckSave();
        // The saved point is compared as well, because a house could stand at home while its data
        // still holds the place it was dragged to.
        EXPECT_EQ(SceneBuildModule->GetDynamicCellObjectSaveData(fence->GetUId())->point, fence->Point());
    }
}

/// Wherever it has left the menu: that depends on how many frames the display has.
TEST_F(Fingers, PutANewHouseWhereTheyAre) {
    LevelSceneView::Instance()->OpenBuildingMode();
    const Vector2 end(1100, 600);
    std::set<std::pair<int, int>> cells;
    for (int way = 0; way < 8; ++way) {
        // The starts run from (900, 400) to (991, 477), all toward the same end. A house that kept
        // the offset from its start would land in different cells.
        const Vector2 start = end + Vector2(-200 + 13 * way, -200 + 11 * way);
        Touch(InputKind::PointerMove, -1, start);
        Touch(InputKind::PointerDown, -1, start);
        Frame::Step();
        InputControlModule->SetCreateMode(true);
        const auto house = SceneBuildModule->CreateBuildingObjectAndPickUpMove("1001", "", true);
        input->MoveBuilding(end);
        cells.insert({house->X(), house->Y()});
        Touch(InputKind::PointerUp, -1, end);
        Frame::Step();
        InputControlModule->CancelPickUpBuilding();
        Frame::Step();
    }
    EXPECT_EQ(cells.size(), 1u);
}

TEST_F(Fingers, TurnTheWheelTheSameWayAfterBuilding) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};
    auto& camera = *input->cameraMoveControl;
    camera.ZoomCameraTo(0.7f);
    const float before = camera.GetCameraDistance();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(0.5f);
    EXPECT_NEAR(camera.GetCameraDistance(), before, 0.2f);
    camera.ZoomCameraTo(1);
    const float farthest = camera.GetCameraDistance();
    LevelSceneView::Instance()->ExitBuildingMode();
    Frame::Run(0.5f);
    const float after = camera.GetCameraDistance();
    // Building lets the view go farther out than play does, so leaving it must bring the view back
    // in.
    EXPECT_LT(after, farthest);
    // Such a small turn has to go on from where the view is now. A zoom value left over from
    // building would show as a jump.
    camera.ZoomCamera(-0.01f);    // away
    EXPECT_NEAR(camera.GetCameraDistance(), after, 0.2f);
}

namespace {
struct Sweep : FarmToolUI {
    // A field met in several frames is listed once, so the count can be compared with the number
    // of fields in the row.
    void OnMeet(const Ref<CellObject>& field) override { met.AddOnce(field->GetUId()); }
    List<string> met;
};
}    // namespace

TEST_F(Fingers, MeetFieldsThatTheyPassBetweenTwoFrames) {
    const auto fields = SceneBuildModule->GetCellObjects(BuildingObjectId::Farm);
    input->FocusToPoint(fields[0]->entity->Position(), false, {}, false);
    auto object = New<Entity>("tool", New<Entity>("Canvas")->AddComponent<Canvas>()->entity);
    // Inactive until its picture and image are set and the pointer stands at the start of the
    // sweep.
    object->SetActive(false);
    auto tool = object->AddComponent<Sweep>();
    tool->showActive = New<Entity>("picture", object);
    tool->itemImage = tool->showActive->AddComponent<Image>();
    const auto at = [](const Ref<CellObject>& field) {
        return Vector2(CameraModule->WorldToScreenPoint(field->entity->Position()));
    };
    const auto move = [](Vector2 place) {
        Input::Feed({.kind = InputKind::PointerMove, .position = place});
        Frame::Run(0.1f);
    };
    Frame::Run(1);
    // Fields within 20 pixels of the first one's height, from left to right, so that one level
    // sweep crosses them all. The first is among them, hence at least two are needed.
    const auto row = fields.Where([&](auto& field) {
        return std::abs(at(field).y - at(fields[0]).y) < 20;
    }).SortBy([&](auto& field) { return at(field).x; });
    ASSERT_GE(row.Count(), 2);
    move(at(row.First()) - Vector2(300, 0));
    object->SetActive(true);
    Frame::Run(0.1f);
    EXPECT_EQ(tool->met.Count(), 0);
    // A single move jumps from left of the row to right of it. No event falls on a field, so they
    // can only be met along the line between the two places.
    move(at(row.Last()) + Vector2(300, 0));
    EXPECT_EQ(tool->met.Count(), row.Count());
}
