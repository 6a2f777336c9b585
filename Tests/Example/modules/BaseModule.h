#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"

struct WellDiskData;

/// The base of its modules: they reach each other, and the records of the save.
struct BaseModule : Object, ModuleControl {
    static Ref<::WellDiskData> WellDiskData();
};
