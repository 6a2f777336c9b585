#pragma once
#include "modules/ModuleControl.h"
#include "player/card/CardLook.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;
struct LookSelectUI;
struct PlayerPortraitPanel;
struct StickerManager;

/// All stickers: a tap puts one on the card, or takes it off.
struct PlayerStickerView : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<::StickerManager> manager;
    Ref<LookSelectUI> selectUI;
private:
    void BuildTotalSticker();
};
struct PlayerBackgroundView : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<PlayerPortraitPanel> card;
    Ref<LookSelectUI> selectUI;
private:
    void Build();
};
/// The friends who live here: one of them is on the card.
struct PlayerPortraitView : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<PlayerPortraitPanel> card;
    Ref<LookSelectUI> selectUI;
private:
    void Build();
};

struct PlayerStickerDisplayingListSelectData : SelectItemData {
    string stickerId;
    bool isListLong = false;    // then a pull scrolls it, and only the chosen row moves
};
struct PlayerStickerDisplayingListSelectItemUI : BaseDragPlaySelectItemUIAT<PlayerStickerDisplayingListSelectData>,
                                                 ModuleControl {
    void Update() override {
        if (isPulled) Follow();
    }
    void OnDisable() override;
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    Ref<Entity> body;    // follows the finger, while the row takes its new place
    Action<> onSorted;
private:
    void Follow();
    Vector2 finger{0};
    float grip = 0;
    bool isPulled = false;
};
struct PlayerStickerDisplayingListSelectUI
    : GameSelectUIAT<PlayerStickerDisplayingListSelectItemUI, PlayerStickerDisplayingListSelectData> {};

/// What lies on the card, the uppermost first. Rows can be pulled to another place.
struct PlayerStickerDisplayView : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<::StickerManager> manager;
    Ref<PlayerStickerDisplayingListSelectUI> displaySelectUI;
    Ref<LocalizationLabel> stickerCountLabel;
private:
    void BuildDisplayingSticker();
    void OnSelectSticker();
    void OnSorted();
};
