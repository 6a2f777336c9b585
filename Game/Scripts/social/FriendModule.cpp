/*
 * Keeps the player's friends, the requests between players and the strangers recommended to him.
 * Each player changes only his own list of friends, so rows of LCFriendData carry the news to the
 * other side. A request begins as Pending and is either deleted or set to Accept; the asker's
 * CatchUp turns Accept into a friendship on his side, and a Delete row into the end of one.
 * friendList and friendRequestList are caches that live until MarkNeedReloadFriendRequestList or
 * OnPlayerLeft drops them. Where a save must not fail unnoticed, Need turns the failure into
 * NoAnswer, and the steps after it don't run.
 */
#include "social/FriendModule.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "resources/Device.h"
#include "social/FriendWindow.h"
#include "social/LCFriendData.h"
#include "social/chat/ChatModule.h"
#include "tasks/TaskModule.h"
#include "ui/RedPointModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

using WendleGameService::NoAnswer;
using Users = List<Ref<LCUserData>>;

SUPPLY(FriendModule);
static const LCRow<LCFriendData> row(LCClassName::FriendData);

/// Who looks after the islands, and is everybody's friend who wants it.
constexpr const char* Helper = "GM001";
constexpr const char *From = "WendleGameSystemUserId", *To = "WendleGameSystemUserId_Friend";

using FriendRows = Ref<VokLCQuery<LCFriendData>>;
static FriendRows Rows(FriendState state) {
    return New<VokLCQuery<LCFriendData>>(LCClassName::FriendData)->WhereEqualTo("FriendState", NameOf(state));
}
/// The open request of one player to another; none when there is none.
static Task<Ref<LCFriendData>> Request(string from, string to) {
    return Rows(FriendState::Pending)->WhereEqualTo(From, from)->WhereEqualTo(To, to)->First();
}
/// Everything later waits until the services have it.
static void Need(bool isSaved) {
    if (!isSaved) throw NoAnswer("the player's friends could not be saved");
}

void FriendModule::OnPlayerLeft() {
    visitFriendData = knownHost = nullptr;
    MarkWateringCache.Clear();
    // The visit is over in either case, but the lists and marks stay as long as NetModule is still
    // inited.
    if (NetModule->IsInited()) return;
    ClearVisitFriendChannelChatCache();
    // A check of the red marks that is still waiting sees the new number and drops its answer, so
    // the former player's marks don't come back.
    ++requestChecks;
    friendList = friendRequestList = std::nullopt;
    viewedFriendRequestCache.Clear();
    randomFriendRecommendCache.Clear();
    WateredFarm.Clear();
    UserWateredFarmCache.Clear();
    reaped.Clear();
    settling = sharing = {};    // the next player doesn't wait for them
    fetching = {};
    RedPointModule::Instance()->ClearRedPointActive(RedPath::Friend_FriendApplication);
}

// ---- the friends

/// The most he has ever had at once. Ripple is everybody's friend.
static void CountFriends(const LCUserData& own) {
    // Only what exceeds the number on record is added. With 5 recorded and 7 friends now it is 2;
    // with 4 friends it is nothing, so losing a friend and finding another isn't counted twice.
    auto& statistics = ModuleControl::GameStatisticsModule;
    const int more =
        own.Friends().Where([](auto& id) { return id != Helper; }).Count() - statistics->GetNumber(GameStatisticsKey::Friends);
    if (more < 1) return;
    statistics->AddNumber(GameStatisticsKey::Friends, more);
    ModuleControl::TaskModule->TriggerTaskEvent(TaskEventType::Friend, {EventActionType::Statistics});
}
// Brings his own list up to date with what others have done: first those who accepted him, then
// those who removed him. Each row is set to None only after his list is saved, so a failure
// between the two leaves the row for the next time.
Task<> FriendModule::CatchUp(Ref<LCUserData> own) {
    const string id = own->WendleGameSystemId();
    // He must not stand in his own list.
    Need(co_await own->Unfollow(id));
    for (auto& request : co_await Rows(FriendState::Accept)->WhereEqualTo(From, id)->Find()) {
        const auto other = co_await NetModule->FindUserData(request->WendleGameSystemUserId_Friend());
        if (!other) {
            LogError("好友数据异常：{0}", request->UserName_Friend());
            // The row stays as it is, and the remaining ones are still handled.
            continue;
        }
        Need(co_await own->Follow(other));
        const auto crossed = co_await Request(other->WendleGameSystemId(), id);
        // Accepted at 10:05, a crossed request from 10:00 is settled along with it. One made at
        // 10:10 is a new wish and stays.
        if (crossed && crossed->createdAt() < request->updatedAt())
            co_await crossed->Delete();    // both had asked, and one answer is enough
        TopMiddleMessage::Show(other->PlayerName() + Localized("已成为好友"));
        request->FriendState(FriendState::None);
        co_await request->Save();
    }
    for (auto& removal : co_await Rows(FriendState::Delete)->WhereEqualTo(To, id)->Find()) {
        Need(co_await own->Unfollow(removal->WendleGameSystemUserId()));
        ChatModule->ForgetFriend(removal->WendleGameSystemUserId());
        removal->FriendState(FriendState::None);
        co_await removal->Save();
    }
    CountFriends(*own);
}
// Catches up before it reads, so whoever has just accepted is already among the friends. It
// neither uses nor fills friendList; IsFriend does that.
Task<Users> FriendModule::GetFriendDataList(bool ContainsBlackList) {
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (!own) co_return Users();
    co_await CatchUp(own);
    co_return co_await own->GetFriends(ContainsBlackList);
}

static bool Has(const Users& users, const string& id) {
    return users.Any([&](auto& user) { return user->WendleGameSystemId() == id; });
}

Task<bool> FriendModule::IsFriend(string playerId, bool reCache) {
    if (!reCache && friendList) co_return Has(*friendList, playerId);
    // Another player may be signed in when the answer comes, and his cache must not get this one's
    // friends.
    const string own = NetModule->GetUserWendleGameSystemId();
    const auto friends = co_await GetFriendDataList(false);
    if (own == NetModule->GetUserWendleGameSystemId()) friendList = friends;
    co_return Has(friends, playerId);
}
Task<bool> FriendModule::IsFriendBySystemUserName(string systemUserName) { return IsFriend(systemUserName); }

// True when either has blocked the other. His own list is looked at first, so when both have
// blocked, the message speaks of his own.
bool FriendModule::CheckBlockState(const Ref<LCUserData>& userData, const Ref<LCUserData>& friendData, bool showTip) {
    const bool isOwnWish = userData->BlockedList().Contains(friendData->WendleGameSystemId());
    if (!isOwnWish && !friendData->BlockedList().Contains(userData->WendleGameSystemId())) return false;
    if (showTip) TopMiddleMessage::Show(isOwnWish ? "对方已在黑名单" : "您已被对方加入黑名单");
    return true;
}

// ---- requests

/// The players in that column of the requests.
static Task<Users> Askers(FriendRows requests, string column) {
    if (ModuleControl::NetModule->GetUserWendleGameSystemId().empty()) co_return Users();
    const auto rows = co_await requests->Find();
    const auto users =
        co_await ModuleControl::NetModule->FindUsers(rows.Select([&](auto& request) { return request->GetString(column); }));
    // A request whose player can't be found is logged and left out of the answer, but its row
    // stays.
    for (auto& request : rows)
        if (!Has(users, request->GetString(column))) LogError("好友请求数据异常：{0}", request->GetString(column));
    co_return users;
}
// Those who have asked him. GetUserRequestDataList swaps the two columns and gives those whom he
// has asked.
Task<Users> FriendModule::GetFriendRequestDataList() {
    return Askers(Rows(FriendState::Pending)->WhereEqualTo(To, PlayerModule->GetWendleGameUserId()), From);
}
Task<Users> FriendModule::GetUserRequestDataList() {
    return Askers(Rows(FriendState::Pending)->WhereEqualTo(From, PlayerModule->GetWendleGameUserId()), To);
}
Task<List<string>> FriendModule::GetFriendRequestList() {
    // Asked for once and then kept. MarkNeedReloadFriendRequestList has to be called after a
    // change, or the old names go on being given.
    if (!friendRequestList) friendRequestList = co_await GetFriendRequestDataList();
    co_return friendRequestList->Select([](auto& user) { return user->UserName(); });
}
// Whether the other one has asked him; IsRequesting is the reverse. Both ask the services and not
// the cache, so RequestAddFriend decides on the present state.
Task<bool> FriendModule::IsInRequestList(string playerId) {
    co_return bool(co_await Request(playerId, PlayerModule->GetWendleGameUserId()));
}
Task<bool> FriendModule::IsRequesting(string playerId) {
    co_return bool(co_await Request(PlayerModule->GetWendleGameUserId(), playerId));
}

// The caches are dropped before the event goes out, so a listener that reads at once doesn't get
// the old lists.
void FriendModule::MarkNeedReloadFriendRequestList() {
    friendList = friendRequestList = std::nullopt;
    FriendEventCenter->PostEvent(FriendEventName::NeedReloadFriendRequestList);
}
Task<> FriendModule::CheckFriendRequestRedPoint() {
    try {
        // When checks 4 and 5 overlap, only 5 may set the marks, even if the answer to 4 comes
        // last.
        const int check = ++requestChecks;
        const auto ids = (co_await GetFriendRequestDataList()).Select([](auto& user) { return user->WendleGameSystemId(); });
        if (check != requestChecks) co_return;    // he has answered meanwhile, or left
        RedPointModule::Instance()->SetRedPointsBelow(RedPath::Friend_FriendApplication,
            ids.Where([this](auto& id) { return !HasViewedFriendRequest(RedPath::Friend_FriendApplication + id); }));
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}

// The reasons against it are tried one by one, and the first that holds is shown and ends the
// attempt. A player who doesn't exist is an error and not a refusal.
Task<bool> FriendModule::RequestAddFriend(string playerId) {
    if (playerId == PlayerModule->GetWendleGameUserId()) co_return TopMiddleMessage::Refuse("不能添加自己为好友");
    const ShortLoadJob waiting(ShortLoadKey::ReloadFriendShowData, "加载中……");
    const auto own = co_await NetModule->GetPlayerLC(), other = co_await NetModule->ReFindUserData(playerId);
    if (!own || !other) throw Error("there is no player {0}", playerId);
    if (CheckBlockState(own, other, true)) co_return false;
    // Asks anew instead of trusting the cache. This also catches up, so one who has accepted
    // meanwhile counts as a friend.
    if (co_await IsFriend(playerId, true)) co_return TopMiddleMessage::Refuse("该好友已存在");
    if (co_await IsRequesting(playerId)) co_return TopMiddleMessage::Refuse("已发送过申请，请等待对方确认");
    if (co_await IsInRequestList(playerId)) co_return TopMiddleMessage::Refuse("对方已在申请列表中，请前往好友申请中确认");
    if (other->RefusesRequests()) co_return TopMiddleMessage::Refuse("对方不接受好友申请");
    // The helper has no request to answer: he follows her at once, and no row is written.
    if (other->UserName() == Helper) {
        Need(co_await own->Follow(other));
        TopMiddleMessage::Show(Localized("添加好友成功，让我们一起玩耶！", "UI_RequestAddFriend_GM"));
        FriendUIControl::ShowFriends();
        BehaviorActionModule::Instance()->NextFrame({this, &FriendModule::MarkNeedReloadFriendRequestList});
    } else {
        auto request = New<LCFriendData>();
        request->UserName(own->UserName());
        request->UserName_Friend(other->UserName());
        request->WendleGameSystemUserId(own->WendleGameSystemId());
        request->WendleGameSystemUserId_Friend(other->WendleGameSystemId());
        request->FriendState(FriendState::Pending);
        Need(co_await request->TrySave());
        TopMiddleMessage::Show(Localized("好友名片已发出，等待对方确认", "UI_RequestAddFriend"));
    }
    TaskModule->TriggerTaskEvent(TaskEventType::Friend, {EventActionType::Start});
    co_return true;
}
// His own list is saved before the row, because the asker follows as soon as he sees Accept. If
// the row then fails, the request is still open and can be accepted again or refused.
Task<> FriendModule::AcceptFriendRequest(string playerId) {
    const ShortLoadJob waiting(ShortLoadKey::ReloadFriendShowData, "加载中……");
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (!own) co_return;
    co_await CatchUp(own);    // an older friendship may have ended: not to be taken for this one
    // Without an open request nobody is followed, but ForgetRequest still clears what is left of
    // its mark.
    if (const auto request = co_await Request(playerId, own->WendleGameSystemId())) {
        // With a limit of 50, somebody with 49 friends can still accept and somebody with 50
        // can't. The request stays open then, as ForgetRequest isn't reached.
        if (own->Friends().Count() >= GlobalSettingCfg::Instance()->GetGlobalSettingData()->FriendMaxCount)
            co_return TopMiddleMessage::Show("好友人数已达到上限");
        if (!co_await own->Follow(playerId)) {
            own->Unfollow(playerId);    // he hears that it has failed, so it must not go with a later save
            Need(false);
        }
        request->FriendState(FriendState::Accept);
        Need(co_await request->TrySave());
        TaskModule->TriggerTaskEvent(TaskEventType::Friend, {EventActionType::Complete});
        CountFriends(*own);
    }
    ForgetRequest(playerId);
}
Task<> FriendModule::RefuseFriendRequest(string playerId) {
    const ShortLoadJob waiting(ShortLoadKey::ReloadFriendShowData, "加载中……");
    // Deleted and not marked, so the asker isn't told, and IsRequesting lets him ask again.
    if (const auto request = co_await Request(playerId, PlayerModule->GetWendleGameUserId())) co_await request->Delete();
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (own && own->Friends().Contains(playerId)) co_await DeleteFriend(playerId);    // he had begun to accept it
    ForgetRequest(playerId);
}
// The mark goes at once, without waiting for the services. The check started after it outdates any
// that is still running, which could bring the mark back. Forgetting that it was viewed lets a
// later request of the same player be marked again.
void FriendModule::ForgetRequest(const string& playerId) {
    const string path = RedPath::Friend_FriendApplication + playerId;
    viewedFriendRequestCache.Remove(path);
    RedPointModule::Instance()->SetRedPointActive(path, false);
    CheckFriendRequestRedPoint();
    MarkNeedReloadFriendRequestList();
}

// The other one learns of it by a row in the state Delete, which his own CatchUp acts on. Errors
// are logged and passed on, so a caller such as RefuseFriendRequest stops as well.
Task<> FriendModule::DeleteFriend(string playerId) {
    const ShortLoadJob waiting(ShortLoadKey::DeleteFriend, "删除好友中……");
    try {
        const auto own = co_await NetModule->GetReCachePlayerLC();
        if (!own) co_return;
        const string id = own->WendleGameSystemId();
        auto removal = co_await New<VokLCQuery<LCFriendData>>(LCClassName::FriendData)
                           ->WhereEqualTo("UserName_Friend", id)
                           ->WhereEqualTo("UserName", playerId)
                           ->First();
        if (!removal) {
            removal = New<LCFriendData>();
            removal->UserName_Friend(id);
            removal->UserName(playerId);
            removal->WendleGameSystemUserId(id);
            removal->WendleGameSystemUserId_Friend(playerId);
        }
        removal->FriendState(FriendState::Delete);
        Need(co_await removal->TrySave());    // first: his own list is mended by the next save
        Need(co_await own->Unfollow(playerId));
        ChatModule->ForgetFriend(playerId);
        MarkNeedReloadFriendRequestList();
    } catch (const std::exception& problem) {
        LogWarning("删除好友失败 => {0}", problem.what());
        throw;
    }
}
void FriendModule::CopyNumberId(const string& uidNumber) {
    Device::Clipboard(uidNumber);
    TopMiddleMessage::Show("复制岛民证成功！");
}

// ---- whom he might like

Users FriendModule::PickNew(const Users& candidates, int count, const DateTime& now) {
    struct Pool {
        double from, to;
    };
    // Takes the most recently seen first, and from each later pool only as many as are still
    // lacking. For a count of 5, with 3 new ones from the last day and 10 from the week, it takes
    // 3 and 2 and asks the last pool for none.
    const auto pick = [&](int& seenLately) {
        Users picked;
        seenLately = 0;
        // The pools don't overlap: an age of exactly 24 hours belongs to the first. Its lower end
        // lies far below zero, so a user updated after `now`, whose age is negative, is still let
        // in.
        for (auto [from, to] : {Pool{-1e9, 24}, Pool{24, 24 * 7}, Pool{24 * 7, 24 * 30}}) {
            const auto pool = candidates.Where([&](auto& user) {
                const double age = now.HoursSince(user->updatedAt());
                return age > from && age <= to;
            });
            // Counts those shown before as well, while `picked` leaves them out. The difference
            // tells whether starting over could help.
            seenLately += pool.Count();
            picked.AddRange(ListEx::GetRandoms(
                pool.Where([&](auto& user) { return !randomFriendRecommendCache.Contains(user->WendleGameSystemId()); }),
                count - picked.Count()));
        }
        return picked;
    };
    int seenLately = 0;
    auto picked = pick(seenLately);
    // Say 5 are wanted, 12 were seen lately and 10 of them have been shown: only 2 are picked, and
    // 12 + 10 is enough to start over. With 3 seen lately and none shown, 3 + 0 is less than 5,
    // and clearing would bring nobody new.
    if (picked.Count() < count && seenLately + randomFriendRecommendCache.Count() >= count) {
        randomFriendRecommendCache.Clear();    // he has met them all: once more from the beginning
        picked = pick(seenLately);
    }
    // A short pick isn't remembered, so in a small town the same few can be shown again next time.
    if (picked.Count() >= count)
        for (auto& user : picked) randomFriendRecommendCache.AddOnce(user->WendleGameSystemId());
    return picked;
}
constexpr int Enough = 100;    // strangers to choose from
using UserQuery = VokLCQuery<LCUserData>;
static Ref<UserQuery> AllUsers() { return New<UserQuery>(LCClassName::UserData); }
/// In a large town a few of each time, and all of today if they are not too many.
static Task<Users> WhoCameLately(Func<Ref<UserQuery>> strangers, DateTime now) {
    Users found;
    // Fewer than 100 answers mean that the whole span has been read, and the shorter ones within
    // it hold nobody new. With 60 users in 30 days one query does; with thousands, three samples
    // give up to 300, so that PickNew also finds some from the last day.
    for (int days : {30, 7, 1}) {
        const auto since = now.AddDays(-days).ToUtc().ToIso();
        const auto users = co_await strangers()->WhereGreaterThanOrEqualTo("updatedAt", since)->Random()->Limit(Enough)->Find();
        for (auto& user : users)
            if (!Has(found, user->WendleGameSystemId())) found.Add(user);
        if (users.Count() < Enough) break;
    }
    co_return found;
}
Task<Users> FriendModule::GetRandomFriendRecommendObject(int count, string findText) {
    const auto own = co_await NetModule->GetPlayerLC();
    if (!own) co_return Users();
    auto friends = co_await GetFriendDataList(true);
    Ref<LCUserData> helper;
    // Only somebody without friends is offered the helper. Among `friends` she is kept out of the
    // search like the others, and at the end she is put in front.
    if (friends.IsEmpty() && (helper = co_await NetModule->FindUserData(Helper))) friends.Add(helper);
    Log("获取好友列表：{0}", Join(friends.Select([](auto& user) { return user->WendleGameSystemId(); }), ", "));

    // Neither friends, nor whom he has blocked, nor who has asked already
    Users known = friends;
    known.AddRange(co_await NetModule->FindUsers(own->BlockedList()));
    known.AddRange(co_await GetFriendRequestDataList());
    known.AddRange(co_await GetUserRequestDataList());
    known.Add(own);
    List<string> ids;
    for (auto& user : known) ids.AddOnce(user->objectId());
    // Builds a new query at each call, as WhoCameLately sends up to three with different
    // conditions.
    const Func<Ref<UserQuery>> strangers{nullptr, [ids] {
        return AllUsers()
            ->WhereNotContainedIn(VokLCObjectKey::objectId, ids)
            ->WhereNotEqualTo(UserDataKey::UserName, "")
            ->WhereGreaterThanOrEqualTo(UserDataKey::Level, LeastLevel);
    }};
    Users found;
    if (findText.empty()) {
        const DateTime now = co_await NetModule->GetNetWorkTime();
        found = PickNew(co_await WhoCameLately(strangers, now), count, now);
    } else {
        // The exact name or number is tried first, and only among strangers. If that finds nobody,
        // a part of either is enough; this second search goes over all users, so it leaves out
        // only himself and those found already.
        const auto named = UserQuery::Or({AllUsers()->WhereEqualTo(UserDataKey::PlayerName, findText),
            AllUsers()->WhereEqualTo(UserDataKey::UIDNum, findText)});
        found = co_await UserQuery::AND({strangers(), named})->Limit(Enough)->Find();
        if (found.IsEmpty())
            for (auto* column : {UserDataKey::PlayerName, UserDataKey::UIDNum})
                for (auto& user : co_await AllUsers()->WhereContainsFind(column, findText, count / 2))
                    if (user->objectId() != own->objectId() &&
                        !found.Any([&](auto& other) { return other->objectId() == user->objectId(); }))
                        found.Add(user);
    }
    if (helper) {
        found.RemoveWhere(
            [&](auto& user) { return user->objectId() == helper->objectId(); });    // a part of her name finds her, too
        // She comes on top of the count: with 5 asked for and 5 strangers picked, the list has 6.
        found.Insert(0, helper);
    }
    co_return found;
}
// The same choice, given as user names for callers that don't need the rest.
Task<List<string>> FriendModule::GetRandomFriendRecommend(int count, string findText) {
    co_return (co_await GetRandomFriendRecommendObject(count, findText)).Select([](auto& user) { return user->UserName(); });
}
