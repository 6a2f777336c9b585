#pragma once
#include "save/BaseDiskData.h"

/// The music that a story has chosen, and when the game was last saved.
struct PlayGameDiskData : BaseDiskData {
    const string& GetBGMId() const { return bgmId; }
    void SetBGMId(const string& id);    // empty: the place and the hour decide
    const string& GetSaveGameTime() const { return saveGameTime; }
    void SetSaveGameTime(const string& time);
    void OnSaveDataBeforeHandle() override;
    string bgmId, saveGameTime;
private:
    Task<> NoteSaveTime();
};
