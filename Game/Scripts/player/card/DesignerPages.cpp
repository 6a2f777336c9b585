/*
 * Fills the lists of the designer: what there is to choose, and the stickers that lie on the card.
 * Each view builds its list when it is enabled and again on the PlayerModule events it listens to.
 * Picks go to StickerManager or PlayerPortraitPanel, which the views ask again at the next build.
 * Rows of stickers on the card can be dragged: a pulled row changes its place among its siblings,
 * and at the end the view reads the new order from these places and hands it to the manager.
 */
#include "player/card/DesignerPages.h"
#include "animals/AnimalModule.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "player/card/LookSelectUI.h"
#include "player/card/PlayerPortraitPanel.h"
#include "player/card/StickerController.h"
#include "player/card/StickerManager.h"
#include "scene/CameraModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(PlayerStickerView, BaseObject, manager, selectUI);
DESCRIBE(PlayerBackgroundView, BaseObject, card, selectUI);
DESCRIBE(PlayerPortraitView, BaseObject, card, selectUI);
DESCRIBE(PlayerStickerDisplayingListSelectItemUI, BaseDragPlaySelectItemUI, body);
DESCRIBE(PlayerStickerDisplayingListSelectUI, BaseGameSelectUIAT);
DESCRIBE(PlayerStickerDisplayView, BaseObject, manager, displaySelectUI, stickerCountLabel);

// ---- what there is to choose

void PlayerStickerView::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::DisplayingStickerChanged, {this, &PlayerStickerView::BuildTotalSticker});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnSelectSticker, {this, [this](string) { BuildTotalSticker(); }});
    BuildTotalSticker();
}
void PlayerStickerView::BuildTotalSticker() {
    auto rows = PlayerInfoStickerCfg::Instance()->ConfigList();
    // False sorts before true, hence the negation.
    rows.SortBy([](auto& row) { return !PlayerModule->HasSticker(row->StickerId); });    // his own come first
    selectUI->OpenEach(rows, [this](auto& row, auto& cell) {
        const auto sticker = manager->Find(row->StickerId);
        cell->id = row->StickerId;
        cell->picture = row->GetIcon(row->StickerId);
        cell->source = PlayerInfoItemSourceType::Sticker;
        cell->isLocked = !PlayerModule->HasSticker(row->StickerId);
        // Here used means lying on the card in the designer, saved or not. For backgrounds and
        // friends it means the look that PlayerModule holds.
        cell->isUsed = bool(sticker);
        cell->isPicked = sticker && sticker == manager->currentSticker;
        cell->onPick = {Weak(manager), &StickerManager::OnClickStickerViewItem};
    });
}

void PlayerBackgroundView::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnBackgroundChanged, {this, &PlayerBackgroundView::Build});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerCustomizationSaved, {this, &PlayerBackgroundView::Build});
    Build();
}
void PlayerBackgroundView::Build() {
    // The look from PlayerModule marks what is used, the card being edited what is picked. The two
    // may differ until a save, so a save has to build the list again.
    const string used = PlayerModule->GetCardLook().backgroundId;
    selectUI->OpenEach(PlayerInfoBackgroundCfg::Instance()->ConfigList(), [&](auto& row, auto& cell) {
        cell->id = row->BackgroundId;
        cell->picture = row->GetIcon();
        cell->source = PlayerInfoItemSourceType::Background;
        cell->isLocked = !PlayerModule->HasPlayerInfoBackground(row->BackgroundId);
        cell->isUsed = row->BackgroundId == used;
        cell->isPicked = row->BackgroundId == card->currentBgId;
        cell->onPick = {Weak(card), &PlayerPortraitPanel::ChangeBackground};
    });
}

void PlayerPortraitView::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPortraitChanged, {this, &PlayerPortraitView::Build});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerCustomizationSaved, {this, &PlayerPortraitView::Build});
    Build();
}
void PlayerPortraitView::Build() {
    const string used = PlayerModule->GetCardLook().portrait->portraitId;
    selectUI->OpenEach(AnimalModule->GetUnlockAnimalIdentityList(), [&](auto& id, auto& cell) {
        cell->id = id;
        cell->picture = AnimalModule->GetAvatar(id);
        cell->isUsed = id == used;
        cell->isPicked = id == card->PortraitId();
        cell->onPick = {Weak(card), &PlayerPortraitPanel::ChangePortrait};
    });
}

// ---- what lies on the card

void PlayerStickerDisplayView::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::DisplayingStickerChanged,
        {this, &PlayerStickerDisplayView::BuildDisplayingSticker});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnSelectSticker, {this, [this](string) { OnSelectSticker(); }});
    // Without a row the manager keeps its choice; otherwise clearing the selection here could also
    // drop the friend who is chosen on the card.
    displaySelectUI->OnChangedIndex = {Weak(this), [this](Ref<PlayerStickerDisplayingListSelectItemUI> row) {
        if (row) manager->SelectSticker(manager->Find(row->GetIData()->stickerId));
    }};
    BuildDisplayingSticker();
}
void PlayerStickerDisplayView::BuildDisplayingSticker() {
    static constexpr int Visible = 4;
    auto stickers = manager->AllDisplayingStickers();
    // The manager lists the lowest first, but this list shows the uppermost first.
    stickers.Reverse();
    displaySelectUI->OpenEach(stickers, [&](auto& sticker, auto& row) {
        row->stickerId = sticker->stickerId;
        row->isListLong = stickers.Count() > Visible;
    });
    for (auto& row : displaySelectUI->GetListAT()) {
        // A drag changes the sibling places and OnSorted reads the order from them, so each build
        // sets them back to the index.
        row->entity->SiblingIndex(row->index);
        row->onSorted = {Weak(this), &PlayerStickerDisplayView::OnSorted};
    }
    stickerCountLabel->ChangeText(
        Format("{0}/{1}", stickers.Count(), GlobalSettingCfg::Instance()->GetGlobalSettingData()->StickerMaxCount));
    OnSelectSticker();
}
void PlayerStickerDisplayView::OnSelectSticker() {
    const auto chosen = manager->currentSticker;    // the friend on the card may have the name of a sticker
    // The friend has no row in this list, so he and an empty choice both give -1.
    displaySelectUI->SelectIndex(!chosen || chosen->isPortrait ? -1 : displaySelectUI->GetListAT().FindIndex([&](auto& row) {
        return row->GetIData()->stickerId == chosen->stickerId;
    }));
}
void PlayerStickerDisplayView::OnSorted() {
    auto rows = displaySelectUI->GetListAT();
    // Turns the list back to lowest first, as UpdateStickersSorting takes it: rows at places 0, 1,
    // 2 are handed over as 2, 1, 0.
    rows.SortBy([](auto& row) { return -row->entity->SiblingIndex(); });
    manager->UpdateStickersSorting(rows.Select([](auto& row) { return row->GetIData()->stickerId; }));
}

void PlayerStickerDisplayingListSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(PlayerInfoStickerCfg::Instance()->GetIcon(IData->stickerId));
}
void PlayerStickerDisplayingListSelectItemUI::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUIAT::OnChangeSelectState(isSelected);
    // OnBeginDrag reads this flag, so whether a row is chosen before the pull decides if the row
    // or the list moves.
    Trigger()->needDragScrollRect = IData->isListLong && !isSelected;
}
void PlayerStickerDisplayingListSelectItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    // A row that is hidden during a pull may not hear of its end. Left set, isPulled would let
    // Update go on following an old finger position once the row is shown again.
    isPulled = false;
    body->localPosition = Vector3(0);
}

void PlayerStickerDisplayingListSelectItemUI::OnBeginDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnBeginDrag(event);
    if (Trigger()->needDragScrollRect) return;
    isPulled = true;
    // Keeps the point where the row was taken under the finger. Pressed 10 above the row's origin,
    // grip is -10, and Follow puts the body at 10 - 10 = 0, where it was. The press position is
    // used because the finger may have moved before the drag began.
    grip = -entity->ToLocal(CameraModule->ScreenToUIPoint(event->pressPosition)).y;
    OnDrag(event);
}
void PlayerStickerDisplayingListSelectItemUI::OnDrag(Ref<PointerEvent> event) {
    if (!isPulled) return;
    finger = event->position;
    const auto list = entity->Parent();
    const float height = list->ToLocal(CameraModule->ScreenToUIPoint(finger)).y;
    // The number of active rows above the finger is the new place. With others at 0, -50 and -100
    // and the finger at -70, two lie higher, so the row goes to place 2. It leaves itself out, or
    // it would count its own old place.
    const auto above =
        list->Children().Where([&](auto& row) { return row->IsActive() && row != entity && row->localPosition.y > height; });
    entity->SiblingIndex(above.Count());
    Follow();
}
void PlayerStickerDisplayingListSelectItemUI::Follow() {
    // The finger is kept as a screen point and converted each time, because the row may have moved
    // under it since. Update calls this too, so the body stays with a finger that rests while the
    // rows are laid out anew. Only the height follows.
    body->localPosition.y = entity->ToLocal(CameraModule->ScreenToUIPoint(finger)).y + grip;
}
void PlayerStickerDisplayingListSelectItemUI::OnEndDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnEndDrag(event);
    // A drag that scrolled the list never set isPulled, so it ends here and leaves the order
    // alone.
    if (!std::exchange(isPulled, false)) return;
    body->localPosition = Vector3(0);
    onSorted();
}
