/*
 * Handles calls for cargo from both ends: the owner publishes, collects and ends them, and a guild
 * mate on his island loads the open ones and fills them. A call is a HelpItems_Ship row, and the
 * ship keeps a help state for the same place. IsComplete closes a row to givers; IsReceived says
 * that its owner has dealt with it. friendHelpItemsList holds what the visited host asks for.
 * Methods wait for the services, so after a wait they check that the same game or the same visit
 * still goes on.
 */
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "guild/GuildData.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "production/views/ShipPropTipsUI.h"
#include "progress/GameStatisticsModule.h"
#include "social/FriendModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

using WendleGameService::NoAnswer;

using Calls = Ref<VokLCQuery<LCHelpItems_Ship>>;
// Callers narrow this down with conditions of their own before Find asks the service.
static Calls CallsOf(const string& playerId) {
    return New<VokLCQuery<LCHelpItems_Ship>>(LCClassName::HelpItems_Ship)->WhereEqualTo(HelpItemsKey::UserUId, playerId);
}

// ---- he asks his guild for cargo

/// The harbour shows what has changed.
static void TellShips() {
    const auto slg = ModuleControl::SLGModule.Get();
    const auto ships = slg->GetShipDatas();
    // Every ship is reported, changed or not, so callers need not keep track of which places they
    // touched.
    for (int i = 0; i < ships.Count(); ++i) {
        auto changed = New<ShipDataChangedEvent>();
        changed->shipData = ships[i];
        changed->shipIndex = i;
        slg->SLGEventCenter->PostEvent(SLGEventName::Ship_DataChanged, changed);
    }
}

/// They are over, whether somebody has answered them or not.
static Task<> End(Calls calls, bool isTold) {
    for (auto& row : co_await calls->WhereEqualTo(HelpItemsKey::IsReceived, false)->Find()) {
        // Both flags are set, so the row drops out of both searches: the guests' one for calls
        // that are not complete, and the owner's one for complete calls not yet received. If a
        // save fails, the rows before it stay ended and the rest stay open.
        row->IsComplete(true);
        row->IsReceived(true);
        if (!co_await row->TrySave()) throw NoAnswer("the call {0} is still open", row->helpId());
        // Sent after the save, so the guild does not hear of an end that the service has not
        // taken.
        if (isTold)
            ModuleControl::SocialModule->SendHideOperation(
                HideOperationType::HelpStateChange, row->helpId(), HeadChannelType::Guild);
    }
}
Task<> SocialModule::MarkShipItemHelpeComplete(int shipIndex, int propIndex) {
    const auto calls = CallsOf(PlayerModule->GetWendleGameUserId())->WhereEqualTo(HelpItemsKey::ShipIndex, shipIndex);
    // A negative propIndex means all places of the ship. Their calls are ended without a word to
    // the guild; for a single place the guild is told.
    const bool isOne = propIndex >= 0;
    try {
        co_await End(isOne ? calls->WhereEqualTo(HelpItemsKey::PropIndex, propIndex) : calls, isOne);
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }    // the next call for that place ends it
}

/// Nobody has heard of it, so nobody shall bring what nobody waits for.
static void TakeBack(const HelpItems_Ship& call, const Ref<ShipData>& ship) {
    ship->ForgetHelp(call.propIndex);
    // Not waited for: the place is free at once, while the row is ended in the background.
    ModuleControl::SocialModule->MarkShipItemHelpeComplete(call.shipIndex, call.propIndex);
}
Task<> SocialModule::PublishHelpItems_Ship(Ref<HelpItems_Ship> helpItems) {
    const ShortLoadJob waiting(ShortLoadKey::PublishHelpItems_Ship, "正在发布求助中...");
    const string own = PlayerModule->GetWendleGameUserId();
    const auto ship = SLGDiskData()->GetShipDatas()[helpItems->shipIndex];
    const int place = helpItems->propIndex;
    const DateTime now = co_await NetModule->GetNetWorkTime();
    // Older calls for this place go first, so that mates do not fill two. This stands before the
    // try: if it fails, nothing has been marked yet and nothing has to be taken back.
    co_await End(
        CallsOf(own)->WhereEqualTo(HelpItemsKey::ShipIndex, helpItems->shipIndex)->WhereEqualTo(HelpItemsKey::PropIndex, place),
        false);
    // Player 42 with ship 1 and place 2 gets "42_Ship_1_Prop_2" and the network time after it. The
    // time tells two calls for one place apart, and CheckShipHelp relies on the beginning.
    helpItems->helpId = Format("{0}_Ship_{1}_Prop_{2}{3}", own, helpItems->shipIndex, place, now.ToText());
    auto row = New<LCHelpItems_Ship>();
    row->LoadHelpItems_Ship(helpItems);
    ship->MarkNeedPropHelp(place);    // first: the answer may be quick
    // Whatever goes wrong is kept, and thrown on after the call has been taken back. The caller
    // hears of it, and the message of success below is not reached.
    std::exception_ptr problem;
    try {
        // The row comes before the chat message, so a mate who answers at once finds it. The game
        // is saved between them, so the waiting place is known there before anybody is asked.
        if (!co_await row->TrySave()) throw NoAnswer("the call {0} could not be made", helpItems->helpId);
        co_await NetModule->UploadPlayerSaveData(false);
        if (!co_await ChatModule->SendMessageText(helpItems->helpId, LCMessageType::ItemHelp_Ship, HeadChannelType::Guild))
            throw NoAnswer("nobody has read the call {0}", helpItems->helpId);
    } catch (...) { problem = std::current_exception(); }
    if (problem) {
        TakeBack(*helpItems, ship);
        std::rethrow_exception(problem);
    }
    TopMiddleMessage::Show(Localized("求助已发出！", "UI_ShipTips_HelpPublish"));
}

/// What mates have brought stands at the ship, and is saved there, before the call says that it has arrived.
Task<> SocialModule::CheckSelfShipHelp() {
    // On a friend's island the ships in view are the host's. Without a waiting place at home, the
    // service is not asked at all.
    if (SceneBuildModule->IsFriendMode()) co_return;
    const auto record = SLGDiskData();
    const auto isWaiting = [](auto& help) { return help->state == ShipPropHelpType::NeedHelp; };
    if (!record->GetShipDatas().Any([&](auto& ship) { return ship->needHelpIndexs.Any(isWaiting); })) co_return;
    try {
        const auto rows = co_await CallsOf(PlayerModule->GetWendleGameUserId())
                              ->WhereEqualTo(HelpItemsKey::IsComplete, true)
                              ->WhereEqualTo(HelpItemsKey::IsReceived, false)
                              ->Find();
        if (record != SLGDiskData()) co_return;
        const auto& ships = record->GetShipDatas();
        bool hasNew = false;
        for (auto& row : rows) {
            const auto gifts = row->helpUserItems();
            const auto ship = row->shipIndex() < ships.Count() ? ships[row->shipIndex()] : nullptr;
            // Such a row changes nothing at the ships, but it is still marked as received below,
            // so it does not turn up at the next check.
            if (!ship || ship->GetPropHelpState(row->propIndex()) != ShipPropHelpType::NeedHelp) continue;
            // A complete row is not always a filled one: 3 given of 3 asked for is cargo, while a
            // call closed with 0 of 3 just frees the place.
            const bool isBrought = gifts && row->helpCount() >= row->itemCount();
            if (isBrought) ship->MarkExistItemHelp(row->propIndex(), gifts->userUId);
            else ship->ForgetHelp(row->propIndex());    // he has left the guild, and may ask the next one
            hasNew = true;
        }
        if (hasNew) {
            record->SetDirty();
            TellShips();
            co_await NetModule->UploadPlayerSaveData(true);
            if (record != SLGDiskData()) co_return;    // another game goes on: it asks for itself
        }
        // If an earlier wait has thrown, the rows are still unreceived and the next check finds
        // them again, so no gift is lost.
        for (auto& row : rows) {
            row->IsReceived(true);
            co_await row->Save();
        }
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}

void SocialModule::CheckShipHelp(string helpId) {
    // The island is the one the player stands on, his own or a host's. The underscore after the id
    // matters: "42_Ship_" does not match a call of player 421.
    const string island = SceneBuildModule->GetWendleGameUserId();
    if (!helpId.starts_with(island + "_Ship_")) return;
    if (SceneBuildModule->IsFriendMode()) LoadShipRequests(island);
    else CheckSelfShipHelp();
}

// ---- he brings some to others

/// Not when the guest has come anew, and nobody has told him yet what is asked for.
static bool IsShown(const LCHelpItems_Ship& call) {
    const auto ship = ModuleControl::SLGModule->GetShipDataByIndex(call.shipIndex());
    // A ship or a place that is not there gives null, and the call then counts as not shown.
    const auto shown =
        ship && call.propIndex() < ship->needItems.Count() ? ship->needItems[call.propIndex()]->itemCount : nullptr;
    return shown && shown->ItemId == call.itemId() && shown->Count == call.itemCount();
}
/// His ship stands there as the guest has found it, and may have sailed since: what the call wants is what is given and paid for.
static void ShowWhatIsAskedFor(const LCHelpItems_Ship& call) {
    const auto ship = ModuleControl::SLGModule->GetShipDataByIndex(call.shipIndex());
    if (!ship || call.propIndex() >= ship->needItems.Count()) return;
    const auto& slot = ship->needItems[call.propIndex()];
    slot->itemCount = ItemCount::Of(call.itemId(), call.itemCount());
    slot->isPuted = false;
    ship->MarkNeedPropHelp(call.propIndex());
}
Task<> SocialModule::LoadShipRequests(string hostId) {
    // Calls that no longer match the ships in view go before the wait, so nobody can fill them
    // meanwhile. If the service stays silent, those that do match remain.
    friendHelpItemsList.RemoveWhere([](auto& call) { return !IsShown(*call); });
    List<Ref<LCHelpItems_Ship>> rows;
    try {
        const auto own = co_await NetModule->GetPlayerLC(), host = co_await NetModule->FindUserDataBySystemId(hostId);
        // The guild id must not be empty: two players without a guild would otherwise be equal and
        // pass for mates.
        const bool areMates = own && host && !own->JoinGuildId().empty() && own->JoinGuildId() == host->JoinGuildId();
        if (areMates)    // only they can load for each other
            rows = co_await CallsOf(hostId)->WhereEqualTo(HelpItemsKey::IsComplete, false)->Find();
    } catch (const NoAnswer& silence) { co_return LogWarning("{0}", silence.what()); }
    if (!FriendModule->IsVisiting(hostId)) co_return;    // he has gone on meanwhile
    friendHelpItemsList.Clear();                         // somebody else may have asked at the same time
    for (auto& row : rows) {
        // FindRequest also sees the rows added in this loop, so the first row for a place wins.
        if (FindRequest(row->shipIndex(), row->propIndex())) continue;    // of two for one place, what is shown is what is given
        ShowWhatIsAskedFor(*row);
        friendHelpItemsList.Add(row);
    }
    TellShips();
}
Ref<LCHelpItems_Ship> SocialModule::FindRequest(int shipIndex, int propIndex) const {
    return friendHelpItemsList.Find([&](auto& row) {
        // The visit is checked too, so calls left over from an earlier host are not found.
        return FriendModule->IsVisiting(row->userUId()) && row->shipIndex() == shipIndex && row->propIndex() == propIndex;
    });
}
bool SocialModule::HasRequestHelpItem(int shipIndex, int propIndex) const {
    const auto row = FindRequest(shipIndex, propIndex);
    return row && !row->IsComplete();
}

Task<bool> SocialModule::HelpFillProp(Ref<ShipPropTipsData> slot, List<Ref<ItemCount>> pay) {
    const auto call = slot ? FindRequest(slot->shipIndex, slot->propIndex) : nullptr;
    const auto row = call ? co_await GetLCHelpItems_Ship(call->helpId()) : nullptr;    // others may have been there since
    // Without a slot the answer is false and nothing is said; with one, the player hears that the
    // call is over.
    if (!row) co_return slot&& TopMiddleMessage::Refuse("该求助已完成！");
    const auto record = GuildData();
    // The pay is noted and marked for saving before the goods go. If GiveCargo throws, the note
    // stays and PayForCargo can still hand it out. After a plain answer it is struck out, given or
    // not; this method adds no pay itself.
    record->promisedPay[row->helpId()] = pay;
    record->SetDirty();
    const bool isGiven = co_await GiveCargo(row);
    record->promisedPay.Remove(row->helpId());
    // Complete means filled by him or by somebody faster; in both cases the place is no longer
    // offered.
    if (row->IsComplete()) friendHelpItemsList.Remove(call);
    // He may have travelled on during the wait, and the same index would then mean a ship of
    // somebody else.
    const bool isThere = FriendModule->IsVisiting(row->userUId());
    if (const auto ship = isGiven && isThere ? SLGModule->GetShipDataByIndex(slot->shipIndex) : nullptr) {
        // In this order the place ends as filled, even if a reload during the wait has changed its
        // state.
        ship->MarkNeedPropHelp(slot->propIndex);
        ship->MarkExistItemHelp(slot->propIndex, PlayerModule->GetWendleGameUserId());
    }
    if (isThere) TellShips();
    co_return isGiven;
}
Task<bool> SocialModule::GiveCargo(Ref<LCHelpItems_Ship> row) {
    const string id = row->helpId();
    const auto tellLate = [&] {
        SocialEvent->PostEvent(SocialEventName::HelpItemStateChange, id);
        return TopMiddleMessage::Refuse("该求助已完成！");
    };
    // A complete row is let through if this player has a promise noted for it: his own gift may be
    // what completed it, and Give has to settle that.
    if (row->IsComplete() && !GuildData()->promisedHelp.Contains(id)) co_return tellLate();
    // The whole amount is given at once. On failure the row is looked at again, as it may have
    // been completed by then: if so he is told that he was late, otherwise the answer is a silent
    // false.
    if (!co_await Give(row, row->itemCount())) co_return row->IsComplete() && tellLate();
    // One call counts once, whether it was for 1 piece or 50.
    GameStatisticsModule->AddNumber(GameStatisticsKey::Socializing_GivingProps, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Socializing_GivingProps, {1});
    SocialEvent->PostEvent(SocialEventName::HelpItemStateChange, id);
    co_return true;
}

void SocialModule::PayForCargo(const string& helpId) {
    // The list is copied and its entry removed before the items are added, so the same promise is
    // not paid twice.
    const auto pay = GuildData()->promisedPay.Get(helpId);
    GuildData()->promisedPay.Remove(helpId);
    for (auto& item : pay) ItemModule->AddItem(item, CurrencySourceType::TradeReward);
}

Task<> SocialModule::ClickHelp_Ship(string helpId) {
    const auto row = co_await GetLCHelpItems_Ship(helpId);
    if (!row) co_return;
    // Noted before the gift, so the way to the host's ships is open even if the call turns out to
    // be over.
    needJumpToFriendHelp = row->userUId();
    if (!co_await GiveCargo(row)) co_return;
    // Pays what HelpFillProp noted for this call if it broke off before hearing the answer.
    PayForCargo(helpId);
    TopMiddleMessage::Show(Localized("感谢你的帮助！", "UI_ShipTips_HelpSuccess"));
}
void SocialModule::CheckNeedJumpToFriendHelp() {
    // The name is taken out before it is looked at, so the jump happens once at most, and a visit
    // to somebody else drops it.
    const string host = std::exchange(needJumpToFriendHelp, {});
    if (!host.empty() && FriendModule->IsVisiting(host))
        InputControlModule->JumpToBuildingObject(BuildingObjectId::Ships, {}, true);
}
