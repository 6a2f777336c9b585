#pragma once
#include "modules/ModuleControl.h"
#include "player/card/CardLook.h"
#include "ui/BaseObject.h"

struct FriendFigure;
struct Image;
struct StickerManager;

/// A player's card as a picture: background, friend, stickers. In the designer it can be changed, and what it shows
/// then is what gets saved.
struct PlayerPortraitPanel : BaseObject, ModuleControl {
    void Show(const CardLook& look);
    CardLook Look() const;
    // Picked by the player
    void ChangeBackground(const string& backgroundId);
    void ChangePortrait(const string& animalId);
    string PortraitId() const;

    bool stickerMode = false;    // it is the designer's
    Ref<Image> bottomBgColor, backgroung, lastBackground;
    Ref<FriendFigure> portrait;
    Ref<::StickerManager> StickerManager;
    string currentBgId;
private:
    void ShowBackground(const string& backgroundId);
    void ShowPortrait(const PlayerPortraitData& data);
};
