#pragma once
#include "modules/BaseModule.h"

struct BuffVO; struct Sprite;

/// A friend who lives on the island: how he works.
struct AnimData : Object {
    float GetProduceToMagnification() const { return magnification; }
    int GetMatchAnimalTalentLevelByCombineId(const string& combineId) const { return 0; }
    string BuildingTag;                  // where he likes to work
    float vitality = 0;                  // minutes of work
    float magnification = 0;
    Ref<BuffVO> talent;
};

/// Knows the friends who live here. Nobody has moved in yet.
struct AnimalModule : BaseModule {
    void Init() {}                       // at each sign-in
    Ref<AnimData> GetAnimalData(const string& unitId) const { return animals.Get(unitId); }
    List<string> GetUnlockAnimlist() const { return animals.Keys(); }
    Ref<BuffVO> GetTalentBuff(const string& unitId) const { auto animal = GetAnimalData(unitId); return animal ? animal->talent : nullptr; }
    bool CheckIsUnlockAnimal(const string& unitId) const { return animals.Contains(unitId); }
    void UnlockAnimal(const string& unitId) {}
    void ResetCostGiftCount() {}
    void UnlockAnimal(const List<string>& unitIds, bool showWindow, const string& buildingUId) {}
    void AddFavorability(const string& unitId, float value) {}
    void CheckInSceneUnit(const string& unitId) {}
    void CheckInSceneUnit() {}           // all who belong into the town
    Ref<Sprite> GetAvatarByAvatarId(const string& avatarId) const;
    Dictionary<string, Ref<AnimData>> animals;
};
