#include "animals/AnimalDiskData.h"
#include "animals/AnimalModule.h"
#include "animals/FavorabilityLevelUpWindow.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "tasks/TaskModule.h"
#include "ui/messages/AddFavorabilityMessage.h"
#include "util/CheckActionList.h"

// How much the friends like the player, what that brings, and gifts

static void Tell(const string& unitId, float addValue, const string& overrideName = {}) {
    auto news = New<AddFavorabilityData>();
    news->unitId = unitId;
    news->favorability = addValue;
    news->overrideName = overrideName;
    AddFavorabilityMessage::Show(news);
}
/// One after the other, however many hearts come at once.
static void ShowLevelUp(bool isNpcLevelUp, const string& npcUnit) {
    CheckActionList::AddAction(CheckActionKey::FavorabilityLevelUp, {nullptr, [isNpcLevelUp, npcUnit](CheckActionEnd end) {
        auto param = New<FavorabilityLevelUpParam>();
        param->isNpcLevelUp = isNpcLevelUp;
        param->npcUnit = npcUnit;
        param->OnClose = end;
        FavorabilityLevelUpWindow::Instance()->Show(param);
    }});
}

void AnimalModule::AddFavorability(const string& npcUnit, float addValue) {
    AddFavorability_Data(npcUnit, addValue);
    if (CheckIsUnlockAnimal(npcUnit)) Tell(npcUnit, addValue);
    CheckAnimalFavorabilityLevel(false);
}
void AnimalModule::AddFavorability(const List<string>& ids, float addValue, bool showTip) {
    for (auto& id : ids) AddFavorability_Data(id, addValue);
    if (showTip) Tell({}, addValue, Localized("队伍"));
    CheckAnimalFavorabilityLevel(false);
}
void AnimalModule::AddFavorability_Data(const string& npcUnit, float addValue) {
    const auto animal = AnimalDiskData()->unlockAnimalMap.Get(npcUnit);
    if (!animal) return LogError("动物数据不存在 => {0}", npcUnit);
    const int before = ToInt(animal->FavorabilityLevel());
    AnimalDiskData()->AddFavorability(npcUnit, addValue);
    if (ToInt(animal->FavorabilityLevel()) <= before) return;
    FavorabilityLevelUp(npcUnit);
    CheckMaxFavorabilityLevel(npcUnit);
}
void AnimalModule::FavorabilityLevelUp(const string& npcUnit) { ShowLevelUp(true, npcUnit); }
bool AnimalModule::IsFavorabilityLevelToMax(const string& npcUnit) const {
    const auto animal = GetAnimalData(npcUnit);
    return animal && ToInt(animal->FavorabilityLevel()) == AnimData::FavorabilityMaxLevel();
}
void AnimalModule::CheckMaxFavorabilityLevel(const string& npcUnit) {
    if (!IsFavorabilityLevelToMax(npcUnit)) return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::HaveMaxFavorabilityAnimal, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::HavingAnimals, {int(TaskHavingAnimalType::MaxFavorability), int(EventActionType::Statistics)});
}

void AnimalModule::CheckAnimalFavorabilityLevel(bool isinit) {
    favorabilityCount = 0;
    for (auto& animal : GetUnlockAnimlist()) favorabilityCount += animal->FavorabilityLevel();
    const auto bonus = AnimalFavorabilityBonusCfg::Instance()->GetLevel(favorabilityCount);
    const int before = std::exchange(favorabilityLevel, bonus ? bonus->Level : 0);
    if (favorabilityLevel > before && !isinit) ShowLevelUp(false, {});
    const struct { const char* buff; int AnimalFavorabilityBonusVO::*value; } buffs[] = {
        {"Favorability_AddExperience", &AnimalFavorabilityBonusVO::AddOrderExperiencePersents},
        {"Favorability_AddIncome", &AnimalFavorabilityBonusVO::AddOrderCoinPersents},
        {"Favorability_AddSpecialOrder", &AnimalFavorabilityBonusVO::AddSpecialOrderCount}};
    for (auto& [buff, value] : buffs) {
        if (bonus) BuffModule->UpdateBuff(buff, (*bonus).*value, UpdateBuffType::Stage);
        else BuffModule->RemoveBuff(buff);
    }
}

// ---- gifts and stories

bool AnimalModule::GiveAnimalGift(const string& npcUnit, const string& itemId) {
    if (!ItemModule->RemoveItem(itemId, 1)) return false;
    const auto settings = AnimData::GetAnimalGlobalData();
    const bool isLoved = AnimalArchiveCfg::Instance()->IsDesiredGift(npcUnit, itemId);
    if (isLoved && !IsUnlockIdealGift(npcUnit, itemId)) UnlockIdealGift(npcUnit, itemId);
    AddFavorability(npcUnit, isLoved ? settings->IncreaseFavorability_GiftSuccess : settings->IncreaseFavorability_Gift);
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::GiveGift, npcUnit);
    GameStatisticsModule->AddNumber(GameStatisticsKey::GiveGift, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::GiveGift, {int(EventActionType::Start)});
    AddCostGiftCount();
    AnimalEvent->PostEvent(AnimalEventName::GiveGift, npcUnit);
    return isLoved;
}
void AnimalModule::UnlockIdealGift(const string& npcUnit, const string& giftID) { AnimalDiskData()->UnlockIdealGift(npcUnit, giftID); }
bool AnimalModule::IsUnlockIdealGift(const string& npcUnit, const string& itemID) const { return AnimalDiskData()->IsUnlockIdealGift(npcUnit, itemID); }
List<string> AnimalModule::GetUnlockIdealGift(const string& npcUnit) const { return AnimalDiskData()->GetUnlockIdealGift(npcUnit); }
int AnimalModule::GetGiftCountMax() const { return AnimData::GetAnimalGlobalData()->IncreaseFavorability_GiftNumber; }
int AnimalModule::GetCostGiftCount() const { return AnimalDiskData()->GetCostGiftCount(); }
void AnimalModule::AddCostGiftCount() { AnimalDiskData()->AddCostGiftCount(1); }
void AnimalModule::ResetCostGiftCount() { AnimalDiskData()->ResetCostGiftCount(); }
Ref<AnimalArchiveVO> AnimalModule::GetAnimalArchive(const string& npcUnit) const { return AnimalArchiveCfg::Instance()->GetDataByUnitId(npcUnit); }

void AnimalModule::CollectStoryReward(const string& rewardId, int index) {
    AnimalDiskData()->CollectStoryReward(rewardId, index);
    AnimalEvent->PostEvent(AnimalEventName::OnCollectStoryReward);
}
bool AnimalModule::CheckStoryRewardIsCollected(const string& rewardId, int index) const { return AnimalDiskData()->CheckStoryRewardIsCollected(rewardId, index); }
