/*
 * Declares the dials over houses being built and ruins being cleared. The base owns the container
 * and the way it is refreshed; a subclass says which sites have time running and where each dial
 * belongs.
 */
#pragma once
#include "town/build/ui/BaseBubbleUI.h"
#include "town/build/ui/ProgressBarUI.h"

struct BuildingConstructionSite;
struct ObstacleConstructionSite;

/// A dial over each site where work goes on.
struct BaseSitesProgressBarUI : BaseBubbleUI {
    void OnAwake() override;
    void OnEnable() override;
    void UpdateShowInfo() override;
    // Moves the dials that are there and does not call Times().
    void UpdateIsFollow() override;

    Ref<ProgressBarUI> bar;    // the pattern of all dials
    Ref<Entity> bars;
    ProgressBarContainer progressBarContainer;
protected:
    // One entry for each dial; a site that is left out loses its dial at the next UpdateShowInfo.
    virtual List<Ref<ProgressBarData>> Times() = 0;
    virtual Vector3 PlaceOf(CellObject& object) const = 0;    // in the world
};

struct ConstructionSitesProgressBarUI : BaseSitesProgressBarUI {
    void OnEnable() override;
protected:
    List<Ref<ProgressBarData>> Times() override;
    Vector3 PlaceOf(CellObject& object) const override;
private:
    // Serves both adding and removing, so the site itself is not looked at.
    void OnSite(Ref<BuildingConstructionSite> site) { UpdateShowInfoOrActive(); }
    void OnUpdateGroundCellObject();
};

struct CleanObstacleConstructionSitesProgressBarUI : BaseSitesProgressBarUI {
    void OnEnable() override;
protected:
    List<Ref<ProgressBarData>> Times() override;
    Vector3 PlaceOf(CellObject& object) const override;
private:
    void OnSite(Ref<ObstacleConstructionSite> site) { UpdateShowInfoOrActive(); }
};
