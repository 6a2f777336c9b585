#pragma once
#include "ui/BaseObject.h"

struct Camera;
struct Renderer;

/// Shows a simpler drawing from further away: PATH/rock.png has others at PATH/lod/rock_lod1.png to 3.
struct TextureLODController : BaseObject {
    void Initialize(const string& path, int level, const Ref<Renderer>& renderer, const string& property);
    string GetTexturePathByLOD(int level) const;    // empty: there is none
    static string ConvertAssetsPathToResourceName(const string& path) {
        return path.starts_with("Assets/") ? path.substr(7) : path;
    }
    void LoadAndApplyLOD(int level);

    string originalTexturePath;
    int currentLODLevel = 3;    // 0: all there is to see
    Ref<Renderer> targetMeshRenderer;
    string texturePropertyName = "_MainTex";
private:
    Task<> Load(int level, string path);
    bool HasMaterial() const;
    int comingLevel = -1;    // the one that is being read
};

/// All of them below an object.
struct TextureLODControllerGroup : BaseObject {
    void OnEnable() override;
    const List<Ref<TextureLODController>>& LODControllers();
    int ControllerCount() { return LODControllers().Count(); }
    void CollectLODControllers();
    void Refresh() { CollectLODControllers(); }
    void SetAllLODLevel(int level);
    void SetAllToOriginal() { SetAllLODLevel(0); }
    void SetAllToLOD1() { SetAllLODLevel(1); }
    void SetAllToLOD2() { SetAllLODLevel(2); }
    void SetAllToLOD3() { SetAllLODLevel(3); }
    void SetLODByDistance(Ref<Camera> camera, float distance1, float distance2, float distance3);
    Dictionary<int, int> GetLODLevelStatistics();    // how many show each level
    bool autoCollect = true, includeInactive = true;
private:
    List<Ref<TextureLODController>> lodControllers;
};

/// Chooses the level by how far the camera is away.
struct LODCameraController : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    void Update() override;
    void SetDistances(float distance1, float distance2, float distance3);
    Ref<TextureLODControllerGroup> lodGroup;
    Ref<Camera> targetCamera;
    float lod1Distance = 10, lod2Distance = 50, lod3Distance = 100;
private:
    bool IsReady();
};
