#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Image;
struct PlayerStickerData;
struct StickerManager;

/// A sticker on a card, or the friend there, who is moved in the same way. While it is the chosen one it follows the finger.
struct StickerController : BaseObject, PointerHandler, ModuleControl {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down || kind == PointerKind::Drag; }
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void Init(const PlayerStickerData& data);
    Ref<PlayerStickerData> GetPlayerStickerData() const;    // where it lies now
    Ref<StickerManager> Manager() const { return FindComponentAbove<StickerManager>(true); }
    // Pulled at the corner of its frame
    void BeginResize(Vector2 screenPoint);
    void UpdateResize(Vector2 screenPoint);

    string stickerId;
    Ref<Image> stickerIcon;
    bool isPortrait = false;
    float lift = 0;    // of the friend: half his height, so that his feet stay on the ground
private:
    Vector2 UIPoint(Vector2 screenPoint) const;
    Vector2 grip{0};           // from the finger to its middle
    Vector2 handleStart{0};    // from its middle
    float originalScale = 1, originalRotation = 0;
};

/// Around the chosen sticker, wherever that goes. Its buttons stay as large as they are.
struct StickerFrame : BaseObject {
    void Update() override;
    void OnSelected(const Ref<StickerController>& sticker);
    void OnClickDelete();
    Ref<Entity> deleteBtn;
    Ref<StickerController> currentController;
};
/// Its corner: size and turn.
struct StickerHandler : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down || kind == PointerKind::Drag; }
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
};
