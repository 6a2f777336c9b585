/*
 * An empty save record for the races; it adds no fields of its own to BaseDiskData.
 */
#pragma once
#include "save/BaseDiskData.h"

struct AnimalSportsMeetingDiskData : BaseDiskData {};
