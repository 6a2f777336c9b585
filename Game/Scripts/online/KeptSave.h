#pragma once
#include "core/Core.h"

/// What the services have not got yet of a player's save. It lies on this device until it has arrived,
/// so that neither an outage nor the end of the game costs anything.
struct KeptSave : Object {
    /// Replaces what was kept for this player. `stamps` are the times of the last upload that the services may know.
    void Keep(const string& playerId, const List<string>& stamps, Dictionary<string, string> texts);
    void Forget(const string& playerId);
    bool IsWritten() const { return hasFile && !isWriting; }
    Task<> WhenWritten() { while (isWriting) co_await NextFrame(); }
    struct Found {
        bool hasTexts = false;                           // the save has more now than the services know
        bool wasBroken = false;                          // the file lies aside, and the one before it took its place, if there was one
    };
    /// Puts it into the save that the services have, unless another device has played on meanwhile.
    static Found Take(const string& playerId, const string& stamp, Dictionary<string, string>& save);

private:
    Task<> Write();
    struct Order { string path, player; List<string> stamps; Dictionary<string, string> texts; };
    optional<Order> waiting;                             // the latest; no texts: the file goes
    bool isWriting = false, hasFile = false;
};
