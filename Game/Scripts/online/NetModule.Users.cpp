/*
 * Finds players' rows by id, name or number and keeps them in two caches: UserDataDictionary,
 * which also holds the player's own row, and userDatas, filled by the searches for others. The own
 * row is read anew in place where possible, since it may hold changes that have not been sent.
 * ClearPlayerLC empties both caches together with that of the saves.
 */
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/LCGameSaveData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RowCache.h"
#include "online/VokLCQuery.h"

using WendleGameService::NoAnswer;

static Ref<VokLCQuery<LCUserData>> Users() { return New<VokLCQuery<LCUserData>>(LCClassName::UserData); }

Task<Ref<LCUserData>> NetModule::FindUserData(string clientId, bool isReFind) {
    if (clientId.empty()) {
        LogError("clientId为空");
        co_return nullptr;
    }
    // The dictionary is handed SearchUserData as its way to look for a row; an empty id is stopped
    // above and doesn't reach it.
    co_return co_await UserDataDictionary->Find(clientId, isReFind, {this, &NetModule::SearchUserData});
}
Task<Ref<LCUserData>> NetModule::SearchUserData(string clientId) {
    return Users()->WhereEqualTo(UserDataKey::WendleGameSystemUserId, clientId)->First();
}

Task<Ref<LCUserData>> NetModule::FindUserDataBySystemId(string systemId, bool reCheckCache) {
    if (auto known = userDatas.Get(systemId); known && !reCheckCache) {
        Log("IMLog：查找用户数据：直接返回 {0}", systemId);
        co_return known;
    }
    auto user = co_await SearchUserData(systemId);
    // The text may be a user name instead of an id. The row is cached under whatever was asked
    // for, so the next call with the same text finds it.
    if (!user) user = co_await Users()->WhereEqualTo(UserDataKey::SystemUserName, systemId)->First();
    if (user) userDatas[systemId] = user;
    co_return user;
}
Task<Ref<LCUserData>> NetModule::FindUserDataByUID(string unum) {
    return Users()->WhereEqualTo(UserDataKey::UIDNum, unum)->First();
}
Task<List<Ref<LCUserData>>> NetModule::FindUsers(List<string> systemIds) {
    List<Ref<LCUserData>> users;
    if (systemIds.IsEmpty()) co_return users;
    // One query for all ids. The result follows the order of systemIds and not that of the rows;
    // ids without a row are left out, so it can be shorter than the list.
    const auto rows = co_await Users()->WhereContainedIn(UserDataKey::WendleGameSystemUserId, systemIds)->Find();
    for (auto& id : systemIds)
        if (const auto user = rows.Find([&](auto& row) { return row->WendleGameSystemId() == id; }))
            users.Add(userDatas[id] = user);
    co_return users;
}

// ---- the player himself

Task<Ref<LCUserData>> NetModule::GetPlayerLC() {
    const string id = SystemId();
    if (id.empty()) co_return nullptr;    // nobody plays
    auto own = co_await FindUserData(id);
    // A row without an objectId is not accepted as found and is searched for again.
    if (own && !own->objectId().empty()) co_return own;
    LogWarning("未找到用户数据，重新在网络加载: {0}", id);
    co_return co_await FindUserData(id, true);
}
Task<Ref<LCUserData>> NetModule::GetReCachePlayerLC() {
    const string id = SystemId();
    if (auto known = UserDataDictionary->rows.Get(id)) {    // what it has not sent yet must not be lost
        // Three ways on: Done keeps the same object, Failed or a change of player throws, and any
        // other end drops the cached row and searches for it again.
        const RowLoad end = co_await known->LoadAnew();
        if (end == RowLoad::Failed || id != SystemId())
            throw NoAnswer("no answer about the player's row");    // or somebody else plays by now
        if (end == RowLoad::Done) co_return known;
    }
    UserDataDictionary->Forget(id);
    co_return co_await GetPlayerLC();
}
Task<string> NetModule::GetPlayerUIDNmuber() {
    auto own = co_await GetPlayerLC();
    co_return own ? co_await own->GetUIDNumber() : string();
}
Task<string> NetModule::GetUserSystemId(string userName) {
    if (userName == SystemId()) co_return userName;    // a new player's row comes a moment later
    auto user = co_await FindUserData(userName);
    if (!user) LogError("未找到用户数据: {0}", userName);
    co_return user ? user->WendleGameSystemId() : string();
}

// Names match in part and regardless of case, numbers in part as they stand.
bool NetModule::IsFindUser(const Ref<LCUserData>& userData, const string& findText) {
    return userData &&
           (Contains(ToLower(userData->PlayerName()), ToLower(findText)) || Contains(userData->UIDNumber(), findText));
}
void NetModule::ClearPlayerLC() {
    UserDataDictionary->Clear();
    userDatas.Clear();
    _gameSaveDataCache->Clear();
}

// Derived from the minutes since the row was last changed. 45 minutes give state 3, 180 give state
// 4 with 3 hours, 2880 give state 5 with 2 days, and from 30 days on it is state 6. The player's
// own row counts as online whatever its age.
Task<OnLinrStateData> NetModule::GetUserOnLineState(Ref<LCUserData> userData) {
    const double minutes = (co_await GetNetWorkTime()).MinutesSince(userData->updatedAt());
    if (minutes < 0.5 || userData->WendleGameSystemId() == SystemId()) co_return OnLinrStateData{1, Localized("在线")};
    if (minutes < 1) co_return OnLinrStateData{2, Localized("刚刚", "UI_Chat_LastTime_Just")};
    if (minutes < 60) co_return OnLinrStateData{3, Format(Localized("{0}分钟前"), ToInt(minutes))};
    if (minutes < 24 * 60) co_return OnLinrStateData{4, Format(Localized("{0}小时前"), ToInt(minutes / 60))};
    if (minutes < 30 * 24 * 60) co_return OnLinrStateData{5, Format(Localized("{0}天前"), ToInt(minutes / 60 / 24))};
    co_return OnLinrStateData{6, Localized("30天以上")};
}
