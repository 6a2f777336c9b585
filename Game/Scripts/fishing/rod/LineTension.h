#pragma once

/// How close the line is to breaking: 0 to 1.
struct LineTension {
    bool Pull(double seconds, float fish, float line);    // since this pull began. True: it breaks
    void Rest(float seconds, float decrease);
    float percent = 0;
};
