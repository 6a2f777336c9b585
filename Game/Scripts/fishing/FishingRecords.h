#pragma once

/// Items that do something by themselves while they are fitted.
NAMES(FishingFuncItemId, (LargeHook, "8304"), (AirPlane, "8301"), (BaitGroup, "8302"), (Barb, "8303"), (InitialHook, "0000"),
    (GoodHook, "0000"), (Bulb, "8305"), (HugeHook, "8306"), (ProtectedHook, "8204"), (AttractHook, "8205"), (RepelHook, "8206"),
    (FishRangeDisplayer, "8216"), (AutoTakeUpDevice, "8201"), (QuickTakeUpDevice, "8202"), (HeavyDevice, "8203"));
NAMES(FishingShopItemTag, Rod, RodLine, RodHook, SlotItem, TempItem, Ship);
/// Tags of what meets the hook or the boat.
NAMES(FishingTriggerTags, FishingHook, Chest, FishingShip);
NAMES(FishingUnlockId, Fishing_Pool, Fishing_Bait);
NAMES(FishIdNames, (BoxPufferfish, "Fish_1108"));

/// Some fish of one kind.
struct FishValueData : Object {
    static Ref<FishValueData> Of(const string& fishId, int count, bool isDied = false);
    string fishId;
    int count = 0;
    bool isDied = false;
};
/// One that a bait has called, and how deep it swims.
struct LuredFish : Object {
    string fishId;
    float depth = 0;
};
/// What rod, line and devices make together.
struct FishingEquipmentStatus : Object {
    int strength = 0;           // against the fish's own, while it is pulled
    float throwDistance = 0;    // of the longest cast
    int throwSpeed = 0, takeupSpeed = 0;
    float brokenValue = 0;    // what the line bears
};
/// What a rod is strung with.
struct FishingRodLinks : Object {
    string lineId, hookId;
};
struct FishingSkillStatus : Object {
    string itemId;
    bool status = false;
};
