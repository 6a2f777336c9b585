#pragma once
#include "save/BaseDiskData.h"

struct AnalyticsDiskData : BaseDiskData {};
