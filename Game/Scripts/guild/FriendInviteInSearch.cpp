/*
 * Shows the guild invitations that friends have sent, lets the player answer them and keeps their
 * red points right. The page loads the player's records, looks up inviter and guild for each and
 * fills the list; an answered entry hides itself and calls back, and when none is left visible the
 * page loads again. Marks and viewed entries share one key made of inviter and guild. GuildModule
 * remembers which keys were viewed, so a mark once seen isn't lit again by the next load.
 */
#include "guild/FriendInviteInSearch.h"
#include "config/progress/PlayerInfoCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildDeed.h"
#include "guild/GuildInfoWindow.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"

DESCRIBE(FriendInviteSelectItem, PlaySelectItemUI, inviterHeadImage, inviterName, guildName, redPoint, OnClickAgreeButton,
    OnClickRefuseButton);
DESCRIBE(FriendInviteSelectUI, BaseScrollSelectUIAT);
DESCRIBE(FriendInviteInSearch, BaseObject, friendInviteSelectUI, nullShowObj, refuseAll, OnClickRefuseAllButton);

// The key is the inviter's id followed by the guild's: "u1" and "g7" give "u1g7". Two friends
// inviting to the same guild thus have separate marks. CheckMarks, Load and RefuseAll join the ids
// themselves and have to keep this order.
static string InviteMark(const string& key) { return RedPath::Guild_NewFriendInterview + key; }
static void PutOut(const string& key) { RedPointModule::Instance()->SetRedPointActive(InviteMark(key), false); }

// ---- an invitation

string FriendInviteSelectItemData::Key() const { return inviterUserId + guildInfo->guildID; }
string FriendInviteSelectItem::CheckPath() const { return InviteMark(IData->Key()); }
void FriendInviteSelectItem::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    // Reply switches an answered entry off, so an item filled with new data has to be switched on
    // again.
    entity->SetActive(true);
    const auto faces = TumbroAvatarCfg::Instance();
    // Without a known avatar the image keeps the sprite it had.
    if (!IData->inviterAvatarId.empty() && faces->HasData(IData->inviterAvatarId))
        inviterHeadImage->sprite = faces->GetData(IData->inviterAvatarId)->GetAvatarImage();
    inviterName->ChangeText(IData->inviterPlayerName);
    guildName->ChangeText(IData->guildInfo->guildName);
    redPoint->SetRedPointPath(CheckPath());
}
void FriendInviteSelectItem::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    // Remembered as viewed as well as put out, because CheckMarks would otherwise light the mark
    // again at the next load.
    GuildModule->AddViewedVerificationMember(IData->Key());
    PutOut(IData->Key());
    GuildModule->PostNewFriendInterview();
    auto param = New<GuildUnJoinInfoParam>();
    param->guildInfo = IData->guildInfo;
    GuildInfoWindow::Instance()->Show(param);
}
void FriendInviteSelectItem::Answer(bool isAgreed) {
    // One answer at a time for each entry: further presses are dropped until the running one is
    // done.
    if (answering.IsDone()) answering = GuildDeed(Reply(IData, isAgreed));
}
// Holds its own reference to the invitation, since the item may be given other data during the
// awaits.
Task<> FriendInviteSelectItem::Reply(Ref<FriendInviteSelectItemData> invitation, bool isAgreed) {
    // Lives until the coroutine ends, by whichever return.
    const GuildJob job(ShortLoadKey::LoadFriendInviteGuilds, "操作中...");
    auto own = co_await NetModule->GetReCachePlayerLC();
    if (!own) co_return;
    if (isAgreed) {
        // The waiting time stops only an agreement, and the invitation stays for later. A refusal
        // skips this block.
        if (co_await own->IsInGuildQuitCD())
            co_return TopMiddleMessage::Show(Format(Localized("{0}小时后可加入公会"), co_await own->GetGuildQuitCDRemain()));
        co_await GuildModule->CheckIsNeedPermission(invitation->guildInfo->guildID);
        own = co_await NetModule->GetReCachePlayerLC();
    }
    // Reached by agreement and refusal alike: either way the invitation is used up.
    co_await own->RemoveFriendInviteGuild(invitation->inviterUserId, invitation->guildInfo->guildID);
    PutOut(invitation->Key());
    GuildModule->PostNewFriendInterview();
    // Hidden only if the item still shows this invitation, and before the callback:
    // CheckUpdataShow looks for active entries and reloads when it finds none.
    if (IData == invitation) entity->SetActive(false);
    invitation->OnClickAgOrRe();
}

// ---- all of them

void FriendInviteInSearch::CheckMarks(const Ref<LCUserData>& own) {
    for (auto& one : own->FriendInviteGuilds()) {
        const string key = one.friendUserId + one.guildId;
        RedPointModule::Instance()->SetRedPointActive(
            InviteMark(key), !ModuleControl::GuildModule->HasViewedVerificationMember(key));
    }
}
void FriendInviteInSearch::OnEnable() {
    BaseObject::OnEnable();
    LoadFriendInviteGuilds();
}
void FriendInviteInSearch::OnDisable() {
    // Having had the list open counts as having seen it. Hidden entries are passed over, since
    // their answers have already put their marks out.
    for (auto& item : friendInviteSelectUI->GetListAT())
        if (item->entity->IsActive()) {
            GuildModule->AddViewedVerificationMember(item->GetIData()->Key());
            PutOut(item->GetIData()->Key());
        }
    if (friendInviteSelectUI->Count() > 0) GuildModule->PostNewFriendInterview();
    BaseObject::OnDisable();
}
void FriendInviteInSearch::ShowInvitations(const List<Ref<FriendInviteSelectItemData>>& invitations) {
    friendInviteSelectUI->Open(invitations);
    nullShowObj->SetActive(invitations.IsEmpty());
    refuseAll->SetActive(!invitations.IsEmpty());
}
void FriendInviteInSearch::CheckUpdataShow() {
    // Entries still visible keep the page as it is; only the last answer brings a new load.
    if (IsActiveAndEnabled() && !friendInviteSelectUI->GetListAT().Any([](auto& item) { return item->entity->IsActive(); }))
        LoadFriendInviteGuilds();
}
void FriendInviteInSearch::LoadFriendInviteGuilds() { GuildDeed(Load()); }
Task<> FriendInviteInSearch::Load() {
    // Loads can overlap at the awaits. If load 2 starts while 1 is waiting, 1 finds loads at 2
    // when it ends and leaves the page to the newer one.
    const int load = ++loads;
    const GuildJob job(ShortLoadKey::LoadFriendInviteGuilds, "加载邀请列表...");
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (!own) co_return LogError("无法获取当前用户数据");
    List<Ref<FriendInviteSelectItemData>> invitations;
    for (auto& one : own->FriendInviteGuilds()) {
        const auto inviter = co_await NetModule->FindUserDataBySystemId(one.friendUserId, true);
        const auto guild = co_await GuildModule->GetGuildDataById(one.guildId);
        // The record stays in the player's data but gets no entry. Counting it as viewed keeps
        // CheckMarks from lighting a mark that nobody could put out.
        if (!inviter || !guild) {    // nobody can answer it any more
            LogWarning("邀请已失效: {0} {1}", one.friendUserId, one.guildId);
            GuildModule->AddViewedVerificationMember(one.friendUserId + one.guildId);
            continue;
        }
        auto entry = invitations.Add(New<FriendInviteSelectItemData>());
        entry->guildInfo = guild;
        entry->inviterUserId = one.friendUserId;
        entry->inviterPlayerName = inviter->PlayerName();
        entry->inviterAvatarId = inviter->PlayerAvatarId();
        // Weak, so that an entry doesn't keep the page alive.
        entry->OnClickAgOrRe = {Weak(this), &FriendInviteInSearch::CheckUpdataShow};
    }
    if (load != loads) co_return;
    CheckMarks(own);
    ShowInvitations(invitations);
    // Asks the player's records, not the entries shown: while expired records remain, their viewed
    // keys are still needed to keep the marks dark.
    if (own->FriendInviteGuilds().IsEmpty()) GuildModule->ClearViewedVerificationMembers();
}

void FriendInviteInSearch::OnClickRefuseAllButton() {
    if (refusing.IsDone()) refusing = GuildDeed(RefuseAll());
}
Task<> FriendInviteInSearch::RefuseAll() {
    if (friendInviteSelectUI->Count() == 0) co_return;
    const auto own = co_await NetModule->GetReCachePlayerLC();
    if (!own) co_return;
    // Comes before the clearing, because the keys are built from the records that it removes.
    for (auto& one : own->FriendInviteGuilds()) PutOut(one.friendUserId + one.guildId);
    co_await own->ClearFriendInviteGuilds();
    GuildModule->PostNewFriendInterview();
    // Loading again shows the empty page and, with no records left, also clears the viewed keys.
    co_await Load();
}
