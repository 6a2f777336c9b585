/*
 * Declares the two windows of the academy and the lists and panels inside them. Entries of the
 * first window's list carry the buff ids of one building, with room for two buffs in each row. The
 * detail window gets such a list of ids as its parameter and has two panels, each for one study:
 * its needs, its next step and the items for it. A panel remembers the study it shows, as
 * refreshing and the unlock button are called without an id.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/widgets/GridUIElements.h"

struct BaseUnlockBtn;
struct BuffInstituteVO;
struct ItemCount;
struct LocalizationLabel;
struct RedPointItem;

// ---- the academy: what can be studied

struct BuffInstituteSelectData : SelectItemData {
    List<string> buffIds;    // of one building
};
struct BuffInstituteSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    // The mark simply follows the flag, so nothing has to be remembered between two calls.
    void OnChangeSelectState(bool isSelected) override { selectedTip->SetActive(isSelected); }
    Ref<LocalizationLabel> buffNameLabel, bufStageLabel, buff1LevelLabel, buff1DescLabel, buff2LevelLabel, buff2DescLabel;
    Ref<Image> buffIcon;
    Ref<Entity> iconLockMask, selectedTip, second, hand;
    Ref<RedPointItem> redPointItem;
private:
    // The labels are handed in, so the same code can fill the first pair or the second.
    void ShowBuff(const string& buffId, const Ref<LocalizationLabel>& level, const Ref<LocalizationLabel>& desc);
};
struct BuffInstituteSelectUI : GameSelectUIAT<BuffInstituteSelectItemUI, BuffInstituteSelectData> {};

/// A star of the constellation in the window's head: it grows with what can be studied.
struct BuffInstituteGridUIElementsItem : GridUIElementsItem {
    void SetData(int index, int maxIndex, int referenceCount) override;
    Ref<Entity> target, line;    // to the next one
};
struct BuffInstituteUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickBuff(Ref<BuffInstituteSelectItemUI> item);
    Ref<BuffInstituteSelectUI> buffInstituteSelectUI;
    Ref<LocalizationLabel> pointLabel;
    Ref<Entity> emptyTip;
    Ref<GridUIElements> bgStarGridUI;
private:
    void UpdateList();
    // The id of the changed item comes with the call, so that items of no concern here can be told
    // apart.
    void OnPropChanged(string itemId);
};
struct BuffInstituteWindow : WindowOf<BuffInstituteWindow> {};

// ---- one building's studies, step by step

struct BuffInstituteUnlockItemSelectData : SelectItemData {
    string itemId;
    // Starts at zero, since a plain int has no defined value until it is set.
    int count = 0;
};
struct BuffInstituteUnlockItemSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Color enoughColor, notEnoughColor;
};
struct BuffInstituteUnlockItemSelectUI : GameSelectUIAT<BuffInstituteUnlockItemSelectItemUI, BuffInstituteUnlockItemSelectData> {
};

struct InstituteBuffDetailPanel : BaseObject, ModuleControl {
    void OnEnable() override;
    void Show(const string& id);
    void UpdateInfo();
    void OnClickUnlockBtn();

    Ref<LocalizationLabel> nameLabel, descLabel, stageLabel;
    Ref<Image> buffIcon;
    Ref<Entity> buffDescGroup_1, buffDescGroup_2;    // what it needs: a building, a level, comfort; or another study
    Ref<LocalizationLabel> needBuildingLabel, needLevelLabel, needLivLabel, preBuffLabel;
    Ref<Entity> buildingComplete, levelComplete, livComplete, preBuffReached;
    Ref<LocalizationLabel> stageUpDescLabel, currentStageUpCountLabel, nextStageUpCountLabel, levelUpLabel;
    List<Ref<Entity>> currentStageDescGos;    // only while there is a next step
    Ref<BuffInstituteUnlockItemSelectUI> buffInstituteUnlockItemSelectUI;
    Ref<Entity> unlockButton, hand;
    Ref<BaseUnlockBtn> unlockMask;
    Color completeLabelColor, missingLabelColor;
    // Held by value, so the panel does not depend on the caller's string. UpdateInfo and
    // OnClickUnlockBtn take no id: this tells them which study is meant.
    string buffId;
private:
    void UpdateLater();
    // Whether the need is met is decided by the caller and comes in as isMet; no comparison is
    // asked of this one.
    bool ShowNeed(const Ref<LocalizationLabel>& label, const Ref<Entity>& mark, const string& text, bool isMet);
    bool ShowNeeds(const BuffInstituteVO& lesson);    // whether all are met
};

struct BuffInstituteDetailUIParam : Object, IUIParam {
    List<string> buffId;    // of one building
};
struct BuffInstituteUpgradeInfoUI : BaseObject, ModuleControl {
    void Open(Ref<BuffInstituteDetailUIParam> param);
    Ref<LocalizationLabel> titleLabel;
    // Two panels are all there is: a third id in buffIds would have no panel of its own.
    Ref<InstituteBuffDetailPanel> buffPanel_1, buffPanel_2;
    List<string> buffIds;
};
struct BuffInstituteDetailWindow : WindowOf<BuffInstituteDetailWindow, BuffInstituteUpgradeInfoUI, BuffInstituteDetailUIParam> {
    // The ids reach the content only through the param, so the window has nothing to show without
    // one.
    bool NeedsParam() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
    bool AutoHideOtherWindow() const override { return true; }
};
