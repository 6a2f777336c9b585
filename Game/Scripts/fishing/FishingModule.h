#pragma once
#include "modules/BaseModule.h"

/// Fishing, from the rod to the aquarium. So far nobody fishes.
struct FishingModule : BaseModule {
    Ref<Entity> GetOrCreateScene() { return nullptr; }
    int GetFishLivability() const { return 0; }
    float GetFishCatalogProgress(const string& areaId) const { return 0; }       // 0 to 1
    void CheckAquariumMedalTimeCountdown() {}
    void UpdateAquariumLureTimeCountdown() {}
    void ResetAnimalHelpedTimes() {}
    int GetAnimalRemainHelpTimes(const string& unitId) const { return 0; }       // how often a friend still helps today
    int GetAnimalCanHelpMaxTimes(const string& unitId) const { return 0; }
    void ResetAnimalHelpedTimes(const string& unitId) {}
    void ResetWeeklyReward() {}
};
