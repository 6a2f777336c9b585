#include "Tests/FullTown.h"
#include "core/Log.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/tank/FishingPoolSceneController.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "graphics/VirtualCamera.h"
#include "ui/WindowManager.h"

namespace {

/// All that the tank costs a frame, without the driver's drawing: a hundred fish of ten kinds, and guests.
void LookAtTheTank(benchmark::State& state) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    Screen::SetSize(1920, 1080);
    Visitor::Window.Get();
    auto camera = New<Entity>("Camera");
    camera->tag = "MainCamera";
    camera->AddComponent<Camera>();
    camera->AddComponent<CameraBrain>();
    const auto& sea = ModuleControl::FishingModule;
    for (auto& fishId : {"Fish_1101", "Fish_1102", "Fish_1103", "Fish_1104", "Fish_1105", "Fish_1106", "Fish_1108", "Fish_1201",
             "Fish_1202", "Fish_1203"})
        BaseModule::FishingDiskData()->AddFishToPool(FishValueData::Of(fishId, 1));
    BaseModule::FishingDiskData()->AddAquariumLure(100'000);
    sea->ShowFishingPool(true);
    Frame::Run(6);
    for (auto& area : sea->GetFishingPoolController()->fishGroupAreas)
        area->CreateFishGroup(9);    // more than the player may have
    Frame::Run(1);
    for (int i = 0; i < 10; ++i, Sprite::Finish()) PlayFrame();    // all pictures are painted
    for (auto _ : state) PlayFrame();
    Core::BeginFreshGame();
}

const Budget tank{"a frame of the tank, a hundred fish", {.work = LookAtTheTank, .seconds = 0.0003}};

}    // namespace
