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
    void BD_SetInteract(const string& buildingId) { SetInteract(true, buildingId); }         // friends have gone into it
    void BD_QuitInteract(const string& buildingId) { SetInteract(false, buildingId); }
    bool CheckInteractWithBuilding(const List<string>& unitIds) const { return false; }

    void OnPlayerLeft() override { IsInInteractMode = false; }

    Ref<EventCenter> WishEventCenter = New<EventCenter>();
    bool IsInInteractMode = false;
private:
    void SetInteract(bool isIn, const string& buildingId) {
        IsInInteractMode = isIn;
        WishEventCenter->PostEvent(WishEventName::BDSetInteract, buildingId);
    }
};
