/*
 * Saves a story's chosen music and the time of saving; the hook before a save starts NoteSaveTime
 * without waiting, so the network time may come later.
 */
#include "views/PlayGameDiskData.h"
#include "online/NetModule.h"

DESCRIBE(PlayGameDiskData, BaseDiskData, bgmId, saveGameTime);

void PlayGameDiskData::SetBGMId(const string& id) {
    bgmId = id;
    SetDirty();
}
void PlayGameDiskData::SetSaveGameTime(const string& time) {
    saveGameTime = time;
    SetMinorDirty();
}
void PlayGameDiskData::OnSaveDataBeforeHandle() {
    BaseDiskData::OnSaveDataBeforeHandle();
    NoteSaveTime();
}
Task<> PlayGameDiskData::NoteSaveTime() { SetSaveGameTime(co_await ModuleControl::NetModule->GetNetWorkTimeString()); }
