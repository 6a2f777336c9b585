#include "social/SocialModule.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TreasureRewardWindow.h"
#include "social/HelpItems.h"
#include "social/chat/ChatModule.h"
#include "tasks/TaskModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

using WendleGameService::NoAnswer;

SUPPLY(SocialModule);

void SocialModule::OnPlayerLeft() {
    friendHelpItemsList.Clear();
    needJumpToFriendHelp.clear();
    if (NetModule->IsInited()) return;
    settling = {};    // the next player doesn't wait for it
    taking.Clear();
    giving.Clear();
    refused.Clear();
}

// ---- asking for help

Task<> SocialModule::PublishHelpItems(Ref<HelpItems> helpItems) {
    const ShortLoadJob waiting(ShortLoadKey::PublishHelpItems_Ship, "正在发布求助中...");
    const DateTime now = co_await NetModule->GetNetWorkTime();
    helpItems->helpId = Format(
        "{0}_Help_{1}_Prop_{2}{3}", PlayerModule->GetWendleGameUserId(), helpItems->userUId, helpItems->itemId, now.ToText());
    auto row = New<LCHelpItems>();
    row->LoadHelpItems(helpItems);
    if (!co_await row->TrySave()) throw NoAnswer("the request {0} could not be made", helpItems->helpId);
    if (!co_await ChatModule->SendMessageText(helpItems->helpId, LCMessageType::ItemHelp, HeadChannelType::Guild)) {
        // Or somebody has, and only the answer was lost: he will ask again, and shall not get it twice
        row->IsComplete(true);
        co_await row->TrySave();
        throw NoAnswer("nobody has read the request {0}", helpItems->helpId);
    }
    TopMiddleMessage::Show(Localized("求助已发出！", "UI_ShipTips_HelpPublish"));
}

Task<Ref<LCHelpItems>> SocialModule::GetLCHelpItems(string itemHelp) {
    return New<VokLCQuery<LCHelpItems>>(LCClassName::HelpItems)->WhereEqualTo(HelpItemsKey::HelpId, itemHelp)->First();
}
Task<Ref<LCHelpItems_Ship>> SocialModule::GetLCHelpItems_Ship(string itemHelp) {
    return New<VokLCQuery<LCHelpItems_Ship>>(LCClassName::HelpItems_Ship)->WhereEqualTo(HelpItemsKey::HelpId, itemHelp)->First();
}
Task<Ref<HelpItems>> SocialModule::GetItemData(string itemHelp) {
    const auto row = co_await GetLCHelpItems(itemHelp);
    const auto request = row && !refused.Contains(itemHelp) ? row->ToHelpItems() : nullptr;
    const bool isOwn = request && request->userUId == PlayerModule->GetWendleGameUserId();
    const bool isGivenUp =
        request && request->isComplete && request->helpCount < request->itemCount;    // he has left, or his day is over
    co_return isOwn || !isGivenUp ? request : nullptr;
}
Task<Ref<HelpItems_Ship>> SocialModule::GetItemData_Ship(string itemHelp) {
    const auto row = co_await GetLCHelpItems_Ship(itemHelp);
    co_return row ? row->ToHelpItems_Ship() : nullptr;
}
static List<string> Givers(const Ref<HelpUserItemCount>& gifts) { return gifts ? gifts->helpUserUIdList : List<string>(); }
Task<List<string>> SocialModule::GetHelpUserNamess(Ref<HelpItems> helpItems) {
    co_return (co_await NetModule->FindUsers(Givers(helpItems->helpUserItems))).Select([](auto& user) {
        return user->PlayerName();
    });
}

// ---- giving, and taking what was given. The row comes first: what it refuses neither goes nor comes
// While nobody has said what became of it, his save remembers the deed

static bool HasGiven(const LCHelpItems& row) {
    return Givers(row.helpUserItems()).Contains(ModuleControl::PlayerModule->GetWendleGameUserId());
}

/// With the thanks that he gets in this frame: a save has both or nothing.
static Task<> SaveSoon() {
    co_await NextFrame();
    co_await ModuleControl::NetModule->UploadPlayerSaveData(true);
}
Task<bool> SocialModule::Give(Ref<LCHelpItems> row, int count) {
    const auto record = GuildData();
    const string own = PlayerModule->GetWendleGameUserId(), id = row->helpId();
    if (!HasGiven(*row) && ItemModule->GetSpendableCount(row->itemId()) < count)
        co_return TopMiddleMessage::Refuse(Localized("道具不足", "UI_ShipTips_HelpNotEnough"));
    if (!giving.AddOnce(id)) co_return false;    // a second tap
    if (record->promisedHelp.AddOnce(id)) record->SetDirty();
    const auto isGiven = std::make_shared<bool>();
    bool isSaved = false;
    std::exception_ptr silence;
    try {
        co_await NetModule->UploadPlayerSaveData(true);    // the game may end as soon as the row has changed
        if (record == GuildData())
            isSaved = co_await row->ChangeShared({nullptr, [row, own, count, isGiven] {
                if ((*isGiven = HasGiven(*row))) return false;                                   // only the answer was lost
                const bool hasEnough = ItemModule->GetSpendableCount(row->itemId()) >= count;    // he may have sold it meanwhile
                *isGiven = hasEnough && !row->IsComplete() &&
                           row->helpCount() + count <= row->itemCount();    // others give at the same time
                if (!*isGiven) return false;
                auto gifts = New<HelpUserItemCount>();
                gifts->userUId = own;
                gifts->itemId = row->itemId();
                gifts->count = count;
                gifts->helpUserUIdList = Givers(row->helpUserItems());
                gifts->helpUserUIdList.Add(own);
                row->helpUserItems(gifts);
                row->helpCount(row->helpCount() + count);
                row->IsComplete(row->helpCount() >= row->itemCount());
                return true;
            }});
    } catch (...) { silence = std::current_exception(); }
    giving.Remove(id);
    if (silence) std::rethrow_exception(silence);
    if (record != GuildData()) co_return false;    // another player has signed in
    if (isSaved || (row->refusal && row->refusal->IsFinal())) {
        record->promisedHelp.Remove(id);
        record->SetDirty();
    }
    if (!isSaved && row->refusal && row->refusal->code == "403") {    // he is no mate any more
        refused.AddOnce(id);
        SocialEvent->PostEvent(SocialEventName::HelpItemStateChange, id);
        co_return TopMiddleMessage::Refuse("这次求助已经结束啦。");
    }
    if (!isSaved) throw NoAnswer("the gift for {0} was not taken", id);
    if (!*isGiven) co_return false;
    ItemModule->RemoveItem(row->itemId(), std::min(count, ItemModule->GetSpendableCount(row->itemId())));
    SaveSoon();    // the other has it already
    SendHideOperation(HideOperationType::HelpStateChange, id, HeadChannelType::Guild);
    co_return true;
}

/// Those on their way count, too. Cargo for ships has no limit.
bool SocialModule::HasGiftLeft() const {
    return GuildModule->GetDonateItemTimes() > giving.Where([](auto& id) { return Contains(id, "_Help_"); }).Count();
}
Task<bool> SocialModule::ClickHelp(string helpId, int count) {
    const auto isPromised = [&] { return GuildData()->promisedHelp.Contains(helpId); };    // it may be settled meanwhile
    if (!isPromised() && !GuildModule->CanDonateItem()) co_return TopMiddleMessage::Refuse("次数已用完");
    const auto row = co_await GetLCHelpItems(helpId);
    if (!row) co_return false;
    const auto isLate = [&] {
        const bool isComplete = row->IsComplete();
        if (!isComplete && !HasGiven(*row)) return false;
        SocialEvent->PostEvent(SocialEventName::HelpItemStateChange, helpId);
        TopMiddleMessage::Show(isComplete ? "该求助已完成！" : "捐赠过的求助！");
        return true;
    };
    if (!isPromised() && isLate()) co_return false;
    if (!isPromised() && !HasGiftLeft()) co_return TopMiddleMessage::Refuse("次数已用完");    // another one was a moment faster
    if (!co_await Give(row, count)) {
        isLate();
        co_return false;
    }
    GameStatisticsModule->AddNumber(GameStatisticsKey::GuildAssistance, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::GuildAssistance, {1});
    co_return true;
}

Task<> SocialModule::AddHelpItems(Ref<HelpItems> helpItems, int count) {
    auto& own = taking[helpItems->helpId];
    if (own.IsDone()) own = TakeHelpItems(helpItems, count);    // a second tap waits with the first
    return own;
}
Task<> SocialModule::TakeHelpItems(Ref<HelpItems> helpItems, int count) {
    if (!ItemModule->HasRoomFor(helpItems->itemId, count)) co_return;
    if (const auto closing = GuildModule->ClosingRequests(); !closing.IsDone()) co_await closing;    // it may come by mail
    const auto row = co_await GetLCHelpItems(helpItems->helpId);
    if (!row) co_return;
    const auto record = GuildData();
    if (record->fetchedHelp.Add(row->helpId(), row->receiveCount())) record->SetDirty();
    co_await NetModule->UploadPlayerSaveData(true);    // the game may end as soon as the row has changed
    if (record != GuildData()) co_return;
    const bool isSaved = co_await row->ChangeShared({nullptr, [row, count] {
        if (row->receiveCount() + count > row->helpCount()) return false;    // it has been fetched, and only the answer was lost
        row->receiveCount(row->receiveCount() + count);
        row->IsReceived(row->receiveCount() == row->itemCount());
        return true;
    }});
    if (!isSaved) throw NoAnswer("what was given for {0} could not be taken", helpItems->helpId);
    if (record == GuildData()) BringHome(*row);
}
/// What its row says he has fetched, and he has not got yet.
void SocialModule::BringHome(const LCHelpItems& row) {
    const auto record = GuildData();
    const int count = row.receiveCount() - record->fetchedHelp.Get(row.helpId(), row.receiveCount());
    if (count < 1) return;
    record->fetchedHelp.Remove(row.helpId());
    record->unfetchedHelp.Remove(row.helpId());    // no letter needs to bring it
    record->SetDirty();                            // or it would come again after the next start
    ItemModule->AddItem(row.itemId(), count, CurrencySourceType::SocialHelpReward, "");
    NetModule->UploadPlayerSaveData(true);
    TreasureRewardWindow::ShowRewards({ItemCount::Of(row.itemId(), count)});
}

Task<> SocialModule::SettleHelp() {
    if (settling.IsDone()) settling = AskWhatHasArrived();
    return settling;
}
Task<> SocialModule::AskWhatHasArrived() {
    const auto record = GuildData();
    for (auto& [id, own] : Dictionary(taking))
        if (!own.IsDone()) co_await own;    // he is about to fetch it
    for (auto& [id, count] : Dictionary(record->fetchedHelp)) {
        const string helpId = id;
        const auto row = co_await GetLCHelpItems(helpId);
        if (record != GuildData()) co_return;
        if (row) BringHome(*row);
        if ((!row || row->IsReceived()) && record->fetchedHelp.Remove(helpId)) record->SetDirty();
    }
    for (auto& id : List(record->promisedHelp)) {
        const string helpId = id;
        const auto cargo = co_await GetLCHelpItems_Ship(helpId);
        const Ref<LCHelpItems> row = cargo ? cargo : co_await GetLCHelpItems(helpId);
        if (record != GuildData()) co_return;
        const bool isThere = row && HasGiven(*row);
        if (!isThere && (!row || row->IsComplete())) record->promisedHelp.Remove(helpId);    // else it may still be on its way
        else if (isThere && cargo) {
            if (co_await GiveCargo(cargo)) PayForCargo(helpId);
        } else if (isThere && co_await ClickHelp(helpId, 1)) GuildModule->AddDonateItemTimes();
        record->SetDirty();
    }
    if (record->promisedHelp.IsEmpty()) record->promisedPay.Clear();    // the others were refused
}

// ---- what the game says in the channels

static Task<> Say(string text, int messageType, HeadChannelType channelType) {
    try {
        co_await ModuleControl::ChatModule->SendMessageText(text, messageType, channelType);
    } catch (const std::exception& problem) { LogWarning("发送操作通知失败: {0}", problem.what()); }
}
Task<> SocialModule::SendOperationNotify(
    ChatInfoType operationType, string operatorId, string targetId, string extraData, HeadChannelType channelType) {
    return Say(ChatInfoMessage::Create(operationType, operatorId, targetId, extraData)->ToSendString(),
        LCMessageType::OperationNotify, channelType);
}
Task<> SocialModule::SendHideOperation(HideOperationType operationType, string text, HeadChannelType channelType) {
    return Say(HideOperationMessage::Create(operationType, text)->ToSendString(), LCMessageType::HideOperation, channelType);
}

Task<> SocialModule::AddUserRewardItem(string userId, List<Ref<ItemCount>> itemCounts) {
    const auto user = co_await NetModule->FindUserDataBySystemId(userId, true);
    const bool isLeft = !user || co_await user->AddWaterRewardItems(PlayerModule->GetWendleGameUserId(), itemCounts) ||
                        (user->refusal && user->refusal->IsFinal());
    if (!isLeft) throw NoAnswer("the share of {0} is still here", userId);
}
