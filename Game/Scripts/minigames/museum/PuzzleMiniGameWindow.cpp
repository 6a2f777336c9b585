/*
 * Lets the player drag fossil pieces from a list into the slots of a board. Open builds the board
 * from the fossil's prefab, marks the filled slots and lists the pieces; a dropped piece goes
 * through OnEndDrag to MiniGameModule, which decides whether it may be put there. Item changes
 * redraw the list. When the module reports the fossil complete, an animation plays, the reward
 * window shows the building if there is one, and then the player is asked whether to go and place
 * it.
 */
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "progress/TreasureRewardWindow.h"
#include "scene/CameraModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(PuzzlePanelUI, BaseObject, itamId);
DESCRIBE(PuzzlePanelSelectUI, BaseObject, puzzleId);
DESCRIBE(PuzzleItemUI, BaseDragPlaySelectItemUI, itemConut, showingGroup, dragPuzzleTransorm, dragPuzzleTransormParent,
    dragPuzzleImage);
DESCRIBE(PuzzleItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(PuzzleMiniGameUIControl, BaseObject, name, pickName, outline, whole, PuzzlePanelParent, PuzzleItemMoveParent,
    unlockPlayTween, puzzleItemSelectUI, ClickBack);

// Only the image is switched; the slot's entity stays, so its sprite and rect still serve
// ShowPieces and OnEndDrag.
void PuzzlePanelUI::Show(bool isFilled) { GetComponent<Image>()->Enabled(isFilled); }

// ---- a piece

void PuzzleItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->puzzleSprite);
    itemConut->ChangeText(Format("x{0}", ItemModule->GetItemCount(IData->puzzleItemId)));
    dragPuzzleImage->sprite = IData->puzzleSprite;
    dragPuzzleTransorm->rect->Size(IData->spritSize);
}
void PuzzleItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    // If the row goes away in mid-drag, its picture must come back from moveParent, where it would
    // otherwise be left.
    PutBack();
}
void PuzzleItemUI::OnBeginDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnBeginDrag(event);
    // isdraging stays false here, so the later drag events of this gesture move and drop nothing.
    if (!ItemModule->HasItem(IData->puzzleItemId)) return TopMiddleMessage::Show("化石碎片不足");
    isdraging = true;
    dragPuzzleTransorm->SetParent(IData->moveParent, false);
    dragPuzzleTransorm->SetActive(true);
    showingGroup->SetActive(false);
    OnDrag(event);
}
void PuzzleItemUI::OnDrag(Ref<PointerEvent> event) {
    if (isdraging) dragPuzzleTransorm->Position(CameraModule->ScreenToUIPoint(event->position));
}
void PuzzleItemUI::OnEndDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnEndDrag(event);
    if (!isdraging) return;
    // The row is restored first, since a placed piece may change the item count and so rebuild
    // this list.
    PutBack();
    OnDragEnd(IData->puzzleItemId, CameraModule->ScreenToUIPoint(event->position));
}
void PuzzleItemUI::PutBack() {
    // Clears the flag as it asks, so both OnEndDrag and OnDisable may call it and only the first
    // one acts.
    if (!std::exchange(isdraging, false)) return;
    dragPuzzleTransorm->SetActive(false);
    dragPuzzleTransorm->SetParent(dragPuzzleTransormParent, false);
    showingGroup->SetActive(true);
}

// ---- the board

void PuzzleMiniGameUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string id) {
        if (showPuzzleVO && showPuzzleVO->PuzzleItems.Contains(id)) ShowPieces();
    }});
    Listen(MiniGameModule->MiniGameEventCenter, MiniGameEventName::PuzzleCompleted,
        {this, &PuzzleMiniGameUIControl::OnPuzzleCompleted});
}
void PuzzleMiniGameUIControl::Open(Ref<PuzzleMiniGameData> data) {
    showPuzzleVO = data->vo;
    name->ChangeText(showPuzzleVO->PuzzleName);
    pickName->ChangeText(Format(Localized("{0}部位"), showPuzzleVO->PuzzleName));
    outline->sprite = showPuzzleVO->GetManualLockSprite();
    whole->sprite = showPuzzleVO->GetManualSprite();
    if (PuzzlePanel) PuzzlePanel->Destroy();
    const auto board = showPuzzleVO->GetPanelPrefab();
    // A fossil without a prefab leaves PuzzlePanel null; then no slots are marked, no pieces
    // listed and drops are ignored.
    PuzzlePanel = board ? Instantiate(board, PuzzlePanelParent) : nullptr;
    ShowBoard();
    ShowPieces();
}
void PuzzleMiniGameUIControl::ShowBoard() {
    unlockPlayTween->SetActive(false);
    if (PuzzlePanel)
        for (auto& slot : PuzzlePanel->FindComponents<PuzzlePanelUI>())
            slot->Show(MiniGameModule->IsPutedItemInPuzzle(showPuzzleVO->PuzzleId, slot->Name()));
}
void PuzzleMiniGameUIControl::ShowPieces() {
    List<Ref<PuzzleItemUIData>> pieces;
    if (PuzzlePanel)
        for (auto& slot : PuzzlePanel->FindComponents<PuzzlePanelUI>()) {
            // Several slots may take the same item, and one row serves them all: slots a, a, b
            // give two rows. Sprite and size come from the first.
            if (pieces.Any([&](auto& one) { return one->puzzleItemId == slot->itamId; })) continue;
            auto piece = pieces.Add(New<PuzzleItemUIData>());
            piece->puzzleItemId = slot->itamId;
            piece->puzzleSprite = slot->GetComponent<Image>()->sprite;
            piece->spritSize = slot->entity->rect->Size();
            piece->moveParent = PuzzleItemMoveParent;
        }
    puzzleItemSelectUI->Open(pieces);
    for (auto& piece : puzzleItemSelectUI->GetListAT()) piece->OnDragEnd = {Weak(this), &PuzzleMiniGameUIControl::OnEndDrag};
}
/// It goes only where it belongs; there it need not lie exactly.
void PuzzleMiniGameUIControl::OnEndDrag(string itemId, Vector3 place) {
    if (!PuzzlePanel || unlockPlayTween->IsActive()) return;
    for (auto& slot : PuzzlePanel->FindComponents<PuzzlePanelUI>()) {
        // Distance from the slot's origin on each axis, against half its size: a slot of 100 by 60
        // takes a drop at (40, -20) but not at (40, 35).
        const Vector2 off = glm::abs(Vector2(slot->entity->ToLocal(place))), half = slot->entity->rect->Size() / 2.0f;
        // PutItemInPuzzle comes last because it changes the puzzle: it is tried only for a slot of
        // the right item under the drop. If it refuses, the search goes on.
        if (slot->itamId != itemId || off.x > half.x || off.y > half.y ||
            !MiniGameModule->PutItemInPuzzle(showPuzzleVO->PuzzleId, slot->Name()))
            continue;
        AudioModule->PlayEffect(AudioKey::Building_ConstructionEnd);
        return slot->Show(true);
    }
}
void PuzzleMiniGameUIControl::ClickBack() { PuzzleMiniGameWindow::Instance()->Close(); }

// ---- whole again: the fossil stands in the store already

void PuzzleMiniGameUIControl::OnPuzzleCompleted(string puzzleId) {
    if (showPuzzleVO && puzzleId == showPuzzleVO->PuzzleId) StartRoutine(PlayUnlock());
}
Routine PuzzleMiniGameUIControl::PlayUnlock() {
    // While this is active OnEndDrag ignores drops; it stays so until ShowBoard hides it.
    unlockPlayTween->SetActive(true);
    unlockPlayTween->GetComponent<VokPlayTween>()->PlayForward(true);
    co_await Seconds(2);
    OnPlayTweenEnd();
}
void PuzzleMiniGameUIControl::OnPlayTweenEnd() {
    if (showPuzzleVO->PuzzleBuildingId.empty()) return ShowBoard();
    auto param = New<TreasureRewardParam>();
    auto building = param->buildings.Add(New<BuildingCount>());
    building->buildingId = showPuzzleVO->PuzzleBuildingId;
    building->count = 1;
    param->OnEnd = {Weak(this), &PuzzleMiniGameUIControl::AskToPlace};
    TreasureRewardWindow::Instance()->Show(param);
}
void PuzzleMiniGameUIControl::AskToPlace() {
    // The window may have been closed while the reward was on show.
    if (!IsActiveAndEnabled()) return;
    ShowBoard();
    const string tag = BuildingObjectSceneInfoCfg::Instance()->GetData(showPuzzleVO->PuzzleBuildingId)->BuildingTag;
    // Keeps a copy of tag and no pointer to this control, because CloseAll shuts this window
    // before the jump.
    AlertWindow::Show({.content = "成功修复化石！是否去放置？", .confirmAction = {nullptr, [tag] {
        Visitor::Window->CloseAll(false);
        LevelSceneView::Instance()->JumpToBuildingUIByTag(tag);
    }}});
}
