/*
 * Pays for a friend's growth and works out whether the player can afford it. Prices come from the
 * tables and stocks from ItemModule, while the growth itself is written to AnimalDiskData. Events
 * are posted after that writing, so listeners find the new state. For a new stage, mushrooms may
 * replace missing materials but not coins, at a ratio that depends on the stage; the last
 * functions only calculate experience and change nothing.
 */
#include "animals/AnimalDiskData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingModule.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"

// Stars, fruit and stages: what lets a friend grow, and what it costs

int AttributesUpMateria::Count() const { return ModuleControl::ItemModule->GetItemCount(id); }

void AnimalModule::LevelUpStarLevel(string npcUnit, int starLevelUPCount) {
    // The count picks the price and nothing else; the star is added by the disk data. If the
    // payment fails, neither the friend nor any statistic changes.
    const auto costs = GetAnimStarLevelUPDepletion(npcUnit, starLevelUPCount);
    if (!ItemModule->RemoveItem(costs)) return;
    AnimalDiskData()->LevelUpStarLevel(npcUnit);
    TaskModule->TriggerTaskEvent(TaskEventType::AnimalRisingStar, {npcUnit});
    GameStatisticsModule->AddNumber(GameStatisticsKey::RisingStar, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::RisingStar, {int(EventActionType::Statistics)});
    // A new star lets his count of fishing helps begin afresh.
    FishingModule->ResetAnimalHelpedTimes(npcUnit);
    AnimalEvent->PostEvent(AnimalEventName::AnimalStarLevelUp);
}
// A friend without a row, or a star without a price in it, is logged and yields an empty list.
List<Ref<ItemCount>> AnimalModule::GetAnimStarLevelUPDepletion(const string& npcUnit, int starLevelUpCount) const {
    const auto stars = AnimalStarLevelUpCfg::Instance()->GetCSVData().Find(npcUnit);
    if (!stars) LogError("没有找到对应的动物升星配置 => {0}", npcUnit);
    else if (auto* costs = stars->startLebelUpDepletion.Find(starLevelUpCount)) return *costs;
    else LogError("没有找到对应的动物升星配置 => {0} starLevelUpCount {1}", npcUnit, starLevelUpCount);
    return {};
}
bool AnimalModule::CheckIsCanGetStarUpMaterial(const string& starUpMaterial) const {
    // The material is traced back to its friend, and he has to live here already.
    return CheckIsUnlockAnimal(AnimalInfoCfg::Instance()->GetStarUpMaterialToNpcUnit(starUpMaterial));
}
int AnimalModule::GetAnimFragment(const string& npcUnit) const {
    return ItemModule->GetItemCount(animalFragmentPropsName.At(npcUnit));
}
void AnimalModule::AddAnimFragment(const string& npcUnit, int count) {
    ItemModule->AddItem(animalFragmentPropsName.At(npcUnit), count, CurrencySourceType::GachaReward, {});
}
void AnimalModule::ConsumeAnimFragment(const string& npcUnit, int count) {
    ItemModule->RemoveItem(animalFragmentPropsName.At(npcUnit), count);
}

// Takes away one piece and leaves the friend as he is; his strengths rise through
// UpgradeAttributes, which removes no item itself.
void AnimalModule::ConsumptionAttributesUpMateria(const Ref<AttributesUpMateria>& materia) {
    ItemModule->RemoveItem(materia->id, 1);
}
void AnimalModule::UpgradeAttributes(const string& npcUnit, int powerValue, int speedValue, int skillValue) {
    Log("UpgradeAttributes");
    AnimalDiskData()->UpgradeAttributes(npcUnit, powerValue, speedValue, skillValue);
    AnimalEvent->PostEvent(AnimalEventName::UpgradeAttributes, npcUnit);
}
void AnimalModule::AddAttributesbBuff(const string& npcUnit, AttributesbBuffType type) {
    AnimalDiskData()->AddAttributesbBuff(npcUnit, type);
}

// ---- the next stage, also with mushrooms in place of what is missing

static Ref<ItemCount> CoinsOf(const List<Ref<ItemCount>>& costs) {
    // Null where the price names no coins, so both callers test the result before they compare.
    return costs.Find([](auto& item) { return item->ItemId == ItemId::Coin; });
}

void AnimalModule::CheckConversionOnAdvance(const Ref<AnimData>& animData) {
    auto costs = animData->GetAdvancedItemData();
    // Coins come first, because no mushroom can stand in for them: if they fall short, the player
    // is shown that need and the conversion does not open.
    if (auto coins = CoinsOf(costs); coins && ItemModule->GetCoin() < coins->Count) {
        auto missing = New<RequiredItemOpenData>();
        missing->needProp = {coins};
        return ItemModule->ShowRequiredItemWindow(missing);
    }
    // What remains are the materials in short supply. Each keeps its full price as its count, not
    // the missing part.
    costs.RemoveWhere([](auto& item) {
        return item->ItemId == ItemId::Coin || item->ItemId == ItemId::Mushroom ||
               ItemModule->GetItemCount(item->ItemId) >= item->Count;
    });
    auto param = New<ItemConversionUIParam>();
    param->conversionItemId = ItemId::Mushroom;
    param->targetItems = costs;
    param->ratio = float(GetConversionRatio(animData->AdvancedLevel()));
    ItemConversionWindow::Instance()->Show(param);
}
// An example: 5 mushrooms and 10 pieces of a material are wanted, 7 pieces are there and the ratio
// is 4. That takes 5 + 3 * 4 = 17 mushrooms. The max keeps a surplus of one material from paying
// for another.
bool AnimalModule::IsConversionItemEnoughToAdvance(const List<Ref<ItemCount>>& needItems, int advancedLevel) const {
    if (auto coins = CoinsOf(needItems); coins && ItemModule->GetCoin() < coins->Count) return false;
    int mushrooms = 0;    // the stage itself wants some, too
    for (auto& item : needItems) {
        if (item->ItemId == ItemId::Mushroom) mushrooms += item->Count;
        else if (item->ItemId != ItemId::Coin)
            mushrooms += std::max(0, item->Count - ItemModule->GetItemCount(item->ItemId)) * GetConversionRatio(advancedLevel);
    }
    return ItemModule->GetItemCount(ItemId::Mushroom) >= mushrooms;
}
int AnimalModule::GetConversionRatio(int ratioLevel) const {
    const auto& ratios = AnimData::GetAnimalGlobalData()->MushroomConversionRatio;
    // Stages count from 1, the list from 0. With ratios 2, 3, 5, stage 1 gives 2 and stage 3 gives
    // 5; stages 0 and 4 lie outside and give 0.
    return ratioLevel >= 1 && ratioLevel <= ratios.Count() ? ratios[ratioLevel - 1] : 0;
}

static float NeedOf(int level) { return AnimalLevelCfg::Instance()->GetData(level)->LevelUpNeedExp; }
// Counts the levels that addExp pays for; hasExp shortens the first step alone. If levels 1 to 3
// need 100, 150 and 200, then level 1 with 40 in hand and 220 added pays 60, then 150, and stops
// with 10 left: 2 levels. A need of zero or less ends the loop, which would otherwise run on
// without spending anything.
int AnimalModule::GetAddLevel(int level, float hasExp, int addExp) const {
    int count = 0;
    for (float need = NeedOf(level) - hasExp; need > 0 && need <= float(addExp); need = NeedOf(++level)) {
        addExp -= ToInt(need);
        ++count;
    }
    return count;
}
float AnimalModule::GetUpgradeMaxLevelNeedExp(int level, float levelExp, int maxLevel) const {
    // Without this, a friend at his limit would get the negative of what he has already gathered.
    // Below it, the needs are added up: from level 1 to 3 with needs of 100 and 150 and 40 in
    // hand, 210 remain.
    if (level >= maxLevel) return 0;
    float need = -levelExp;
    while (level < maxLevel) need += NeedOf(level++);
    return need;
}

// Goes straight to the disk data and posts no event, so a view that is already open has to refresh
// itself.
void AnimalModule::SetBriefTalentDescToggle(bool isOn) { AnimalDiskData()->SetBriefTalentDescToggle(isOn); }
bool AnimalModule::GetBriefTalentDescToggle() const { return AnimalDiskData()->GetBriefTalentDescToggle(); }
