#pragma once
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "frame/Visitor.h"
#include "graphics/VirtualCamera.h"
#include "resources/Resources.h"
#include "units/ai/AIDirectorTree.h"
#include "ui/WindowManager.h"

/// The sea without a town: the player stands on the jetty.
struct SeaGround : ModuleControl {
    SeaGround() {
        Visitor::Window.Get();    // the interface is there
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        FishingModule->fishingScene = Instantiate(LoadTemplate("BuiltInGames/FishingScene"));
        Frame::Run(0.1f);
    }
    Ref<FishingSceneController> Sea() const { return FishingSceneController::Instance(); }
    Ref<FishingRod> Rod() const { return Sea()->fishingRod; }
    Vector2 Hook() const { return Vector2(Rod()->rodHook->Position()); }

    /// Presses so long, and waits until the hook is in the water, where fish bite. A full charge takes 1.5 s.
    void Cast(float held = 0.9f) {
        FishingModule->StartClickFishing();
        Frame::Run(held);
        FishingModule->EndClickFishing();
        for (int i = 0; i < 100 && !FishingModule->IsStartFishing(); ++i) Frame::Step();
    }
    void Pull(float seconds) {
        FishingModule->StartClickTakingBack();
        Frame::Run(seconds);
        FishingModule->EndClickTakingBack();
    }
    /// One of a shoal in sight. The larger ones come with the first bait.
    Ref<FishUnit> Fish(const string& fishId, int which = 0) const {
        const auto area =
            FishingModule->GetSceneFishAreas(fishId).Find([](auto& shoal) { return shoal->fishCreatedTrans->IsActiveInScene(); });
        if (!area) throw Error("there is no {0} in sight", fishId);
        return area->fishUnits[which];
    }
    /// From now on nobody bites, or does anything else by himself.
    void Calm() const {
        for (auto& fish : FindAllInScene<FishUnit>()) fish->aiDirectorTree->SetStopAI(true);
    }
    /// It bites at once.
    Ref<FishUnit> Bite(const string& fishId) {
        const auto fish = Fish(fishId);
        fish->unitTransform->Position(Rod()->rodHook->Position());
        FishingModule->FishHooked(fish);
        return fish;
    }
};
