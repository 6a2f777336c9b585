#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;
struct RedPointItem;
struct ScrollView;

struct AchievementTagSelectData : SelectItemData {
    string tagGroupId, tagName;
};
struct AchievementTagSelectItemUI : PlaySelectItemUIAT<AchievementTagSelectData> {
    void OnLoadData() override;
    Ref<RedPointItem> redPoint;
};
struct AchievementTagSelectUI : GameSelectUIAT<AchievementTagSelectItemUI, AchievementTagSelectData> {};

/// The place of a stamp, pale until its step is done and its reward taken.
struct AchievementItemDetailSelectData : SelectItemData {
    string achievementId, taskId;
    bool isCollected = false, isSmall = false;    // there is no room for the year
};
struct AchievementItemDetailSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
};
struct AchievementItemDetailSelectUI : GameSelectUIAT<AchievementItemDetailSelectItemUI, AchievementItemDetailSelectData> {};

/// One achievement and its stamps.
struct AchievementItemSelectData : SelectItemData {
    string achievementId;
};
struct AchievementItemSelectItemUI : BaseDragPlaySelectItemUIAT<AchievementItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<RedPointItem> redPoint;
    Ref<AchievementItemDetailSelectUI> detailSelectUI, fourDetailSelectUI;    // up to three large stamps; more small ones
};
struct AchievementItemSelectUI : GameSelectUIAT<AchievementItemSelectItemUI, AchievementItemSelectData> {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 4; }    // the book opens at once
};

struct AchievementUIControl : BaseObject, ModuleControl {
    void Open();
    void OnEnable() override;
    Ref<AchievementTagSelectUI> tagSelectUI;
    Ref<AchievementItemSelectUI> itemSelectUI;
    Ref<Image> groupStamp, groupProgress;
    Ref<LocalizationLabel> groupName, groupDesc, groupCount;
    Ref<Entity> turningPage;
private:
    void OnChangeTagIndex(Ref<AchievementTagSelectItemUI> tab);
    void LoadAchievementData(const string& groupId);
    string shownGroup;
};

/// The album of stamps: all that can be achieved, a chapter for each kind.
struct AchievementWindow : WindowOf<AchievementWindow, AchievementUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
