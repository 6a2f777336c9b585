/*
 * Turns the names in the player card's tables into pictures and colours. Avatars and stickers can
 * borrow a friend's icon from SceneUnitCfg; other pictures are loaded by name from the folder of
 * their kind.
 */
#include "config/progress/PlayerInfoCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "ui/UIColorSettings.h"

DESCRIBE(TumbroAvatarVO, Object, AvatarId, AvatarImage, AvatarName, AvatarDesc, LinkSceneUnitId);
DESCRIBE(TumbroAvatarCfg, BaseConfig);
DESCRIBE(PlayerInfoBackgroundVO, Object, BackgroundId, BackgroundName, Res, BottomColor, SourceDesc);
DESCRIBE(PlayerInfoBackgroundCfg, BaseConfig);
DESCRIBE(PlayerInfoStickerVO, Object, StickerId, StickerName, Res, SourceDesc);
DESCRIBE(PlayerInfoStickerCfg, BaseConfig);
DESCRIBE(PlayerInfoCareerVO, Object, CareerId, CareerName, StatisticsKey);
DESCRIBE(PlayerInfoCareerCfg, BaseConfig);

// An empty name gives null instead of a load of the bare folder.
static Ref<Sprite> Picture(const char* folder, const string& name) {
    return name.empty() ? nullptr : Load<Sprite>(folder + name);
}

Ref<Sprite> TumbroAvatarVO::GetAvatarImage() const {
    // A linked friend wins, and AvatarImage is then not looked at.
    return LinkSceneUnitId.empty() ? Picture("Icon/HeadImage/", AvatarImage)
                                   : SceneUnitCfg::Instance()->GetData(LinkSceneUnitId)->GetIcon();
}
Ref<Sprite> PlayerInfoBackgroundVO::GetIcon() const { return Picture("Icon/PlayerInfo/Background/", Res); }
Color PlayerInfoBackgroundVO::GetBottomColor() const { return UIColorSettings::GetColorByHex(BottomColor); }
Ref<Sprite> PlayerInfoStickerVO::GetIcon(const string& stickerId) const {
    const auto units = SceneUnitCfg::Instance();
    // The id may belong to no friend, so HasData comes before GetData; a friend without an icon
    // still falls back to Res.
    const auto friendly = units->HasData(stickerId) ? units->GetData(stickerId)->GetIcon() : nullptr;
    return friendly ? friendly : Picture("Icon/PlayerInfo/Sticker/", Res);
}
