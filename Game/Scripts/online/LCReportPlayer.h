#pragma once
#include "online/BaseVokLCObject.h"

NAMES(ReportPlayerKey, Reported, Reason, Reporter);

/// What one player has against another. The operator reads it.
struct LCReportPlayer : BaseVokLCObject {
    LCReportPlayer() : BaseVokLCObject(LCClassName::ReportPlayer) {}
    string Reported() const { return GetString(ReportPlayerKey::Reported); }
    void Reported(const string& value) { SetString(ReportPlayerKey::Reported, value); }
    string Reason() const { return GetString(ReportPlayerKey::Reason); }
    void Reason(const string& value) { SetString(ReportPlayerKey::Reason, value); }
    string Reporter() const { return GetString(ReportPlayerKey::Reporter); }
    void Reporter(const string& value) { SetString(ReportPlayerKey::Reporter, value); }
};
