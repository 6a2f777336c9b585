#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "util/SerializableDictionary.h"

struct CellObject;
struct SceneUnit;
struct SkeletonAnimation;
struct VokPlayTween;
struct VokPlayTweenGroup;
struct WishBuildingInteractLinkAnim;

// What buildings do while friends play there. The trees of the friends call it at the right moments.

/// Knows parts of a building by their names, for those who play there.
struct WishInteractCellObj : BaseObject {
    void OnAwake() override;
    List<Ref<Entity>> GetSceneObjs(const string& id) const { return sceneObjDic.Get(id); }    // none: no such part
    static Ref<WishInteractCellObj> Of(const Ref<CellObject>& building);

    List<Ref<Entity>> sceneObjs;    // from the template; each counts under its own name
    Ref<SerializableDictionary<string, List<Ref<Entity>>>> sceneObjMap = New<SerializableDictionary<string, List<Ref<Entity>>>>();
    Dictionary<string, List<Ref<Entity>>> sceneObjDic;
};
struct WishCellObj_1127 : WishInteractCellObj {};

/// A light show of eight lamps.
struct WishInteract_1127 : BaseObject, ModuleControl {
    void OnStart() override;
    void OnDisable() override;
    void OnPerformanceStart_1() { Begin(PlayLight_1()); }    // waves from the middle
    void OnPerformanceStart_2() { Begin(PlayLight_2()); }    // in turn
    void OnPerformanceStart_3() { Begin(PlayLight_3()); }    // flashes

    Ref<WishInteractCellObj> wishInteractCellObj;
    Ref<WishBuildingInteractLinkAnim> linkAnim;
    List<Ref<Entity>> lights;
    List<Ref<SceneUnit>> sceneUnits;
    Ref<SkeletonAnimation> microphoneSkAnim;
    bool isInited = false;
private:
    void Begin(Routine show);
    Routine PlayLight_1();
    Routine PlayLight_2();
    Routine PlayLight_3();
    bool HasAllLights() const {
        return lights.All([](auto& light) { return bool(light); });
    }
    void Switch(bool isOn) {
        for (auto& light : lights) light->SetActive(isOn);
    }
};

/// Somebody comes to the front.
struct WishInteract_1130 : BaseObject {
    void MoveCharacterToFront(int group);
    Ref<::VokPlayTweenGroup> vokPlayTweenGroup;
};

/// A ball that is hit.
struct WishInteract_1905 : BaseObject {
    void OnDisable() override;
    void OnPlayStart();
    void OnHit();
    Ref<VokPlayTween> ballTween;
};
struct WishInteract_DaXiang : WishInteract_1905 {};
