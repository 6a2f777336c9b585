#pragma once
#include "modules/BaseModule.h"

struct LCUserData;

/// The game's side of the services.
struct NetModule : BaseModule {
    bool IsInited() const { return isInited; }
    bool CanLinkNetWork() const { return canLinkNetWork; }
    /// Asks the services whether they are there.
    virtual Task<bool> TestLink();
    virtual void AutoLogin() {}
    virtual Task<> CheckLogOut() { co_return; }
    virtual Task<Ref<LCUserData>> GetPlayerLC();
    virtual Task<> UploadPlayerSaveData(bool forced) { co_return; }

    Ref<EventCenter> NetEvent = New<EventCenter>();
    bool canLinkNetWork = true;
    bool IsInitNetWork = false;
    bool IsLogining = false;
private:
    bool isInited = false;
};
