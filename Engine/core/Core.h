#pragma once
// What every file of the game knows. It is compiled once.
#include "core/Types.h"
#include "core/Object.h"
#include "core/Text.h"
#include "core/List.h"
#include "core/Dictionary.h"
#include "core/Callback.h"
#include "core/Class.h"
#include "core/DateTime.h"
#include "core/Value.h"
#include "core/Describe.h"
#include "core/Json.h"
#include "core/Math.h"
#include "core/Time.h"
#include "core/Routine.h"
#include "core/Scene.h"

// These are in nearly every file: compiled once, in Core.cpp.
extern template struct List<int>;
extern template struct List<string>;
extern template struct Dictionary<string, int>;
extern template struct Dictionary<string, float>;
extern template struct Dictionary<string, string>;
extern template struct Dictionary<string, List<string>>;
