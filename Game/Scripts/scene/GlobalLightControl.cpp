#include "scene/GlobalLightControl.h"
#include "frame/Visitor.h"
#include "graphics/Light.h"
#include "scene/DayNightModule.h"

DESCRIBE(BaseLightControl, BaseObject);
DESCRIBE(GlobalLightControl, BaseLightControl, lightsIntensity, lightIntensityCurve, dayLightIntensityCurve, lightColor, lights);
DESCRIBE(SceneLightControl, BaseObject, (materials));

void BaseLightControl::OnEnable() {
    BaseObject::OnEnable();
    if (!Visitor::IsReady()) return;
    Listen(DayNightModule->EventCenter, DayNightEventName::DayNightTimeChange, {this, &BaseLightControl::OnDayNightTimeChange});
    OnTimeChangeHandle();
}

void GlobalLightControl::OnAwake() {
    BaseLightControl::OnAwake();
    if (Visitor::IsReady()) DayNightModule->startCountingDown = true;
}
void GlobalLightControl::OnTimeChangeHandle() { UpdateByDayNightTime(DayNightModule->GetDayNightTimeClamp()); }
void GlobalLightControl::UpdateByDayNightTime(float hour) {
    const float share = hour / 24;
    for (auto& light : lights) {
        light->intensity = lightIntensityCurve.Evaluate(share) * lightsIntensity;
        light->color = lightColor.Evaluate(share);
    }
    DayNightModule->SetLightIntensity(dayLightIntensityCurve.Evaluate(share), DayNightModule->IsDay(hour));
}

void SceneLightControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(DayNightModule->OnLightIntensityChange, {this, &SceneLightControl::UpdateLightIntensity});
}
void SceneLightControl::UpdateLightIntensity(float value, bool day) {
    isDay = day;
    const float alpha = day ? 0 : 1 - value;
    for (auto& material : materials) material->SetFloat("_Alpha", alpha);
    SceneLight::Night(alpha);
    OnUpdateLightIntensity(alpha);
}
