#include "Tests/FullTown.h"
#include "graphics/Screen.h"
#include "modules/ModuleControl.h"
#include "online/LCUserData.h"
#include "production/SLGDiskData.h"
#include "social/FriendModule.h"
#include "social/visits/Visit.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

namespace {

/// To a neighbour who has built for a while: what the services need for their answer is their own affair.
Ref<VisitedTown> Neighbour() {
    auto town = New<VisitedTown>();
    town->host = New<LCUserData>();
    town->island = ModuleControl::SceneBuildModule->CopyBuildingSaveData(0);
    town->production = New<SLGDiskData>();
    return town;
}
/// There, or home when there is nobody to go to, as the program plays it. The seconds until the player may act.
double Travel(const Ref<VisitedTown>& town) {
    bool isPlaying = false;
    ModuleControl::PlayModule->PlayEventCenter->AddListenerOnce(
        PlayEventName::OnStartPlaying, {nullptr, [&isPlaying] { isPlaying = true; }});
    Frame::isVirtual = false;
    Screen::WaitForFrame();
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [start] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
    if (town) Visit::Arrive(town);
    else ModuleControl::FriendModule->BackHome();
    while (!isPlaying && passed() < 60) Frame::Step(std::min(Screen::WaitForFrame(), 0.25f));
    const double seconds = passed();
    Frame::isVirtual = true;
    if (!isPlaying) throw Error("the island is never ready");
    return seconds;
}
void Begin() {
    EnterTown(2000);
    Frame::Run(20);
}
double LongestWay() {
    Begin();
    const double there = Travel(Neighbour());
    return std::max(there, Travel(nullptr));
}
/// Nothing of an island stays when the next one comes.
double LeftByTenVisits() {
    Begin();
    double first = 0;
    for (int visit = 0; visit <= 10; ++visit) {
        for (auto& town : {Neighbour(), Ref<VisitedTown>()}) {
            Travel(town);
            Frame::Run(3);
            Screen::Capture();
        }
        if (visit == 0) first = Held();
    }
    return Held() - first;
}

const Budget travelling{"s to a neighbour's island of 2,000 objects, or home", {.figure = LongestWay, .most = 1.5}};
const Budget tenVisits{"MB of memory that ten more visits cost", {.figure = LeftByTenVisits, .most = 50}};

}    // namespace
