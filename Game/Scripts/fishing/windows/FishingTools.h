#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// What developers can do at sea. Its buttons are there while the game's own tools are.
struct FishingTools : BaseObject, ModuleControl {
    void OnStart() override;
    void OnClickHide();    // folds the panel away, and out again
    void ResetRod();
    void OnClickFunctionTest();
    void CheckCurrentMedal();
    void CheckCurrentPoint();
    void ResetMedal();
    void ResetFishingPoint();
    void CheckCurrentItems();
    void GetValueStatus();
    void GetStorageFishes();
    void RemoveAllStorageFishes();
    void RemoveRodSlotItems();
    void ResetShip();
    void UseRecoveryItem();
    void CompleteRunningQuest();
    void OnClickResetState();    // all of it begins anew

    Ref<Entity> debugBtns, resetHookBtn, functionTestBtn, debugArrow;
    bool isToHide = false;
};
