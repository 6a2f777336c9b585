/*
 * Lets a pointer move and resize a crop frame over a picture, then captures the screen below it.
 * Drags of the whole frame arrive at CropAreaController directly, those of a corner through a
 * CornerDragHandler that adds its index. Both begin in StartDrag, which stores the pointer and the
 * frame, so every later event is worked out from the start of the drag and rounding doesn't pile
 * up. CropPage follows the frame in its late update and hands the captured picture to the
 * landscaping window.
 */
#include "devtools/workbench/CropAreaController.h"
#include "devtools/workbench/NewLandscapingWindow.h"
#include "graphics/Screen.h"
#include "graphics/Texture.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/map/BuildingSaveData.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(CropAreaController, BaseObject, (cropFrame), (cornerHandles), (cropFrameImage), cropFrameColor, minSize, maxSize,
    (backgroundPreview), (maskOverlay), maskColor, ResetCropArea);
DESCRIBE(CornerDragHandler, BaseObject);
DESCRIBE(CropPage, BaseObject, crop, bright, marks, measured, OpenNewLandscaping);

void CropAreaController::OnAwake() {
    BaseObject::OnAwake();
    parentCanvas = Canvas::Of(entity);
    parentRect = RectTransform::Of(parentCanvas->entity);
    uiCamera = parentCanvas->EventCamera();
    if (cropFrameImage) cropFrameImage->color = cropFrameColor;
    if (maskOverlay) maskOverlay->color = maskColor;
    // The place in the list becomes the corner's number, from which the sides are worked out
    // later, so the order of the handles matters.
    for (int i = 0; i < cornerHandles.Count(); ++i)
        if (cornerHandles[i]) cornerHandles[i]->GetOrAdd<CornerDragHandler>()->Initialize(this, i);
}
void CropAreaController::OnStart() {
    BaseObject::OnStart();
    ResetCropArea();
}
void CropAreaController::OnDestroy() {
    BaseObject::OnDestroy();
    if (auto texture = std::exchange(previewTexture, nullptr)) texture->Destroy();
}

Vector2 CropAreaController::CropPosition() const { return cropFrame ? cropFrame->AnchoredPosition() : Vector2(0); }
Vector2 CropAreaController::CropSize() const { return cropFrame ? cropFrame->Size() : Vector2(0); }
Rect CropAreaController::GetCropAreaScreenRect() const {
    if (!cropFrame) return {0, 0, 0, 0};
    const auto corners = cropFrame->WorldCorners();
    // Two opposite corners are enough for the rectangle: the first gives its origin, the other its
    // width and height.
    const Vector2 low = RectTool::ToScreen(corners[0], uiCamera), high = RectTool::ToScreen(corners[2], uiCamera);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
void CropAreaController::SetPreviewTexture(Ref<Texture> texture) {
    previewTexture = texture;
    if (texture && backgroundPreview) backgroundPreview->texture = texture;
}
void CropAreaController::ResetCropArea() {
    if (!cropFrame) return;
    cropFrame->Size(Vector2(300));
    cropFrame->AnchoredPosition(Vector2(0));
    PlaceHandles();
}
void CropAreaController::PlaceHandles() {
    if (!cropFrame || cornerHandles.Count() < 4) return;
    const Vector2 half = CropSize() / 2.0f;
    // The remainder picks left or right, the quotient lower or upper. In a frame of 300 by 300,
    // handle 1 lands at (150, -150), the lower right.
    for (int i = 0; i < 4; ++i)
        if (cornerHandles[i]) cornerHandles[i]->AnchoredPosition({i % 2 ? half.x : -half.x, i / 2 ? half.y : -half.y});
}

// Corner -1 stands for the whole frame. The stored values stay fixed until the next drag starts.
void CropAreaController::StartDrag(int corner, Vector2 point) {
    draggingCornerIndex = corner;
    isDragging = true;
    dragStartPosition = point;
    initialCropPosition = CropPosition();
    initialCropSize = CropSize();
}
void CropAreaController::EndCornerDrag() {
    isDragging = false;
    draggingCornerIndex = -1;
}
void CropAreaController::OnPointerDown(Ref<PointerEvent> event) {
    if (auto point = RectTool::ToLocal(parentRect, event->position, uiCamera)) StartDrag(-1, *point);
}
void CropAreaController::OnDrag(Ref<PointerEvent> event) {
    const auto point = RectTool::ToLocal(parentRect, event->position, uiCamera);
    // While a corner is held, its index is 0 or more, and moving the frame is left to
    // OnCornerDrag.
    if (!isDragging || draggingCornerIndex >= 0 || !cropFrame || !point) return;
    // The frame may go half of the spare space to each side: 1000 wide around a frame of 300
    // leaves 350. A frame larger than its parent would give a negative room and a reversed range
    // for the clamp, so it gets 0 and stays in the middle.
    const Vector2 room = glm::max((parentRect->Size() - CropSize()) / 2.0f, Vector2(0));
    cropFrame->AnchoredPosition(glm::clamp(initialCropPosition + *point - dragStartPosition, -room, room));
}

void CropAreaController::StartCornerDrag(int corner, Vector2 point) { StartDrag(corner, point); }
void CropAreaController::OnCornerDrag(int corner, Vector2 point) {
    if (!isDragging || corner != draggingCornerIndex || !cropFrame) return;
    Vector2 size = initialCropSize, position = initialCropPosition;
    if (corner >= 0 && corner < 4) {
        const Vector2 moved = point - dragStartPosition;
        // A left or lower corner grows the frame when it moves in the negative direction, hence
        // the sign for each axis. Pulling the lower left corner by (-20, -10) turns 300 by 300
        // into 320 by 310.
        size += moved * Vector2(corner % 2 ? 1 : -1, corner / 2 ? 1 : -1);
        // The position is that of the middle, so it goes half as far as the corner. In the same
        // example it shifts by (-10, -5), and the right edge stays at -10 + 160 = 150.
        position += moved / 2.0f;
    }
    cropFrame->Size(glm::clamp(size, Vector2(minSize), Vector2(maxSize)));
    cropFrame->AnchoredPosition(position);
    PlaceHandles();
}

void CornerDragHandler::Initialize(Ref<CropAreaController> controller, int corner) {
    cropController = controller;
    cornerIndex = corner;
    parentCanvas = Canvas::Of(entity);
    uiCamera = parentCanvas->EventCamera();
}
// Both the start and the later points of a corner drag are measured here, in the controller's
// rectangle. Only their difference is used, so its origin doesn't matter.
Vector2 CornerDragHandler::PointOf(const PointerEvent& event) const {
    return RectTool::ToLocal(RectTransform::Of(cropController->entity), event.position, uiCamera).value_or(Vector2(0));
}
void CornerDragHandler::OnPointerDown(Ref<PointerEvent> event) { cropController->StartCornerDrag(cornerIndex, PointOf(*event)); }
void CornerDragHandler::OnDrag(Ref<PointerEvent> event) { cropController->OnCornerDrag(cornerIndex, PointOf(*event)); }
void CornerDragHandler::OnPointerUp(Ref<PointerEvent>) { cropController->EndCornerDrag(); }

// ---- its page

void CropPage::OnStart() {
    BaseObject::OnStart();
    // The controller destroys its preview texture at the end, so it gets a new one made from the
    // loaded texture, not the loaded one itself.
    crop->SetPreviewTexture(New<Texture>(*Load<Texture>("scene/menu_5_town")));
    bright->texture = crop->backgroundPreview->texture;
}
void CropPage::LateUpdate() {
    // Shifting against the frame makes the picture seem to stand still while the frame slides over
    // it: a frame at (40, 0) puts it at (-40, 0).
    bright->Rectangle()->AnchoredPosition(-crop->CropPosition());
    measured->ChangeText(Format("{0} x {1}", RoundToInt(crop->CropSize().x), RoundToInt(crop->CropSize().y)));
}
void CropPage::OpenNewLandscaping() { StartRoutine(TakePicture()); }
Routine CropPage::TakePicture() {
    marks->SetActive(false);
    // The marks are still on the screen until another frame is drawn. Without this wait they would
    // be in the captured picture.
    co_await NextFrame();
    const auto area = crop->GetCropAreaScreenRect();
    const auto picture = Screen::Capture(ToInt(area.x), ToInt(area.y), ToInt(area.width), ToInt(area.height));
    marks->SetActive(true);
    auto param = New<NewLandscapingWindowParam>();
    param->landscapingData->buildingSaveData = New<BuildingSaveData>();
    param->landscapingData->KeepPicture(picture);
    param->previewTexture = New<Texture>(picture);
    NewLandscapingWindow::ShowWindow(param);
}
