/*
 * Shows and hides parts of the interface by unlock state, owned buildings, open windows and the
 * setOpen wish. Events lead to UpdateIsActive, which asks the virtual OnUpdateIsActive and acts
 * when the answer differs from isOpen. An object that is not inited is a placeholder: when it
 * should first be seen, its loader's content is instantiated in its place. Dynamic content hidden
 * for longer than destroyWaitTime turns back into such a placeholder. Subclasses add conditions
 * for editing the town and for a panel of building counts.
 */
#include "ui/BaseActiveEffectUI.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "units/SceneActionModule.h"
#include "util/CheckActionList.h"
#include "util/VokTool.h"
#include "views/VokAssetModule.h"
#include "views/hud/FocusFrame.h"

DESCRIBE(BaseActiveEffectUI, BaseObject, showActive, (showEffect), activeByEffect, setOpen, lockId, lockBuildingId, isInited,
    destroyWaitTime, checkWindow, (focusFrame), Open, Close, UpdateIsActive, CheckDestroy);
DESCRIBE(ActiveEffectUILoader, BaseObject, url, fakeActiveEffectUI);
DESCRIBE(BasePickHideUI, BaseActiveEffectUI);
DESCRIBE(BuildingCountInfo, BaseActiveEffectUI, countInfo);

using Modules = ModuleControl;

// ---- when it is seen

bool BaseActiveEffectUI::IsUnlock() const { return Modules::ObjectStateModule->IsUnlock(lockId); }

// The conditions can only veto: the result is true only if isActive is true and no test fails. An
// empty id skips its test. Overrides combine their own conditions with this one.
bool BaseActiveEffectUI::OnUpdateIsActive(bool isActive) {
    if (!lockId.empty() && !IsUnlock()) return false;
    if (!lockBuildingId.empty() && Modules::PlayerModule->GetBuildingObjectCount(lockBuildingId) == 0) return false;
    if (checkWindow && !ShowOnTopWindow() && Visitor::Window->TopWindow()) return false;
    return isActive;
}

void BaseActiveEffectUI::UpdateIsActive() {
    if (IsDestroyed()) return LogError("对象已销毁，无法更新状态，且可能存在内存泄漏！");
    const bool active = OnUpdateIsActive(setOpen);
    // A placeholder has nothing to show yet. The content that replaces it works out its own state
    // in InitActive, so isOpen stays as it is here.
    if (active && !isInited) return CheckShowActiveFromPrefab();
    // Many events end here, and those that change nothing must not restart the effect.
    if (active == isOpen) return;
    if (active) {
        SetShowActive(true);
        isOpen = true;
        return PlayShow();
    }
    if (showEffect) {
        // The parts must stay active while the effect runs backwards; they are switched off only
        // when it finishes.
        SetShowActive(true);
        SetBlocks(false);
        // The handler removes itself, or the end of a later forward run would hide the content
        // again. PlayShow removes it too, for content that is reopened halfway through.
        showEffect->SetOnFinished({Weak(this), [this] {
            showEffect->RemoveAllOnFinished();
            SetShowActive(false);
        }});
        showEffect->PlayReverse();
    } else if (!showActive) return LogError("{0} showActive is null", entity->Path());
    else SetShowActive(false);
    // Set before the effect has finished, so an event during the fade counts as a change and can
    // open it again.
    isOpen = false;
    OnClose();
    OnStateChangedHandle();
    if (!isDynamic || !IsNeedDelayDestroy()) return;
    startDestroyTime = Frame::time;
    // CheckDestroy wants strictly more than destroyWaitTime to have passed, hence the extra step:
    // with a wait of 10, a check at exactly 10 would be refused.
    Invoke("CheckDestroy", destroyWaitTime + Frame::TestStep);
}
/// While it goes, what lies behind it can be pressed already.
void BaseActiveEffectUI::SetBlocks(bool isOn) {
    if (auto group = showEffect->TweenTarget()->GetComponent<Group>()) group->blocksRaycasts = isOn;
}
void BaseActiveEffectUI::PlayShow() {
    if (showEffect) {
        SetBlocks(true);
        showEffect->RemoveAllOnFinished();
        showEffect->PlayForward();
    }
    OnShow();
    OnStateChangedHandle();
    // Content that is seen again must not be removed by a check left over from its last closing.
    if (isDynamic) CancelInvoke("CheckDestroy");
}

void BaseActiveEffectUI::SetShowActive(bool active) {
    if (!showActive && isInited) {
        LogError("{0} showActive is null", entity->Path());
        // The object's own entity stands in from now on, so the error is not logged at each call.
        showActive = entity;
    }
    if (!activeByEffect) showActive->SetActive(active);
    else {
        // With activeByEffect the entities moved by the effect are switched instead of showActive.
        // They are collected once, on first use.
        if (showActiveTweens.IsEmpty() && showEffect)
            for (auto& tweener : showEffect->GetGroupTweeners()) showActiveTweens.Add(tweener->entity);
        for (auto& part : showActiveTweens)
            if (part) part->SetActive(active);
    }
    OnSetActiveStateChange(active);
}

void BaseActiveEffectUI::OnEnable() {
    BaseObject::OnEnable();
    // Only the first enabling records the state. Later ones keep it, so an unlock that came while
    // this was disabled still counts as new in InitActive.
    wasUnlocked = wasUnlocked.value_or(IsUnlock());    // at each start all are told again
    AddEventLink();
    // Hidden until InitActive has worked out the state a frame later, so that content which should
    // stay closed does not flash up.
    if (isInited && showActive && !InitedUnSetActiveFalseOnEnable()) {
        if (activeByEffect && !showActiveTweens.IsEmpty())
            for (auto& part : showActiveTweens) part->SetActive(false);
        else showActive->SetActive(false);
    }
    // The object may be gone or inactive again by the next frame, hence the weak reference and the
    // test.
    BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        if (entity->IsActiveInScene()) InitActive();
    }});
}
void BaseActiveEffectUI::OnDisable() {
    BaseObject::OnDisable();
    RemoveEventLink();
}
void BaseActiveEffectUI::InitActive() {
    // Sets isOpen directly instead of calling UpdateIsActive: OnEnable has just hidden the parts,
    // so the state must be applied even if isOpen has not changed.
    isOpen = OnUpdateIsActive(setOpen);
    IntroduceIfNew();    // a talk or a window may have hidden it when it was unlocked
    if (!isInited) {
        if (isOpen) CheckShowActiveFromPrefab();
        return;
    }
    SetShowActive(isOpen);
    if (isOpen) PlayShow();
    CheckInitedInvoke();
}

void BaseActiveEffectUI::AddEventLink() {
    const Action<> update{Weak(this), &BaseActiveEffectUI::UpdateIsActive};
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, update);
    Listen(Visitor::View->_eventCenter, EventName::CHANGED, update);
    Modules::ObjectStateModule->OnChangedUnlockHandle += {Weak(this), &BaseActiveEffectUI::OnChangedUnlock};
    Listen(Modules::SceneActionModule->SceneActionEvent, SceneActionEventName::InitedMap, update);
    if (!lockBuildingId.empty())
        Listen(Modules::PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding,
            {Weak(this), &BaseActiveEffectUI::OnBuildingComplete});
    OnAddEventLink();
}
void BaseActiveEffectUI::RemoveEventLink() {
    Modules::ObjectStateModule->OnChangedUnlockHandle -= {Weak(this), &BaseActiveEffectUI::OnChangedUnlock};
    OnRemoveEventLink();
}
void BaseActiveEffectUI::OnBuildingComplete(const string& uid) {
    // The event names a single building by uid; it is translated to the id of its kind before
    // comparing.
    if (Modules::PlayerModule->GetBuildingObjectId(uid) == lockBuildingId) UpdateIsActive();
}
/// A new level is celebrated first, and whoever has just begun to build is left in peace.
void BaseActiveEffectUI::Introduce() {
    CheckActionList::AddAction(CheckActionKey::TaskList, {Weak(this), [this](CheckActionEnd end) {
        // While the player celebrates or builds, a new attempt is queued for the next frame. This
        // attempt still reaches end() below, so the list is not held up by the waiting.
        if (Modules::PlayerModule->IsCelebrating() || Modules::InputControlModule->IsBuildingMode())
            BehaviorActionModule::Instance()->NextFrame({Weak(this), &BaseActiveEffectUI::Introduce});
        else if (entity->IsActiveInScene()) focusFrame->UnlockPlayEffectTween(lockId);
        else wasUnlocked = false;    // it is out of sight once more
        end();
    }});
}
void BaseActiveEffectUI::OnChangedUnlock(const string& id, bool) {
    if (id != lockId) return;
    // Shown first, because Introduce only plays for an object that is active in the scene.
    UpdateIsActive();
    IntroduceIfNew();
}
void BaseActiveEffectUI::IntroduceIfNew() {
    // With no record nothing is new. Recorded as locked and now unlocked gives true once; the next
    // line stores the unlock, so a second call gives false.
    const bool isNew = !wasUnlocked.value_or(true) && IsUnlock();
    wasUnlocked = IsUnlock();
    if (isNew && focusFrame) Introduce();
}

// ---- content that is loaded when it is first seen, and goes when nobody has seen it for a while

Ref<ActiveEffectUILoader> BaseActiveEffectUI::GetActiveEffectUILoader() const {
    return IsDestroyed() ? nullptr : GetComponent<ActiveEffectUILoader>();
}
void BaseActiveEffectUI::CheckInitActive(Action<Ref<BaseActiveEffectUI>> onInited) {
    isOpen = OnUpdateIsActive(setOpen);
    if (isOpen && !isInited) CheckShowActiveFromPrefab(onInited);
}
// InitActive comes here at every enabling, but the callback is emptied as it is called and so runs
// once.
void BaseActiveEffectUI::CheckInitedInvoke() { std::exchange(OnCheckInited, {})(this); }

void BaseActiveEffectUI::CheckShowActiveFromPrefab(Action<Ref<BaseActiveEffectUI>> onInited) {
    // Loading is asynchronous and events keep arriving meanwhile; without isInstantiating each
    // could start another copy.
    if (isInited || isInstantiating) return;
    auto loader = GetActiveEffectUILoader();
    if (!loader || loader->url.empty()) return LogError("ActiveEffectUILoader或其url为空!");
    isInstantiating = true;
    // Captured separately so that the second callback can read the placement without going through
    // the placeholder component.
    const Ref<Entity> place = entity;
    Modules::AssetModule->InstantiateAssetAsync<BaseActiveEffectUI>(loader->url,
        {this,
            [this, url = loader->url](Ref<BaseActiveEffectUI> content) {
        // Cleared on failure too, so that a later event can try again. The placeholder is
        // destroyed only once there is content to replace it.
        isInstantiating = false;
        if (content) Ref<Entity>(entity)->Destroy();
        else LogError("从 {0} 实例化失败或未找到 BaseActiveEffectUI 组件", url);
    }},
        {this, [place, onInited](Ref<BaseActiveEffectUI> content) {
        LoadTransform(place, content->entity);
        content->SetIsInit(true);
        // Marks the content as loaded from a prefab, which is what allows it to become a
        // placeholder again later.
        content->SetIsDynamic(true);
        content->OnCheckInited = onInited;
    }});
}

void BaseActiveEffectUI::LoadTransform(const Ref<Entity>& from, const Ref<Entity>& to) {
    // The parent comes first, since the sibling index and the local values have meaning only
    // relative to it.
    to->SetParent(from->Parent());
    to->SiblingIndex(from->SiblingIndex());
    to->localScale = from->localScale;
    to->localPosition = from->localPosition;
    to->localRotation = from->localRotation;
    if (from->rect && to->rect) to->rect->Place(from->rect->Place());
}

void BaseActiveEffectUI::CheckDestroy() {
    // Everything is tested again, because the content may have been reopened, or closed a second
    // time, since the check was scheduled.
    if (!isInited || isOpen || Frame::time - startDestroyTime <= destroyWaitTime || !IsNeedDelayDestroy()) return;
    const string name = Name();
    auto place = New<Entity>();
    // Inactive while it is put together, so that the copy is enabled only after its fields,
    // isInited and the url are set.
    place->SetActive(false);
    auto loader = place->AddComponent<ActiveEffectUILoader>();
    RectTransform::Of(place);
    // The copy has the same derived class, so the placeholder keeps judging by the same overridden
    // conditions.
    auto copy = Cast<BaseActiveEffectUI>(place->AddComponent(Class::Of(*this)));
    VokTool::CopyFields(copy, this);
    copy->SetIsInit(false);
    loader->fakeActiveEffectUI = copy;
    // The object's name is the key to its prefab: content named Abc is loaded again from
    // UI/ActiveEffectUI/Abc, and its placeholder is called Abc_Loader. Renaming one without the
    // other breaks the reload.
    loader->url = "UI/ActiveEffectUI/" + name;
    LoadTransform(entity, place);
    place->name = name + "_Loader";
    place->SetActive(true);
    Ref<Entity>(entity)->Destroy();
}

// ---- while the town is edited

bool BasePickHideUI::OnUpdateIsActive(bool isActive) {
    auto& input = Modules::InputControlModule;
    // Quick placing hides the object only once a building has been chosen; with an empty
    // quickPlaceBuildingId it may stay.
    const bool isEditing =
        input->HasPickUpCellObject() || (input->HasChangeSkinCelleObject() && !input->IsMultipleSelectMode()) ||
        (input->IsQuickPlaceMode() && !input->quickPlaceBuildingId.empty()) || input->IsQuickRecycleMode() ||
        input->IsMultipleSelectMode() || input->IsLandscapingPlacementMode() || input->IsLandscapingSelectionMode();
    return !isEditing && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void BasePickHideUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    using Name = InputControlEventName;
    auto& events = Modules::InputControlModule->InputControlEvent;
    for (auto name : {Name::PickUpBuildingChanged, Name::ChangeSkingBuildingChanged})
        Listen(events, name, {Weak(this), &BasePickHideUI::OnPickUpChanged});
    // This event carries a string that UpdateIsActive does not take, so the lambda drops it.
    Listen(events, Name::SetQuickPlaceBuildingId, {Weak(this), [this](string) { UpdateIsActive(); }});
    for (auto name : {Name::QuickPlaceConfirm, Name::QuickPlaceCancel, Name::QuickRecycleModeChanged, Name::QuickRecycleConfirm,
             Name::QuickRecycleCancel, Name::MultipleSelectConfirm, Name::MultipleSelectCancel, Name::MultipleSelectModeChanged,
             Name::LandscapingSelectionModeChanged, Name::LandscapingPlacementModeChanged, Name::InputModeReset})
        Listen(events, name, {Weak(this), &BasePickHideUI::UpdateIsActive});
}
void BasePickHideUI::OnPickUpChanged() {
    if (!showEffect) return UpdateIsActive();
    // In multiple selection only the effect runs back; isOpen and the active state are left alone.
    if (Modules::InputControlModule->IsMultipleSelectMode()) return showEffect->PlayReverse();
    UpdateIsActive();
    // UpdateIsActive does nothing when isOpen is already right, so an effect that was run back
    // above has to be played forward here.
    if (isOpen) showEffect->PlayForward();
}

bool BuildingCountInfo::OnUpdateIsActive(bool isActive) {
    // A building must be showing before this opens, so OnShow has an id to count.
    return Modules::ObjectStateModule->IsUnlock(UnlockId::GameDebugUI) && BaseActiveEffectUI::OnUpdateIsActive(isActive) &&
           Modules::InputControlModule->HasBuildingShowing();
}
void BuildingCountInfo::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(Modules::InputControlModule->InputControlEvent, InputControlEventName::BuildingShowingChanged,
        {Weak(this), &BuildingCountInfo::UpdateIsActive});
}
void BuildingCountInfo::OnShow() {
    BaseActiveEffectUI::OnShow();
    auto& player = Modules::PlayerModule;
    const string& id = Modules::InputControlModule->GetShowingBuildingId();
    // The total is the sum of these two: 3 stored and 2 placed give 5. Upgraded buildings are
    // listed but not added.
    const int stored = player->GetStorageBuildingObjectCount(id), placed = player->GetPlaceBuildingObjectCount(id);
    countInfo->ChangeText(
        Format("BuildingDebugInfo \n拥有数量：{0}  （仓库：{1}  已升级：{2}  已放置：{3}）\n可购买：{4}  可解锁：{5}",
            stored + placed, stored, player->GetLevelUpedBuildingObjectCount(id), placed,
            player->GetCanBuyBuildingObjectCount(id), player->GetCanUnlockBuildingObjectCount(id)));
}
