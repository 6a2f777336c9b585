/*
 * Runs the wishes: checks limits and payment, draws rewards, hands them out and records them. Roll
 * does the checks and the waiting, Grant then pays, draws, delivers and counts in one go, and
 * DrawNext and Count keep the guarantees through the counters in the disk data. BannerId and
 * selectBanner name the chosen pool and are set together by ChangePool, which has to come before
 * the getters that read selectBanner unchecked. The rest gives names, pictures, counts and windows
 * to the interface.
 */
#include "items/GachaModule.h"
#include "animals/AnimalModule.h"
#include "config/items/BannerCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "items/GachaDiskData.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/fountain/BannerDetailWindow.h"
#include "items/fountain/BannerRecordWindow.h"
#include "items/fountain/BannerRewardDetailWindow.h"
#include "items/fountain/BannerRollWindow.h"
#include "items/fountain/GachaUI.h"
#include "items/shop/ShopModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "ui/AlertWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"

SUPPLY(GachaModule);

// Drops whatever belongs to the player who left, the stage included, so that the next one starts
// without a chosen pool or old results.
void GachaModule::OnPlayerLeft() {
    BannerRollWindow::Instance()->Leave();
    selectBanner = nullptr;
    BannerId.clear();
    results.Clear();
    detailIconData = nullptr;
    currentPerformanceUnitId.clear();
    RemoveCGScene();
}

// ---- wishing

Task<> GachaModule::Roll(int rollTimes) {
    struct Turn {    // one call at a time: a second tap pays for nothing
        explicit Turn(bool& isOn) : isOn(isOn) { isOn = true; }
        ~Turn() { isOn = false; }
        bool& isOn;
    };
    // No pool chosen or a wish still under way: leave without a message.
    if (isRolling || !selectBanner) co_return;
    if (IsDailyRollLimited(rollTimes)) {
        // Some wishes may be left although the requested number is too many: with 5 left a request
        // for 10 is refused and the 5 is told.
        const int left = GetRemainDailyRollTimes();
        co_return AlertWindow::Tell(left > 0 ? Format(Localized("今天还能许{0}次愿。"), left) : Localized("今日许愿已达上限！"));
    }
    // Only limited pools are tied to a season; the others skip the question.
    if (selectBanner->IsLimited && !PeriodicRefreshModule->IsInSeason(selectBanner->PeriodId))
        co_return AlertWindow::Tell("当前卡池暂未开放！");
    // If the payment falls short, CheckRemain has already shown a message or an offer, so nothing
    // more is said here.
    if (!CheckRemain(rollTimes)) co_return;

    // Held across the waiting below: ChangePool may replace selectBanner meanwhile, but the wish
    // stays with the pool that was checked.
    const auto banner = selectBanner;
    const auto save = GachaDiskData();
    {
        // Taken after the checks and released at the end of the block, also by an early co_return,
        // so no path leaves the module locked.
        const Turn turn(isRolling);
        AudioModule->PlayEffect(rollTimes < 2 ? AudioKey::Gacha_Once : AudioKey::Gacha_MoreOne);
        const ShortLoadJob waiting(ShortLoadKey::GachaRoll, "快递正在运输中……");
        // The time goes into the records of this wish. Nothing has been paid yet at this point.
        const DateTime now = co_await NetModule->GetNetWorkTime();
        if (GachaDiskData() != save) co_return;    // it is another player's now
        Grant(*banner, rollTimes, now);
        co_await NetModule->Keep();
        // Asked again after the second wait, as the player may have changed in between; the
        // results must not open for someone else.
        if (GachaDiskData() != save) co_return;
    }
    // Outside the block, so the lock and the loading notice are already gone when the results come
    // up.
    OnClickRoll();
}

/// All in one frame, so that one save has the payment, the gains and how the dice lie.
void GachaModule::Grant(const BannerVO& banner, int rollTimes, const DateTime& now) {
    results = {};
    for (int i = 0; i < rollTimes; ++i) {
        // Paid one wish at a time. If a payment fails the loop ends, and the results so far stand.
        if (!ItemModule->RemoveItem(banner.Consumables, CurrencyConsumptionType::Gacha, banner.BannerId)) break;
        const auto draw = DrawNext(banner);
        if (!draw.reward) {
            LogError("奖励为空 ：0 index: {0}", i);
            continue;
        }
        auto& reward = *draw.reward;
        auto result = results.Add(New<ResultsData>());
        // Comes before the record, and fills in what only the handing out can tell: whether a
        // character is new and how many stones replaced a duplicate.
        Deliver(reward, *result);
        result->name = reward.GetRewardName();
        result->parameter = reward.Parameter;
        result->rewardId = reward.RewardId;
        result->rarity = reward.Rarity;
        result->num = reward.Parameter_Num;
        result->iconData = New<DetailIconData>();
        result->iconData->rewardsVO = draw.reward;

        auto record = New<RecordsListData>();
        record->rewardId = reward.RewardId;
        record->parameter = reward.Parameter;
        record->num = reward.Parameter_Num;
        record->rarity = reward.Rarity;
        record->name = result->name;
        record->type = reward.Type;
        record->time = RecordsListData::DaysOf(now);
        // Written under the banner of this wish, not under BannerId, which may have moved on
        // during the waiting.
        GachaDiskData()->SaveRecord(banner.BannerId, record);

        // Must follow each draw before the next one, because DrawNext reads the counters to find
        // the number of its wish.
        Count(banner, draw);
        if (banner.ExtraReward && !banner.ExtraReward->ItemId.empty()) SLGModule->AddCoin(banner.ExtraReward->Count);
    }
    GameStatisticsModule->AddNumber(GameStatisticsKey::Gacha, rollTimes);
    TaskModule->MarkAutoDelayCompleteTask(TaskEventType::Gacha);
    TaskModule->TriggerTaskEvent(TaskEventType::Gacha, {rollTimes});
}

// Decides the next reward without counting it. The order is: the first-wish reward, then a rarity
// by odds, then the guarantees over the odds, then one of the pool's rewards of that rarity. The
// method is const, but the dice in the save move on.
GachaModule::Draw GachaModule::DrawNext(const BannerVO& banner) const {
    const auto save = GachaDiskData();
    const auto rewards = GetBannerRewards(banner.BannerId);
    // Applies to the very first wish at this banner. It throws no dice and sets neither flag, so
    // Count merely raises the counters. If no reward is marked as first, the usual draw follows.
    if (save->GetSumRollTimes(banner.BannerId) == 0)
        if (auto first = rewards.Find([](auto& reward) { return reward->AsFirstReward; })) {
            Log("新人首抽 => {0}", first->RewardId);
            return {first};
        }

    Draw draw;
    const int number = save->GetRollTimes(banner.BannerId) + 1;
    // Gold is due when the number reaches its maximum exactly, blue at each multiple of its own.
    // With 80 and 10, wishes 10, 20 and so on are blue, while 80 is gold because gold is asked
    // first. The test for zero avoids dividing by it and means no blue guarantee.
    draw.isGold = number == banner.Maximum_UR;
    draw.isBlue = !draw.isGold && banner.Maximum_SSR != 0 && number % banner.Maximum_SSR == 0;

    Rarity rarity = Rarity::White;
    float sum = 0;
    // Thrown against the sum of the odds, so they need not add up to 100. It is thrown even when a
    // guarantee decides, which keeps the dice moving alike in both cases.
    const float thrown = save->Throw(banner.Odds.Sum([](auto& odds) { return odds->percent; }));
    // Walks along the running sum until it reaches the throw. With odds of 80, 15 and 5, a throw
    // of 90 passes 80 and stops at 95, the second entry. If rounding leaves none, white remains.
    if (auto drawn = banner.Odds.Find([&](auto& odds) { return thrown <= (sum += odds->percent); })) rarity = drawn->rarity;
    if (draw.isBlue) rarity = Rarity::Blue;
    else if (draw.isGold) rarity = Rarity::Gold;

    const auto candidates = rewards.Where([&](auto& reward) { return reward->Rarity == rarity; });
    if (candidates.IsEmpty()) return {};
    // All rewards of the rarity have the same chance; one listed twice in the table would count
    // twice.
    draw.reward = candidates[save->Throw(candidates.Count())];
    // A lucky blue or gold counts like a guaranteed one, so Count treats both the same way.
    draw.isBlue |= rarity == Rarity::Blue;
    draw.isGold |= rarity == Rarity::Gold;
    return draw;
}

/// A golden wish is the first of the next count.
void GachaModule::Count(const BannerVO& banner, const Draw& draw) const {
    const auto save = GachaDiskData();
    // The reset has to precede AddOneRoll. After a gold the count goes to 0 and then to 1, so the
    // next wish is number 2; with a maximum of 80 the guarantee comes 79 wishes after the last
    // gold.
    if (draw.isGold) {
        save->ResetRollTimes(banner.BannerId);
        save->SetLastUR(banner.BannerId, save->GetRollTimes(banner.BannerId));
    } else if (draw.isBlue) save->SetLastSSR(banner.BannerId, save->GetRollTimes(banner.BannerId));
    save->AddOneRoll(banner.BannerId);
}

// Hands the reward over by its type. Skins, items and characters the player has no more use for
// become stones instead, and result.stones tells the interface how many; buildings are always
// stored. Other types give nothing.
void GachaModule::Deliver(const BannerRewardsVO& reward, ResultsData& result) {
    const auto giveStones = [&] {
        result.stones = GetRepeatedTurnToStoneCount(reward.Rarity);
        // Rarities without compensation give 0, and then no item is added.
        if (result.stones > 0) ItemModule->AddItem(ItemId::AnimalStone, result.stones, CurrencySourceType::GachaCompensation, {});
    };
    switch (reward.Type) {
    case RewardType::Building: return PlayerModule->AddBuildingObjectToStorage(reward.Parameter);
    case RewardType::Skin:
    case RewardType::Item:
        if (!ItemModule->BringsNews(reward.Parameter, reward.Parameter_Num)) return giveStones();
        return ItemModule->AddItem(reward.Parameter, reward.Parameter_Num, CurrencySourceType::GachaReward, {});
    case RewardType::Character:
        // Has to be asked before unlocking, since afterwards every character would count as known.
        result.isNew = !AnimalModule->CheckIsUnlockAnimal(reward.Parameter);
        return result.isNew ? (void)AnimalModule->UnlockAnimal(reward.Parameter) : giveStones();
    default: return;
    }
}
// Only gold and blue duplicates are worth stones, by the numbers in the global settings.
int GachaModule::GetRepeatedTurnToStoneCount(Rarity rarity) const {
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    return rarity == Rarity::Gold ? settings->URToStoneCount : rarity == Rarity::Blue ? settings->SSRToStoneCount : 0;
}

// Returns true if the wish can be paid now. Otherwise it shows a message, a way to get shells or
// an offer to convert them, and returns false; the wish then goes on only through the callback.
bool GachaModule::CheckRemain(int rollTimes) {
    const string& itemId = selectBanner->Consumables->ItemId;
    // At 1 per wish, ten wishes with 7 in hand leave 3 missing. Zero or less means there is
    // enough.
    const int need = selectBanner->Consumables->Count * rollTimes, missing = need - ItemModule->GetItemCount(itemId);
    if (missing <= 0) return true;
    // A price of 0 is taken as not for sale, so a message is all that can be offered.
    if (ItemModule->GetBuyPrice(itemId, missing) == 0) {
        TopMiddleMessage::Show(ItemModule->GetItemName(itemId) +
                               LocalizationManager::Instance()->CheckLocalization("不足", "UI_GachaCheckRemain_NotEnough"));
        return false;
    }
    AudioModule->PlayEffect(AudioKey::Gacha_Insufficient);
    const string cardId = selectBanner->BannerType == BannerType::Character ? ItemId::CharacterCard : ItemId::BuildingCard;
    Log("cardId => {0}", cardId);
    const auto cards = ItemCount::Of(cardId, need);
    // Starts Roll from the top, so the daily limit, the season and the payment are checked anew.
    // That works because isRolling is not yet set during this check.
    const Action<> again{this, [this, rollTimes] { Roll(rollTimes); }};
    const float ratio = ItemModule->GetConversionRatio(ItemId::Shell, cardId);
    if (!ItemModule->CheckConvertItemEnough(cards, false, 1)) {    // first diamonds for shells
        ShopModule->OnShellNotEnoughJumpWindow(ItemModule->GetConvertTargetItemNeedCount(cards, ratio), again);
        return false;
    }
    // Enough shells are there, so the player is asked to confirm the exchange.
    auto offer = New<ItemConversionUIParam>();
    offer->conversionItemId = ItemId::Shell;
    offer->targetItems = {cards};
    offer->ratio = ratio;
    offer->additionalTextItems = {cardId};
    offer->onConfirm = again;
    ItemConversionWindow::Instance()->Show(offer);
    return false;
}

// ---- what is wished for

void GachaModule::ChangePool(const string& bannerId) {
    BannerId = bannerId;
    selectBanner = BannerCfg::Instance()->GetData(bannerId);
    Log("当前卡池：{0}", selectBanner->Name);
    auto chosen = New<GachaPoolSelectData>();
    chosen->bannerId = bannerId;
    GachaEvent->PostEvent(GachaEventName::OnBannerChanged, chosen);
}
string GachaModule::GetSelectBannerName() const { return selectBanner->Name; }
// A reward can belong to several pools, since its list of banner ids is searched. The whole table
// is gone through at each call.
List<Ref<BannerRewardsVO>> GachaModule::GetBannerRewards(const string& bannerId) const {
    return BannerRewardsCfg::Instance()->ConfigList().Where([&](auto& reward) { return reward->RewardsList.Contains(bannerId); });
}
List<Ref<BannerRewardsVO>> GachaModule::GetBannerUpRewards(const string& bannerId) const {
    return BannerCfg::Instance()->upRewardsMap.Get(bannerId);
}
// Gives what the rewards contain, their Parameter, and not their RewardId.
List<string> GachaModule::GetBannerUpRewardIds(const string& bannerId) const {
    return GetBannerUpRewards(bannerId).Select([](auto& reward) { return reward->Parameter; });
}

// ---- how often

int GachaModule::GetRollTimes() const { return GachaDiskData()->GetRollTimes(BannerId); }
int GachaModule::GetSumRollTimes() const { return GachaDiskData()->GetSumRollTimes(BannerId); }
int GachaModule::GetLastURRoll() const { return GachaDiskData()->GetLastUR(BannerId); }
void GachaModule::SetLastURRoll(int roll) { GachaDiskData()->SetLastUR(BannerId, roll); }
int GachaModule::GetLastSSRRoll() const { return GachaDiskData()->GetLastSSR(BannerId); }
void GachaModule::SetLastSSRRoll(int roll) { GachaDiskData()->SetLastSSR(BannerId, roll); }
int GachaModule::GetMaximunUR() const { return selectBanner->Maximum_UR; }
void GachaModule::AddOneRoll(const string& bannerId) { GachaDiskData()->AddOneRoll(bannerId); }
void GachaModule::ResetRollTimes(const string& bannerId) { GachaDiskData()->ResetRollTimes(bannerId); }

int GachaModule::GetDailyRollTimes() const {
    const int rolls = GachaDiskData()->GetDailyRollTimes();
    Log("今日抽取次数：{0}", rolls);
    return rolls;
}
int GachaModule::GetMaxDailyRollTimes() const {
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->MaxDailyRollTimes;
    Log("最大抽取次数：{0}", most);
    return most;
}
// Counted down from the setting; can fall below zero if the limit is lowered after today's wishes.
int GachaModule::GetRemainDailyRollTimes() const {
    const int left = GetMaxDailyRollTimes() - GetDailyRollTimes();
    Log("剩余抽取次数：{0}", left);
    return left;
}
// The count is cleared first, so listeners to the event already read zero.
void GachaModule::ResetDailyRollTimes() {
    GachaDiskData()->ResetDailyRollTimes();
    GachaEvent->PostEvent(GachaEventName::OnNewDay);
}
// Files the record under the chosen pool, whereas Grant names its banner itself.
void GachaModule::SaveRecord(const Ref<RecordsListData>& record) { GachaDiskData()->SaveRecord(BannerId, record); }
List<Ref<RecordsListData>> GachaModule::GetRecordsById(const string& bannerId) const {
    return GachaDiskData()->GetRecords(bannerId);
}

// ---- how precious

Rarity GachaModule::GetRarity(const string& targetId) const { return BannerRewardsCfg::Instance()->GetRarity(targetId); }
bool GachaModule::HasRarity(const string& targetId) const { return BannerRewardsCfg::Instance()->HasRarity(targetId); }
// Rarities without a case here have no name and give an empty string.
string GachaModule::GetRarityName(Rarity rarity) const {
    switch (rarity) {
    case Rarity::White: return Localized("白色品级");
    case Rarity::Green: return Localized("绿色品级");
    case Rarity::Blue: return Localized("蓝色品级");
    case Rarity::Gold: return Localized("橙色品级");
    default: return {};
    }
}
string GachaModule::GetTypeName(RewardType type) const {
    switch (type) {
    case RewardType::Building: return Localized("建筑");
    case RewardType::Skin: return Localized("皮肤");
    case RewardType::Item: return Localized("道具");
    case RewardType::Character: return Localized("角色");
    default: return {};
    }
}
// The picture is found by the name of the rarity, so the files must carry the enum names: the
// folder RollRarity with Gold leads to Icon/RollRarity/Gold.
static Ref<Sprite> RarityPicture(const char* folder, Rarity rarity) {
    return Load<Sprite>(Format("Icon/{0}/{1}", folder, NameOf(rarity)));
}
Ref<Sprite> GachaModule::GetRarityIcon(Rarity rarity) const { return RarityPicture("RewardRarity", rarity); }
Ref<Sprite> GachaModule::GetRarityRollIcon(Rarity rarity) const { return RarityPicture("RollRarity", rarity); }
Ref<Sprite> GachaModule::GetRarityDetailIcon(Rarity rarity) const { return RarityPicture("DetailRarity", rarity); }

// ---- windows

void GachaModule::ShowDetails() {
    if (selectBanner) BannerDetailWindow::Instance()->Show();
}
void GachaModule::ShowRecord() {
    if (selectBanner) BannerRecordWindow::Instance()->Show();
}
void GachaModule::OnClickDetailIcon(const Ref<DetailIconData>& reward, const Action<>& onShowEnd, float showTime) {
    // Stored before the window opens, as the reward is not part of the parameter.
    detailIconData = reward;
    auto param = New<BannerRewardDetaiUIParam>();
    param->onShowEnd = onShowEnd;
    param->showTime = showTime;
    BannerRewardDetailWindow::Instance()->Show(param);
}
void GachaModule::ShowGetItemTips() {
    // Without a chosen pool, an extra reward or its item id, no tip appears.
    const auto extra = selectBanner ? selectBanner->ExtraReward : nullptr;
    if (extra && !extra->ItemId.empty()) TipsModule->ShowGetItemTips(extra->ItemId, extra->Count, Vector3(0));
}
