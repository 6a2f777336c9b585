/*
 * Declares the form for trying out how a ground is drawn next to its neighbours, and the window
 * that holds it.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "town/ground/GroundObjectSaveData.h"
#include "ui/WindowOf.h"

struct InputField;
struct Toggle;

/// Asks for a ground and for those around it, and draws them.
struct GroundTextureTestWindowUIControl : BaseObject {
    void Open();
    void OnTestButtonClicked();
    void OnCloseButtonClicked();
    string GetGroundId() const;
    // In the order of AllDirections; empty when no toggle is on.
    List<Direction> GetSelectedDirections() const;
    bool GetIsObstacle() const;
    Ref<InputField> groundIdInput;
    Ref<Toggle> toggleUp, toggleDown, toggleLeft, toggleRight, toggleUpLeft, toggleUpRight, toggleDownLeft, toggleDownRight,
        toggleIsObstacle;
    Ref<Entity> resultImage;
};
struct GroundTextureTestWindow : WindowOf<GroundTextureTestWindow, GroundTextureTestWindowUIControl> {
    static void ShowWindow() { Instance()->Show(); }
    bool AutoHideOtherWindow() const override { return false; }
};
