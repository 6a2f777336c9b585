/*
 * Turns card data that anybody may have written into a look that can be drawn. Sound starts from
 * Usual and takes over each part only if the configuration knows it, so one bad part falls back
 * without spoiling the others.
 */
#include "player/card/CardLook.h"
#include "animals/AnimalModule.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "player/LCPlayerCustomization.h"

DESCRIBE(CardLook, void, stickers, portrait, backgroundId);

CardLook CardLook::Usual() {
    auto portrait = New<PlayerPortraitData>();
    portrait->portraitId = ModuleControl::AnimalModule->GetDefaultAnimal();
    portrait->scale = 1;
    // The first configured background is the usual one, so that list must not be empty.
    return {{}, portrait, PlayerInfoBackgroundCfg::Instance()->ConfigList()[0]->BackgroundId};
}
CardLook CardLook::Of(const LCPlayerCustomization& row) {
    return CardLook{row.Stickers(), row.PortraitData(), row.BackgroundId()}.Sound();
}

template <class T> static Ref<T> OnTheCard(const T& thing) {
    // Changes a copy, as the look that is being checked must stay as it was.
    auto placed = New<T>(thing);
    placed->pos_x = std::clamp(thing.pos_x, -CardLook::Reach.x, CardLook::Reach.x);
    placed->pos_y = std::clamp(thing.pos_y, -CardLook::Reach.y, CardLook::Reach.y);
    placed->rotation = std::isfinite(thing.rotation) ? thing.rotation : 0;
    // A scale of 0 becomes 1, where the clamp alone would give 0.5; 500 becomes 2.
    placed->scale = thing.scale == 0 ? 1 : std::clamp(thing.scale, CardLook::Smallest, CardLook::Largest);
    return placed;
}
template <class T> static bool Knows(const string& id) { return !id.empty() && T::Instance()->HasData(id); }
CardLook CardLook::Sound() const {
    CardLook sound = Usual();
    if (Knows<PlayerInfoBackgroundCfg>(backgroundId)) sound.backgroundId = backgroundId;
    if (portrait && Knows<SceneUnitCfg>(portrait->portraitId)) {
        sound.portrait = OnTheCard(*portrait);
        // The skin comes from the configuration, whatever the row says.
        sound.portrait->skinName = SceneUnitCfg::Instance()->GetData(portrait->portraitId)->SkinName;
    }
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->StickerMaxCount;
    for (auto& sticker : stickers) {
        if (!sticker || !sticker->displaying || sticker->isPortrait || !Knows<PlayerInfoStickerCfg>(sticker->stickerId)) continue;
        // Of two equal stickers the first stays, and once the card is full the later ones are
        // dropped.
        if (sound.stickers.Count() < most &&
            !sound.stickers.Any([&](auto& other) { return other->stickerId == sticker->stickerId; }))
            sound.stickers.Add(OnTheCard(*sticker));
    }
    return sound;
}
