#pragma once

/// The end of every way out of the town: to the menu, signed out, thrown out by another device, a deleted save, the end
/// of a child's time.
/// First the queues, so that nothing begins any more, then the town and its windows, then every module forgets what it
/// knew of them.
struct PlayerLeft {
    static void Leave();
    static bool IsLeaving();    // whatever closes now does not come back
};
