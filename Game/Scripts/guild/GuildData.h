#pragma once
#include "save/BaseDiskData.h"

struct GuildData : BaseDiskData {};
