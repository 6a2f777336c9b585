/*
 * Puts a lock on a button: changes its look, sets its listeners aside and answers taps itself
 * until it opens. UpdateState does all this from IsLock and runs at each enabling and each change
 * of the lock. IdUnlockBtn works the lock out from its id and keeps the result while enabled,
 * refreshing it when that id changes or the button is tapped.
 */
#include "ui/widgets/IdUnlockBtn.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "graphics/Material.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/Controls.h"

DESCRIBE(BaseUnlockBtn, BaseObject, unlockBtnType, showOrHideGos, lockColor);
DESCRIBE(IdUnlockBtn, BaseUnlockBtn, unlockId);

// ---- its look

void BaseUnlockBtn::OnAwake() {
    BaseObject::OnAwake();
    // A button on or above this object goes before one below it.
    button = FindComponentAbove<Button>(true);
    if (!button) button = FindComponent<Button>(true);
    if (!button) LogError("未找到Button: {0}", entity->Path());
    if (unlockBtnType == UnlockBtnType::MaskImg) return InitMaskImg();
    if (unlockBtnType == UnlockBtnType::None) return;
    // The looks are noted before the first lock changes them, so that unlocking can bring them
    // back.
    for (auto& image : FindComponents<Image>(true)) looks.Add({image, image->color, image->material});
    if (unlockBtnType != UnlockBtnType::GrayMaterial) return;
    auto shader = Shader::Find("Custom/Grayscale");
    if (shader) btnGrayMaterial = New<Material>(shader);
    else LogError("未找到灰度图材质 => Custom/Grayscale");
}
void BaseUnlockBtn::InitMaskImg() {
    if (!button) return;
    auto own = button->TargetImage();
    if (!own) own = GetComponent<Image>();
    if (!own) return LogError("未找到按钮: {0} 上挂载的Image组件", button->entity->Path());
    lockMask = New<Entity>(button->Name() + "_LockMask", entity);
    RectTransform::Of(lockMask)->Fill();
    // The mask covers this object, so a layout here must not give it a place of its own.
    lockMask->AddComponent<LayoutItem>()->ignore = true;
    auto mask = lockMask->AddComponent<Image>();
    mask->sprite = own->sprite;
    mask->kind = own->kind;
    mask->pixelsPerUnit = own->pixelsPerUnit;
    mask->color = {0, 0, 0, 0.35f};
    // Touches must pass through to the button, which still answers while locked.
    mask->raycast = false;
}
// The list of looks is empty for MaskImg and None, so the loop only serves the other two.
void BaseUnlockBtn::UpdateIsActiveMask() {
    const bool isLocked = IsLock();
    if (lockMask) lockMask->SetActive(isLocked);
    for (auto& look : looks) {
        if (!look.image) continue;
        if (unlockBtnType == UnlockBtnType::GrayMaterial) look.image->material = isLocked ? btnGrayMaterial : look.material;
        else look.image->color = isLocked ? lockColor : look.color;
    }
    if (isLocked) std::exchange(unlockAction, {})();
}

// ---- its listeners

void BaseUnlockBtn::UpdateState() {
    UpdateIsActiveMask();
    SetButtonOnClickAction();
    SetShowOrHideActive();
}
void BaseUnlockBtn::SetButtonOnClickAction() {
    if (!button) return;
    const bool isLocked = IsLock();
    const Action<> tapped{Weak(this), &BaseUnlockBtn::OnClickUnlockBtn};
    if (!interactable) button->transition = false;
    button->interactable = interactable;
    // Taken off first, so that repeated updates do not add it twice.
    button->onClick -= tapped;
    if (isLocked) {    // those that came since it was locked rest, too
        // Example: a button with listeners A and B is locked. Both move to dynamicClickEvents and
        // only the tap handler stays; unlocking moves them back and empties the store. A second
        // update while locked finds just what was added since.
        for (auto& listener : std::exchange(button->onClick.listeners, {}).Each())
            if (!dynamicClickEvents.Each().Contains(listener)) dynamicClickEvents += listener;
        button->onClick += tapped;
    } else button->onClick += std::exchange(dynamicClickEvents, {});
    isDynamicEventsSaved = isLocked;
    // Bound listeners are not moved but switched off and on in place.
    for (int i = 0; i < button->onClick.BoundCount(); ++i) button->onClick.SwitchBound(i, !isLocked);
}
void BaseUnlockBtn::AddDynamicClickEvent(const Action<>& listener) {
    if (!listener || !button) return;
    // While locked, the listener joins those set aside and reaches the button at the unlocking.
    if (!isDynamicEventsSaved) button->onClick += listener;
    else if (!dynamicClickEvents.Each().Contains(listener)) dynamicClickEvents += listener;
}
void BaseUnlockBtn::RemoveDynamicClickEvent(const Action<>& listener) {
    if (!listener || !button) return;
    // Also taken from the store, or it would return to the button at the unlocking.
    dynamicClickEvents -= listener;
    if (!isDynamicEventsSaved) button->onClick -= listener;
}

void BaseUnlockBtn::SetIsLock(bool value) {
    // This sets the base flag, which IdUnlockBtn does not read: its lock comes from its id alone.
    IsLock(value);
    UpdateState();
}
void BaseUnlockBtn::InitLockState(bool isLocked, const Action<>& notUnlock, const Action<>& unlock) {
    SetIsLock(isLocked);
    notUnlockAction = notUnlock;
    unlockAction = unlock;
}
void BaseUnlockBtn::InitLockState(bool isLocked, bool interactableWhileLocked, const Action<>& unlock) {
    if (isLocked) interactable = interactableWhileLocked;
    SetIsLock(isLocked);
    unlockAction = unlock;
}
void BaseUnlockBtn::OnEnable() {
    BaseObject::OnEnable();
    UpdateState();
}
void BaseUnlockBtn::OnDisable() {
    BaseObject::OnDisable();
    // Listeners that were set aside stay so; the update at the next enabling puts them in their
    // place.
    if (button) button->onClick -= {Weak(this), &BaseUnlockBtn::OnClickUnlockBtn};
}

// ---- by its id

Ref<ObjectUnlockVO> IdUnlockBtn::UnlockVo() const {
    return unlockId.empty() ? nullptr : ObjectUnlockCfg::Instance()->GetData(unlockId);
}
// An id that is set must have its entry in the table, as it is read directly.
string IdUnlockBtn::BuildingId() const { return unlockId.empty() ? string() : UnlockVo()->LinkBuilding; }
bool IdUnlockBtn::CalculateIsLock() const {
    const string building = BuildingId();
    // A building the player does not have locks the button, even if the unlock itself is done.
    // Without an id neither test applies and it is open.
    if (!building.empty() && ModuleControl::PlayerModule->GetBuildingObjectCount(building) == 0) return true;
    return !unlockId.empty() && !UnlockVo()->IsUnlocked();
}
void IdUnlockBtn::OnEnable() {
    // Before the base, whose update already asks IsLock.
    _cachedIsLock = CalculateIsLock();
    BaseUnlockBtn::OnEnable();
    Listen(ModuleControl::ObjectStateModule->OnChangedUnlockHandle, {this, &IdUnlockBtn::OnChangedUnlock});
}
void IdUnlockBtn::OnChangedUnlock(const string& id, bool) {
    if (id != unlockId) return;
    _cachedIsLock = CalculateIsLock();
    UpdateState();
}
void IdUnlockBtn::OnDisable() {
    BaseUnlockBtn::OnDisable();
    // While disabled, IsLock works it out anew at each call.
    _cachedIsLock.reset();
}
void IdUnlockBtn::OnClickUnlockBtn() {
    if (!IsLock()) return;
    // The kept result only follows this one id, so a building gained since then shows up here.
    _cachedIsLock = CalculateIsLock();
    if (!IsLock()) {    // a task was done, or a level reached, while it was on the screen
        UpdateState();
        // The update has put the real listeners back, so this click reaches them and the player
        // need not tap twice.
        return button->Click();
    }
    BaseUnlockBtn::OnClickUnlockBtn();
    ModuleControl::ObjectStateModule->ShowUnlockTips(unlockId, BuildingId());
}
