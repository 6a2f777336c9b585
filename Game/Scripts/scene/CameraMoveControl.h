#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct VirtualCamera;

ENUM(CameraActionType, None, Move, Zoom, Rotate);

/// Leads the town's camera: a rig on the ground that pans, a distance, a tilt. The ground stays under the finger.
struct CameraMoveControl : BaseObject, ModuleControl {
    void AddMoveOffset(Vector3 offset);
    void LockToPosition();    // back inside the limits
    void OnPointDown(Vector2 point);
    void OnPointMove(Vector2 point);
    void OnPointPass(Vector2 point) { _lastPoint = point; }    // the finger moves something else

    void StartZoom(Vector2 point, float scroll);
    void ZoomTo(Vector2 point, float fraction);
    void StartZoomByTouch(Vector2 point, float distance);
    void ZoomByTouch(Vector2 a, Vector2 b);
    void ZoomCamera(float delta);    // positive: closer
    void ZoomCameraTo(float fraction);
    void ZoomCameraAndAutoMoveToPoint(float delta);
    void ZoomCameraToAndAutoMoveToPoint(float fraction);
    void UpdateToZonePoint();
    void EndZoom();
    void AddOnZoomEndAction(const Action<>& callback) { OnZoomEndAction += callback; }
    void RemoveOnZoomEndAction(const Action<>& callback) { OnZoomEndAction -= callback; }

    void OnRotatePointDown(Vector2 point);
    void OnRotatePointMove(Vector2 point);
    void EndRotate() {
        if (cameraActionType == CameraActionType::Rotate) cameraActionType = CameraActionType::None;
    }
    void SetRotateByLerp(float angle);
    void SetRotateByNormalizedValue(float value) { CameraRotateLerp(value); }
    void InItRotate();

    void CheckDistance();
    float GetCameraDistance() const;
    void ResetCameraParam(bool resetDistance);
    /// To a place: far away behind a dark screen, near by gliding, or at once.
    void Focus(Vector3 point, bool useTween, Action<> onComplete, bool useScreenEffect);

    float MoveSpeed() const;
    float ZoomSpeed() const;
    float cameraDistanceLerp() const;    // 0 near, 1 far
    void cameraDistanceLerp(float value);
    float CameraDistance() const;
    float CameraRotateLerp() const;
    void CameraRotateLerp(float value);
    bool IsFocusing() const { return isFocusing; }
    CameraActionType GetCameraActionType() const { return cameraActionType; }
    Vector3 GetPointByPlane(Vector2 point) const;

    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;
    void Update() override;

    Ref<VirtualCamera> virtualCamera;
    float moveSpeed = 1, maxMoveSpeed = 20;
    Vector2 leftDownDistanceMoveOffset_Min{-10}, rightUpDistanceMoveOffset_Min{10};    // x and z that the rig keeps to, nearest
    Vector2 leftDownDistanceMoveOffset_Max{-10}, rightUpDistanceMoveOffset_Max{10};    // and farthest
    float startCameraDistanceLerp = 10;
    float cameraDistanceMin = 1, cameraDistanceMax = 20, cameraDistanceMax_play = 20, cameraDistanceSpeed = 10;
    Curve cameraDistanceCurve;
    float startRotate = 45, rotateMin = 10, rotateMax = 80, rotateSpeed = 10;
    float maxAutoMoveTime = 0;    // seconds that it glides on
    CameraActionType cameraActionType = CameraActionType::None;
    Action<> OnZoomEndAction;

private:
    void SetRotate(float angle);
    void MoveRig(Vector3 place);
    std::pair<Vector2, Vector2> Limits() const;    // x and z, at the distance of now
    void OnBuildingModeChanged();
    float DistanceAt(float fraction) const;
    Routine FocusBehindDark(Vector3 place, Action<> onComplete);

    Vector2 _lastPoint{0}, _zoomPosition{0}, _lastRotatePoint{0};
    float needUpdateToPointTime = 0;
    Vector3 _lastZoomPositionByPlane{0};
    float _rotateValue = 0, _lastTouchZoomSize = 0;
    float autoMoveSpeed = 0, stopTouchMoveSpeed = 0, autoMoveTime = 0;
    float sinceMove = 0;    // seconds
    Vector3 autoMoveDirection{0};
    bool isFocusing = false;
    int jumps = 0;
};
