#include "Tests/FullTown.h"
#include "Tests/SeaGround.h"
#include "config/fishing/FishCfg.h"
#include "core/Log.h"
#include "fishing/sea/FishingCamController.h"
#include "fishing/windows/FishingWindow.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"

namespace {

/// All that fishing costs a frame, without the driver's drawing: the hook lies in the water before the fullest shoals,
/// with a guest of every kind.
void Fish(benchmark::State& state) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    Screen::SetSize(1920, 1080);
    SeaGround sea;
    sea.FishingModule->SetLargerFishGroupIsShow(true);
    for (auto& kind : FishUnitCfg::Instance()->ConfigList())
        sea.FishingModule->AddFishUnitArea(kind->FishUnitId, 1, 8, FishState::Scene);
    FishingWindow::Instance()->Show();
    sea.Cast(1.5f);
    FishingCamController::Instance()->ChangeCamera(FishingCamState::FollowFish, sea.Sea()->rareFishGroup, 45);
    sea.FishingModule->isStartFishing = false;    // nobody bites: all swim on
    Frame::Run(3);
    for (int i = 0; i < 10; ++i, Sprite::Finish()) PlayFrame();    // all pictures are painted
    for (auto _ : state) PlayFrame();
    Core::BeginFreshGame();
}

const Budget fishing{"a frame at sea, all fish in sight", {.work = Fish, .seconds = 0.0003}};

}    // namespace
