/*
 * Picks an index by adding up weights until they reach the draw.
 */
#include "util/ListEx.h"

int ListEx::PickByWeight(int count, float target, float maxWeight, List<float> weights) {
    const int missing = count - weights.Count();
    if (missing > 0) {
        // For 4 places, maxWeight 100 and weights 40 and 20, both missing ones get 20.
        const float share = (maxWeight - weights.Sum([](float weight) { return weight; })) / float(missing);
        weights.resize(weights.size() + size_t(missing), share);
    }
    float sum = 0;
    for (int i = 0; i < count; ++i)
        if (target <= (sum += weights[i])) return i;
    return -1;
}
