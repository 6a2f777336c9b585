/*
 * Defines the record accessors that BaseModule declares, from the same list; each call asks
 * DataFactory anew.
 */
#include "modules/BaseModule.h"
#include "save/DataFactory.h"

#define RECORD_OF_MODULE(T, name)                                                                                                \
    Ref<::T> BaseModule::T() { return DataFactory::Instance()->name; }
EACH_RECORD(RECORD_OF_MODULE)
#undef RECORD_OF_MODULE
