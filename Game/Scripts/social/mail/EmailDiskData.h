#pragma once
#include "save/BaseDiskData.h"

struct EmailDiskData : BaseDiskData {};
