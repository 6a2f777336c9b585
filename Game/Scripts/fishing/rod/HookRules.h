#pragma once

struct FishUnitVO;
enum class FishType : int;

/// What is on the hook: one flag at a time. Those with several are questions.
ENUM(HookState, Unknown = 0, None = 1, Empty = 2, Small = 4, Medium = 8, Large = 16, Huge = 32, BasicBait = 64, SmallBait = 128,
    MediumBait = 256, LargeBait = 512, HugeBait = 1024, DeadSmall = 2048, DeadMedium = 4096, DeadLarge = 8192, DeadHuge = 16384,
    SmallFishBait = 192, MediumFishBait = 448, LargeFishBait = 960, HugeFishBait = 1984, LargeEatBait = 192, HugeEatBait = 448,
    HasFish = 60, HasBait = 1984, HasDeadFish = 30720, CanBeFreedFish = 48, ChangeSmall = 2180, ChangeMedium = 4360,
    ChangeLarge = 8720);

/// What a fish does with what it finds there.
ENUM(FishBite, None, Takes, EatsAndFlees, Attacks);
/// hooked: the fish that hangs there, if any. ignoreBait: only the next larger fish takes a bait. isProtected: small
/// fish leave large baits alone.
FishBite BiteOf(const FishUnitVO& fish, HookState hook, const FishUnitVO* hooked, bool ignoreBait, bool isProtected);

HookState AsBait(HookState hook);    // at a cast. Live large and huge fish are no bait
HookState Larger(HookState bait);
HookState Smaller(HookState bait);
HookState Dead(HookState fish);
HookState Holding(FishType size);
