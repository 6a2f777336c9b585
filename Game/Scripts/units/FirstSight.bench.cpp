#include "Tests/FullTown.h"
#include "animals/AnimalEncyclopediaWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "config/units/SceneUnitCfg.h"
#include "player/LivabilityTaskWindow.h"
#include "progress/OrderWindow.h"
#include "settings/GameSettingWindow.h"
#include "social/FriendWindow.h"
#include "tasks/pass/BattlePassWindow.h"
#include "tasks/todo/TodoListWindow.h"
#include "text/Fonts.h"
#include "town/grid/GridSystem.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

namespace {

/// The longest frame, in milliseconds, from the one in which something happens for the first time in a game until two
/// seconds later. The calmest of some games.
/// One game: the first since the program has begun.
double FirstTime(void (*happen)(), int games = 1) {
    LongestFrame frame;
    for (int game = 0; game < games; ++game) {
        for (const bool isBold : {false, true}) Fonts::Find("", isBold);    // he has read the sign-in
        EnterTown(200);
        Frame::Run(20);
        for (int i = 0; i < 30; ++i) PlayFrame();
        frame.Measure([happen] {
            happen();
            PlayFrame();
        });
        for (int i = 0; i < 120; ++i) frame.Measure(PlayFrame);
        frame.EndRound();
    }
    return frame.calmest;
}

/// Friends whom nobody has seen yet.
List<string> Strangers(int count) {
    const auto rows = SceneUnitCfg::Instance()->ConfigList().Where(
        [](auto& row) { return !row->IsNPC && !ModuleControl::UnitModule->GetSceneUnit(row->SceneUnitId); });
    if (rows.Count() < count) throw Error("everybody is here");
    return rows.Range(0, count).Select([](auto& row) { return row->SceneUnitId; });
}

void MoveIn() { ModuleControl::SceneBuildLinkModule->AddNotBuildLinkSceneUnit(Strangers(1)[0], true); }
void ComeToTheParty() {
    static constexpr int Guests = 6;
    for (auto& id : Strangers(Guests))
        ModuleControl::UnitModule->CreateSceneUnit(id, GridSystem::Instance()->dynamicObjectParent, Vector3(0), false, true);
}
template <class Window> void Open() { Window::Instance()->Show(); }
void OpenBook() { AnimalEncyclopediaWindow::Instance()->Show(); }
void OpenFriend() { AnimalInfoWindow::ShowAnimal(ModuleControl::AnimalModule->GetUnlockAnimalIdentityList()[0]); }
void OpenPass() { BattlePassWindow::Instance()->Show(); }

const Budget neighbour{
    "ms of the longest frame when a friend is seen for the first time", {.figure = [] { return FirstTime(&MoveIn); }, .most = 4}};
const Budget guests{"ms of the longest frame when six friends are seen for the first time",
    {.figure = [] { return FirstTime(&ComeToTheParty); }, .most = 4}};
const Budget book{"ms of the longest frame when the book of friends is opened for the first time",
    {.figure = [] { return FirstTime(&OpenBook, 4); }, .most = 4}};
const Budget page{"ms of the longest frame when the page of a friend is opened for the first time",
    {.figure = [] { return FirstTime(&OpenFriend, 4); }, .most = 4}};
const Budget pass{"ms of the longest frame when the pass is opened for the first time",
    {.figure = [] { return FirstTime(&OpenPass, 4); }, .most = 4}};
const Budget settings{"ms of the longest frame when the settings are opened for the first time",
    {.figure = [] { return FirstTime(&Open<GameSettingWindow>); }, .most = 8}};
const Budget tasks{"ms of the longest frame when the tasks are opened for the first time",
    {.figure = [] { return FirstTime(&Open<TodoListWindow>); }, .most = 8}};
const Budget people{"ms of the longest frame when the player's card is opened for the first time",
    {.figure = [] { return FirstTime(&Open<FriendWindow>); }, .most = 8}};
const Budget orders{"ms of the longest frame when the orders are opened for the first time",
    {.figure = [] { return FirstTime(&Open<OrderWindow>); }, .most = 10}};
const Budget wishes{"ms of the longest frame when the wishes are opened for the first time",
    {.figure = [] { return FirstTime(&Open<LivabilityTaskWindow>); }, .most = 8}};

}    // namespace
