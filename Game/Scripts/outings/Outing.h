#pragma once

struct BaseGamePopupWindow;
struct IUIParam;

/// Somewhere else than the player's own town: a race, the sea, another island. He is at one place at a time.
struct Outing {
    static void GoTo(Outing place);    // from wherever he is
    static void GoHome();              // also when the place's window closes
    static void Forget();              // he has left the town for good: there is nothing to come home to
    static bool IsAway();              // the town is out of sight
    static const string& Music();

    Ref<Entity> scene;                  // in the town's stead, and gone afterwards. None: it is the town's own
    string music;                       // none: the town's
    Ref<VokView> view;                  // none: the town's
    Ref<BaseGamePopupWindow> window;    // lies over it
    Ref<IUIParam> param;                // what the window is opened with
    Action<> onLeft;                    // he is at home, or at the next place; never after Forget
};
