/*
 * Sets up a race that can be played in a test: modules, two teams, a camera, the scene and the
 * window, in this order. Meet builds the rival team and gives the player the same five animals, so
 * the two sides differ in their levels alone. Start then runs frames until the race is on, and
 * Cheer plays it by tapping the window's button according to where the pointer stands.
 */
#pragma once
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "graphics/VirtualCamera.h"
#include "progress/ObjectStateModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/CompetitionWindow.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/ParticipateInfo.h"
#include "races/SportMeetingTrack.h"
#include "resources/Resources.h"
#include "ui/Controls.h"

/// A race without the town around it: the player's five friends against five others.
struct RaceGround : ModuleControl {
    static Ref<ParticipateInfo> Rival(int level) {
        auto rival = New<ParticipateInfo>();
        rival->playerName = "棉花糖";
        rival->avatar = "MuXu";
        rival->rankType = RankType::Bronze;
        for (auto& id : {"MaiTun", "XiaoHu", "MuXu", "TanTan", "YuXue"}) {
            auto animal = rival->animalInfo[id] = New<AnimData>();
            animal->npcUnit = id;
            animal->level = level;
        }
        return rival;
    }
    /// Both teams stand ready.
    static void Meet(int ownLevel, int rivalLevel, const string& race = "Skiing") {
        const auto rival = Rival(rivalLevel);
        const auto team = rival->animalInfo.Keys();
        for (auto& id : team) {
            // The level is set after unlocking, so ownLevel holds whatever level the animal was
            // unlocked with.
            AnimalModule->UnlockAnimal(id);
            AnimalModule->GetAnimalData(id)->level = ownLevel;
        }
        AnimalSportsMeetingModule->SetParticipateAnimal(team);
        AnimalSportsMeetingModule->opponentParticipateInfo = rival;
        AnimalSportsMeetingModule->OpponentAnimal = rival->animalInfo;
        AnimalSportsMeetingModule->InitNextSport(race);
    }

    explicit RaceGround(const string& race = "Skiing", int ownLevel = 3, int rivalLevel = 3) {
        AnimalModule->Init();
        AnimalSportsMeetingModule->Init();
        Meet(ownLevel, rivalLevel, race);
        ObjectStateModule->SetFirstLock("TutorialFirstUnlock_Tutorial_Sport_QTE", true);    // the player has raced before
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        // The scene must be there before anybody calls Track, which reads the current track from
        // it.
        AnimalSportsMeetingModule->animalSportScene = Instantiate(LoadTemplate("BuiltInGames/SportsMeetingScene"));
        CompetitionWindow::Instance()->Show();
    }

    /// Until the first runners start.
    void Start() {
        // At most 200 steps of 0.1 s, so 20 seconds; if the race has not begun by then this
        // returns all the same, and the test has to check.
        for (int i = 0; i < 200 && !AnimalSportsMeetingModule->isOnPlaying; ++i) Frame::Run(0.1f);
    }
    void Tap() { CompetitionWindow::Instance()->Asset()->Find("clickArea")->GetComponent<Button>()->Click(); }
    /// Taps when the pointer has fallen back so far that the next one brings it into the green.
    void Cheer(float seconds) {
        // Four looks a second: Cheer(2) makes 8 rounds of 0.25 s with at most one tap in each, and
        // fewer if the race ends before.
        for (int i = 0; i < ToInt(seconds * 4) && AnimalSportsMeetingModule->isOnPlaying; ++i) {
            if (Pointer()->localPosition.x < 110) Tap();
            Frame::Run(0.25f);
        }
    }
    Ref<Entity> Pointer() const { return CompetitionWindow::Instance()->Asset()->Find("barPointer"); }
    Ref<SportMeetingTrack> Track() const { return CompetitionScene::Instance()->currentTrack; }
};
