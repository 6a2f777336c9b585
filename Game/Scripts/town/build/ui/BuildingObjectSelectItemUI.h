#pragma once
#include "modules/ModuleControl.h"
#include "town/build/ui/BuildingOffer.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"

struct BuildingObjectSceneInfoVO;
struct CellObject;
struct Group;
struct Image;
struct LocalizationLabel;
struct ScrollView;
struct VokTweener;

/// A building in the menu.
struct BuildingObjectSelectData : SelectItemData {
    string buildingType, parentTag, buildingTag, buildingObjectId;
    bool isPointedAt = false;    // somebody has sent the player to it
};

/// Its card: drawn upwards out of the strip, or tapped, the building comes into the player's hand.
struct BuildingObjectSelectItemUI : BaseDragPlaySelectItemUI, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    void OnClick() override;
    void OnTriggerSceneObject(bool isClick);
    void OnScrollValueChanged(Vector2 value);
    void SetArrowTipActive(bool isShown);
    static void AutoMoveToCenterPoint(const Ref<CellObject>& building);
    Ref<BuildingObjectSceneInfoVO> Building() const;

    Ref<Entity> countGo, needCoinCountObj, unlockInfoObj, taskEventTips, livabilityGo;
    Ref<LocalizationLabel> countLabel, needCoinCountLabel, unlockInfo, buildingNameLabel, livabilityLabel;
    Ref<Image> rarityImg, unlockImage;
    Ref<Group> canPlaceGroup;
    Ref<Entity> newTip;              // not looked at yet
    Ref<VokTweener> bounceEffect;    // while it is pressed
    Ref<VokTweener> dragEffect;      // on what follows the finger
    Color normalColor, whiteRarityColor, greenRarityColor, blueRarityColor, goldRarityColor;
    Color unlockLevelLabelColor, unlockLivLabelColor, unlockpreBuildingLabelColor;
    float maxCriticalY = 1;    // so far up takes it out; design pixels, as all of `critical`

    bool needUnlock = false, isCanBuy = false, isJumpToLevelUp = false;
private:
    void ShowPrice();
    void ShowRarity();
    void ShowUnlock();
    bool CanTakeOut() const;
    void DragOut();
    void PutBack();
    void TakeIntoHand(bool isClick);
    void ShowPlacedOne();
    BuildingOffer offer;
    Vector2 critical{0};    // of this press: all the way sideways, and how far up
    bool triggeredOut = false, isReverse = true;
    bool isPointedAt = false;    // the arrow is for it, when it can be seen
    Weak<ScrollView> list;
};
