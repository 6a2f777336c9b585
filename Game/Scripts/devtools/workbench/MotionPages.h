/*
 * Declares four pages about motion: rope, rolling digits, queued tweens and springs. Their public
 * methods are called by buttons, sliders and drags, and the references must be set before use.
 */
#pragma once
#include "tweens/TweenSequence.h"
#include "ui/widgets/VokDragInput.h"

struct Cable;
struct LineRenderer;
struct LocalizationLabel;
struct RollObject;
struct SpringPosition;
struct TweenBezier;
struct VokGrid;

// What the buttons of some pages of the workbench do.

struct RopePage : BaseObject {
    void LetGo();
    void FollowPointer();
    void Gravity(float value);
    Ref<Cable> cable;
};

struct RollingPage : VokDragInput {
    void OnDragMoveHandle(Vector2 finger, Vector2 delta) override;
    void OnDragEndHandle(Vector2 finger) override;
    void Update() override;
    Ref<RollObject> digits;
    Ref<LocalizationLabel> rolled;
};

/// All tweens of the stage in one queue.
struct CurvesPage : BaseObject {
    void OnStart() override;
    void PlaySequence();
    void PlayBack();
    void Count(float value);
    Ref<Entity> stage;
    Ref<LineRenderer> way;
    Ref<TweenBezier> runner;
    Ref<LocalizationLabel> counted;
private:
    // Made along with the page, so OnStart can append to it right away; both directions of play
    // share it.
    Ref<TweenSequence> sequence = New<TweenSequence>();
};

struct SpringsPage : BaseObject {
    void OnStart() override;
    void LateUpdate() override;
    void Pull();
    void Hold();    // a finger has it
    void LetGo();
    // Is only remembered here; a spring gets it with the next LetGo.
    void Strength(float value) { strength = value; }
    void Rearrange();
    Ref<Entity> weight;
    Ref<VokDragArea> room;
    Ref<LineRenderer> coil;
    Ref<VokGrid> tiles;
private:
    // Taken from the weight in OnStart, before anything here moves it.
    Vector3 home{0};
    float strength = 10;
};
