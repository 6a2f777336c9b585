#pragma once
#include "save/BaseDiskData.h"

struct EveningPartyDiskData : BaseDiskData { int NowSaveDataVer() const override { return 1; } };
