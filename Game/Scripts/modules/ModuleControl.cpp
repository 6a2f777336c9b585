/*
 * Gives storage to the static slots that ModuleControl declares, from the same list.
 */
#include "modules/ModuleControl.h"

#define MODULE_SLOT(T, name) ModuleControl::Slot<::T> ModuleControl::name;
EACH_MODULE(MODULE_SLOT)
#undef MODULE_SLOT
