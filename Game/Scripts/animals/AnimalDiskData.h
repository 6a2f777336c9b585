/*
 * Holds the saved state of the animals and answers questions about it, with unlockAnimalMap as the
 * lookup by npcUnit. Callers change it through the methods, which call SetDirty, and read it
 * through the const ones. OnUpdateDataVer has to run on an old save before its animals can be
 * found in the map.
 */
#pragma once
#include "animals/AnimData.h"
#include "save/BaseDiskData.h"

/// The friends who live here, and what the player has found out about them.
struct AnimalDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 2; }
    void OnUpdateDataVer(int version) override;

    void UnlockAnimal(const string& npcUnit, const Ref<AnimData>& animData);
    // An entry that holds null counts as locked. GetUnlockAnimlist leaves such entries out too, so
    // the two agree.
    bool IsUnlockAnimal(const string& npcUnit) const { return bool(unlockAnimalMap.Get(npcUnit)); }
    void LockAnimal(const string& npcUnit);
    Ref<AnimData> GetAnimalData(const string& npcUnit) const;
    List<Ref<AnimData>> GetUnlockAnimlist() const {
        return unlockAnimalMap.Values().Where([](auto& animal) { return bool(animal); });
    }
    void LevelUpStarLevel(const string& npcUnit);
    void UpgradeAttributes(const string& npcUnit, int powerValue, int speedValue, int skillValue);
    void AddFavorability(const string& npcUnit, float addValue);
    void AddAttributesbBuff(const string& npcUnit, AttributesbBuffType type);

    void UnlockIdealGift(const string& npcUnit, const string& giftID);
    bool IsUnlockIdealGift(const string& npcUnit, const string& itemID) const {
        return GetUnlockIdealGift(npcUnit).Contains(itemID);
    }
    List<string> GetUnlockIdealGift(const string& npcUnit) const { return animalIdealGift.Get(npcUnit); }
    int GetCostGiftCount() const { return costGiftCount; }
    void AddCostGiftCount(int count) {
        costGiftCount += count;
        SetDirty();
    }
    // Nothing in this struct notices a new day: the count grows until a caller resets it here.
    void ResetCostGiftCount() {
        costGiftCount = 0;
        SetDirty();
    }
    void SetBriefTalentDescToggle(bool isOn) {
        briefTalentDescToggle = isOn;
        SetDirty();
    }
    bool GetBriefTalentDescToggle() const { return briefTalentDescToggle; }
    void CollectStoryReward(const string& storyId, int index);
    bool CheckStoryRewardIsCollected(const string& storyId, int index) const {
        return storyRewardCollectMap.Get(storyId).Contains(index);
    }

    // These fields are public, but a direct write skips SetDirty.
    Dictionary<string, List<string>> animalIdealGift;    // gifts that turned out to be loved
    // OnUpdateDataVer empties it into unlockAnimalMap. The field has to stay as long as saves with
    // the list are to load.
    List<Ref<AnimData>> unlockAnimalList;                // as the first saves had it
    Dictionary<string, Ref<AnimData>> unlockAnimalMap;
    bool briefTalentDescToggle = false;
    Dictionary<string, List<int>> storyRewardCollectMap;
    int costGiftCount = 0;    // today
};
