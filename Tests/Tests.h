#pragma once
// What every test knows. It is compiled once.
#include "core/Core.h"
#include <gtest/gtest.h>
