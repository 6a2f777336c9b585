/*
 * An empty save record, with no fields beyond its base.
 */
#pragma once
#include "save/BaseDiskData.h"

struct BuiltInGameDiskData : BaseDiskData {};
