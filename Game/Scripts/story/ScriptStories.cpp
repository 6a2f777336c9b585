// How scripted play sees whatever the tables tell, also what was added today:
//   let talk M101_End      let talk every      let show Guide_AdventureTent      let show every      let comic every
//   let deed "PlayTextCG#UI_Story_Stone_1"     any story action, as tables have it
//   expect story = none within 20m      until all of it is told
//   habit answer 1                      whatever is asked; also: tap answer 2
//   expect traces = none                no house hidden, no clock stopped
#include "config/story/DialogueCfg.h"
#include "config/story/ScenePerformanceCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/GachaModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/EveningPartyModule.h"
#include "script/Diary.h"
#include "script/Script.h"
#include "story/DialogueData.h"
#include "story/dialogue/DialogueUI.h"
#include "story/dialogue/DialogueWindow.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "ui/RectTransform.h"
#include "ui/lists/GameSelectUI.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "units/UnitModule.h"

using Modules = ModuleControl;

namespace {
// The action is the first part of a table cell and the id is the rest, so both joined by "#" give
// the cell again.
struct Story {
    string id, action;    // none: a show
};
// A story stays in the list until OnTold removes it. That is how the eye "story" can name it and
// how Tell knows that something is running.
PerGame<List<Story>> stories;    // the first one is being told
}    // namespace

static void TellNext();

/// What only a story may do to the island.
static string Traces() {
    // Only the first trace found is named; an empty string means there is none.
    if (Modules::PlayModule->InStoryMode()) return "story mode";
    if (Frame::timeScale != 1) return "the clock stands";
    for (auto& building : FindAllInScene<CellObject>())
        if (building->IsHidden()) return building->Name() + " is hidden";
    return {};
}
static void OnTold() {
    // A trace is only logged; the remaining stories are told all the same.
    if (const string left = Traces(); !left.empty()) LogError("{0} is over, yet {1}", stories->First().id, left);
    // Removed before TellNext, which takes whatever is first.
    stories->RemoveAt(0);
    if (!stories->IsEmpty()) TellNext();
}
// The delay gives the story time to put things back before OnTold looks for traces, and the next
// one starts outside the callback of the last.
static void OnEnded() { BehaviorActionModule::Instance()->WaitDelay(1, {nullptr, &OnTold}); }

static void PlayShow(const string& id) {
    if (id == "Gacha_SceneUnit_Get")
        return Modules::GachaModule->PlayCurrentPerformanceUnit(
            "BuDing", {nullptr, &OnEnded});    // somebody has to come out of the fountain
    auto param = New<ScenePerformanceParam>();
    param->sceneUnitId = "XiaoHu";
    // Party shows play around the campfire. If there is none, they run like any other show,
    // without a reset point and without party state.
    const auto fire = id.starts_with("EveningParty_") ? Modules::SceneActionModule->GetCampfireCellObject() : nullptr;
    if (fire) {
        param->isResetPoint = true;
        param->resetPoint = fire->entity->Position();
        // What an earlier party left is cleared first, so this show is the only one added.
        Modules::EveningPartyModule->ResetPerformance();
        Modules::EveningPartyModule->AddPerformance(id, {});
        Modules::ObjectStateModule->Mark(EveningPartyModule::EveningPartyHoldingState);
    }
    // Takes isAtFire by value, since the show ends long after PlayShow has returned. The party
    // state is reset only if it was set here, and before the check for traces.
    const Action<> ended{nullptr, [isAtFire = bool(fire)] {
        if (isAtFire) Modules::EveningPartyModule->ResetRestAndPartyState();
        OnEnded();
    }};
    // A show that can't be played takes the same way out as one that ended; otherwise the list
    // would stop at it.
    Modules::SceneActionModule->PlayScenePerformance(id, param, ended, {nullptr, [ended, id] {
        LogError("{0} can't be played", id);
        ended();
    }});
}

static List<string> SpeakersOf(string line) {
    List<string> speakers;
    // Follows NextDialogueId only, so those who speak after an answer are not found. An id that is
    // no talk, such as the text key of a deed, ends the loop at once and gives no speakers.
    while (!line.empty() && DialogueCfg::Instance()->HasData(line)) {
        const auto row = DialogueCfg::Instance()->GetData(line);
        if (!row->SceneUnitId.empty() && row->SceneUnitId != DialogueObjectId::All) speakers.AddOnce(row->SceneUnitId);
        line = row->NextDialogueId;
    }
    return speakers;
}
static void TellNext() {
    // A copy, so that the id stays valid here whatever happens to the list.
    const auto story = stories->First();
    Log("{0} begins", story.id);
    if (story.action.empty()) return PlayShow(story.id);
    // Brings in each speaker who is not on the island yet, before the talk starts and looks for
    // him.
    for (auto& unitId : SpeakersOf(story.id))
        if (!Modules::UnitModule->GetSceneUnit(unitId)) Modules::SceneBuildLinkModule->AddNotBuildLinkSceneUnit(unitId, false);
    // For "let talk M101_End" this starts "Dialogue#M101_End", the same text a table cell would
    // hold.
    BehaviorActionModule::Instance()->StartBehaviorActions(story.action + "#" + story.id, {.Complete = {nullptr, &OnEnded}});
}

/// Where talks begin. What friends only say in passing is none.
static List<string> AllTalks() {
    const auto& lines = DialogueCfg::Instance()->ConfigList();
    List<string> later;
    for (auto& row : lines) {
        // Collects every id that some line or answer leads to; what is left over can only be a
        // beginning. With M1 leading to M2, M2 lands here and M1 is told. Talks that lead in a
        // circle have no beginning and are left out.
        later.Add(row->NextDialogueId);
        for (auto& answer : row->SelectDatas) later.Add(answer->Dialogue);
    }
    const auto isInPassing = [](const string& id) {
        // The underscore belongs to the test: "Hello_1" is said in passing, "HelloAgain" is not.
        for (string_view type : {DialogueMessageType::Click, DialogueMessageType::FirstClick, DialogueMessageType::DayTalk,
                 DialogueMessageType::Rest, DialogueMessageType::Rain, "Thanks", "Hello"})
            if (id.starts_with(string(type) + "_")) return true;
        return false;
    };
    return lines.Where([&](auto& row) {
        return !isInPassing(row->DialogueId) && !later.Contains(row->DialogueId);
    }).Select([](auto& row) { return row->DialogueId; });
}
static List<string> AllShows() {
    return ScenePerformanceCfg::Instance()->ConfigList().Select([](auto& row) { return row->Id; });
}
static List<string> AllComics() {
    return DynamicComicsCfg::Instance()->ConfigList().Select([](auto& row) { return row->Id; });
}
// "comic" is the same word that DynamicComicsUI passes to Diary::Note, so the notes and the list
// of all comics meet under one name.
static const DiaryKind talks("talk", &AllTalks), shows("show", &AllShows), comics("comic", &AllComics);

static void Tell(const List<string>& ids, const string& action) {
    // Must be read before the ids are added. If a story is running, OnTold gets to the new ones by
    // itself; a second TellNext would tell the first one twice.
    const bool isIdle = stories->IsEmpty();
    for (auto& id : ids) stories->Add({id, action});
    if (isIdle && !ids.IsEmpty()) TellNext();
}
static const ScriptWish talk("talk", [](const string& id) {
    // An unknown id fails here, in the script's own line, and not later when its turn comes.
    if (id != "every" && !DialogueCfg::Instance()->HasData(id)) throw Error("there is no talk {0}", id);
    Tell(id == "every" ? AllTalks() : List<string>{id}, "Dialogue");
});
static const ScriptWish comic("comic", [](const string& id) {
    if (id != "every" && !DynamicComicsCfg::Instance()->HasData(id)) throw Error("there is no comic {0}", id);
    Tell(id == "every" ? AllComics() : List<string>{id}, "PlayDynamicComics");
});
static const ScriptWish show("show", [](const string& id) {
    if (id != "every" && !ScenePerformanceCfg::Instance()->HasData(id)) throw Error("there is no show {0}", id);
    // The empty action is what sends TellNext to PlayShow.
    Tell(id == "every" ? AllShows() : List<string>{id}, "");
});
static const ScriptWish deed("deed", [](const string& text) {
    // "PlayTextCG#UI_Story_Stone_1" has its sign at 10: the action is the first 10 characters and
    // the id starts at 11. Later signs stay in the id. Without a sign the whole text is the action
    // and the id is empty, as both positions are held to the text's size.
    const size_t sign = std::min(text.find('#'), text.size());
    Tell({text.substr(std::min(sign + 1, text.size()))}, text.substr(0, sign));
});
// Names the story until its closing delay is over too, so "story = none" means that the check for
// traces has run.
static const ScriptEye story(
    "story", [](const string&) -> Value { return stories->IsEmpty() ? Value() : Value(stories->First().id); });
static const ScriptPlace answer("answer", [](const string& number, bool) -> optional<Vector2> {
    const auto window = DialogueWindow::Instance();
    const auto answers = window->IsReading() ? window->dialogueUI->selectDataUI : nullptr;
    const auto list = answers && answers->IsOpen() ? answers->SelectList() : List<Ref<SelectItemUI>>();
    // Scripts count from 1: "2" gives index 1. Text that is no number becomes 0, so index -1, and
    // gives no place.
    const int index = ParseNumber<int>(number).value_or(0) - 1;
    return index >= 0 && index < list.Count() ? optional(list[index]->entity->rect->WorldRect().Center()) : std::nullopt;
});
static const ScriptEye traces("traces", [](const string&) -> Value {
    const string left = Traces();
    return left.empty() ? Value() : Value(left);
});
