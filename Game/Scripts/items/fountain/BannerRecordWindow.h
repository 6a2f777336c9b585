/*
 * Lays out the list of past grants. Each entry of the list carries one RecordsListData, and a row
 * reads it in OnLoadData to fill its labels and icon. The control holds the list together with the
 * header above it and the tip for a list without entries.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct RecordsListData;
struct ScrollView;

struct RecordSelectData : SelectItemData {
    Ref<RecordsListData> recordData;
};
struct RecordSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> type, time;
    Ref<Image> icon;
    Ref<Entity> goldPanel;
};
struct BannerRecordListUI : GameSelectUIAT<RecordSelectItemUI, RecordSelectData> {
    void OnEnable() override;
    Ref<ScrollView> scrollRect;
};

struct BannerRecordUIControl : BaseObject, ModuleControl {
    void Open();
    Ref<LocalizationLabel> detailHeader;
    Ref<BannerRecordListUI> bannerRecordListUI;
    Ref<Entity> emptyTip;
};
/// What the selected banner has granted, the newest first.
struct BannerRecordWindow : WindowOf<BannerRecordWindow, BannerRecordUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
