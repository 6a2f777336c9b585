#pragma once
#include "save/BaseDiskData.h"

struct ActivityDiskData : BaseDiskData {};
