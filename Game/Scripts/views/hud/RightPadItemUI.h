#pragma once
#include "modules/ModuleControl.h"
#include "ui/widgets/IdUnlockBtn.h"

struct Image;
struct LocalizationLabel;

/// A lock that a feature tells by itself.
struct CheckIsLockData : Object {
    Func<bool> checkIsLock;
    Func<string> getLockInfo;
};

/// A button of the pad that can be locked: then it says what opens it.
struct RightPadItemUI_Button : IdUnlockBtn {
    void OnAwake() override;
    Ref<::CheckIsLockData> CheckIsLockData() const { return checkIsLockData; }
    void CheckIsLockData(Ref<::CheckIsLockData> value);
    Action<> onClick;
private:
    void OnClick();
    Ref<::CheckIsLockData> checkIsLockData;
};

/// What such a button does. One class for each feature.
struct BaseRightPadItemUI : BaseObject, ModuleControl {
    void OnAwake() override;
    void Click() { OnClick(); }
    virtual void OnClick() {}
    Ref<RightPadItemUI_Button> rightPadItemUIButton;
protected:
    static void ClosePad();
};

#define PAD_BUTTON(Name)                                                                                                         \
    struct Name : BaseRightPadItemUI {                                                                                           \
        void OnClick() override;                                                                                                 \
    }
PAD_BUTTON(RightPadItemUI_Achievement);
PAD_BUTTON(RightPadItemUI_Activity);
PAD_BUTTON(RightPadItemUI_Announcement);
PAD_BUTTON(RightPadItemUI_BattlePass);
PAD_BUTTON(RightPadItemUI_Fishing);
PAD_BUTTON(RightPadItemUI_Friend);
PAD_BUTTON(RightPadItemUI_GameSeting);
PAD_BUTTON(RightPadItemUI_ProductionLeaderboard);
PAD_BUTTON(RightPadItemUI_Shop);
PAD_BUTTON(RightPadItemUI_SportsMeeting);
PAD_BUTTON(RightPadItemUI_Store);
PAD_BUTTON(RightPadItemUI_TodoList);
#undef PAD_BUTTON

/// Only there while there is somebody to write to.
struct RightPadItemUI_Feedback : BaseRightPadItemUI {
    void OnAwake() override;
    void OnClick() override;
};

/// Goes to a building.
struct RightPadItemUI_Building : BaseRightPadItemUI {
    void OnAwake() override;
    void OnClick() override;
    string buildingId;
    bool autoClose = false;    // the pad closes first
    bool isLock = false;
    string info;    // why it is locked
private:
    bool CheckLock();
};
struct RightPadItemUI_GuildUI : RightPadItemUI_Building {};
struct RightPadItemUI_Order : RightPadItemUI_Building {};
/// To the ships, whatever its building.
struct RightPadItemUI_Trade : RightPadItemUI_Building {
    void OnClick() override;
};
/// Shows what can be won now.
struct RightPadItemUI_Gacha : RightPadItemUI_Building {
    void OnStart() override;
    void OnClick() override;
    Ref<Image> bg, rewardIcon;
};

/// Tells the developers of a fault, with the whole save as it is.
struct RightPadItemUI_SendSaveData : BaseRightPadItemUI {
    void OnClick() override;
private:
    Task<> UploadBugSaveData(string text);
};

/// Who plays here.
struct RightPadItemUI_PlayerInfo : BaseRightPadItemUI {
    void OnEnable() override;
    void OnClick() override;
    Ref<LocalizationLabel> playerNameLabel;
    Ref<Image> levelProgress;
    Ref<LocalizationLabel> livabilityLabel, levelLabel;
};
