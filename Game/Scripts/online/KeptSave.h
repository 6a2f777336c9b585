#pragma once
#include "core/Core.h"

/// The player's save as it is here, while the services lack some of it. It lies on this device until all has arrived,
/// so that neither an outage nor the end of the game costs anything.
struct KeptSave : Object {
    struct Save {
        List<string> stamps;                 // times of the last upload that the services may know
        bool isPlayed = false;               // since then; signing in changes records, too
        Dictionary<string, string> texts;    // all of them: parts of two saves make no whole one
    };
    /// Replaces what was kept for this player.
    void Keep(const string& playerId, Save save);
    void Forget(const string& playerId);
    bool Has(const string& playerId) const;
    bool IsWritten() const { return hasFile && !isWriting; }
    Task<> WhenWritten() {
        while (isWriting) co_await NextFrame();
    }

    enum class Progress { Nothing, Continues, Conflict };
    struct Found {
        Progress progress = Progress::Nothing;    // Conflict: here and on another device he has played on from the same save
        Dictionary<string, string> texts;
        List<string> stamps;       // as they were kept
        bool wasBroken = false;    // the file lies aside, and the one before it took its place, if there was one
    };
    /// What is kept here, beside the save that the services have.
    static Found Take(const string& playerId, const string& stamp, const Dictionary<string, string>& save);
    /// After a conflict: what is kept continues the save of that stamp.
    static void LetContinue(const string& playerId, const string& stamp);
    static void Remove(const string& playerId);
    /// The save that he has not chosen: for a week the console finds it among the others. False: the disk is full.
    static bool PutAside(const Dictionary<string, string>& save);

private:
    Task<> Write();
    struct Order {
        string path, player;
        Save save;
    };
    optional<Order> waiting;    // the latest; no texts: the file goes
    bool isWriting = false, hasFile = false;
};
