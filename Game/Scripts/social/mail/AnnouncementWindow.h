#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalAnnouncement;
struct LocalizationLabel;
struct RedPointItem;

struct AnnouncementWindowParam : Object, IUIParam {
    void OnClosed() override { onClosed(); }
    string openTitle;    // which one to read first; empty: the newest
    Action<> onClosed;
};

struct AnnouncementSelectData : SelectItemData {
    Ref<LocalAnnouncement> announcement;
};
/// A title. Who has chosen it has read it.
struct AnnouncementSelectItemUI : BaseDragPlaySelectItemUIAT<AnnouncementSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    void OnClick() override;
    string CheckPath() const;
    void CheckRedPointShow();
    void CheckRdp();
    Ref<LocalizationLabel> selectLabel;
    Ref<Entity> selectShow;
    Ref<RedPointItem> redPoint;
};
struct AnnouncementSelectUI : GameSelectUIAT<AnnouncementSelectItemUI, AnnouncementSelectData> {};

/// The page of an announcement that has only a text.
struct AnnouncementDef : BaseObject {
    Ref<LocalizationLabel> Title, Info;
};
/// A button on a page: it brings a present, opens an address, or both.
struct AnnUrlButton : BaseObject, ModuleControl {
    void OpenUrl();
    string id, url;    // id: a gift code
};

/// The announcements at the left, the page of the chosen one beside them.
struct AnnouncementUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnnouncementWindowParam> param);
    void OnSelect(Ref<AnnouncementSelectItemUI> item);
    Ref<Entity> GetPanelPrefab(const string& name) const;    // none, and an error in the log, when there is no such page
    Ref<RectTransform> content;
    Ref<AnnouncementSelectUI> announcementTitleSelectUI;
private:
    Task<> UpdataShow(string openTitle);
    Ref<Entity> announcementPrefab;    // the page
};
struct AnnouncementWindow : WindowOf<AnnouncementWindow, AnnouncementUIControl, AnnouncementWindowParam> {};
