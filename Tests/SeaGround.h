#pragma once
#include "fishing/FishingModule.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/VirtualCamera.h"
#include "resources/Resources.h"

/// The sea without a town: the player stands on the jetty.
struct SeaGround : ModuleControl {
    SeaGround() {
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        FishingModule->fishingScene = Instantiate(LoadTemplate("BuiltInGames/FishingScene"));
        Frame::Run(0.1f);
    }
    Ref<FishingSceneController> Sea() const { return FishingSceneController::Instance(); }
    Ref<FishingRod> Rod() const { return Sea()->fishingRod; }
};
