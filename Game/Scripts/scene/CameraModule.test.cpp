/*
 * Tests the camera module together with the town's control by playing frames and measuring what
 * comes out. The fixture builds a small level from text, with a main camera, a rig whose virtual
 * camera follows it, and a parent for special views. The tests then call the control the way an
 * input handler would and compare the rig's place, the zoom fraction or projected points. Frames
 * have to run between an action and its measurement, because the main camera takes over the
 * virtual one's state only as frames pass. The picture test at the end needs no level.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "resources/Profile.h"
#include "resources/Template.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "town/build/ui/BubbleFadeController.h"
#include "ui/Canvas.h"
#include "ui/UIExtensionModule.h"

namespace {
/// The town's camera over a bare ground.
struct TownCamera : testing::Test, ModuleControl {
    TownCamera() {
        // Comes before the level, since expectations such as the middle at (960, 540) rest on this
        // size.
        Screen::SetSize(1920, 1080);
        level = TemplateFromText(R"(<scene><obj name="Level">
         <obj name="Main" tag="MainCamera"><Camera fieldOfView="30"/><CameraBrain/><MainCamera mainCamera="."/><LiveCameraCheck/></obj>
         <obj name="CameraRig"><CameraMoveControl cameraDistanceMin="25" cameraDistanceMax="90" cameraDistanceMax_play="75" startRotate="45" rotateMin="30" rotateMax="60" maxAutoMoveTime=".6"
          leftDownDistanceMoveOffset_Min="-80 -80" rightUpDistanceMoveOffset_Min="80 80" leftDownDistanceMoveOffset_Max="-40 -40" rightUpDistanceMoveOffset_Max="40 40"/>
          <obj name="virtualCamera" rot="45 0 0"><VirtualCamera follow="CameraRig"/><CMObject CVM="."/><PlayCamera/></obj></obj>
         <obj name="views"><SceneCameraParent sceneCameraParent="."/></obj></obj></scene>)");
        // From here on level is the living instance and no longer the template; one test
        // instantiates it again as the next town.
        level = Instantiate(level);
        control = level->FindComponent<CameraMoveControl>();
        // Lets OnStart run and the virtual camera become the active one; without that OnPointMove
        // would ignore the finger.
        Frame::Run(0.2f);
    }
    Ref<Entity> level;
    Ref<CameraMoveControl> control;
};

void ExpectNear(Vector3 a, Vector3 b, float by = 0.01f) {
    EXPECT_LT(glm::distance(a, b), by) << Text(a) << " is not " << Text(b);
}
}    // namespace

TEST_F(TownCamera, FindsTheSamePointOnScreenAndGround) {
    // The places lie at height 0 because the way back cuts the ray with that plane; a raised point
    // would not return to itself.
    for (Vector3 place : {Vector3(0), Vector3(7.5f, 0, -4), Vector3(-12, 0, 9)})
        ExpectNear(CameraModule->ScreenToWorldPoint(CameraModule->WorldToScreenPoint(place)), place);
    ExpectNear(CameraModule->WorldToScreenPoint(Vector3(0)), {960, 540, 0}, 0.5f);
    // 45 degrees, a vertical field of 30: a unit to the right in the middle is this many pixels wide
    const float unit = 1080 / (2 * std::tan(glm::radians(15.0f)) * control->CameraDistance());
    // The picture is 2 * tan(15°) * distance high, about 0.536 times the distance. At 50 units
    // that makes 26.8 units for 1080 pixels, so one unit is about 40 pixels wide.
    EXPECT_NEAR(CameraModule->WorldToScreenPoint({1, 0, 0}).x - 960, unit, 0.1f);

    const Vector3 last = CameraModule->ScreenToWorldPoint(Vector2(100, 200));
    // At a tilt of 5 degrees the upper edge, 15 degrees above the middle, looks over the horizon.
    // Pixel 1000 lies about 13 degrees up, so its ray never meets the ground and the point found
    // for (100, 200) must come back.
    level->Find("virtualCamera")->localRotation = {5, 0, 0};
    Frame::Step();
    Frame::Step();
    EXPECT_EQ(CameraModule->ScreenToWorldPoint(Vector2(960, 1000)), last);    // the sky has no ground

    EXPECT_EQ(CameraModule->ScreenToUIPoint({30, 40}), Vector3(30, 40, 0));
    auto canvas = New<Entity>("Canvas")->AddComponent<Canvas>();
    // In this mode points of the world pass through unchanged, so even z = 3 survives.
    canvas->mode = CanvasMode::Camera;
    UIExtensionModule->SetRootCanvas(canvas);
    EXPECT_EQ(CameraModule->WorldToScreenPoint({1, 2, 3}), Vector3(1, 2, 3));
}

/// On an upright screen the town is as wide as on one of 4:3, and a finger meets the ground up to the upper edge.
TEST_F(TownCamera, SeesAsFarAsideOnAnUprightScreen) {
    // The width of the ground between the left and right edge, at half the screen's height.
    const auto width = [] {
        const Vector2 screen = Screen::Size();
        return CameraModule->ScreenToWorldPoint(Vector2(screen.x, screen.y / 2)).x -
               CameraModule->ScreenToWorldPoint(Vector2(0, screen.y / 2)).x;
    };
    Screen::SetSize(1440, 1080);
    Frame::Run(0.2f);
    const float usual = width();
    Screen::SetSize(1080, 1920);
    Frame::Run(0.2f);
    EXPECT_NEAR(width(), usual, 0.1f);
    // Close to the lower and the upper edge. If the upper point lay beyond the reach of
    // ScreenToWorldPoint, the last hit would come back and the way to the screen would miss y.
    for (float y : {10.0f, 1900.0f})
        ExpectNear(CameraModule->WorldToScreenPoint(CameraModule->ScreenToWorldPoint(Vector2(540, y))), {540, y, 0}, 1);
}

TEST_F(TownCamera, KeepsTheGroundUnderTheFinger) {
    const Vector2 from(900, 500), to(1100, 620);
    const Vector3 way = CameraModule->ScreenToWorldPoint(to) - CameraModule->ScreenToWorldPoint(from);
    control->OnPointDown(from);
    control->OnPointMove(to);
    const Vector3 rig = control->entity->Position();
    // The rig may lag behind the finger's way over the ground but must not outrun it.
    EXPECT_LE(glm::length(rig), glm::length(way) + 0.01f);
    EXPECT_LT(rig.x, 0);    // the town follows to the right, so the camera goes to the left
    EXPECT_LT(rig.z, 0);
    // Half of the glide, as maxAutoMoveTime is .6 in this level; the two seconds after it are long
    // enough for it to end.
    Frame::Run(0.3f);
    EXPECT_LT(control->entity->Position().x, rig.x);    // it glides on
    Frame::Run(2);
    const Vector3 rest = control->entity->Position();
    Frame::Run(0.5f);
    // Compared exactly: once the glide is over, nothing may nudge the rig any more.
    EXPECT_EQ(control->entity->Position(), rest);

    // The limits are 80 from near and shrink to 40 from far, so 80 bounds them at each zoom.
    control->AddMoveOffset({1000, 0, -1000});
    EXPECT_LE(control->entity->Position().x, 80);
    EXPECT_GE(control->entity->Position().z, -80);

    control->Focus({0, 0, 79}, true, {}, false);    // to the harbour, beyond the limits
    Frame::Run(0.5f);
    // Outwards the bound is the rig's own place, so 80 is cut back to 79. Inwards 78 is taken as
    // it is, without a leap to the regular limit.
    control->AddMoveOffset({0, 0, 1});
    EXPECT_NEAR(control->entity->Position().z, 79, 0.01f);
    control->AddMoveOffset({0, 0, -1});
    EXPECT_NEAR(control->entity->Position().z, 78, 0.01f);
}

TEST_F(TownCamera, GlidesAsFarOnSlowFrames) {
    float ways[2];
    for (int isSlow : {0, 1}) {
        const float step = isSlow ? 0.1f : 0.02f;
        auto play = [step](float seconds) {
            // Half a step of slack keeps rounding from adding a frame: two seconds at 0.1 are 20
            // steps.
            for (float time = 0; time < seconds - step / 2; time += step) Frame::Step(step);
        };
        control->entity->Position(Vector3(0));
        control->OnPointDown({1100, 500});
        for (float x = 1100; x > 1000.5f;) {    // a fifth of a second for a hundred pixels
            play(step);
            // Both runs cover 500 pixels a second: ten moves of 10 pixels or two of 50.
            control->OnPointMove({x -= 500 * step, 500});
        }
        // Only the way after the last move counts, which is the glide alone.
        const float held = control->entity->Position().x;
        play(2);
        ways[isSlow] = control->entity->Position().x - held;
    }
    EXPECT_GT(ways[0], 0);
    // The glide loses speed step by step, so coarse steps sum to less: over .6 seconds steps of
    // 0.1 give 0.25 seconds' worth of full speed, steps of 0.02 give 0.29.
    EXPECT_NEAR(ways[1], ways[0], ways[0] * 0.3f);
}

/// A mouse tells its place 60 or 125 times a second, and a notch of its wheel but once.
TEST_F(TownCamera, GoesAsFarOnAFastDisplay) {
    float ways[2], zooms[2];
    for (int isFast : {0, 1}) {
        // One frame for each move is a display of 60 a second, four are one of 240.
        const int frames = isFast ? 4 : 1;    // for each move
        auto play = [frames](int moves) {
            for (int i = 0; i < moves * frames; ++i) Frame::Step(1.0f / float(60 * frames));
        };
        control->cameraDistanceLerp(1);
        play(1);
        control->StartZoom({960, 540}, 1);
        control->EndZoom();
        // The share lost to one notch. It must not depend on the frame's length, so the two runs
        // are compared as equal floats.
        zooms[isFast] = 1 - control->cameraDistanceLerp();

        // Back to the farthest, so that both runs pan at the same distance; the second that
        // follows lets the zoom settle.
        control->ZoomCameraTo(1);
        play(60);
        const float start = control->entity->Position().x;
        control->OnPointDown({1100, 500});
        for (float x = 1100; x >= 900; x -= 10) {
            control->OnPointMove({x, 500});
            play(1);
        }
        ways[isFast] = control->entity->Position().x - start;
        // Lets the glide run out before the other run begins.
        play(60);
    }
    EXPECT_GT(zooms[0], 0);
    EXPECT_FLOAT_EQ(zooms[1], zooms[0]);
    EXPECT_GT(ways[0], 0);
    EXPECT_NEAR(ways[1], ways[0], ways[0] * 0.1f);
}

TEST_F(TownCamera, DoesNotLeapWhenAHandThatRestedGoesOn) {
    control->ZoomCameraTo(1);
    // A second and a half, longer than the settling after a zoom, which would otherwise move the
    // rig too.
    for (int i = 0; i < 90; ++i) Frame::Step(1 / 60.0f);
    control->OnPointDown({1500, 500});
    for (float x = 1440; x >= 1200; x -= 60) {
        control->OnPointMove({x, 500});
        Frame::Step(1 / 60.0f);
    }
    // The finger stays down without moving. Seven frames then lie between two moves, about 0.117
    // seconds; OnPointMove counts at most 0.025 of them, so 1.5 sixtieths instead of 7.
    for (int i = 0; i < 6; ++i) Frame::Step(1 / 60.0f);
    const Vector3 before = control->entity->Position();
    control->OnPointMove({1205, 500});
    EXPECT_LT(glm::distance(control->entity->Position(), before), 2);
}

TEST_F(TownCamera, ZoomsAroundThePointer) {
    // Away from the middle, where a zoom without correction would shift the ground under the
    // pointer.
    const Vector2 pointer(1300, 700);
    const Vector3 place = CameraModule->ScreenToWorldPoint(pointer);
    const float distance = control->CameraDistance();
    control->ZoomTo(pointer, control->cameraDistanceLerp() - 0.2f);
    Frame::Run(1.5f);
    EXPECT_LT(control->CameraDistance(), distance - 5);
    ExpectNear(CameraModule->ScreenToWorldPoint(pointer), place, 1);
    int zooms = 0;
    control->AddOnZoomEndAction({nullptr, [&zooms] { ++zooms; }});
    control->EndZoom();
    // The first call has already ended the zoom action, so this one returns early and the count
    // stays at 1.
    control->EndZoom();
    EXPECT_EQ(zooms, 1);
}

TEST_F(TownCamera, KeepsItsTiltUntilThePlayerSetsItBack) {
    const auto tilt = [&] { return control->virtualCamera->entity->localRotation.x; };
    control->CameraRotateLerp(1);
    control->ResetCameraParam(false);    // a show has ended
    // Without resetDistance only distance and limits are applied again. The tilt remains at
    // rotateMax, 60 in this level.
    EXPECT_EQ(control->CameraRotateLerp(), 1);
    EXPECT_EQ(tilt(), 60);
    control->ResetCameraParam(true);
    EXPECT_EQ(tilt(), 45);
}

TEST_F(TownCamera, GoesWhereTheLastJumpLeads) {
    const Vector3 far(60, 0, 0), near(5, 0, 0), other(0, 0, 9);
    string arrived;
    // From the origin, 60 units go behind the dark while 5 and 9 are glided. The pairs thus
    // overtake a dark jump twice and a glide once.
    for (auto& [first, last] : {std::pair{far, near}, {near, other}, {far, other}}) {
        control->Focus({0, 0, 0}, false, {}, true);
        arrived.clear();
        control->Focus(first, true, {nullptr, [&] { arrived += "first"; }}, true);
        // Short enough that the first jump is still on its way, be it a glide of 0.3 seconds or a
        // fade of 0.5.
        Frame::Run(0.1f);
        control->Focus(last, true, {nullptr, [&] { arrived += "last"; }}, true);
        Frame::Run(4);
        ExpectNear(control->entity->Position(), last);
        // The overtaken jump must never report its arrival.
        EXPECT_EQ(arrived, "last");
        EXPECT_FALSE(control->IsFocusing());
    }
}

TEST_F(TownCamera, ShowsBubblesAgainWhenItBeginsAnew) {
    auto bubble = New<Entity>("bubble")->AddComponent<BubbleFadeController>();
    const auto alphaAfter = [&] {
        // Longer than the fade of 0.3 seconds, so the alpha has reached its end.
        Frame::Run(0.5f);
        return bubble->CcanvasGroup()->alpha;
    };
    for (bool isNextTown : {false, true}) {
        control->ZoomTo({960, 540}, 0.1f);
        control->EndZoom();
        EXPECT_EQ(alphaAfter(), 0);    // too near for it
        // A second level brings a control whose OnStart sets the saved distance and reports the
        // end of a zoom. The reset does the same within the old town.
        if (isNextTown) Instantiate(level);
        else control->ResetCameraParam(true);
        EXPECT_EQ(alphaAfter(), 1);
    }
}

TEST_F(TownCamera, ShowsOneSpecialViewForEachPath) {
    const std::filesystem::path folder = Profile::Path("views");
    std::filesystem::create_directories(folder / "Views");
    // Stored inactive, so that despite its priority of 100 the town's camera stays active after
    // loading, until the view is given something to follow.
    std::ofstream(folder / "Views/Close.xml")
        << R"(<scene><obj name="Close" active="false"><VirtualCamera priority="100"/><CMObject CVM="."/></obj></scene>)";
    AssetFolders::Add(folder);
    string heard;
    auto note = [&heard](const char* what) {
        return Action<Ref<CMObject>>(nullptr, [&heard, what](Ref<CMObject> view) { heard += view ? what : "?"; });
    };
    CameraModule->CheckCMObject("Views/Close", note("a"), note("A"));
    // Asked for while the first request is still loading: both must share one object.
    CameraModule->CheckCMObject("Views/Close", note("b"), note("B"));
    Frame::Run(0.5f);
    EXPECT_EQ(heard, "abBA");    // one object; who came later hears first
    auto view = CameraModule->GetCMObject("Views/Close");
    ASSERT_TRUE(view);
    EXPECT_TRUE(view->entity->Parent() == level->Find("views"));
    EXPECT_TRUE(CameraModule->IsActiveCamera(control->virtualCamera));
    view->SetFollowCellObject(control->entity);
    // Leaves time for the change between the cameras before asking which is active.
    Frame::Run(1);
    EXPECT_TRUE(CameraModule->IsActiveCamera(view->CVM));
    EXPECT_FALSE(CameraModule->IsActivePlayCamera());
    CameraModule->CloseCMObject("Views/Close");
    Frame::Run(1);
    EXPECT_TRUE(CameraModule->IsActivePlayCamera());

    HeardLog log{"加载资源失败 Views/None"};
    CameraModule->CheckCMObject("Views/None", {}, note("x"));
    Frame::Run(0.2f);
    EXPECT_EQ(log.Count("加载 CMObject 失败 Views/None"), 1);
    // A failed load still calls onComplete, with null, which note writes as a question mark.
    EXPECT_EQ(heard.back(), '?');
    std::filesystem::remove_all(folder);
}

TEST(CameraModule, KeepsAPictureForEachTag) {
    auto& module = ModuleControl::CameraModule;
    Screen::SetSize(800, 600);
    auto first = module->ResizeRenderTexture(RTTag::Fishing);
    // The same tag at the same size gives the same picture, not a new one.
    EXPECT_TRUE(module->ResizeRenderTexture(RTTag::Fishing) == first);
    EXPECT_EQ(first->Width(), 800);
    Screen::SetSize(400, 300);
    EXPECT_EQ(module->ResizeRenderTexture(RTTag::Fishing)->Width(), 400);
}
