/*
 * Fills one row of the friends window, for a friend, a request or a search result, and carries out
 * what its buttons ask for. Loading has two stages: what the user record holds is put in at once,
 * then Ask waits for the services and adds number, state and rewards. The row can be given other
 * data during any wait, so the coroutines hold on to the data they began with and compare it with
 * IData before touching the row again. Accepting, refusing, adding and collecting run through
 * Begin, one at a time.
 */
#include "social/FriendListItem.h"
#include "account/service/NetDataModule.h"
#include "config/KeyRecords.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/ProfileWidgets.h"
#include "player/profile/PlayerInfoWindow.h"
#include "progress/TreasureRewardWindow.h"
#include "social/FriendModule.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

// avatarHeadUI, child and levelText are used below without a null check, so they have to be set.
DESCRIBE(FriendUIViewSelectItemUI, PlaySelectItemUI, avatarHeadUI, child, (listButton), (requestButton), (findButton),
    (findedShow), (hereDot), (uidNumberText), levelText, (stateText), (redPoint), (hasWaterRewardTip), ClickAcceptFriendRequest,
    ClickRefuseFriendRequest, ClickDeleteFriend, ClickAddFriend, ClickCopyNumberId, ClickWaterReward);
DESCRIBE(FriendUIViewSelectUI, BaseScrollSelectUIAT);

string FriendUIViewSelectData::WendleGameSystemId() const { return UserData ? UserData->WendleGameSystemId() : string(); }
// Ending the path with the user's id gives every request a red point of its own.
string FriendUIViewSelectItemUI::CheckPath() const { return RedPath::Friend_FriendApplication + IData->WendleGameSystemId(); }

// ---- who he is

void FriendUIViewSelectItemUI::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    // Nothing waits for the task here, so OnLoadData returns while the services are still being
    // asked.
    TellSilence(LoadInList(IData));
}
Task<> FriendUIViewSelectItemUI::LoadInList(Ref<FriendUIViewSelectData> data) {
    // Stays alive until Load has ended, by an exception too, and so covers the whole wait. The
    // index in the key keeps rows apart; quiet data leaves it empty.
    std::optional<ShortLoadJob> waiting;
    if (!data->isQuiet) waiting.emplace(ShortLoadKey::ReloadFriendShowData + ::Text(index), "加载数据……");
    co_await Load(data);
}
Task<> FriendUIViewSelectItemUI::Load(Ref<FriendUIViewSelectData> data) {
    const auto user = data->UserData;
    if (!user) co_return ShowGone();
    avatarHeadUI->SetHeadImage(user->PlayerAvatarId(), user->WendleGameSystemId(), user, "");
    SetData(user->PlayerName());
    levelText->ChangeText(Format(Localized("等级 {0}"), user->Level()));
    const auto tag = data->friendUITagType;
    if (listButton) listButton->SetActive(tag == FriendUITagType::List);
    if (requestButton) requestButton->SetActive(tag == FriendUITagType::Request);
    if (findButton) findButton->SetActive(tag == FriendUITagType::Find);
    if (findedShow) findedShow->SetActive(false);
    ShowReward(false);
    if (redPoint) {
        // An empty path takes the place of the former one, so a row that showed a request doesn't
        // keep its red point.
        redPoint->SetRedPointPath(tag == FriendUITagType::Request ? CheckPath() : string());
        if (tag == FriendUITagType::Request)
            FriendModule->MarkViewedFriendRequest(CheckPath());    // it goes out when he leaves the tab
    }
    if (uidNumberText) uidNumberText->ChangeText("");
    if (stateText) stateText->ChangeText("");
    // Hidden until the answers are in, so that the row isn't seen half filled.
    child->SetActive(false);
    try {
        co_await Ask(data);
    } catch (const WendleGameService::NoAnswer&) {
        if (data == IData) child->SetActive(true);    // his name and face are known
        // Passed on so that the caller still learns of the missing answer; the row merely stays
        // usable.
        throw;
    }
    if (data == IData) child->SetActive(true);
}
void FriendUIViewSelectItemUI::ShowGone() {
    LogError("没有找到用户数据：{0}", IData->WendleGameSystemId());
    avatarHeadUI->SetHeadImage("", "", nullptr, "");
    SetData(Localized("账号已注销"));
    levelText->ChangeText(Localized("等级", "UI_Friend_Level") + " " + Localized("未知", "UI_Friend_UnknownLevel"));
    if (uidNumberText) uidNumberText->ChangeText("");
    if (stateText) stateText->ChangeText(Localized("未知", "UI_Friend_UnknownLevel"));
    // The row may have shown somebody else before, so whatever belonged to him has to go.
    for (auto& buttons : {listButton, requestButton, findButton, findedShow, hereDot})
        if (buttons) buttons->SetActive(false);
    ShowReward(false);
}
/// What only the services know. The entry may show somebody else by then.
Task<> FriendUIViewSelectItemUI::Ask(Ref<FriendUIViewSelectData> data) {
    const auto user = data->UserData;
    const string number = co_await user->GetUIDNumber();
    const auto state = co_await NetModule->GetUserOnLineState(user);
    const auto own = co_await NetModule->GetPlayerLC();    // the list has just asked for it
    // One check after three waits is enough, since nothing in the row is touched between them.
    if (data != IData) co_return;
    uidNumber = number;
    if (uidNumberText) uidNumberText->ChangeText(Localized("编号：", "UI_Friend_UIDNumber") + number);
    const bool isHere = state.stateIndex == 1;
    if (stateText)
        stateText->ChangeText(isHere ? "<color=#5DCF3E>" + Localized(state.stateDesc) + "</color>" : Localized(state.stateDesc));
    if (hereDot) hereDot->SetActive(isHere);
    // Rewards show up in the friends list alone. Without the player's own record there is none to
    // show.
    ShowReward(data->friendUITagType == FriendUITagType::List && own && own->HasWaterRewardFromUser(data->WendleGameSystemId()));
    if (data->friendUITagType != FriendUITagType::Find) co_return;
    const bool isAsked = co_await FriendModule->IsRequesting(data->WendleGameSystemId());
    // IsRequesting was another wait, so the row may have changed hands since the check above.
    if (data != IData) co_return;
    if (findedShow) findedShow->SetActive(isAsked);
    findButton->SetActive(!isAsked);
}
void FriendUIViewSelectItemUI::ShowReward(bool isThere) {
    // Kept apart from the tip, which a row may lack, because ClickWaterReward decides by it.
    hasReward = isThere;
    if (hasWaterRewardTip) hasWaterRewardTip->SetActive(isThere);
}

// ---- what can be done with him

void FriendUIViewSelectItemUI::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    PlayerInfoWindow::ShowCard(IData->WendleGameSystemId());
    // Opening the card puts the point out at once, without waiting for him to leave the tab.
    if (IData->friendUITagType == FriendUITagType::Request) RedPointModule::Instance()->SetRedPointActive(CheckPath(), false);
}

void FriendUIViewSelectItemUI::Begin(Func<Task<>> deed) {
    // A click during a running deed is dropped, not queued, so a double click can't send the same
    // request twice.
    if (busy.IsDone()) busy = TellSilence(deed());
}
void FriendUIViewSelectItemUI::ClickAcceptFriendRequest() {
    Begin({this, [this] { return FriendModule->AcceptFriendRequest(IData->WendleGameSystemId()); }});
}
void FriendUIViewSelectItemUI::ClickRefuseFriendRequest() {
    Begin({this, [this] { return FriendModule->RefuseFriendRequest(IData->WendleGameSystemId()); }});
}
void FriendUIViewSelectItemUI::ClickDeleteFriend() {
    // Copied because the question may be answered after the row has moved on to somebody else. The
    // action holds just this id and not the row.
    const string id = IData->WendleGameSystemId();
    AlertWindow::Show({.content = Format(Localized("要和{0}告别吗？"), IData->UserData->PlayerName()),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {nullptr, [id] { TellSilence(ModuleControl::FriendModule->DeleteFriend(id)); }}});
}
void FriendUIViewSelectItemUI::ClickAddFriend() {
    // The data is handed over at the click, so AddFriend keeps the same person through its waits.
    Begin({this, [this]() -> Task<> { return AddFriend(IData); }});
}
Task<> FriendUIViewSelectItemUI::AddFriend(Ref<FriendUIViewSelectData> data) {
    co_await FriendModule->RequestAddFriend(data->WendleGameSystemId());
    // Asking again finds the request under way, which hides the add button and shows findedShow.
    if (data == IData) co_await Ask(data);    // now it says that he was asked
}
void FriendUIViewSelectItemUI::ClickCopyNumberId() { FriendModule->CopyNumberId(uidNumber); }

void FriendUIViewSelectItemUI::ClickWaterReward() {
    if (!hasReward) return TopMiddleMessage::Show("快去帮助好友浇水来获取作物吧！");
    Begin({this, [this] { return CollectReward(IData->WendleGameSystemId()); }});
}
// The id is taken by value, as the coroutine outlives the temporary string it is called with.
Task<> FriendUIViewSelectItemUI::CollectReward(string friendId) {
    co_await FriendModule->TakeWaterRewards({friendId});
    const auto own = co_await NetModule->GetPlayerLC();    // a full storehouse leaves it there
    // Taking may leave the reward in place, so the record is read again and the row changes only
    // if the reward is gone and the same friend is still shown. Without an own record it counts as
    // gone.
    if (friendId == IData->WendleGameSystemId() && !(own && own->HasWaterRewardFromUser(friendId))) RecivedReward();
}
