#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"
#include "save/RecordList.h"

/// The base of every module of the game. It reaches the other modules by their names, and the records of the save.
struct BaseModule : Object, ModuleControl {
    virtual void OnAddLinkEventHandle() {}
    virtual void OnRemoveLinkEventHandle() {}
    /// The player leaves his town, or his account: whatever the module remembers of them goes.
    /// If NetModule->IsInited(), he has only gone to the menu: what just a sign-in reads, stays.
    virtual void OnPlayerLeft() {}
    void AddLinkEvent() { OnAddLinkEventHandle(); }
    void RemoveLinkEvent() { OnRemoveLinkEventHandle(); }

    // The records of the save, by the names of their classes: ItemDiskData()->..
#define RECORD_OF_MODULE(T, name) static Ref<::T> T();
    EACH_RECORD(RECORD_OF_MODULE)
#undef RECORD_OF_MODULE
};
