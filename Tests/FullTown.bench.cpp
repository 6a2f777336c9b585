#include "Tests/FullTown.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "core/Log.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Screen.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/ground/IslandLand.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/CanvasPainter.h"
#include "ui/ViewManager.h"
#include "units/PlayModule.h"
#include "views/MainMenuView.h"

namespace {

/// Knows the time, and nobody.
struct NoServices : NetModule {
    Task<string> GetNetWorkTimeString() override { co_return "1777629600"; }
    Task<Ref<LCUserData>> GetPlayerLC() override { co_return nullptr; }
};

PerGame<bool> isFull;

/// All of it in stripes of paths, sand and ponds, or nothing at all.
void Paint(BuildingSaveData& island, TownGround ground) {
    if (ground == TownGround::AsAlways) return;
    island.groundObjectSaveDatas.Clear();
    const auto land = IslandLand::Instance();
    const char* const kinds[] = {"Ground_Road", "Ground_Sand", "Ground_ShellTile", "Ground_Earth"};
    for (int y = 0; ground == TownGround::Painted && y < land->mapSize.y; ++y) for (int x = 0; x < land->mapSize.x; ++x) {
        if (land->At(x, y) != '1') continue;
        auto cell = island.groundObjectSaveDatas.Add(GroundObjectSaveData::Make(GroundId::Default, {x, y}));
        for (int i = 0; i < 2; ++i) {
            const string kind = kinds[(x / 3 + y / 2 + i) % 4];
            cell->SetBlendData(BuildingObjectSceneInfoCfg::Instance()->GetData(kind)->BlendGroundLayer(), kind);
        }
    }
}

/// The island of somebody who has played for years: all ruins cleared, and something on every free spot.
void FillIsland(int most, TownGround ground) {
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

}  // namespace

double EnterTown(int things, TownGround ground) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    ModuleControl::NetModule = Ref<NetModule>(New<NoServices>());
    Screen::SetSize(1920, 1080);
    Visitor::View->ChangeView(MainMenuView::Instance());
    Frame::Run(1);
    if (things > 0) FillIsland(things, ground);
    bool isPlaying = false;
    ModuleControl::PlayModule->PlayEventCenter->AddListenerOnce(PlayEventName::OnStartPlaying, {nullptr, [&isPlaying] { isPlaying = true; }});

    Frame::isVirtual = false;
    const int cap = Screen::FrameCap();
    Screen::FrameCap(60);
    Screen::WaitForFrame();
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [start] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
    Visitor::Level()->LoadScene(TumbroLevelManager::Town);
    while (!isPlaying && passed() < 60) Frame::Step(std::min(Screen::WaitForFrame(), 0.25f));
    Screen::Capture();                                       // with all its pictures
    const double seconds = passed();
    Screen::FrameCap(cap);
    Frame::isVirtual = true;
    const int standing = ModuleControl::SceneBuildModule->GetCellObjects().Count();
    if (!isPlaying || standing < std::max(things, 100)) throw Error("only {0} objects stand after {1} s", standing, seconds);
    return seconds;
}

void BeInFullTown() {
    if (*isFull) return;
    EnterTown(FullTown);
    Frame::Run(20);
    isFull = true;
}

void PlayFrame() {
    Frame::Step(FrameOfAScreen);
    Sprite::Finish(0.0f);
    auto& scene = SceneDrawing::Get();
    scene.Update(true);
    scene.Gather(*Camera::Main());
    DrawList interface;
    CanvasPainter::Draw(interface);
    benchmark::DoNotOptimize(interface.quads.data());
}

void Finger(InputKind kind, float x, float y) { Input::Feed({.kind = kind, .pointer = 0, .position = {x, y}}); }

double Held() {
    std::ifstream status("/proc/self/status");
    for (string word; status >> word;) if (word == "VmRSS:") {
        double kilobytes = 0;
        status >> kilobytes;
        return kilobytes / 1024;
    }
    throw Error("the system does not tell");
}
