/*
 * Declares five workbench pages whose public methods are what the buttons call. The public
 * references to widgets must be set before a page starts, because the methods use them without a
 * check. What a page makes for itself while running stays private.
 */
#pragma once
#include "devtools/workbench/GroundChunk.h"
#include "ui/widgets/VokDragInput.h"
#include "units/StaticObject.h"

struct BlurParent;
struct CreatureEffectSystem;
struct LocalizationLabel;
struct LODCameraController;
struct MeshRenderer;
struct RawImage;
struct SkeletonAnimation;
struct TriggerArea;
struct VokUISlider;

// What the buttons of some pages of the workbench do.

struct BarsPage : BaseObject {
    void Back() { Pan(-1); }
    void Forth() { Pan(1); }
    void ShowValue(float value);
    Ref<VokUISlider> steps;
    Ref<LocalizationLabel> barValue;
private:
    void Pan(float way);
};

/// A friend for the effects, beside one who stays as he is.
struct LooksPage : StaticObject {
    // Null until OnStart has made it, so effects can't be set up earlier.
    Ref<BaseSpineAnimSystem> AnimSystem() const override { return animSystem; }
    void OnStart() override;
    void SetColor();
    void SetEmission();
    void SetOutline();
    void OpenGhost();
    void Vanish();
    void ResetLook();
    Ref<SkeletonAnimation> friendFigure;
private:
    Ref<BaseSpineAnimSystem> animSystem;
    Ref<CreatureEffectSystem> effects;
};

struct AreasPage : BaseObject, ModuleControl {
    void OnStart() override;
    void OnDisable() override;
    void Update() override;
    void Zoom(float distance);
    void Unlock(bool isUnlocked);
    void CountInside();
    void Light(string color);
    Ref<TriggerArea> ring;
    // The eye needs a Camera, the rabbit a DragUIController and the glow an Image; each is fetched
    // from the entity and used without a check.
    Ref<Entity> glow, eye, rabbit;
    Ref<LocalizationLabel> inside, levelLabel;
    Ref<MeshRenderer> house;
    Ref<LODCameraController> houses;
private:
    // Locking and unlocking go through this one key.
    static constexpr const char* LockId = "Gallery_Areas";
};

/// Its scene lies far away from everything else.
struct BlurPage : BaseObject, ModuleControl {
    void OnStart() override;
    void OnDisable() override;
    void Update() override;
    void StayAlive(bool isAlive);
    void ReTackSc();
    Ref<BlurParent> blur;
    Ref<RawImage> behind;
    Ref<Entity> screenSized;
private:
    Routine Begin();
    // Made in OnStart and destroyed in OnDisable, together with the camera's entity that blur
    // refers to.
    Ref<Entity> scene;
};

/// A small ground to paint on.
struct GroundPage : VokUIInput {
    // Only the press is heard, so a finger drawn across the ground paints one cell, not a trail.
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Down; }
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnStart() override;
    void Remember(bool isOn);
    void SaveAll();
    Ref<Entity> ground;
    Ref<LocalizationLabel> chunkInfo;
private:
    void ShowInfo();
    Ref<GroundMap> map;
    // Looks at the same map over its full size, so it has to be made after the map.
    Ref<GroundChunk> chunk;
    // The cell that ShowInfo tells about. Before the first touch it is one from the row that
    // starts with three grounds; a touch outside the ground leaves it as it was.
    Point2D touched{3, 2};
};
