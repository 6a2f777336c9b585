#include "Tests/FullTown.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObject.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "views/LevelSceneView.h"

namespace {

constexpr int LongStroke = 40;             // cells
constexpr int calmly = 30, inHaste = 7;    // frames from one side of the screen to the other

/// What each frame of a stroke took, at the best of several equal ones: whatever else the machine did then is left out.
struct StrokeFrames {
    template <class Work> void Measure(size_t frame, const Work& work) {
        if (frame >= least.size()) least.resize(frame + 1, 1000);
        least[frame] = std::min(least[frame], WorkOf(work));
    }
    double Longest() const { return *std::max_element(least.begin(), least.end()); }
    std::vector<double> least;
};

/// A finger goes to and fro over the screen, four times, each in so many frames. Then the player agrees.
void Stroke(StrokeFrames& frames, int lane, const Action<>& agree) {
    constexpr int lanes = 4;
    Finger(InputKind::PointerDown, 150, 280);
    for (int step = 0; step < lanes * lane; ++step) {
        const float way = 1600 * float(step % lane) / lane;
        Finger(InputKind::PointerMove, step / lane % 2 ? 1750 - way : 150 + way, 280 + 180 * float(step / lane));
        frames.Measure(size_t(step), PlayFrame);
    }
    Finger(InputKind::PointerUp, 200, 820);
    PlayFrame();
    frames.Measure(size_t(lanes * lane), agree);
}

/// The longest frame while a finger paints a path, until all of it is agreed.
double PaintPath() {
    BeInFullTown();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    StrokeFrames calm, hasty;
    for (int round = 0; round < 12; ++round) {
        ModuleControl::InputControlModule->SetUseingGroundId(round % 2 ? "Ground_Grass" : "Ground_Sand");
        Frame::Run(1);    // the menu makes room
        int painted = 0;
        Stroke(round % 2 ? hasty : calm, round % 2 ? inHaste : calmly, {nullptr, [&painted] {
            painted = GroundObjectMap::Instance()->GroundChangeCount();
            ModuleControl::InputControlModule->ConfirmUseingGround();
        }});
        if (painted < LongStroke) throw Error("only {0} cells were painted", painted);
    }
    LevelSceneView::Instance()->ExitBuildingMode();
    return std::max(calm.Longest(), hasty.Longest());
}

/// The longest frame while a finger plants tulips where there is room, until all of them are paid.
double PlantTulips() {
    BeInFullTown();
    const auto& input = ModuleControl::InputControlModule;
    const auto& town = ModuleControl::SceneBuildModule;
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    StrokeFrames calm, hasty;
    for (int round = 0; round < 10; ++round) {
        input->FocusToPoint(town->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(50, 71), false);
        ModuleControl::PlayerModule->AddBuildingObjectToStorage("4101", 3 * LongStroke);
        LevelSceneView::Instance()->OpenQuickPlaceMode();
        input->SetQuickPlaceBuildingId("4101");
        Frame::Run(1);
        List<Ref<CellObject>> planted;
        Stroke(round % 2 ? hasty : calm, round % 2 ? inHaste : calmly, {nullptr, [&planted] {
            planted = ModuleControl::InputControlModule->GetQuickPlaceTempBuildings();
            if (!ModuleControl::InputControlModule->ConfirmQuickPlaceBuildings()) throw Error("the tulips could not be paid");
        }});
        if (round % 2 == 0 && planted.Count() < LongStroke) throw Error("only {0} tulips were planted", planted.Count());
        for (auto& tulip : planted) town->RecycleCellObject(tulip, false);
        Frame::Run(1);
    }
    LevelSceneView::Instance()->ExitBuildingMode();
    return std::max(calm.Longest(), hasty.Longest());
}

/// The longest frame while a finger marks what shall go, in the middle of the town, until he thinks better of it.
double TakeAway() {
    BeInFullTown();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    StrokeFrames calm, hasty;
    for (int round = 0; round < 10; ++round) {
        const auto& input = ModuleControl::InputControlModule;
        input->FocusToPoint(
            ModuleControl::SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(40, float(30 + round)),
            false);
        input->IsQuickRecycleMode(true);
        Frame::Run(1);
        int marked = 0;
        Stroke(round % 2 ? hasty : calm, round % 2 ? inHaste : calmly, {nullptr, [&marked] {
            marked = ModuleControl::InputControlModule->GetQuickRecycleBuildingCount();
            ModuleControl::InputControlModule->CancelQuickRecycleBuildings();
        }});
        if (marked < LongStroke) throw Error("only {0} things were marked", marked);
    }
    LevelSceneView::Instance()->ExitBuildingMode();
    return std::max(calm.Longest(), hasty.Longest());
}

/// How much more there is to do until a painted island is entered than until a bare one is, in seconds.
double PaintedGround() {
    double bare = 1e6, painted = 1e6;
    for (int round = 0; round < 3; ++round)
        for (TownGround ground : {TownGround::Bare, TownGround::Painted}) {
            double& least = ground == TownGround::Bare ? bare : painted;
            least = std::min(least, WorkOf([ground] { EnterTown(200, ground); }));
        }
    return (painted - bare) / 1000;
}

const Budget painting{
    "ms of the longest frame while a finger paints 40 cells of path through 3,000 objects", {.figure = PaintPath, .most = 5}};
const Budget planting{
    "ms of the longest frame while a finger plants 40 tulips beside 3,000 objects", {.figure = PlantTulips, .most = 8}};
const Budget takingAway{
    "ms of the longest frame while a finger marks 40 of 3,000 objects to be put away", {.figure = TakeAway, .most = 8}};
const Budget ground{"s that a painted island takes longer to enter than a bare one", {.figure = PaintedGround, .most = 0.3}};

}    // namespace
