/*
 * Declares the page of main tasks, its list and its rows. The page gives each entry a task id, and
 * the row derives all that it shows from that id.
 */
#pragma once
#include "tasks/todo/TodoListWindow.h"

struct Image;

struct MainTaskEventSelectData : SelectItemData {
    // Key into TaskEventCfg, set by the page's OnEnable before the row can look anything up.
    string mainTaskEventId;
};
struct MainTaskEventSelectItemUI : PlaySelectItemUIAT<MainTaskEventSelectData>, ModuleControl {
    void OnLoadData() override;
    void ClickJump();
    Ref<Entity> jumpButton, endShow;
    Ref<LocalizationLabel> taskEventValueLabel;
    Ref<Image> progress;
    List<Ref<Image>> bgColorImages;
    // Used for bgColorImages once the state is CollectEnd.
    Color endColor;
};
struct MainTaskEventSelectUI : GameSelectUIAT<MainTaskEventSelectItemUI, MainTaskEventSelectData> {};

/// The story: what runs, and what is done.
struct MainTaskEventViewUI : TodoListViewSelectItemUI {
    void OnEnable() override;
    Ref<MainTaskEventSelectUI> mainTaskEventSelectUI;
};
