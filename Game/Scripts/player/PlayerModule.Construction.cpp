/*
 * Runs a building from its first timer to its ribbon cutting, and marks buildings that need
 * renovation. Start times lie in the building disk data by uid, and the time left is worked out
 * from them and the order clock whenever it is asked for. ClipBuilding queues the opening
 * performance, completes the building and hands out what depends on it. A mark in
 * ObjectStateModule stays until the performance has ended, so that ResumeClipPerformances can
 * queue it once more.
 */
#include "animals/AnimalModule.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/BuffModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"

double PlayerModule::GetStartBuildingTime(const string& uid) const { return PlayerBuildingDiskData()->GetStartBuildingTime(uid); }
void PlayerModule::SetStartBuildingTime(const string& uid, double time) {
    PlayerBuildingDiskData()->SetStartBuildingTime(uid, time);
}
void PlayerModule::InitStartBuildingTime(const string& uid, double time) {
    PlayerBuildingDiskData()->InitStartBuildingTime(uid, time);
    AudioModule->PlayEffect(AudioKey::Effect_Build);
}
List<string> PlayerModule::GetStartBuildingTimeList() const { return PlayerBuildingDiskData()->GetStartBuildingTimeList(); }

// Falls back to the uid itself when the building has no parent in the config or no such parent has
// a uid; of several parents the first one counts.
string PlayerModule::GetLinkParentBuildingUId(const string& uid) const {
    const string parent = BuildingObjectSceneInfoCfg::Instance()->GetLinkParentBuilding(GetLinkBuildingId(uid));
    const auto parents = parent.empty() ? List<string>() : GetBuildingObjectUIdList(parent);
    return parents.IsEmpty() ? uid : parents[0];
}
/// What the player does not own, such as a ruin, takes none.
float PlayerModule::GetBuildingTimeMax(const string& uid) const {
    const string buildingId = GetLinkBuildingId(uid);
    return buildingId.empty() ? 0 : BuildingObject_DataCfg::Instance()->GetData(buildingId)->NeedTime;
}
// A linked building takes its parent's build time, not its own. Zero returns early, so the buff is
// applied only to a real duration.
double PlayerModule::GetBuildingTimeMaxWithBuff(const string& uid) const {
    const float time = GetBuildingTimeMax(GetLinkParentBuildingUId(uid));
    return time == 0 ? 0 : double(BuffModule->GetBuffValueByType(BuffType::Accelerate_Build, time));
}
double PlayerModule::GetBuildingTimeRemain(const string& uid) const {
    if (SceneBuildModule->IsFriendMode()) return 0;    // a friend's uids mean other things at home
    // Buffs shorten the duration first, then the order speed divides it. Started at 1000 with 600
    // to go at speed 2, at 1200 there is 1000 + 300 - 1200 = 100 left. The result is not cut off
    // at zero: at 1400 it is -100.
    return GetStartBuildingTime(uid) + GetBuildingTimeMaxWithBuff(uid) / double(TimeModule->GetOrderSpeed()) -
           TimeModule->GetOrderTime();
}
void PlayerModule::JumpBuildRemainTime(const string& uid) {
    // Moves the start back by the whole buffed duration instead of storing an end. At speed 1, a
    // start of 1000 with 600 to go becomes 400, and at 1100 the time left is 400 + 600 - 1100 =
    // -100.
    SetStartBuildingTime(uid, GetStartBuildingTime(uid) - GetBuildingTimeMaxWithBuff(uid));
    PlayerEvent->PostEvent(PlayerEventName::JumpBuildRemainTime, uid);
}
void PlayerModule::JumpAllBuildTime() {
    for (auto& uid : GetStartBuildingTimeList()) JumpBuildRemainTime(uid);
}

// The uid must belong to a building with a config row, for the row is read without a check. The
// record changes first, so the event, the orders, the tasks and the unlocks below all run with the
// building already complete.
void PlayerModule::CompleteBuilding(const string& uid) {
    PlayerBuildingDiskData()->CompleteBuilding(uid);
    CheckLivability(uid);
    const string buildingId = GetLinkBuildingId(uid);
    if (!BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->LastLevelBuilding.empty())
        SLGModule->ClearCanRemoveCellObjectCache();    // a bridge leads to more ruins
    PlayerEvent->PostEvent(PlayerEventName::CompleteBuilding, uid);
    OrderModule->CheckStartOrders();
    TaskModule->TriggerTaskEvent(TaskEventType::Build, {buildingId, int(EventActionType::Complete)});
    TaskModule->TriggerTaskEvent(
        TaskEventType::BuildByTag, {BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingTag, 1});
    for (auto& row : ObjectUnlockCfg::Instance()->ConfigList())    // what has waited for it
        if (row->LinkBuilding == buildingId && row->IsUnlocked()) ObjectStateModule->SetUnlock(row->UnlockId, true);
}

// ---- the opening

static List<string> WhoWishedFor(const string& buildingId) {
    List<string> friends;
    for (auto& task : ModuleControl::TaskModule->GetBuildingEvent(buildingId))
        if (const auto row = TaskEventCfg::Instance()->GetData(task); row->IsEntertainment) friends.AddRange(row->TaskNPCId);
    return friends;
}

static string ShowMark(const string& uid) { return "RibbonShow_" + uid; }    // its opening has not ended yet
void PlayerModule::QueueClipPerformance(const string& uid) {
    const auto row = GetBuildingObjectSceneInfoVOByUId(uid);
    // Only a building with something to play gets the mark. The clip flag and the queued action
    // come in any case, and PlayClipPerformance clears the flag again.
    if (row && (!row->ClipPerformance.empty() || row->BuildingTag == BuildingTagId::XinYuan))
        ObjectStateModule->Mark(ShowMark(uid));
    PlayModule->SetIsClipBuilding(true);
    // The action holds its place in the task list until end is called, so end travels through the
    // delay into PlayClipPerformance.
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [this, uid](CheckActionEnd end) {
        BehaviorActionModule::Instance()->WaitDelay(1, {this, [this, uid, end] { PlayClipPerformance(uid, end); }});
    }});
}
// A building is complete before its opening has been played, so the ones to catch up on are
// complete and still marked.
void PlayerModule::ResumeClipPerformances() {
    for (auto& uid : GetBuildingCompleteList())
        if (ObjectStateModule->HasMark(ShowMark(uid))) QueueClipPerformance(uid);
}

void PlayerModule::ClipBuilding(const string& uid) {
    const auto row = GetBuildingObjectSceneInfoVOByUId(uid);
    if (!row || IsBuildingComplete(uid)) return;           // sold or opened while the view was on its way there
    const auto wishers = WhoWishedFor(row->BuildingId);    // now: their wish ends with the building
    // Queued before CompleteBuilding, so the building is never complete with its pending opening
    // still unmarked.
    QueueClipPerformance(uid);
    // The first linked unit decides for the whole list whether it is unlocked here.
    if (row->HasLinkSceneUnit() && !SceneUnitCfg::Instance()->GetData(row->LinkSceneUnit[0])->NotManual)
        AnimalModule->UnlockAnimal(row->LinkSceneUnit, !row->NotShowUnlockAnimalWindow, uid);
    CompleteBuilding(uid);
    WishModule->CompleteWishWait(row->BuildingId);    // who has not told it yet needn't any more
    const float hearts = AnimalGlobalSettingCfg::Instance()->AnimalGlobalData->IncreaseFavorability_WishfulBuildings;
    // Only friends who are already unlocked gain favorability; the others who wished are skipped.
    for (auto& friendId : wishers)
        if (AnimalModule->CheckIsUnlockAnimal(friendId)) AnimalModule->AddFavorability(friendId, hearts);
    for (auto& task : row->ClipTaskEvent) TaskModule->StartTaskEvent(task, true, true);
    AudioModule->PlayEffect(AudioKey::Effect_Ribbon_Cutting);
    AudioModule->PlayEffect(AudioKey::Building_ConstructionEndFirework);
    if (auto views = BuildingNow::GetCellViewSystem()) views->Close();
    SceneBuildLinkModule->SetSelectedFrame(row->BuildingId);
}

void PlayerModule::PlayClipPerformance(const string& uid, const CheckActionEnd& end) {
    if (SceneBuildModule->IsFriendMode()) {    // he has left meanwhile: at home it begins anew
        // The clip flag and the mark stay set here, as the opening is still to come; end only
        // frees the task list for other actions.
        QueueClipPerformance(uid);
        return end();
    }
    const auto row = GetBuildingObjectSceneInfoVOByUId(uid);
    // The common way out. Each path below has to call it or hand it on, or else the mark would
    // replay the opening later, the clip flag would stay set and the task list would wait for its
    // end.
    const Action<> ended = {this, [uid, end] {
        ModuleControl::ObjectStateModule->UnMark(ShowMark(uid));
        ModuleControl::PlayModule->SetIsClipBuilding(false);
        end();
    }};
    if (!row) return ended();    // sold meanwhile
    if (!row->ClipPerformance.empty())
        SceneActionModule->PlayScenePerformance(row->ClipPerformance, New<ScenePerformanceParam>(), ended, ended);
    else if (auto building = row->BuildingTag == BuildingTagId::XinYuan ? SceneBuildModule->GetCellObjectByUId(uid) : nullptr) {
        auto param = New<ScenePerformanceParam>();
        param->sceneUnitId = row->HasWishSceneUnit() ? row->InteractiveSceneUnit[0] : string();
        param->notHideBuilding = {building->buildingObjectId};
        param->isResetPoint = true;
        // Two units from the building along negative z: one at (5, 0, 8) gives (5, 0, 6).
        param->resetPoint = building->entity->Position() + Vector3(0, 0, -2);
        SceneActionModule->PlayScenePerformance(ScenePerformanceId::WishlistEnds, param, ended, ended);
    } else ended();
}

// ---- worn by a long absence

bool PlayerModule::IsNeedRenovate(const string& uid) const {
    // In friend mode the answer is no without a look at the player's own building data.
    return !SceneBuildModule->IsFriendMode() && PlayerBuildingDiskData()->IsNeedRenovate(uid);
}
void PlayerModule::SetNeedRenovate(const string& uid, bool isNeeded) {
    if (isNeeded) PlayerBuildingDiskData()->SetNeedRenovate(uid);
    else RenovateBuilding(uid);
}
void PlayerModule::RenovateBuilding(const string& uid) { PlayerBuildingDiskData()->RenovateBuilding(uid); }
