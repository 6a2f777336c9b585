/*
 * Colours materials, pictures and parts of windows by the time of day, and turns the hands of a
 * clock. On being enabled they begin to listen to DayNightModule, save for a UIDayNightBG that is
 * coloured once on opening. A gradient is read either at the value sent along, in the chosen half
 * of the day, or at the share of the whole day that has passed.
 */
#include "scene/DayNightColors.h"
#include "graphics/Renderer.h"
#include "scene/DayNightModule.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(BaseSceneDayNightColor, BaseObject, gradient, (isDay), (allCheck));
DESCRIBE(SceneDayNightColorMaterial, BaseSceneDayNightColor, material, (hdrSize));
DESCRIBE(SceneDayNightColorSetKeyMaterial, SceneDayNightColorMaterial, colorKey);
DESCRIBE(SceneDayNightBG, BaseSceneDayNightColor, (spriteRenderer));
DESCRIBE(UIDayNightCountainer, Object, (image), (text), gradient);
DESCRIBE(UIDayNightBG, BaseObject, uiDayNightCountainers, (isDay), (allCheck), (checkOnenable));
DESCRIBE(SceneClock, BaseObject, minuteHand, hourHand, (minuteAngle), (hourAngle));

void BaseSceneDayNightColor::OnEnable() {
    BaseObject::OnEnable();
    Listen(DayNightModule->OnLightIntensityChange, {this, &BaseSceneDayNightColor::UpdateLightIntensity});
}
void BaseSceneDayNightColor::UpdateLightIntensity(float value, bool day) {
    // By the whole day, 6 o'clock is 360 of 1440 minutes, so the gradient is read at 0.25.
    if (allCheck) SetColor(gradient.Evaluate(DayNightModule->DayTimeM() / DayNightModule->MinutesOfDay));
    else if (day == isDay) SetColor(gradient.Evaluate(value));
}

/// All that wear the material are drawn anew when it changes: only for a colour that is another one to the eye.
void SceneDayNightColorMaterial::SetColor(Color color) {
    const Color before = material->GetColor(ColorKey()), now = color * hdrSize;
    // 0.008 is about two steps of 255. The comparison is with what the material holds now, so
    // small changes add up until they are drawn.
    const auto differs = [](float a, float b) { return std::abs(a - b) > 0.008f; };
    if (differs(now.r, before.r) || differs(now.g, before.g) || differs(now.b, before.b) || differs(now.a, before.a))
        material->SetColor(ColorKey(), now);
}

void SceneDayNightBG::OnAwake() {
    BaseSceneDayNightColor::OnAwake();
    if (!spriteRenderer) spriteRenderer = GetComponent<SpriteRenderer>();
}
void SceneDayNightBG::SetColor(Color color) {
    if (spriteRenderer) spriteRenderer->color = color;
}

void UIDayNightBG::OnEnable() {
    BaseObject::OnEnable();
    if (!checkOnenable) return Listen(DayNightModule->OnLightIntensityChange, {this, &UIDayNightBG::UpdateLightIntensity});
    const float hour = DayNightModule->GetDayNightTimeClamp();
    Log("进入游戏切屏动效时间：{0}", hour);
    // Here the value is the share of the day, not the light: 18 o'clock gives 0.75, with allCheck
    // or without.
    UpdateLightIntensity(hour / 24, DayNightModule->IsDay(hour));
}
void UIDayNightBG::UpdateLightIntensity(float value, bool day) {
    if (!allCheck && day != isDay) return;
    const float place = allCheck ? DayNightModule->DayTimeM() / DayNightModule->MinutesOfDay : value;
    for (auto& part : uiDayNightCountainers) {
        const Color color = part->gradient.Evaluate(place);
        // A part with a text but no image keeps image null, so the object's own picture isn't
        // coloured by mistake.
        const auto image = part->image || part->text ? part->image : GetComponent<Graphic>();
        if (image) image->color = color;
        if (part->text) part->text->ChangeColor(color);
    }
}

void SceneClock::OnEnable() {
    BaseObject::OnEnable();
    // Puts the hands in place at once; they glide just for later changes.
    Reset();
    Listen(DayNightModule->EventCenter, DayNightEventName::DayNightTimeChange, {this, &SceneClock::OnDayNightTimeChange});
}
void SceneClock::Turn(float seconds) {
    constexpr float Tilt = 30;    // while they turn, they lie on a face that leans back
    const float minutes = DayNightModule->DayTimeM();
    // At 150 minutes the minute hand gets 30 * 6 = 180 degrees and the hour hand 2.5 * 30 = 75,
    // both negated to turn clockwise. The hour hand makes two rounds in a day.
    for (auto& [hand, angle] :
        {std::pair(minuteHand, std::fmod(minutes, 60.0f) * minuteAngle), std::pair(hourHand, minutes / 60 * hourAngle)}) {
        if (seconds > 0) TweenToShortCutExtensions::TweenLocalRotateTo(hand, seconds, {Tilt, 0, -angle});
        else hand->localRotation = {0, 0, -angle};
    }
}
