/*
 * Runs the encounters at the fork: draws what waits there, brings the player in and out, and
 * settles his answer. Entering first renews the daily counters, then draws places if there are
 * none, and opens the scene behind a curtain. An answer pays strength, draws new places, gives the
 * reward and saves. The places and counters live in AdventureDiskData, which all these steps
 * share, while the scene itself is held here from the first tap until he leaves.
 */
#include "minigames/adventure/AdventureModule.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "minigames/adventure/AdventureDiskData.h"
#include "minigames/adventure/AdventureWindow.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "save/SaveDataManager.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

SUPPLY(AdventureModule);
DESCRIBE(AdventureEventItemData, Object, adventureType, adventureEventID, isActiveAdventureEvent);
DESCRIBE(AdventureDiskData, BaseDiskData, currentAdventureCount, eventTriggerCountMark, adventureEventItemDatas);

/// Others wait at the fork than the day before.
void AdventureModule::Init() { AdventureDiskData()->adventureEventItemDatas.Clear(); }

// ---- there and back

void AdventureModule::EnterAdventureScene() {
    if (adventureScene) return;    // a second tap
    // Without a scene to show he stays where he is, and no counter or place has been touched yet.
    const auto pattern = BuiltInGameModule->GetGameResouces(BuiltInGameResourceId::AdventureScene);
    if (!pattern) return;
    // Both renewals come before the draw. Otherwise RandomEvent would leave out rare events on
    // account of yesterday's marks.
    CheckIsRefreshAddSchedule();
    CheckIsRefreshLimitTriggerCount();
    if (GetAdventureEventItemDatas().IsEmpty()) RandomEvent();
    // Set before the curtain falls, so that a second tap finds it and turns back. It stays
    // inactive until it is time to show it.
    adventureScene = Instantiate(pattern);
    adventureScene->SetActive(false);
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Ring, 1, {this, [this] {
        if (!adventureScene) return;    // he has left meanwhile
        Outing::GoTo({.scene = adventureScene,
            .music = BGMId::BGM_MatchThreeScene,
            .window = AdventureWindow::Instance(),
            .onLeft = {this, &AdventureModule::ExitAdventureScene}});
        ClimateModule->ClearClimate();    // the town's
    }});
}
// Lets go of the scene, so that the next EnterAdventureScene is not taken for a second tap.
void AdventureModule::ExitAdventureScene() {
    adventureScene = nullptr;
    ClimateModule->ClearClimate();
}
void AdventureModule::OnPlayerLeft() {
    // The member is emptied first. If the curtain is still falling, its callback finds no scene
    // and does nothing.
    if (auto scene = std::exchange(adventureScene, nullptr)) scene->Destroy();
}

// ---- what waits at the fork

const List<Ref<AdventureEventItemData>>& AdventureModule::GetAdventureEventItemDatas() const {
    return AdventureDiskData()->adventureEventItemDatas;
}

/// Two or three of those that his level has reached, if there are so many.
void AdventureModule::RandomEvent() {
    constexpr int Places = 3;
    const auto table = AdventureEventItemCfg::Instance();
    const auto record = AdventureDiskData();
    // A MaxTriggerCount of 0 means no limit. The marks are kept by type and not by row: with a
    // limit of 1, one mark for the type is enough to leave the row out.
    const auto pool = table->ConfigList().Where([&](auto& event) {
        const bool isUsedUp =
            event->MaxTriggerCount > 0 && record->eventTriggerCountMark.Get(event->AdventureType) >= event->MaxTriggerCount;
        return event->UnlockLevels <= PlayerModule->GetLevel() && !isUsedUp;
    });
    record->adventureEventItemDatas.Clear();
    // Random(2, 4) gives 2 or 3, and a small pool may yield fewer. Idle places then fill the list
    // up to three, after the active ones. So even an empty pool leaves three entries, and an empty
    // list means that nothing has been drawn yet.
    for (auto& event : ListEx::GetRandoms(pool, Random(Places - 1, Places + 1))) {
        auto& place = record->adventureEventItemDatas.Add(New<AdventureEventItemData>());
        place->isActiveAdventureEvent = true;
        place->adventureType = event->AdventureType;
        // The position within the type, not the row's ID. Reordering the rows of a type therefore
        // changes what a stored place points to.
        place->adventureEventID = table->adventureEvent[event->AdventureType].IndexOf(event);
        // Counted when the event is laid out, not when it is answered. A rare one that he passes
        // by has still come.
        if (event->MaxTriggerCount > 0) ++record->eventTriggerCountMark[event->AdventureType];
    }
    while (record->adventureEventItemDatas.Count() < Places) record->adventureEventItemDatas.Add(New<AdventureEventItemData>());
    record->SetDirty();
}

// Strength is looked at before the day's limit, so he hears one reason at a time. With 99
// encounters he may start, with 100 not.
bool AdventureModule::CheckIsCanStart() const {
    if (!BuiltInGameModule->CheckIsCanStartGame(BuiltInGameId::Expedition)) return TopMiddleMessage::Refuse("体力不足");
    return GetAdventureCount() < maxAdventureCount || TopMiddleMessage::Refuse("探险进度已满，等待进度重置后才可继续探险");
}
bool AdventureModule::CompleteAdventureEvent(const Ref<AdventureEventItemData>& event, bool isOptionA) {
    // Strength is taken by the last condition, so an event that is over or idle costs nothing. The
    // day's limit is not looked at here; that is up to CheckIsCanStart.
    if (!GetAdventureEventItemDatas().Contains(event) || !event->isActiveAdventureEvent ||
        !BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Expedition))
        return false;
    // Has to be read before RandomEvent, which clears the list: event may refer to an entry of
    // that very list.
    const auto row = AdventureEventItemCfg::Instance()->GetAdventureEventItemVO(*event);
    ++AdventureDiskData()->currentAdventureCount;
    // Puts new objects in the list, so a second answer to the same event fails at Contains.
    RandomEvent();
    ItemModule->AddItem(isOptionA ? row->Reward_A : row->Reward_B, CurrencySourceType::AdventureReward);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Adventure, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Adventure, {});
    // Comes last, so that the price, the reward, the count and the new places are saved together.
    Visitor::SaveData()->SaveNow();
    return true;
}

// ---- each morning anew

int AdventureModule::GetAdventureCount() const { return AdventureDiskData()->currentAdventureCount; }
void AdventureModule::CheckIsRefreshAddSchedule() {
    PeriodicRefreshModule->CheckRefresh(
        PeriodicID::RefreshAdventureSchedule, PeriodicID::RefreshAdventureSchedule, {this, [this] {
        // The count is back at 0 before the event goes out, so listeners who ask for it get the
        // new value.
        AdventureDiskData()->currentAdventureCount = 0;
        AdventureDiskData()->SetDirty();
        adventureModuleEvent->PostEvent(AdventureModuleEventName::ResetAdventureCount);
    }});
}
void AdventureModule::CheckIsRefreshLimitTriggerCount() {
    // Has a period of its own, apart from the one for the count. Places already laid out stay as
    // they are.
    PeriodicRefreshModule->CheckRefresh(
        PeriodicID::RefreshLimitTriggerCountEvent, PeriodicID::RefreshLimitTriggerCountEvent, {this, [] {
        AdventureDiskData()->eventTriggerCountMark.Clear();
        AdventureDiskData()->SetDirty();
    }});
}
