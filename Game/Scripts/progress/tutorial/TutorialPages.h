#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;
struct PageIndexSelectUI;

/// Sets of pages that explain a feature: rows of the table TutorialPage, templates TutorialPages/TutorialPage_..
NAMES(TutorialPageId, Fishing, BattlePass, Rest, Custom, GuildTask, ProductionLeaderboard, AnimalSport);

struct TutorialPageParam : Object, IUIParam {
    void OnClosed() override { onClose(); }
    string tutorialId;
    Action<> onClose;
};
struct TutorialPageValue : Object {
    string tutorialId, description;
};
struct TutorialPageSummaryUIParam : Object, IUIParam {
    void OnClosed() override { onClose(); }
    List<Ref<TutorialPageValue>> tutorials;
    Action<> onClose;
};

/// A set: its pages are the objects directly below.
struct TutorialPageViewControl : BaseObject {
    const List<Ref<Entity>>& GetPages() const { return entity->Children(); }
    string tutorialId, description;
};

/// Leafs through the pages of one set. What it has shown once it keeps.
struct TutorialPageUIControl : BaseObject, ModuleControl {
    void Open(Ref<TutorialPageParam> param) { Show(param); }
    void Show(const Ref<TutorialPageParam>& param);
    void OnClickNext();
    void OnClickPrevious();
    void OnChangePageIndex(int page);
    void OnClickConfirm();
    void OnInitShow(const List<Ref<TutorialPageValue>>& values);
    void CloseAll();
    void OnDisable() override;

    Ref<Entity> pagesTrans;
    Ref<Entity> nextBtn, preBtn, exitBtn, bottomPanel;
    Ref<LocalizationLabel> pageLabel;              // 1/3
    Ref<PageIndexSelectUI> tutorialPageIndexUI;    // a dot for each page
    List<Ref<Entity>> pages;
    int index = 0;
    Ref<TutorialPageViewControl> view;
    List<Ref<TutorialPageViewControl>> viewsCache;
private:
    void GetTutorialPrefabs(const string& pageId);
    bool CheckSubTutorialActive(const string& pageId);
    void ShowPage(int page);
};
/// One set of pages.
struct TutorialPageWindow : WindowOf<TutorialPageWindow, TutorialPageUIControl, TutorialPageParam> {
    bool UseDnyBlur() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
    bool PlayNormalOpenClick() const override { return false; }
    bool NeedsParam() const override { return true; }
    void OnShowing(Ref<IUIParam> param) override;
};

/// Several sets: their names at the left, the chosen one beside them.
struct TutorialPageSummarySelectData : SelectItemData {
    string tutorialId, description;
};
struct TutorialPageSummarySelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
};
struct TutorialPageSummarySelectUI : GameSelectUIAT<TutorialPageSummarySelectItemUI, TutorialPageSummarySelectData> {};
struct TutorialPageSummaryUIControl : BaseObject {
    void Open(Ref<TutorialPageSummaryUIParam> param);
    void ClickClose();
    Ref<TutorialPageUIControl> tutorialPageUIControl;
    Ref<TutorialPageSummarySelectUI> tutorialPageSummarySelectUI;
private:
    void OnChangedIndex(Ref<TutorialPageSummarySelectItemUI> item);
};
struct TutorialPageSummaryWindow : WindowOf<TutorialPageSummaryWindow, TutorialPageSummaryUIControl, TutorialPageSummaryUIParam> {
    bool PlayNormalOpenClick() const override { return false; }
    bool NeedsParam() const override { return true; }
};

/// The small "?" of a feature's window: opens its pages, the first time by itself if it shall.
struct TutorialTipsBtn : BaseObject, ModuleControl {
    void OnStart() override;
    void OnClick();
    void OpenTutorialWindow(const List<string>& pageIds);
    void OpenTutorialWindows() { OpenTutorialWindow(showTutorials); }
    void OpenOnFirstUnlock();
    void PauseGame(bool isPause);

    List<string> showTutorials;
    bool autoUnlock = false;    // they count as seen without being opened
    bool startAutoShow = false, pauseGameOnClick = false;
};
