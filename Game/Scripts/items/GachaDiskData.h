#pragma once
#include "save/BaseDiskData.h"

struct GachaDiskData : BaseDiskData {};
