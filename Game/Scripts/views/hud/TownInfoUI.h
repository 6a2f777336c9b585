#pragma once
#include "modules/ModuleControl.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

/// How much friends like it here; more of it flies in from the middle of the screen.
struct LivabilityUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> livabilityLabel;
private:
    void OnLivabilityChange();
    int lastLivability = -1;
};

/// Moves with the town's hours.
struct BaseDayNightEffect : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnDayNightTimeChange() {}
private:
    void OnLight(float, bool) { OnDayNightTimeChange(); }
};
/// Sun and moon on a strip that passes by once in half a day; then they change places, and it begins anew.
struct DayNightInfoUI : BaseDayNightEffect {
    void OnDayNightTimeChange() override;
    Ref<Entity> offsetTransform;
    float maxOffsetY = 32.5f;
    Ref<Entity> day, night;
};
struct DayNightOffsetY : BaseDayNightEffect {
    void OnDayNightTimeChange() override;
    float from = 0, to = 0;
    Ref<Entity> offsetTransform;
    Curve animationCurve;
};

/// The player's level and the way to the next one.
struct UserInfo_SceneUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateUserInfo();
    Ref<LocalizationLabel> levelLabel;
    Ref<Image> expImage;
    float idleTime = 1;    // seconds in which the gain is still on its way
private:
    Routine UpdateLater();
    void OnGain() { StartRoutine(UpdateLater()); }
};

/// The version of the game.
struct BuildVerShow : BaseObject {
    void OnStart() override;
    Ref<LocalizationLabel> showUI;
private:
    void Show();
};
