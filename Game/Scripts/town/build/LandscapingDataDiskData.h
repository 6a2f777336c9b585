/*
 * A disk record that adds no fields to BaseDiskData.
 */
#pragma once
#include "save/BaseDiskData.h"

struct LandscapingDataDiskData : BaseDiskData {};
