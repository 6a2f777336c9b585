#pragma once
#include "pools/CachePool.h"
#include "tweens/VokTweener.h"

struct AudioSource;

/// One sound; it is back in its pool as soon as that has ended.
struct PlayAudio : PoolObject {
    Ref<AudioSource> Play(const string& path, float volume, float pitch, Action<> onPlayEnd = {});
    void Update() override;
    Action<> onPlayEnd;
    Ref<::AudioSource> audioSource;
private:
    double lastOpenTime = 0;
};

/// Leads a number to whoever wants it.
struct NumberTweener : VokTweener {
    static Ref<NumberTweener> Begin(const Ref<Entity>& object, float duration, float from, float to, Action<float> step);
    void OnUpdate(float factor, bool) override { step(VokTweenMath::GetValueFromFactor(from, to, factor)); }
    float from = 0, to = 0;
    Action<float> step;
};

/// A number on its way from one value to another, from a pool.
struct VokTweenObject : PoolObject {
    void SetPlay(float duration, float from, float to, Action<float> tweenUpdate);
    void PlayInit();
    void PlayInit(Ref<VokTweener> tweener);
    void Kill();
    void SetIgnoreTimeScale(bool value);
    Ref<VokTweener> GetTweener() const { return vokTweener; }

    Ref<VokTweener> vokTweener;
    bool ignoreTimeScale = true;
    float duration = 0, from = 0, to = 0;
    Action<float> tweenUpdate;
private:
    void OnPlayEnd();
};
