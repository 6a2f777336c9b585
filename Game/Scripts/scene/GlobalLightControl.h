#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Light;
struct Material;

/// Follows the island's clock.
struct BaseLightControl : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnTimeChangeHandle() {}
    void OnDayNightTimeChange() { OnTimeChangeHandle(); }
};

/// The sun and the moon of the island: their colour at each hour, the way shadows fall, and how light it is, which others follow.
/// With it the clock begins to run.
struct GlobalLightControl : BaseLightControl {
    void OnAwake() override;
    void OnTimeChangeHandle() override;
    void UpdateByDayNightTime(float hour);

    float lightsIntensity = 1;
    Curve lightIntensityCurve, dayLightIntensityCurve;    // over a day, 0 to 1
    Gradient lightColor;
    List<Ref<Light>> lights;
    Ref<Entity> shadowLightsRotate;    // looks where the shadows fall: from -45 degrees to 45, by day and again by night
};

/// Lets windows and lamps glow when it gets dark.
struct SceneLightControl : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnUpdateLightIntensity(float alpha) {}
    void UpdateLightIntensity(float value, bool day);
    bool isDay = true;
    List<Ref<Material>> materials;    // that have a value "_Alpha" of their own
};

/// Lets all pictures below it come out with the night, and go with it.
struct SceneLightRendererControl : SceneLightControl {
    void OnUpdateLightIntensity(float alpha) override;
};
