/*
 * Keeps the season's pass on one saved record, whose seasonId tells which season the taken gifts
 * belong to and under which key the experience is read. No level is stored: it is reckoned from
 * the experience, and together with the pass items the player holds it decides which gifts of the
 * table are open. Until CheckSeason has moved the record on, levels and gifts go on with the
 * record's season, even if the calendar is further. Purchases pay first and then call methods that
 * give without asking for payment. Screens learn of changes through the module's event center.
 */
#include "tasks/BattlePassModule.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/BattlePassDiskData.h"
#include "tasks/BattlePassTaskModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"

DESCRIBE(BPRewardValue, Object, rewardId, primaryReward, advancedRewards);
DESCRIBE(EndedPass, Object, rewardIndexMap, passes);
DESCRIBE(BattlePassDiskData, BaseDiskData, passExpMap, weekExpMap, rewardIndexMap, rewardValueMap, seasonId, endedPasses, week);

SUPPLY(BattlePassModule);

/// Each item once, in the order of their first appearance; the tables' own stay as they are.
static List<Ref<ItemCount>> Sums(const List<Ref<ItemCount>>& items) {
    // Two of A, one of B and three more of A become five of A and one of B. Entries with an empty
    // id are dropped, so a row without a gift leaves no trace in the sum.
    Dictionary<string, int> counts;
    for (auto& item : items)
        if (!item->ItemId.empty()) counts[item->ItemId] += item->Count;
    List<Ref<ItemCount>> sums;
    for (auto& [id, count] : counts) sums.Add(ItemCount::Of(id, count));
    return sums;
}

// ---- the season

Ref<GlobalSettingData> BattlePassModule::Settings() { return GlobalSettingCfg::Instance()->GetGlobalSettingData(); }
int BattlePassModule::MaxWeekExp() const { return Settings()->BattlePassMaxWeekExp; }
// At least 1, because levels are found by dividing by it.
int BattlePassModule::LevelUpExp() const { return std::max(Settings()->BattlePassLevelUpExp, 1); }
int BattlePassModule::MaxLevel() const { return Settings()->BattlePassMaxLevel; }
/// By the calendar. The record's own ends when its gifts are handed over.
static string SeasonNow() { return Text(ModuleControl::PeriodicRefreshModule->GetSeasonNumber(PeriodicID::RefreshBattlePass)); }
string BattlePassModule::BattlePassId() const {
    const string& running = BattlePassDiskData()->seasonId;
    return running.empty() ? SeasonNow() : running;
}
Ref<::BattlePassVO> BattlePassModule::BattlePassVO() const {
    const auto& seasons = BattlePassCfg::Instance()->ConfigList();
    // Seasons go round the table: with three rows, season 3 takes index 2 and season 4 index 0
    // again. An id that is no number counts as 1 and so gets the first row.
    return seasons[(ParseNumber<int>(BattlePassId()).value_or(1) - 1) % seasons.Count()];
}

// Does nothing while the record and the calendar agree, so it can be called often. Otherwise the
// old season is closed first, while seasonId still names it: GetLevel reads the experience under
// that id, and with the new one the open gifts would be judged by the wrong level.
void BattlePassModule::CheckSeason() {
    const auto record = BattlePassDiskData();
    const string last = record->seasonId, season = SeasonNow();
    if (last == season) return;
    if (!ParseNumber<int>(last)) {               // he is new, or his endless one of long ago goes on until this one ends
        // The record stays untouched, so a later call tries again.
        if (!NetModule->IsTimeSure()) return;    // it would be given to a season that is long over
        // The whole map is replaced by a single entry under the season's number. The gifts already
        // taken stay marked in rewardIndexMap, so carrying the experience over does not open them
        // a second time.
        record->passExpMap = {{season, record->passExpMap.Get(last.empty() ? "BP1" : last)}};
        record->seasonId = season;
        return record->SetDirty();
    }
    EndSeason();
    record->seasonId = season;
    record->SetDirty();
    // The clock went back to a season closed earlier. Only the marks and the passes need
    // restoring, since its experience has stayed in passExpMap under its own key.
    if (const auto back = record->endedPasses.Get(season)) {
        record->rewardIndexMap = back->rewardIndexMap;
        for (auto& pass : back->passes) ItemModule->GetItemRecord()->SetStoreItem(pass, 1);
        record->endedPasses.Remove(season);
    }
    BattlePassTaskModule->Restart(BattlePassTaskCfg::Instance()->ConfigList());
    Tell(BattlePassEventName::OnBuyPass);
}
/// What it has brought is the player's, though he hasn't come to take it.
void BattlePassModule::EndSeason() {
    constexpr int MostKept = 2;
    const auto record = BattlePassDiskData();
    // Comes before the gifts, so that experience the tasks may still bring counts for the level by
    // which those are judged.
    BattlePassTaskModule->TakeAll(BattlePassTaskCfg::Instance()->ConfigList());
    // Must come before the marks are moved away and the passes removed. Without the marks, gifts
    // already taken would be given again; without the advanced pass, its gifts would no longer be
    // found.
    if (ObjectStateModule->IsUnlock(UnlockId::BattlePass)) TreasureRewardWindow::ShowLeft(TakeOpenRewards());
    auto& ended = record->endedPasses[record->seasonId] = New<EndedPass>();
    // The marks go by row, and the seasons share one table of rows. Left in place, they would
    // close the same rows in the next season.
    ended->rewardIndexMap = std::exchange(record->rewardIndexMap, {});
    for (auto* pass : {ItemId::BattlePass_Advanced, ItemId::BattlePass_Top})
        if (ItemModule->HasItem(pass)) {
            ended->passes.Add(pass);
            ItemModule->RemoveItem(pass, 1);
        }
    while (record->endedPasses.Count() > MostKept) record->endedPasses.Remove(record->endedPasses.Keys()[0]);
    ResetWeekExp();
}
/// Done is done, though nobody came to take it.
void BattlePassModule::BeginWeek() {
    BattlePassTaskModule->TakeAll(BattlePassTaskCfg::Instance()->weeklyTasks);
    // After TakeAll, so that last week's experience does not count towards the new week.
    ResetWeekExp();
    Log("战令经验已重置！");
    BattlePassTaskModule->Restart(BattlePassTaskCfg::Instance()->weeklyTasks);
    Tell(BattlePassEventName::OnAddExp);
}
/// Also while the services can't tell yet that the next one has begun: a pass bought now would end with this one.
bool BattlePassModule::IsSeasonOver() const {
    return GetPassSeaonRemainTime() <= 0 || !PeriodicRefreshModule->IsInSeason(PeriodicID::RefreshBattlePass);
}

long long BattlePassModule::GetPassSeaonRemainTime() const {
    const auto period = PeriodicRefreshModule->RefreshTime().Get(PeriodicID::RefreshBattlePass);
    // The running period knows its own end; the table's date serves only when there is no such
    // period.
    const auto end = period ? period->nextRefreshTime
                            : PeriodicRefreshInfoCfg::Instance()->GetData(PeriodicID::RefreshBattlePass)->GetSeasonOverDate(true);
    return (long long)end.SecondsSince(PeriodicRefreshModule->TimeNow());
}
string BattlePassModule::GetSeasonRemainTimeDesc() const {
    return PeriodicRefreshModule->GetDetailedRefreshTimeLimitFirstOfTwo(PeriodicID::RefreshBattlePass);
}
Task<string> BattlePassModule::GetWeekRemainTimeDesc() {
    co_return FloatEx::ShortTime(float(co_await TimeModule->GetMondayRemainTime()));
}

// ---- experience and levels

int BattlePassModule::GetSumExp() const { return BattlePassDiskData()->passExpMap.Get(BattlePassId()); }
int BattlePassModule::GetWeekExp() const { return BattlePassDiskData()->weekExpMap; }
void BattlePassModule::AddExp(int exp, BattlePassDateType dateType) {
    // The top level begins at LevelUpExp * (MaxLevel - 1), and experience stops there. With 100 a
    // level and 10 levels that is 900: at 250, a gain of 80 is added whole, but of 1000 only 650.
    // Level and sum are read before the record changes, for the comparisons below.
    const int before = GetSumExp(), level = GetLevel(), added = std::min(exp, LevelUpExp() * (MaxLevel() - 1) - before);
    if (!CheckLevelIsMax()) {
        const auto record = BattlePassDiskData();
        record->passExpMap[BattlePassId()] = before + added;
        // Counts what was really added, not what was offered. The weekly maximum is not applied
        // here; CheckReachedToMaxWeekExp is there for callers to ask.
        if (dateType == BattlePassDateType::Week) record->weekExpMap += added;
        record->SetDirty();
        // Looks at the part of the level already filled: at 250 with 100 a level, 50 + 80 reaches
        // 100, while 50 + 40 does not. A gain of several levels is told once, and the message
        // names the last one.
        if (before % LevelUpExp() + added >= LevelUpExp()) LeveUp();
        if (GetLevel() > level) TopMiddleMessage::Show(Format(Localized("升级至{0}级！"), GetLevel()));
    }
    Tell(BattlePassEventName::OnAddExp);
}
void BattlePassModule::ResetWeekExp() {
    BattlePassDiskData()->weekExpMap = 0;
    BattlePassDiskData()->SetDirty();
}
int BattlePassModule::GetLevelPrice(int count) const { return Settings()->BattlePassLevelDiamond * count; }
bool BattlePassModule::BuyLevels(int count, Action<> bought) {
    // At level 8 of 10, one or two levels can be bought. This keeps the player from paying for
    // levels that AddExp would cut off.
    if (count < 1 || count > MaxLevel() - GetLevel()) return false;
    // The retry starts from the top, so the count is tested again against the level the player has
    // by then.
    const Action<> again = {this, [this, count, bought] { BuyLevels(count, bought); }};
    if (!ItemModule->Pay({ItemCount::Of(ItemId::Shell, GetLevelPrice(count))}, again, CurrencyConsumptionType::UnlockFeature))
        return false;
    // Counted for the season, so bought levels use up nothing of the week's allowance.
    AddExp(count * LevelUpExp(), BattlePassDateType::Season);
    bought();
    return true;
}

// ---- the better passes

bool BattlePassModule::IsPassEffective() const {
    return ItemModule->HasItem(ItemId::BattlePass_Advanced) && !ItemModule->IsItemExpired(ItemId::BattlePass_Advanced);
}
bool BattlePassModule::IsTopPassEffective() const { return ItemModule->HasItem(ItemId::BattlePass_Top); }
int BattlePassModule::GetAdvancedPassPrice() const { return Settings()->BattlePassCurrency_Advanced; }
int BattlePassModule::GetTopPassPrice() const { return Settings()->BattlePassCurrency_Top; }
// The top pass includes the advanced one, so whoever lacks that pays for both. At 60 for advanced
// and 70 for top, the top pass costs 130, or 70 if the advanced one is in effect. An id that is
// neither pass gives 0, which BuyPass refuses.
int BattlePassModule::GetBuyPassPrice(const string& itemId) const {
    const int advanced = IsPassEffective() ? 0 : GetAdvancedPassPrice();
    if (itemId == ItemId::BattlePass_Advanced) return advanced;
    if (itemId != ItemId::BattlePass_Top || (IsPassEffective() && IsTopPassEffective())) return 0;
    return advanced + GetTopPassPrice();
}
int BattlePassModule::GetTopLevels() const {
    // Whole levels only. With 100 a level, 1000 experience is 10 levels, but at level 7 of 10 just
    // 3 are left to gain. Once the pass is bought the full number is shown, since the level has
    // already risen by it.
    const int all = Settings()->BattlePassTopExp / LevelUpExp();
    return IsTopPassEffective() ? all : std::min(all, MaxLevel() - GetLevel());
}
string BattlePassModule::GetBattlePassName(const string& itemId) const { return ItemModule->GetItemName(itemId); }
void BattlePassModule::BuyPass(string itemId) {
    const int price = GetBuyPassPrice(itemId);
    const Action<> again = {this, [this, itemId] { BuyPass(itemId); }};
    if (IsSeasonOver()) return TopMiddleMessage::Show("这一季已经结束了");
    // Asked before paying, so that nobody pays for gifts that find no room. The 0 keeps the level
    // rows out; only the top pass's own gifts are looked at.
    if (itemId == ItemId::BattlePass_Top && !ItemModule->HasRoomFor(GetRewardsVOBetween(0, BPRewardType::Top))) return;
    if (price == 0 || !ItemModule->Pay({ItemCount::Of(ItemId::BattlePassCurrency, price)}, again,
                          CurrencyConsumptionType::UnlockFeature, itemId))
        return;
    if (itemId == ItemId::BattlePass_Top) BuyTopPass();
    else BuyAdvancedPass();
}
void BattlePassModule::BuyAdvancedPass() {
    ItemModule->AddItem(ItemId::BattlePass_Advanced, 1, CurrencySourceType::BattlePassReward, {});
    Tell(BattlePassEventName::OnBuyPass);
    TopMiddleMessage::Show(Format(Localized("{0}购买成功！"), GetBattlePassName(ItemId::BattlePass_Advanced)));
}
void BattlePassModule::BuyTopPass() {
    ItemModule->AddItem(ItemId::BattlePass_Top, 1, CurrencySourceType::BattlePassReward, {});
    // IsPassEffective looks at the advanced item alone, so without it the top pass would open no
    // row's better gifts. One already held is not given twice.
    if (!ItemModule->HasItem(ItemId::BattlePass_Advanced))
        ItemModule->AddItem(ItemId::BattlePass_Advanced, 1, CurrencySourceType::BattlePassReward, {});
    AddExp(Settings()->BattlePassTopExp, BattlePassDateType::Season);
    const auto season = BattlePassVO();
    if (!season->TopAnimal->ItemId.empty()) ItemModule->AddItem(season->TopAnimal, CurrencySourceType::BattlePassReward);
    ItemModule->AddItem(season->TopCurrency, CurrencySourceType::BattlePassReward);
    // Only after the top pass has been added, because the check asks for it.
    CheckAvatarFrame();
    TopMiddleMessage::Show(Format(Localized("{0}购买成功！"), GetBattlePassName(ItemId::BattlePass_Top)));
    Tell(BattlePassEventName::OnBuyPass);
}
void BattlePassModule::CheckAvatarFrame() {
    const string frame = BattlePassVO()->TopAvatarFrame;
    // The frame is given only if missing, so repeated calls do no harm.
    if (IsTopPassEffective() && !frame.empty() && !PlayerModule->HasAvatarFrame(frame))
        ItemModule->AddItem(frame, 1, CurrencySourceType::BattlePassReward, {});
}

// ---- gifts

/// The table has the plan of the first season; each one has its own.
List<Ref<ItemCount>> BattlePassModule::GetAdvancedRewards(const BattlePassRewardVO& row) const {
    const string first = BattlePassCfg::Instance()->ConfigList()[0]->MainRewardId, own = BattlePassVO()->MainRewardId;
    // If the first season's main gift is A and this one's is B, one A becomes one B; other gifts
    // pass unchanged. A new ItemCount is made because the row belongs to the table.
    return row.AdvancedReward.Select([&](auto& item) { return item->ItemId == first ? ItemCount::Of(own, item->Count) : item; });
}
// The position in this list is the index stored in rewardIndexMap: the free gift is 0, those of
// the better pass follow. Changing the order would make saved marks point to other gifts. It also
// counts on WhatTheyBring keeping number and order.
List<Ref<ItemCount>> BattlePassModule::GetRewardsWithPass(const string& rewardId) const {
    const auto row = BattlePassRewardCfg::Instance()->GetData(rewardId);
    List<Ref<ItemCount>> rewards{row->FreeReward};
    if (IsPassEffective()) rewards.AddRange(GetAdvancedRewards(*row));
    return ItemModule->WhatTheyBring(rewards);
}
List<int> BattlePassModule::GetCollectRewardIndexes(const string& rewardId) const {
    return BattlePassDiskData()->rewardIndexMap.Get(rewardId);
}
bool BattlePassModule::IsRewardCanCollect(const string& rewardId, int index) const {
    if (GetLevel() < BattlePassRewardCfg::Instance()->GetData(rewardId)->Level || IsRewardCollected(rewardId, index))
        return false;
    // The free gift needs only the level; the others need the advanced pass as well.
    return index == 0 || IsPassEffective();
}
List<Ref<BattlePassRewardVO>> BattlePassModule::GetLevelEnoughRewardsVO() const {
    return BattlePassRewardCfg::Instance()->ConfigList().Where([level = GetLevel()](auto& row) { return row->Level <= level; });
}
void BattlePassModule::MarkCollected(const string& rewardId, const List<int>& indexes) {
    auto& taken = BattlePassDiskData()->rewardIndexMap[rewardId];
    for (int index : indexes) taken.AddOnce(index);
    BattlePassDiskData()->SetDirty();
}
void BattlePassModule::ShowRewards(const List<Ref<ItemCount>>& rewards) {
    AudioModule->PlayEffect(AudioKey::BattlePass_Reward);
    auto param = New<TreasureRewardParam>();
    param->rewards = rewards;
    // The effect above is this window's sound.
    param->disableDefaultAudio = true;
    TreasureRewardWindow::Instance()->Show(param);
}
void BattlePassModule::CollectReward(string rewardId, int index) {
    const auto rewards = GetRewardsWithPass(rewardId);
    // The index is tested against the list before it is used. Without the better pass the list
    // holds the free gift alone.
    if (!IsRewardCanCollect(rewardId, index) || index >= rewards.Count() || !ItemModule->HasRoomFor({rewards[index]})) return;
    ItemModule->AddItem(rewards[index], CurrencySourceType::BattlePassReward);
    MarkCollected(rewardId, {index});
    ShowRewards({rewards[index]});
    Tell(BattlePassEventName::OnCollectReward);
}
// Returns sums for display, which no longer tell the rows they came from. The cache therefore
// keeps row and index of each open gift for TakeOpenRewards. Gifts of the better pass appear only
// while it is in effect, because GetRewardsWithPass leaves them out otherwise.
List<Ref<ItemCount>> BattlePassModule::GetCanCollectRewards() {
    canCollectRewardsIndexesCache.Clear();
    List<Ref<ItemCount>> open;
    for (auto& row : GetLevelEnoughRewardsVO()) {
        const auto rewards = GetRewardsWithPass(row->RewardId);
        for (int i = 0; i < rewards.Count(); ++i)
            if (!IsRewardCollected(row->RewardId, i)) {
                canCollectRewardsIndexesCache[row->RewardId].Add(i);
                open.Add(rewards[i]);
            }
    }
    return Sums(open);
}
/// What has no room stays, and holds nothing else up.
List<Ref<ItemCount>> BattlePassModule::TakeOpenRewards() {
    // Called for the cache, not the result: level or passes may have changed since it was last
    // filled.
    GetCanCollectRewards();
    List<Ref<ItemCount>> taken;
    Dictionary<string, int> counts;
    // Takes the cache out and leaves it empty, so that no gift handed out here stays listed as
    // open.
    for (auto& [rewardId, indexes] : std::exchange(canCollectRewardsIndexesCache, {})) {
        const auto rewards = GetRewardsWithPass(rewardId);
        for (int index : indexes) {
            auto& count = counts[rewards[index]->ItemId];
            // Nothing is added to the bag until the loop is done, so the room asked for does not
            // shrink and counts must keep track. With room for 5 and gifts of 3, 4 and 2 of one
            // item, the 3 is taken, the 4 would make 7 and stays, and the 2 still fits.
            if (count + rewards[index]->Count > ItemModule->GetRoomFor(rewards[index]->ItemId)) continue;
            count += rewards[index]->Count;
            taken.Add(rewards[index]);
            // Marked one by one, so a gift left behind remains open for another time.
            MarkCollected(rewardId, {index});
        }
    }
    taken = Sums(taken);
    ItemModule->AddItem(taken, CurrencySourceType::BattlePassReward);
    return taken;
}
void BattlePassModule::CollectAllRewards() {
    // Kept apart from what is taken, to tell an empty list from a full bag.
    const auto waiting = GetCanCollectRewards();
    if (waiting.IsEmpty()) return TopMiddleMessage::Show("暂无奖励可领取！");
    const auto taken = TakeOpenRewards();
    if (taken.IsEmpty()) {
        ItemModule->HasRoomFor(waiting);    // tells which limit it is
        return;
    }
    ShowRewards(taken);
    Tell(BattlePassEventName::OnCollectReward);
}
List<Ref<ItemCount>> BattlePassModule::GetRewardsVOBetween(int maxLevel, BPRewardType type) const {
    // At level 3 with maxLevel 6, these are the rows of levels 4 to 6. Whether the player holds a
    // pass is not asked, so the list can show what one would bring.
    const auto rows = BattlePassRewardCfg::Instance()->ConfigList().Where(
        [&](auto& row) { return GetLevel() < row->Level && row->Level <= maxLevel; });
    List<Ref<ItemCount>> rewards;
    if (type == BPRewardType::Free || type == BPRewardType::All)
        for (auto& row : rows) rewards.Add(row->FreeReward);
    if (type == BPRewardType::Advanced || type == BPRewardType::All)
        for (auto& row : rows) rewards.AddRange(GetAdvancedRewards(*row));
    // The top pass's gifts belong to no level, so the rows play no part here, and All does not
    // include them.
    if (type == BPRewardType::Top) {
        rewards.AddRange(BattlePassVO()->TopCurrency);
        rewards.Add(BattlePassVO()->TopAnimal);
    }
    return Sums(rewards);
}
// Takes every row, whatever the level and whatever has been collected.
List<Ref<ItemCount>> BattlePassModule::GetAllRewardsInAdvanced() const {
    List<Ref<ItemCount>> rewards;
    for (auto& row : BattlePassRewardCfg::Instance()->ConfigList()) rewards.AddRange(GetAdvancedRewards(*row));
    return Sums(rewards);
}

// ---- the season's great gift

string BattlePassModule::GetMainRewardName() const {
    // The gift is an item; the building it unlocks has the name. If it unlocks none, the name is
    // empty, though GetMainRewardIcon still asks for the item's icon.
    const string building = BuildingObject_UnlockCfg::Instance()->GetBuildingIdByItem(BattlePassVO()->MainRewardId);
    return building.empty() ? string() : BuildingObjectSceneInfoCfg::Instance()->GetData(building)->BuildingName;
}
Ref<Sprite> BattlePassModule::GetMainRewardIcon() const { return ItemModule->GetItemIcon(BattlePassVO()->MainRewardId); }
bool BattlePassModule::CheckHasMainReward() const {
    const string building = BuildingObject_UnlockCfg::Instance()->GetBuildingIdByItem(BattlePassVO()->MainRewardId);
    // Asks for the building, not the item. A main gift that unlocks no building counts as not
    // owned.
    return !building.empty() && PlayerModule->HasBuildingById(building);
}
