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
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "scene/CameraModule.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellObject.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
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

/// Knows the time, and nobody.
struct NoServices : NetModule {
    Task<string> GetNetWorkTimeString() override { co_return "1777629600"; }
    Task<Ref<LCUserData>> GetPlayerLC() override { co_return nullptr; }
};

constexpr int FullTown = 3000;
constexpr float FrameOfAScreen = 1 / 60.0f;
PerGame<bool> isFull;

/// The island of somebody who has played for years: all ruins cleared, and something on every free spot.
void FillIsland() {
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
        if (island->dynamicCellObjectSaveDatas.Count() >= FullTown) return;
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
    records->buildingDiskData->SetBuildingSaveData(0, island);
    for (auto& [uid, record] : island->dynamicCellObjectSaveDatas) {
        records->PlayerBuildingDiskData->AddBuildingObject(record->buildingObjectId, uid);
        records->PlayerBuildingDiskData->CompleteBuilding(uid);
    }
    ModuleControl::ObjectStateModule->Mark(StateMarkId::LoadDefaultMap);
}

/// From the menu to the island, as the program plays it on a screen of 60 pictures a second. The seconds until the player may act.
/// What the services say to the start button is their own affair.
double Enter(bool full) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    ModuleControl::NetModule = Ref<NetModule>(New<NoServices>());
    Screen::SetSize(1920, 1080);
    Visitor::View->ChangeView(MainMenuView::Instance());
    Frame::Run(1);
    if (full) FillIsland();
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
    if (!isPlaying || standing < (full ? FullTown : 100)) throw Error("only {0} objects stand after {1} s", standing, seconds);
    return seconds;
}

/// The full town, with nothing in the player's way any more.
void BeInFullTown() {
    if (*isFull) return;
    Enter(true);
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
        Enter(true);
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

/// The longest frame while a finger paints a path, until all of it is agreed.
double PaintPath() {
    BeInFullTown();
    LevelSceneView::Instance()->OpenBuildingMode();
    Frame::Run(1);
    double least = 1000;
    for (int round = 0; round < 5; ++round) {
        ModuleControl::InputControlModule->SetUseingGroundId(round % 2 ? "Ground_Grass" : "Ground_Sand");
        Frame::Run(1);                                       // the menu makes room
        Finger(InputKind::PointerDown, 700, 400);
        double longest = 0;
        for (int step = 0; step < 60; ++step) {
            Finger(InputKind::PointerMove, 700 + float(step) * 8, 400 + 100 * std::sin(float(step) * 0.2f));
            const auto start = Clock::now();
            PlayFrame();
            longest = std::max(longest, Since(start) * 1000);
        }
        Finger(InputKind::PointerUp, 1180, 400);
        PlayFrame();
        if (GroundObjectMap::Instance()->GetGroundChanges().IsEmpty()) throw Error("nothing was painted");
        const auto start = Clock::now();
        ModuleControl::InputControlModule->ConfirmUseingGround();
        least = std::min(least, std::max(longest, Since(start) * 1000));
        PlayFrame();                                         // the driver draws the picture for the save
    }
    LevelSceneView::Instance()->ExitBuildingMode();
    return least;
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

const Budget first{"s from the start button to the first island", {.figure = [] { return Enter(false); }, .most = 3}};
const Budget loading{"s from the start button to a town of 3,000 objects", {.figure = [] { return Enter(true); }, .most = 5}};
const Budget panning{"a frame while a finger moves the town of 3,000 objects", {.work = Pan, .seconds = 0.001}};
const Budget party{"a frame of a party with 20 friends in the town of 3,000 objects, at night", {.work = Party, .seconds = 0.002}};
const Budget sceneCalls{"draw calls for the town of 3,000 objects", {.figure = [] { return double(Drawn().sceneCalls); }, .most = 15}};
const Budget interfaceCalls{"draw calls for the interface over the town", {.figure = [] { return double(Drawn().interfaceCalls); }, .most = 10}};
const Budget dragging{"ms of the longest frame while a finger drags a house over 3,000 objects", {.figure = DragHouse, .most = 16}};
const Budget painting{"ms of the longest frame while a finger paints a path through 3,000 objects", {.figure = PaintPath, .most = 16}};
const Budget rain{"ms that rain adds to a frame of the town of 3,000 objects", {.figure = Rain, .most = 0.3}};
const Budget menu{"ms until the menu of 200 buildings stands", {.figure = OpenMenu, .most = 16}};
const Budget friends{"ms of a frame for 40 friends in the town of 3,000 objects", {.figure = LiveWithFriends, .most = 1}};
const Budget newWays{"ms of the longest frame while a house is put down among 40 friends", {.figure = PutDownHouse, .most = 4}};
const Budget anHour{"MB that 40 friends have taken after an hour", {.figure = GrowInAnHour, .most = 1}};
const Budget memory{"MB of memory for the town of 3,000 objects", {.figure = Memory, .most = 600}};

}  // namespace
