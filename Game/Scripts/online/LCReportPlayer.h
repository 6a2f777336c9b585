#pragma once
#include "online/BaseVokLCObject.h"

NAMES(ReportPlayerKey, Reported, Reason, Reporter);

/// What one player has against another. The operator reads it.
struct LCReportPlayer : BaseVokLCObject {
    LCReportPlayer() : BaseVokLCObject(LCClassName::ReportPlayer) {}
    COLUMNS(string, Reported, Reason, Reporter);
};
