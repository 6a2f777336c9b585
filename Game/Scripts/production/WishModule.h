#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct CellObject;

struct WishEventName {
    static constexpr Event<> RemoveWishWait = "RemoveWishWait", AnimStateChanged = "AnimStateChanged";
    static constexpr Event<string> SelectBuilding = "SelectBuilding", BDSetInteract = "BDSetInteract";
};

/// The friends' wishes for buildings: who waits at the wish board, what the player has heard of, and who plays at a
/// building that he got.
struct WishModule : BaseModule {
    // Wishes
    void AddWishWaitBuilding(const string& buildingId);
    void AddWishWaitTaskEventId(const string& taskEventId);
    void AddCompleteWishWaitBuilding(const string& buildingId);
    bool HasWishWaitBuilding(const string& buildingId) const;
    bool HasWishWaitTaskEventId() const;
    bool HasWishWaitTaskEventId(const string& taskEventId) const;
    const List<string>& GetWishList() const;    // what has been granted

    // Who waits at the board: the first of those who wish for something and are on the island. Empty: nobody
    List<string> GetWishWaitBuildingListLinkUnits() const;
    string GetWishWaitSceneUnitId() const;
    bool HasWishSceneUnit() const { return !GetWishWaitSceneUnitId().empty(); }
    bool HasWishSceneUnit(const string& sceneUnitId) const;
    bool IsWishSceneUnit(const string& sceneUnitId) const { return GetWishWaitSceneUnitId() == sceneUnitId; }
    string GetWishDialogueBegins() const { return DialogueOf("WishDialogueBegins_", GetWishWaitSceneUnitId()); }
    string GetWishDialogueEnds(const string& unitId) const { return DialogueOf("WishDialogueEnds_", unitId); }
    string GetWishDialogueWait() const { return DialogueOf("WishDialogueWait_", GetWishWaitSceneUnitId()); }
    void CompleteWishWaitSceneUnit();            // the player has heard him out
    void CompleteWishWait(string buildingId);    // or has built it unasked

    // Friends at play
    void OnClickWishBuilding(const Ref<CellObject>& object);
    void OnWishAnimPlayEnd(const Ref<CellObject>& object);    // none: forgets those that have gone
    bool IsPlayingWishBuilding(const string& buildingObjectUId) const;
    bool CheckInteractWithBuilding(const List<string>& unitIds) const;
    bool CheckInteractWithBuilding(const List<string>& unitIds, const Ref<CellObject>& object) const;
    void BD_SetInteract(const string& buildingId) { SetInteract(true, buildingId); }    // a story has sent friends into it
    void BD_QuitInteract(const string& buildingId) { SetInteract(false, buildingId); }

    void OnPlayerLeft() override;

    Ref<EventCenter> WishEventCenter = New<EventCenter>();
    bool IsInInteractMode = false;
    string playedInStory;                          // the building where friends play then
    List<Ref<CellObject>> playingWishBuildings;    // in the order of the taps
    List<string> saidAtBoard;                      // by friends who wait there, in this visit of the town
private:
    string DialogueOf(const string& beginning, const string& unitId) const;
    void SetInteract(bool isIn, const string& buildingId);
};
