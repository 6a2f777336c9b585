/*
 * Drives a figure's motions on its animation state and tells others when they end or raise an
 * event. Starting a motion also files an end handler under its track number; the state's
 * completion signal later leads to that handler and then to the general listeners. Two flags
 * remember whether the current state is already hooked, so each hook must be undone before the
 * figure or its state changes and made again afterwards. The scene variant does this a little
 * later through a rebuild signal, the window variant at once during its reset.
 */
#include "animation/BaseSkCtl.h"
#include "figures/SkeletonAnimation.h"
#include "figures/SkeletonGraphic.h"
#include "frame/DriverManager.h"

// ---- tracks

Ref<TrackEntry> BaseSkCtl::SetAnimation(int trackIndex, const string& animName, bool isLoop, const Action<>& complete) {
    auto state = CurrentAnimState();
    // Set comes before the handler is filed, so when it throws for an unknown name the track keeps
    // its earlier handler. Without a state the handler is filed all the same.
    auto entry = state ? state->Set(trackIndex, animName, isLoop) : nullptr;
    SetAnimOnComplete(trackIndex, animName, complete);
    return entry;
}
// Replaces the track's record even when the new handler is empty, so the previous motion's handler
// can't run for this one. A new object is made because PlayComplete may still be running the old
// record's handler when that handler sets the next motion.
void BaseSkCtl::SetAnimOnComplete(int trackIndex, const string& animName, const Action<>& complete) {
    auto param = New<TrackParam>();
    param->animName = animName;
    param->completeHandle = complete;
    completeHandles[trackIndex] = param;
    AddCompleteHandle();
}
// Files no end handler. If the track still has a record under another name, PlayComplete stays
// silent when the queued motion ends; under the same name the old handler runs for it too.
Ref<TrackEntry> BaseSkCtl::AddAnimation(int trackIndex, const string& animName, bool isLoop, float delay) {
    auto state = CurrentAnimState();
    return state ? state->Queue(trackIndex, animName, isLoop, delay) : nullptr;
}
Ref<TrackEntry> BaseSkCtl::GetAnimation(int trackIndex) const {
    auto state = CurrentAnimState();
    return state ? state->Current(trackIndex) : nullptr;
}
void BaseSkCtl::SetEmptyAnimation(int trackIndex, float mixDuration) {
    if (auto state = CurrentAnimState()) state->SetEmpty(trackIndex, mixDuration);
}
void BaseSkCtl::ClearTrack(int trackIndex) {
    if (auto state = CurrentAnimState()) state->Clear(trackIndex);
}
void BaseSkCtl::ClearTracks() {
    if (auto state = CurrentAnimState()) state->ClearAll();
}
void BaseSkCtl::ClearTrackMix(int trackIndex) {
    if (auto entry = GetAnimation(trackIndex)) entry->mixDuration = 0;
}
void BaseSkCtl::SetMix(const string& fromName, const string& toName, float duration) {
    if (auto state = CurrentAnimState()) state->SetMix(fromName, toName, duration);
}
float BaseSkCtl::DefaultMix() const {
    auto state = CurrentAnimState();
    return state ? state->defaultMix : 0;
}
void BaseSkCtl::DefaultMix(float value) {
    if (auto state = CurrentAnimState()) state->defaultMix = value;
}

// ---- where they stand

void BaseSkCtl::GotoAndPlayTime(float time) {
    // Moves every occupied track to the same time, not just track 0.
    auto state = CurrentAnimState();
    for (int track = 0; state && track < state->TrackCount(); ++track)
        if (auto entry = state->Current(track)) entry->trackTime = time;
}
Ref<TrackEntry> BaseSkCtl::GotoTime(const Ref<TrackEntry>& entry, float time, bool skipEvents, bool stop) {
    if (!entry) return nullptr;
    entry->trackTime = time;
    if (skipEvents) entry->trackEnd = time;
    // Halts this entry alone; the figure's time scale and the other tracks are untouched.
    if (stop) entry->timeScale = 0;
    return entry;
}
// Track 0 alone gives the length, and 0 when it is empty. With a motion of 2 seconds,
// GotoAndPlayPercent(0.5) puts all tracks at 1 second and TotalFrame is 60.
float BaseSkCtl::TotalTime() const {
    auto entry = GetAnimation(0);
    return entry ? entry->animation->duration : 0;
}
// Isn't wrapped to the motion's length: a 2 second loop after 5 seconds gives 5, so CurrentFrame
// is 150 while TotalFrame stays 60.
float BaseSkCtl::CurrentTime() const {
    auto entry = GetAnimation(0);
    return entry ? entry->trackTime : 0;
}
string BaseSkCtl::AnimationName() const {
    auto entry = GetAnimation(0);
    return entry ? entry->animation->name : string();
}
float BaseSkCtl::TimeScale() const {
    auto figure = SkeletonComponent();
    return figure ? figure->timeScale : 0;
}
void BaseSkCtl::TimeScale(float value) {
    if (auto figure = SkeletonComponent()) figure->timeScale = value;
}

// ---- looks

string BaseSkCtl::InitialSkinName() const {
    auto figure = SkeletonComponent();
    return figure ? figure->initialSkinName : string();
}
void BaseSkCtl::InitialSkinName(const string& value) {
    if (auto figure = SkeletonComponent()) figure->initialSkinName = value;
}
void BaseSkCtl::ChangeSkin(const string& skin) {
    auto skeleton = CurrentSkeleton();
    // Before there is a skeleton, the name is only noted on the figure.
    if (!skeleton) return InitialSkinName(skin);
    skeleton->SetSkin(skin);    // throws for one that it lacks: then nothing has changed
    InitialSkinName(skin);
    skeleton->SetToSetupPose();
}
void BaseSkCtl::SetSkin(const Ref<SkeletonSkin>& skin) {
    auto skeleton = CurrentSkeleton();
    if (!skeleton) return;
    skeleton->SetSkin(skin);
    skeleton->SetToSetupPose();
}
bool BaseSkCtl::HasSkin(const string& skinName) const {
    auto skeleton = CurrentSkeleton();
    return skeleton && skeleton->data->FindSkin(skinName);
}
string BaseSkCtl::CurrentSkin() const {
    auto skeleton = CurrentSkeleton();
    auto skin = skeleton ? skeleton->Skin() : nullptr;
    return skin ? skin->name : string();
}
void BaseSkCtl::SetToSetupPose() {
    if (auto skeleton = CurrentSkeleton()) skeleton->SetToSetupPose();
}
void BaseSkCtl::SetBonesToSetupPose() {
    if (auto skeleton = CurrentSkeleton()) skeleton->SetBonesToSetupPose();
}
void BaseSkCtl::SetSlotsToSetupPose() {
    if (auto skeleton = CurrentSkeleton()) skeleton->SetSlotsToSetupPose();
}
void BaseSkCtl::OnUpdateImmediately() {
    auto figure = SkeletonComponent();
    if (!figure) return;
    // Each call moves the motions on by a frame's time, so a second call in the same frame
    // advances them again.
    figure->Advance(Frame::deltaTime);
    figure->UpdateMesh();
}
void BaseSkCtl::Rebuild(const Ref<SkeletonData>& asset) {
    auto figure = SkeletonComponent();
    if (!figure) return;
    // The new asset must be in place before Initialize builds from it; a null one keeps the
    // present asset.
    if (asset) figure->skeletonData = asset;
    figure->Initialize();
    SetBonesToSetupPose();
}

// ---- ends and events

Action<> BaseSkCtl::GetCompleteHandle(int trackIndex) const {
    auto param = GetTrackParam(trackIndex);
    return param ? param->completeHandle : Action<>();
}
void BaseSkCtl::AddCompleteListener(const PlayCompleteHandle& handle) {
    On_PlayCompleteHandle += handle;
    AddCompleteHandle();
}
void BaseSkCtl::AddAnimationEventListener(const SpineEventHandle& handle) {
    On_SpineEventHandle += handle;
    AddAnimationEvent();
}
void BaseSkCtl::RemoveAnimationEventListener(const SpineEventHandle& handle) {
    On_SpineEventHandle -= handle;
    // The hook goes with the last listener. Completion has no such step, because the track
    // handlers need its hook too.
    if (!On_SpineEventHandle) RemoveAnimationEvent();
}

void BaseSkCtl::AddCompleteHandle() {
    // SetAnimation comes through here each time; without the flag a second subscription would run
    // every end handler twice.
    if (std::exchange(hasRegisterCompleteEvent, true)) return;
    if (auto state = CurrentAnimState()) state->onComplete += {Weak(this), &BaseSkCtl::PlayComplete};
}
void BaseSkCtl::RemoveCompleteHandle() {
    hasRegisterCompleteEvent = false;
    if (auto state = CurrentAnimState()) state->onComplete -= {Weak(this), &BaseSkCtl::PlayComplete};
}
void BaseSkCtl::AddAnimationEvent() {
    if (std::exchange(hasRegisterAnimEvent, true)) return;
    if (auto state = CurrentAnimState()) state->onEvent += {Weak(this), &BaseSkCtl::OnAnimationEvent};
}
void BaseSkCtl::RemoveAnimationEvent() {
    hasRegisterAnimEvent = false;
    if (auto state = CurrentAnimState()) state->onEvent -= {Weak(this), &BaseSkCtl::OnAnimationEvent};
}

// Runs at the end of each round of a loop as well. A track without a record goes straight to the
// general listeners, but a name that doesn't match silences them too: with "walk" on record, an
// ending "idle" reaches nobody.
void BaseSkCtl::PlayComplete(Ref<TrackEntry> entry) {
    if (auto param = GetTrackParam(entry->trackIndex)) {
        if (param->animName != entry->animation->name) return;    // another one that was there before
        param->completeHandle();
    }
    On_PlayCompleteHandle(entry);
}
void BaseSkCtl::OnAnimationEvent(Ref<TrackEntry>, Ref<SkeletonEvent> event) {
    auto data = New<SpineEventData>();
    data->eventName = event->name;
    data->intValue = event->intValue;
    data->floatValue = event->floatValue;
    data->stringValue = event->stringValue;
    data->audioPath = event->audioPath;
    data->audioVolume = event->audioVolume;
    data->audioBalanace = event->audioBalance;
    On_SpineEventHandle(data);
}

// Must run while the old figure is still held, since the removals work on whichever state is
// current. The track handlers are dropped, the general listeners stay in their lists.
void BaseSkCtl::AnimationChangedBefore() {
    RemoveCompleteHandle();
    CleanEventListeners();
    RemoveAnimationEvent();
    OnRemoveRebuildEvent();
}
void BaseSkCtl::Destroy() {
    AnimationChangedBefore();
    On_PlayCompleteHandle = {};
    On_SpineEventHandle = {};
}

// ---- in the scene

SKAnimCtl::SKAnimCtl(const Ref<SkeletonAnimation>& figure) : skAnim(figure), meshRender(figure) {}
Ref<::SkeletonComponent> SKAnimCtl::SkeletonComponent() const { return skAnim; }
void SKAnimCtl::SkAnim(const Ref<SkeletonAnimation>& value) {
    // Giving the same figure again must not cost it its handlers.
    if (value == skAnim) return;
    AnimationChangedBefore();
    skAnim = value;
    AnimationChangedAfter();
}
void SKAnimCtl::OnPlayAnimation(const string& animName, bool isLoop, const Action<>& complete) {
    // The handler is replaced even if this motion is already playing, so its next end calls the
    // new one.
    SetAnimOnComplete(0, animName, complete);
    if (!skAnim) return;
    // Goes before the name, because setting the name starts the motion with this value.
    skAnim->loop = isLoop;
    skAnim->AnimationName(animName);
}
void SKAnimCtl::OnAddRebuildEvent() {
    if (skAnim) skAnim->onRebuild += {Weak(this), &SKAnimCtl::HandleAnimReset};
}
void SKAnimCtl::OnRemoveRebuildEvent() {
    if (skAnim) skAnim->onRebuild -= {Weak(this), &SKAnimCtl::HandleAnimReset};
}

/// The figure plays on a new state: from the end of the frame on that one is heard.
void SKAnimCtl::HandleAnimReset() {
    auto driver = DriverManager::Instance();
    if (hasRegisterCompleteEvent) {
        // Clears the flag; otherwise the delayed hook would return at once and leave the new state
        // unheard. If a motion set in the meantime hooks first, the delayed call finds the flag
        // set and adds nothing.
        RemoveCompleteHandle();
        if (driver) driver->StartOneRoutine(HookAgain(&BaseSkCtl::AddCompleteHandle));
    }
    if (hasRegisterAnimEvent) {
        RemoveAnimationEvent();
        if (driver) driver->StartOneRoutine(HookAgain(&BaseSkCtl::AddAnimationEvent));
    }
}
Routine SKAnimCtl::HookAgain(void (BaseSkCtl::*hook)()) {
    co_await EndOfFrame();
    (this->*hook)();
}

void SKAnimCtl::UpdateSortingLayer(const string& sortingLayer) {
    if (!meshRender || sortingLayer.empty()) return;
    // An unknown layer name leaves the layer as it is.
    if (auto layer = ValueOf<SortingLayer>(sortingLayer)) meshRender->sortingLayer = *layer;
}
void SKAnimCtl::UpdateSortingLayer(const string& sortingLayer, int sortingOrder) {
    UpdateSortingLayer(sortingLayer);
    UpdateSortingOrder(sortingOrder);
}
void SKAnimCtl::UpdateSortingOrder(int sortingOrder) {
    if (meshRender) meshRender->sortingOrder = sortingOrder;
}

// ---- in a window

SkGraphicCtl::SkGraphicCtl(const Ref<SkeletonGraphic>& figure) : skAnim(figure) {}
Ref<::SkeletonComponent> SkGraphicCtl::SkeletonComponent() const { return skAnim; }
void SkGraphicCtl::SkAnim(const Ref<SkeletonGraphic>& value) {
    if (value == skAnim) return;
    AnimationChangedBefore();
    // No rebuild signal to hook here, unlike in the scene; the next SetAnimation hooks completion
    // on the new figure.
    skAnim = value;
}
void SkGraphicCtl::OnPlayAnimation(const string& animName, bool isLoop, const Action<>& complete) {
    if (!skAnim) return;
    skAnim->startingAnimation = animName;
    skAnim->startingLoop = isLoop;
    SetAnimation(0, animName, isLoop, complete);
    // Clears what the earlier motion left on bones and slots. Advancing by 0 then applies the new
    // motion's first pose without moving its time, and the mesh shows it straight away.
    SetToSetupPose();
    skAnim->Advance(0);
    skAnim->UpdateMesh();
}
void SkGraphicCtl::OnResetHandle(const Ref<SkeletonData>& asset) {
    Rebuild(asset);
    // The track handlers outlive the rebuild; only the subscriptions must move to the new state,
    // and clearing the flag first lets the hook be made again.
    if (hasRegisterCompleteEvent) {
        RemoveCompleteHandle();
        AddCompleteHandle();
    }
    if (hasRegisterAnimEvent) {
        RemoveAnimationEvent();
        AddAnimationEvent();
    }
}
