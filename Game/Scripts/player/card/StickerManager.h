#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct PlayerStickerData;
struct StickerController;
struct StickerFrame;

/// The stickers of a card, and the friend there, who is one more of them. In the designer they can be chosen and moved.
struct StickerManager : BaseObject, ModuleControl {
    void Update() override;
    void UpdateStickers(const List<Ref<PlayerStickerData>>& stickers);    // the lowest first
    List<Ref<StickerController>> AllDisplayingStickers() const;           // in the same order
    List<Ref<PlayerStickerData>> GetDisplayingStickerDatas() const;
    Ref<StickerController> Find(const string& stickerId) const;

    void OnClickStickerViewItem(const string& stickerId);          // onto the card, or off it
    void SelectSticker(const Ref<StickerController>& sticker);     // none: nothing is chosen any more
    void UpdateStickersSorting(const List<string>& stickerIds);    // the lowest first

    bool stickerMode = false;    // they can be chosen
    Ref<StickerFrame> stickerFrame;
    Ref<StickerController> stickerPrefab, portraitSticker, currentSticker;
    Ref<Entity> stickerParent;
private:
    void AddSticker(const string& stickerId);
    Vector2 FreePlace() const;
    List<Ref<StickerController>> shown;    // in no order
    Ref<Entity> raised;                    // the chosen one lies above all others
    int raisedFrom = 0;
};
