#pragma once
#include "core/Core.h"

struct DynamicCellObjectSaveData;

/// The land that things of a layout take. Neighbours may overlap by next to nothing.
struct Footprints {
    void Add(const DynamicCellObjectSaveData& record);
    bool IsTaken(const DynamicCellObjectSaveData& record) const;    // something else stands there
private:
    struct Place {
        Vector2 min, max;
    };
    static Place Of(const DynamicCellObjectSaveData& record);
    List<Place> places;
};
