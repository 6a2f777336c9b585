#pragma once
// What the rest of the game uses of accounts and the rules for minors.
#include "account/anti/AntiAddictionSystem.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "account/service/TrackingPointModule.h"
#include "account/service/UserModule.h"
