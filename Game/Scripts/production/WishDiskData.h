/*
 * Saves which buildings are wished for, which are granted and which tasks wait. Adding skips an id
 * that is already there, and the record is marked dirty only when a list has really changed.
 */
#pragma once
#include "save/BaseDiskData.h"

/// Buildings that the neighbours wish for.
struct WishDiskData : BaseDiskData {
    void AddWishWaitBuilding(const string& buildingId) {
        if (wishWaitBuildingList.AddOnce(buildingId)) SetDirty();
    }
    // Does not grant anything; WishModule::CompleteWishWait adds the id to the granted list as a
    // separate step.
    void RemoveWishWaitBuilding(const string& buildingId) {
        if (wishWaitBuildingList.Remove(buildingId)) SetDirty();
    }
    // Hands out the list itself, so a change made through it would bypass SetDirty.
    List<string>& GetWishWaitBuildingList() { return wishWaitBuildingList; }
    void AddWishBuilding(const string& buildingId) {
        if (wishBuildingList.AddOnce(buildingId)) SetDirty();
    }
    List<string>& GetWishBuildingList() { return wishBuildingList; }
    void AddWishWaitTaskEventId(const string& taskId) {
        if (wishWaitTaskEventIdList.AddOnce(taskId)) SetDirty();
    }
    void RemoveWishWaitTaskEventId(const string& taskId) {
        if (wishWaitTaskEventIdList.Remove(taskId)) SetDirty();
    }
    List<string>& GetWishWaitTaskEventIdList() { return wishWaitTaskEventIdList; }

    List<string> wishWaitBuildingList, wishBuildingList;    // still wished for; granted
    List<string> wishWaitTaskEventIdList;                   // tasks that wait for one, until the game ends
};
