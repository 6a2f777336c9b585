/*
 * Changes the state of the game for a story: items, unlocks, object states, animals, tasks,
 * production and tutorials. OnTriggerAct hands the fields to a module and reports the end in the
 * same call, without a callback. Unlocks and task events check their id first and end with
 * ActionFail before anything is changed.
 */
#include "story/actions/StateActions.h"
#include "animals/AnimalModule.h"
#include "config/tasks/TaskEventCfg.h"
#include "items/ItemModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "tasks/TaskModule.h"

// A record finds them by these names
DESCRIBE(ActionSetItem, ActionObject, operationType, propId, count);
DESCRIBE(ActionSetUnlock, ActionObject, unlockId, isUnlock);
DESCRIBE(ActionChangeState, ActionObject, id, index);
DESCRIBE(ActionUnlockAnimal, ActionObject, npcUnit, isPlayCG);
DESCRIBE(ActionStartTaskEvent, ActionObject, taskEventId);
DESCRIBE(ActionCompleteAllProduction, ActionObject);
DESCRIBE(ActionShowTutorial, ActionObject, tutorialId);

void ActionSetItem::OnTriggerAct() {
    // Removal takes no more than can be spent: with count 300 and 120 to spend, 120 go and the
    // action still succeeds. None changes nothing.
    if (operationType == SetOperationType::Add) ItemModule->AddItem(propId, count, CurrencySourceType::TaskReward, "");
    else if (operationType == SetOperationType::Remove)
        ItemModule->RemoveItem(propId, std::min(count, ItemModule->GetSpendableCount(propId)));
    ActionSuccess();
}

void ActionSetUnlock::OnTriggerAct() {
    if (unlockId.empty()) {
        LogError("ActionSetUnlock error: unlockId is null");
        return ActionFail();
    }
    ObjectStateModule->SetUnlock(unlockId, isUnlock);
    ActionSuccess();
}

void ActionChangeState::OnTriggerAct() {
    ObjectStateModule->ChangeState(id, index);
    ActionSuccess();
}

void ActionUnlockAnimal::OnTriggerAct() {
    AnimalModule->UnlockAnimal(List<string>{npcUnit}, isPlayCG, "");
    ActionSuccess();
}

void ActionStartTaskEvent::OnTriggerAct() {
    // The empty id is sorted out first, so the config is asked only for a real one.
    if (taskEventId.empty() || !TaskEventCfg::Instance()->HasData(taskEventId)) {
        LogError("ActionStartTaskEvent error: taskEventId is {0}", taskEventId);
        return ActionFail();
    }
    TaskModule->StartTaskEvent(taskEventId, true, true);
    ActionSuccess();
}

void ActionCompleteAllProduction::OnTriggerAct() {
    SLGModule->CompleteAllProduction();
    ActionSuccess();
}

void ActionShowTutorial::OnTriggerAct() {
    Log("开始播放教程引导 => {0}", tutorialId);
    // No callback is passed, so the action does not wait for the player to finish the tutorial.
    TutorialModule->StartTutorial(tutorialId);
    ActionSuccess();
}
