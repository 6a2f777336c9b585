#include "Tests/FullTown.h"
#include "config/units/SceneUnitCfg.h"
#include "navigation/Navigation.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include <malloc.h>

namespace {

/// 40 friends live in the full town, each with his own tree, and take their walks.
List<Ref<SceneUnit>> InviteFriends() {
    static constexpr int Count = 40;
    const auto rows = SceneUnitCfg::Instance()->ConfigList().Where([](auto& row) { return !row->IsNPC; });
    List<Ref<SceneUnit>> friends;
    for (int i = 0; i < Count; ++i) {
        const Vector3 place = ModuleControl::SceneBuildModule->FindRandomWalkablePoint(20, Vector3(0));
        friends.Add(ModuleControl::UnitModule->CreateSceneUnit(
            rows[i % rows.Count()]->SceneUnitId, GridSystem::Instance()->dynamicObjectParent, place, true, true));
    }
    const auto places = friends.Select([](auto& unit) { return unit->Position(); });
    Frame::Run(20);
    int walkers = 0;
    for (int i = 0; i < Count; ++i) walkers += glm::distance(places[i], friends[i]->Position()) > 1;
    if (walkers < Count / 2) throw Error("only {0} friends have taken a walk", walkers);
    return friends;
}

/// What a frame with them takes beyond one without. The least of some rounds, in which all of them come and go.
double LiveWithFriends() {
    static constexpr int Rounds = 8, Frames = 240;
    BeInFullTown();
    const auto friends = InviteFriends();
    double with = 1000, without = 1000;
    for (int round = 0; round < 2 * Rounds; ++round) {
        const bool isAbout = round % 2;
        for (auto& unit : friends) unit->entity->SetActive(isAbout);
        Frame::Run(1);
        double& least = isAbout ? with : without;
        least = std::min(least, WorkOf([] {
            for (int i = 0; i < Frames; ++i) PlayFrame();
        }) / Frames);
    }
    return with - without;
}

/// The longest frame from the one in which a house is put down until all friends have found new ways around it.
/// The first house of a game counts like all others: the calmest of some games.
double PutDownHouse() {
    LongestFrame first, later;
    for (int game = 0; game < 4; ++game) {
        EnterTown(FullTown);
        Frame::Run(20);
        const auto friends = InviteFriends();
        auto& town = *ModuleControl::SceneBuildModule;
        const auto houses = town.GetCellObjects("1001");
        const Vector3 places[]{houses[0]->entity->localPosition, houses[1]->entity->localPosition};
        town.RecycleCellObject(houses[1], false);    // there is room for the other one
        for (int round = 0; round < 3; ++round) {
            ModuleControl::InputControlModule->PickUpBuilding(houses[0]);
            town.UpdatePickUpBuilding(houses[0], places[(round + 1) % 2], true, false);
            const int ways = Navigation::Version();
            auto& frame = round == 0 ? first : later;
            frame.Measure([] {
                ModuleControl::InputControlModule->PickUpBuildingMoveEnd();
                PlayFrame();
            });
            for (int i = 0; i < 90; ++i) frame.Measure(PlayFrame);
            if (Navigation::Version() == ways) throw Error("the ways are still the same");
            frame.EndRound();
        }
    }
    return std::max(first.calmest, later.calmest);
}

/// Megabytes that an hour of island time leaves behind.
double GrowInAnHour() {
    static constexpr float Step = 0.1f;
    const auto play = [](int minutes) {
        for (int i = 0; i < int(float(minutes) * 60 / Step); ++i) Frame::Step(Step);
    };
    BeInFullTown();
    const auto friends = InviteFriends();
    play(10);    // all has been seen and said once
    const size_t before = mallinfo2().uordblks;
    play(60);
    return (double(mallinfo2().uordblks) - double(before)) / (1 << 20);
}

const Budget friends{"ms of a frame for 40 friends in the town of 3,000 objects", {.figure = LiveWithFriends, .most = 1}};
const Budget newWays{"ms of the longest frame while a house is put down among 40 friends", {.figure = PutDownHouse, .most = 6}};
const Budget anHour{"MB that 40 friends have taken after an hour", {.figure = GrowInAnHour, .most = 1}};

}    // namespace
