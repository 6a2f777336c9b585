#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct CellObject;
struct ProduceSequenceDataChangedData;
struct VokPlayTween;

/// What floats over buildings. It is away while the player looks at one of them, builds, or watches a story.
struct BaseBubbleUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    void LateUpdate() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    virtual void UpdateShowInfo() {}
    virtual void UpdateIsFollow() {}    // the camera has moved

    void OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed);
    void OnIsHarvestSequenceChanged(Ref<VokPlayTween> tween);
    void UpdateShowInfoOrActive();    // what is open shows anew, what is not may open

    string buildingUid;    // whose production changed last
private:
    Vector3 lastCameraPosition{0}, lastCameraRotation{0};
};
