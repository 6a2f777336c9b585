#pragma once
#include "ui/BaseObject.h"

struct Button;
struct Image;
struct Material;
struct ObjectUnlockVO;

ENUM(UnlockBtnType, MaskImg, GrayMaterial, OriginColor, None);

/// Locks the button on or around its object: it looks locked, its own listeners rest, and a tap does something else.
struct BaseUnlockBtn : BaseObject {
    virtual bool IsLock() const { return isLock; }
    virtual void IsLock(bool value) { isLock = value; }
    virtual void OnClickUnlockBtn() {
        if (IsLock()) notUnlockAction();
    }

    void SetIsLock(bool value);
    void InitLockState(bool isLocked, const Action<>& notUnlock, const Action<>& unlock);
    void InitLockState(bool isLocked, bool interactableWhileLocked, const Action<>& unlock);
    void AddIsLock(bool value) { IsLock(value && IsLock()); }
    void UpdateState();
    void UpdateIsActiveMask();
    void AddDynamicClickEvent(const Action<>& listener);    // rests while it is locked
    void RemoveDynamicClickEvent(const Action<>& listener);
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;

    UnlockBtnType unlockBtnType = UnlockBtnType::MaskImg;
    List<Ref<Entity>> showOrHideGos;    // seen while it is not locked
    Color lockColor{0.5f, 0.5f, 0.5f, 1};
    Ref<Button> button;
    bool interactable = true;
    Action<> notUnlockAction;    // a tap while it is locked
    Action<> unlockAction;       // once, when it is found locked
private:
    struct Look {
        Ref<Image> image;
        Color color;
        Ref<Material> material;
    };
    void InitMaskImg();
    void SetButtonOnClickAction();
    void SetShowOrHideActive() {
        for (auto& object : showOrHideGos) object->SetActive(!IsLock());
    }
    bool isLock = false;
    Ref<Entity> lockMask;
    Ref<Material> btnGrayMaterial;
    List<Look> looks;               // of its pictures, as they were
    Action<> dynamicClickEvents;    // set aside while it is locked
    bool isDynamicEventsSaved = false;
};

/// Locked by the table of unlocks: a tap tells what opens it.
struct IdUnlockBtn : BaseUnlockBtn {
    using BaseUnlockBtn::IsLock;
    bool IsLock() const override { return _cachedIsLock ? *_cachedIsLock : CalculateIsLock(); }
    void OnClickUnlockBtn() override;
    void OnEnable() override;
    void OnDisable() override;
    Ref<ObjectUnlockVO> UnlockVo() const;    // none without an id
    string BuildingId() const;
    string unlockId;
private:
    bool CalculateIsLock() const;
    void OnChangedUnlock(const string& id, bool isUnlock);
    optional<bool> _cachedIsLock;    // from when it is switched on, or its id was unlocked
};
