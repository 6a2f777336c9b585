#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct LogLine;

/// Collects errors while a player is signed in, and writes the newest of them into the player's row.
struct VokLogErrorNetCheck : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
private:
    void Collect(LogLine line);
    Task<> Upload();
    bool isNeedUpload = false;
    string errorLog;    // the newest first
    string player;      // whose they are
    double saveLastTime = 0;
    float saveInterval = 10;
};
