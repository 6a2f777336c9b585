#include "save/BaseDiskData.h"

DESCRIBE(BaseDiskData, Object, SaveDataVer);

void BaseDiskData::SetDirty(bool) {
    _isDirty = true;
    if (whenChanged) whenChanged();
    OnSetDirty();
}
void BaseDiskData::CheckUpdateDataVer() {
    while (SaveDataVer < NowSaveDataVer()) OnUpdateDataVer(++SaveDataVer);
}
