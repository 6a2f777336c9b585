// How scripted play meets the races: expect race = running
#include "outings/Outing.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "script/Script.h"

using Modules = ModuleControl;

/// none, ready, running, won, lost
static const ScriptEye race("race", [](const string&) -> Value {
    auto& sports = *Modules::AnimalSportsMeetingModule;
    if (!Outing::IsAway() || !CompetitionScene::Instance()) return {};
    if (sports.isOnPlaying) return "running";
    return sports.finalMatchResult == MatchResults::Win    ? "won"
           : sports.finalMatchResult == MatchResults::Fail ? "lost"
                                                           : "ready";
});
