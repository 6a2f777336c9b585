#pragma once
#include "save/BaseDiskData.h"

struct FishingDiskData : BaseDiskData {};
