/*
 * Measures the town under load and holds each figure against a budget: entering, panning, drawing,
 * opening the build menu, dragging a house, changing the layout and memory. The functions drive
 * the game through simulated fingers and played frames, and the Budget constants at the end name
 * the function and its limit. Several of them also check that the expected thing really happened
 * and throw if not, since a town that does nothing would be fast as well. Where the best of
 * several rounds is taken, the first value of 1000 is just a start for the minimum.
 */
#include "Tests/FullTown.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellObject.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

namespace {

void Pan(benchmark::State& state) {
    BeInFullTown();
    Finger(InputKind::PointerDown, 900, 500);
    PlayFrame();
    // Taken after the finger is down, so that the distance covers the movement alone.
    const Vector3 before = Camera::Main()->entity->Position();
    int step = 0;
    float farthest = 0;
    for (auto _ : state) {
        const float way = float(++step);
        // The finger swings between 700 and 1100 across and 400 and 600 down. The two different
        // rates keep it from running up and down a single line.
        Finger(InputKind::PointerMove, 900 + 200 * std::sin(way * 0.05f), 500 + 100 * std::sin(way * 0.03f));
        PlayFrame();
        farthest = std::max(farthest, glm::distance(before, Camera::Main()->entity->Position()));
    }
    Finger(InputKind::PointerUp, 900, 500);
    PlayFrame();
    // The farthest distance is used because the swing passes its start again and again. Short runs
    // are exempt: the finger needs some steps to get away, about 168 across by step 20.
    if (step > 20 && farthest < 1) throw Error("the town does not follow the finger");
}

Screen::Figures Drawn() {
    BeInFullTown();
    ModuleControl::PlayModule->SetStandbyMode(false);    // the interface has gone while nobody touched the screen
    Frame::Run(1);
    Screen::Capture();
    const auto drawn = Screen::LastPicture();
    // Zero calls would meet any upper limit, so a missing interface has to fail here.
    if (drawn.interfaceCalls == 0) throw Error("there is no interface");
    return drawn;
}

/// The frame in which the player presses the button for building, until its picture can be drawn. The best of a few:
/// all are the first one.
double OpenMenu() {
    double least = 1000;
    for (int game = 0; game < 3; ++game) {
        // Each round enters a new town, so the menu is opened for the first time every time.
        EnterTown(FullTown);
        Frame::Run(20);
        // 200 cottages to choose from
        auto fill = [](BaseConfig& table, const string& path, const string& like) {
            string text = *LoadText(path), more;
            for (auto& line : Split(text, "\n"))
                if (Contains(line, like)) {
                    // The first matching line serves as the pattern for all the copies.
                    more = line;
                    break;
                }
            // Copy 0 has more0 in place of 1001, copy 1 has more1, and so on to more199. The same
            // ids arise in all three tables, so their rows still belong together.
            for (int i = 0; i < 200; ++i)
                text += "\n" + Replace(Replace(more, "1001", Format("more{0}", i)), "U1001", Format("Umore{0}", i));
            table.LoadCSV(*New<CSV>(path, text));
        };
        fill(*BuildingObjectSceneInfoCfg::Instance(), "Config/BuildingObject/BuildingObject_SceneInfo", "1001,");
        fill(*BuildingObject_DataCfg::Instance(), "Config/BuildingObject/BuildingObject_Data", "1001,");
        fill(*BuildingObject_UnlockCfg::Instance(), "Config/BuildingObject/BuildingObject_Unlock", ",1001,");
        const auto menu = BuildingSelectList::Instance();
        menu->buildingTag = "MinJu";
        Frame::Step(FrameOfAScreen);
        // Opening and the frame after it are measured; entering the town and filling the tables
        // stay outside.
        least = std::min(least, WorkOf([] {
            LevelSceneView::Instance()->OpenBuildingMode();
            PlayFrame();
        }));
        // A closed or half-filled menu would give a flattering time.
        if (!menu->IsOpen() || menu->buildingObjectSelectUI->Count() < 200)
            throw Error("the menu shows {0} buildings", menu->buildingObjectSelectUI->Count());
    }
    return least;
}

/// The longest frame while a finger drags a house over the town; in each the house is where the finger is.
double DragHouse() {
    BeInFullTown();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    Finger(InputKind::PointerDown, 960, 560);
    PlayFrame();
    ModuleControl::InputControlModule->SetCreateMode(true);
    // The house is picked up while the finger is already down, so the moves below drag it.
    const auto house = ModuleControl::SceneBuildModule->CreateBuildingObjectAndPickUpMove("1001", "", true);
    LongestFrame frame;
    for (int round = 0; round < 5; ++round) {
        for (int step = 0; step < 60; ++step) {
            // An ellipse around (960, 560), 400 wide and 200 high to each side. Sixty steps of 0.1
            // reach 5.9 radians, a little short of a full turn of 6.28.
            const Vector2 finger(960 + 400 * std::sin(float(step) * 0.1f), 560 + 200 * std::cos(float(step) * 0.1f));
            Finger(InputKind::PointerMove, finger.x, finger.y);
            frame.Measure(PlayFrame);
            // Checked after each frame and outside the measurement. The limit is one and a half
            // cells, so with cells 2 wide the house may be up to 3 away, which leaves room for
            // snapping to the grid.
            const float away =
                glm::distance(house->entity->Position(), TumbroSceneInput::Instance()->GetScenePlaceInputPosition());
            if (away > 1.5f * ModuleControl::SceneBuildModule->cellSize.x)
                throw Error("the house is {0} away from the finger", away);
        }
        frame.EndRound();
    }
    Finger(InputKind::PointerUp, 960, 560);
    return frame.calmest;
}

/// Until all of another layout stands, and the player may act.
double ChangeLayout() {
    constexpr int things = 2000;
    EnterTown(things);
    Frame::Run(20);
    const auto& town = ModuleControl::SceneBuildModule;
    town->CheckSave();
    auto plan = town->CopyBuildingSaveData(0);
    auto tulips = plan->dynamicCellObjectSaveDatas.Values().Where(
        [](auto& record) { return record->buildingObjectId == "4101" || record->buildingObjectId == "4301"; });
    // Swapping neighbours in turn moves every place one record forward: places A, B, C become B,
    // C, A. Point and offset travel together, and the number of things stays the same, which the
    // count below relies on.
    for (int i = 1; i < tulips.Count(); ++i)
        std::swap(tulips[i]->point, tulips[i - 1]->point), std::swap(tulips[i]->offset, tulips[i - 1]->offset);
    const int standing = town->GetCellObjects().Count();

    double least = 1000;
    for (int round = 0; round < 3; ++round) {
        double seconds = 0, start = ThreadSeconds();
        const auto loading = town->LoadBlueprint(plan);
        do {    // a frame takes as long as its work, but not less than the screen's
            PlayFrame();
            // Work shorter than a screen frame still counts as a whole one, so loading that is
            // spread over many light frames is not made to look quick.
            seconds += std::max(ThreadSeconds() - start, double(FrameOfAScreen));
            start = ThreadSeconds();
        } while (!loading.IsDone() && seconds < 60);
        least = std::min(least, seconds);
        // Reached after 60 counted seconds too, when loading has hung. The throw keeps such a
        // round from being returned as the least.
        if (!loading.IsDone() || town->GetCellObjects().Count() != standing)
            throw Error("{0} of {1} things stand after {2} s", town->GetCellObjects().Count(), standing, seconds);
    }
    return least;
}

double HeldByATown() {
    // Draws the town first, so that what a picture needs is held as well.
    Drawn();
    return Held();
}
/// Nothing of a town stays when the next one comes.
double HeldAfterTenTowns() {
    // The limit is the same as for a single town, so whatever piles up from town to town counts
    // against it.
    for (int town = 0; town < 10; ++town) {
        EnterTown(FullTown);
        Frame::Run(20);
        Screen::Capture();
    }
    return Held();
}

const Budget first{"s from the start button to the first island", {.figure = [] { return EnterTown(0); }, .most = 3}};
const Budget loading{
    "s from the start button to a town of 3,000 objects", {.figure = [] { return EnterTown(FullTown); }, .most = 4}};
// The one budget with a work function: Pan runs the benchmark loop itself, while the others return
// a finished figure.
const Budget panning{"a frame while a finger moves the town of 3,000 objects", {.work = Pan, .seconds = 0.001}};
const Budget sceneCalls{
    "draw calls for the town of 3,000 objects", {.figure = [] { return double(Drawn().sceneCalls); }, .most = 10}};
const Budget interfaceCalls{
    "draw calls for the interface over the town", {.figure = [] { return double(Drawn().interfaceCalls); }, .most = 2}};
const Budget dragging{
    "ms of the longest frame while a finger drags a house over 3,000 objects", {.figure = DragHouse, .most = 2}};
const Budget arranging{"s until a town of 2,000 objects stands in another layout", {.figure = ChangeLayout, .most = 2}};
const Budget menu{"ms until the menu of 200 buildings stands", {.figure = OpenMenu, .most = 16}};
const Budget memory{"MB of memory for the town of 3,000 objects", {.figure = HeldByATown, .most = 600}};
const Budget tenTowns{"MB of memory after ten towns of 3,000 objects in one run", {.figure = HeldAfterTenTowns, .most = 600}};

}    // namespace
