/*
 * Sets up the caches of rows, probes the link to the services and clears what belongs to a player
 * once he is out. LogOut only ends the token and the session; the clearing hangs on the OnLoginOut
 * event, which OnInitStart must have subscribed to before.
 */
#include "online/NetModule.h"
#include "account/AccountService.h"
#include "account/service/NetDataModule.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "net/Web.h"
#include "online/KeptSave.h"
#include "online/LCGameSaveData.h"
#include "online/LCUserData.h"
#include "online/RowCache.h"
#include "player/PlayerModule.h"

SUPPLY(NetModule);

void NetModule::Created() {
    UserDataDictionary = New<RowCache<LCUserData>>();
    _gameSaveDataCache = New<RowCache<LCGameSaveData>>();
    kept = New<KeptSave>();
}
string NetModule::SystemId() const { return Visitor::user->UserId(); }

Task<bool> NetModule::TestLink() {
    const string url = WendleGameService::RequestManager::ServerUrl();
    if (!url.empty()) {
        auto request = New<WebRequest>(
            "POST", WendleGameService::RequestManager::CombineUrl(url, "cloud-storage/common/server/getServerTimestamp"), "{}");
        request->headers = WendleGameService::NetDataModule::SignedHeaders();
        request->patience = 5;
        // Any status but 0 counts as a link, so even a refusal does. Without an address the
        // earlier result stands.
        canLinkNetWork = (co_await request->Send()).status != 0;
    }
    co_return canLinkNetWork;
}

void NetModule::OnInitStart() {
    isInited = false;
    // exchange hands back the old flag, so a second start does not subscribe again and OnSignedOut
    // runs once per sign-out.
    if (!std::exchange(isListening, true)) Visitor::user->OnLoginOut += {this, &NetModule::OnSignedOut};
}
void NetModule::LogOut() {
    Visitor::user->EndToken();
    Visitor::user->Logout();
}
void NetModule::ClearModuleCache() { PlayerModule->ClearModuleCache(); }

/// The player has done it, or the services for him.
void NetModule::OnSignedOut() {
    isInited = false;
    if (!savedFor.empty()) PlayerLeft::Leave();    // his town is saved by then
    LeaveSave();
    currentUser = nullptr;
    AntiAddictionSystem::Instance()->StopLimitTimePeriod();
    NetEvent->PostEvent(NetEventName::OnLoginOut);
}
