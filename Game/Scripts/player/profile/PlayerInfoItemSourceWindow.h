#pragma once
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;

ENUM(PlayerInfoItemSourceType, None, Sticker, Background, Portrait, Avatar, AvatarFrame);

struct PlayerInfoItemSourceUIParam : Object, IUIParam {
    PlayerInfoItemSourceType sourceType = PlayerInfoItemSourceType::None;
    string itemId;
};
struct PlayerInfoItemSourceUIControl : BaseObject {
    void Open(Ref<PlayerInfoItemSourceUIParam> param);
    Ref<LocalizationLabel> headerLabel, sourceLabel;
    Ref<Image> icon;
    Ref<Entity> iconBg;
    Vector2 itemIconSize{200, 200}, bgIconSize{535, 235};
};
/// Where a sticker, a background, a face or a frame comes from that the player hasn't got yet.
struct PlayerInfoItemSourceWindow
    : WindowOf<PlayerInfoItemSourceWindow, PlayerInfoItemSourceUIControl, PlayerInfoItemSourceUIParam> {
    bool NeedsParam() const override { return true; }
};
