#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Light; struct Material;

/// Follows the island's clock.
struct BaseLightControl : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnTimeChangeHandle() {}
    void OnDayNightTimeChange() { OnTimeChangeHandle(); }
};

/// The sun of the island: its colour at each hour, and how light it is, which others follow. With it the clock begins to run.
struct GlobalLightControl : BaseLightControl {
    void OnAwake() override;
    void OnTimeChangeHandle() override;
    void UpdateByDayNightTime(float hour);

    float lightsIntensity = 1;
    Curve lightIntensityCurve, dayLightIntensityCurve;       // over a day, 0 to 1
    Gradient lightColor;
    List<Ref<Light>> lights;
};

/// Lets windows and lamps glow when it gets dark.
struct SceneLightControl : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void OnUpdateLightIntensity(float alpha) {}
    void UpdateLightIntensity(float value, bool day);
    bool isDay = true;
    List<Ref<Material>> materials;                           // that have a value "_Alpha" of their own
};
