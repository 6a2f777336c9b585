/*
 * Measures what it costs to draw a crowded island, with each Budget pairing a benchmark or figure
 * with a limit. All three measurements share the one town that FullTown builds on its first call,
 * so camera moves and the night setting carry over from one to the next.
 */
#include "Tests/Budget.h"
#include "Tests/FirstIsland.h"
#include "graphics/SceneDrawing.h"

/// The whole island five times over: more than 3,000 objects with 10,000 pictures.
static FirstIsland& FullTown() {
    static auto* town = [] {
        Screen::SetSize(1920, 1080);
        auto* made = new FirstIsland(5);
        made->Look(47.5f, 44, 60, 52);
        Screen::Capture();
        return made;
    }();
    return *town;
}

static void TownFrame(benchmark::State& state) {
    auto& town = FullTown();
    auto& drawing = SceneDrawing::Get();
    int step = 0;
    for (auto _ : state) {    // the camera pans, twenty-five friends walk
        // Odd steps go forward and even ones back, so the camera and the walkers change in each
        // pass but never drift away, however many passes run.
        town.camera->entity->localPosition.x += ++step % 2 ? 0.1f : -0.1f;
        for (int i = 0; i < 25; ++i) town.objects->Child(i * 40)->localPosition.x += step % 2 ? 0.05f : -0.05f;
        drawing.Update(true);
        drawing.Gather(*town.camera);
        // Too few objects in view would make the time look good for the wrong reason.
        if (drawing.seen < 4000) return state.SkipWithError("the town is not full enough to measure it");
    }
}
static Budget townFrame("a frame of the full town, without the driver's drawing", {.work = TownFrame, .seconds = 0.001});

static double SceneCalls() {
    FullTown();
    FirstIsland::MakeNight();
    Frame::Step();
    Screen::Capture();
    return Screen::LastPicture().sceneCalls;
}
static Budget sceneCalls("draw calls of the scene", {.figure = SceneCalls, .most = 10});

static void TestPicture(benchmark::State& state) {
    Screen::SetSize(960, 540);
    FullTown().Look(50.4f, 40, 28, 45);
    Screen::SetSize(960, 540);
    Screen::Capture();
    const auto file = std::filesystem::temp_directory_path() / "budget_picture.png";
    // Stepping, capturing, encoding and writing are all inside the measured loop.
    for (auto _ : state) {
        Frame::Step();
        Screen::Capture().Save(file, false);
    }
    std::filesystem::remove(file);
}
static Budget testPicture("a 960x540 picture for a test, drawn by software and written", {.work = TestPicture, .seconds = 0.1});
