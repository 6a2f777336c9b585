/*
 * Compiles the lists and dictionaries that Core.h declares extern; both must match.
 */
#include "core/Core.h"

template struct List<int>;
template struct List<string>;
template struct Dictionary<string, int>;
template struct Dictionary<string, float>;
template struct Dictionary<string, string>;
template struct Dictionary<string, List<string>>;
