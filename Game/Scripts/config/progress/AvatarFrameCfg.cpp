#include "config/progress/AvatarFrameCfg.h"

DESCRIBE(AvatarFrameVO, Object, FrameId, FrameName, Res, SourceDesc);
DESCRIBE(AvatarFrameCfg, BaseConfig);
