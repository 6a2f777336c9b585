#pragma once
#include "resources/Resources.h"
#include "ui/BaseObject.h"

struct LineRenderer;

/// Draws lines through objects: ropes, chains of lamps.
struct LineLinkTransform : BaseObject {
    virtual Vector3 GetPosition(const Ref<Entity>& point) { return point->Position(); }
    void Update() override {
        if (!lastUpdate) UpdateLine();
    }
    void LateUpdate() override {
        if (lastUpdate) UpdateLine();
    }
    void UpdateLine();

    List<Ref<LineRenderer>> LineRenderers, offsetLineRenderers;
    float offset = 0;    // of the second ones, upwards
    List<Ref<Entity>> Transforms;
    bool lastUpdate = false;    // after all others have moved
};

/// The layers of objects that the game knows by name.
NAMES(LayerName, UI, Default, SceneObjectMask, InputArea);

/// A curve in a file of its own, for all who share it.
struct AnimationCurveValue : SettingsAsset {
    Curve curve;
};
