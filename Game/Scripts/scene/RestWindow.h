#pragma once
#include "ui/WindowOf.h"

struct Animator;
struct ItemCount;

struct RestWindowUIParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override;    // whatever has closed it: the hours have flown by
    List<Ref<ItemCount>> rewards;
    bool isToDay = false;
    Action<> onPlayEnd;
};

/// Plays the change from night to day, or back.
struct RestUIControl : BaseObject {
    void Open(Ref<RestWindowUIParam> param);
    void OnAnimationPlayEnd();    // its last frame calls it
    Ref<Animator> anim;
};

/// The sky over the harbour while the hours fly by. Behind it the island changes.
struct RestWindow : WindowOf<RestWindow, RestUIControl, RestWindowUIParam> {
    bool NeedsParam() const override { return true; }
    bool IsModal() const override { return false; }
    bool CanBackScreen() const override { return false; }
    bool IsUseTween() const override { return false; }
};
