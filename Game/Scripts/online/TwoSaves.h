#pragma once
#include "core/Core.h"

/// Thrown when a player has played on from the same save here and on another device. Nothing is loaded until he has chosen.
struct TwoSaves : Error {
    TwoSaves(const string& playerId, const string& stamp, const Dictionary<string, string>& own,
        const Dictionary<string, string>& other)
        : Error("{0} has played on another device, and there is progress here", playerId), playerId(playerId), stamp(stamp),
          own(own), other(other) {}
    /// Asks which one he keeps. The other one lies on this device for some days.
    void Ask(Action<> decided) const;

    string playerId, stamp;    // of the other one, which the services have
    Dictionary<string, string> own, other;
private:
    void Choose(bool isOwn) const;
};
