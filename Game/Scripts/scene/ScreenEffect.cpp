/*
 * Plays colour fades that are asked for through the events of EffectModule. PlayScreenEffect picks
 * the colour, Play sets up and starts the tween, and OnPlayed reports success to whoever asked.
 * After a fade of type In the picture and IsPlayingScreenEffect stay on, until a fade of another
 * type ends.
 */
#include "scene/ScreenEffect.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(ScreenEffect, BaseObject, lightImage, light, lightCurveFadeOut, lightCurveFadeIn, lightCurveFadeInOut);

void ScreenEffect::OnStart() {
    BaseObject::OnStart();
    EffectModule->screenEffect = this;
}
void ScreenEffect::OnEnable() {
    BaseObject::OnEnable();
    Listen(EffectModule->EffectEvent, EffectEventName::OnScreenEffect, {this, &ScreenEffect::PlayScreenEffect});
}

void ScreenEffect::PlayScreenEffect(Ref<PlayEffectData> data) {
    EffectModule->IsPlayingScreenEffect = true;
    switch (data->screenEffectPlayType) {
    case ScreenEffectPlayType::Black: lightImage->to = Color(0, 0, 0); break;
    case ScreenEffectPlayType::White: lightImage->to = Color(1, 1, 1); break;
    case ScreenEffectPlayType::Teal:
        lightImage->to = *Color::Parse("#14303C");
        break;    // as the dots and rings that close the screen
    default:
        EffectModule->IsPlayingScreenEffect = light->entity->IsActive();    // what is shown already goes on
        return data->ActionFail();
    }
    // Same colour without opacity, so that only the alpha changes during the fade.
    lightImage->from = lightImage->to.WithAlpha(0);
    Play(data);
}

// Every mode except In and Out gets the curve for both.
const Curve& ScreenEffect::CurveOf(LightCurveFadeType mode) const {
    return mode == LightCurveFadeType::In    ? lightCurveFadeIn
           : mode == LightCurveFadeType::Out ? lightCurveFadeOut
                                             : lightCurveFadeInOut;
}

void ScreenEffect::Play(const Ref<PlayEffectData>& data) {
    // Only one effect is kept. One that is interrupted still gets its success call below, so its
    // caller does not wait forever.
    const auto earlier = std::exchange(playingEffectData, data);
    if (earlier)
        LogError("之前的动效被打断！{0}.{1} => {2}.{3}", earlier->screenEffectPlayType, earlier->lightCurveFadeType,
            data->screenEffectPlayType, data->lightCurveFadeType);
    Log("CheckPlayValue: {0}", data->lightCurveFadeType);
    lightImage->animationCurve = CurveOf(data->lightCurveFadeType);
    lightImage->duration = data->duration;
    lightImage->delay = data->delay;
    light->entity->SetActive(true);
    light->SetupToBeginning();
    light->SetOnFinished({this, &ScreenEffect::OnPlayed});
    light->PlayForward();
    if (earlier) earlier->ActionSuccess();    // last: it may start the next one
}

void ScreenEffect::OnPlayed() {
    // Cleared before ActionSuccess, which may start another effect: that one must not find this
    // one still playing, nor lose its own finish handler.
    const auto played = std::exchange(playingEffectData, nullptr);
    light->RemoveAllOnFinished();
    if (!played) return;
    if (played->lightCurveFadeType != LightCurveFadeType::In) {
        light->entity->SetActive(false);
        Log("PlayTweenEffect: {0}", false);
        EffectModule->IsPlayingScreenEffect = false;
    }
    played->ActionSuccess();
}
