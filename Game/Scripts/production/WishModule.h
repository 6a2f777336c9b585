#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct CellObject;

struct WishEventName {
    static constexpr Event<> RemoveWishWait = "RemoveWishWait", AnimStateChanged = "AnimStateChanged";
    static constexpr Event<string> SelectBuilding = "SelectBuilding", BDSetInteract = "BDSetInteract";
};

/// The friends' wishes for buildings. As nobody waits at the wish board yet, each is granted at once.
struct WishModule : BaseModule {
    void AddWishWaitBuilding(const string& buildingId) { AddCompleteWishWaitBuilding(buildingId); }
    void AddWishWaitTaskEventId(const string& taskEventId) {}
    void AddCompleteWishWaitBuilding(const string& buildingId);
    bool HasWishWaitBuilding(const string& buildingId) const { return false; }
    bool HasWishWaitTaskEventId() const { return false; }
    bool HasWishWaitTaskEventId(const string& taskEventId) const { return false; }
    bool HasWishSceneUnit() const { return false; }
    bool HasWishSceneUnit(const string& sceneUnitId) const { return false; }
    bool IsWishSceneUnit(const string& sceneUnitId) const { return false; }
    string GetWishWaitSceneUnitId() const { return {}; }
    const List<string>& GetWishList() const;
    void CompleteWishWaitSceneUnit() {}
    void OnClickWishBuilding(const Ref<CellObject>& object) {}
    bool CheckInteractWithBuilding(const List<string>& unitIds) const { return false; }

    void OnPlayerLeft() override { IsInInteractMode = false; }

    Ref<EventCenter> WishEventCenter = New<EventCenter>();
    bool IsInInteractMode = false;
};
