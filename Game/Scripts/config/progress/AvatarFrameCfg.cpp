/*
 * Loads a frame's picture by the name in Res; without one there is none.
 */
#include "config/progress/AvatarFrameCfg.h"
#include "graphics/Sprite.h"

DESCRIBE(AvatarFrameVO, Object, FrameId, FrameName, Res, SourceDesc);
DESCRIBE(AvatarFrameCfg, BaseConfig);

Ref<Sprite> AvatarFrameVO::GetFrameImage() const { return Res.empty() ? nullptr : Load<Sprite>("Icon/AvatarFrame/" + Res); }
