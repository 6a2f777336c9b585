/*
 * Measures what an evening and rain cost a frame in the full town. Party sets a fire and twenty
 * units under one parent entity, times PlayFrame in the benchmark loop, then destroys the parent
 * and puts the clock back to noon. Rain times the same town twice, before and during a climate
 * effect, and returns the difference. The two Budget objects at the end join each function to its
 * limit.
 */
#include "Tests/FullTown.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Particles.h"
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

namespace {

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
    // Rows of NPCs are left out. The index below wraps by the count, so fewer than twenty rows
    // still fill the ring, but there must be at least one.
    const auto everybody = SceneUnitCfg::Instance()->ConfigList().Where([](auto& row) { return !row->IsNPC; });
    constexpr int Guests = 20;
    for (int i = 0; i < Guests; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / Guests;
        // The ring is an ellipse: guest 0 sits 4 cells to the side of the fire, guest 5, a quarter
        // turn on, 3 cells along the other axis.
        auto guest = Modules::UnitModule->CreateSceneUnit(everybody[i % everybody.Count()]->SceneUnitId, party,
            middle + Vector3(4 * cell.x * std::cos(angle), 3 * cell.y * std::sin(angle), 0), false, true);
        // Guests 0, 3, 6 and so on to 18 dance, which makes seven dancers and thirteen who sit.
        guest->SetOverwriteAnimation(AvatarActionType::Idle, i % 3 ? "normal_sit" : "normal_dance");
        guest->AnimFinish();
    }
    // The first two frames stay outside the timed loop, so first-frame work of the new units is
    // not measured.
    Frame::Run(2);
    for (auto _ : state) PlayFrame();
    party->Destroy();
    Modules::DayNightModule->SetDayTimeM(12 * 60);
    Frame::Run(1);
}

/// What rain adds to a frame: the best rounds with it and without it.
double Rain() {
    BeInFullTown();
    auto frame = [] {
        constexpr int Frames = 20;
        // The smallest of 30 rounds counts, each an average over 20 frames, because other work on
        // the machine can only make a round slower.
        double least = 1000;
        for (int round = 0; round < 30; ++round)
            least = std::min(least, WorkOf([] {
                for (int i = 0; i < Frames; ++i) PlayFrame();
            }) / Frames);
        return least;
    };
    const double dry = frame();
    ModuleControl::ClimateModule->StartClimateTrigger("Drizzle");
    Frame::Run(10);
    int drops = 0;
    for (auto& [id, effect] : ModuleControl::EffectModule->cameraEffectObjects)
        for (auto& some : effect->particleSystems) drops += some->LiveCount();
    // Without this check a climate that failed to start would give a difference near zero and pass
    // the budget.
    if (drops < 100) throw Error("only {0} drops fall", drops);
    const double wet = frame();
    ModuleControl::ClimateModule->ClearClimate();
    Frame::Run(10);
    return wet - dry;
}

const Budget party{
    "a frame of a party with 20 friends in the town of 3,000 objects, at night", {.work = Party, .seconds = 0.0012}};
const Budget rain{"ms that rain adds to a frame of the town of 3,000 objects", {.figure = Rain, .most = 0.3}};

}    // namespace
