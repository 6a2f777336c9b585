/*
 * Puts a CardLook on screen and reads it back. Show hands the stickers to StickerManager and sets
 * background and portrait itself; Look collects the same three parts from the live objects, so
 * moves made by hand are included. ChangeBackground and ChangePortrait reuse the private steps of
 * Show and post the matching player event. The portrait is placed through a StickerController,
 * which is why Look reads its place from there.
 */
#include "player/card/PlayerPortraitPanel.h"
#include "animals/FriendFigure.h"
#include "config/progress/PlayerInfoCfg.h"
#include "figures/SkeletonData.h"
#include "figures/SkeletonGraphic.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "player/card/StickerController.h"
#include "player/card/StickerManager.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/Graphic.h"

DESCRIBE(PlayerPortraitPanel, BaseObject, stickerMode, bottomBgColor, backgroung, lastBackground, portrait, StickerManager);

void PlayerPortraitPanel::Show(const CardLook& look) {
    // The mode has to reach the manager before UpdateStickers, which depends on it for deselecting
    // and for posting its event.
    StickerManager->stickerMode = stickerMode;
    StickerManager->UpdateStickers(look.stickers);
    ShowBackground(look.backgroundId);
    lastBackground->color = Color().WithAlpha(0);
    ShowPortrait(*look.portrait);
    if (!stickerMode) return;
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::OnBackgroundChanged);
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::OnPortraitChanged);
}
CardLook PlayerPortraitPanel::Look() const {
    const auto seen = StickerManager->portraitSticker->GetPlayerStickerData();
    auto friendly = New<PlayerPortraitData>();
    friendly->portraitId = seen->stickerId;
    friendly->pos_x = seen->pos_x;
    friendly->pos_y = seen->pos_y;
    friendly->rotation = seen->rotation;
    friendly->scale = seen->scale;
    return CardLook{StickerManager->GetDisplayingStickerDatas(), friendly, currentBgId}.Sound();
}

void PlayerPortraitPanel::ChangeBackground(const string& backgroundId) {
    // Taken over before ShowBackground replaces it, so that the old picture can fade while the new
    // one is already set.
    lastBackground->sprite = backgroung->sprite;
    VokTweenModuleUI::TweenFade(Ref<Graphic>(lastBackground), 0.25f, 1, 0);
    ShowBackground(backgroundId);
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::OnBackgroundChanged);
}
void PlayerPortraitPanel::ShowBackground(const string& backgroundId) {
    const auto row = PlayerInfoBackgroundCfg::Instance()->GetData(currentBgId = backgroundId);
    backgroung->sprite = row->GetIcon();
    bottomBgColor->color = row->GetBottomColor();
}

string PlayerPortraitPanel::PortraitId() const { return StickerManager->portraitSticker->stickerId; }
void PlayerPortraitPanel::ChangePortrait(const string& animalId) {
    StickerManager->SelectSticker(nullptr);
    // Only the id is filled in, so a new friend starts from the default place, turn and size, not
    // from those of the last one.
    PlayerPortraitData data;
    data.portraitId = animalId;
    ShowPortrait(data);
    portrait->Play("normal_win");
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::OnPortraitChanged);
}
/// Whatever his size, he stands on the ground, and his frame is as large as he is.
void PlayerPortraitPanel::ShowPortrait(const PlayerPortraitData& data) {
    portrait->Show(data.portraitId);
    const Rect body = portrait->figure->PoseBounds();
    const float unit = SkeletonData::PictureUnits * portrait->figure->entity->localScale.x;
    const auto sticker = StickerManager->portraitSticker;
    portrait->figure->entity->rect->Place({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0.5f, 0}});
    // Twice the farther side keeps the frame centred on his origin: a body from x -1 to 3 and up
    // to y 4 gives 6 by 4, at a unit of 50 that is 300 by 200. The lift is then 100 and must be
    // set before Init, which adds it to pos_y.
    sticker->entity->rect->Size(Vector2(2 * std::max(-body.x, body.Max().x), body.Max().y) * unit);
    sticker->lift = body.Max().y * unit / 2;
    PlayerStickerData place;
    place.stickerId = data.portraitId;
    place.pos_x = data.pos_x;
    place.pos_y = data.pos_y;
    place.rotation = data.rotation;
    place.scale = data.scale;
    sticker->Init(place);
}
