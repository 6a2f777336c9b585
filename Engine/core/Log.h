#pragma once
#include "core/Core.h"

namespace Core {
/// Whoever waited for a task that was ended ends with it: that is no fault, and not logged.
struct Ended : Error {
    using Error::Error;
};
}

/// Who reads the log. A line of the main thread goes to both lists, one of a worker only to the first.
/// Listeners may log again: such lines wait until the first one has reached everybody.
struct LogSink {
    static void Add(const Action<LogLine>& listener, bool fromMainThreadOnly = false);
    static void Remove(const Action<LogLine>& listener, bool fromMainThreadOnly = false);
    /// What goes to the terminal: errors always, the rest as long as this is set.
    static inline std::atomic<bool> isVerbose = true;
    static inline std::atomic<int> judges =
        0;    // tests that judge errors themselves: the terminal calls none of them ERROR meanwhile
    static bool IsMainThread();
};
