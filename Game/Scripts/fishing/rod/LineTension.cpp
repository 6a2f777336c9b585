#include "fishing/rod/LineTension.h"

// ---- not written yet
bool LineTension::Pull(double, float, float) { return false; }
void LineTension::Rest(float, float) {}
