#pragma once

/// What only has to look alive throws dice of its own while one of these is there:
/// however friends stroll about, the shop has the same goods that day.
struct Whim {
    Whim();
    ~Whim();
};
