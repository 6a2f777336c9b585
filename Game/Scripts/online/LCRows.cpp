/*
 * Enters row classes for their tables and carries values between rows and the game: save records
 * as texts, numbers from a shared counter, and a season's points. The setters for records and
 * points only change columns, and the caller has to save the row, while BuildUID saves its counter
 * itself through ChangeShared.
 */
#include "online/LCGameSaveData.h"
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "online/LCProductionRankingData.h"
#include "online/NetModule.h"
#include "online/NetWorkToolModule.h"
#include "online/VokLCQuery.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "views/PlayGameDiskData.h"

DESCRIBE(ProductionRankingData, Object, systemUserName, productionPoints);

static const LCRow<LCGameSaveData> saves(LCClassName::GameSaveData);
static const LCRow<LCPlayerBugSaveData> reports(LCClassName::PlayerBugSaveData);
static const LCRow<LCUIDTable> counters(LCClassName::UIDTable);
static const LCRow<LCProductionRankingData> points(LCClassName::ProductionRankingData);
SUPPLY(NetWorkToolModule);

// ---- saves

Dictionary<string, string> SaveRow::GetGameSaveData() const {
    Dictionary<string, string> texts;
    for (auto& key : DataFactory::GetSaveDataKey()) texts[key] = GetString(key);
    return texts;
}
double SaveRow::PlayTime() const {
    const string text = GetString(DataFactory::GetSaveKey(typeid(TimeData)));
    try {
        // A text that can't be parsed ends in -1 too, just like a missing one.
        if (!text.empty()) return FromJson<Ref<TimeData>>(text)->playGameTime;
    } catch (const std::exception&) {}    // whoever loads it says so
    return -1;
}
Task<> SaveRow::SetGameSaveDatas(Dictionary<string, string> texts) {
    // Taken before the loop overwrites the time record. If it was 3600 and the new texts leave it
    // so, UploadDateTime stays; at 3660 it gets the new time. A row without a time gets one in
    // either case.
    const double before = PlayTime();
    for (auto& [key, text] : texts) {
        Value value;
        value.content = std::move(text);    // a copy of a long one takes its time
        Set(key, std::move(value));
    }
    const string time = co_await ModuleControl::NetModule->GetNetWorkTimeString();
    // Signing in changes records, too, but only play makes outdated what another device has kept
    if (UploadDateTime().empty() || PlayTime() != before) UploadDateTime(time);
    BaseModule::PlayGameDiskData()->SetSaveGameTime(time);
}
void LCGameSaveData::OnSaveHandle() {
    // A new row takes the player's id here, before it is sent; a loaded one keeps its own.
    if (objectId().empty()) objectId(Visitor::user->UserId());
}

// ---- numbers

Task<int> NetWorkToolModule::BuildUID(string counter) {
    auto row = co_await New<VokLCQuery<LCUIDTable>>(LCClassName::UIDTable)->WhereEqualTo("UIDKey", counter)->First();
    if (!row) {
        row = New<LCUIDTable>();
        row->UIDKey(counter);
    }
    // Adds to whatever the row holds at that moment: 41 becomes 42, but if another player has
    // stored 42 first, this runs again on the newer row and gives 43.
    const bool isOurs = co_await row->ChangeShared({nullptr, [row] {
        row->UID(row->UID() + 1);
        return true;
    }});
    // Without an arrived change the number might also go to someone else, so none is returned.
    if (!isOurs) throw WendleGameService::NoAnswer("no number from the counter {0}", counter);
    co_return row->UID();
}

// ---- points

Task<Ref<LCProductionRankingData>> LCProductionRankingData::Own() {
    const string id = Visitor::user->UserId();
    auto row = co_await New<VokLCQuery<LCProductionRankingData>>(LCClassName::ProductionRankingData)
                   ->WhereEqualTo(ProductionRankingDataKey::SystemUserName, id)
                   ->First();
    if (!row) {
        // This row exists only here until the caller saves it.
        row = New<LCProductionRankingData>();
        row->SystemUserName(id);
        row->ProductionPoints(0);
    }
    co_return row;
}
// Overwrites both columns, the player's id included; data must not be null.
void LCProductionRankingData::LoadProductionRankingData(const Ref<ProductionRankingData>& data) {
    SystemUserName(data->systemUserName);
    ProductionPoints(data->productionPoints);
}
Ref<ProductionRankingData> LCProductionRankingData::ToProductionRankingData() const {
    auto data = New<ProductionRankingData>();
    data->systemUserName = SystemUserName();
    data->productionPoints = ProductionPoints();
    return data;
}
