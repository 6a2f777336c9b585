#include "scene/GlobalLightControl.h"
#include "frame/Visitor.h"
#include "graphics/Light.h"
#include "progress/ObjectStateModule.h"
#include "scene/DayNightModule.h"
#include "util/VokRendererGroup.h"

DESCRIBE(BaseLightControl, BaseObject);
DESCRIBE(GlobalLightControl, BaseLightControl, lightsIntensity, lightIntensityCurve, dayLightIntensityCurve, lightColor, lights,
    (shadowLightsRotate));
DESCRIBE(SceneLightControl, BaseObject, (materials));
DESCRIBE(SceneLightRendererControl, SceneLightControl);

constexpr const char* PartyFire = "LevelScene_GridSystem_P_P_晚会篝火";

void BaseLightControl::OnEnable() {
    BaseObject::OnEnable();
    if (!Visitor::IsReady()) return;
    Listen(DayNightModule->EventCenter, DayNightEventName::DayNightTimeChange, {this, &BaseLightControl::OnDayNightTimeChange});
    OnTimeChangeHandle();
}

void GlobalLightControl::OnAwake() {
    BaseLightControl::OnAwake();
    if (!Visitor::IsReady() || DayNightModule->startCountingDown) return;
    DayNightModule->Init();    // so that the clouds before the island have the colour of its hour
    DayNightModule->startCountingDown = true;
}
void GlobalLightControl::OnTimeChangeHandle() { UpdateByDayNightTime(DayNightModule->GetDayNightTimeClamp()); }

/// Shadows are painted on the ground, towards the east. They are short when the sun stands high, and turn with it.
/// Before it sets they get long and violet. Where it gives way to the moon there are none, so that nobody sees them jump.
static void CastShadows(float degrees, bool isDay) {
    constexpr float Longest = 1.8f;
    const float turn = glm::radians(degrees), height = std::cos(2 * turn);
    const float strength = isDay ? std::min(1.0f, 14 * height) : 0.75f * std::min(1.0f, 3 * height);
    const float evening = isDay && degrees > 0 ? strength * std::max(0.0f, 1 - 2 * height) : 0;
    Material::Globals().SetVector(
        "_Sun", {Lerp(0.3f, -0.15f, height) + Longest * evening, -0.22f * std::sin(4 * turn), evening, strength});
}

void GlobalLightControl::UpdateByDayNightTime(float hour) {
    const bool isDay = DayNightModule->IsDay(hour);
    const float halfDay = (hour - 6) / 12, way = Clamp01(halfDay < 0 ? halfDay + 1 : halfDay > 1 ? halfDay - 1 : halfDay);
    const float turn = way * 90 - 45;
    if (shadowLightsRotate) shadowLightsRotate->localRotation = {0, turn, 0};
    CastShadows(turn, isDay);
    const float share = hour / 24;
    for (auto& light : lights) {
        light->intensity = lightIntensityCurve.Evaluate(share) * lightsIntensity;
        light->color = lightColor.Evaluate(share);
    }
    DayNightModule->SetLightIntensity(dayLightIntensityCurve.Evaluate(share), isDay);
    if (isDay && ObjectStateModule->GetState(PartyFire) == 1)
        ObjectStateModule->ChangeState(PartyFire, 0);    // it goes out in the morning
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
void SceneLightRendererControl::OnUpdateLightIntensity(float alpha) { GetOrAdd<VokRendererGroup>()->SetAlpha(alpha); }
