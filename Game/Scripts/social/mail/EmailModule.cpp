/*
 * Keeps the player's letters and his marks on letters and announcements. The letters lie on the
 * server; what he has done with them lies in EmailDiskData, and each change there must call
 * SetDirty. CheckEmailReceived joins the two: it picks his letters from the newest rows, notes
 * when each first came and fills emailsCache, from which CheckEmailRedPoint draws the red point. A
 * redeemed code just adds him to the members of a letter, which then arrives in the usual way. For
 * announcements only the read ids and the newest one seen are kept.
 */
#include "social/mail/EmailModule.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "online/NetModule.h"
#include "online/VokIMSystem.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "social/mail/AnnouncementWindow.h"
#include "social/mail/EmailDiskData.h"
#include "social/mail/LCAnnouncement.h"
#include "social/mail/LCEmailData.h"
#include "ui/RedPointModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

using WendleGameService::NoAnswer;

DESCRIBE(EmailDiskData, BaseDiskData, emailIdReceiveList, readedEmailIdList, getedItemEmailIdList, collectionEmailIdList,
    filtIdList, newestAnnouncementId, readedAnnouncementIdList);

SUPPLY(EmailModule);

constexpr int DaysOfOwnLetters = 30, MostAsked = 500;    // of the newest, also hidden and expired ones
constexpr const char *Sender = "系统", *Members = "InfoMembers";

static Ref<VokLCQuery<LCEmailData>> Letters() { return New<VokLCQuery<LCEmailData>>(LCClassName::LCEmailData); }
static Ref<VokLCQuery<LCAnnouncement>> Announcements() { return New<VokLCQuery<LCAnnouncement>>(LCClassName::Announcement); }

void EmailModule::Init() {
    // Taken off first, so that a repeated Init does not leave the handler in the list twice.
    ObjectStateModule->OnChangedUnlockHandle -= {this, &EmailModule::OnUnlocked};
    ObjectStateModule->OnChangedUnlockHandle += {this, &EmailModule::OnUnlocked};
    CheckEmailRedPoint(true, false);
    CheckAnnouncementRedPoint();
}
void EmailModule::OnUnlocked(const string& feature, bool) {
    // The letters in the cache are enough here: only the condition for showing the point has
    // changed.
    if (feature == UnlockId::EMailButton) CheckEmailRedPoint(false, true);
}

void EmailModule::OnPlayerLeft() {
    if (NetModule->IsInited()) return;
    // The next player must not see letters or red points of the one before.
    overdueCache.Clear();
    emailsCache.Clear();
    hasNew = isRedeeming = false;
    for (auto* marks : {RedPath::UIGroup_Email, RedPath::Announcement}) RedPointModule::Instance()->ClearRedPointActive(marks);
}

// ---- what the player has done with them

/// Who reads the news before he has signed in has no save that could remember it.
static bool IsAnybody() { return !ModuleControl::NetModule->GetUserWendleGameSystemId().empty(); }
static void Note(List<string>& ids, const string& id) {
    // The save is marked only when the id is really new, so callers may note the same id as often
    // as they like.
    if (IsAnybody() && ids.AddOnce(id)) BaseModule::EmailDiskData()->SetDirty();
}

void EmailModule::CheckReadEmail(const string& emailId) { Note(EmailDiskData()->readedEmailIdList, emailId); }
bool EmailModule::IsReadedEmail(const string& emailId) const { return EmailDiskData()->readedEmailIdList.Contains(emailId); }
void EmailModule::CheckGetEmailItem(const string& emailId) { Note(EmailDiskData()->getedItemEmailIdList, emailId); }
bool EmailModule::IsGetedItemEmail(const string& emailId) const {
    return EmailDiskData()->getedItemEmailIdList.Contains(emailId);
}
bool EmailModule::IsCollectionEmail(const string& emailId) const {
    return EmailDiskData()->collectionEmailIdList.Contains(emailId);
}
void EmailModule::CheckCollectionEmail(const string& emailId) {
    auto& kept = EmailDiskData()->collectionEmailIdList;
    // This is a switch: Remove gives false when the letter was not kept, and then it is added.
    if (!kept.Remove(emailId)) kept.Add(emailId);
    EmailDiskData()->SetDirty();
}
DateTime EmailModule::GetReveiveDtaeTime(const string& emailId) const {
    auto* time = EmailDiskData()->emailIdReceiveList.Find(emailId);
    return time ? *time : TimeModule->GetDateTime();
}
/// Its days count from when he first had it: a clock that was behind then may have noted a day before it was sent.
DateTime EmailModule::GetEnd(const Ref<LocalEmailData>& letter) const {
    // A letter sent on day 3, first had on day 5 and good for 7 days ends on day 12, or on day 10
    // if expirationDate says so. Had a slow clock noted day 1, the days would count from day 3.
    return std::min(
        std::max(GetReveiveDtaeTime(letter->objectId), letter->sentTime).AddDays(letter->effectDayCount), letter->expirationDate);
}
/// Only what he has read can be thrown away. Others on that list were too old for a clock that ran ahead.
bool EmailModule::IsThrownAway(const string& emailId) const {
    return EmailDiskData()->filtIdList.Contains(emailId) && IsReadedEmail(emailId);
}
bool EmailModule::IsOverdue(const Ref<LocalEmailData>& letter) const { return TimeModule->GetDateTime() >= GetEnd(letter); }
void EmailModule::ClearFiltIdList() {
    // Letters that still are his can come back with the next CheckEmailReceived.
    EmailDiskData()->filtIdList.Clear();
    EmailDiskData()->SetDirty();
}
void EmailModule::RemoveFlitOne() {
    auto& hidden = EmailDiskData()->filtIdList;
    if (hidden.IsEmpty()) return;
    hidden.TakeAt(hidden.Count() - 1);
    EmailDiskData()->SetDirty();
}
void EmailModule::ClearAllLocalEmailData() {
    // The marks on announcements are left alone.
    const auto record = EmailDiskData();
    record->emailIdReceiveList.Clear();
    for (auto* ids :
        {&record->readedEmailIdList, &record->getedItemEmailIdList, &record->filtIdList, &record->collectionEmailIdList})
        ids->Clear();
    record->SetDirty();
}

// ---- his letters

Task<List<Ref<LocalEmailData>>> EmailModule::CheckEmailReceived(bool hideLoading) {
    optional<ShortLoadJob> waiting;
    if (!hideLoading) waiting.emplace(ShortLoadKey::CreateGuild, "加载邮件中");
    const string own = co_await NetModule->GetUserSystemId();
    if (own.empty()) throw NoAnswer("nobody has signed in");
    const DateTime now = co_await NetModule->GetNetWorkTime();         // a device with a wrong clock would throw them all away
    const auto rows = co_await Letters()->Limit(MostAsked)->Find();    // the newest first
    // Two waits lie behind us. Without this check the letters of one player would be noted in the
    // save of another.
    if (own != NetModule->GetUserWendleGameSystemId()) throw NoAnswer("the player has left before his letters came");

    const auto record = EmailDiskData();
    List<Ref<LocalEmailData>> letters;
    for (auto& row : rows) {
        const auto letter = row->CastData();
        const string& id = letter->objectId;
        // Once in his box a letter stays his, even if the server no longer names him or no longer
        // sends it to all.
        const bool isOwn = record->emailIdReceiveList.Contains(id) || letter->infoMembers.Contains(own) || letter->isToAll;
        if (!isOwn || letter->expirationDate <= now || IsThrownAway(id)) continue;
        if (!record->emailIdReceiveList.Contains(id)) {
            // Written once and never renewed by later loads, since GetEnd counts the days of the
            // letter from it.
            record->emailIdReceiveList[id] = now;
            record->SetDirty();
        }
        letters.Add(letter);
    }
    // The rows came newest first, so the cut below, which takes from the end, drops the oldest.
    emailsCache = letters;
    while (letters.Count() > MostLetters) letters.TakeAt(letters.Count() - 1);
    co_return letters;
}

Task<> EmailModule::CheckEmailRedPoint(bool reCache, bool hideLoading) {
    try {
        if (reCache) emailsCache = co_await CheckEmailReceived(hideLoading);
    } catch (const NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        // Without an answer hasNew and the red point stay as they were.
        co_return;
    }
    // A letter that was read but whose items were not marked as taken still counts as new, until
    // it is overdue.
    hasNew = emailsCache.Any([this](auto& letter) {
        return !IsOverdue(letter) && (!IsReadedEmail(letter->objectId) || !IsGetedItemEmail(letter->objectId));
    });
    // hasNew is kept even while the button is locked; OnUnlocked comes back here when it opens.
    RedPointModule::Instance()->SetRedPointActive(
        RedPath::UIGroup_Email, hasNew && ObjectStateModule->IsUnlock(UnlockId::EMailButton));
}

Task<> EmailModule::AddReadedAndGetetEmailToFilt() {
    const auto record = EmailDiskData();
    // Collected first, because removing entries while walking through emailIdReceiveList would
    // disturb the loop.
    List<string> gone;
    for (auto& [id, time] : record->emailIdReceiveList)
        if (IsReadedEmail(id) && !IsCollectionEmail(id) && (IsGetedItemEmail(id) || overdueCache.Contains(id))) gone.Add(id);
    // The save is changed before the server is asked, so the letters are gone for him even if no
    // answer comes. All of them are read, which IsThrownAway demands.
    for (auto& id : gone) {
        Note(record->filtIdList, id);
        record->emailIdReceiveList.Remove(id);
    }
    const ShortLoadJob waiting(ShortLoadKey::CreateGuild, "删除邮件中");
    if (gone.IsEmpty()) co_return;
    const string own = co_await NetModule->GetUserSystemId();
    // Just his own name is taken from the members; the letter stays for the others.
    for (auto& row : co_await Letters()->WhereContainedIn(VokLCObjectKey::objectId, gone)->Find())
        co_await row->Change<List<string>>(Members, {nullptr, [own](auto& members) { return members.Remove(own); }});
}

// ---- writing them

Task<> EmailModule::SendEmailToUsers(List<string> userIds, string title, string info, List<Ref<ItemCount>> items, bool checkNew,
    int effectDayCount, string sentFor) {
    if (userIds.IsEmpty()) co_return;
    auto letter = New<LocalEmailData>();
    letter->title = title;
    letter->info = info;
    letter->sender = Sender;
    // Counted from sending, so it caps the days that GetEnd counts from receiving: with 30 days, a
    // letter first had on day 10 ends on day 30 and not on day 40.
    letter->expirationDate = (co_await NetModule->GetNetWorkTime()).AddDays(effectDayCount);
    letter->items->itemList = items;
    letter->effectDayCount = effectDayCount;
    letter->infoMembers = userIds;
    auto row = New<LCEmailData>();
    row->LoadData(letter);
    if (!sentFor.empty()) row->SentFor(sentFor);
    // The receivers are told only after the letter is stored, otherwise they would look for one
    // that is not there.
    if (!co_await row->TrySave()) throw NoAnswer("the letter {0} could not be sent", title);
    if (checkNew) VokIMSystem::Intance()->SendEmailEvent(userIds);
}
Task<> EmailModule::SendEmailToSelf(string title, string info, List<Ref<ItemCount>> items, string sentFor) {
    return SendEmailToUsers({PlayerModule->GetWendleGameUserId()}, title, info, items, true, DaysOfOwnLetters, sentFor);
}

// ---- letters that come for a code

Task<bool> EmailModule::CheckRedeemCode(string redeemCode) {
    if (redeemCode.empty()) {
        TopMiddleMessage::Show("兑换码为空，请重新输入");
        co_return false;
    }
    // A second try during a running one is dropped without a message, since the first will show
    // its own.
    if (std::exchange(isRedeeming, true)) co_return false;
    const ShortLoadJob waiting(ShortLoadKey::CreateGuild, "验证兑换中");
    // Holds for every exception, because Redeem then returns nothing. An empty string from Redeem
    // means success.
    string refusal = "兑换没有成功，请稍后再试。";
    try {
        refusal = co_await Redeem(redeemCode);
    } catch (const std::exception& problem) { LogWarning("{0}", problem.what()); }
    isRedeeming = false;
    TopMiddleMessage::Show(refusal.empty() ? "兑换成功，请在邮件中查收" : refusal);
    co_return refusal.empty();
}
Task<string> EmailModule::Redeem(string redeemCode) {
    const string own = co_await NetModule->GetUserSystemId();
    const DateTime now = co_await NetModule->GetNetWorkTime();
    const auto rows = co_await Letters()->WhereEqualTo("RedeemCode", redeemCode)->Find();
    // A letter he has thrown away no longer counts, so its code is answered like an unknown one.
    const auto letter = rows.Find([this](auto& row) { return !IsThrownAway(row->objectId()); });
    if (!letter) co_return "兑换码不存在或已失效";
    if (letter->ExpirationDate() <= now) co_return "兑换码已过期";
    const bool isInBox = EmailDiskData()->emailIdReceiveList.Contains(letter->objectId());    // else only the answer was lost
    // Being named as a member is not enough for a refusal. If the letter never reached his box, he
    // may try again and get it.
    if (letter->InfoMembers().Contains(own) && isInBox) co_return "您已经兑换过该兑换码";
    if (!co_await letter->Change<List<string>>(Members, {nullptr, [own](auto& members) { return members.AddOnce(own); }}))
        throw NoAnswer("the code was not taken");
    // Loads the letters again, which puts the new one into emailIdReceiveList; from then on the
    // same code is refused.
    CheckEmailRedPoint(true, false);
    co_return string();
}

// ---- announcements

void EmailModule::CheckAddToReadedAnList(const string& announcementId) {
    Note(EmailDiskData()->readedAnnouncementIdList, announcementId);
}
bool EmailModule::IsReadedAnnouncement(const string& announcementId) const {
    return EmailDiskData()->readedAnnouncementIdList.Contains(announcementId);
}
int EmailModule::ReadedAnnouncementCount() const { return EmailDiskData()->readedAnnouncementIdList.Count(); }
string EmailModule::GetNewestAnnouncementId() const { return EmailDiskData()->newestAnnouncementId; }
void EmailModule::SetNewestAnnouncementId(const string& announcementId) {
    if (!IsAnybody()) return;
    EmailDiskData()->newestAnnouncementId = announcementId;
    EmailDiskData()->SetDirty();
}

Task<> EmailModule::CheckAnnouncementRedPoint() {
    try {
        // The ids below RedPath::Announcement match the paths that the titles build in CheckPath.
        const auto ids = (co_await Announcements()->GetAllTable()).Select([](auto& row) { return row->objectId(); });
        RedPointModule::Instance()->SetRedPointsBelow(
            RedPath::Announcement, ids.Where([this](auto& id) { return !IsReadedAnnouncement(id); }));
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}
Task<bool> EmailModule::HasNewAnnAsync() {
    const auto newest = co_await Announcements()->SortByTime()->First();
    if (!newest || newest->objectId() == GetNewestAnnouncementId()) co_return false;
    // Noted before the window opens, so each newest announcement is reported once. Before sign-in
    // nothing can be noted, and it is reported again at the next call.
    SetNewestAnnouncementId(newest->objectId());
    co_return true;
}
Task<> EmailModule::CheckNewAnnouncement() {
    try {
        if (co_await HasNewAnnAsync()) AnnouncementWindow::Instance()->Show();
    } catch (const NoAnswer& silence) { LogWarning("{0}", silence.what()); }
}
