#include "fishing/rod/HookRules.h"
#include "config/fishing/FishCfg.h"

// ---- not written yet
FishBite BiteOf(const FishUnitVO&, HookState, const FishUnitVO*, bool, bool) { return FishBite::None; }
HookState AsBait(HookState hook) { return hook; }
HookState Larger(HookState bait) { return bait; }
HookState Smaller(HookState bait) { return bait; }
HookState Dead(HookState fish) { return fish; }
HookState Holding(FishType) { return HookState::Unknown; }
