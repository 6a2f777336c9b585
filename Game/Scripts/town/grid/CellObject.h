#pragma once
#include "config/town/BuildingTypes.h"
#include "modules/ModuleControl.h"
#include "town/grid/DecorateData.h"
#include "ui/BaseObject.h"

struct BuildingConstructionPlane;
struct BuildingConstructionSite;
struct BuildingObjectSceneInfoVO;
struct CellObjectInput;
struct FoundationEditTip;
struct Material;
struct ObstacleConstructionSite;
struct Renderer;
struct SkeletonAnimation;
struct VokPostOutline;

ENUM(PutDownPointType, Success, Obstacles, Out, NoMoney);
ENUM(OptionalUnitType, Building, Animal, MapTips);
ENUM(LinkAnchorEnum, None, WorkPoint, Ship, UnlockNPC);

struct CellObject;

/// Something in the scene that a player can choose.
struct IOptionalUnit {
    virtual ~IOptionalUnit() = default;
    virtual Point2D WholeSize() const = 0;    // cells
    virtual ::OptionalUnitType OptionalUnitType() const = 0;
    virtual Ref<CellObject> CellObjectSelf() const = 0;
    virtual Ref<Entity> Transform() const = 0;
};

/// Where a thing stands, and what it covers.
struct CellObjectMapData : Object {
    Point2D point;
    Ref<DecorateData> decorateData = New<DecorateData>();
};

/// All that stands on the grid: buildings, ruins, pieces of ground.
struct BaseCellObject : BaseObject {
    virtual void Init() {}
    virtual string GetUId() const = 0;
    virtual List<Ref<Entity>> OnCheckGroup() { return {}; }    // what else belongs into the group
    virtual bool IsStaticCellObject() const = 0;
    virtual void OnAddToSceneHandle() {}
    virtual void OnRemoveFromSceneHandle() {}
    virtual void OnPutDown(Vector3 target, PutDownPointType result) {}
    virtual ::BuildingType GetBuildingType() const = 0;
    virtual bool IsWaterBuilding() const { return false; }

    int X() const { return dmapData->point.x; }
    int Y() const { return dmapData->point.y; }
    Point2D Point() const { return dmapData->point; }
    void Point(Point2D point) { dmapData->point = point; }
    Vector2 Offset() const { return offset; }    // from the cell, as a share of one
    void Offset(Vector2 value) { offset = value; }
    Vector2 Size() const { return dmapData->decorateData->size; }
    Vector2 LeftDownPos() const { return Vector2(float(X()), float(Y())) + offset; }
    Vector2 RightUpPos() const { return LeftDownPos() + Vector2(std::ceil(Size().x), std::ceil(Size().y)); }
    Vector2 PositionOnMap() const { return LeftDownPos(); }
    void UpdateToPosition();    // the transform goes where the cell is
    void UpdateToPoint();       // the cell follows the transform
    void OnAddToScene() { OnAddToSceneHandle(); }
    void OnRemoveFromScene() { OnRemoveFromSceneHandle(); }
    void PutDown(Vector3 target, PutDownPointType result) { OnPutDown(target, result); }

    /// All that is mirrored, hidden and faded as one: every child but tips, frames and the box for taps.
    Ref<Entity> CheckGroup();

    Ref<CellObjectMapData> dmapData = New<CellObjectMapData>();
    Vector2 offset{0};
    Ref<Entity> group;
};
using ICellObject = BaseCellObject;

/// A named place where friends, ships and others belong.
struct CellObjectLinkAnchor : Object {
    LinkAnchorEnum anchorId = LinkAnchorEnum::None;
    string id;
    Ref<Entity> point;
};
/// Enters its own object as such a place, under its name.
struct LinkSpot : BaseObject {
    void OnReadyAwake() override;
};
struct CellObjectSkAnimData : Object {
    string skAnimId;
    Ref<SkeletonAnimation> skAnimCtl;
};

/// A building, a decoration, a tree, a ruin.
struct CellObject : BaseCellObject, ModuleControl, IOptionalUnit {
    void OnAwake() override;
    void OnEnable() override;
    void OnDestroy() override;
    void Update() override;

    // What it is
    string GetUId() const override { return isStaticCellObject ? staticCellObjectId : buildingUId; }
    bool IsStaticCellObject() const override { return isStaticCellObject; }
    ::BuildingType GetBuildingType() const override { return buildingType; }
    bool IsWaterBuilding() const override;
    string overrideGround() const { return dmapData->decorateData->overrideGround; }    // that it lays under itself
    void overrideGround(const string& groundId) { dmapData->decorateData->overrideGround = groundId; }
    Ref<BuildingObjectSceneInfoVO> ConfigData() const;
    Ref<BuildingObjectSceneInfoVO> GetConfigDataVO() const { return ConfigData(); }
    bool IsObstacle() const;
    bool IsCanPickUp() const;
    bool HasWorking() const;
    bool HasObstacleObject() const;
    Ref<CellObject> ParentCellObject() const;    // the building that this one belongs to, or itself
    bool NotSelectedFrame() const;
    bool HasNavSurface();
    void InitOnPutComplete() { InitSkin(); }    // it was made from its template

    void SetFlip(bool value) {
        isFlip = value;
        UpdateFlip();
    }
    void UpdateFlip();
    bool GetFlip() const { return isFlip; }
    void SetIsShowGroup(bool isShown) { CheckGroup()->SetActive(isShown); }
    void SetNavBuildingObsIsActive(bool isActive);
    List<Ref<Entity>> OnCheckGroup() override;
    void OnPutDown(Vector3 target, PutDownPointType result) override;

    // Named places and figures
    Ref<Entity> GetLinkAnchor(const string& id) const;
    Ref<Entity> GetRandomLinkAnchor() const;
    List<string> GetLinkAnchorIds() const;
    List<Ref<Entity>> GetWorkLinkAnchors() const;
    Vector3 GetNPCAnchor(const string& id) const;
    Ref<CellObjectSkAnimData> GetCellobjSkAnimData(const string& id) const;
    Ref<SkeletonAnimation> GetSkAnim(const string& id) const;
    List<string> GetSkAnimIds() const;
    Ref<Entity> ClickEffectGroup() const { return clickEffectGroup ? clickEffectGroup : Ref<Entity>(entity); }

    // The box for taps
    Ref<::CellObjectInput> CellObjectInput();
    Ref<IOptionalUnit> GetCellObjectInput();
    Vector3 GetWorldPointAtColliderPoint(float x, float y, float z);    // 0 to 1 along each side of the box
    Point2D WholeSize() const override { return dmapData->decorateData->size.GetPoint2D(); }
    ::OptionalUnitType OptionalUnitType() const override { return ::OptionalUnitType::Building; }
    Ref<CellObject> CellObjectSelf() const override { return const_cast<CellObject*>(this); }
    Ref<Entity> Transform() const override { return entity; }

    // Its looks: CellObject.Looks.cpp
    virtual void ChangeSkin(const string& skinId);
    virtual void OnSkinChangedHandler();
    virtual string CurrentSkin() const { return buildingSkinId; }
    virtual List<string> Skins() const { return skinMap.Keys(); }
    virtual string DefaultSkin() const { return skinMap.IsEmpty() ? string() : skinMap.begin()->first; }
    virtual bool HasSkin() const { return !skinMap.IsEmpty() || !buildingSkinId.empty(); }
    virtual void InitSkin();
    void InitSkinMap();
    void ChangeNextSkin();
    void SetActiveOutline(bool isActive);
    bool IsActiveOutline() const;
    void SetTreeShakePower(float power);
    void SetHide(bool hides);    // fades so that one sees what stands behind
    void ChangeIsHide() { SetHide(isHide); }
    bool IsHidden() const { return isHide; }
    void ChangShader(const string& shaderName);
    void RevertShader();
    void Renovate();    // after a long absence
    bool isLongTimeNoLogin() const { return bool(LongTimeLoadObj); }
    void SetPartOfBuildingsActive(bool isActive);
    void PlayPickUpEffect();
    void PlayDownEffect();

    // Building mode seen as a plan: CellObject.Foundation.cpp
    bool IsCanTurnToFoundation() const;
    bool IsCanShowGroup() const;
    void UpdateIsShowGroupInFoundationMode();
    void ResetCellInputSizeInFoundationMode();
    void AddFoudationEditTip();

    // Sites
    void SetToBuildingConstructionSite();
    void SetToBuildingConstructionPlane();
    void SetToObstacleConstructionSite();
    Ref<ObstacleConstructionSite> GetObstacleConstructionSite() const { return obstacleConstructionSite; }

    string buildingObjectId, buildingSkinId, buildingUId;
    ::BuildingType buildingType = ::BuildingType::SceneObject;
    bool isStaticCellObject = false;    // part of the island, not of what the player owns
    string staticCellObjectId;
    bool isFlip = false;
    bool hasWorkAnim = false;
    bool isCanClicked = true;
    Ref<Entity> onlyPickUpShow;
    List<Ref<Entity>> maskGroups, hideTargets;
    List<Ref<CellObjectLinkAnchor>> linkAnchors, npcAnchors;
    List<Ref<CellObjectSkAnimData>> skAnimDatas;
    Ref<Entity> clickEffectGroup;
    Ref<Entity> hangingAnimals;
    Ref<Entity> LongTimeLoadObj;    // it looks as if nobody had been here for long
    Action<> OnSkinChanged;

    Ref<::ObstacleConstructionSite> obstacleConstructionSite;
    Ref<::BuildingConstructionSite> buildingConstructionSite;
    Ref<::BuildingConstructionPlane> buildingConstructionPlane;
    bool isLoadingObstacleConstructionSite = false, isLoadingBuildingConstructionSite = false,
         isLoadingBuildingConstructionPlane = false;

private:
    void OnRemoveObstacle(string uid);
    void OnPlayCGModeChanged();
    void OnPickUpBuildingChanged();
    void OnPickDownBuilding(Ref<CellObject> object);
    void NameItself();
    void HideItself() { entity->SetActive(false); }
    void CheckLongTimeNoLogin();
    void ShowHideShare();
    List<Ref<Renderer>> RenderersToHide();
    Ref<Material> MaskFor(Renderer& renderer);

    Ref<::CellObjectInput> cellObjectInput;
    Ref<::FoundationEditTip> foundationEditTip;
    Ref<VokPostOutline> _postOutline;
    bool isNavBuildingObsIsActive = true;
    optional<bool> hasNavSurface;
    Dictionary<string, Ref<Entity>> skinMap;
    bool isHide = false;
    float tweenEffect = 0;    // 0 seen, 1 faded
    Dictionary<Ref<Renderer>, Ref<Material>> rendererMaterialDic, hideEffectMaterials;
    Ref<Material> defaultHideEffectMaterial, hideEffectMaterial_NightLight, cacheMaterial;
};

/// Plays a building's figures: at work while it works, idle otherwise.
struct CellObjectWorkAnimations : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    List<Ref<SkeletonAnimation>> workSkeletons;
    string workAnimName, idleAnimName;
private:
    void ShowWork();
    Ref<CellObject> cellObject;
};
