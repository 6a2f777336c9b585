/*
 * Another save record that adds no field to its base.
 */
#pragma once
#include "save/BaseDiskData.h"

struct BuiltInGamePointsDiskData : BaseDiskData {};
