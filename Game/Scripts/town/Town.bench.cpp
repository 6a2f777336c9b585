#include "Tests/Budget.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "config/units/SceneUnitCfg.h"
#include "core/Log.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "graphics/Particles.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "navigation/Navigation.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "scene/CameraModule.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObject.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/ground/IslandLand.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "town/map/SceneBuildModule.h"
#include "ui/CanvasPainter.h"
#include "ui/ViewManager.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"
#include "views/MainMenuView.h"
#include <malloc.h>

namespace {

using Clock = std::chrono::steady_clock;
double Since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }
/// Milliseconds that this thread has worked, whatever else the machine was doing.
double Worked() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

/// Knows the time, and nobody.
struct NoServices : NetModule {
    Task<string> GetNetWorkTimeString() override { co_return "1777629600"; }
    Task<Ref<LCUserData>> GetPlayerLC() override { co_return nullptr; }
};

constexpr int FullTown = 3000;
constexpr float FrameOfAScreen = 1 / 60.0f;
PerGame<bool> isFull;

enum class Ground { AsAlways, Bare, Painted };

/// All of it in stripes of paths, sand and ponds, or nothing at all.
void Paint(BuildingSaveData& island, Ground ground) {
    if (ground == Ground::AsAlways) return;
    island.groundObjectSaveDatas.Clear();
    const auto land = IslandLand::Instance();
    const char* const kinds[] = {"Ground_Road", "Ground_Sand", "Ground_ShellTile", "Ground_Earth"};
    for (int y = 0; ground == Ground::Painted && y < land->mapSize.y; ++y) for (int x = 0; x < land->mapSize.x; ++x) {
        if (land->At(x, y) != '1') continue;
        auto cell = island.groundObjectSaveDatas.Add(GroundObjectSaveData::Make(GroundId::Default, {x, y}));
        for (int i = 0; i < 2; ++i) {
            const string kind = kinds[(x / 3 + y / 2 + i) % 4];
            cell->SetBlendData(BuildingObjectSceneInfoCfg::Instance()->GetData(kind)->BlendGroundLayer(), kind);
        }
    }
}

/// The island of somebody who has played for years: all ruins cleared, and something on every free spot.
void FillIsland(int most = FullTown, Ground ground = Ground::AsAlways) {
    GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior.Clear();         // he has heard the first talks long ago
    auto records = DataFactory::Instance();
    const auto island = ModuleControl::SceneBuildModule->LoadDefaultMapData();
    const auto land = IslandLand::Instance();
    const auto kinds = BuildingObjectSceneInfoCfg::Instance();
    for (auto& ruin : SceneObstacleConfig::Instance()->obstacleInfoList) {
        auto cleared = New<StaticCellObjectSaveData>();
        cleared->point = ruin->position;
        cleared->isRecovery = true;
        island->SetStaticCellObjectSaveData(ruin->uId, cleared);
    }
    std::set<std::pair<int, int>> taken;
    for (auto& [uid, record] : island->dynamicCellObjectSaveDatas) {
        const Vector2 size = kinds->GetData(record->buildingObjectId)->FloorSpace->ToV2D();
        for (int y = 0; y <= int(size.y); ++y) for (int x = 0; x <= int(size.x); ++x) taken.insert({record->point.x + x, record->point.y + y});
    }
    int count = 0;
    auto put = [&](const string& kind, int x, int y, Vector2 offset = Vector2(0)) {
        if (island->dynamicCellObjectSaveDatas.Count() >= most) return;
        auto record = New<DynamicCellObjectSaveData>();
        record->buildingObjectId = kind;
        record->point = {x, y};
        record->offset = {offset.x, offset.y};
        record->flip = ++count % 3 == 0;
        island->SetDynamicCellObjectSaveData(Format("full{0}", count), record);
    };
    static const List<string> homes{"1001", "1002", "1003", "1004", "1005"};
    static const List<string> plants{"4301", "4302", "4303", "4101", "4102", "4103", "4201", "4002", "4004", "4603"};
    auto isFree = [&](int x, int y) { return (land->At(x, y) == '1' || land->At(x, y) == 'R') && !taken.contains({x, y}); };
    for (int y = 0; y < land->mapSize.y; ++y) for (int x = 0; x < land->mapSize.x; ++x) {
        if (!isFree(x, y)) continue;
        bool hasRoom = x % 9 == 0 && y % 9 == 0;
        for (int i = 0; i < 9; ++i) hasRoom = hasRoom && isFree(x + i % 3, y + i / 3);
        if (hasRoom) {
            put(homes[count % homes.Count()], x, y);
            for (int i = 0; i < 9; ++i) taken.insert({x + i % 3, y + i / 3});
        } else if ((x + y) % 5 == 0) for (int i = 0; i < 4; ++i) put("4401", x, y, {i % 2 ? 0.5f : 0, i / 2 ? 0.5f : 0});
        else put(plants[count % plants.Count()], x, y);
    }
    Paint(*island, ground);
    records->buildingDiskData->SetBuildingSaveData(0, island);
    for (auto& [uid, record] : island->dynamicCellObjectSaveDatas) {
        records->PlayerBuildingDiskData->AddBuildingObject(record->buildingObjectId, uid);
        records->PlayerBuildingDiskData->CompleteBuilding(uid);
    }
    ModuleControl::ObjectStateModule->Mark(StateMarkId::LoadDefaultMap);
}

/// From the menu to the island, as the program plays it on a screen of 60 pictures a second. The seconds until the player may act.
/// What the services say to the start button is their own affair.
double Enter(int things, Ground ground = Ground::AsAlways) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    ModuleControl::NetModule = Ref<NetModule>(New<NoServices>());
    Screen::SetSize(1920, 1080);
    Visitor::View->ChangeView(MainMenuView::Instance());
    Frame::Run(1);
    if (things > 0) FillIsland(things, ground);
    bool isPlaying = false;
    ModuleControl::PlayModule->PlayEventCenter->AddListener(PlayEventName::OnStartPlaying, {nullptr, [&isPlaying] { isPlaying = true; }});

    Frame::isVirtual = false;
    const int cap = Screen::FrameCap();
    Screen::FrameCap(60);
    Screen::WaitForFrame();
    const auto start = Clock::now();
    Visitor::Level()->LoadScene(TumbroLevelManager::Town);
    while (!isPlaying && Since(start) < 60) Frame::Step(std::min(Screen::WaitForFrame(), 0.25f));
    Screen::Capture();                                       // with all its pictures
    const double seconds = Since(start);
    Screen::FrameCap(cap);
    Frame::isVirtual = true;
    const int standing = ModuleControl::SceneBuildModule->GetCellObjects().Count();
    if (!isPlaying || standing < std::max(things, 100)) throw Error("only {0} objects stand after {1} s", standing, seconds);
    return seconds;
}

/// The full town, with nothing in the player's way any more.
void BeInFullTown() {
    if (*isFull) return;
    Enter(FullTown);
    Frame::Run(20);
    isFull = true;
}

/// What a frame costs the game, without the driver's drawing.
void PlayFrame() {
    Frame::Step(FrameOfAScreen);
    auto& scene = SceneDrawing::Get();
    scene.Update();
    scene.Gather(*Camera::Main());
    DrawList interface;
    CanvasPainter::Draw(interface);
    benchmark::DoNotOptimize(interface.quads.data());
}

void Finger(InputKind kind, float x, float y) { Input::Feed({.kind = kind, .pointer = 0, .position = {x, y}}); }

void Pan(benchmark::State& state) {
    BeInFullTown();
    Finger(InputKind::PointerDown, 900, 500);
    PlayFrame();
    const Vector3 before = Camera::Main()->entity->Position();
    int step = 0;
    float farthest = 0;
    for (auto _ : state) {
        const float way = float(++step);
        Finger(InputKind::PointerMove, 900 + 200 * std::sin(way * 0.05f), 500 + 100 * std::sin(way * 0.03f));
        PlayFrame();
        farthest = std::max(farthest, glm::distance(before, Camera::Main()->entity->Position()));
    }
    Finger(InputKind::PointerUp, 900, 500);
    PlayFrame();
    if (step > 20 && farthest < 1) throw Error("the town does not follow the finger");
}

/// An evening in the full town: lamps glow, and twenty friends sit and dance around the fire.
void Party(benchmark::State& state) {
    BeInFullTown();
    using Modules = ModuleControl;
    Modules::DayNightModule->SetDayTimeM(21 * 60);
    const Vector3 middle = Modules::CameraModule->ScreenToWorldPoint(Screen::Size() / 2.0f);
    const auto party = New<Entity>("party", FindInScene<SceneBuildLink>()->entity);
    const Vector3 cell = Modules::SceneBuildModule->cellSize;
    const auto fire = Instantiate(Load<Entity>("Scene/SceneObject/Campfire"), party);
    if (!fire) throw Error("there is no fire");
    fire->Position(middle);
    const auto everybody = SceneUnitCfg::Instance()->ConfigList().Where([](auto& row) { return !row->IsNPC; });
    constexpr int Guests = 20;
    for (int i = 0; i < Guests; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / Guests;
        auto guest = Modules::UnitModule->CreateSceneUnit(everybody[i % everybody.Count()]->SceneUnitId, party, middle + Vector3(4 * cell.x * std::cos(angle), 3 * cell.y * std::sin(angle), 0), false, true);
        guest->SetOverwriteAnimation(AvatarActionType::Idle, i % 3 ? "normal_sit" : "normal_dance");
        guest->AnimFinish();
    }
    Frame::Run(2);
    for (auto _ : state) PlayFrame();
    party->Destroy();
    Modules::DayNightModule->SetDayTimeM(12 * 60);
    Frame::Run(1);
}

Screen::Figures Drawn() {
    BeInFullTown();
    Frame::Step();
    Screen::Capture();
    return Screen::LastPicture();
}

/// The frame in which the player presses the button for building, until its picture can be drawn. The best of a few: all are the first one.
double OpenMenu() {
    double least = 1000;
    for (int game = 0; game < 3; ++game) {
        Enter(FullTown);
        Frame::Run(20);
        // 200 cottages to choose from
        auto fill = [](BaseConfig& table, const string& path, const string& like) {
            string text = *LoadText(path), more;
            for (auto& line : Split(text, "\n")) if (Contains(line, like)) { more = line; break; }
            for (int i = 0; i < 200; ++i) text += "\n" + Replace(Replace(more, "1001", Format("more{0}", i)), "U1001", Format("Umore{0}", i));
            table.LoadCSV(*New<CSV>(path, text));
        };
        fill(*BuildingObjectSceneInfoCfg::Instance(), "Config/BuildingObject/BuildingObject_SceneInfo", "1001,");
        fill(*BuildingObject_DataCfg::Instance(), "Config/BuildingObject/BuildingObject_Data", "1001,");
        fill(*BuildingObject_UnlockCfg::Instance(), "Config/BuildingObject/BuildingObject_Unlock", ",1001,");
        const auto menu = BuildingSelectList::Instance();
        menu->buildingTag = "MinJu";
        Frame::Step(FrameOfAScreen);
        const auto start = Clock::now();
        LevelSceneView::Instance()->OpenBuildingMode();
        PlayFrame();
        least = std::min(least, Since(start) * 1000);
        if (!menu->IsOpen() || menu->buildingObjectSelectUI->Count() < 200) throw Error("the menu shows {0} buildings", menu->buildingObjectSelectUI->Count());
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
    const auto house = ModuleControl::SceneBuildModule->CreateBuildingObjectAndPickUpMove("1001", "", true);
    double least = 1000;
    for (int round = 0; round < 5; ++round) {
        double longest = 0;
        for (int step = 0; step < 60; ++step) {
            const Vector2 finger(960 + 400 * std::sin(float(step) * 0.1f), 560 + 200 * std::cos(float(step) * 0.1f));
            Finger(InputKind::PointerMove, finger.x, finger.y);
            const auto start = Clock::now();
            PlayFrame();
            longest = std::max(longest, Since(start) * 1000);
            const float away = glm::distance(house->entity->Position(), TumbroSceneInput::Instance()->GetScenePlaceInputPosition());
            if (away > 1.5f * ModuleControl::SceneBuildModule->cellSize.x) throw Error("the house is {0} away from the finger", away);
        }
        least = std::min(least, longest);
    }
    Finger(InputKind::PointerUp, 960, 560);
    return least;
}

constexpr int LongStroke = 40;                               // cells
constexpr int calmly = 30, inHaste = 7;                      // frames from one side of the screen to the other

/// What each frame of a stroke took, at the best of several equal ones: whatever else the machine did then is left out.
struct StrokeFrames {
    void Took(size_t frame, double milliseconds) {
        if (frame >= least.size()) least.resize(frame + 1, 1000);
        least[frame] = std::min(least[frame], milliseconds);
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
        const double start = Worked();
        PlayFrame();
        frames.Took(size_t(step), Worked() - start);
    }
    Finger(InputKind::PointerUp, 200, 820);
    PlayFrame();
    const double start = Worked();
    agree();
    frames.Took(size_t(lanes * lane), Worked() - start);
    PlayFrame();                                             // the driver draws the picture for the save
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
        input->FocusToPoint(ModuleControl::SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(40, float(30 + round)), false);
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

/// Until all of another layout stands, and the player may act.
double ChangeLayout() {
    constexpr int things = 2000;
    Enter(things);
    Frame::Run(20);
    const auto& town = ModuleControl::SceneBuildModule;
    town->CheckSave();
    auto plan = town->CopyBuildingSaveData(0);
    auto tulips = plan->dynamicCellObjectSaveDatas.Values().Where([](auto& record) { return record->buildingObjectId == "4101" || record->buildingObjectId == "4301"; });
    for (int i = 1; i < tulips.Count(); ++i) std::swap(tulips[i]->point, tulips[i - 1]->point), std::swap(tulips[i]->offset, tulips[i - 1]->offset);
    const int standing = town->GetCellObjects().Count();

    double least = 1000;
    for (int round = 0; round < 3; ++round) {
        double seconds = 0, start = Worked();
        const auto loading = town->LoadBlueprint(plan);
        do {                                                 // a frame takes as long as its work, but not less than the screen's
            PlayFrame();
            seconds += std::max((Worked() - start) / 1000, double(FrameOfAScreen));
            start = Worked();
        } while (!loading.IsDone() && seconds < 60);
        least = std::min(least, seconds);
        if (!loading.IsDone() || town->GetCellObjects().Count() != standing) throw Error("{0} of {1} things stand after {2} s", town->GetCellObjects().Count(), standing, seconds);
    }
    return least;
}

/// How much more there is to do until a painted island is entered than until a bare one is, in seconds.
double PaintedGround() {
    double bare = 1e6, painted = 1e6;
    for (int round = 0; round < 3; ++round)
        for (Ground ground : {Ground::Bare, Ground::Painted}) {
            const double start = Worked();
            Enter(200, ground);
            double& least = ground == Ground::Bare ? bare : painted;
            least = std::min(least, Worked() - start);
        }
    return (painted - bare) / 1000;
}

/// The longest frame while a finger paints a path, until all of it is agreed.
double PaintPath() {
    BeInFullTown();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    StrokeFrames calm, hasty;
    for (int round = 0; round < 12; ++round) {
        ModuleControl::InputControlModule->SetUseingGroundId(round % 2 ? "Ground_Grass" : "Ground_Sand");
        Frame::Run(1);                                       // the menu makes room
        int painted = 0;
        Stroke(round % 2 ? hasty : calm, round % 2 ? inHaste : calmly, {nullptr, [&painted] {
            painted = GroundObjectMap::Instance()->GetGroundChanges().Count();
            ModuleControl::InputControlModule->ConfirmUseingGround();
        }});
        if (painted < LongStroke) throw Error("only {0} cells were painted", painted);
    }
    LevelSceneView::Instance()->ExitBuildingMode();
    return std::max(calm.Longest(), hasty.Longest());
}

/// What rain adds to a frame: the best rounds with it and without it.
double Rain() {
    BeInFullTown();
    auto frame = [] {
        constexpr int Frames = 20;
        double least = 1000;
        for (int round = 0; round < 30; ++round) {
            const auto start = Clock::now();
            for (int i = 0; i < Frames; ++i) PlayFrame();
            least = std::min(least, Since(start) * 1000 / Frames);
        }
        return least;
    };
    const double dry = frame();
    ModuleControl::ClimateModule->StartClimateTrigger("Drizzle");
    Frame::Run(10);
    int drops = 0;
    for (auto& [id, effect] : ModuleControl::EffectModule->cameraEffectObjects) for (auto& some : effect->particleSystems) drops += some->LiveCount();
    if (drops < 100) throw Error("only {0} drops fall", drops);
    const double wet = frame();
    ModuleControl::ClimateModule->ClearClimate();
    Frame::Run(10);
    return wet - dry;
}

// ---- friends

/// Milliseconds that this thread itself has worked, whatever else the machine does.
double Worked() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}
double WorkOf(void (*work)()) {
    const double before = Worked();
    work();
    return Worked() - before;
}

/// 40 friends live in the full town, each with his own tree, and take their walks.
List<Ref<SceneUnit>> InviteFriends() {
    BeInFullTown();
    static constexpr int Count = 40;
    const auto rows = SceneUnitCfg::Instance()->ConfigList().Where([](auto& row) { return !row->IsNPC; });
    List<Ref<SceneUnit>> friends;
    for (int i = 0; i < Count; ++i) {
        const Vector3 place = ModuleControl::SceneBuildModule->FindRandomWalkablePoint(20, Vector3(0));
        friends.Add(ModuleControl::UnitModule->CreateSceneUnit(rows[i % rows.Count()]->SceneUnitId, GridSystem::Instance()->dynamicObjectParent, place, true, true));
    }
    const auto places = friends.Select([](auto& unit) { return unit->Position(); });
    Frame::Run(20);
    int walkers = 0;
    for (int i = 0; i < Count; ++i) walkers += glm::distance(places[i], friends[i]->Position()) > 1;
    if (walkers < Count / 2) throw Error("only {0} friends have taken a walk", walkers);
    return friends;
}

/// What a frame with them takes beyond one without. The least of some rounds, in which all of them come and go.
double LiveWithFriends() {
    static constexpr int Rounds = 8, Frames = 240;
    const auto friends = InviteFriends();
    double with = 1000, without = 1000;
    for (int round = 0; round < 2 * Rounds; ++round) {
        const bool isAbout = round % 2;
        for (auto& unit : friends) unit->entity->SetActive(isAbout);
        Frame::Run(1);
        double& least = isAbout ? with : without;
        least = std::min(least, WorkOf([] { for (int i = 0; i < Frames; ++i) PlayFrame(); }) / Frames);
    }
    return with - without;
}

/// The longest frame from the one in which a house is put down until all friends have found new ways around it.
double PutDownHouse() {
    const auto friends = InviteFriends();
    auto& town = *ModuleControl::SceneBuildModule;
    const auto houses = town.GetCellObjects("1001");
    const Vector3 places[]{houses[0]->entity->localPosition, houses[1]->entity->localPosition};
    town.RecycleCellObject(houses[1], false);                // there is room for the other one
    double least = 1000;
    for (int round = 0; round < 5; ++round) {
        ModuleControl::InputControlModule->PickUpBuilding(houses[0]);
        town.UpdatePickUpBuilding(houses[0], places[(round + 1) % 2], true, false);
        const int ways = Navigation::Version();
        double longest = WorkOf([] {
            ModuleControl::InputControlModule->PickUpBuildingMoveEnd();
            PlayFrame();
        });
        for (int i = 0; i < 120; ++i) longest = std::max(longest, WorkOf(PlayFrame));
        if (Navigation::Version() == ways) throw Error("the ways are still the same");
        least = std::min(least, longest);
    }
    return least;
}

/// Megabytes that an hour of island time leaves behind.
double GrowInAnHour() {
    static constexpr float Step = 0.1f;
    const auto play = [](int minutes) { for (int i = 0; i < int(float(minutes) * 60 / Step); ++i) Frame::Step(Step); };
    const auto friends = InviteFriends();
    play(10);                                                // all has been seen and said once
    const size_t before = mallinfo2().uordblks;
    play(60);
    return (double(mallinfo2().uordblks) - double(before)) / (1 << 20);
}

/// What the whole process holds, with the pictures and the driver.
double Memory() {
    Drawn();
    std::ifstream status("/proc/self/status");
    for (string word; status >> word;) if (word == "VmRSS:") {
        double kilobytes = 0;
        status >> kilobytes;
        return kilobytes / 1024;
    }
    throw Error("the system does not tell");
}

const Budget first{"s from the start button to the first island", {.figure = [] { return Enter(0); }, .most = 3}};
const Budget loading{"s from the start button to a town of 3,000 objects", {.figure = [] { return Enter(FullTown); }, .most = 5}};
const Budget panning{"a frame while a finger moves the town of 3,000 objects", {.work = Pan, .seconds = 0.001}};
const Budget party{"a frame of a party with 20 friends in the town of 3,000 objects, at night", {.work = Party, .seconds = 0.002}};
const Budget sceneCalls{"draw calls for the town of 3,000 objects", {.figure = [] { return double(Drawn().sceneCalls); }, .most = 15}};
const Budget interfaceCalls{"draw calls for the interface over the town", {.figure = [] { return double(Drawn().interfaceCalls); }, .most = 10}};
const Budget dragging{"ms of the longest frame while a finger drags a house over 3,000 objects", {.figure = DragHouse, .most = 16}};
const Budget painting{"ms of the longest frame while a finger paints 40 cells of path through 3,000 objects", {.figure = PaintPath, .most = 8}};
const Budget planting{"ms of the longest frame while a finger plants 40 tulips beside 3,000 objects", {.figure = PlantTulips, .most = 8}};
const Budget takingAway{"ms of the longest frame while a finger marks 40 of 3,000 objects to be put away", {.figure = TakeAway, .most = 8}};
const Budget arranging{"s until a town of 2,000 objects stands in another layout", {.figure = ChangeLayout, .most = 2}};
const Budget ground{"s that a painted island takes longer to enter than a bare one", {.figure = PaintedGround, .most = 0.3}};
const Budget rain{"ms that rain adds to a frame of the town of 3,000 objects", {.figure = Rain, .most = 0.3}};
const Budget menu{"ms until the menu of 200 buildings stands", {.figure = OpenMenu, .most = 16}};
const Budget friends{"ms of a frame for 40 friends in the town of 3,000 objects", {.figure = LiveWithFriends, .most = 1}};
const Budget newWays{"ms of the longest frame while a house is put down among 40 friends", {.figure = PutDownHouse, .most = 4}};
const Budget anHour{"MB that 40 friends have taken after an hour", {.figure = GrowInAnHour, .most = 1}};
const Budget memory{"MB of memory for the town of 3,000 objects", {.figure = Memory, .most = 600}};

}  // namespace
