#include "social/visits/Visit.h"
#include "account/service/NetDataModule.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "online/LCGameSaveData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "online/VokLCIMConversation.h"
#include "online/VokLCQuery.h"
#include "outings/Outing.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "social/FriendModule.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "social/visits/FriendSceneView.h"
#include "town/build/InputControlModule.h"
#include "town/designs/SharedLayout.h"
#include "town/grid/GridSystem.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"

using Modules = ModuleControl;

// ---- whose island, and what it looks like

/// One of the records in a save; none when there is none, or nobody can read it.
template <class T> static Ref<T> RecordOf(const LCGameSaveData& save) {
    const string text = save.GetString(DataFactory::GetSaveKey(typeid(T)));
    Ref<T> record;
    if (!text.empty())
        Guard([&] {
            record = FromJson<Ref<T>>(text);
            if (record) record->CheckUpdateDataVer();
        });
    return record;
}

/// A stranger's save may say anything: crops and goods that nobody knows stay outside.
static void KeepWhatIsKnown(::SLGDiskData& production) {
    const auto isKnown = [](auto& made) {
        return made && (made->IsEmpty() || BuildingObject_CombineCfg::Instance()->HasData(made->combineId));
    };
    production.farmDataList.RemoveWhere([&](auto& field, auto& crop) { return !isKnown(crop) || crop->IsEmpty(); });
    production.produceSequenceDataMap.RemoveWhere([&](auto& building, auto& slots) { return !slots.All(isKnown); });
    production.timeDataMap.RemoveWhere([](auto& id, auto& time) { return !time; });
    const int berths = GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels.Count();
    production.unlockShipCount = std::clamp(production.unlockShipCount, 0, berths);
    while (production.shipDatas.Count() > berths) production.shipDatas.RemoveAt(berths);
    const auto isGood = [](auto& item) { return item && ItemCfg::Instance()->HasData(item->ItemId); };
    for (auto& ship : production.shipDatas) {
        if (!ship || ship->needItems.Count() > ShipData::Places ||
            !ship->needItems.All([&](auto& slot) { return slot && isGood(slot->itemCount); }))
            ship = New<ShipData>();
        ship->productItems.RemoveWhere([&](auto& item) { return !isGood(item); });
        ship->needHelpIndexs.RemoveWhere(
            [](auto& help) { return !help || help->propIndex < 0 || help->propIndex >= ShipData::Places; });
    }
}

static Task<> FindHost(Ref<VisitedTown> town, string playerId) {
    town->host = co_await Modules::NetModule->ReFindUserData(playerId);
}
static Task<> FindFriendship(Ref<VisitedTown> town, string playerId) {
    town->isFriend = co_await Modules::FriendModule->IsFriend(playerId, true);
}
static Task<> FindIsland(Ref<VisitedTown> town, string playerId) {
    const auto save = co_await New<VokLCQuery<LCGameSaveData>>(LCClassName::GameSaveData)->IdEqualTo(playerId)->First();
    const auto buildings = save ? RecordOf<BuildingDiskData>(*save) : nullptr;
    const auto production = save ? RecordOf<::SLGDiskData>(*save) : nullptr;
    const bool isSettled =
        buildings && !buildings->GetBuildingSaveData()->IsEmpty();    // who has never entered his town has saved an empty one
    if (!isSettled || !production)
        co_return LogWarning("好友存在空数据:{0} buildingSaveData:{1} diskData:{2}", playerId, isSettled, bool(production));
    KeepWhatIsKnown(*production);
    town->production = production;
    town->island = SharedLayout::CopyIsland(*buildings->GetBuildingSaveData());
}

/// Fills it side by side. Without an island nobody can go there, and he has been told why.
static Task<> Ask(Ref<VisitedTown> town, string playerId) {
    const ShortLoadJob waiting(ShortLoadKey::VisitFriend, "获取好友小岛位置中……");
    const List<Task<>> questions{FindHost(town, playerId), FindFriendship(town, playerId), FindIsland(town, playerId)};
    std::exception_ptr silence;
    for (auto& question : questions) {
        try {
            co_await question;
        } catch (...) { silence = std::current_exception(); }
    }
    const auto own =
        silence ? nullptr : co_await Modules::NetModule->GetPlayerLC();    // the look at his friends has just renewed it
    const bool isBlocked = own && town->host && FriendModule::CheckBlockState(own, town->host, true);
    if (silence || !own || isBlocked) town->island = nullptr;
    else if (town->host && town->host->RefusesVisitors() && !town->isFriend) {
        town->island = nullptr;
        TopMiddleMessage::Show("这座小岛只招待好友。");
    } else if (!town->host) TopMiddleMessage::Show("账号已注销");
    else if (!town->island) TopMiddleMessage::Show("他的小岛还在打扫，过些天就能去做客啦！");
    if (silence) std::rethrow_exception(silence);
}

// ---- the people there

bool FriendModule::IsVisiting(const string& playerId) const {
    return SceneBuildModule->IsFriendMode() && visitFriendData->WendleGameSystemId() == playerId;
}

/// Nobody waits for either: he comes and goes whether they hear of it or not.
static Task<> Greet(string hostId) {
    Modules::FriendModule->CheckVisitFriendChannelChatTime(hostId);
    try {
        co_await Modules::ChatModule->CheckFriendIslandChatChannel(hostId);
        if (Modules::FriendModule->IsVisiting(hostId))
            co_await Modules::SocialModule->SendOperationNotify(
                ChatInfoType::VisitIsland, Modules::NetModule->SystemId(), "", "", HeadChannelType::Island);
    } catch (const std::exception& problem) { LogWarning("发送拜访小岛通知失败: {0}", problem.what()); }
}
static Task<> SayGoodbye(string hostId) {
    if (!Modules::ChatModule->IsVisitingFriend()) co_return;
    const string own = Modules::NetModule->SystemId();
    try {
        const auto notice =
            Modules::SocialModule->SendOperationNotify(ChatInfoType::LeaveIsland, own, "", "", HeadChannelType::Island);
        const auto island =
            std::exchange(Modules::ChatModule->friendIslandConversation, nullptr);    // what he says from now on is said at home
        co_await notice;
        if (!Modules::FriendModule->IsVisiting(hostId)) co_await island->RemoveMembers(own);    // else he has come back meanwhile
    } catch (const std::exception& problem) { LogWarning("发送离开小岛通知失败: {0}", problem.what()); }
}

// ---- there and back

/// He goes home, to the next host, or to another place. In any case the island to which he comes back later is his own.
static void Leave(const Ref<LCUserData>& host) {
    SayGoodbye(host->WendleGameSystemId());
    Modules::FriendModule->MarkWateringCache.Clear();
    if (Modules::FriendModule->visitFriendData != host) return;    // the next host has him already
    Modules::InputControlModule->EmptyHand();
    Modules::SceneBuildModule->ReLoadMapByPlayer();
    Modules::SLGModule->LoadFriendSLGData(nullptr);
}

/// The town's view goes first: what its tools still hold belongs to the player's own fields.
void Visit::Arrive(const Ref<VisitedTown>& town) {
    Modules::SceneActionModule->KeepStoriesForHome();
    Modules::SceneBuildModule->PutTownAway();
    Modules::FriendModule->visitFriendData = town->host;
    Outing::GoTo({.view = FriendSceneView::Instance(), .onLeft = {nullptr, [host = town->host] { Leave(host); }}});
    Modules::SLGModule->LoadFriendSLGData(town->production);
    Modules::SceneBuildModule->LoadMapByFriendMode(town->island, town->isFriend);
    Modules::SceneActionModule->BreakOffIntroduction();
    const string hostId = town->host->WendleGameSystemId();
    Greet(hostId);
    TellSilence(Modules::FriendModule->CheckFriendWateredFarm());
    TellSilence(Modules::SocialModule->LoadShipRequests(hostId));
}

static Task<bool> Travel(string playerId) {
    if (playerId == Modules::NetModule->SystemId()) co_return false;
    const auto town = New<VisitedTown>();
    const auto home = GridSystem::Instance();
    co_await TellSilence(Ask(town, playerId));
    if (!town->island || !home || Modules::PlayModule->IsPlayCGMode())
        co_return false;    // he has left the town meanwhile, or a story has begun
    Visit::Arrive(town);
    co_return true;
}
static PerGame<Task<bool>> journey;

Task<bool> FriendModule::RequestVisitFriend(string playerId) {
    if (journey->IsDone()) *journey = Travel(playerId);
    return *journey;
}
void FriendModule::BackHome() {
    if (!SceneBuildModule->IsFriendMode()) return;
    SceneBuildModule->PutTownAway();    // what is in the can is for this host
    Outing::GoHome();
}

// ---- what is said there

void FriendModule::CheckVisitFriendChannelChatTime(const string& friendSystemId) {
    if (!visitFriendChannelChatCache.Contains(friendSystemId))
        visitFriendChannelChatCache[friendSystemId].since = TimeModule->GetDateTime();
}
void FriendModule::ClearVisitFriendChannelChatCache() { visitFriendChannelChatCache.Clear(); }
bool FriendModule::CheckMessageShowable(const Ref<VokLCIMMessage>& message) {
    auto* chat = visitFriendChannelChatCache.Find(visitFriendData->WendleGameSystemId());
    if (!chat || chat->shown.Contains(message->id)) return bool(chat);
    const auto time = DateTime::Parse(message->createTime);
    if (!time || std::floor(time->ToUnixSeconds()) < std::floor(chat->since.ToUnixSeconds())) return false;
    chat->shown.Add(message->id);
    return true;
}
