#pragma once
// Windows that buttons open already and nobody has written yet: each says so in one friendly sentence.
// Who writes one takes its line out; its own header is then included where it is opened.
#include "config/KeyRecords.h"
#include "ui/VokLogic.h"

struct LCUserData;

struct ComingWindow : Object {
    void Show(Ref<IUIParam> param = nullptr);
};
template <class T> struct ComingWindowOf : ComingWindow {
    static Ref<T> Instance() { return InstanceOf<T>(); }
};

/// Whose card to show.
struct PlayerInfoUIParam : Object, IUIParam {
    string wendleGameSystemId;
};

/// Another player, and his row if it is known.
struct OtherPlayerData : Object, IUIParam {
    string playerId;
    Ref<LCUserData> userData;
};

struct AvatarSelectWindow : ComingWindowOf<AvatarSelectWindow> {};
struct BlacklistWindow : ComingWindowOf<BlacklistWindow> {};
struct GuildItemHelpWindow : ComingWindowOf<GuildItemHelpWindow> {};
struct OtherPlayerWindow : ComingWindowOf<OtherPlayerWindow> {};
struct PlayerInfoWindow : ComingWindowOf<PlayerInfoWindow> {
    void Show(Ref<PlayerInfoUIParam> card = nullptr);    // of somebody else: when he can be visited
};
struct ProductionLeaderboardWindow : ComingWindowOf<ProductionLeaderboardWindow> {};
