#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct MuseumPuzzleVO;
struct RedPointItem;
struct VokPlayTween;

struct OriginalItemData : SelectItemData {
    string itemId;
};
/// A stone that may be opened.
struct OriginalItem : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
    Ref<Entity> selectShow, hand;
};
struct OriginalItemSelectUI : GameSelectUIAT<OriginalItem, OriginalItemData> {};

struct PuzzleItemCountData : SelectItemData {
    string itemId;
};
struct PuzzleItemCountUI : SelectItemUI {
    void OnLoadData() override;
};
struct PuzzleItemCountSelectUI : GameSelectUIAT<PuzzleItemCountUI, PuzzleItemCountData> {};

struct MuseumPuzzleUIData : SelectItemData {
    Ref<MuseumPuzzleVO> museumPuzzleVO;
};
/// A fossil of which the player has pieces.
struct MuseumPuzzleUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<Image> lockBg, rewardIcon;
    Ref<LocalizationLabel> stateLabel, rewardCount;
    Ref<Entity> lockBgShow, selectTip;
    Ref<::PuzzleItemCountSelectUI> puzzleItemSelectUI;
    Ref<RedPointItem> redPointItem;
};
struct MuseumPuzzleSelectUI : GameSelectUIAT<MuseumPuzzleUI, MuseumPuzzleUIData> {};

struct MuseumPuzzleGameUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void ClickOriginalItemSelect();
    void ClickOriginalItemClose();
    void ClickIdentificationState();    // one stone, or ten at once
    void ClickCheckOriginalType();      // opens it
    void ClickJumpAni() { OnAniPlayEnd(); }
    void ClickPuzzle();
    void ClickBack();
    void OnAniPlayEnd();
    static bool IsStoneWanted();    // a task waits for what is in one, and he has some: a hand shows the way

    Ref<::MuseumPuzzleSelectUI> museumPuzzleSelectUI;
    Ref<::OriginalItemSelectUI> originalItemSelectUI;
    Ref<Entity> Panel, noItemedShow, originalItemPanel, hasItemShow, noItemShow, unPuzzleAbleTip, clickJumpAniBtn, stoneHand,
        puzzleBtn;
    Ref<LocalizationLabel> OriginalItemName, OriginalItemCount, identificationTipLabel, identificationBtnLabel;
    Ref<Image> OriginalItemIcon, aniIcon, newItemIcon;
    Ref<VokPlayTween> CheckTween;
private:
    void OnPropChanged(string itemId);
    void CheckShowSelects();
    void Choose(const string& stoneId);
    void ShowMode();
    void StopAni();
    Routine PlayAni();
    string originalItemId;
    List<Ref<ItemCount>> newItem;    // the player has them already
    RunningRoutine running;
    bool isMoreIdentificationState = false, playingAni = false;
};
/// The bench: what hides in a stone, and which fossils can be put together.
struct MuseumPuzzleGameWindow : WindowOf<MuseumPuzzleGameWindow> {
    bool UnUseCloseTween() const override { return true; }
};
