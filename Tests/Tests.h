#pragma once
// What every test knows. It is compiled once.
#include "Framework.h"
#include <gtest/gtest.h>
