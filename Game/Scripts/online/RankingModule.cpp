/*
 * Reads the best places of the races and of fishing, finds the player's own score in each, and
 * writes his points. FindBest joins the score rows with their users and makes entries of them, and
 * GetRankType gives each its league. Another player may sign in during a co_await, so after one
 * the lists, the flags and the player's row are written only if SystemId is still the same.
 * Uploads run one behind the other, since looking for a row and making it are separate steps.
 */
#include "online/RankingModule.h"
#include "account/service/NetDataModule.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "online/LCRankingData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RankingData.h"
#include "online/VokLCQuery.h"
#include "races/AnimalSportsMeetingModule.h"
#include "ui/UIExtensionModule.h"

SUPPLY(RankingModule);
static const LCRow<LCRankingData> catches(LCClassName::FishingRankingData);
static const LCRow<LCRankingData_Sport> scores(LCClassName::AnimalSportRankingData);

string RankingData::GetRankName() const { return RankTypeItemCfg::Instance()->GetRankTypeName(rankType); }
Ref<Sprite> RankingData::GetRankIcon() const { return RankTypeItemCfg::Instance()->GetRankTypeIcon(rankType); }

static Ref<RankingData> EntryOf(const Ref<LCUserData>& user, int score, RankType rank) {
    auto entry = New<RankingData>();
    entry->userData = user;
    entry->playerName = user->PlayerName();
    entry->playerAvatar = user->PlayerAvatarId();
    entry->playerScore = score;
    entry->rankType = rank;
    entry->systemUserName = user->WendleGameSystemId();
    return entry;
}

void RankingModule::OnPlayerLeft() {
    InitRankData = InitingRankData = false;
    sportRankingDatas.Clear();
    fishingRankingDatas.Clear();
}
void RankingModule::ShowRankingWindow(RankingType type) { UIExtensionModule->ShowWindow("RankingList_" + NameOf(type)); }

Task<> RankingModule::InitRankDatas() {
    if (InitingRankData) {
        co_await Until([this] { return !InitingRankData; });
        co_return;
    }
    // Both are set before the first co_await, so a second caller waits above and doesn't read the
    // ranking again.
    InitRankData = InitingRankData = true;
    const string ownId = NetModule->SystemId();
    bool isAnswered = true;
    try {
        co_await GetAnimalSportRankingList();
    } catch (const std::exception& error) {
        LogWarning("获取排名数据失败：{0}", error.what());
        isAnswered = false;
    }
    if (ownId != NetModule->SystemId()) co_return;    // somebody else plays now, and has asked himself
    // After a failure this goes back to false, so InitingEnd doesn't claim a ranking. The event
    // comes after both flags, and after a failure too, so its listeners aren't left waiting.
    InitRankData = isAnswered;
    InitingRankData = false;
    RankingEventCenter->PostEvent(RankingEventName::RankInitingEnd);
}

// ---- the best

Task<List<Ref<RankingData>>> RankingModule::GetAnimalSportRankingList() {
    // The caller gets his list either way; only the cache depends on the id. If FindBest throws,
    // the cache keeps what it had.
    const string ownId = NetModule->SystemId();
    const auto best = co_await FindBest(LCClassName::AnimalSportRankingData, GetRankingMaxCount());
    if (ownId == NetModule->SystemId()) sportRankingDatas = best;    // else somebody else plays now
    co_return best;
}
Task<List<Ref<RankingData>>> RankingModule::GetRankingList(int count) {
    const string ownId = NetModule->SystemId();
    const auto best = co_await FindBest(LCClassName::FishingRankingData, count);
    if (ownId == NetModule->SystemId()) fishingRankingDatas = best;
    co_return best;
}

/// Players who are gone leave their place to the next one.
Task<List<Ref<RankingData>>> RankingModule::FindBest(string table, int most) {
    auto rows = co_await New<VokLCQuery<LCRankingData>>(table)->Limit(most * 2)->Find();    // the best first
    // Sorted before ToInt cuts off the fraction, so 99.7 stands above 99.2 though both show 99. Of
    // two rows with one id the higher score is met first and kept.
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a->PlayerScore() > b->PlayerScore(); });
    Dictionary<string, int> scores;
    for (auto& row : rows) {
        if (scores.Contains(row->SystemUserName())) LogError("重复的排名数据:{0}", row->SystemUserName());
        else scores[row->SystemUserName()] = ToInt(row->PlayerScore());
    }
    const auto ids = scores.Keys();
    List<Ref<RankingData>> best;
    // The next batch of ids is looked up only while places are free. If 3 of the first 10 players
    // are gone, the following ids fill those 3 places. With most at 0 the loop never starts, so a
    // step of 0 can't go round forever.
    for (int from = 0; from < ids.Count() && best.Count() < most; from += most) {
        const auto users = co_await NetModule->FindUsers(ids.Range(from, most));
        for (auto& user : users) {
            if (best.Count() == most) break;
            const int score = scores[user->WendleGameSystemId()];
            const auto entry = best.Add(EntryOf(user, score, GetRankType(score)));
            entry->playerRank = best.Count();
            entry->isCurrentPlayerData = entry->systemUserName == NetModule->SystemId();
        }
    }
    co_return best;
}

// ---- the player's own

Task<Ref<RankingData>> RankingModule::FindOwn(string table, RankType least) {
    const auto row = co_await New<VokLCQuery<LCRankingData>>(table)
                         ->WhereEqualTo(RankingDataKey::SystemUserName, NetModule->SystemId())
                         ->First();
    const auto entry = co_await GetDefaultRankingData();
    entry->playerScore = row ? ToInt(row->PlayerScore()) : 0;
    // least counts only where there is no row. A row with 0 points gives Bronze, while an angler
    // without a row is None. The place stays 0, as it isn't looked up here.
    entry->rankType = row ? GetRankType(entry->playerScore) : least;
    co_return entry;
}
Task<Ref<RankingData>> RankingModule::GetUserRanking() { return FindOwn(LCClassName::FishingRankingData, RankType::None); }
Task<Ref<RankingData>> RankingModule::GetUserRankingSport() {
    return FindOwn(LCClassName::AnimalSportRankingData, RankType::Bronze);
}
Task<Ref<RankingData>> RankingModule::GetDefaultRankingData() {
    const auto user = co_await NetModule->GetPlayerLC();
    if (!user) throw WendleGameService::NoAnswer("no row for the player");
    const auto entry = EntryOf(user, 0, RankType::None);
    entry->isCurrentPlayerData = true;
    co_return entry;
}

// A row made here isn't saved yet. Two callers at once would both find nothing and each save a new
// one, so UploadAfter lets them in singly.
template <class T> static Task<Ref<LCRankingData>> OwnRow(string table, string id) {
    Ref<LCRankingData> row = co_await New<VokLCQuery<T>>(table)->WhereEqualTo(RankingDataKey::SystemUserName, id)->First();
    if (row) co_return row;
    row = New<T>();
    row->SystemUserName(id);
    co_return row;
}
Task<> RankingModule::Upload(RankingType type, Func<int> score) { return uploading = UploadAfter(uploading, type, score); }
Task<> RankingModule::UploadAfter(Task<> before, RankingType type, Func<int> score) {
    // Watches IsDone instead of awaiting the earlier upload, so an exception in that one isn't
    // thrown again here.
    co_await Until([before] { return before.IsDone(); });
    if (!NetModule->IsInited()) co_return;
    const string id = co_await NetModule->GetUserSystemId();
    Ref<LCRankingData> row;
    if (type == RankingType::Fishing) row = co_await OwnRow<LCRankingData>(LCClassName::FishingRankingData, id);
    else row = co_await OwnRow<LCRankingData_Sport>(LCClassName::AnimalSportRankingData, id);
    if (id != NetModule->SystemId()) co_return;    // somebody else plays now
    // With 30 points at the call and 40 by now, 40 is written.
    row->PlayerScore(float(score()));
    co_await row->Save();
}

// ---- leagues

RankType RankingModule::GetRankType(int score) {
    // Each league's step is taken off the points until they no longer suffice. With steps of 100,
    // 300 and 600, a score of 400 leaves 300, then 0, and stops at Gold. Diamond ends the loop, so
    // no step beyond it is asked for. The leagues have to be numbered without gaps.
    auto rank = RankType::Bronze;
    for (int left = score; rank < RankType::Diamond; rank = RankType(int(rank) + 1)) {
        left -= ::AnimalSportsMeetingModule::GetNextRankIntegralValue(rank);
        if (left < 0) break;
    }
    return rank;
}
int RankingModule::GetRankingMaxCount() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->RankingMaxCount; }
