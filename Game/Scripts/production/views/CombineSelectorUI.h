#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;

/// The head of a building's view: whose it is, and the way to the next workshop.
struct CombineSelectorUI : BaseObject, ModuleControl {
    void OnDisable() override;
    void OnShow(const string& selectBuildingId);
    void UpdateData(const string& buildingObjectId);
    void SetArrowsActive(bool isActive);
    void OnClickPrevious() { Go(-1); }
    void OnClickNext() { Go(1); }

    Ref<Image> headerIcon, buildingIcon, buildingIconBg;
    Ref<LocalizationLabel> buildingNameLabel;
    List<string> combineBuildings;    // by rows, as they stand in the town
    int selectIndex = 0;
    List<Ref<Entity>> arrows;
private:
    void Go(int step);
    List<string> SortedBuildings() const;
    List<string> cachedSortedBuildingIds;
};
