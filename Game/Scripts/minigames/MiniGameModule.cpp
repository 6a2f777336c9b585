/*
 * Empties the chosen stone and the mining flag when the player leaves.
 */
#include "minigames/MiniGameModule.h"

SUPPLY(MiniGameModule);

void MiniGameModule::OnPlayerLeft() {
    ForgetExpeditionScene();
    OriginalItemIdCache = {};
    IsMining = false;
}
