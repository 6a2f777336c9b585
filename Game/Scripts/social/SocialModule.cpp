#include "social/SocialModule.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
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

// ---- asking for help

Task<> SocialModule::PublishHelpItems(Ref<HelpItems> helpItems) {
    const ShortLoadJob waiting(ShortLoadKey::PublishHelpItems_Ship, "正在发布求助中...");
    const DateTime now = co_await NetModule->GetNetWorkTime();
    helpItems->helpId = Format("{0}_Help_{1}_Prop_{2}{3}", PlayerModule->GetWendleGameUserId(), helpItems->userUId, helpItems->itemId, now.ToText());
    auto row = New<LCHelpItems>();
    row->LoadHelpItems(helpItems);
    if (!co_await row->TrySave()) throw NoAnswer("the request {0} could not be made", helpItems->helpId);
    if (!co_await ChatModule->SendMessageText(helpItems->helpId, LCMessageType::ItemHelp, HeadChannelType::Guild)) throw NoAnswer("nobody has read the request {0}", helpItems->helpId);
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
    co_return row ? row->ToHelpItems() : nullptr;
}
Task<Ref<HelpItems_Ship>> SocialModule::GetItemData_Ship(string itemHelp) {
    const auto row = co_await GetLCHelpItems_Ship(itemHelp);
    co_return row ? row->ToHelpItems_Ship() : nullptr;
}
static List<string> Givers(const Ref<HelpUserItemCount>& gifts) { return gifts ? gifts->helpUserUIdList : List<string>(); }
Task<List<string>> SocialModule::GetHelpUserNamess(Ref<HelpItems> helpItems) {
    co_return (co_await NetModule->FindUsers(Givers(helpItems->helpUserItems))).Select([](auto& user) { return user->PlayerName(); });
}

// ---- giving, and taking what was given. The row comes first: what it refuses neither goes nor comes

Task<bool> SocialModule::ClickHelp(string helpId, int count) {
    if (!GuildModule->CanDonateItem()) co_return TopMiddleMessage::Refuse("次数已用完");
    const auto row = co_await GetLCHelpItems(helpId);
    if (!row) co_return false;
    const string own = PlayerModule->GetWendleGameUserId();
    const auto isLate = [&] {
        const bool isComplete = row->IsComplete();
        if (!isComplete && !Givers(row->helpUserItems()).Contains(own)) return false;
        SocialEvent->PostEvent(SocialEventName::HelpItemStateChange, helpId);
        TopMiddleMessage::Show(isComplete ? "该求助已完成！" : "捐赠过的求助！");
        return true;
    };
    if (isLate()) co_return false;
    if (ItemModule->GetSpendableCount(row->itemId()) < count) co_return TopMiddleMessage::Refuse("道具不足");

    const auto isGiven = std::make_shared<bool>();
    const bool isSaved = co_await row->ChangeShared({this, [row, own, count, isGiven] {
        *isGiven = !row->IsComplete() && !Givers(row->helpUserItems()).Contains(own) && row->helpCount() + count <= row->itemCount();       // others give at the same time
        if (!*isGiven) return false;
        auto gifts = New<HelpUserItemCount>();
        gifts->helpUserUIdList = Givers(row->helpUserItems());
        gifts->helpUserUIdList.Add(own);
        row->helpUserItems(gifts);
        row->helpCount(row->helpCount() + count);
        row->IsComplete(row->helpCount() >= row->itemCount());
        return true;
    }});
    if (!isSaved) throw NoAnswer("the gift for {0} was not taken", helpId);
    if (!*isGiven) {
        isLate();
        co_return false;
    }
    ItemModule->RemoveItem(row->itemId(), count);
    GameStatisticsModule->AddNumber(GameStatisticsKey::GuildAssistance, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::GuildAssistance, {1});
    SendHideOperation(HideOperationType::HelpStateChange, helpId, HeadChannelType::Guild);
    co_return true;
}

Task<> SocialModule::AddHelpItems(Ref<HelpItems> helpItems, int count) {
    if (taking.IsDone()) taking = TakeHelpItems(helpItems, count);           // a second tap waits with the first
    return taking;
}
Task<> SocialModule::TakeHelpItems(Ref<HelpItems> helpItems, int count) {
    if (!ItemModule->HasRoomFor(helpItems->itemId, count)) co_return;
    const auto row = co_await GetLCHelpItems(helpItems->helpId);
    if (!row) co_return;
    const auto isTaken = std::make_shared<bool>();
    const bool isSaved = co_await row->ChangeShared({this, [row, count, isTaken] {
        *isTaken = row->receiveCount() + count <= row->helpCount();          // another device was faster
        if (!*isTaken) return false;
        row->receiveCount(row->receiveCount() + count);
        row->IsReceived(row->receiveCount() == row->itemCount());
        return true;
    }});
    if (!isSaved) throw NoAnswer("what was given for {0} could not be taken", helpItems->helpId);
    if (!*isTaken) co_return;
    ItemModule->AddItem(row->itemId(), count, CurrencySourceType::SocialHelpReward, "");
    TreasureRewardWindow::ShowRewards({ItemCount::Of(row->itemId(), count)});
}

// ---- what the game says in the channels

static Task<> Say(string text, int messageType, HeadChannelType channelType) {
    try { co_await ModuleControl::ChatModule->SendMessageText(text, messageType, channelType); }
    catch (const std::exception& problem) { LogWarning("发送操作通知失败: {0}", problem.what()); }
}
Task<> SocialModule::SendOperationNotify(ChatInfoType operationType, string operatorId, string targetId, string extraData, HeadChannelType channelType) {
    return Say(ChatInfoMessage::Create(operationType, operatorId, targetId, extraData)->ToSendString(), LCMessageType::OperationNotify, channelType);
}
Task<> SocialModule::SendHideOperation(HideOperationType operationType, string text, HeadChannelType channelType) {
    return Say(HideOperationMessage::Create(operationType, text)->ToSendString(), LCMessageType::HideOperation, channelType);
}

Task<> SocialModule::AddUserRewardItem(string userId, List<Ref<ItemCount>> itemCounts) {
    if (const auto user = co_await NetModule->FindUserDataBySystemId(userId, true)) co_await user->AddWaterRewardItems(PlayerModule->GetWendleGameUserId(), itemCounts);
}
