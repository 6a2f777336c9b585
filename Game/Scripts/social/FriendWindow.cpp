#include "social/FriendWindow.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "online/VokIMSystem.h"
#include "progress/TimeModule.h"
#include "social/FriendModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FriendUITagSelectItemUI, PlaySelectItemUI, redPoint);
DESCRIBE(FriendUITagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FriendUIControl, BaseObject, friendUITagSelectUI, friendUIViewSelectUI, findInputField, friendCountLabel, countDownLaber,
    nullTip1, nullTip2, notFoundTip, noAnswer, FindActive, countDownObj, waterRewardClickBtn, OnClickFind, OnClickRefresh,
    GetWaterRewardTipClick);

constexpr int PlayersAtOnce = 10, SecondsBetweenOthers = 10;

void FriendUITagSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    struct Tab {
        const char *name, *key;
    };
    static constexpr Tab tabs[]{{"列表", "UI_Friend_List"}, {"申请", "UI_Friend_Request"}, {"查找", "UI_Friend_Find"}};
    const auto tag = IData->friendUITagType;
    SetData(Localized(tabs[int(tag)].name, tabs[int(tag)].key));
    redPoint->entity->SetActive(tag == FriendUITagType::Request);
}

// ---- opening

void FriendUIControl::ShowFriends() {
    if (const auto window = FriendWindow::Instance(); window->IsOpen())
        window->Control()->friendUITagSelectUI->SetSelectIndex(int(FriendUITagType::List));
}
void FriendUIControl::OnStart() {
    TimeModule->TimeEvent->AddListener(TimeEventName::TimeCountdown, {Weak(this), &FriendUIControl::OnTimeCountdown});
}
void FriendUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(FriendModule->FriendEventCenter, FriendEventName::NeedReloadFriendRequestList,
        {this, &FriendUIControl::OnNeedReloadFriendRequestList});
    Listen(VokIMSystem::Intance()->OnLinkedAgain, {this, [this] {
        if (noAnswer->IsActive()) ReloadShowList();
    }});
    Listen(findInputField->onSubmit, {this, [this](const string&) { OnClickFind(); }});
}
void FriendUIControl::Open(Ref<FriendWindowData> param) {
    FriendModule->MarkNeedReloadFriendRequestList();
    friendUITagSelectUI->OnChangedIndex = {Weak(this), &FriendUIControl::OnChangedTagIndex};
    friendUITagSelectUI->OpenEach(List{FriendUITagType::List, FriendUITagType::Request, FriendUITagType::Find},
        [](auto& tag, auto& entry) { entry->friendUITagType = tag; });
    CheckCountDown();
    friendUITagSelectUI->SetSelectIndex(int(param->FriendUITagType));
    FriendModule->CheckFriendRequestRedPoint();
}
void FriendUIControl::OnNeedReloadFriendRequestList() {
    if (FriendWindow::Instance()->IsShowed() && friendUITagType != FriendUITagType::Find)
        ReloadShowList(true);    // while it opens its list is on the way
}

Task<> FriendUIControl::ChangeTag(Ref<FriendUITagSelectItemUI> item) {
    if (!item) co_return;
    const auto left = std::exchange(friendUITagType, item->GetIData()->friendUITagType);
    findInputField->Text("");
    findText.clear();
    Clear();
    FindActive->SetActive(friendUITagType == FriendUITagType::Find);
    waterRewardClickBtn->SetActive(false);
    if (left == FriendUITagType::Request && friendUITagType != left)
        FriendModule->CheckFriendRequestRedPoint();    // he has seen them
    if (friendUITagType == FriendUITagType::Find) co_await Refresh();
    else co_await ReloadShowList();
}

// ---- the list

Task<List<Ref<LCUserData>>> FriendUIControl::AskFor(FriendUITagType tag) {
    switch (tag) {
    case FriendUITagType::List: return FriendModule->GetFriendDataList(false);
    case FriendUITagType::Request: return FriendModule->GetFriendRequestDataList();
    case FriendUITagType::Find: return FriendModule->GetRandomFriendRecommendObject(PlayersAtOnce, findText);
    }
    throw Error("there is no tab {0}", int(tag));
}
Task<bool> FriendUIControl::ReloadShowList(bool isQuiet) {
    std::optional<ShortLoadJob> waiting;
    if (!isQuiet) waiting.emplace(ShortLoadKey::ReloadFriendShowList, "加载中……");
    const int asked = ++showIndex;
    const auto tag = friendUITagType;
    try {
        const string text = findText;
        auto users = co_await AskFor(tag);
        if (asked != showIndex) co_return false;
        if (!text.empty()) users = users.Where([&](auto& user) { return NetModule->IsFindUser(user, text); });
        if (tag == FriendUITagType::Find) findCacheData = users;
        Show(users, isQuiet);
        const auto own = co_await NetModule->GetPlayerLC();
        waterRewardClickBtn->SetActive(friendUITagType == FriendUITagType::List && own && !own->WaterRewardItems().IsEmpty());
        co_return true;
    } catch (const std::exception& problem) {
        LogWarning("ReloadShowList Exception:{0}", problem.what());
        if (asked != showIndex) co_return false;
        TopMiddleMessage::Show("暂时联系不上，请稍后再试。");
        if (friendUIViewSelectUI->Count() > 0 && findText.empty())
            co_return false;    // found ones would answer an older question
        friendCountLabel->entity->SetActive(false);
        Clear();
        noAnswer->SetActive(true);    // nobody says that there is nobody
    }
    co_return false;
}
void FriendUIControl::Clear() {
    friendUIViewSelectUI->Open(List<Ref<FriendUIViewSelectData>>());
    for (auto& tip : {nullTip1, nullTip2, notFoundTip}) tip->SetActive(false);
}
void FriendUIControl::Show(const List<Ref<LCUserData>>& users, bool isQuiet) {
    friendUIViewSelectUI->OpenEach(users, [this, isQuiet](auto& user, auto& entry) {
        entry->isQuiet = isQuiet;
        entry->UserData = user;
        entry->friendUITagType = friendUITagType;
    });
    const bool isList = friendUITagType == FriendUITagType::List, isNobody = users.IsEmpty();
    friendCountLabel->entity->SetActive(isList);
    friendCountLabel->ChangeText(
        Format(Localized("好友：{0}/{1}"), users.Count(), GlobalSettingCfg::Instance()->GetGlobalSettingData()->FriendMaxCount));
    noAnswer->SetActive(false);
    nullTip1->SetActive(isNobody && isList);
    nullTip2->SetActive(isNobody && friendUITagType == FriendUITagType::Request);
    notFoundTip->SetActive(isNobody && friendUITagType == FriendUITagType::Find);
}

// ---- looking for others

void FriendUIControl::OnClickFind() {
    findText = findInputField->Text();
    ReloadShowList();
}
Task<> FriendUIControl::Refresh() {
    if (clickRefRefreshList) {
        TopMiddleMessage::Show("冷却中……");
        co_return Show(findCacheData);
    }
    findText.clear();
    if (!co_await ReloadShowList()) co_return;
    clickRefRefreshList = true;
    refSecount = SecondsBetweenOthers;
    ShowCountDown();
    countDownObj->SetActive(true);
    AudioModule->PlayEffect(AudioKey::CloseWindow);
}
void FriendUIControl::ShowCountDown() { countDownLaber->ChangeText(::Text(refSecount) + "s"); }
bool FriendUIControl::CheckCountDown() {
    if (refSecount >= 1) return false;
    clickRefRefreshList = false;
    countDownObj->SetActive(false);
    return true;
}
void FriendUIControl::OnTimeCountdown() {
    if (!clickRefRefreshList || CheckCountDown()) return;
    --refSecount;
    ShowCountDown();
}

// ---- what friends have left

void FriendUIControl::GetWaterRewardTipClick() {
    if (collecting.IsDone()) collecting = TellSilence(CollectAll());
}
Task<> FriendUIControl::CollectAll() {
    List<string> givers;
    for (auto& item : friendUIViewSelectUI->GetListAT())
        if (item->HasReward()) givers.Add(item->GetIData()->WendleGameSystemId());
    // Who is no friend any more isn't in the list, but what he has left is there
    if (const auto own = co_await NetModule->GetReCachePlayerLC())
        for (auto& reward : own->WaterRewardItems()) givers.AddOnce(reward.fromUserId);
    if (givers.IsEmpty()) co_return TopMiddleMessage::Show("快去帮助好友浇水来获取作物吧！");
    if (co_await FriendModule->TakeWaterRewards(givers)) co_await ReloadShowList();
}
