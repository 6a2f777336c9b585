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
    string PeriodicRefreshID() const { return GetString("PeriodicRefreshID"); }
    void PeriodicRefreshID(const string& value) { SetString("PeriodicRefreshID", value); }
    DateTime SeasonStartTime() const { return GetDateTime("SeasonStartTime"); }
    void SeasonStartTime(const DateTime& value) { SetDateTime("SeasonStartTime", value); }
    DateTime SeasonEndTime() const { return GetDateTime("SeasonEndTime"); }
    void SeasonEndTime(const DateTime& value) { SetDateTime("SeasonEndTime", value); }
    int SeasonIndex() const { return GetInt("SeasonIndex"); }
    void SeasonIndex(int value) { SetString("SeasonIndex", Text(value)); }

    Ref<LocalPeriodicRefreshData> CastData() const;
    void LoadData(const LocalPeriodicRefreshData& local);
};
