#pragma once

struct LCUserData;
enum class PlayerInfoType : int;

/// A page of a player's card: it shows whom it is given.
struct IPlayerInfoView {
    virtual ~IPlayerInfoView() = default;
    virtual void OnInit(const Ref<LCUserData>& user, PlayerInfoType type) = 0;
};
