#pragma once
#include "save/BaseDiskData.h"

struct AnimalDiskData : BaseDiskData { int NowSaveDataVer() const override { return 2; } };
