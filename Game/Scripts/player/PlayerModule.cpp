/*
 * Raises the player's level as experience comes in and hands out what a level brings. AddExp
 * stores the gain, tells the listeners and lets CheckLevelUp climb until the rest no longer fills
 * a level. OnLevelUp takes one such step, and the last step of a climb queues the tips and then
 * the behaviours. Marks kept in ObjectStateModule let CheckLevelUpBehaviors finish at the start
 * what a quit has cut off. CheckUISubs and GetExpUIValue hold the shown experience back until the
 * gain reaches the display.
 */
#include "player/PlayerModule.h"
#include "config/items/ItemCfg.h"
#include "config/progress/LevelCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "items/ItemDiskData.h"
#include "player/LevelUpTipsWindow.h"
#include "player/PlayerDiskData.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"

SUPPLY(PlayerModule);

static int HighestLevel() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax; }

int PlayerModule::GetLevel() const { return PlayerDiskData()->GetLevel(); }
void PlayerModule::SetLevel(int level) {
    PlayerDiskData()->SetLevel(level);
    PlayerEvent->PostEvent(PlayerEventName::SetLevel);
}
bool PlayerModule::IsMaxLevel() const { return GetLevel() >= HighestLevel(); }
int PlayerModule::GetExp() const { return std::max(0, ItemDiskData()->GetItemCount(ItemId::Exp)); }
void PlayerModule::SetExp(int exp) { ItemDiskData()->SetStoreItem(ItemId::Exp, exp); }
int PlayerModule::GetLevelUpNeedExp(int level) const { return LevelCfg::Instance()->GetData(Text(level))->LevelUpExp; }
int PlayerModule::GetAdditionalLevel() const { return PlayerDiskData()->GetAdditionalLevel(); }
int PlayerModule::GetAdditionalExp() const { return PlayerDiskData()->GetAdditionalExp(); }
void PlayerModule::SetAdditionalExp(int level, int exp) { PlayerDiskData()->SetAdditionalExp(level, exp); }

void PlayerModule::AddExp(int exp, bool uiUpdateNow) {
    // Noted as pending before the stock grows, so a listener to the event below that asks for the
    // shown value still gets the old one.
    if (!uiUpdateNow) CheckUISubs(ItemId::Exp, exp);
    ItemDiskData()->AddItem(ItemId::Exp, exp);
    PlayerEvent->PostEvent(PlayerEventName::AddExp, {exp});
    // What was put aside under a lower highest level returns to the stock once. Storing zero with
    // the present highest level keeps the next gain from adding it again.
    if (const int spared = GetAdditionalExp();
        GetAdditionalLevel() < HighestLevel() && spared > 0) {    // there are higher levels now
        ItemDiskData()->AddItem(ItemId::Exp, spared);
        SetAdditionalExp(HighestLevel(), 0);
    }
    CheckLevelUp();
}

void PlayerModule::CheckLevelUp() {
    while (GetExp() >= GetLevelUpNeedExp()) {
        const int need = GetLevelUpNeedExp();
        if (!IsMaxLevel()) {
            OnLevelUp(need, GetLevel());
            continue;
        }
        if (need <= 0) return;    // the table ends below it
        // The sum of both stores stays the same. With 45 points, a need of 40 and nothing put
        // aside, 45 - 40 + 2 = 7 go aside and 38 stay, which is below 40 and ends the loop. The
        // surplus must be worked out before SetExp changes what GetExp returns.
        SetAdditionalExp(HighestLevel(), GetAdditionalExp() + GetExp() - need + 2);
        SetExp(need - 2);
    }
}

// Reached, and what the level does then has run: a level whose second mark is missing goes on at the next start
static string ReachedMark(int level) { return Format("LevelReached_{0}", level); }
static string CompleteMark(int level) { return Format("LevelComplete_{0}", level); }

// Expects the present level and a stock of at least needExp; the caller's loop sees to both.
void PlayerModule::OnLevelUp(int needExp, int level) {
    SetExp(GetExp() - needExp);
    SetLevel(++level);
    ObjectStateModule->Mark(StateMarkId::LevelUntold);
    if (!LevelCfg::Instance()->GetData(Text(level))->GetLevelUpBehavior().IsEmpty()) {
        // The mark is for the next start, the list for this run. Levels without behaviours get
        // neither.
        ObjectStateModule->Mark(ReachedMark(level));
        reachedLevels.Add(level);
    }
    PlayerEvent->PostEvent(PlayerEventName::LevelUp);
    OnLevelUpLinkModules(level);
    // Only the last step of a climb queues the tips, so three levels at once are told together.
    // The highest level has to be asked for separately: there the stock may still exceed the need,
    // as CheckLevelUp trims it only afterwards.
    if (IsMaxLevel() || GetExp() < GetLevelUpNeedExp(level))
        BehaviorActionModule::Instance()->WaitForEndOfFrame({this, &PlayerModule::OnUpdateLevelUp});
}

void PlayerModule::OnLevelUpLinkModules(int level) {
    for (auto& row : ObjectUnlockCfg::Instance()->GetUnlockObjectByLevel(level))
        if (TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(row->UnlockId).empty() && row->UnlockTaskId.empty() &&
            (row->LinkBuilding.empty() || HasBuildingById(row->LinkBuilding)))
            ObjectStateModule->SetUnlock(row->UnlockId, true);
    List<string> presents;
    for (auto& buildingId : BuildingObject_UnlockCfg::Instance()->GetUnlockBuildingIdListByLevel(level))
        for (auto& row : BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId))
            if (row->UnlockLevel == level && row->AutoAdd) presents.AddOnce(row->UnlockBuildingId);
    for (auto& buildingId : presents) AddBuildingObjectToStorage(buildingId);
}

void PlayerModule::OnUpdateLevelUp() {
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [](CheckActionEnd end) {
        LevelUpTipsWindow::ShowLevelUP();
        end();
    }});
    // Queued behind the tips in the same list, so the behaviours get their turn after them.
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [this](CheckActionEnd end) {
        BehaviorActionModule::Instance()->NextFrame({this, &PlayerModule::RunLevelUpBehaviors});
        end();
    }});
}
bool PlayerModule::IsCelebrating() const { return !reachedLevels.IsEmpty(); }
void PlayerModule::RunLevelUpBehaviors() {
    // The list is emptied before the first behaviour runs, so IsCelebrating is already false by
    // then, and a level reached meanwhile goes into a new list.
    for (int level : std::exchange(reachedLevels, {}))
        TaskModule->RunTaskListBehavior(
            LevelCfg::Instance()->GetData(Text(level))->GetLevelUpBehavior(), false, CompleteMark(level));
}
void PlayerModule::CheckLevelUpBehaviors() {
    if (ObjectStateModule->HasMark(StateMarkId::LevelUntold)) LevelUpTipsWindow::ShowLevelUP();
    // AddOnce matters here, as a level may still be waiting in the list from this run.
    for (int level = 1; level <= GetLevel(); ++level)
        if (ObjectStateModule->HasMark(ReachedMark(level)) && !ObjectStateModule->HasMark(CompleteMark(level)))
            reachedLevels.AddOnce(level);
    RunLevelUpBehaviors();
}

// ---- what flies to the display, and is not there yet

void PlayerModule::CheckUISubs(const string& itemId, int count) {
    const float pending = uiSubs[itemId] += float(count);
    if (itemId != ItemId::Exp) return;
    if (pending > 0 && !lockExpTriggerTask) {
        lockExpTriggerTask = true;
        // The action keeps its end callback instead of calling it, which holds up whatever is
        // queued behind it until the experience has arrived.
        CheckActionList::AddAction(CheckActionKey::TaskList, {this, [this](CheckActionEnd end) {
            if (lockExpTriggerTask) unlockExpTriggerTask = end;
            else end();    // it has caught up before its turn came
        }});
    } else if (pending <= 0 && lockExpTriggerTask) {
        PlayerEvent->PostEvent(PlayerEventName::AddExp, {0});
        lockExpTriggerTask = false;
        std::exchange(unlockExpTriggerTask, {})();
    }
}
int PlayerModule::GetExpUIValue() const {
    if (IsMaxLevel()) return GetLevelUpNeedExp();    // its bar is full
    // Below zero the pending gain reaches back over a level-up. With 3 points at level 2, 5
    // pending and a need of 10 at level 1, 3 - 5 + 10 = 8 is shown.
    const int shown = ToInt(float(GetExp()) - GetUISubsValue(ItemId::Exp));
    return shown < 0 ? shown + GetLevelUpNeedExp(GetLevel() - 1) : shown;
}
