#pragma once
#include "config/animals/RankType.h"
#include "online/BaseVokLCObject.h"

struct AnimData;

ENUM(UserType, Player, AI);
NAMES(ParticipateAnimalKey, UserName, WendleGameSystemUserId, UserType, OverlayIntegralValue, AnimalTeam);

/// A team, as the scoreboard shows it and as other players meet it.
struct ParticipateInfo : Object {
    string avatar, avatarFrame, playerName;
    int integral = 0;    // points
    ::RankType rankType = ::RankType::None;
    Dictionary<string, Ref<AnimData>> animalInfo;    // in the order in which they run
};

/// A team that waits at the services for others to race against it.
struct LCParticipateAnimal : BaseVokLCObject {
    LCParticipateAnimal() : BaseVokLCObject(LCClassName::ParticipateAnimal) {}

    COLUMNS(string, UserName, WendleGameSystemUserId);
    ::UserType UserType() const { return GetEnum<::UserType>(ParticipateAnimalKey::UserType); }
    int OverlayIntegralValue() const { return GetJsonObject<int>(ParticipateAnimalKey::OverlayIntegralValue); }
    void OverlayIntegralValue(int value) { SetJsonObject(ParticipateAnimalKey::OverlayIntegralValue, value); }
    Ref<ParticipateInfo> AnimalTeam() const;    // only what can be true; none if it does not read, or nobody is in it
    void AnimalTeam(const Ref<ParticipateInfo>& team) { SetJsonObject(ParticipateAnimalKey::AnimalTeam, team); }
    ::RankType RankType() const;
private:
    mutable Ref<ParticipateInfo> team;
    mutable string teamText;    // what it was read from
};
