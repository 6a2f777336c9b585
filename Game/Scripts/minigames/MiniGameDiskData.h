#pragma once
#include "save/BaseDiskData.h"

struct MiniGameDiskData : BaseDiskData {};
