/*
 * Loads, sorts and draws the members of a guild, and holds the group of buttons that acts on one
 * of them. A load turns ids into data objects, filters them through IsListed and opens the list in
 * the order chosen in the dropdown. Changes to the guild load it again at any time, so numbers
 * keep older loads from replacing newer ones, and ticks and scroll position are carried over. The
 * button group keeps the data of the member it was shown for, and its handlers work on that.
 */
#include "guild/GuildMembers.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "input/Input.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "player/profile/PlayerInfoWindow.h"
#include "social/FriendModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Layout.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "util/Glide.h"

DESCRIBE(BaseGuildMemberItem, PlaySelectItemUI, avatarHeadUI, levelText, stateText, (hereDot));
DESCRIBE(
    GuildMemberItem, BaseGuildMemberItem, memberCount, (guildAdminMark), (guildPresidentMark), (selectShow), ClickCopyNumberId);
DESCRIBE(GuildemberItemSelectUI, BaseScrollSelectUIAT);
DESCRIBE(GuildMemberDropdownItem, BaseDropDownItem);
DESCRIBE(GuildMemberDropdown, BaseDropDown, sortingStateLaber);
DESCRIBE(BaseGuildMembersUI, BaseObject, guildemberItemSelectUI, localizationLabel, sortDropdown);
DESCRIBE(BaseFlBtnsGroup, BaseObject, flBtnsMask, ShowInfo, AddFriend, OnClickVisit, OnClickReport, Close);
DESCRIBE(FlBtnsGroup, BaseFlBtnsGroup);
DESCRIBE(GuildMemberFlBtnsGroup, BaseFlBtnsGroup, SetAdminBtn, RemoveAdminBtn, SetLeaderBtn, OnClickSetAdminBtn,
    OnClickRemoveAdminBtn, OnClickSetPresident);

// ---- who they are

bool GuildMemberItemData::IsAdmin() const { return guildInfo->guildAdmins.Contains(membersID); }
bool GuildMemberItemData::IsPersonal() const { return guildInfo->guildPresidentID == membersID; }
int GuildMemberItemData::intergralHelp() const { return guildInfo->guildMembersIntegral.GetMemberIntegral(membersID); }

// Gives one entry for each id, in the order of the ids, also when no user is found for it. Callers
// can thus count and sort the result like the ids themselves.
Task<List<Ref<GuildMemberItemData>>> GuildMemberItemData::Load(
    Ref<GuildItemInfo> guild, List<string> ids, Action<Ref<BaseGuildMemberItem>> tapped) {
    List<Ref<GuildMemberItemData>> people;
    const auto net = ModuleControl::NetModule.Get();
    // The users come in one request, but number and online state are awaited for one person after
    // another, so a long list takes its time.
    const auto users = co_await net->FindUsers(ids);
    for (auto& id : ids) {
        auto one = New<GuildMemberItemData>();
        one->guildInfo = guild;
        one->membersID = id;
        one->OnTap = tapped;
        one->userInfo = users.Find([&](auto& user) { return user->WendleGameSystemId() == id; });
        if (const auto user = one->userInfo) {
            one->playerName = user->PlayerName();
            one->level = ::Text(user->Level());
            one->playerAvatarId = user->PlayerAvatarId();
            one->uidNumber = co_await user->GetUIDNumber();
            one->state = co_await net->GetUserOnLineState(user);
        } else {
            LogError("UserData is null:{0}", id);
            // Without a user there still is a row: name, level and state all show the same word
            // for unknown. State -1 lies below the 1 that counts as being here, so such a row
            // isn't drawn green.
            one->playerName = one->level = Localized("未知", LocalizationId::UI_Friend_UnknownLevel);
            one->playerAvatarId = ModuleControl::PlayerModule->GetDefaultAvatarId();
            one->state = {-1, one->level};
        }
        people.Add(one);
    }
    co_return people;
}

void BaseGuildMemberItem::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    avatarHeadUI->SetHeadImage(IData->playerAvatarId, IData->membersID, IData->userInfo, "");
    SetData(IData->playerName);
    // The word for level goes only before a real one; for somebody unknown the text already is a
    // whole word.
    levelText->ChangeText(
        IData->userInfo ? Localized("等级", LocalizationId::UI_Friend_Level) + " " + IData->level : IData->level);
    const bool isHere = IData->state.stateIndex == 1;
    stateText->ChangeText(isHere ? "<color=#00ff00>" + IData->state.stateDesc + "</color>" : IData->state.stateDesc);
    // Not each kind of row has the dot, the marks or the tick, hence the tests for null here and
    // in GuildMemberItem.
    if (hereDot) hereDot->SetActive(isHere);
}
void BaseGuildMemberItem::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    IData->OnTap(this);
}
void GuildMemberItem::OnLoadData() {
    BaseGuildMemberItem::OnLoadData();
    memberCount->ChangeText(IData->intergralHelp());
    if (guildPresidentMark) guildPresidentMark->SetActive(IData->IsPersonal());
    if (guildAdminMark) guildAdminMark->SetActive(IData->IsAdmin());
    // The tick is taken from the data, so a row that is filled again shows that of its new member.
    if (selectShow) selectShow->SetActive(IData->isTicked);
}
void GuildMemberItem::ClickCopyNumberId() {
    if (IData->IsKnown()) FriendModule->CopyNumberId(IData->uidNumber);
    else TopMiddleMessage::Show("玩家数据未知");
}
// Flips the tick in the data and shows the new value in one go. Unlike OnLoadData it needs
// selectShow to be there.
void GuildMemberItem::SeTSelect() { selectShow->SetActive(IData->isTicked = !IData->isTicked); }

// ---- sorting

string GuildMemberDropdownData::GetDesc() const {
    switch (sortType) {
    case MemberSortType::ByContribution: return Localized("按贡献值");
    case MemberSortType::State: return Localized("在线状态");
    case MemberSortType::Post: return Localized("职位");
    default: return Localized("加入公会顺序");
    }
}
void GuildMemberDropdownItem::SetData(Ref<BaseDropDownData> data, int place) {
    BaseDropDownItem::SetData(data, place);
    if (const auto option = As<GuildMemberDropdownData>(data)) SetDesc(option->GetDesc());
}
void GuildMemberDropdown::OnClickSorting() {
    BaseDropDownAT::OnClickSorting();
    CheckSortState();
}
void GuildMemberDropdown::CheckSortState() {
    // With soringAscend set the weights rise from the top, and as WeightOf negates contributions,
    // the largest stands first. That is why the label then says descending.
    if (sortingBtnTween) soringAscend ? sortingBtnTween->PlayReverse(false) : sortingBtnTween->PlayForward(false);
    sortingStateLaber->ChangeText(Localized(soringAscend ? "降序" : "升序"));
}
MemberSortType GuildMemberDropdown::Chosen() const {
    // An index past the end, as with an empty dropdown, and an option of another type both fall
    // back to the default order.
    const auto option = currentIndex < Count() ? As<GuildMemberDropdownData>(objects[currentIndex]->GetIData()) : nullptr;
    return option ? option->sortType : MemberSortType::Default;
}

/// The lightest come first.
static int WeightOf(const GuildMemberItemData& member, MemberSortType sortType) {
    // Contribution and state are negated so that the greater comes first: 300 and 120 become -300
    // and -120. In the order of state, 1 weighs -1 and an unknown -1 weighs 1, which puts the
    // unknown last. By post, the president comes before the admins and they before the rest.
    switch (sortType) {
    case MemberSortType::ByContribution: return -member.intergralHelp();
    case MemberSortType::State: return -member.state.stateIndex;
    case MemberSortType::Post: return member.IsPersonal() ? 0 : member.IsAdmin() ? 1 : 2;
    // All weigh the same, so the order of joining rests on SortBy leaving equals in place.
    default: return 0;
    }
}

void BaseGuildMembersUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, &BaseGuildMembersUI::UpdateMemberInfo});
    List<Ref<GuildMemberDropdownData>> options;
    // Default has to stay last, because Init below chooses the last option: with four of them,
    // index 3.
    for (auto sortType : {MemberSortType::State, MemberSortType::Post, MemberSortType::ByContribution, MemberSortType::Default})
        options.Add(New<GuildMemberDropdownData>())->sortType = sortType;
    sortDropdown.SetDatas(options);
    sortDropdown.Init(options.Count() - 1, false);
    // Kept in a field so that OnDisable can take away the same listener that was added. It is
    // added after Init, so the first choice doesn't sort a list that isn't loaded.
    sorted = GuildMemberDropdown::Typed({Weak(this), &BaseGuildMembersUI::ReSort});
    sortDropdown.AddListeners(sorted);
}
void BaseGuildMembersUI::OnDisable() {
    sortDropdown.RemoveListeners(sorted);
    BaseObject::OnDisable();
}
void BaseGuildMembersUI::ReSort(Ref<GuildMemberDropdownData> option, bool unRise) {
    guildemberItemSelectUI->Open(Sorted(members, option->sortType, unRise));
}
List<Ref<GuildMemberItemData>> BaseGuildMembersUI::Sorted(
    List<Ref<GuildMemberItemData>> members, MemberSortType sortType, bool unRise) {
    members.SortBy([sortType](auto& member) { return WeightOf(*member, sortType); });
    // Turns the equals round as well. In the default order A, B, C becomes C, B, A.
    if (!unRise) members.Reverse();
    return members;
}

// Emptying the members first also tells Load that this is a fresh start: it then waits for no
// finger and restores no scroll position.
void BaseGuildMembersUI::Open() {
    members.Clear();
    guildemberItemSelectUI->Open(members);
    GuildDeed(LoadFirst());
}
/// Others change the guild at any moment: that must not come between a finger and its button.
void BaseGuildMembersUI::UpdateMemberInfo() { GuildDeed(Load(++loads)); }
Task<> BaseGuildMembersUI::LoadFirst() {
    // Lives until the load below is over. Later updates go straight to Load and have no job.
    const GuildJob job(ShortLoadKey::LoadGuildMember, "获取公会成员中");
    co_await Load(++loads);
}
// The number is drawn by the caller when the load starts, so it tells the order of starting,
// whichever comes back first.
Task<> BaseGuildMembersUI::Load(int load) {
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(false);
    if (!guild || !guild->IsMember(GuildModule->UserSystemId())) {
        co_await GuildModule->CheckIsInGuild(true);    // tells him, and closes the guild's windows
        co_return;
    }
    const auto people = co_await GuildMemberItemData::Load(
        guild, guild->guildMembers, {Weak(this), [this](Ref<BaseGuildMemberItem> item) { OnSelect(As<GuildMemberItem>(item)); }});
    // An empty list has no rows to slip away under a finger, so the first load doesn't wait.
    co_await Until([this] { return members.IsEmpty() || Input::Presses().IsEmpty(); });    // the rows change places
    // Compared after the last wait, as another load may have been shown during it. If 3 is shown
    // first, 2 stops here; if 2 comes first, it is shown and 3 replaces it later.
    if (load < shown) co_return;
    shown = load;
    const auto before = std::exchange(members, people.Where([this](auto& member) { return IsListed(*member); }));
    // The entries are new objects, so ticks are carried over by id. Who has left or isn't listed
    // any more loses his.
    for (auto& member : members)
        member->isTicked = before.Any([&](auto& one) { return one->isTicked && one->membersID == member->membersID; });
    auto option = New<GuildMemberDropdownData>();
    option->sortType = sortDropdown.Chosen();
    const auto view = guildemberItemSelectUI->ScrollRect();
    // Read before ReSort, because opening the list again can move it.
    const float place = view->VerticalPosition();
    ReSort(option, sortDropdown.soringAscend);
    if (!before.IsEmpty()) {    // he goes on where he was
        // A glide still running would go on moving the list away from the place set below.
        Glide::KillAll(guildemberItemSelectUI->scrollbar);
        view->VerticalPosition(place);
    }
    sortDropdown.CheckSortState();
    localizationLabel->ChangeText(Format(Localized("成员：{0}/{1}"), guild->guildMembers.Count(),
        GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount));
    // Comes last, since those who override it look at the list that has just been filled.
    OnLoaded();
}

// ---- what one can do with somebody

void BaseFlBtnsGroup::Show(Vector3 position, Ref<GuildMemberItemData> data, const Action<>& close) {
    flBtnsMask->SetActive(true);
    // Set before OnShowing, which chooses the buttons by this member.
    baseGuildMemberItemData = data;
    OnCloseAction = close;
    OnShowing();
    entity->SetActive(true);
    // The height depends on which buttons are shown, so the layout is rebuilt before the
    // rectangles are measured.
    LayoutTool::Rebuild(entity);

    // At the height of his face, and whole inside the window
    const Rect own = RectTransform::Of(entity)->WorldRect(), room = RectTransform::Of(flBtnsMask)->WorldRect();
    // How far the group may move down and up. In a room from 0 to 1000, a group from 400 to 600
    // gets -400 and 400.
    const float lowest = room.Min().y - own.Min().y, highest = room.Max().y - own.Max().y;
    auto place = entity->Position();
    // For a face at 950 that group, centred at 500, would move by 450 and is held at 400, its top
    // at 1000. If it is taller than the room, lowest exceeds highest; the min keeps the bounds in
    // order, as std::clamp demands, and the tops are aligned.
    place.y += std::clamp(position.y - own.Center().y, std::min(lowest, highest), highest);
    entity->Position(place);
}
void BaseFlBtnsGroup::Close() {
    flBtnsMask->SetActive(false);
    // The action is taken out before it runs, so it runs once for each Show, even if it calls
    // Close itself. Windows also close the group before it was ever shown, so an empty action has
    // to bear being called.
    std::exchange(OnCloseAction, {})();
    entity->SetActive(false);
}
// About the one who is looking, not about the member the group was opened for.
bool BaseFlBtnsGroup::UserIsPresident() const {
    return baseGuildMemberItemData->guildInfo->guildPresidentID == GuildModule->UserSystemId();
}
bool BaseFlBtnsGroup::CheckKnown() const {
    if (!baseGuildMemberItemData->IsKnown()) TopMiddleMessage::Show("玩家数据未知");
    return baseGuildMemberItemData->IsKnown();
}

void BaseFlBtnsGroup::ShowPlayerInfo(const string& playerId) { PlayerInfoWindow::ShowCard(playerId); }
void BaseFlBtnsGroup::ShowInfo() {
    if (!CheckKnown()) return;
    ShowPlayerInfo(baseGuildMemberItemData->membersID);
    Close();
}
void BaseFlBtnsGroup::AddFriend() {
    if (!CheckKnown()) return;
    TellSilence(FriendModule->RequestAddFriend(baseGuildMemberItemData->membersID));
    Close();
}

void BaseFlBtnsGroup::OnClickVisit() { TellSilence(FriendModule->RequestVisitFriend(baseGuildMemberItemData->membersID)); }
void BaseFlBtnsGroup::OnClickReport() { InputControlModule->ShowReportInput(baseGuildMemberItemData->membersID); }

// Only the president sees these three. Of the two for admins he sees the one that changes the
// member's present state.
void GuildMemberFlBtnsGroup::OnShowing() {
    const bool isPresident = UserIsPresident(), isAdmin = baseGuildMemberItemData->IsAdmin();
    SetAdminBtn->SetActive(isPresident && !isAdmin);
    RemoveAdminBtn->SetActive(isPresident && isAdmin);
    SetLeaderBtn->SetActive(isPresident);
}
// Asks first and runs the deed only on confirming. The id is captured, because the group closes at
// once and may be showing somebody else by the time he answers.
void GuildMemberFlBtnsGroup::Ask(const char* question, const Func<Task<>, string>& deed) {
    if (!CheckKnown()) return;
    const auto member = baseGuildMemberItemData;
    AlertWindow::Show({.content = Format(Localized(question), member->playerName),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [id = member->membersID, deed] { GuildDeed(deed(id)); }}});
    Close();
}
void GuildMemberFlBtnsGroup::OnClickSetAdminBtn() {
    // The deed captures nothing and reaches the module through ModuleControl, so it doesn't lean
    // on this group.
    Ask("是否将{0}任命为管理员？", {nullptr, [](string id) { return ModuleControl::GuildModule->SetGuildAdminAsync(id, true); }});
}
void GuildMemberFlBtnsGroup::OnClickRemoveAdminBtn() {
    Ask("是否将{0}从管理员中移除？",
        {nullptr, [](string id) { return ModuleControl::GuildModule->SetGuildAdminAsync(id, false); }});
}
void GuildMemberFlBtnsGroup::OnClickSetPresident() {
    Ask("是否将{0}任命为会长？",
        {nullptr, [](string id) { return ModuleControl::GuildModule->SetGuildPresidentAsync(id, true); }});
}
