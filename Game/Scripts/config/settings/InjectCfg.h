#pragma once
#include "config/CSVConfig.h"

ENUM(InjectType, none, prefab);
ENUM(InjectFollowType, None, FollowPoint, FollowOwner, FollowPointOutToOwner);
ENUM(InjectRotateWithDirType, None, FollowSpeed, RevSpeed);
ENUM(InjectDeadType, none, deadByTime, deadByDistance);

/// Something that a friend throws, or that bursts out of a click.
struct InjectVO : Object {
    string GetInjectPath() const;
    Ref<Entity> InjectPrefab() const;
    string InjectId;
    ::InjectType InjectType = ::InjectType::none;
    string FileName, ShootAudioId;
    ::InjectFollowType InjectFollowType = ::InjectFollowType::None;
    ::InjectRotateWithDirType InjectRotateWithDirType = ::InjectRotateWithDirType::None;
    float SpeedX = 0, SpeedY = 0, SpeedZ = 0;
    InjectDeadType DeadType = InjectDeadType::none;
    string DeadParam;                 // seconds, or a way
    bool LinkAnimationEnd = false;    // it ends with its owner's motion
    float OffsetZ = 0;
    bool NextFrameShoot = false;
};
struct InjectCfg : CSVConfig<InjectVO, InjectCfg> {
    static constexpr const char* File = "Config/Inject";
};
