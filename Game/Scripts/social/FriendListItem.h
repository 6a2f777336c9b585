#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AvatarHeadUI;
struct LCUserData;
struct LocalizationLabel;
struct RedPointItem;

ENUM(FriendUITagType, List = 0, Request = 1, Find = 2);

struct FriendUIViewSelectData : SelectItemData {
    string WendleGameSystemId() const;
    bool isQuiet = false;    // no curtain: he is about to answer the next one
    FriendUITagType friendUITagType = FriendUITagType::List;
    Ref<LCUserData> UserData;
};

/// Another player, and what can be done with him: that depends on the tab.
struct FriendUIViewSelectItemUI : BaseDragPlaySelectItemUIAT<FriendUIViewSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void ClickAcceptFriendRequest();
    void ClickRefuseFriendRequest();
    void ClickDeleteFriend();
    void ClickAddFriend();
    void ClickCopyNumberId();
    void ClickWaterReward();
    void RecivedReward() { ShowReward(false); }     // it has been taken
    bool HasReward() const { return hasReward; }    // what he watered is ripe
    string CheckPath() const;                       // of his request's red mark

    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<Entity> child, listButton, requestButton, findButton, findedShow;
    Ref<Entity> hereDot;
    Ref<LocalizationLabel> uidNumberText, levelText, stateText;
    Ref<RedPointItem> redPoint;
    Ref<Entity> hasWaterRewardTip;
protected:
    Task<> Load(Ref<FriendUIViewSelectData> data);
private:
    Task<> LoadInList(Ref<FriendUIViewSelectData> data);
    void ShowGone();
    Task<> Ask(Ref<FriendUIViewSelectData> data);
    Task<> AddFriend(Ref<FriendUIViewSelectData> data);
    Task<> CollectReward(string friendId);
    void ShowReward(bool isThere);
    void Begin(Func<Task<>> deed);    // one at a time
    string uidNumber;
    bool hasReward = false;
    Task<> busy;
};
struct FriendUIViewSelectUI : ScrollSelectUIAT<FriendUIViewSelectItemUI, FriendUIViewSelectData> {};
