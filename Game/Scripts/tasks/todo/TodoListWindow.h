#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

ENUM(TodoListType, DailyTaskEvent, MainTaskEvent, GameStageTaskEvent, LeisurelyDailyEvent);

/// Which page to open, and which part of it; without them it opens as it was closed.
struct TodoWindowUIParam : Object, IUIParam {
    optional<TodoListType> todoListType;
    int indexInDaily = -1;
};

struct TodoListTagSelectItemUI : PlaySelectItemUI {
    TodoListType todoListType = TodoListType::DailyTaskEvent;
};
struct TodoListTagSelectUI : GameSelectUIAT<TodoListTagSelectItemUI, SelectItemData> {};

/// A page of the handbook. Some have parts of their own, which open later.
struct TodoListViewSelectItemUI : BaseObject, ModuleControl {
    virtual void SelectTagByIndex(int index) {}
    void CheckIndexUnlock(int index);    // covers the part while it is locked
    void SetLevelUnlockDesc(int level);
    void SetBuildingUnlockDesc(const string& buildingName);
    void OnEnable() override;
    List<string> unlockId, unlockLevelByBuilding;    // of each part: a feature, or a building that must stand
    Ref<LocalizationLabel> unlockLevelLabel;
    Ref<Entity> notCanUnlockShow;
    int selectingIndex = -1;    // the part that is shown
private:
    bool IsUnlocked(int index);
};

/// A page with several parts, each under a tab of its own.
struct TodoListPartsUI : TodoListViewSelectItemUI {
    void OnEnable() override;
    void SelectTagByIndex(int index) override;
protected:
    virtual Ref<GameSelectUI> Tabs() const = 0;
    virtual const List<Ref<Entity>>& Parts() const = 0;    // one for each tab
private:
    void Init();
    void ShowPart(int index);
    bool isInited = false;
};

/// What there is to do today and next.
struct TodoListUI : BaseObject, ModuleControl {
    void OnStart() override;
    void Open(Ref<TodoWindowUIParam> param);
    void SelectTagOutside(TodoListType type, int indexInView);
    Ref<TodoListTagSelectUI> tagSelectUI;
    List<Ref<Entity>> pages;    // one for each tab, built when it is first opened
private:
    void Init();
    void OnChangedIndex(int index);
    bool isInited = false;
};
struct TodoListWindow : WindowOf<TodoListWindow, TodoListUI, TodoWindowUIParam> {
    static void CloseForJump();    // the player goes on in the town
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
};

/// How long today's tasks still stand. When their time is over, the new day begins.
struct TodoResetTime : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> resetTimeText;
private:
    void OnTick();
};
