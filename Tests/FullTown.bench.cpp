/*
 * Brings the game from the menu into a town of a chosen size and measures how long that takes,
 * then offers single frames of that town for measuring. EnterTown begins a fresh game, writes the
 * island into the records before the scene loads, and steps in real time until the game says that
 * play has started. BeInFullTown does this once and remembers it in isFull; PlayFrame and Held are
 * meant for afterwards, when the town stands.
 */
#include "Tests/FullTown.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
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
#include "town/map/FullIsland.h"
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
    // Bare ground fails this condition at once: the old ground has been cleared and nothing
    // replaces it.
    for (int y = 0; ground == TownGround::Painted && y < land->mapSize.y; ++y)
        for (int x = 0; x < land->mapSize.x; ++x) {
            if (land->At(x, y) != '1') continue;
            auto cell = island.groundObjectSaveDatas.Add(GroundObjectSaveData::Make(GroundId::Default, {x, y}));
            for (int i = 0; i < 2; ++i) {
                // Stripes three cells wide and two high, with two neighbouring kinds in each cell.
                // At x = 7, y = 5 the sum is 2 + 2, so i = 0 gives Ground_Road and i = 1 gives
                // Ground_Sand.
                const string kind = kinds[(x / 3 + y / 2 + i) % 4];
                cell->SetBlendData(BuildingObjectSceneInfoCfg::Instance()->GetData(kind)->BlendGroundLayer(), kind);
            }
        }
}

void FillIsland(int most, TownGround ground) {
    GlobalSettingCfg::Instance()->GetGlobalSettingData()->StartGameBehavior.Clear();    // he has heard the first talks long ago
    auto records = DataFactory::Instance();
    const auto island = ModuleControl::SceneBuildModule->LoadDefaultMapData();
    List<string> houses;
    // A hundred entries that go round 1001 to 1005, twenty of each; i = 7 gives 1003.
    for (int i = 0; i < 100; ++i) houses.Add(Format("100{0}", i % 5 + 1));
    FullIsland::Fill(*island, houses, 9, most);
    Paint(*island, ground);
    records->buildingDiskData->SetBuildingSaveData(0, island);
    FullIsland::Own(*island);
    ModuleControl::ObjectStateModule->Mark(StateMarkId::LoadDefaultMap);
}

}    // namespace

double EnterTown(int things, TownGround ground) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    // After BeginFreshGame, which starts the modules anew, and before the menu opens.
    ModuleControl::NetModule = Ref<NetModule>(New<NoServices>());
    Screen::SetSize(1920, 1080);
    Visitor::View->ChangeView(MainMenuView::Instance());
    Frame::Run(1);
    if (things > 0) FillIsland(things, ground);
    bool isPlaying = false;
    // Listens before LoadScene is called, so the event cannot pass unheard.
    ModuleControl::PlayModule->PlayEventCenter->AddListenerOnce(
        PlayEventName::OnStartPlaying, {nullptr, [&isPlaying] { isPlaying = true; }});

    Frame::isVirtual = false;
    const int cap = Screen::FrameCap();
    Screen::FrameCap(60);
    Screen::WaitForFrame();
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [start] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
    // The clock already runs here. A frame that took 2 s moves the game by only 0.25 s, and after
    // 60 real seconds the loop gives up.
    Visitor::Level()->LoadScene(TumbroLevelManager::Town);
    while (!isPlaying && passed() < 60) Frame::Step(std::min(Screen::WaitForFrame(), 0.25f));
    // Drawn before the clock is read, so the first whole picture belongs to the measured time.
    Screen::Capture();    // with all its pictures
    const double seconds = passed();
    // The cap and virtual time are set back before the check below can throw, so a failed entry
    // does not leave the next measurement in real time.
    Screen::FrameCap(cap);
    Frame::isVirtual = true;
    const int standing = ModuleControl::SceneBuildModule->GetCellObjects().Count();
    // Even an island that was not filled must show 100 objects; with 3000 things asked for, 3000
    // must stand.
    if (!isPlaying || standing < std::max(things, 100)) throw Error("only {0} objects stand after {1} s", standing, seconds);
    return seconds;
}

void BeInFullTown() {
    if (*isFull) return;
    EnterTown(FullTown);
    Frame::Run(20);
    // Set last: if EnterTown throws, the next caller tries again.
    isFull = true;
}

void PlayFrame() {
    Frame::Step(FrameOfAScreen);
    Sprite::Finish(0.0f);
    auto& scene = SceneDrawing::Get();
    scene.Update(true);
    for (auto& camera : Camera::All()) scene.Gather(*camera);
    DrawList interface;
    CanvasPainter::Draw(interface);
    // Keeps the compiler from dropping the work on a list that nobody draws.
    benchmark::DoNotOptimize(interface.quads.data());
}

void Finger(InputKind kind, float x, float y) { Input::Feed({.kind = kind, .pointer = 0, .position = {x, y}}); }

double Held() {
    std::ifstream status("/proc/self/status");
    for (string word; status >> word;)
        if (word == "VmRSS:") {
            // The number follows its label as the next word, in kB: 524288 becomes 512.
            double kilobytes = 0;
            status >> kilobytes;
            return kilobytes / 1024;
        }
    throw Error("the system does not tell");
}
