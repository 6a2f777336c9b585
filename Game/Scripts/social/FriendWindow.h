#pragma once
#include "social/FriendListItem.h"
#include "ui/WindowOf.h"

struct InputField;
struct RedPointItem;

struct FriendWindowData : Object, IUIParam {
    ::FriendUITagType FriendUITagType = ::FriendUITagType::List;
};

struct FriendUITagSelectData : SelectItemData {
    FriendUITagType friendUITagType = FriendUITagType::List;
};
struct FriendUITagSelectItemUI : PlaySelectItemUIAT<FriendUITagSelectData> {
    void OnLoadData() override;
    Ref<RedPointItem> redPoint;
};
struct FriendUITagSelectUI : GameSelectUIAT<FriendUITagSelectItemUI, FriendUITagSelectData> {};

/// The player's friends, who would like to be one, and whom he might like.
struct FriendUIControl : BaseObject, ModuleControl {
    static void ShowFriends();    // if the window is open
    void OnStart() override;
    void OnEnable() override;
    void Open(Ref<FriendWindowData> param);
    void OnChangedTagIndex(Ref<FriendUITagSelectItemUI> item) { ChangeTag(item); }
    Task<bool> ReloadShowList(bool isQuiet = false);    // true: he sees it
    void OnClickFind();
    void OnClickRefresh() { Refresh(); }
    void GetWaterRewardTipClick();
    bool CheckCountDown();

    Ref<FriendUITagSelectUI> friendUITagSelectUI;
    Ref<FriendUIViewSelectUI> friendUIViewSelectUI;
    Ref<InputField> findInputField;
    FriendUITagType friendUITagType = FriendUITagType::List;
    Ref<LocalizationLabel> friendCountLabel, countDownLaber;
    Ref<Entity> nullTip1, nullTip2, notFoundTip, noAnswer, FindActive, countDownObj, waterRewardClickBtn;
private:
    Task<> ChangeTag(Ref<FriendUITagSelectItemUI> item);
    Task<List<Ref<LCUserData>>> AskFor(FriendUITagType tag);
    void Clear();
    void Show(const List<Ref<LCUserData>>& users, bool isQuiet = false);
    Task<> Refresh();
    Task<> CollectAll();
    void ShowCountDown();
    void OnTimeCountdown();
    void OnNeedReloadFriendRequestList();
    bool clickRefRefreshList = false;    // others can be asked for again in a moment
    int refSecount = 0;
    int showIndex = 0;    // only the last list that was asked for is shown
    string findText;
    List<Ref<LCUserData>> findCacheData;    // whom he was shown last
    Task<> collecting;
};
struct FriendWindow : WindowOf<FriendWindow, FriendUIControl, FriendWindowData> {
    bool PlayNormalOpenClick() const override { return false; }
};
