#pragma once
#include "config/town/BuildingTypes.h"
#include "modules/BaseModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObjectSaveData.h"

struct BuildPickUpTips;
struct BuildingObjectSceneInfoVO;
struct CellObject;
struct CellViewSystem;
struct ClickTipsUI;
struct GroundObjectSaveData;
struct LCUserData;
struct PickUpBuildingData;
struct VokPlayTween;

ENUM(InputControlMode, None = 0, MultipleSelect = 1, QuickPlace = 2, QuickRecycle = 4, LandscapingSelection = 8,
    LandscapingPlacement = 16);
/// Why something can't stand where the player wants it.
ENUM(BlockType, None, MapOut, Building, Obstacle, Road, WaterBuildingOnLand, LandBuildingOnWater);

/// All that is known of the player's work on the island. It begins anew with each town.
struct TownEditing {
    InputControlMode inputMode = InputControlMode::None;
    BlockType lastBlockType = BlockType::None;
    bool isBuildingMode = false, isFoundationMode = false, isMultipleEditMode = false;    // the town's view sets them
    bool isBuildingSelectListExpanded = false;
    bool isQuickAutoAlign = false;
    string useingGroundId;
    ::GroundFillMode groundFillMode = ::GroundFillMode::Paint;
    List<Ref<CellObject>> pickUpCellObjects, moveingCellObjects;
    string quickPlaceBuildingId;
protected:
    bool isCreateMode = false;    // what is in the hand is new
    double placedAt = -1;         // when the last new building was put there
    bool isCanPickUp = true;
    bool _isEditingFromBuildingList = false;
    Ref<CellObject> changeSkincCellObject;
    string useingFarmCombineId, produceDrawing, buildingShowing;
    bool isHarvest = false, isWatering = false, isNeedCloseCellView = false, isHarvestSequence = false;
    List<string> needTriggerFarmItem, lastJumpBuildingObjectIds;
    Dictionary<Ref<Object>, string> combineSequenceCache;
    Dictionary<Ref<CellObject>, Ref<ClickTipsUI>> linkBuildingClickTips;
    float cameraRotateOffset = 0;
    List<Vector2> continuousPlaceHistoryRealPos;    // the last three, the oldest first
    Ref<PickUpBuildingData> landscapingSelectionData;
    string currentLandscapingDataId;
    Ref<PickUpBuildingData> quickPlacePickUpData;    // the footprint under the stroke
    Vector3 lastQuickPlacePosition{0};
    optional<Vector3> lastQuickRecyclePosition;    // of this stroke
    double lastQuickPlaceTime = -1;
    bool isShowQuickPlaceTips = false;    // a stroke is being drawn
    Ref<CellObject> lastQuickPlace;
    List<Ref<CellObject>> quickPlaceTempBuildings, quickRecycleTempBuildings;
    Dictionary<Ref<CellObject>, bool> originalBuildingVisibility;
};

/// What the player is about on the island: building, moving, painting, harvesting. It says what changes; the scene's
/// input and the grid do it.
struct InputControlModule : BaseModule, TownEditing {
    Ref<EventCenter> InputControlEvent = New<EventCenter>();

    // One mode at a time
    bool IsMultipleSelectMode() const { return inputMode == InputControlMode::MultipleSelect; }
    void IsMultipleSelectMode(bool value) { inputMode = value ? InputControlMode::MultipleSelect : InputControlMode::None; }
    bool IsQuickPlaceMode() const { return inputMode == InputControlMode::QuickPlace; }
    void IsQuickPlaceMode(bool value) { inputMode = value ? InputControlMode::QuickPlace : InputControlMode::None; }
    bool IsQuickRecycleMode() const { return inputMode == InputControlMode::QuickRecycle; }
    void IsQuickRecycleMode(bool value);
    bool IsLandscapingSelectionMode() const { return inputMode == InputControlMode::LandscapingSelection; }
    void IsLandscapingSelectionMode(bool value);
    bool IsLandscapingPlacementMode() const { return inputMode == InputControlMode::LandscapingPlacement; }
    void IsLandscapingPlacementMode(bool value);
    bool IsLandscaping() const { return IsLandscapingSelectionMode() || IsLandscapingPlacementMode(); }
    void LeaveLandscaping();    // he has gone elsewhere: no window of designs opens again
    void ResetInputState();
    void EmptyHand();    // as if the player had thought better of it
    void OnPlayerLeft() override;
    bool IsBuildingMode() const { return isBuildingMode; }
    bool IsFoundationMode() const { return isFoundationMode; }
    bool IsMultipleEditMode() const { return isMultipleEditMode; }
    void ExitBuildMode();
    void SetCreateMode(bool value) { isCreateMode = value; }
    bool IsCreateMode() const { return isCreateMode; }
    void SetIsCanPickUp(bool value) { isCanPickUp = value; }
    bool IsCanPickUp() const;
    void SetEditingFromBuildingList(bool value);    // a new row of placements begins
    bool IsEditingFromBuildingList() const { return _isEditingFromBuildingList; }
    bool IsQuickPlace() const;    // a stroke would place something now
    Vector2 GetScreenInputPosition() const;
    void OnPointDown(Vector2 point) { InputControlEvent->PostEvent(InputControlEventName::OnPointDown, point); }

    // In the hand: InputControlModule.PickUp.cpp
    void SetPickUpCellObjects(const Ref<CellObject>& object);
    bool HasPickUpCellObject() const { return !pickUpCellObjects.IsEmpty(); }
    const List<Ref<CellObject>>& GetPickUpCellObjects() const { return pickUpCellObjects; }
    void SetMoveingCellObject(const List<Ref<CellObject>>& objects);    // an empty list: the drag has ended
    bool IsMoveingBuilding() const { return !moveingCellObjects.IsEmpty(); }
    const List<Ref<CellObject>>& GetMoveingCellObjects() const { return moveingCellObjects; }
    void PickUpBuilding(const Ref<CellObject>& object);
    void OnPickDownBuilding(const Ref<CellObject>& object) {
        InputControlEvent->PostEvent(InputControlEventName::OnPickDownBuilding, object);
    }
    void PickUpBuildingMoveEnd();
    void PickUpBuildingMoveEnd(const List<Ref<CellObject>>& objects) { CheckPickDownBuildings(objects); }
    void CheckPickDownBuildings(const List<Ref<CellObject>>& objects) {
        for (auto& object : List(objects)) CheckPickDownBuilding(object);
    }
    void CheckPickDownBuilding(const Ref<CellObject>& object);
    void CancelPickUpBuilding();
    void CancelMoveBuilding() { CancelPickUpBuilding(); }
    void CancelPickUpBuildings(const List<Ref<CellObject>>& objects) {
        for (auto& object : List(objects)) CancelPickUpBuilding(object);
    }
    void CancelPickUpBuilding(const Ref<CellObject>& object);
    bool CheckCreateMode(const Ref<CellObject>& object);    // a new one simply goes
    void RecyclePickUpBuilding();
    void RecyclePickUpBuildings(const List<Ref<CellObject>>& objects) {
        for (auto& object : List(objects)) RecyclePickUpBuilding(object, false);
    }
    void RecyclePickUpBuilding(const Ref<CellObject>& object, bool isPlayClip);

    // Buying what is in the hand, and the next one of it
    void CheckPickUpBuildingMoveEnd();
    void TriggerBuildingSuccess(const string& buildingObjectId);
    void SaveWhatStands();    // while nothing is in the hand
    void CheckPlaceForContinuousMode(
        Vector2 size, Point2D ownerPoint, const string& buildingObjectId, string buildingUId, Vector2 offset);
    bool FindPointForContinuousMode(
        Point2D ownerPoint, Vector2 ownerOffset, Vector2 size, int checkLength, Point2D& point, Vector2& offset);
    void RecordContinuousPlacePoint(Point2D point, Vector2 offset);
    void ClearContinuousPlaceHistory() { continuousPlaceHistoryRealPos.Clear(); }
    Vector2 CalculateMainDirection() const;    // in which the player is placing; zero while nobody can tell
    static Vector2 NormalizeToCardinalDirection(Vector2 direction);    // the nearest of eight

    // Several at once
    void ExitMultipleSelectMode();
    void CheckPickDownBuildingInMultipleMode(const Ref<CellObject>& object, bool exited);
    bool ConfirmMultipleSelectBuildings();
    bool ConfirmMultiplePlace(const List<Ref<CellObject>>& objects);
    void CancelMultipleSelectBuildings();
    void ClearMultipleSelectState();

    // Buildings that change together
    void FixUpBuilding(Ref<CellObject> object);
    void ClipBuilding(string buildingUId);

    // To a building: InputControlModule.Jumps.cpp
    bool JumpToBuildingObject(const string& buildingObjectId, Action<> onJumpComplete = {}, bool useScreenEffect = true);
    void JumpToBuildingObject(const Ref<CellObject>& object, Action<> onJumpComplete = {}, bool useScreenEffect = true);
    void JumpToBuildingObjectByType(BuildingObjectType type);
    void CheckJumpToBuildingObject(const string& buildingId);
    void OpenBuildingUIList(const string& buildingId);
    void FocusToObject(const Ref<CellObject>& object, Action<> onComplete = {}, bool useScreenEffect = true);
    Ref<CellObject> FocusToObject(const string& buildingObjectId, Action<> onComplete = {});
    void FocusToPoint(Vector3 worldPoint, bool useTween);
    Ref<CellObject> GetNextCellObject(List<Ref<CellObject>>& objects, Vector3 position);
    void ShowSceneArrowTips(Vector3 position, float showTipsTime);

    // Tools of fields and workshops
    void SetUseingFarmItemId(string id);
    void AddNeedTriggerFarmItem(const string& uid) { needTriggerFarmItem.AddOnce(uid); }
    bool HasUseingFarmItem() const { return !useingFarmCombineId.empty(); }
    const string& GetUseingCominbeId() const { return useingFarmCombineId; }
    void SetIsHarvest(bool value);
    bool IsHarvest() const { return isHarvest; }
    void SetIsWatering(bool value);
    bool IsWatering() const { return isWatering; }
    void MarkNeedCloseCellView() { isNeedCloseCellView = true; }
    bool IsNeedCloseCellView() const { return isNeedCloseCellView; }
    void CheckNeedCloseCellView();
    void CheckCancelUseing();    // ends every tool
    void SetProduceDrawing(const string& id);
    bool HasProduceDrawing() const { return !produceDrawing.empty(); }
    const string& GetProduceDrawing() const { return produceDrawing; }
    void AddCombineSequenceCache(const string& combineId, const Ref<Object>& item) { combineSequenceCache[item] = combineId; }
    List<string> GetCombineSequenceCache() const { return combineSequenceCache.Values(); }
    const Dictionary<Ref<Object>, string>& GetCombineSequenceCacheDict() const {
        return combineSequenceCache;
    }    // slots that a dragged recipe has touched
    void ClearCombineSequenceCache() { combineSequenceCache.Clear(); }
    void SetIsHarvestSequence(bool value);
    bool IsHarvestSequence() const { return isHarvestSequence; }
    void SetIsHarvestSequenceWithEffect(bool value, const Ref<VokPlayTween>& tween);
    bool HarvestProduce(const string& uid, int slotIndex, const Ref<Entity>& place);

    // What is open and chosen
    Ref<CellViewSystem> GetCellViewSystem() const;
    bool HasCellView() const;
    Ref<CellObject> GetSelectingCellObject() const;
    Ref<CellObject> GetSelectingCellObject_UI() const;
    void OnCellViewChanged(string buildingId);
    void SelectCellObject(const Ref<CellObject>& object);
    void SetShowingBuildingId(const string& id);
    const string& GetShowingBuildingId() const { return buildingShowing; }
    bool HasBuildingShowing() const { return !buildingShowing.empty(); }
    void SetChangeSkincCellObject(const Ref<CellObject>& object);
    Ref<CellObject> GetChangeSkincCellObject() const { return changeSkincCellObject; }
    bool HasChangeSkinCelleObject() const { return bool(changeSkincCellObject); }
    void ChangeObjectSkin(const Ref<CellObject>& object, const string& skinId);
    List<string> GetObjectSkins(const Ref<CellObject>& object) const;
    void OnSkinUIStateChanged(bool isOpen) { InputControlEvent->PostEvent(InputControlEventName::OnSkinUIStateChanged, isOpen); }
    void AddLinkBuildingClickTips(const Ref<CellObject>& object, const Ref<ClickTipsUI>& tips) {
        linkBuildingClickTips.Add(object, tips);
    }
    void RemoveLinkBuildingClickTips(const Ref<CellObject>& object) { linkBuildingClickTips.Remove(object); }
    bool HasLinkBuildingClickTips(const Ref<CellObject>& object) const { return linkBuildingClickTips.Contains(object); }
    void AddLastBuildingObjectId(const string& id) { lastJumpBuildingObjectIds.AddOnce(id); }
    const List<string>& GetLastBuildingObject() const { return lastJumpBuildingObjectIds; }
    void RemoveLastBuildingObject(const string& id) { lastJumpBuildingObjectIds.Remove(id); }
    void RemoveLastBuildingObject() { lastJumpBuildingObjectIds.Clear(); }
    void SetCameraRotateOffset(float value);
    float GetCameraRotateOffset() const { return cameraRotateOffset; }
    void SetLastBlockType(BlockType type) { lastBlockType = type; }
    bool CheckCanPlace(const List<Ref<CellObject>>& objects);    // all of them, where they are now; else the player hears why not
    string GetBlockName() const;

    // The island's name is the player's, too: InputControlModule.Naming.cpp
    int GetMonthlyRemainRenameCount() const;
    void ShowRenameInput(const Action<>& taskSuccess = {}, const Ref<LCUserData>& userData = nullptr, bool hideCancel = false);
    void OnSetRenameInfo(const Action<>& taskSuccess, const string& playerName, const Ref<LCUserData>& userData);
    void ShowSignatureInput(const Ref<LCUserData>& userData, const Action<>& taskSuccess = {});
    void ShowReportInput(const string& playerId);    // what he has done
    Task<> OnSetSignature(string signature, Ref<LCUserData> userData, Action<> taskSuccess);

    // Painting the ground: InputControlModule.Ground.cpp
    bool HasUseingGroundObject() const { return !useingGroundId.empty(); }
    const string& GetUseingGroundId() const { return useingGroundId; }
    void SetUseingGroundId(const string& id);
    static bool IsTargetGround(
        const string& targetGroundId, const Ref<GroundObjectSaveData>& record);    // the cell shows it already
    void CheckFillGroundObject(Point2D cell, const string& groundId);    // this cell, or all like it that hang together with it
    void CancelUseingGround();                                           // all is as it was before
    void ConfirmUseingGround();

    // A piece of the town, to save it as a design or to place one
    Ref<PickUpBuildingData> LandscapingSelectionData();    // made when it is first asked for
    void EnterLandscapingSelectionMode();
    void EnterLandscapingPlacementMode(const string& landscapingDataId);
    void SetCurrentLandscapingDataId(const string& id) { currentLandscapingDataId = id; }
    const string& GetCurrentLandscapingDataId() const { return currentLandscapingDataId; }
    void CheckLandscapingSelectionMove(Vector3 screenPoint) {
        InputControlEvent->PostEvent(InputControlEventName::DragLandscapingSelection, screenPoint);
    }
    bool IsInLandscapingArea(Vector2 screenPoint) const;
    Vector2 ScreenToPoint(Vector2 screenPoint) const;    // in cells

    // By strokes: copies that are no part of the town until they are paid, houses that only hide until it is agreed.
    // InputControlModule.Strokes.cpp
    void SetQuickPlaceBuildingId(const string& id);
    const string& GetQuickPlaceBuildingId() const { return quickPlaceBuildingId; }
    bool ValidateQuickPlaceConditions() const;
    void TryQuickPlace(Vector3 worldPoint);
    void QuickPlaceAt(const BuildingObjectSceneInfoVO& row, Vector2 gridPoint);
    bool CanCreateMoreQuickPlaceBuildings() const;
    int GetMaxUnlockCount(const string& buildingId) const;    // -1: as many as you like
    int GetQuickPlaceTempBuildingCount() const { return quickPlaceTempBuildings.Count(); }
    const List<Ref<CellObject>>& GetQuickPlaceTempBuildings() const { return quickPlaceTempBuildings; }
    bool ConfirmQuickPlaceBuildings();
    void CancelQuickPlaceBuildings();
    void CloseQuickPlaceTips();
    void TryQuickRecycle(Vector3 worldPoint);
    Ref<CellObject> GetCellObjectAtPosition(Vector3 worldPoint) const;
    void AddQuickRecycleBuilding(const Ref<CellObject>& object);
    bool ConfirmQuickRecycleBuildings();
    void RecycleBuildingInternal(const Ref<CellObject>& object);
    void CancelQuickRecycleBuildings();
    void ClearQuickRecycleCache();
    int GetQuickRecycleBuildingCount() const { return quickRecycleTempBuildings.Count(); }

    Ref<::BuildPickUpTips> buildPickUpTips;    // the ring of the interface
    int monthlyMaxRenameCount = 3;

private:
    void CheckMoveing();
    void ExitGroundEditingMode();
    void SetBuildingMoveEnd(const string& buildingObjectId, Point2D ownerPoint, const Ref<CellObject>& object);
    void BuyEndCheck(const string& buildingObjectId, Point2D ownerPoint, Vector2 size, Vector2 offset);
    void PutBack(const Ref<CellObject>& object);
    void ShowAgain(const Ref<CellObject>& object);
    void CheckQuickRecycle(Vector3 worldPoint);
};
