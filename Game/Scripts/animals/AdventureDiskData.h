/*
 * An empty save record that adds no fields to BaseDiskData.
 */
#pragma once
#include "save/BaseDiskData.h"

struct AdventureDiskData : BaseDiskData {};
