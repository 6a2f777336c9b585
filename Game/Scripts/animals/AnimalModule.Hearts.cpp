/*
 * Raises the friends' liking for the player and handles gifts and story rewards. A gain goes
 * through AddFavorability_Data, which changes the saved record and queues a window when a friend
 * reaches a new level. Both AddFavorability overloads then let CheckAnimalFavorabilityLevel sum
 * all friends into one town level, which sets or removes three buffs. Gifts take the same path,
 * and GiveAnimalGift itself checks nothing but the item, so WhyNoGift has to be asked first. Data
 * changes at once, while the windows wait their turn in CheckActionList.
 */
#include "animals/AnimalDiskData.h"
#include "animals/AnimalModule.h"
#include "animals/FavorabilityLevelUpWindow.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TreasureRewardWindow.h"
#include "scene/EveningPartyModule.h"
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
    const int level = ModuleControl::AnimalModule->FavorabilityLevel();    // when it is told, the next one may have come
    CheckActionList::AddAction(CheckActionKey::FavorabilityLevelUp, {nullptr, [isNpcLevelUp, npcUnit, level](CheckActionEnd end) {
        auto param = New<FavorabilityLevelUpParam>();
        param->isNpcLevelUp = isNpcLevelUp;
        param->npcUnit = npcUnit;
        param->level = level;
        // Closing the window ends this action and lets the next one in the queue start. Without it
        // the queue would stand still.
        param->OnClose = end;
        FavorabilityLevelUpWindow::Instance()->Show(param);
    }});
}

// The friend's own window is queued before the one for the town, because the town is counted last.
void AnimalModule::AddFavorability(const string& npcUnit, float addValue) {
    AddFavorability_Data(npcUnit, addValue);
    // An unknown id has only been logged by the call above, so no message appears for it.
    if (CheckIsUnlockAnimal(npcUnit)) Tell(npcUnit, addValue);
    CheckAnimalFavorabilityLevel(false);
}
// One message speaks for the whole group, and the town is counted once after the last friend, so a
// group gain queues at most one town window.
void AnimalModule::AddFavorability(const List<string>& ids, float addValue, bool showTip) {
    for (auto& id : ids) AddFavorability_Data(id, addValue);
    if (showTip) Tell({}, addValue, Localized("队伍"));
    CheckAnimalFavorabilityLevel(false);
}
// Changes the one friend only. The town's level and buffs stay as they were until
// CheckAnimalFavorabilityLevel runs, so whoever calls this directly must call that too.
void AnimalModule::AddFavorability_Data(const string& npcUnit, float addValue) {
    const auto animal = AnimalDiskData()->unlockAnimalMap.Get(npcUnit);
    if (!animal) return LogError("动物数据不存在 => {0}", npcUnit);
    const int before = ToInt(animal->FavorabilityLevel());
    AnimalDiskData()->AddFavorability(npcUnit, addValue);
    // Levels are fractional and only a step in the int value counts. A gain that crosses several
    // levels at once still queues a single window.
    if (ToInt(animal->FavorabilityLevel()) <= before) return;
    FavorabilityLevelUp(npcUnit);
    CheckMaxFavorabilityLevel(npcUnit);
}
void AnimalModule::FavorabilityLevelUp(const string& npcUnit) { ShowLevelUp(true, npcUnit); }
bool AnimalModule::IsFavorabilityLevelToMax(const string& npcUnit) const {
    const auto animal = GetAnimalData(npcUnit);
    return animal && ToInt(animal->FavorabilityLevel()) == AnimData::FavorabilityMaxLevel();
}
// Adds to the statistic on each call for a friend at the maximum, so it belongs only behind a real
// rise in level, as in AddFavorability_Data.
void AnimalModule::CheckMaxFavorabilityLevel(const string& npcUnit) {
    if (!IsFavorabilityLevelToMax(npcUnit)) return;
    GameStatisticsModule->AddNumber(GameStatisticsKey::HaveMaxFavorabilityAnimal, 1);
    TaskModule->TriggerTaskEvent(
        TaskEventType::HavingAnimals, {int(TaskHavingAnimalType::MaxFavorability), int(EventActionType::Statistics)});
}

// Sums the fractional levels of all friends, so two friends at 0.5 count as 1. With isinit the
// level and buffs are set without a window, since nothing was gained at a sign-in.
void AnimalModule::CheckAnimalFavorabilityLevel(bool isinit) {
    favorabilityCount = 0;
    for (auto& animal : GetUnlockAnimlist()) favorabilityCount += animal->FavorabilityLevel();
    const auto bonus = AnimalFavorabilityBonusCfg::Instance()->GetLevel(favorabilityCount);
    // The new level must be stored before ShowLevelUp, which reads it back through
    // FavorabilityLevel. No bonus row means level 0.
    const int before = std::exchange(favorabilityLevel, bonus ? bonus->Level : 0);
    if (favorabilityLevel > before && !isinit) ShowLevelUp(false, {});
    const struct {
        const char* buff;
        int AnimalFavorabilityBonusVO::* value;
    } buffs[] = {{"Favorability_AddExperience", &AnimalFavorabilityBonusVO::AddOrderExperiencePersents},
        {"Favorability_AddIncome", &AnimalFavorabilityBonusVO::AddOrderCoinPersents},
        {"Favorability_AddSpecialOrder", &AnimalFavorabilityBonusVO::AddSpecialOrderCount}};
    for (auto& [buff, value] : buffs) {
        // Runs on each count and not just on a rise, so the buffs also follow a sum that falls,
        // down to their removal when no bonus row applies.
        if (bonus) BuffModule->UpdateBuff(buff, (*bonus).*value, UpdateBuffType::Stage);
        else BuffModule->RemoveBuff(buff);
    }
}

// ---- gifts and stories

string AnimalModule::WhyNoGift(const string& npcUnit) const {
    // The first reason that applies is the one shown. After the last gift of the day, a friend who
    // has just received it is refused for the used-up count, not for having had his gift.
    if (GetGiftCount() <= 0) return Localized("送礼次数已用完，明天再来送礼吧！");
    if (!EveningPartyModule->GetIsInRestState()) return Localized("举办晚会时，再找小伙伴送礼吧！");
    if (!PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::GiveGift, npcUnit)) return Localized("今天已经送过礼物了哦！");
    const bool hasOthers = GetUnlockAnimlist().Any([this](auto& other) {
        return !IsFavorabilityLevelToMax(other->npcUnit) &&
               PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::GiveGift, other->npcUnit);
    });
    // A friend at the maximum is refused only while another one below it can still take a gift
    // today. Once nobody else can, he may have it.
    if (hasOthers && IsFavorabilityLevelToMax(npcUnit)) return Localized("你们已经是最好的朋友啦，礼物先送给别的伙伴吧！");
    return {};
}
string AnimalModule::GetGiftThanks(const string& npcUnit, const string& itemId) const {
    const auto page = GetAnimalArchive(npcUnit);
    // A loved gift has its own line for each item, while other gifts share one line per friend.
    // Where the archive has no text, a bracketed placeholder is shown instead of an empty bubble.
    if (AnimalArchiveCfg::Instance()->IsDesiredGift(npcUnit, itemId)) {
        const auto loved = page ? page->HobbyItemList.Find([&](auto& one) { return one->ItemId == itemId; }) : nullptr;
        return loved && !loved->ItemDialog_Get.empty() ? loved->ItemDialog_Get
                                                       : "【喜欢" + ItemModule->GetItemName(itemId) + "的对话缺失。】";
    }
    return page && !page->OtherItemMessage.empty() ? page->OtherItemMessage : "【普通感谢对话缺失。】";
}
// False means either that the item was missing or that he took it without loving it, so the result
// alone does not tell whether a gift was given.
bool AnimalModule::GiveAnimalGift(string npcUnit, string itemId) {
    // The item is paid first. If that fails, no favorability, daily mark or gift count is touched.
    if (!ItemModule->RemoveItem(itemId, 1)) return false;
    const auto settings = AnimData::GetAnimalGlobalData();
    const bool isLoved = AnimalArchiveCfg::Instance()->IsDesiredGift(npcUnit, itemId);
    if (isLoved && !IsUnlockIdealGift(npcUnit, itemId)) UnlockIdealGift(npcUnit, itemId);
    AddFavorability(npcUnit, isLoved ? settings->IncreaseFavorability_GiftSuccess : settings->IncreaseFavorability_Gift);
    // Two separate limits are written here: this mark belongs to the one friend, while
    // AddCostGiftCount below uses up the number shared by all.
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::GiveGift, npcUnit);
    GameStatisticsModule->AddNumber(GameStatisticsKey::GiveGift, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::GiveGift, {int(EventActionType::Start)});
    AddCostGiftCount();
    // Posted last, so listeners already see the new favorability and the reduced gift count.
    AnimalEvent->PostEvent(AnimalEventName::GiveGift, npcUnit);
    return isLoved;
}
void AnimalModule::UnlockIdealGift(const string& npcUnit, const string& giftID) {
    AnimalDiskData()->UnlockIdealGift(npcUnit, giftID);
}
bool AnimalModule::IsUnlockIdealGift(const string& npcUnit, const string& itemID) const {
    return AnimalDiskData()->IsUnlockIdealGift(npcUnit, itemID);
}
List<string> AnimalModule::GetUnlockIdealGift(const string& npcUnit) const {
    return AnimalDiskData()->GetUnlockIdealGift(npcUnit);
}
int AnimalModule::GetGiftCountMax() const { return AnimData::GetAnimalGlobalData()->IncreaseFavorability_GiftNumber; }
int AnimalModule::GetCostGiftCount() const { return AnimalDiskData()->GetCostGiftCount(); }
void AnimalModule::AddCostGiftCount() { AnimalDiskData()->AddCostGiftCount(1); }
void AnimalModule::ResetCostGiftCount() { AnimalDiskData()->ResetCostGiftCount(); }
Ref<AnimalArchiveVO> AnimalModule::GetAnimalArchive(const string& npcUnit) const {
    return AnimalArchiveCfg::Instance()->GetDataByUnitId(npcUnit);
}

bool AnimalModule::IsStoryUnlocked(const string& storyId, int index) const {
    const auto row = AnimalStoryCfg::Instance()->GetData(storyId);
    const auto story = row->GetAnimalStoryDataByIndex(index);
    // The row's NpcUnit is used only once the index has given a story. A friend who has not moved
    // in tells none, whatever the table says.
    const auto animal = story ? AnimalDiskData()->unlockAnimalMap.Get(row->NpcUnit) : nullptr;
    // The threshold itself is enough: with Story_Favorability 50, a friend at 50 tells the story
    // and one at 49 does not. A story without text stays locked.
    return animal && !story->Story_Desc.empty() && animal->favorabilityExp >= float(story->Story_Favorability);
}
void AnimalModule::CollectStoryReward(const string& rewardId, int index) {
    if (!IsStoryUnlocked(rewardId, index) || CheckStoryRewardIsCollected(rewardId, index)) return;
    const List<Ref<ItemCount>> rewards{
        AnimalStoryCfg::Instance()->GetData(rewardId)->GetAnimalStoryDataByIndex(index)->StoryReward};
    // Without room nothing has been marked yet, so the reward can be collected later.
    if (!ItemModule->HasRoomFor(rewards)) return;
    // Marked before the event goes out, so a listener that asks or collects again finds it already
    // taken.
    AnimalDiskData()->CollectStoryReward(rewardId, index);
    ItemModule->AddItem(rewards);
    AnimalEvent->PostEvent(AnimalEventName::OnCollectStoryReward);
    TreasureRewardWindow::ShowRewards(rewards);
}
bool AnimalModule::CheckStoryRewardIsCollected(const string& rewardId, int index) const {
    return AnimalDiskData()->CheckStoryRewardIsCollected(rewardId, index);
}
