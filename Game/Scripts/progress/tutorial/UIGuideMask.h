#pragma once
#include "progress/tutorial/SubTutorial.h"
#include "ui/Graphic.h"

struct CellObject;

/// A veil over the screen with a soft hole around what the lesson is about. Touches pass through the hole, and where
/// any touch will do, everywhere.
struct UIGuideMask : Graphic, RaycastFilter {
    void SetOutTarget(const Ref<RectTransform>& target, const Ref<Button>& button);    // none: no hole
    void SetClickFinishType(GuideFinishType type) { finishType = type; }
    void ApplyOutMask();
    void Draw(DrawList& list, const Brush& brush) override;
    bool IsRaycastLocationValid(Vector2 screenPoint, Ref<Camera> camera) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void LateUpdate() override { ApplyOutMask(); }

    /// The veil of a lesson that catches a touch there; for whoever looks for places that can be touched.
    static bool Covers(Vector2 screenPoint);
    /// The light of a lesson falls elsewhere.
    static bool Dims(Vector2 screenPoint);

    Weak<RectTransform> outTarget;
    GuideFinishType finishType = GuideFinishType::Anywhere;
    Action<> onClickCb;     // a touch has ended the step
    Ref<Sprite> rim;        // of the hole
    Ref<Entity> skipBtn;    // a touch on it is none
private:
    void OnClickTarget() { onClickCb(); }
    Weak<Button> currentHighlightBtn;
    Rect outValue;              // the hole on the screen
    optional<Vector2> press;    // a touch that has begun here since the step is seen, and has not moved
};

/// Where something of the scene is seen on the screen: a named point, or the first building of a kind; of fields the
/// first that is empty.
struct TutorialSceneToUIMask : BaseObject, ModuleControl {
    void OnEnable() override {
        BaseObject::OnEnable();
        UpdatePosition();
    }
    void LateUpdate() override { UpdatePosition(); }
    void UpdatePosition();
    bool HasValidActionPoint() { return bool(GetPoint()); }
    void Focus();    // the camera goes there if it lies at the edge
    string pointId, buildingId;
private:
    optional<Vector3> GetPoint();
    Weak<CellObject> target;    // the building found last
    double nextSearch = 0;      // a full town has thousands to look through
};
