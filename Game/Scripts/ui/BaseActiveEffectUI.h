#pragma once
#include "ui/BaseObject.h"

struct ActiveEffectUILoader;
struct FocusFrame;
struct LocalizationLabel;
struct VokPlayTween;

/// A piece of the interface that comes and goes with the state of the game. Its class says when, in OnUpdateIsActive;
/// UpdateIsActive asks again after something has changed.
/// Its content may come from a template on first use: then it goes again after it was hidden for a while.
struct BaseActiveEffectUI : BaseObject {
    virtual bool IsNeedDelayDestroy() const { return true; }
    virtual bool ShowOnTopWindow() const { return false; }    // also while a window is open
    virtual void OnSetActiveStateChange(bool active) {}
    virtual bool InitedUnSetActiveFalseOnEnable() const { return false; }
    virtual void OnAddEventLink() {}
    virtual void OnRemoveEventLink() {}
    virtual void OnClose() {}
    virtual bool OnUpdateIsActive(bool isActive);
    virtual void OnShow() {}
    virtual void OnStateChangedHandle() {}

    void UpdateIsActive();
    void Open() {
        setOpen = true;
        UpdateIsActive();
    }
    void Close() {
        setOpen = false;
        UpdateIsActive();
    }
    void CheckInitActive(Action<Ref<BaseActiveEffectUI>> onInited);    // loads what should be seen, without showing it
    void CheckInitedInvoke();
    void CheckShowActiveFromPrefab(Action<Ref<BaseActiveEffectUI>> onInited = {});
    void CheckDestroy();
    bool IsOpen() const { return isOpen; }
    bool IsInited() const { return isInited; }
    bool Inited() const { return isInited; }
    void SetIsInit(bool value) { isInited = value; }
    void SetIsDynamic(bool value) { isDynamic = value; }
    bool IsUnlock() const;
    Ref<ActiveEffectUILoader> GetActiveEffectUILoader() const;
    void OnEnable() override;
    void OnDisable() override;

    Ref<Entity> showActive;          // what is switched
    Ref<VokPlayTween> showEffect;    // forward to show, backward to hide
    bool activeByEffect = false;     // the objects of that motion are switched instead
    bool setOpen = true;
    string lockId, lockBuildingId;    // unlocked, and owned, before it may show
    bool isInited = true;             // false: it only holds the place
    float destroyWaitTime = 30;       // hidden so long, loaded content goes
    Action<Ref<BaseActiveEffectUI>> OnCheckInited;
    bool checkWindow = true;       // away while a window is open
    Ref<FocusFrame> focusFrame;    // celebrates its unlocking
protected:
    bool isOpen = false;
private:
    void AddEventLink();
    void RemoveEventLink();
    void InitActive();
    void SetShowActive(bool active);
    void PlayShow();
    void SetBlocks(bool isOn);
    void OnChangedUnlock(const string& id, bool isUnlock);
    void IntroduceIfNew();
    void Introduce();
    void OnBuildingComplete(const string& uid);
    static void LoadTransform(const Ref<Entity>& from, const Ref<Entity>& to);
    List<Ref<Entity>> showActiveTweens;
    bool isDynamic = false, isInstantiating = false;
    optional<bool> wasUnlocked;    // when it was last there; none: it has just been made
    double startDestroyTime = 0;
};

/// Knows which template the piece on its object stands for.
struct ActiveEffectUILoader : BaseObject {
    void OnAwake() override {
        BaseObject::OnAwake();
        if (fakeActiveEffectUI) fakeActiveEffectUI->SetIsInit(false);
    }
    string url;
    Ref<BaseActiveEffectUI> fakeActiveEffectUI;
};

/// Makes way while the player has a building in his hand or changes many at once.
struct BasePickHideUI : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
private:
    void OnPickUpChanged();
};

/// For developers: how many there are of the building that is looked at.
struct BuildingCountInfo : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
    void OnShow() override;
    Ref<LocalizationLabel> countInfo;
};
