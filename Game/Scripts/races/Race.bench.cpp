#include "Tests/FullTown.h"
#include "Tests/RaceGround.h"
#include "core/Log.h"
#include "graphics/Screen.h"

namespace {

/// What a frame costs the game while both teams run and the player cheers, without the driver's drawing.
void RunARace(benchmark::State& state) {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    Screen::SetSize(1920, 1080);
    RaceGround ground;
    ground.Start();
    ground.Cheer(3);
    int frame = 0;
    for (auto _ : state) {
        if (++frame % 90 == 0 || ground.Pointer()->localPosition.x < 40) ground.Tap();
        if (!ground.AnimalSportsMeetingModule->isOnPlaying) {    // over: the next one
            state.PauseTiming();
            Core::BeginFreshGame();
            ground = RaceGround();
            ground.Start();
            state.ResumeTiming();
        }
        PlayFrame();
    }
    Core::BeginFreshGame();
}

const Budget racing{"a frame of the relay race", {.work = RunARace, .seconds = 0.0002}};

}    // namespace
