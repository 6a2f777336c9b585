#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUI.h"

/// A setting with a few choices: the place of a choice in the list is its value.
struct SettingItemUI_Select : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void CheckStateInfo() { selectUI->LoopIndex(Stored()); }
    virtual void OnChangedSelectHandle(int index);
    virtual int Stored() { return 0; }
    virtual void Store(int index) {}
    Ref<GameSelectUI> selectUI;
    void ShowStored();    // that is no change
protected:
    void Click();
};

/// One that a quality sets together with others. Changed by itself it makes the quality the player's own.
struct SettingItemUI_Graphics : SettingItemUI_Select {
    void OnEnable() override;
    void OnChangedSelectHandle(int index) override;
private:
    void OnQualityModeChange();
    bool changedBy = false;    // the list follows the setting, not the player
};

#define SETTING_ITEM(Name, Base)                                                                                                 \
    struct Name : Base {                                                                                                         \
        int Stored() override;                                                                                                   \
        void Store(int index) override;                                                                                          \
    }
SETTING_ITEM(SettingItemUI_Shadow, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_FrameRate, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_Resolution, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_VerticalSynchronization, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_AnimationDetail, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_SettingItemUI_PlotDetails, SettingItemUI_Graphics);
SETTING_ITEM(SettingItemUI_Visual, SettingItemUI_Select);
SETTING_ITEM(SettingItemUI_FriendApplication, SettingItemUI_Select);
SETTING_ITEM(SettingItemUI_UnknownVisitors, SettingItemUI_Select);
SETTING_ITEM(SettingItemUI_Language, SettingItemUI_Select);
#undef SETTING_ITEM

/// The quality as a whole.
struct SettingItemUI_Quality : SettingItemUI_Select {
    void OnEnable() override;
    void OnChangedSelectHandle(int index) override;
    int Stored() override;
private:
    void OnQualityItemChange();
    bool changedBy = false;
};
/// Any choice opens a page in the browser.
struct SettingItemUI_ToLink : SettingItemUI_Select {
    void OnAwake() override;
    void OnChangedSelectHandle(int index) override { OnClickToLink(); }
    void OnClickToLink();
    string URL;
};
struct SettingItemUI_BlacklistShow : BaseObject {
    void OpenWindow();
};
