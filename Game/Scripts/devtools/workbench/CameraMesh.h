#pragma once
#include "devtools/workbench/DrawMesh.h"

/// A window of any outline onto what a camera sees behind it. Its material shows the camera's target.
struct CameraDrawMesh : DrawMesh {
    void OnUpdateMeshHandle() override;
    void OnStart() override;
    void OnEnable() override;
    void Update() override;
    virtual bool RendererEnabled() const { return isActive; }
    void UpdateUV() { UpdateUVByCamera(uvCamera); }
    void SetToMainCamera();
    void UpdateShow();
    void UpdateActive();
    void CheckUpdateActive() {
        if (RendererEnabled() != rendererEnabled) UpdateActive();
    }
    void SetActive(bool value) {
        isActive = value;
        UpdateActive();
    }

    bool isActive = true;
    bool isSetToMain = true;    // the camera goes with the main one
    Ref<Camera> uvCamera;
    Vector3 lastPosition{0};    // of the camera, when it was looked through last
    bool rendererEnabled = false;
};

struct TAMashUtils {
    struct BuildImageByPointData {
        Ref<Camera> camera;
        Ref<MeshObject2D> meshObject2D;
        Ref<Entity> parent;
        Vector3 cameraOffset{0};
    };
    using BuildImageByPointAct = Action<BuildImageByPointData>;
    /// Paints an outline with a camera of its own, just around it, and hands both over.
    static Ref<Texture> BuildImageByPoint(const List<Vector2>& points, const BuildImageByPointAct& buildImageByPointAct,
        const BuildImageByPointAct& buildImageByPointActEnd);
};

/// An area that brings its own camera, and shows other layers than the rest.
struct SpaceDisorderAreaMesh : BasePolygonCollider2DMesh {
    void OnStart() override;
    void BuildImageByPoint();
    void UpdateUVByBuildCamera() { UpdateUVByCamera(buildDataCamera); }
    void DeleteBuildParent() { buildDataParent->Destroy(); }

    Ref<Camera> buildDataCamera;
    int callMask = -1;    // the layers, a bit each
    Ref<ParticleSystem> pts;
    Ref<Entity> buildDataParent;
private:
    void Take(TAMashUtils::BuildImageByPointData data);
};
