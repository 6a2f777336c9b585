#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct FishGroupArea;
struct FishValueData;

/// The fish of the tank: an area for each kind. Every third kind swims in front of the plants.
struct FishingPoolSceneController : BaseObject, ModuleControl {
    void UpdatePool();
    void OnAwake() override;
    void OnEnable() override;
    List<Ref<FishValueData>> GetFishGroupInfos() const;

    List<Ref<FishGroupArea>> fishGroupAreas;
    Ref<Entity> parentArea, fishInFront;
private:
    void OnJumpToFishPool();
    void OnRemoveFishFromPool(Ref<FishValueData> gone);
    void CreateNewFishArea(const string& fishId, int fishCount);
    void RemoveArea(const Ref<FishGroupArea>& area);
    int kindsSoFar = 0;
};
