/*
 * Lets a visitor water a friend's fields, pays him for it, and shares the harvest with him when
 * the host reaps. The three flows, settling, sharing and fetching, each note in
 * BuiltInGameDiskData what is to be done (markWateringFarmItems, owedShares, fetchedWater) and
 * clear the note only after the services have answered. CheckWateringFarmItems starts again
 * whatever is still noted there. After a co_await the code compares the record, player or host it
 * began with, because another may have taken its place meanwhile.
 */
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "online/VokLCQuery.h"
#include "outings/BuiltInGameDiskData.h"
#include "outings/BuiltInGameModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TreasureRewardWindow.h"
#include "social/FriendModule.h"
#include "social/LCWateringData.h"
#include "social/SocialModule.h"
#include "tasks/TaskModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"

using WendleGameService::NoAnswer;

DESCRIBE(FarmUIdData, Object, UIds);

static const LCRow<LCWateringData> waterings(LCClassName::FriendShipWateringData);

/// One for each friend who has watered there.
static Ref<VokLCQuery<LCWateringData>> WateringsOf(const string& hostId) {
    return New<VokLCQuery<LCWateringData>>(LCClassName::FriendShipWateringData)
        ->WhereEqualTo(WateringDataKey::WateredUserUId, hostId);
}
// A row whose farmUId is null counts as one with no fields, so the callers needn't check for it.
static List<string> FieldsIn(const LCWateringData& row) {
    const auto fields = row.farmUId();
    return fields ? fields->UIds : List<string>();
}
/// `change` says false when there is nothing to do.
static Task<bool> ChangeFields(Ref<LCWateringData> row, Func<bool, List<string>&> change) {
    return row->ChangeShared({nullptr, [row, change] {
        // Worked out from what the row holds when this function runs, not from a list read
        // earlier. The new object is set only after `change` has agreed, so a false leaves the row
        // untouched.
        auto fields = New<FarmUIdData>();
        fields->UIds = FieldsIn(*row);
        if (!change(fields->UIds)) return false;
        row->farmUId(fields);
        return true;
    }});
}

// ---- on somebody else's island

int FriendModule::CurWateringStrength() const { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Watering); }
int FriendModule::MaxWateringStrength() const { return BuiltInGameModule->GetMaxVIT(BuiltInGameId::Watering); }

// Until CheckFriendWateredFarm has set knownHost to this very host nothing is thirsty, so no
// strength is spent before the marks are known.
bool FriendModule::IsThirsty(const string& farmUid) const {
    return SceneBuildModule->IsVisitorFriend() && visitFriendData == knownHost && SLGModule->HasFarmItem(farmUid) &&
           !MarkWateringCache.Contains(farmUid);
}

// True means that he lacked the strength, false that the water was poured. Nothing is sent from
// here: the field is noted under the host's id, and CheckWateringFarmItems settles it later.
// IsThirsty isn't asked again, so the caller has to do that first.
bool FriendModule::DepletionPhysicalStrengthAsync(const string& farmUid) {
    if (CurWateringStrength() < 1) return TopMiddleMessage::Show("体力不足"), true;
    BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Watering);
    BuiltInGameDiskData()->markWateringFarmItems[visitFriendData->WendleGameSystemId()].AddOnce(farmUid);
    BuiltInGameDiskData()->SetDirty();
    MarkWateringCache.AddOnce(farmUid);
    CheckWateringState();
    return false;
}

// May be called at any time, as a flow that is still running isn't started a second time. The
// empty list for RemoveMarkWatering means that there is no new harvest, only shares still owed.
void FriendModule::CheckWateringFarmItems() {
    const auto record = BuiltInGameDiskData();
    if (settling.IsDone() && !record->markWateringFarmItems.IsEmpty()) settling = TellSilence(SettleWatering());
    if (fetching.IsDone() && !record->fetchedWater.IsEmpty()) TellSilence(TakeWaterRewards(record->fetchedWater.Keys()));
    if (sharing.IsDone() && !record->owedShares.IsEmpty()) RemoveMarkWatering({});
}

/// First his own save knows of the water, then the host's fields do, then he is paid. So he is paid once, however the
/// game ends meanwhile.
Task<> FriendModule::SettleWatering() {
    const auto record = BuiltInGameDiskData();
    while (!record->markWateringFarmItems.IsEmpty()) {
        const auto [host, farms] = *record->markWateringFarmItems.begin();
        const string hostId = host;
        const List<string> poured = farms;
        co_await NetModule->UploadPlayerSaveData(true);
        // If this throws, the entry is still in the record, and a later CheckWateringFarmItems
        // tries the same fields again.
        const int watered = co_await MarkWatering(hostId, poured);
        if (record != BuiltInGameDiskData()) co_return;
        auto& rest = record->markWateringFarmItems[hostId];
        // Only the settled fields go. What he has poured while the services were answering stays,
        // and the loop takes it next.
        rest.RemoveWhere([&](auto& farm) { return poured.Contains(farm); });
        if (rest.IsEmpty()) record->markWateringFarmItems.Remove(hostId);
        record->SetDirty();
        // With 3 fields poured and 2 accepted, the strength for one comes back and two are paid.
        // With all 3 accepted the difference is 0 and nothing comes back.
        if (const int refused = poured.Count() - watered)
            BuiltInGameModule->RecoverVITByConst(
                BuiltInGameId::Watering, refused * BuiltInGameModule->GetReduceVitality(BuiltInGameId::Watering));
        if (watered > 0) ThankForWater(watered);
    }
}
// The pay grows with the fields: at 5 points each, 3 fields bring 15 coins.
void FriendModule::ThankForWater(int fields) {
    GameStatisticsModule->AddNumber(GameStatisticsKey::Socializing_Watering, fields);
    TaskModule->TriggerTaskEvent(TaskEventType::Socializing_Watering, {fields});
    const int coins = GlobalSettingCfg::Instance()->GetGlobalSettingData()->AddFriendshipPoints * fields;
    TopMiddleMessage::Show(Format(Localized("感谢你的帮助！{0}+{1}"), ItemModule->GetItemName(ItemId::FriendShipCoin), coins));
    ItemModule->AddItem(ItemId::FriendShipCoin, coins, CurrencySourceType::FriendGift, "");
}

// There is one row for each pair of waterer and host. If it is missing, a new one starts with no
// fields; whether the services take the water is decided by the change in MarkWatering.
Task<Ref<LCWateringData>> FriendModule::GetWateringData(string hostId) {
    const string own = NetModule->SystemId();
    auto row = co_await WateringsOf(hostId)->WhereEqualTo(WateringDataKey::UserName, own)->First();
    if (row) co_return row;
    row = New<LCWateringData>();
    row->userUId(own);
    row->wateredUserUId(hostId);
    row->farmUId(New<FarmUIdData>());
    co_await row->TrySave();
    co_return row;
}
// Gives the number of these fields that the services hold for him afterwards. A final refusal is
// shown and gives 0, so that SettleWatering returns the strength; any other failure throws, and
// the water stays noted.
Task<int> FriendModule::MarkWatering(string hostId, List<string> farmUids) {
    const auto row = co_await GetWateringData(hostId);
    const bool isSaved = co_await ChangeFields(row, {nullptr, [farmUids](auto& fields) {
        const int before = fields.Count();
        for (auto& farm : farmUids) fields.AddOnce(farm);
        // No growth means that the row had them all, as after an earlier try whose answer was
        // lost.
        return fields.Count() > before;
    }});
    if (!isSaved) {
        if (!row->refusal || !row->refusal->IsFinal()) throw NoAnswer("nobody knows of the water for {0}", hostId);
        TopMiddleMessage::Show(row->refusal->Sentence());
        co_return 0;
    }
    // Settling may come long after the visit, so the island hears of it only while he is still
    // there.
    if (IsVisiting(hostId)) SocialModule->SendHideOperation(HideOperationType::Watered, "", HeadChannelType::Island);
    const auto held = FieldsIn(*row);    // somebody else may have been faster
    // Asked for 1, 2 and 3 with only 1 and 2 in the row, this gives 2.
    co_return farmUids.Where([&](auto& farm) { return held.Contains(farm); }).Count();
}

Task<List<string>> FriendModule::GetFriendWateredFarm(string hostId) {
    List<string> farms;
    for (auto& row : co_await WateringsOf(hostId)->Find())
        for (auto& farm : FieldsIn(*row)) farms.AddOnce(farm);
    co_return farms;
}
Task<> FriendModule::CheckFriendWateredFarm() {
    if (!SceneBuildModule->IsFriendMode()) co_return;
    const auto host = visitFriendData;
    const string hostId = host->WendleGameSystemId();
    const auto watered = co_await GetFriendWateredFarm(hostId);
    // He may have gone home or on to another island meanwhile, and these marks would be laid on
    // the wrong fields.
    if (!SceneBuildModule->IsFriendMode() || visitFriendData != host) co_return;
    // Water that isn't settled yet is missing from the rows, so his own notes are joined with
    // them. knownHost comes after the marks, since it is what opens IsThirsty.
    MarkWateringCache = BuiltInGameDiskData()->markWateringFarmItems.Get(hostId);
    for (auto& farm : watered) MarkWateringCache.AddOnce(farm);
    knownHost = host;
    CheckWateringState();
}

// ---- at home

Task<> FriendModule::LoadIsWateredFarm() {
    const string own = NetModule->SystemId();
    List<Ref<LCWateringData>> rows;
    try {
        rows = co_await WateringsOf(own)->Find();
    } catch (const NoAnswer& silence) { co_return LogWarning("{0}", silence.what()); }
    if (own != NetModule->SystemId()) co_return;
    // Cleared only now that the answer is here, so a silent service leaves the former marks
    // standing.
    WateredFarm.Clear();
    UserWateredFarmCache.Clear();
    for (auto& row : rows)
        for (auto& farm : FieldsIn(*row)) {
            WateredFarm.AddOnce(farm);
            UserWateredFarmCache[row->userUId()].AddOnce(farm);
        }
    CheckWateredState();
}
// Empty when nobody has watered there.
string FriendModule::GetWateredUserByFarmId(const string& farmUId) const {
    for (auto& [user, farms] : UserWateredFarmCache)
        if (farms.Contains(farmUId)) return user;
    return {};
}
Task<Ref<LCUserData>> FriendModule::GetWateredByFriendHeadSpritAsync(string farmUId) {
    const string user = GetWateredUserByFarmId(farmUId);
    try {
        if (!user.empty()) co_return co_await NetModule->FindUserDataBySystemId(user);
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }
    co_return nullptr;
}

// Has to come before RemoveMarkWatering for the same field, which takes the noted crops and works
// out the shares from them.
void FriendModule::RewardWatering(const string& farmUId, const string& combineId) { reaped[farmUId] = combineId; }

Task<> FriendModule::RemoveMarkWatering(List<string> farmUIds) {
    // Taken before the first wait, so crops reaped while another harvest is being shared are kept
    // for their own call.
    const auto crops = std::exchange(reaped, {});
    const bool hasWatered = WateredFarm.RemoveWhere([&](auto& farm) { return farmUIds.Contains(farm); }) > 0;
    if (hasWatered) CheckWateredState();
    // A harvest on which no friend's water lay ends here, while the empty list goes on to the owed
    // shares.
    if (!hasWatered && !farmUIds.IsEmpty()) co_return;
    const auto record = BuiltInGameDiskData();
    // Looked at again after each wait, because another caller may have put his own harvest here
    // first. A failure of the other one doesn't stop this one.
    while (!sharing.IsDone()) {    // one harvest after the other
        const auto other = sharing;
        try {
            co_await other;
        } catch (...) {}
    }
    if (record != BuiltInGameDiskData()) co_return;
    sharing = ShareHarvest(farmUIds, crops);
    // The copy is awaited, as OnPlayerLeft may reset `sharing` while this one runs.
    const auto own = sharing;
    co_await own;
}
/// Who has watered gets his share when the field is free again. His host's save remembers it until he has it, and the
/// services let it pass only once.
Task<> FriendModule::ShareHarvest(List<string> farmUIds, Dictionary<string, string> crops) {
    const auto record = BuiltInGameDiskData();
    const auto isReaped = [farmUIds](auto& farm) { return farmUIds.Contains(farm); };
    try {
        if (!farmUIds.IsEmpty())
            for (auto& row : co_await WateringsOf(NetModule->SystemId())->Find()) {
                // If the row holds 1, 2 and 3 and the host has reaped 1 and 2, these two are freed
                // and 3 stays for a later harvest. A freed field without a noted crop leaves the
                // row, too, but brings no share.
                const auto freed = FieldsIn(*row).Where(isReaped);
                for (auto& farm : freed)
                    if (auto* crop = crops.Find(farm))
                        record->owedShares[row->userUId()].AddRange(BuildingObject_CombineCfg::RowOf(*crop)->Production);
                if (freed.IsEmpty()) continue;
                record->SetDirty();
                if (!co_await ChangeFields(row, {nullptr, [isReaped](auto& fields) { return fields.RemoveWhere(isReaped) > 0; }}))
                    throw NoAnswer("the water of {0} is still there", row->userUId());
            }
        // Walks over a copy, since entries are removed on the way. If the services fall silent,
        // this friend and those after him stay in the record.
        for (auto& [id, share] : Dictionary(record->owedShares)) {
            const string friendId = id;
            if (record != BuiltInGameDiskData()) co_return;
            co_await SocialModule->AddUserRewardItem(friendId, share);
            record->owedShares.Remove(friendId);
            record->SetDirty();
        }
    } catch (const NoAnswer& silence) { LogWarning("the harvest is shared later: {0}", silence.what()); }
}

// True when he has been given something, false when there is nothing, no room for it, or another
// record in use by now.
Task<bool> FriendModule::TakeWaterRewards(List<string> friendIds) {
    while (!fetching.IsDone()) {    // one after the other: both may want the same
        const auto other = fetching;
        try {
            co_await other;
        } catch (const NoAnswer&) {}    // whoever began it has heard of it
    }
    fetching = FetchWaterRewards(friendIds);
    co_return co_await fetching;
}
/// His save remembers what he takes out of the row until he has it, as the answer may be lost.
Task<bool> FriendModule::FetchWaterRewards(List<string> friendIds) {
    const auto record = BuiltInGameDiskData();
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (record != BuiltInGameDiskData()) co_return false;
    List<Ref<ItemCount>> goods;
    Dictionary<string, List<Ref<ItemCount>>> waiting;
    for (auto& id : friendIds) {
        // What is still in the row has not been taken yet. What only the record knows was taken by
        // a try whose answer was lost.
        const auto left = own->GetWaterRewardItemsFromUser(id);
        if (!left.IsEmpty()) waiting[id] = left;
        goods.AddRange(left.IsEmpty() ? record->fetchedWater.Get(id) : left);
    }
    // Looked at before anything is taken, so without room the goods stay where they are.
    if (goods.IsEmpty() || !ItemModule->HasRoomFor(goods)) co_return false;
    for (auto& [id, left] : waiting) record->fetchedWater[id] = left;
    record->SetDirty();
    co_await NetModule->UploadPlayerSaveData(true);
    if (record != BuiltInGameDiskData()) co_return false;
    const auto taken =
        std::make_shared<Dictionary<string, List<Ref<ItemCount>>>>();    // a friend may have added something meanwhile
    const bool isTaken =
        co_await own->Change<List<WaterRewardData>>(UserDataKey::WaterRewardItems, {nullptr, [friendIds, taken](auto& rewards) {
        for (auto& reward : rewards)
            if (friendIds.Contains(reward.fromUserId)) (*taken)[reward.fromUserId] = reward.itemCounts;
        return rewards.RemoveWhere([&](auto& reward) { return friendIds.Contains(reward.fromUserId); }) > 0;
    }});
    if (!isTaken) throw NoAnswer("what friends have left could not be taken");
    if (record != BuiltInGameDiskData()) co_return false;
    goods.Clear();
    for (auto& id : friendIds) {
        // What the change took out counts before the record's copy. If a lost answer had already
        // removed 4 wheat, `taken` has nothing from this friend, and the record supplies those 4
        // once.
        goods.AddRange(taken->Get(id, record->fetchedWater.Get(id)));
        record->fetchedWater.Remove(id);
    }
    record->SetDirty();
    ItemModule->AddItem(goods, CurrencySourceType::FriendGift);
    NetModule->UploadPlayerSaveData(true);
    TreasureRewardWindow::ShowRewards(goods);
    co_return true;
}
