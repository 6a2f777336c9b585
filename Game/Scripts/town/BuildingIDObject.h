#pragma once
#include "units/IDObject.h"

struct CellObject;
struct VokPlayTween;

/// Moves a building for a story.
struct BuildingPlayTween : BaseObject {
    void OnAwake() override;
    void PlayTween(bool forward, bool isLoop, const Action<>& onEnd);
    Ref<VokPlayTween> egoPlayTween;
    int group = 23;    // of the motions that it plays
private:
    void OnPlayEnd() { std::exchange(onPlayEnd, {})(); }
    Action<> onPlayEnd;
};

/// A building that a story finds and moves.
struct BuildingIDObject : IDObject {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnIDTypeChanged() override;
    virtual void OnActionEnd() {}
    void ActionSuccess() { onActionEnd(); }
    void PlayTween(bool forward, bool isLoop = false);

    Ref<CellObject> cellObject;
    Ref<BuildingPlayTween> buildingTween;
    Action<> onActionEnd;
};

/// A thing of the fishing scene that a story uses.
struct FishingIDObject : IDObject {
    void OnEnable() override;
    void OnDisable() override;
    virtual void OnActionEnd() {}
    void ActionSuccess() { onActionEnd(); }
    Action<> onActionEnd;
};
