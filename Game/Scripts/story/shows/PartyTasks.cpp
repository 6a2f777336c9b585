// Evenings at the fire, for stories: what is told there, who comes, and where they sit.
#include "animals/AnimalModule.h"
#include "config/KeyRecords.h"
#include "config/story/DialogueCfg.h"
#include "config/story/ScenePerformanceCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/ActionObject.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Material.h"
#include "scene/EveningPartyModule.h"
#include "story/DialogueData.h"
#include "story/dialogue/DialogueWindow.h"
#include "story/shows/ScenePerformance.h"
#include "town/grid/CellObject.h"
#include "units/SceneActionModule.h"
#include "units/UnitModule.h"
#include "units/ai/UnitTasks.h"
#include "util/ListEx.h"

namespace {

/// EveningPartyPerformance#EveningParty_One#5001#300#5301#2: the next story at the fire, and what it brings.
struct ActionEveningPartyPerformance : ActionObject, ModuleControl {
    void OnInit(const List<string>& values) override;
    List<string> GetValues() override;
    string GetBehaviorInfo() const override {
        return ScenePerformanceCfg::Instance()->HasData(performanceId)
                   ? ScenePerformanceCfg::Instance()->GetData(performanceId)->Name
                   : string();
    }
    void OnTriggerAct() override;
    string performanceId;
    List<Ref<ItemCount>> rewards;
};

/// Those who speak tonight take their seats around the fire, or else a few friends by lot.
struct ActionSetEveningPartyNPC : BaseStaticObjectAct {
    void OnStart() override;
    void OnActionStart() override;
    void OnTaskSuccess();
    Ref<Entity> npcParent, cmAnchor;
    // Those seated so far. Its length also sets how long the next one waits before he sits down.
    List<Ref<::SceneUnit>> SceneUnits;
private:
    // With a story waiting, these are its speakers in the order of their lines; otherwise friends
    // drawn by lot. The result is no longer than `seats`, which OnActionStart relies on when it
    // pairs both lists by index.
    List<string> Performers(int seats) const;
    void TakeSeat(const string& unitId, const Ref<Entity>& seat, const Ref<CellObject>& fire);
};

/// The talk of tonight's story, to its end.
struct BDEveningPartyDialogue : BaseStaticObjectAct {
    void OnStart() override { BDAction::OnStart(); }
    void OnActionStart() override;
    string dialogueId;
};

}    // namespace

DESCRIBE(ActionEveningPartyPerformance, ActionObject, (performanceId), (rewards));
DESCRIBE(ActionSetEveningPartyNPC, BaseStaticObjectAct, npcParent, cmAnchor, OnTaskSuccess);
DESCRIBE(BDEveningPartyDialogue, BaseStaticObjectAct, (dialogueId));

void ActionEveningPartyPerformance::OnInit(const List<string>& values) {
    performanceId = GetString(0);
    // After the id the values come in pairs of item and count. In the example above, i is 1 and
    // then 3, which gives 300 of 5001 and 2 of 5301.
    for (int i = 1; i < values.Count(); i += 2) rewards.Add(ItemCount::Of(GetString(i), GetInt(i + 1)));
}
// Writes the values in the order in which OnInit reads them, so the two have to change together.
List<string> ActionEveningPartyPerformance::GetValues() {
    List<string> values{performanceId};
    for (auto& item : rewards) values.AddRange(List<string>{item->ItemId, Text(item->Count)});
    return values;
}
void ActionEveningPartyPerformance::OnTriggerAct() {
    // The story is only handed over here, with its rewards. The action succeeds at once and does
    // not wait for the evening itself.
    EveningPartyModule->AddPerformance(performanceId, rewards);
    ActionSuccess();
}

// ---- who comes

constexpr int FewestFriends = 4;

void ActionSetEveningPartyNPC::OnStart() {
    // Set before OnActionStart, which ends the task within the same call; set afterwards, it would
    // overwrite that result.
    Status(TaskStatus::Running);    // it needs no figure of its own
    OnActionStart();
}
List<string> ActionSetEveningPartyNPC::Performers(int seats) const {
    List<string> performers;
    if (EveningPartyModule->HasWaitingPerformance()) {
        const string id = EveningPartyModule->GetCurrentPerformanceId();
        // A line belongs to the story if its id begins with the story's id, so
        // "EveningParty_One_2" counts for "EveningParty_One". A story whose id begins with that of
        // another would lend it its speakers. Lines without a speaker, or spoken by all, bring
        // nobody.
        for (auto& line : DialogueCfg::Instance()->ConfigList())
            if (line->DialogueId.starts_with(id) && !line->SceneUnitId.empty() && line->SceneUnitId != DialogueObjectId::All)
                performers.AddOnce(line->SceneUnitId);
        if (performers.IsEmpty()) Log("没有找到对应的对话");
        // With more speakers than seats, those who speak first in the table keep theirs.
        return performers.Range(0, std::min(performers.Count(), seats));
    }
    const auto friends = AnimalModule->GetUnlockAnimalIdentityList().Where(
        [](auto& id) { return !SceneUnitCfg::Instance()->GetData(id)->IsNPC; });    // Tumbro looks after the fire
    const int most = std::min(friends.Count(), seats);
    // Up to four possible guests all come. With nine friends and six seats `most` is 6, and the
    // lot decides between four and six; the + 1 lets the full number be drawn, too.
    return ListEx::GetRandoms(friends, most <= FewestFriends ? most : Random(FewestFriends, most + 1));
}
void ActionSetEveningPartyNPC::OnActionStart() {
    const auto fire = SceneActionModule->GetCampfireCellObject();
    // Without a fire there are no seats, and so no performers. The one check below therefore
    // covers both cases, and `fire` may be used freely after it.
    const auto seats =
        fire ? fire->linkAnchors.Where([](auto& anchor) { return anchor->point && anchor->id.starts_with("Campfire_"); })
             : List<Ref<CellObjectLinkAnchor>>();
    const auto performers = Performers(seats.Count());
    if (performers.IsEmpty()) {
        LogError(fire ? "尚未解锁动物" : "没有找到篝火");
        return TaskFailure();
    }
    // The list holds all who were chosen, even one whose figure cannot be created in TakeSeat and
    // whose seat stays empty.
    EveningPartyModule->EveningPartyAnimals = performers;
    for (int i = 0; i < performers.Count(); ++i) TakeSeat(performers[i], seats[i]->point, fire);
    // This comes after the seating because HideBuildings looks for the figures beneath the show:
    // friends who have just been placed there are then kept in view as well.
    if (auto show = Holder()->GetComponent<ScenePerformance>()) show->HideBuildings();
    if (cmAnchor) cmAnchor->Position(fire->entity->Position());
    TaskSuccess();
}

/// They come one after the other, and sit down.
void ActionSetEveningPartyNPC::TakeSeat(const string& unitId, const Ref<Entity>& seat, const Ref<CellObject>& fire) {
    static constexpr float Pause = 0.45f;
    auto unit = UnitModule->CreateSceneUnit(unitId, nullptr, Vector3(0), false, true);
    if (!unit) return;    // it has said why; his seat stays empty
    const Vector3 place = seat->Position(), middle = fire->entity->Position();
    unit->entity->SetParent(npcParent, false);
    unit->entity->localRotation = Vector3(0);
    unit->entity->Position(place);
    unit->LookAt(middle);
    if (auto figure = unit->animCtl->skAnim) figure->material = Load<Material>("Materials/FireLight");
    // Taken before the unit is added: the first sits down after 0 seconds, the second after 0.45,
    // the sixth after 2.25. The task has succeeded by then, so the callback holds the unit weakly
    // and gives up if it is gone.
    const float wait = Pause * float(SceneUnits.Count());
    SceneUnits.Add(unit);
    ::BehaviorActionModule::Instance()->WaitDelay(wait, {Weak(unit), [unit = Weak(unit), middle] {
        auto there = unit.Lock();
        if (!there) return;
        there->SetOverwriteAnimation(AvatarActionType::Idle, "normal_sit");
        there->AnimFinish();
        there->LookAt(middle);
    }});
}
// Lets the AI of the seated friends run again and has them play their idle animation. Units that
// are gone by now are passed over.
void ActionSetEveningPartyNPC::OnTaskSuccess() {
    for (auto& unit : SceneUnits)
        if (unit) {
            unit->SetStopAI(false);
            unit->animCtl->PlayAnimation("normal_idle", true);
        }
    TaskSuccess();
}

// ---- what they say

void BDEveningPartyDialogue::OnActionStart() {
    // Whatever id was set before is replaced by that of tonight's story. The talk must have a line
    // with exactly this id to begin with, while Performers is content with a common beginning.
    dialogueId = EveningPartyModule->GetCurrentPerformanceId();
    Log("【晚会】Dialogueid: {0}", dialogueId);
    if (dialogueId.empty() || !DialogueCfg::Instance()->HasData(dialogueId)) {
        LogError(dialogueId.empty() ? "ActionDialogue error: dialogueId is null" : "ActionDialogue error: dialogueId = {0}",
            dialogueId);
        return TaskFailure();
    }
    // Success is reported only when the talk has been read to its end, through its close action.
    // The weak reference keeps a late end from reaching a task that is gone.
    DialogueWindow::Show(OpenDialogueData::Of(dialogueId, {Weak(this), &BDEveningPartyDialogue::TaskSuccess}));
}
