/*
 * Marks records as changed, telling the shared hook before the record's own, and steps old ones up
 * to the current version.
 */
#include "save/BaseDiskData.h"

DESCRIBE(BaseDiskData, Object, SaveDataVer);

void BaseDiskData::SetDirty(bool) {
    _isDirty = true;
    if (whenChanged) whenChanged();
    OnSetDirty();
}
void BaseDiskData::CheckUpdateDataVer() {
    SaveDataVer = std::max(SaveDataVer, 0);    // it may come from another player
    while (SaveDataVer < NowSaveDataVer()) OnUpdateDataVer(++SaveDataVer);
}
