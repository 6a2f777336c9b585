/*
 * Tells how an item of the profile is obtained: its name, its picture and a sentence about its
 * source. Open gets these three from OriginOf, which picks the configuration table by the item's
 * type, and puts them into the labels and the icon.
 */
#include "player/profile/PlayerInfoItemSourceWindow.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(PlayerInfoItemSourceUIControl, BaseObject, headerLabel, sourceLabel, icon, iconBg, itemIconSize, bgIconSize);

namespace {
struct Origin {
    string name, source;
    Ref<Sprite> picture;
};
}    // namespace

// The id has to belong to the given type, since each type looks it up in a table of its own.
static Origin OriginOf(PlayerInfoItemSourceType type, const string& id) {
    switch (type) {
    case PlayerInfoItemSourceType::Sticker: {
        const auto row = PlayerInfoStickerCfg::Instance()->GetData(id);
        return {row->StickerName, row->SourceDesc, row->GetIcon(id)};
    }
    case PlayerInfoItemSourceType::Background: {
        const auto row = PlayerInfoBackgroundCfg::Instance()->GetData(id);
        return {row->BackgroundName, row->SourceDesc, row->GetIcon()};
    }
    // An avatar's sentence is built here from the animal's name, where the other types read theirs
    // from the row.
    case PlayerInfoItemSourceType::Avatar: {
        const auto row = TumbroAvatarCfg::Instance()->GetData(id);
        return {row->AvatarName, Format(Localized("解锁动物 {0} 后获得"), row->AvatarName), row->GetAvatarImage()};
    }
    case PlayerInfoItemSourceType::AvatarFrame: {
        const auto row = AvatarFrameCfg::Instance()->GetData(id);
        return {row->FrameName, row->SourceDesc, row->GetFrameImage()};
    }
    // None and Portrait end here, with empty texts and no picture.
    default: return {};
    }
}
void PlayerInfoItemSourceUIControl::Open(Ref<PlayerInfoItemSourceUIParam> param) {
    const Origin origin = OriginOf(param->sourceType, param->itemId);
    headerLabel->ChangeText(origin.name);
    // By default a background gets a wide frame of 535 by 235, the other types a square of 200 by
    // 200.
    iconBg->rect->Size(param->sourceType == PlayerInfoItemSourceType::Background ? bgIconSize : itemIconSize);
    icon->sprite = origin.picture;
    sourceLabel->ChangeText(origin.source);
}
