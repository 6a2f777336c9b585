#include "tweens/TweenSequence.h"

void TweenSequence::Insert(float atPosition, const Ref<VokTweener>& tweener) {
    if (mTweens.Contains(tweener)) return;
    tweener->isSequenced = true;
    tweener->delay += atPosition;
    tweener->OnComplete({Weak(this), &TweenSequence::OnOnceFinished}, true);
    tweener->Pause();
    mTweens.Add(tweener);
}
void TweenSequence::Append(const Ref<VokTweener>& tweener) {
    if (mTweens.Contains(tweener)) return;
    Insert(lastPosition, tweener);
    lastPosition = tweener->duration + tweener->delay;
}

void TweenSequence::Play(bool forward) {
    mActive = mTweens.Count();    // before the first one plays: it may end at once
    if (mTweens.IsEmpty()) onFinished.Execute();
    for (auto& one : List(mTweens)) {
        one->UnPause();
        one->Play(forward);
    }
}
void TweenSequence::Kill() {
    for (auto& one : List(mTweens)) one->Kill();
    Clean();
}
void TweenSequence::Clear() {
    for (auto& one : mTweens) one->RemoveOnFinished({Weak(this), &TweenSequence::OnOnceFinished});
    Clean();
}
void TweenSequence::Clean() {
    mTweens.Clear();
    lastPosition = 0;
    onFinished.Clear();
}
