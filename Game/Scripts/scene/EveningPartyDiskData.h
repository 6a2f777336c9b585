#pragma once
#include "config/KeyRecords.h"
#include "save/BaseDiskData.h"

/// A story that waits to be told at the fire, and what it brings.
struct EveningPartyValue : Object {
    string performanceId;            // a show, and the first line of its talk
    List<Ref<ItemCount>> rewards;    // none: everybody brings something
};

struct EveningPartyDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    void OnUpdateDataVer(int version) override;
    void AddPerformance(const Ref<EveningPartyValue>& value);    // one that waits already stays as it is
    void RemovePerformance();
    void ResetPerformance();
    Ref<EveningPartyValue> GetCurrentPerformanceValue() const;
    string GetCurrentPerformanceId() const { return GetCurrentPerformanceValue()->performanceId; }

    List<Ref<EveningPartyValue>> partyPerformanceList;    // only in the oldest saves
    List<Ref<EveningPartyValue>> performanceList;         // the first one is next
};
