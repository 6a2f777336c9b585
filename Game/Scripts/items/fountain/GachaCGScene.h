#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "ui/WindowOf.h"

struct BannerVO;
struct Camera;
struct CellObject;
struct LocalizationLabel;
struct SceneUnit;

/// A small stage far from the town. It shows the best of a banner: in the fountain's panel, or over the whole screen.
struct GachaCGScene : BaseObject, ModuleControl {
    void CreateRewardPrefab(const BannerVO& banner, bool isRTMode);
    Ref<CellObject> CreateBuildingPrefab(const string& buildingObjectId);
    Ref<SceneUnit> CreateCharacterPrefab(const string& sceneUnitId);
    void DestroyRewards();
    void SetCamPos(const Ref<Entity>& pose, float size);
    void OnDisable() override;

    Ref<Camera> cam;
    Ref<Entity> characterCamPos, characterCamRTPos, buildingCamPos, buildingCamRTPos;
    Ref<Entity> rewardTransform, plane;
    Ref<Entity> backdrop;    // fills what the camera sees
    bool isRTMode = false;
    Ref<CellObject> building;
    Ref<SceneUnit> sceneUnit;
};

struct GachaCGUIParam : Object, IUIParam {
    string bannerId;
};
struct GachaCGUIControl : BaseObject, ModuleControl {
    void Open(Ref<GachaCGUIParam> param);

    Ref<LocalizationLabel> bannerNameLabel, bannerUpNameLabel, remainTimeLabel;
    Ref<Entity> remainTimePanel;
};
/// What the stage shows over the whole screen.
struct GachaCGWindow : WindowOf<GachaCGWindow, GachaCGUIControl, GachaCGUIParam> {
    bool NeedsParam() const override { return true; }
    bool IsUseBlur() const override { return false; }
    float ModalAlpha() const override { return 0; }
    bool CloseIfTouchOutside() const override { return false; }
    bool UseEffectOnClose() const override { return true; }
};
