#pragma once

/// A player's row.
struct LCUserData : Object {
    void ErrorLog(const string& text) {}
    Task<> Save() { co_return; }
};
