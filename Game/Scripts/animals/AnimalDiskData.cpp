/*
 * Keeps the saved record of the animals up to date: who is unlocked, how strong and fond of the
 * player they are, which gifts they love and which story rewards are collected. Friends are looked
 * up by npcUnit in unlockAnimalMap; saves that still hold a list have it moved there by
 * OnUpdateDataVer. The methods after it that change something call SetDirty, so that the change is
 * marked for saving.
 */
#include "animals/AnimalDiskData.h"
#include "config/settings/GlobalSettingCfg.h"

DESCRIBE(AnimalDiskData, BaseDiskData, animalIdealGift, unlockAnimalList, unlockAnimalMap, briefTalentDescToggle,
    storyRewardCollectMap, costGiftCount);

void AnimalDiskData::OnUpdateDataVer(int version) {
    BaseDiskData::OnUpdateDataVer(version);
    for (auto& animal : unlockAnimalList)
        if (animal) unlockAnimalMap[animal->npcUnit] = animal;
    // Emptied after the move, so that a later update cannot put old entries over newer ones in the
    // map.
    unlockAnimalList.Clear();
}

void AnimalDiskData::UnlockAnimal(const string& npcUnit, const Ref<AnimData>& animData) {
    // Whoever is there already stays as he is: a second unlock must not replace the AnimData that
    // holds his progress.
    if (IsUnlockAnimal(npcUnit)) return;
    unlockAnimalMap[animData->npcUnit] = animData;
    Log("解锁动物 => {0}", npcUnit);
    SetDirty();
}
void AnimalDiskData::LockAnimal(const string& npcUnit) {
    unlockAnimalMap.Remove(npcUnit);
    SetDirty();
}
Ref<AnimData> AnimalDiskData::GetAnimalData(const string& npcUnit) const {
    if (npcUnit.empty()) LogError("请配置AnimalDataCfg中的动物信息 ");
    return unlockAnimalMap.Get(npcUnit);
}
void AnimalDiskData::LevelUpStarLevel(const string& npcUnit) {
    ++GetAnimalData(npcUnit)->starLevelUPCount;
    SetDirty();
}
void AnimalDiskData::UpgradeAttributes(const string& npcUnit, int powerValue, int speedValue, int skillValue) {
    auto animal = GetAnimalData(npcUnit);
    if (!animal) return;
    animal->fruitPower += powerValue;
    animal->fruitSpeed += speedValue;
    animal->fruitSkill += skillValue;
    SetDirty();
}
void AnimalDiskData::AddFavorability(const string& npcUnit, float addValue) {
    auto animal = unlockAnimalMap.Get(npcUnit);
    if (!animal) return LogError("无法增加好感度，npcUnit:{0}不存在", npcUnit);
    // The sum stops at the maximum: with a cap of 500, 480 and 50 more make 500, and the other 30
    // are lost.
    animal->favorabilityExp = std::min(animal->favorabilityExp + addValue, AnimData::FavorabilityLevelMaxNeedExp());
    SetDirty();
}
void AnimalDiskData::AddAttributesbBuff(const string& npcUnit, AttributesbBuffType type) {
    GetAnimalData(npcUnit)->ParticipateAnimal()->unlockAttributesbBuff.AddOnce(type);
    SetDirty();
}
void AnimalDiskData::UnlockIdealGift(const string& npcUnit, const string& giftID) {
    animalIdealGift[npcUnit].Add(giftID);
    SetDirty();
}
void AnimalDiskData::CollectStoryReward(const string& storyId, int index) {
    storyRewardCollectMap[storyId].Add(index);
    SetDirty();
}
