#pragma once
#include "save/BaseDiskData.h"

/// The kinds of machines on which the player has played last, the latest first.
struct AnalyticsDiskData : BaseDiskData {
    void AddLoginDevice(const string& device);
    List<string> GetLastLoginDevices() const { return lastLoginDevices; }
    string GetLastLoginDevice() const { return lastLoginDevices.IsEmpty() ? "" : lastLoginDevices.First(); }
    bool HasLoginDevice(const string& device) const { return lastLoginDevices.Contains(device); }
    int GetLoginDeviceCount() const { return lastLoginDevices.Count(); }
    List<string> lastLoginDevices;
};
