/*
 * Decides what a fish does at the hook and turns one hook state into another. It relies on the
 * order of the flag bits, so new sizes must keep that order in all three families.
 */
#include "fishing/rod/HookRules.h"
#include "config/fishing/FishCfg.h"
#include <bit>

// In each family of flags (alive, bait, dead) the next larger fish has the next bit.
static constexpr int SizeOfBait(HookState bait) {
    // Needs a single bait flag: BasicBait is bit 6 and SmallBait bit 7, which gives -1.
    return std::countr_zero(unsigned(bait)) - std::countr_zero(unsigned(HookState::SmallBait));
}    // as a FishType; plain bait is -1

FishBite BiteOf(const FishUnitVO& fish, HookState hook, const FishUnitVO* hooked, bool ignoreBait, bool isProtected) {
    if (HasAny(hook, HookState::HasFish))
        return fish.IsAggressive && hooked && hooked->FishType < fish.FishType ? FishBite::Attacks : FishBite::None;
    if (!HasAny(hook, HookState::HasBait)) return FishBite::None;
    const int own = int(fish.FishType), bait = SizeOfBait(hook);
    // A medium fish (1) takes SmallBait (0) alone. Huge fish also take HugeBait, as no larger fish
    // exists for it.
    if (ignoreBait)
        return bait == own - 1 || (own == int(FishType::Huge) && hook == HookState::HugeBait) ? FishBite::Takes : FishBite::None;
    if (isProtected && bait > own) return FishBite::None;
    // A large fish (2) eats SmallBait (0) and flees, but takes MediumBait (1).
    return bait < own - 1 ? FishBite::EatsAndFlees : FishBite::Takes;
}

HookState AsBait(HookState hook) {
    using enum HookState;
    switch (hook) {
    case None:
    case Empty: return BasicBait;
    case Small:
    case DeadSmall: return SmallBait;
    case Medium:
    case DeadMedium: return MediumBait;
    case DeadLarge: return LargeBait;
    default: return hook;
    }
}
HookState Larger(HookState bait) {
    using enum HookState;
    if (bait == BasicBait) return SmallBait;
    if (HasAny(bait, ChangeSmall)) return MediumBait;
    if (HasAny(bait, ChangeMedium)) return LargeBait;
    return HasAny(bait, ChangeLarge) ? HugeBait : bait;
}
HookState Smaller(HookState bait) {
    // 256 becomes 128. BasicBait is kept out, because half of 64 is Huge, a live fish.
    return HasAny(bait, HookState::HasBait) && bait != HookState::BasicBait ? HookState(int(bait) / 2) : bait;
}
HookState Dead(HookState fish) {
    // The factor is 2048 / 4 = 512, so Huge, 32, becomes DeadHuge, 16384.
    return HasAny(fish, HookState::HasFish) ? HookState(int(fish) * int(HookState::DeadSmall) / int(HookState::Small)) : fish;
}
HookState Holding(FishType size) { return HookState(int(HookState::Small) << int(size)); }
