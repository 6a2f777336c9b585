#pragma once
#include "save/BaseDiskData.h"

struct BattlePassDiskData : BaseDiskData {};
