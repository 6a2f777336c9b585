/*
 * Holds the data of the story actions that change game state, each with the OnTriggerAct that uses
 * it. In a tree node a field that is not named keeps its default, so the defaults here are part of
 * the behaviour.
 */
#pragma once
#include "flow/ActionObject.h"
#include "modules/ModuleControl.h"

// Story actions that change how the game is. Each ends at once.

ENUM(SetOperationType, None, Add, Remove);

/// "Add#5001#300"
struct ActionSetItem : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    // Left at None, the action does nothing and still succeeds.
    SetOperationType operationType = SetOperationType::None;
    string propId;
    int count = 0;
};
/// "Fishing#1"
struct ActionSetUnlock : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string unlockId;
    // The 1 in the record; a tree node that leaves it out passes false to SetUnlock.
    bool isUnlock = false;
};
struct ActionChangeState : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string id;
    int index = 0;
};
struct ActionUnlockAnimal : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string npcUnit;
    bool isPlayCG = false;
};
struct ActionStartTaskEvent : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string taskEventId;
};
/// Every field ripe, every product done.
struct ActionCompleteAllProduction : ActionObject, ModuleControl {
    // The action has no fields, so there is nothing to write.
    void OnWrite() override {}
    void OnTriggerAct() override;
};
struct ActionShowTutorial : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string tutorialId;
};
