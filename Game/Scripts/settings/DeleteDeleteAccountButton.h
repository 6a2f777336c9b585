#pragma once
#include "modules/ModuleControl.h"

/// Closes the player's account. The island waits 15 days for him.
struct DeleteDeleteAccountButton : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickDeleteAccount();
private:
    Task<> ConfirmDeleteAccount();
};
