/*
 * Builds the resource path of an inject from its type and file name, and loads a template for the
 * prefab type alone.
 */
#include "config/settings/InjectCfg.h"
#include "resources/Resources.h"

DESCRIBE(InjectVO, Object, InjectId, InjectType, FileName, ShootAudioId, InjectFollowType, InjectRotateWithDirType, SpeedX,
    SpeedY, SpeedZ, DeadType, DeadParam, LinkAnimationEnd, OffsetZ, NextFrameShoot);
DESCRIBE(InjectCfg, BaseConfig);

string InjectVO::GetInjectPath() const {
    // For none this is a bare folder, so a filled path doesn't mean that there is something to
    // load.
    return InjectType == ::InjectType::none     ? "Prefabs/Inject/"
           : InjectType == ::InjectType::prefab ? "Prefabs/Inject/Prefab/" + FileName
                                                : string();
}
Ref<Entity> InjectVO::InjectPrefab() const {
    return InjectType == ::InjectType::prefab ? LoadTemplate(GetInjectPath()) : nullptr;
}
