#pragma once
#include "tweens/VokTweener.h"

/// Tweeners on one timeline, played there and back as one. Each begins after its own delay.
struct TweenSequence : Object {
    void Insert(float atPosition, const Ref<VokTweener>& tweener);
    void Insert(const Ref<VokTweener>& tweener) { Insert(0, tweener); }
    void Append(const Ref<VokTweener>& tweener);    // when the one that was appended last ends

    void Play(bool forward = true);
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Stop(bool resetToBegining = false) {
        for (auto& one : List(mTweens)) one->Stop(resetToBegining);
    }
    void Toggle() {
        for (auto& one : List(mTweens)) one->Toggle();
    }
    void SetupToBeginning() {
        for (auto& one : List(mTweens)) one->SetupToBeginning();
    }
    void SetupToEnd() {
        for (auto& one : List(mTweens)) one->SetupToEnd();
    }
    void Kill();
    void Clear();    // they go on without it
    void Clean();
    const List<Ref<VokTweener>>& GetTweeners() const { return mTweens; }

    // Called once all have ended for the first time
    void SetOnFinished(const Action<>& callback) { onFinished.Set(callback); }
    void OnComplete(const Action<>& callback) { onFinished.Set(callback); }
    void AddOnFinished(const Action<>& callback) { onFinished.Add(callback); }
    void RemoveOnFinished(const Action<>& callback) { onFinished.Remove(callback); }
    void RemoveAllOnFinished() { onFinished.Clear(); }

    List<Ref<VokTweener>> mTweens;
    int mActive = 0;           // still running
    float lastPosition = 0;    // seconds
    EventDelegates onFinished;
private:
    void OnOnceFinished() {
        if (--mActive == 0) onFinished.Execute();
    }
};
