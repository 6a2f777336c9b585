#pragma once
#include "input/Input.h"
#include "modules/ModuleControl.h"
#include "town/grid/CellObject.h"

struct CameraMoveControl;
struct CellViewSystem;
struct GroundObjectMap;
struct NavMeshSurface;
struct TumbroRole;

/// What fingers do on the island: pan, pinch, tilt, tap, hold and drag, paint and place. It decides which; others do it.
struct TumbroSceneInput : BaseObject, ModuleControl {
    static Ref<TumbroSceneInput> Instance();    // none while no town is loaded

    void SetMainSceneActive(bool isActive, Action<> onEnd = {});
    bool GetMainSceneIsActive() const { return mainScene && mainScene->IsActive(); }
    void OnApplicationFocus(bool hasFocus) override;
    bool IsDragGround() const { return isDragGround; }
    bool IsInLandscapingArea(Vector2 screenPoint) const;
    Vector2 StartClickPos() const { return startClickPos; }
    bool OnPointerDown() const { return onPointMoving; }    // a press on the scene is held
    Vector2 GetScreenInputPosition() const;
    Vector3 GetScenePlaceInputPosition() const;    // the ground below it
    Vector3 GetWorldPointByPlane(Vector2 screenPoint) const;
    void FocusToObject(const Ref<CellObject>& object, Action<> onComplete, bool useScreenEffect);
    void FocusToPoint(Vector3 point, bool useTween, Action<> onComplete, bool useScreenEffect);
    bool JumpToBuildingObject(const Ref<CellObject>& object, bool isJumpTo, Action<> onJumpComplete, bool useScreenEffect);
    Ref<CellViewSystem> GetCellViewSystem() const { return cellViewSystem; }
    void CloseSelectView();
    Ref<Entity> DefaultScenUnitBehaviorTreeParent();    // made on first use

    // Taps: TumbroSceneInput.Clicks.cpp
    void OnClick(Vector2 point);
    Ref<IOptionalUnit> CheckCellObject(Vector2 point);    // who wins where several overlap
    static List<Ref<IOptionalUnit>> CheckCellObjectInput(Vector2 point);
    static Ref<IOptionalUnit> CheckObstacleObject(Vector2 point);
    static List<Ref<NavMeshSurface>> CheckClickNavSurfase(Vector2 point);
    Ref<CellObject> GetCellObjectByScreenPosition(BuildingType type) const;
    void PlayClickEffect(const Ref<CellObject>& object);
    void PlayClickEffects(const List<Ref<CellObject>>& objects) {
        for (auto& object : List(objects)) PlayClickEffect(object);
    }
    void RenovateBuilding(const Ref<CellObject>& object) { object->Renovate(); }
    bool HasChangSkinCellObject() const;
    bool HasMoveingCellObject() const;

    // In the hand: TumbroSceneInput.PickUp.cpp
    void SetPickUp(const Ref<CellObject>& object);
    bool HasPickUpBuilding() const;
    void ChangePick(const Ref<CellObject>& object);
    void SetTriggerPickUp(const Ref<CellObject>& object);
    void SetTriggerPickUpAndStartMove(const Ref<CellObject>& object);
    void TriggerPickUpAndStartMove();                  // a finger has rested on it long enough
    void SetMoveing(const Ref<CellObject>& object);    // none: the drag has ended
    void SetMovings(const List<Ref<CellObject>>& objects);
    void MoveBuildStart();
    void MoveBuilding(Vector2 point);
    void OpenCellObjectSkinView(const Ref<CellObject>& object);
    void CloseCellObjectSkinView();
    void SetPickDownOutline(const Ref<CellObject>& object) { object->SetActiveOutline(false); }

    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;
    void Update() override;

    Ref<::CameraMoveControl> cameraMoveControl;
    Ref<CellViewSystem> cellViewSystem;
    Ref<::GroundObjectMap> groundObjectMap;
    Ref<::TumbroRole> tumbroRole;
    Ref<Entity> mainScene;
    Curve clickAnimationCurve;
    bool isSceneInputEnabled = true;
    bool isBuildingDragOut = false;

private:
    static List<Touch> Presses();    // those on the town: one that began on the interface belongs to it until its end
    void HandlePresses(const List<Touch>& presses);
    void HandleMouse();    // its other buttons, and the wheel
    void HandleTwoFingers(const List<Touch>& presses);
    void EndCameraActions();
    void PressDown(Vector2 point);
    void StartPress(Vector2 point);
    void Stroke(Vector2 point);
    void PressUp();
    void LetGo();
    void EndPress(Vector2 point);
    void ForgetPress();
    void Move(Vector2 point);
    bool UseMove(Vector2 point);
    void MoveAtEdge();
    void PaintTo(Vector2 point);
    void CheckLongPress(Vector2 point);
    void StartLongPress(Vector2 point);
    void OnLongDowningEnd();
    void HideTumbroRole();
    void OnStartPlaying();
    void PutDownPicked();
    void RecyclePicked();
    void CancelPicked();
    Point2D GroundCell(Vector2 point) const;
    bool IsSecondClick(Vector2 point) const;

    bool ClickAnimal(const Ref<IOptionalUnit>& unit);
    struct Click {
        bool isHandled = false, isSelected = false, hasOpenedView = false, isObstacleView = false, isOver = false;
    };
    void ClickBuilding(Ref<CellObject> building, Click& click);
    void WalkHero(Vector2 point);
    void TriggerPickUp();
    void MoveBuilding(Vector2 point, const Ref<CellObject>& object, int index);
    void MoveBuildings(Vector2 point, const List<Ref<CellObject>>& objects);
    Vector3 DragPlace(Vector2 point, const CellObject& object, int index) const;

    Vector2 startClickPos{0};
    double startClickTime = 0;
    Vector2 flightClickPos{0};    // what has sent the view to a building, here or in a window
    double flightTime = 0;
    bool isSecondClick = false;
    float wobble = 0;                // pixels: a finger that has not moved farther still rests
    bool isStrokeWaiting = false;    // it may still become one of two fingers
    bool isDowning = false, isLongDowning = false, isDragGround = false, isInLandscapingArea = false, onPointMoving = false;
    bool _hasFocus = true;
    Action<> onSceneLoadingEnd;
    Ref<Entity> _defaultScenUnitBehaviorTreeParent;
    Point2D lastMovePoint;    // where the brush was last
    int lastPointCount = 0;
    Vector2 lastTouchPoint0{0}, lastTouchPoint1{0};
    double startCheckTouchViewTime = 0;
    float zoomTouchDistance = 0, rotateTouchDistance = 0;
    List<Ref<IOptionalUnit>> checkCellObjects;    // what the last tap has found, the first one in front
    int cellObjectSelectIndex = 0;                // repeated taps step through them
    Vector2 moveInputOffset{0};                   // from the finger to the building's origin
    List<Vector3> startMovingPoses;
    Vector3 lastStartMoveCellObjPos{0};
};
