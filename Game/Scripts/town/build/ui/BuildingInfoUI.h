#pragma once
#include "production/views/BaseCellViewUI.h"

struct LocalizationLabel;
struct RectTransform;

/// An ordinary building that the player has tapped: its name, its comfort, and how a broken one is repaired.
struct BuildingInfoUI : BaseCellViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnCellViewChangedHandle() override;
    void UpdateShowData();
    void OnClickLevelUp();    // a repair: asks first
    void LevelUp();           // for coins, at once
    static void FixUp(const Ref<CellObject>& object);
    void OnClickChangeSking();    // its looks, if it has several

    Ref<LocalizationLabel> buildingName;
    Ref<Entity> nameShow, levelUpShow;
    Ref<Entity> LayoutParent;    // around those and livableShow
    Ref<Entity> taskEventTips, livableShow;
    List<Ref<RectTransform>> livableSizeChangeList;    // they take the room of livableShow while it is hidden
    Ref<Entity> lookShow;
    Ref<LocalizationLabel> livableLabel, descLabel;
private:
    string WhyNotRepair(const Ref<CellObject>& object) const;
    void RebuildLayout();
};
