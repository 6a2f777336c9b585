/*
 * Plays and adjusts figures through one controller for each skeleton component, kept in a table. A
 * static call finds or makes the component's SpineEntity and forwards to the controller inside it,
 * which is chosen by whether the figure stands in the scene or in a window. A null or unsupported
 * component yields no controller, and the call then does nothing or returns a neutral value.
 * Queries about names, events and bounds read the skeleton or its data without a controller.
 * SpineController and SkAnimData make entities outside the table, which Remove and Clear do not
 * reach.
 */
#include "animation/SpineAnimControl.h"
#include "figures/SkeletonAnimation.h"
#include "figures/SkeletonGraphic.h"

DESCRIBE(SpineController, Component, (controlTarget));
DESCRIBE(SkAnimData, Object, (target), (spineTarget), anims);
DESCRIBE(AnimatorEventData, Object, eventName, action);
DESCRIBE(AnimatorEvent, BaseObject, actionEvents, SendEvent);

// ---- controllers

SpineEntity::SpineEntity(const Ref<Component>& target) : idle(New<BaseSkCtl>()) {
    auto figure = As<::SkeletonComponent>(target);
    // Another component of the same object will do as well. If no figure is found, _spineCtl stays
    // empty, and calls made through the entity land on the idle controller.
    if (!figure && target) figure = target->GetComponent<::SkeletonComponent>();
    if (auto inScene = As<SkeletonAnimation>(figure)) _spineCtl = New<SKAnimCtl>(inScene);
    else if (auto inWindow = As<SkeletonGraphic>(figure)) _spineCtl = New<SkGraphicCtl>(inWindow);
    else LogError("SpineEntity不支持该组件:{0}", target ? target->entity->Path() : "null");
}

using ControllerTable = Dictionary<Ref<SkeletonComponent>, Ref<SpineEntity>>;
static PerGame<ControllerTable> animCtlTable;

static Ref<BaseSkCtl> CtlOf(const Ref<SkeletonComponent>& skAnim) {
    // An entity can exist without a controller, when its component is of an unsupported kind, so
    // callers have to check the result too.
    auto entity = SpineAnimControl::GetOrCreateAnimCtl(skAnim);
    return entity ? entity->Controller() : nullptr;
}

Ref<SpineEntity> SpineAnimControl::GetOrCreateAnimCtl(const Ref<SkeletonComponent>& skAnim) {
    if (!skAnim) return nullptr;
    auto& table = animCtlTable.Get();
    if (auto* known = table.Find(skAnim)) return *known;
    // Entries whose component is gone are cleared out only when a new figure comes in; a hit above
    // does not pay for this pass.
    for (auto& figure : table.Keys())
        if (!figure) Remove(figure);    // whose owners went without a word
    // An unsupported component is stored as well, so its error is logged when the entry is made
    // and not at each call.
    return table[skAnim] = New<SpineEntity>(As<Component>(skAnim));
}
void SpineAnimControl::Remove(const Ref<SkeletonComponent>& skAnim) {
    auto entity = animCtlTable.Get().Get(skAnim);
    if (!entity) return;
    // The controller is destroyed before its entry goes. The next request for this figure builds a
    // new one.
    entity->Destroy();
    animCtlTable.Get().Remove(skAnim);
}
void SpineAnimControl::Clear() {
    for (auto& figure : animCtlTable.Get().Keys()) Remove(figure);
}

// ---- playing

bool SpineAnimControl::PlayAnimation(
    const Ref<SkeletonComponent>& skAnim, const string& animName, bool isLoop, const Action<>& complete) {
    auto ctl = CtlOf(skAnim);
    // The check stands before the call, so a refused request leaves the loop flag and the
    // completion action of the running motion as they were.
    if (!ctl || ctl->AnimationName() == animName) return false;
    ctl->OnPlayAnimation(animName, isLoop, complete);
    return true;
}
bool SpineAnimControl::PlayAnimation(
    const Ref<SkeletonComponent>& skAnim, int trackIndex, const string& animName, bool isLoop, const Action<>& complete) {
    auto ctl = CtlOf(skAnim);
    // trackIndex plays no part in this test: with "wave" on track 0, asking for "wave" on track 4
    // is refused as well.
    if (!ctl || ctl->AnimationName() == animName) return false;
    ctl->SetAnimation(trackIndex, animName, isLoop, complete);
    return true;
}
void SpineAnimControl::ReloadAnimation(const Ref<SkeletonComponent>& skAnim, const Ref<SkeletonData>& asset) {
    if (auto ctl = CtlOf(skAnim)) ctl->OnResetHandle(asset);
}
void SpineAnimControl::UpdateAnimationImmediately(const Ref<SkeletonComponent>& skAnim) {
    if (auto ctl = CtlOf(skAnim)) ctl->OnUpdateImmediately();
}
void SpineAnimControl::ClearTrack(const Ref<SkeletonComponent>& skAnim, int trackIndex) {
    if (auto ctl = CtlOf(skAnim)) ctl->ClearTrack(trackIndex);
}
void SpineAnimControl::ClearTracks(const Ref<SkeletonComponent>& skAnim) {
    if (auto ctl = CtlOf(skAnim)) ctl->ClearTracks();
}
float SpineAnimControl::GetDefaultMix(const Ref<SkeletonComponent>& skAnim) {
    auto ctl = CtlOf(skAnim);
    // Zero is also the answer when there is no controller, so it does not prove that a figure has
    // a mix of zero.
    return ctl ? ctl->DefaultMix() : 0;
}
void SpineAnimControl::SetDefaultMix(const Ref<SkeletonComponent>& skAnim, float duration) {
    if (auto ctl = CtlOf(skAnim)) ctl->DefaultMix(duration);
}
void SpineAnimControl::ChangeSkin(const Ref<SkeletonComponent>& skAnim, const string& skin) {
    if (auto ctl = CtlOf(skAnim)) ctl->ChangeSkin(skin);
}
void SpineAnimControl::SetMix(
    const Ref<SkeletonComponent>& skAnim, const string& fromName, const string& toName, float duration) {
    if (auto ctl = CtlOf(skAnim)) ctl->SetMix(fromName, toName, duration);
}
void SpineAnimControl::UpdateAnimationSorting(const Ref<SkeletonComponent>& skAnim, const string& sortingLayer) {
    // Only an SKAnimCtl takes a sorting layer. For another kind of controller the cast gives null
    // and nothing is done.
    if (auto ctl = As<SKAnimCtl>(CtlOf(skAnim))) ctl->UpdateSortingLayer(sortingLayer);
}
void SpineAnimControl::UpdateAnimationSorting(
    const Ref<SkeletonComponent>& skAnim, const string& sortingLayer, int sortingOrder) {
    if (auto ctl = As<SKAnimCtl>(CtlOf(skAnim))) ctl->UpdateSortingLayer(sortingLayer, sortingOrder);
}

// ---- what a figure has

template <class T> static List<string> NamesOf(const List<Ref<T>>& items) {
    return items.Select([](auto& item) { return item->name; });
}

bool SpineAnimControl::HasSpineAnimation(const Ref<SkeletonData>& asset, const string& name) {
    // A null asset or an empty name is answered before the data is searched.
    return asset && !name.empty() && asset->FindAnimation(name);
}
List<string> SpineAnimControl::GetSpineAnimations(const Ref<SkeletonData>& asset) {
    return asset ? NamesOf(asset->animations) : List<string>();
}
List<string> SpineAnimControl::GetSpineSkinNames(const Ref<SkeletonData>& asset) {
    return asset ? NamesOf(asset->skins) : List<string>();
}
List<Ref<SkeletonEvent>> SpineAnimControl::GetAnimationEvents(const Ref<SkeletonData>& asset, const string& animationName) {
    auto motion = asset ? asset->FindAnimation(animationName) : nullptr;
    // An unknown motion gives an empty list, so GetEventDatas can filter the result without a
    // check of its own.
    return motion ? motion->events : List<Ref<SkeletonEvent>>();
}
List<Ref<SkeletonEvent>> SpineAnimControl::GetEventDatas(
    const Ref<SkeletonData>& asset, const string& animation, const string& eventName) {
    return GetAnimationEvents(asset, animation).Where([&](auto& event) { return event->name == eventName; });
}
List<string> SpineAnimControl::GetSpineBoneNames(const Ref<SkeletonAnimation>& skAnim) {
    // Unlike motions and skins, bones are read from the live skeleton, so the list is empty until
    // the component has one.
    return skAnim && skAnim->skeleton ? NamesOf(skAnim->skeleton->bones) : List<string>();
}

void SpineAnimControl::GetAnimationUISizeAndCenter(
    const Ref<SkeletonGraphic>& graphic, const string& animationName, Vector2& uiSize, Vector2& uiCenter) {
    // Set before anything can fail, so the caller gets zeros and not leftovers when the motion is
    // missing.
    uiSize = uiCenter = Vector2(0);
    auto motion = graphic && graphic->skeleton ? graphic->skeletonData->FindAnimation(animationName) : nullptr;
    if (!motion) return LogError("找不到动画: {0}", animationName);
    // The bounds follow from the pose, so the first picture has to be applied before they are
    // measured.
    graphic->skeleton->Pose(motion, 0);
    const Rect bounds = graphic->PoseBounds();
    // Only the size is scaled by PictureUnits, and abs keeps it positive on both axes. The centre
    // stays unscaled.
    uiSize = glm::abs(bounds.Size() * SkeletonData::PictureUnits);
    uiCenter = bounds.Center();
}

// ---- in templates

void SpineController::Awake() { _spineEntity = New<SpineEntity>(controlTarget ? controlTarget : Ref<Component>(this)); }

Ref<SpineEntity> SkAnimData::Controller() {
    // Nothing is stored on this path, so once a target is set the next call succeeds.
    if (!SpineTarget()) return LogError("未设置target"), nullptr;
    // The controller is kept from here on; a later change of target does not replace it.
    if (!_controller) _controller = New<SpineEntity>(SpineTarget());
    return _controller;
}

void AnimatorEvent::SendEvent(string eventName) {
    // The name has to match exactly, and one without an entry is passed over.
    if (auto data = actionEvents.Find([&](auto& one) { return one->eventName == eventName; })) data->action();
}
