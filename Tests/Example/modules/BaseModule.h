#pragma once
#include "events/EventCenter.h"
#include "modules/ModuleControl.h"

struct BaseModule : Object, ModuleControl {};
