#pragma once
#include "ui/VokLogic.h"

/// How a screen opens (forward) and closes. It says COMPLETE when it has ended, also when it was cut short by Finish.
struct BaseUIMotion : EventDispatcher {
    virtual void OnPlayHandle(bool forward) {}
    virtual void OnStopHandle() {}

    void SetAsset(Ref<VokComponent> component) { _component = component; }
    Ref<VokComponent> Content() const { return _component; }
    bool IsRunning() const { return _running; }
    void Play(bool forward);
    void Stop();    // in silence
    void Finish();
    void Complete() { DispatchEvent(EventName::COMPLETE); }
    void Clear() { _component = nullptr; }
    void Destroy() { Clear(); }
protected:
    Ref<VokComponent> _component;
    bool _running = false;
};

/// Alpha, in half a second.
struct FadeUIMotion : BaseUIMotion {
    void OnPlayHandle(bool forward) override;
    void OnStopHandle() override;
};
/// From above the screen, and away below it.
struct FallUIMotion : BaseUIMotion {
    explicit FallUIMotion(float duration) : _duration(duration) {}
    void OnPlayHandle(bool forward) override;
    void OnStopHandle() override;
    float _duration;
};
/// Grows out of its middle.
struct PopUpUIMotion : BaseUIMotion {
    explicit PopUpUIMotion(float duration) : _duration(duration) {}
    void OnPlayHandle(bool forward) override;
    void OnStopHandle() override;
    float _duration;
};
