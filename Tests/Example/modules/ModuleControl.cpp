/*
 * Defines the module slot and hands out one shared save record, made when first asked for.
 */
#include "modules/BaseModule.h"
#include "well/WellDiskData.h"
#include "well/WellModule.h"

ModuleSlot<WellModule, ModuleControl> ModuleControl::WellModule;

Ref<WellDiskData> BaseModule::WellDiskData() {
    static PerGame<Ref<::WellDiskData>> record;
    if (!record) record = New<::WellDiskData>();
    return record;
}
