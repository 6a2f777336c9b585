#pragma once

struct BuildingObject_UnlockVO;
struct ItemCount;

/// How many of a kind of building the player has, and may have.
struct BuildingOffer {
    static BuildingOffer Of(const string& buildingId);
    int Placed() const { return owned - stored; }
    bool IsUnlimited() const { return allowance == -1; }
    bool MayGetMore() const { return IsUnlimited() || owned < allowance; }
    bool MayBuy() const { return MayGetMore() && hasPlan; }
    /// So many could be put up now, if the player pays for them.
    int Obtainable() const {
        return isUpgrade ? stored : IsUnlimited() ? std::numeric_limits<int>::max() : stored + std::max(0, allowance - owned);
    }
    /// Nothing limits what has been won.
    bool IsAllPlaced() const { return allowance > 0 && Placed() >= allowance && !isPrize; }
    /// None is left to place, and the next one wants something first.
    bool WaitsForUnlock() const { return !MayGetMore() && stored < 1 && missing; }

    int owned = 0, stored = 0;    // stored: neither placed nor on its way to the next level
    int allowance = 0;            // -1: as many as you like
    bool isUpgrade = false;       // another building becomes this one, there where it stands: nobody buys it
    bool isPrize = false;         // its plan is won, as it is itself
    bool hasPlan = true;          // the player owns it, or it takes none
    List<Ref<BuildingObject_UnlockVO>> unlocks;
    Ref<BuildingObject_UnlockVO> missing;    // the first one that does not hold yet

    /// Which of the building tasks on show asks for it: 0 is the first, -1 none.
    static int TaskIndex(const string& buildingId);
    /// Materials are never taken without a question.
    static void AskForMaterials(const List<Ref<ItemCount>>& costs, const Action<>& build);
};
