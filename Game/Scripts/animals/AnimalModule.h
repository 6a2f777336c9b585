#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct AnimData;
struct AnimalArchiveVO;
struct AnimalTalentData;
struct ItemCount;
struct SceneUnitVO;
struct Sprite;
enum class AnimalAttributeType : int;
enum class AttributesbBuffType : int;
enum class Rarity : int;

struct AnimalEventName {
    static constexpr Event<string> UpgradeAttributes = "UpgradeAttributes", GiveGift = "GiveGift", LevelUp = "LevelUp";
    static constexpr Event<> AnimalStarLevelUp = "AnimalStarLevelUp", UpdateAnialInfo_UI = "UpdateAnialInfo_UI",
                             UpdateAnimaStarInfo_UI = "UpdateAnimaStarInfo_UI", UnlockingUnits = "UnlockingUnits",
                             OnCollectStoryReward = "OnCollectStoryReward";
};

/// A fruit that raises an attribute.
struct AttributesUpMateria : Object {
    int Count() const;    // that the player has
    string id;
    int useNeedMoney = 0, addValue = 0, quality = 0;
    AnimalAttributeType attributesState{};
};

/// Knows the friends who live here: who has moved in, how far each has come, and how much he likes the player.
struct AnimalModule : BaseModule {
    void Init();    // at each sign-in, when the save has been read
    void OnPlayerLeft() override;

    // Who lives here
    void UnlockAnimal(List<string> ids, bool isShowWindow, string buildingUId, const Action<>& onCloseWindow = {});
    void UnlockAnimal(string npcUnit);
    void ResumeIntroductions();    // of those who had no time for it in the last run
    void UnlockAllAnimal();
    void LockAnimal(const string& npcUnit);
    bool CheckIsUnlockAnimal(const string& npcUnit) const;
    void CheckInSceneUnit();                                     // all who belong into the town
    Ref<AnimData> GetAnimalData(const string& npcUnit) const;    // none: he has not moved in
    List<Ref<AnimData>> GetUnlockAnimlist() const;
    List<Ref<AnimData>> GetNotUnlockAnimlist() const;
    List<string> GetUnlockAnimalIdentityList() const;    // each friend once, whatever he wears
    List<string> GetUnlockPlayAnimList() const;
    List<string> GetAllPlayAnimList();
    List<string> GetAllAnimalsFromConfig() const;
    string GetDefaultAnimal() const { return GetAllAnimalsFromConfig()[1]; }
    Ref<SceneUnitVO> GetSceneUnitVO(const string& unitId) const;
    Rarity GetSceneUnitRarity(const string& sceneUnitId) const;
    Color GetRarityColor(const string& unitId) const;
    List<string> GetSpecialAnims(const string& unitId) const;
    Ref<AnimalTalentData> GetAnimalTalentData(const string& unitId, int starIndex) const;
    void SetSelectAnimData_UI(const Ref<AnimData>& animData);
    Ref<AnimData> GetSelectAnimData_UI() const { return selectAnimData_UI; }

    // How much they like the player, and gifts: AnimalModule.Hearts.cpp
    void AddFavorability(const string& npcUnit, float addValue);
    void AddFavorability(const List<string>& ids, float addValue, bool showTip);
    void AddFavorability_Data(const string& npcUnit, float addValue);
    void FavorabilityLevelUp(const string& npcUnit);
    void CheckMaxFavorabilityLevel(const string& npcUnit);
    bool IsFavorabilityLevelToMax(const string& npcUnit) const;
    void CheckAnimalFavorabilityLevel(bool isinit);
    int FavorabilityLevel() const { return favorabilityLevel; }
    float FavorabilityCount() const { return favorabilityCount; }
    string WhyNoGift(const string& npcUnit) const;                              // what speaks against a gift now; empty: nothing
    bool GiveAnimalGift(string npcUnit, string itemId);                         // true: he loves it. Ask WhyNoGift first
    string GetGiftThanks(const string& npcUnit, const string& itemId) const;    // what he says then
    void UnlockIdealGift(const string& npcUnit, const string& giftID);
    bool IsUnlockIdealGift(const string& npcUnit, const string& itemID) const;
    List<string> GetUnlockIdealGift(const string& npcUnit) const;
    int GetGiftCount() const { return GetGiftCountMax() - GetCostGiftCount(); }    // left today
    int GetGiftCountMax() const;
    int GetCostGiftCount() const;
    void AddCostGiftCount();
    void ResetCostGiftCount();
    Ref<AnimalArchiveVO> GetAnimalArchive(const string& npcUnit) const;
    bool IsStoryUnlocked(const string& storyId, int index) const;    // he likes the player enough to tell it
    void CollectStoryReward(const string& rewardId, int index);      // once
    bool CheckStoryRewardIsCollected(const string& rewardId, int index) const;

    // Stars, fruit and stages: AnimalModule.Growth.cpp
    void LevelUpStarLevel(string npcUnit, int starLevelUPCount);
    List<Ref<ItemCount>> GetAnimStarLevelUPDepletion(const string& npcUnit, int starLevelUpCount) const;
    bool CheckIsCanGetStarUpMaterial(const string& starUpMaterial) const;
    int GetAnimFragment(const string& npcUnit) const;
    void AddAnimFragment(const string& npcUnit, int count);
    void ConsumeAnimFragment(const string& npcUnit, int count);
    List<string> GetOrderedAttributesUpMateria(AnimalAttributeType type) const { return orderedAttributesUpMateria.At(type); }
    Ref<AttributesUpMateria> GetAttributesUpMateriaInfo(const string& id) const { return attributesUpMateriaType.Get(id); }
    void ConsumptionAttributesUpMateria(const Ref<AttributesUpMateria>& materia);
    void UpgradeAttributes(const string& npcUnit, int powerValue, int speedValue, int skillValue);
    void AddAttributesbBuff(const string& npcUnit, AttributesbBuffType type);
    void CheckConversionOnAdvance(const Ref<AnimData>& animData);
    bool IsConversionItemEnoughToAdvance(const List<Ref<ItemCount>>& needItems, int advancedLevel) const;
    int GetConversionRatio(int ratioLevel) const;
    int GetAddLevel(int level, float hasExp, int addExp) const;
    float GetUpgradeMaxLevelNeedExp(int level, float levelExp, int maxLevel) const;
    void SetBriefTalentDescToggle(bool isOn);
    bool GetBriefTalentDescToggle() const;
    void OnLevelUp(const string& npcUnit) { AnimalEvent->PostEvent(AnimalEventName::LevelUp, npcUnit); }

    Ref<Sprite> GetAvatar(const string& unitId) const;
    string GetAvatarIdByUnitId(const string& unitId) const;
    Ref<Sprite> GetAvatarByAvatarId(const string& avatarId) const;

    Ref<EventCenter> AnimalEvent = New<EventCenter>();
    Dictionary<string, Ref<AttributesUpMateria>> attributesUpMateriaType;
    Dictionary<AnimalAttributeType, List<string>> orderedAttributesUpMateria;
    Dictionary<string, string> animalFragmentPropsName;    // the item that his stars cost
    int favorabilityLevel = 0;                             // of the whole town
    float favorabilityCount = 0;
    Ref<AnimData> selectAnimData_UI;    // shared between windows
private:
    void Introduce(const List<string>& ids, const string& buildingUId, const Action<>& onCloseWindow = {});
};
