/*
 * Shows the mailbox: the list of letters, the chosen letter with its items, and the box for a
 * code. Open empties the list and InitShow fills it from EmailModule; OnChangedIndex marks the
 * chosen letter as read and draws it. What has been read, taken or kept is asked of EmailModule
 * again after each step, so list and letter agree. Items are taken from one letter or from the
 * whole list, and in both cases the letter is marked before the items are added. Loading and
 * deleting share the task busy, so one is not started while the other runs.
 */
#include "social/mail/EmailWindow.h"
#include "config/KeyRecords.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/TellSilence.h"
#include "online/VokIMSystem.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "resources/Device.h"
#include "social/mail/EmailModule.h"
#include "social/mail/LCEmailData.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(EmailSelectItemUI, PlaySelectItemUI, firstItemicon, noItemImage, titleLabel, senderLaber, remainingDaysLaber,
    hasGetedItemTip, redPointTip, selectTip, collectionTip, unRedColor, redColor);
DESCRIBE(EmailSelectUI, BaseGameSelectUIAT);
DESCRIBE(RewardItemsSelectItemUI_Email, RewardSelectItemUI, receivedTip);
DESCRIBE(EmailRewardUI, BaseGameSelectUIAT);
DESCRIBE(LinkOpener, BaseObject);
DESCRIBE(EmailUIControl, BaseObject, emailSelectUI, titleLabel, senderLabel, receiveTime, contentLabel, countText,
    collectionTipText, rewardSelectUI, hasEmailShow, noAnswer, getItemBtn, collectionTip, UnGetAllTip, noEmailShow, unFulledColor,
    OnClickGetItem, OnClickGetAllItem, OnClickDelete, OnClickCollection, OnClickRedeem);
DESCRIBE(RedeemCodeUI, BaseUIControl, inputField, ClickConfirm);

// ---- a letter in the list

bool EmailSelectItemData::HasItrem() const { return emailData->HasItems(); }
// Uses the overdue that OnLoadData worked out, so the entry must have been loaded first. It does
// not change while the list stays open.
bool EmailSelectItemUI::CanGet() const {
    return !overdue && IData->HasItrem() && !EmailModule->IsGetedItemEmail(IData->emailData->objectId);
}

/// As much as two lines of the list hold. The letter itself shows all of it.
static string Shortened(const string& title) {
    constexpr int Room = 30;    // Latin letters; a Chinese character is as wide as two
    string shown;
    int taken = 0;
    // Goes by whole characters, not bytes, so a Chinese one is never cut in two. Fifteen of them
    // take 30 and fit; a sixteenth would make 32, so it is left out and the dots follow the first
    // fifteen.
    for (char32_t c : ToCharacters(title)) {
        taken += c < 0x2E80 ? 1 : 2;
        if (taken > Room) return shown + "…";
        shown += FromCharacters(std::u32string(1, c));
    }
    return title;
}

void EmailSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto& letter = IData->emailData;
    titleLabel->ChangeText(Shortened(Localized(letter->title)));
    senderLaber->ChangeText(Localized(letter->sender));
    firstItemicon->sprite = noItemImage;
    overdue = EmailModule->IsOverdue(letter);
    if (overdue) EmailModule->CheckAddToOverDueCache(letter->objectId);
    // The fraction of a day is cut off, so 2.9 days show as 2. The last hours would show as 0,
    // which is why 1 is the least for a letter that is still good.
    remainingDaysLaber->ChangeText(overdue
                                       ? Localized("已过期")
                                       : Format(Localized("{0}天后过期"),
                                             std::max(1, int(EmailModule->GetEnd(letter).DaysSince(TimeModule->GetDateTime())))));
    CheckTipShow();
}
void EmailSelectItemUI::CheckTipShow() {
    const string& id = IData->emailData->objectId;
    // Both marks are needed. A letter without items gets the second one from OnChangedIndex, so it
    // is done as soon as it has been opened.
    const bool isDone = EmailModule->IsReadedEmail(id) && EmailModule->IsGetedItemEmail(id);
    redPointTip->SetActive(!isDone);
    hasGetedItemTip->SetActive(isDone);
    collectionTip->SetActive(EmailModule->IsCollectionEmail(id));
    for (auto& words : {titleLabel, senderLaber, remainingDaysLaber}) words->ChangeColor(isDone ? redColor : unRedColor);
}
void EmailSelectItemUI::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUI::OnChangeSelectState(isSelected);
    selectTip->SetActive(isSelected);
}
void EmailSelectItemUI::CheckGetItem() {
    const auto letter = IData->emailData;
    if (EmailModule->IsGetedItemEmail(letter->objectId)) return;
    if (overdue) return TopMiddleMessage::Show("该邮件已过期");
    // Room is checked for the same list that is added and shown below, not for the one written in
    // the letter.
    const auto rewards = ItemModule->WhatTheyBring(letter->items->itemList);
    if (!ItemModule->HasRoomFor(rewards)) return;
    // Marked before anything is added: a further call then stops at the first check and the items
    // can't come twice.
    EmailModule->CheckGetEmailItem(letter->objectId);
    ItemModule->AddItem(rewards, CurrencySourceType::MailReward, letter->objectId);
    TreasureRewardWindow::ShowRewards(rewards);
    // Leads to CheckCanGetAll, since this may have been the last letter with something to take.
    IData->OnClickGetItem();
}

void RewardItemsSelectItemUI_Email::OnLoadData() {
    RewardSelectItemUI::OnLoadData();
    // A letter is emptied as a whole, so OnChangedIndex gives all its rewards the same value.
    receivedTip->SetActive(GetIData<EmailRewardData>()->received);
}

void LinkOpener::OnPointerClick(Ref<PointerEvent> event) {
    const auto text = GetComponent<SdfText>();
    const int link = text->LinkAt(event->position);
    if (link < 0) return;
    string target = text->Links()[link].id;
    // Only a link that ends in the mark gets the player's id. For id 42, "?prefill_UID=" becomes
    // "?prefill_UID=42&hide_UID=1"; other links open as they are written.
    if (target.ends_with(markID)) target += PlayerModule->GetWendleGameUserId() + markIDEnd;
    Device::OpenUrl(target);
}

// ---- the window

void EmailUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Tries again by itself once the connection is back, but only while the notice about the
    // missing answer is up. A list that is already shown is left alone.
    Listen(VokIMSystem::Intance()->OnLinkedAgain, {this, [this] {
        if (noAnswer->IsActive()) Open();
    }});
}
void EmailUIControl::Open() {
    emailSelectUI->OnChangedIndex = {Weak(this), &EmailUIControl::OnChangedIndex};
    emailSelectUI->Open(List<Ref<EmailSelectItemData>>());    // another player may have looked last
    hasEmailShow->SetActive(false);
    noAnswer->SetActive(false);
    // While a load or a delete is under way no second one starts. Either of them ends in InitShow,
    // which fills the list just emptied, unless it fails.
    if (busy.IsDone()) busy = TellSilence(InitShow());
}
Task<> EmailUIControl::InitShow() {
    List<Ref<LocalEmailData>> letters;
    try {
        letters = co_await EmailModule->CheckEmailReceived(false);
    } catch (const WendleGameService::NoAnswer&) {
        // Without an answer nobody knows whether the mailbox is empty, so it must not say so. The
        // notice appears only if no letters are on show: when loading fails after a delete, the
        // old list stays instead.
        for (auto& one : noEmailShow) one->SetActive(false);
        noAnswer->SetActive(!hasEmailShow->IsActive());
        // Passed on so that TellSilence, which wraps the whole task, gets it too.
        throw;
    }
    noAnswer->SetActive(false);
    const int count = letters.Count();
    emailSelectUI->OpenEach(letters, [this](auto& letter, auto& entry) {
        entry->emailData = letter;
        entry->OnClickGetItem = {Weak(this), &EmailUIControl::CheckCanGetAll};
    });
    hasEmailShow->SetActive(count > 0);
    for (auto& one : noEmailShow) one->SetActive(count == 0);
    countText->ChangeText(Format(Localized("邮件数量：{0}/200"), count));
    // Full at 200: with 199 letters the count still has its usual colour, with 200 it turns red.
    countText->ChangeColor(count < EmailModule->MostLetters ? unFulledColor : Color(1, 0, 0, 1));
    if (count > 0) emailSelectUI->SetSelectLoopIndex(0);
    // Has to follow OpenEach, because it asks the entries of the list.
    CheckCanGetAll();
}

/// The services write a sentence, or a list: a sentence and what stands in the places of its {0}, {1} ..
static string WordsOf(const string& info) {
    List<string> words{info};
    // If the list can't be read, words still holds the whole text as its one entry, and that is
    // shown.
    if (StartsWith(info, "[\"")) Guard([&] { words = FromJson<List<string>>(info); });
    string text = Localized(words[0]);
    // The first entry is the sentence, so entry i fills place i - 1: ["{0} lamps", "3"] becomes "3
    // lamps".
    for (int i = 1; i < words.Count(); ++i) text = Replace(text, "{" + Text(i - 1) + "}", Localized(words[i]));
    return text;
}

// Draws the chosen letter, and draws it again after its items were taken or it was kept. Without a
// chosen entry it leaves everything as it is.
void EmailUIControl::OnChangedIndex(Ref<EmailSelectItemUI> item) {
    if (!item) return;
    const auto entry = item->GetIData();
    const auto letter = entry->emailData;
    const string& id = letter->objectId;
    titleLabel->ChangeText(Localized(letter->title));
    senderLabel->ChangeText(Localized("发信人：") + Localized(letter->sender));
    receiveTime->ChangeText(letter->updatedTime.ToText("yyyy-MM-dd"));
    contentLabel->ChangeText(WordsOf(letter->info));
    EmailModule->CheckReadEmail(id);
    if (!entry->HasItrem()) EmailModule->CheckGetEmailItem(id);    // there is nothing to take
    // Comes after both marks above, or the entry would still look unread.
    item->CheckTipShow();
    const bool isTaken = EmailModule->IsGetedItemEmail(id);
    rewardSelectUI->entity->SetActive(entry->HasItrem());
    // A letter without items opens an empty list, so the rewards of the one before don't stay
    // behind.
    rewardSelectUI->OpenEach(
        entry->HasItrem() ? letter->items->itemList : List<Ref<ItemCount>>(), [isTaken](auto& reward, auto& one) {
        one->reward = reward;
        one->received = isTaken;
    });
    getItemBtn->SetActive(entry->HasItrem() && !isTaken);
    const bool isKept = EmailModule->IsCollectionEmail(id);
    collectionTip->SetActive(isKept);
    collectionTipText->ChangeText(Localized(isKept ? "取消收藏" : "收藏"));
}

void EmailUIControl::OnClickGetItem() {
    const auto item = emailSelectUI->SelectItemAT();
    if (!item) return;
    item->CheckGetItem();
    OnChangedIndex(item);
}
/// What has no room stays where it is, and holds nothing else up.
void EmailUIControl::OnClickGetAllItem() {
    const auto ready = emailSelectUI->GetListAT().Where([](auto& item) { return item->CanGet(); });
    if (ready.IsEmpty()) return TopMiddleMessage::Show("没有可领取的奖励");
    List<Ref<ItemCount>> rewards;
    // Each letter is tried on top of those already accepted. With room for 10 of an item and
    // letters of 7, 5 and 3, the first fits, the second would make 12 and is passed over, and the
    // third makes 10. A letter is taken whole or not at all.
    const auto taken = ready.Where([&](auto& item) {
        auto more = rewards;
        more.AddRange(item->GetIData()->emailData->items->itemList);
        const bool fits = ItemModule->Fits(more);
        if (fits) rewards = more;
        return fits;
    });
    if (taken.IsEmpty())
        return (void)ItemModule->HasRoomFor(ready[0]->GetIData()->emailData->items->itemList);    // tells which limit it is
    rewards = ItemModule->WhatTheyBring(rewards);
    for (auto& item : taken) {
        EmailModule->CheckGetEmailItem(item->GetIData()->emailData->objectId);
        // These letters may never have been opened. Without the read mark they would not count as
        // done and would keep their red point.
        EmailModule->CheckReadEmail(item->GetIData()->emailData->objectId);
        item->CheckTipShow();
    }
    ItemModule->AddItem(rewards, CurrencySourceType::MailReward);
    TreasureRewardWindow::ShowRewards(rewards);
    CheckCanGetAll();
    // The chosen letter may be among those taken, so its button and rewards are drawn anew.
    OnChangedIndex(emailSelectUI->SelectItemAT());
}
bool EmailUIControl::CanGetAllClick() const {
    return emailSelectUI->GetListAT().Any([](auto& item) { return item->CanGet(); });
}
void EmailUIControl::CheckCanGetAll() { UnGetAllTip->SetActive(!CanGetAllClick()); }

void EmailUIControl::OnClickDelete() {
    if (busy.IsDone()) busy = TellSilence(Delete());
}
Task<> EmailUIControl::Delete() {
    // The list is loaded again only after this has succeeded. If it throws, the letters on show
    // stay.
    co_await EmailModule->AddReadedAndGetetEmailToFilt();
    co_await InitShow();
}
void EmailUIControl::OnClickCollection() {
    const auto item = emailSelectUI->SelectItemAT();
    if (!item) return;
    EmailModule->CheckCollectionEmail(item->GetIData()->emailData->objectId);
    OnChangedIndex(item);
}
void EmailUIControl::OnClickRedeem() {
    auto param = New<RedeemCodeParam>();
    // Opening again fetches the letters anew, so the one that came for the code appears.
    param->onRedeemed = {Weak(this), &EmailUIControl::Open};
    RedeemCodeWindow::Instance()->Show(param);
}

void EmailWindow::OnClosed() {
    WindowOf::OnClosed();
    // What he read or took may have changed the mark, so it is checked once more. Nothing waits
    // for the result.
    EmailModule->CheckEmailRedPoint(false, false);
}

// ---- a code

void RedeemCodeUI::Open(Ref<RedeemCodeParam> param) {
    onRedeemed = param->onRedeemed;
    inputField->Text("");
}
void RedeemCodeUI::ClickConfirm() {
    // A second click while the first code is still being asked about does nothing.
    if (redeeming.IsDone()) redeeming = Redeem();
}
Task<> RedeemCodeUI::Redeem() {
    // On a refusal the window stays open with the code in it, so he can correct it.
    if (!co_await EmailModule->CheckRedeemCode(inputField->Text())) co_return;
    Close();
    onRedeemed();
}
