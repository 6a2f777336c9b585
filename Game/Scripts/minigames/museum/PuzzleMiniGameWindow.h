#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct MuseumPuzzleVO;

/// A place on a fossil's board, and the piece that belongs there.
struct PuzzlePanelUI : BaseObject {
    void Show(bool isFilled);
    string itamId;
};
/// The board of a fossil.
struct PuzzlePanelSelectUI : BaseObject {
    string puzzleId;
};

struct PuzzleItemUIData : SelectItemData {
    string puzzleItemId;
    Ref<Sprite> puzzleSprite;
    Vector2 spritSize{0};    // in its place
    Ref<Entity> moveParent;
};
/// A piece that can be dragged to its place.
struct PuzzleItemUI : BaseDragPlaySelectItemUIAT<PuzzleItemUIData>, ModuleControl {
    void OnLoadData() override;
    void OnDisable() override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    Ref<LocalizationLabel> itemConut;
    Ref<Entity> showingGroup, dragPuzzleTransorm, dragPuzzleTransormParent;
    Ref<Image> dragPuzzleImage;
    Action<string, Vector3> OnDragEnd;    // which piece, where
private:
    void PutBack();
    bool isdraging = false;
};
struct PuzzleItemSelectUI : GameSelectUIAT<PuzzleItemUI, PuzzleItemUIData> {};

struct PuzzleMiniGameData : Object, IUIParam {
    Ref<MuseumPuzzleVO> vo;
};

struct PuzzleMiniGameUIControl : BaseObject, ModuleControl {
    void Open(Ref<PuzzleMiniGameData> data);
    void OnEnable() override;
    void ClickBack();
    void OnPlayTweenEnd();

    Ref<LocalizationLabel> name, pickName;
    Ref<Image> outline, whole;
    Ref<Entity> PuzzlePanelParent, PuzzleItemMoveParent, unlockPlayTween;
    Ref<::PuzzleItemSelectUI> puzzleItemSelectUI;
    Ref<Entity> PuzzlePanel;    // the board in use
private:
    void ShowBoard();
    void ShowPieces();
    void OnEndDrag(string itemId, Vector3 place);
    void OnPuzzleCompleted(string puzzleId);
    Routine PlayUnlock();
    void AskToPlace();
    Ref<MuseumPuzzleVO> showPuzzleVO;
};
/// The pieces of a fossil, and the outline that they belong in.
struct PuzzleMiniGameWindow : WindowOf<PuzzleMiniGameWindow, PuzzleMiniGameUIControl, PuzzleMiniGameData> {
    bool NeedsParam() const override { return true; }
    bool IsUseBlur() const override { return false; }
};
