/*
 * Moves, turns and scales a sticker by finger, and converts it to and from its saved data. A press
 * stores the distance from finger to middle, and drags keep that distance, but only for the
 * sticker that StickerManager has chosen. StickerFrame copies the place of the chosen sticker on
 * each Update. StickerHandler passes its press to BeginResize and its drags to UpdateResize, which
 * measures from what the press stored.
 */
#include "player/card/StickerController.h"
#include "config/progress/PlayerInfoCfg.h"
#include "graphics/Sprite.h"
#include "player/card/CardLook.h"
#include "player/card/StickerManager.h"
#include "scene/CameraModule.h"
#include "ui/Graphic.h"

DESCRIBE(StickerController, BaseObject, (stickerIcon), isPortrait);
DESCRIBE(StickerFrame, BaseObject, deleteBtn, OnClickDelete);
DESCRIBE(StickerHandler, BaseObject);

void StickerController::Init(const PlayerStickerData& data) {
    stickerId = entity->name = data.stickerId;
    if (stickerIcon) stickerIcon->sprite = PlayerInfoStickerCfg::Instance()->GetIcon(stickerId);
    // pos_y is saved without the lift: 20 with a lift of 100 lies at 120, and GetPlayerStickerData
    // takes the 100 off again.
    entity->localPosition = {data.pos_x, data.pos_y + lift, 0};
    entity->localRotation = {0, 0, data.rotation};
    entity->localScale = Vector3(data.scale == 0 ? 1 : data.scale);
}
Ref<PlayerStickerData> StickerController::GetPlayerStickerData() const {
    auto data = New<PlayerStickerData>();
    data->stickerId = stickerId;
    data->displaying = true;
    data->isPortrait = isPortrait;
    data->pos_x = entity->localPosition.x;
    data->pos_y = entity->localPosition.y - lift;
    data->rotation = entity->localRotation.z;
    data->scale = entity->localScale.x;
    return data;
}

// ---- fingers

Vector2 StickerController::UIPoint(Vector2 screenPoint) const { return CameraModule->ScreenToUIPoint(screenPoint); }

void StickerController::OnPointerDown(Ref<PointerEvent> event) { grip = Vector2(entity->Position()) - UIPoint(event->position); }
void StickerController::OnDrag(Ref<PointerEvent> event) {
    const auto manager = Manager();
    if (manager->currentSticker != this) return;
    const Ref<Entity> card = manager->entity;
    const Vector2 wanted = card->ToLocal({UIPoint(event->position) + grip, 0});
    // Clamped in the card's own space, so the limit does not depend on how large the card is
    // drawn.
    entity->Position(card->ToWorld({glm::clamp(wanted, -CardLook::Reach, CardLook::Reach), 0}));
}

void StickerController::BeginResize(Vector2 screenPoint) {
    handleStart = UIPoint(screenPoint) - Vector2(entity->Position());
    originalScale = entity->localScale.x;
    originalRotation = entity->localRotation.z;
}
void StickerController::UpdateResize(Vector2 screenPoint) {
    const Vector2 from = handleStart, to = UIPoint(screenPoint) - Vector2(entity->Position());
    const float start = glm::length(from), now = glm::length(to);
    if (start < 1 || now < 1) return;    // on its middle: that is no direction
    // The signed angle between both directions is added to the rotation at the press. From (100,
    // 0) to (0, 100) is 90 degrees, so 300 becomes 30; the extra 360 turns a sum of -90 into 270.
    entity->localRotation.z =
        std::fmod(originalRotation + glm::degrees(std::atan2(from.x * to.y - from.y * to.x, glm::dot(from, to))) + 360, 360.0f);
    const float scale = originalScale * now / start;
    // Outside the limits the last accepted size stays, while the turn goes on.
    if (scale > CardLook::Smallest && scale < CardLook::Largest) entity->localScale = Vector3(scale);
}

// ---- the frame

void StickerFrame::OnSelected(const Ref<StickerController>& sticker) {
    currentController = sticker;
    entity->SetActive(bool(sticker));
    if (!sticker) return;
    // The friend is not in the manager's list of shown stickers, so the toggle behind this button
    // could not take him off.
    deleteBtn->SetActive(!sticker->isPortrait);
    Update();
}
void StickerFrame::Update() {
    const Ref<Entity> sticker = currentController->entity;
    entity->Position(sticker->Position());
    entity->localRotation = sticker->localRotation;
    // The sticker's scale goes into the frame's size, not its scale: 100 wide at world scale 2
    // gives 200 in a frame of world scale 1.
    entity->rect->Size(sticker->rect->Size() * (sticker->WorldScale().x / entity->WorldScale().x));
}
void StickerFrame::OnClickDelete() { currentController->Manager()->OnClickStickerViewItem(currentController->stickerId); }

void StickerHandler::OnPointerDown(Ref<PointerEvent> event) {
    FindComponentAbove<StickerFrame>()->currentController->BeginResize(event->position);
}
void StickerHandler::OnDrag(Ref<PointerEvent> event) {
    FindComponentAbove<StickerFrame>()->currentController->UpdateResize(event->position);
}
