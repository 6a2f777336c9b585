#pragma once
#include "ui/ComingWindows.h"

struct GuildMainWindow : ComingWindowOf<GuildMainWindow> {};
