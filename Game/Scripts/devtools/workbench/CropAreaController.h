#pragma once
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Camera;
struct Canvas;
struct Image;
struct LocalizationLabel;
struct RawImage;
struct RectTransform;
struct Texture;

/// A frame over a picture, which a finger moves, and resizes by its corners. It measures in units of its canvas, from the middle.
struct CropAreaController : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::Down || kind == PointerKind::Drag || kind == PointerKind::Up;
    }
    void OnAwake() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent>) override { EndCornerDrag(); }

    Vector2 CropPosition() const;
    Vector2 CropSize() const;
    Rect GetCropAreaScreenRect() const;              // in pixels
    void SetPreviewTexture(Ref<Texture> texture);    // which is its own from now on
    void ResetCropArea();
    void StartCornerDrag(int corner, Vector2 point);
    void OnCornerDrag(int corner, Vector2 point);
    void EndCornerDrag();

    Ref<RectTransform> cropFrame;
    List<Ref<RectTransform>> cornerHandles;    // lower left, lower right, upper left, upper right
    Ref<Image> cropFrameImage;
    Color cropFrameColor{1, 1, 1, 0.8f};
    float minSize = 100, maxSize = 800;
    Ref<RawImage> backgroundPreview;
    Ref<Image> maskOverlay;
    Color maskColor{0, 0, 0, 0.5f};
private:
    void StartDrag(int corner, Vector2 point);
    void PlaceHandles();
    Ref<Canvas> parentCanvas;
    Ref<RectTransform> parentRect;
    Ref<Camera> uiCamera;    // none for a canvas that lies over the screen
    bool isDragging = false;
    int draggingCornerIndex = -1;    // -1: the whole frame
    Vector2 dragStartPosition{0}, initialCropPosition{0}, initialCropSize{0};
    Ref<Texture> previewTexture;
};

/// On each corner.
struct CornerDragHandler : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::Down || kind == PointerKind::Drag || kind == PointerKind::Up;
    }
    void Initialize(Ref<CropAreaController> controller, int corner);
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
private:
    Vector2 PointOf(const PointerEvent& event) const;
    Weak<CropAreaController> cropController;
    int cornerIndex = 0;
    Ref<Canvas> parentCanvas;
    Ref<Camera> uiCamera;
};

/// What the frame shows becomes the picture of a new design.
struct CropPage : BaseObject {
    void OnStart() override;
    void LateUpdate() override;
    void OpenNewLandscaping();
    Ref<CropAreaController> crop;
    Ref<RawImage> bright;    // the same picture once more, seen through the frame
    Ref<Entity> marks;
    Ref<LocalizationLabel> measured;
private:
    Routine TakePicture();
};
