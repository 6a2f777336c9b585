/*
 * Lists the fields that make up this record on disk.
 */
#include "progress/ObjectStateDiskData.h"

DESCRIBE(ObjectStateDiskData, BaseDiskData, stateIndexsMap, sendsEMail, lineOnShow);
