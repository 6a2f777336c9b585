// How scripted play meets the sea: expect sea = hooked
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/windows/FishingWindow.h"
#include "frame/Visitor.h"
#include "script/Script.h"
#include "script/ScriptCall.h"
#include "ui/RectTransform.h"
#include "ui/WindowManager.h"

using Modules = ModuleControl;

/// none, ready, cast, water, hooked, home (the hook comes back), landed (he has to say what becomes of the fish)
static const ScriptEye seaEye("sea", [](const string&) -> Value {
    const auto& sea = *Modules::FishingModule;
    if (!sea.InFishingScene()) return {};
    if (BaseModule::FishingDiskData()->landedFish) return "landed";
    const auto& rod = *sea.GetController()->fishingRod;
    if (rod.IsAtRest()) return "ready";
    if (rod.hookOnAir) return "cast";
    if (!sea.IntoOrOutOfWater() || !rod.canTakeBackHook) return "home";
    return sea.HasHookFish() ? "hooked" : "water";
});

static void Bite(const string& fishId) {
    const auto& sea = Modules::FishingModule;
    const Vector3 hook = sea->hookTransform->Position();
    Ref<FishUnit> nearest;
    auto wayTo = [&](const Ref<FishUnit>& fish) { return glm::distance(fish->unitTransform->Position(), hook); };
    for (auto& area : sea->GetSceneFishAreas(fishId))
        for (auto& fish : area->fishUnits)
            if (fish->IsActiveAndEnabled() && (!nearest || wayTo(fish) < wayTo(nearest))) nearest = fish;
    if (!nearest) return LogError("there is no {0} here", fishId);
    nearest->unitTransform->Position(hook);
    sea->FishHooked(nearest);
}
/// let bite Fish_1108: at once, or as soon as the hook is in the water. Nobody else comes first.
static const ScriptWish biteWish("bite", [](const string& fishId) {
    const auto& sea = Modules::FishingModule;
    if (!sea->InFishingScene()) throw Error("he is not at sea");
    if (sea->IsStartFishing()) Bite(fishId);
    else sea->FishingEvent->AddListenerOnce(FishingEventName::OnHookTouchedWaterSink, {nullptr, [fishId] { Bite(fishId); }});
});
/// let guest Fish_1301: a rare one comes, though nobody has earned its visit.
static const ScriptWish guestWish("guest", [](const string& fishId) { Modules::FishingModule->AddSummonFish(fishId); });

/// What calls a player who reads nothing: the great button, which wants to be held.
static const ScriptCall greatButton(4, []() -> List<Vector2> {
    const auto button =
        Visitor::Window->IsTopWindow<FishingWindow>() ? FishingWindow::Instance()->Asset()->Find("castButton") : nullptr;
    if (!button || !button->IsActiveInScene()) return {};
    const auto corners = button->rect->WorldCorners();
    List<Vector2> rest;
    for (int i = 0; i < 6; ++i) rest.Add(Vector2((corners[0] + corners[2]) * 0.5f));
    return rest;
});
