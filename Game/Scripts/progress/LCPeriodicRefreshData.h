#pragma once
#include "online/BaseVokLCObject.h"

/// The same without the services.
struct LocalPeriodicRefreshData : Object {
    string PeriodicRefreshID;
    DateTime SeasonStartTime, SeasonEndTime;
    int SeasonIndex = 0;
};

/// A period that all players share, as the services keep it.
struct LCPeriodicRefreshData : BaseVokLCObject {
    LCPeriodicRefreshData() : BaseVokLCObject(LCClassName::LCPeriodicRefreshData) {}
    COLUMNS(string, PeriodicRefreshID);
    COLUMNS(DateTime, SeasonStartTime, SeasonEndTime);
    COLUMNS(int, SeasonIndex);

    Ref<LocalPeriodicRefreshData> CastData() const;
    void LoadData(const LocalPeriodicRefreshData& local);
};
