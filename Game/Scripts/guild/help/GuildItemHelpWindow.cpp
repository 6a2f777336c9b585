/*
 * Runs the guild window where the player asks for an item or looks through the requests for help.
 * The left tabs switch between the two pages: the first opens the item search, the second selects
 * the first of its own tabs, which loads the messages. A request is published first and only then
 * starts the cooldown and uses up one ask. The countdown event shows the ask button again when the
 * cooldown has run out.
 */
#include "guild/help/GuildItemHelpWindow.h"
#include "config/guild/GuildCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "online/TellSilence.h"
#include "online/VokLCIMMessage.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/FloatEx.h"

DESCRIBE(GuildItemHelpUIControl, MarketSearchUIControl, lefttagSelectUI, memberHelpTagSelectUI, selectPage, helpTimesTip,
    (helpTimes), helpCount, donateTimesTip, HelpCountdown, HelpBtn, HelpCountdownObj, nullShowObj, guildHelpSelectUI,
    OnClickConfirm);

void GuildItemHelpUIControl::OnEnable() {
    MarketSearchUIControl::OnEnable();
    Listen(GuildModule->GuildEventCenter, GuildEvevName::DonateTimesChange, {this, &GuildItemHelpUIControl::CheckDonateTimes});
    Listen(TimeModule->TimeEvent, TimeEventName::TimeCountdown, {this, &GuildItemHelpUIControl::CheckCountDownState});
}
void GuildItemHelpUIControl::Open() {
    MarketSearchUIControl::Open();
    for (auto& tabs : {lefttagSelectUI, memberHelpTagSelectUI}) tabs->Open(Action<int>());
    // Set before the first tab is selected below, so that this selection already reaches
    // OnClickTag and opens a page.
    lefttagSelectUI->OnChangedIndex = {Weak(this), &GuildItemHelpUIControl::OnClickTag};
    memberHelpTagSelectUI->OnChangedIndex = {Weak(this), &GuildItemHelpUIControl::OnClickMemberHelpTag};
    lefttagSelectUI->SetSelectIndex(0);
    CheckRequirementTimes();
    CheckDonateTimes();
    CheckCountDownState();
}
void GuildItemHelpUIControl::OnClickTag(Ref<TagSelectItemUI> tab) {
    if (!tab) return;
    for (int i = 0; i < selectPage.Count(); ++i) selectPage[i]->SetActive(i == tab->index);
    if (tab->index == 0) OpenTagProps(tagtype);
    else memberHelpTagSelectUI->SetSelectIndex(0);
}
void GuildItemHelpUIControl::OnClickMemberHelpTag(Ref<TagSelectItemUI> tab) {
    if (tab) TellSilence(LoadHelpMessages(tab->index == 1));
}
void GuildItemHelpUIControl::ClickBackBtn() { GuildItemHelpWindow::Instance()->Close(); }

// ---- asking

static int RequestableCount(const string& itemId) {
    // A configured count wins; without one, 10 of a farm item may be asked for and 1 of anything
    // else.
    if (GuildHelpItemCfg::Instance()->HasData(itemId)) return GuildHelpItemCfg::Instance()->GetRequestableCount(itemId);
    return BuildingObject_CombineCfg::Instance()->IsFarmItem(itemId) ? 10 : 1;
}
void GuildItemHelpUIControl::OnChangedIndex(Ref<SearchPropSelectItemUI> entry) {
    MarketSearchUIControl::OnChangedIndex(entry);
    helpCount->ChangeText(vo ? Format(Localized("可请求数量：{0}"), RequestableCount(vo->ItemId)) : string());
}
void GuildItemHelpUIControl::CheckRequirementTimes() {
    const int asks = GuildModule->GetRequirmentItemTimes();
    // This label may be missing; helpTimesTip may not.
    if (helpTimes) helpTimes->ChangeText(Format(Localized("求助次数：{0}"), asks));
    helpTimesTip->ChangeText(Format(Localized("求助次数：{0}/{1}"), asks, ::GuildModule::RequirementItemMaxTimes));
}
void GuildItemHelpUIControl::CheckDonateTimes() {
    donateTimesTip->ChangeText(
        Format(Localized("捐赠次数:{0}/{1}"), GuildModule->GetDonateItemTimes(), GuildModule->DonateItemMaxTimes()));
}
void GuildItemHelpUIControl::CheckCountDownState() {
    constexpr double Pause = 1800;
    // Counts down from the stored start: with a start of 10000 and the time at 10600, 10000 + 1800
    // - 10600 leaves 1200. Without a cooldown it is 0, which shows the button.
    const double left =
        PlayerModule->HasItemHelpCD() ? PlayerModule->GetItemHelpCD() + Pause - TimeModule->GetOATimeValue_S() : 0;
    // OnClickConfirm asks only whether a cooldown is stored, not how old it is, so an expired one
    // must be removed here or asking stays blocked.
    if (left <= 0 && PlayerModule->HasItemHelpCD()) PlayerModule->RemoveItemHelpCD();
    HelpBtn->SetActive(left <= 0);
    HelpCountdownObj->SetActive(left > 0);
    if (left > 0) HelpCountdown->ChangeText(Format(Localized("冷却时间：{0}分"), FloatEx::GetTimeStringOnlyM(float(left), "")));
}

void GuildItemHelpUIControl::OnClickConfirm() {
    if (!GuildModule->CanRequirementItem()) return TopMiddleMessage::Show("次数已用完");
    if (PlayerModule->HasItemHelpCD()) return TopMiddleMessage::Show("求助冷却中");
    if (!vo) return TopMiddleMessage::Show(Localized("还没有会做的东西。", "UI_Market_Nothing"));
    if (asking.IsDone()) asking = TellSilence(Ask());
}
/// It counts once the others can read it.
Task<> GuildItemHelpUIControl::Ask() {
    const string player = PlayerModule->GetWendleGameUserId();
    auto request = New<HelpItems>();
    request->itemId = vo->ItemId;
    request->itemCount = RequestableCount(vo->ItemId);
    request->userUId = player;
    co_await SocialModule->PublishHelpItems(request);
    // Another player may have signed in during the wait, and the cooldown and the used ask must
    // not fall on him. If publishing throws, neither is charged.
    if (player != PlayerModule->GetWendleGameUserId()) co_return;
    PlayerModule->StartItemHelpCD();
    GuildModule->AddRequirementItemTimes();
    CheckRequirementTimes();
    CheckCountDownState();
}

// ---- helping

Task<> GuildItemHelpUIControl::LoadHelpMessages(bool isShowSelf) {
    // Quick tab changes can leave several loads waiting; with loads at 2, the answer to load 1 is
    // dropped even if it comes last.
    const int own = ++loads;
    auto calls = co_await GuildModule->GetHelpMessages();
    if (own != loads) co_return;
    if (isShowSelf) calls = calls.Where([](auto& call) { return call->senderId == PlayerModule->GetWendleGameUserId(); });
    else GuildModule->SetNewMemberHelpCount(GuildModule->CountOthers(calls));
    // Numbers the entries after the filter, so it is a position in this list and not among all the
    // messages.
    int index = 0;
    guildHelpSelectUI->OpenEach(calls, [&](auto& call, auto& entry) {
        entry->message = call;
        entry->chatMessageIndex = index++;
    });
    nullShowObj->SetActive(calls.IsEmpty());
}
