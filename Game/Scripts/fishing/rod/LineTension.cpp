/*
 * Tension grows with the length of the pull: 2 seconds of 10 against 40 give 0.5.
 */
#include "fishing/rod/LineTension.h"

bool LineTension::Pull(double seconds, float fish, float line) {
    // A line of 0 breaks at once, without a division.
    percent = line > 0 ? float(seconds * fish / line) : 1;
    return percent >= 1;
}
void LineTension::Rest(float seconds, float decrease) { percent = std::max(0.0f, percent - decrease * seconds); }
