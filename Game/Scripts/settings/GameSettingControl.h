#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUI.h"
#include "ui/lists/PlaySelectItemUI.h"

/// The tabs of the settings, each with a page.
struct GameSettingControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnApplicationQuit() override;
    void InitShow();
    void OnChangedSelectHandle(int tagIndex);
    Ref<GameSelectUI> tagSelect;
    List<Ref<Entity>> preferenceSettingViews;    // in the order of the tabs
private:
    Ref<Entity> activePreferenceSettingView;
};

/// A tab, or a choice among several.
struct GameSettingTag : PlaySelectItemUI {
    void OnChangeSelectState(bool isSelected) override;
    Ref<Entity> selectShow;    // while it is the chosen one
};
struct GameSettingSelect : GameSettingTag {};
