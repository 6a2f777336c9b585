/*
 * Keeps the daily limits of asking and giving, closes the player's requests of earlier days and
 * finds the guild's current calls for help. CheckGuildItemHelp begins a new day: it resets the
 * counters and runs CloseOldRequests, which mails what was given but not fetched and hides the old
 * messages. The mailing relies on unfetchedHelp in the player's save: it is uploaded before newly
 * found requests are claimed and cleared after the letter is sent, so a run that breaks off can be
 * taken up again.
 */
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "online/NetModule.h"
#include "online/VokLCIMMessage.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TreasureRewardWindow.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "social/mail/EmailModule.h"
#include "ui/RedPointModule.h"

using WendleGameService::NoAnswer;

// ---- how often a day

int GuildModule::DonateItemMaxTimes() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->DonateItemMaxTimes; }
int GuildModule::GetDonateItemTimes() const { return DonateItemMaxTimes() - GuildData()->GetDonateItemTimes(); }
int GuildModule::GetRequirmentItemTimes() const { return RequirementItemMaxTimes - GuildData()->GetRequirementItemTimes(); }
void GuildModule::AddRequirementItemTimes() { GuildData()->AddRequirementItemTimes(); }
void GuildModule::AddDonateItemTimes() {
    GuildData()->AddDonateItemTimes();
    GuildEventCenter->PostEvent(GuildEvevName::DonateTimesChange);
    const auto thanks =
        ItemCount::Of(ItemId::GuildCoin, GlobalSettingCfg::Instance()->GetGlobalSettingData()->DonateItemGetRewardCount);
    ItemModule->AddItem(thanks, CurrencySourceType::GuildReward);
    TreasureRewardWindow::ShowRewards({thanks});
}

// ---- the new day

Task<> GuildModule::CheckGuildItemHelp() {
    PeriodicRefreshModule->CheckPeriod(PeriodicID::RefreshDailyGuildItemHelp);
    // Gifts and requests have periods of their own, so one can start anew while the other stays
    // used up.
    PeriodicRefreshModule->CheckRefresh(
        PeriodicID::RefreshDailyGuildItemDonate, "", {nullptr, [] { GuildData()->ResetDonateItemTimes(); }});
    PeriodicRefreshModule->CheckRefresh(
        PeriodicID::RefreshDailyGuildItemHelp, "", {nullptr, [] { GuildData()->ResetRequirementItemTimes(); }});
    if (!NetModule->IsInited()) co_return;
    // Who calls while a run is under way waits for that same run, so two of them never claim and
    // mail side by side.
    if (closing.IsDone()) closing = CloseOldRequests();
    co_await closing;
}
/// Whatever breaks it off, the next look at the guild goes on, also on the same day.
Task<> GuildModule::CloseOldRequests() {
    constexpr const char *period = PeriodicID::RefreshDailyGuildItemHelp, *closed = "Closed";
    // Compared again after the awaits: if another record has taken its place, the day must not be
    // marked as done there. The mark comes last, so anything thrown before it leaves the day open.
    const auto record = GuildData();
    try {
        co_await SocialModule->SettleHelp();    // first: what he has fetched himself needs no letter
        if (record != GuildData() || !PeriodicRefreshModule->CheckReadyToRefresh(period, closed)) co_return;
        co_await FilterHelpMessages();
        if (record == GuildData()) PeriodicRefreshModule->MarkRefreshedItemID(period, closed);
    } catch (const NoAnswer& silence) { LogWarning("old requests stay open for now: {0}", silence.what()); }
}

/// Nobody can give to it any more. What was given and not fetched yet; `noted` if an earlier claim has arrived and only
/// its answer was lost.
static Task<int> Claim(Ref<LCHelpItems> row, int noted) {
    // With helpCount 3 and receiveCount 1, the claim yields 2 and raises receiveCount to 3. A
    // second try finds the row received, leaves it alone and falls back on the 2 that was noted.
    const auto count = std::make_shared<int>(noted);
    const bool isSaved = co_await row->ChangeShared({nullptr, [row, count] {
        if (row->IsReceived()) return false;
        *count = row->helpCount() - row->receiveCount();
        row->receiveCount(row->helpCount());
        row->IsComplete(true);
        row->IsReceived(true);
        return true;
    }});
    if (!isSaved) throw NoAnswer("the request {0} is still open", row->helpId());
    co_return *count;
}
static Task<> MailWhatIsNoted() {
    const auto record = BaseModule::GuildData();
    if (record->unfetchedHelp.IsEmpty()) co_return;
    List<Ref<ItemCount>> goods;
    // Goes through a copy, since the record may change during the awaits. If a later row throws,
    // the earlier ones are claimed but not mailed; their notes are still there for the next try.
    for (auto& [id, count] : Dictionary(record->unfetchedHelp)) {
        const int noted = count;
        const auto row = co_await ModuleControl::SocialModule->GetLCHelpItems(id);
        const int given = row ? co_await Claim(row, noted) : 0;
        record->fetchedHelp.Remove(id);
        if (given > 0) goods.Add(ItemCount::Of(row->itemId(), given));
    }
    // The first noted id goes along with the letter, so a retry with the same notes passes the
    // same id. It has to be read before the notes are cleared.
    if (!goods.IsEmpty())
        co_await ModuleControl::EmailModule->SendEmailToSelf(
            "公会求助物品补发", "您有未领取的公会求助物品，请注意查收", goods, record->unfetchedHelp.begin()->first);
    record->unfetchedHelp.Clear();
    record->SetDirty();
    ModuleControl::NetModule->UploadPlayerSaveData(true);
}
/// His save keeps in mind what a letter still has to bring, so that it comes whatever fails on the way.
static Task<> MailWhatWasGiven(DateTime today) {
    const auto record = BaseModule::GuildData();
    const string own = ModuleControl::PlayerModule->GetWendleGameUserId();
    co_await MailWhatIsNoted();    // by itself: it may have come, and only the answer was lost
    // Requests made since the start of today stay open. For an older one with 3 given and 1
    // fetched, 2 is noted.
    for (auto& row : co_await New<VokLCQuery<LCHelpItems>>(LCClassName::HelpItems)
             ->WhereEqualTo(HelpItemsKey::UserUId, own)
             ->WhereEqualTo(HelpItemsKey::IsReceived, false)
             ->Find())
        if (row->createdAt() < today) record->unfetchedHelp[row->helpId()] = row->helpCount() - row->receiveCount();
    if (record->unfetchedHelp.IsEmpty()) co_return;
    record->SetDirty();
    // Has to be finished before the claims: once a row is received, the query above no longer
    // finds it, and only the saved note tells what is owed.
    co_await ModuleControl::NetModule->UploadPlayerSaveData(true);
    co_await MailWhatIsNoted();
}

/// His own requests of earlier days go. What others had given for them comes by mail.
Task<> GuildModule::FilterHelpMessages() {
    const string own = PlayerModule->GetWendleGameUserId();
    const DateTime today = PeriodicRefreshModule->GetStartTime(PeriodicID::RefreshDailyGuildItemHelp);
    // Stands before the check for a guild, so that somebody who has left still gets what was given
    // to him.
    co_await MailWhatWasGiven(today);
    if (!IsJoinGuild()) co_return;
    for (auto& message : co_await ChatModule->QueryGuildMessages()) {
        const bool isCall = message->param && (message->param->MessageType == LCMessageType::ItemHelp ||
                                                  message->param->MessageType == LCMessageType::ItemHelp_Ship);
        const auto sent = DateTime::Parse(message->createTime);
        if (isCall && message->senderId == own && sent && sent->ToLocal() < today)
            SocialModule->SendHideOperation(HideOperationType::Hide, message->id, HeadChannelType::Guild);
    }
}

// ---- who lacks something

Task<List<Ref<VokLCIMTextMessage>>> GuildModule::GetHelpMessages() {
    const auto messages = co_await ChatModule->QueryGuildMessages();
    const DateTime now = co_await NetModule->GetNetWorkTime();
    List<Ref<VokLCIMTextMessage>> calls;
    for (auto& message : messages) {
        const auto text = As<VokLCIMTextMessage>(message);
        if (!text || (text->MessageType() != LCMessageType::ItemHelp && text->MessageType() != LCMessageType::ItemHelp_Ship))
            continue;
        const int64_t sent = message->SentTimestamp();
        // The timestamp is in milliseconds. A call sent 25 hours ago is dropped, while one without
        // a time is kept.
        if (sent <= 0 || now.HoursSince(DateTime::FromUnixSeconds(double(sent) / 1000)) < 24) calls.Add(text);
    }
    co_return calls;
}
int GuildModule::CountOthers(const List<Ref<VokLCIMTextMessage>>& calls) const {
    return calls.Where([](auto& call) { return call->senderId != PlayerModule->GetWendleGameUserId(); }).Count();
}
Task<> GuildModule::CheckItemHelpRedPointTip() {
    const int count = CountOthers(co_await GetHelpMessages());
    // Lit if others have more calls open than the player has seen: with 2 seen, a third lights it.
    RedPointModule::Instance()->SetRedPointActive(RedPath::Guild_ItemHelpMember, GuildData()->GetNewMemberHelpCount() < count);
}
void GuildModule::SetNewMemberHelpCount(int count) {
    GuildData()->SetNewMemberHelpCount(count);
    RedPointModule::Instance()->SetRedPointActive(RedPath::Guild_ItemHelpMember, false);
}
