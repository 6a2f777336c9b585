/*
 * Fills the list of guilds that a player without one can join, and lets him ask for entry from
 * there. Refresh and Find both run in the one task asking, so a second request is dropped while
 * the first is under way. Each first asks CheckState and stops if he has got into a guild
 * meanwhile; otherwise ShowGuilds fills the list or shows a tip for an empty one. A finished
 * refresh starts a pause that Tick counts down, while searching stays possible. The entries follow
 * changes of the permission state through an event.
 */
#include "guild/GuildSearchWindow.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/FriendInviteInSearch.h"
#include "guild/GuildData.h"
#include "guild/GuildDeed.h"
#include "guild/GuildInfoWindow.h"
#include "guild/GuildJob.h"
#include "guild/GuildLabelWindow.h"
#include "guild/GuildMainWindow.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "progress/TimeModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationId.h"

DESCRIBE(TagSelectItemUI, PlaySelectItemUI);
DESCRIBE(TagSelectUI, BaseGameSelectUIAT);
DESCRIBE(GuildInfoItem, PlaySelectItemUI, uidLabel, memberCount, button, application, applicationTip, labelSelectUI, ClickJoin,
    ClickCopyNumberId);
DESCRIBE(GuildInfoItemSelectUI, BaseScrollSelectUIAT);
DESCRIBE(GuildSearchUI, BaseObject, tagSelectUI, selectPage, guildInfoItemSelectUI, findInputField, shellCount, countDownObj,
    nullTip, notFoundTip, countDownLaber, OnClickFind, OnClickRefresh);

constexpr int FoundAtOnce = 4, RefreshPause = 10;

// ---- a guild

void GuildInfoItem::OnEnable() {
    BaseDragPlaySelectItemUI::OnEnable();
    // The event may come before an entry has data, which is why CheckButtons tests IData first.
    Listen(GuildModule->GuildEventCenter, GuildEvevName::WaitGuildPermissionStateChange, {this, &GuildInfoItem::CheckButtons});
}
void GuildInfoItem::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    const auto guild = IData->guildItemInfo;
    SetData(guild->guildName);
    if (const auto crest = GuildModule->GetGuildAvatar(guild->guildAvatarItemID)) SetData(crest);
    uidLabel->ChangeText(Localized("编号：", LocalizationId::UI_Friend_UIDNumber) + guild->UIDNumber);
    memberCount->ChangeText(Format(
        "{0}/{1}", guild->guildMembers.Count(), GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount));
    labelSelectUI->ShowTags(guild->GetLabels());
    CheckApplicationTip();
    CheckButtons();
}
// At most one of the three is visible. Before asking, isNeedPermission chooses between button and
// application; after asking both are hidden, and the tip shows only while IsWaitPermission holds.
void GuildInfoItem::CheckButtons() {
    if (!IData) return;
    const auto guild = IData->guildItemInfo;
    const bool hasAsked = GuildModule->IsWaitingGuildId(guild->guildID);
    button->SetActive(!guild->isNeedPermission && !hasAsked);
    application->SetActive(guild->isNeedPermission && !hasAsked);
    applicationTip->SetActive(GuildModule->IsWaitPermission() && hasAsked);
}
void GuildInfoItem::CheckApplicationTip() {
    const auto guild = IData->guildItemInfo;
    // A refusal is noticed only when an entry loads its guild, so a guild that never gets into the
    // list can't report one.
    if (guild->waitMembers.GetPermissonState(GuildModule->UserSystemId()) == PermissonState::Refuse)
        GuildDeed(ForgetRefusal(guild));
}
/// He hears of it once.
Task<> GuildInfoItem::ForgetRefusal(Ref<GuildItemInfo> guild) {
    const string player = GuildModule->UserSystemId();
    // The stored mark goes first. If this throws, nothing below runs, and the refusal is still
    // there to be told at a later load. The lambda holds its own copy of the id because it is used
    // across the await.
    co_await GuildModule->ChangeGuild(
        guild->guildID, {nullptr, [player](const auto& now) { return now->waitMembers.CheckRemoveWaitMember(player); }});
    guild->waitMembers.CheckRemoveWaitMember(player);
    GuildModule->RemoveFromApplicationList(guild->guildID);
    TopMiddleMessage::Show(Format(Localized("您已被{0}公会拒绝"), guild->guildName));
    // IData is read anew here, so the buttons suit whatever guild the entry shows after the wait.
    CheckButtons();
}

void GuildInfoItem::ClickJoin() {
    // Clicks are dropped until the earlier attempt has ended. Join gets the id by value, so it
    // keeps its guild even if the entry is given other data.
    if (joining.IsDone()) joining = GuildDeed(Join(IData->guildItemInfo->guildID));
}
Task<> GuildInfoItem::Join(string guildId) {
    const auto own = co_await NetModule->GetReCachePlayerLC();
    // Without a player row the waiting time isn't checked and the request goes on.
    if (own && co_await own->IsInGuildQuitCD())
        co_return TopMiddleMessage::Show(Format(Localized("{0}小时后可加入公会"), co_await own->GetGuildQuitCDRemain()));
    co_await GuildModule->CheckIsNeedPermission(guildId);
}
void GuildInfoItem::ClickCopyNumberId() { GuildModule->CopyUIDNumberId(IData->guildItemInfo->UIDNumber); }
void GuildInfoItem::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    auto param = New<GuildUnJoinInfoParam>();
    param->guildInfo = IData->guildItemInfo;
    GuildInfoWindow::Instance()->Show(param);
}

// ---- the tabs

void GuildSearchUI::OnStart() {
    BaseObject::OnStart();
    // The weak reference keeps this listener from holding the UI alive.
    TimeModule->TimeEvent->AddListener(
        TimeEventName::TimeCountdown, {Weak(this), &GuildSearchUI::Tick});    // also while it is closed
}
void GuildSearchUI::OnEnable() {
    BaseObject::OnEnable();
    tagSelectUI->Open(Action<int>());
    // Set before the first tab is selected, so that OnClickTag can already hear of that selection.
    tagSelectUI->OnChangedIndex = {Weak(this), &GuildSearchUI::OnClickTag};
    tagSelectUI->SetSelectIndex(0);
    // The pause may have run out while the UI was disabled; this also hides the counter at the
    // first opening, when refSecount is 0.
    CheckCountDown();
}
void GuildSearchUI::OnClickTag(Ref<TagSelectItemUI> tab) {
    if (!tab) return;
    // Pages and tabs are paired by index, so their order must agree. With three pages, tab 2 shows
    // page 2 and, being the last, shellCount as well.
    for (int i = 0; i < selectPage.Count(); ++i) selectPage[i]->SetActive(i == tab->index);
    shellCount->SetActive(tab->index == selectPage.Count() - 1);
}

// ---- finding one

void GuildSearchUI::Open() {
    GuildModule->ChickTipShow();
    // Goes through the same guards as a click: reopened during the pause, the window keeps the
    // list it had.
    OnClickRefresh();
}
Task<bool> GuildSearchUI::CheckState() {
    if (!co_await GuildModule->CheckIsWaitingForPermission()) co_return false;
    // He may have closed the window during the await; then the guild's main window isn't forced on
    // him.
    if (!GuildSearchWindow::Instance()->IsOpen()) co_return true;
    GuildSearchWindow::Instance()->Close();
    GuildMainWindow::Instance()->Show();
    co_return true;
}
// tipForNone is compared by identity with the two tips. A null shows neither, even for an empty
// list.
void GuildSearchUI::ShowGuilds(const List<Ref<GuildItemInfo>>& guilds, const Ref<Entity>& tipForNone) {
    guildInfoItemSelectUI->OpenEach(
        guilds, [](const Ref<GuildItemInfo>& guild, const Ref<GuildInfoItemData>& entry) { entry->guildItemInfo = guild; });
    for (auto& tip : {nullTip, notFoundTip}) tip->SetActive(guilds.IsEmpty() && tip == tipForNone);
}
void GuildSearchUI::OnClickRefresh() {
    // The flag is set only at the end of Refresh, so asking has to cover the time before that.
    if (!clickRefRefreshList && asking.IsDone()) asking = GuildDeed(Refresh());
}
Task<> GuildSearchUI::Refresh() {
    const GuildJob job(ShortLoadKey::ReloadFriendShowList, "加载中……");
    if (co_await CheckState()) co_return;
    auto guilds = co_await GuildModule->GetGuildItemInfoList();
    // The copy keeps the loop sound if ApplicationList changes during an await. Each guild found
    // goes to the front: from A, B, C with applications C, D the list becomes C, A, B and then D,
    // C, A, B. An applied guild that can't be fetched drops out.
    for (auto& id :
        List(BaseModule::GuildData()->ApplicationList)) {    // where he has knocked stands first: there he hears the answer
        guilds.RemoveWhere([&](auto& guild) { return guild->guildID == id; });
        if (const auto asked = co_await GuildModule->GetGuildDataById(id)) guilds.Insert(0, asked);
    }
    ShowGuilds(guilds, nullTip);
    if (const auto own = co_await NetModule->GetPlayerLC()) FriendInviteInSearch::CheckMarks(own);
    GuildModule->PostNewFriendInterview();
    // The pause begins only after the list is shown, so a refresh that failed or stopped early can
    // be repeated at once.
    refSecount = RefreshPause;
    clickRefRefreshList = true;
    countDownLaber->ChangeText(Format("{0}s", refSecount));
    countDownObj->SetActive(true);
    AudioModule->PlayEffect(AudioKey::CloseWindow);
}
// Runs on each TimeCountdown event. From 10 the label goes to 9s and on to 0s at the tenth event;
// the eleventh finds 0, hides the counter and allows a refresh again.
void GuildSearchUI::Tick() {
    if (!clickRefRefreshList || CheckCountDown()) return;
    countDownLaber->ChangeText(Format("{0}s", --refSecount));
}
// True means that the pause is over; the flag and the counter are then cleared, which does no harm
// when repeated.
bool GuildSearchUI::CheckCountDown() {
    if (refSecount > 0) return false;
    clickRefRefreshList = false;
    countDownObj->SetActive(false);
    return true;
}

void GuildSearchUI::OnClickFind() {
    // Blanks alone count as no input.
    const string text = Trim(findInputField->Text());
    if (text.empty()) return TopMiddleMessage::Show("请输入公会名称或编号");
    if (asking.IsDone()) asking = GuildDeed(Find(text));
}
Task<> GuildSearchUI::Find(string text) {
    const GuildJob job(ShortLoadKey::ReloadFriendShowList, "加载中……");
    if (co_await CheckState()) co_return;
    ShowGuilds({}, nullptr);    // they answer an older question
    // The tip for no match is passed only now, when the answer is known. If the search throws, the
    // list stays empty without a tip.
    ShowGuilds(co_await GuildModule->GetGuildListBySearch(FoundAtOnce, text), notFoundTip);
}
