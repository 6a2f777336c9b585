#include "config/town/BuildingObjectCfg.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/map/BuildingDiskData.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationId.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

// ---- keeping one

Task<bool> SceneBuildModule::SaveBuildingBlueprintData(int slot, Action<> callback) {
    if (slot == 0 || isFriendMode) throw Error("布局{0}不能保存", slot);
    CheckSave();
    const auto store = BuildingDiskData();
    const auto before = store->GetBuildingSaveData(slot), layout = CopyBuildingSaveData(0);
    layout->ForgetGroundTextures();                          // the island goes on changing them
    layout->buildingName = before->buildingName;             // name, code and publication belong to the slot
    layout->SetCode(before->GetCode());
    layout->SetIsShare(before->IsShare());
    store->SetBuildingSaveData(slot, layout);
    const bool hasPicture = co_await store->SaveBuildingSaveDataAsync(slot);
    if (hasPicture) Log("SceneBuildModule: 建筑蓝图 {0} 保存成功", slot);
    else LogWarning("SceneBuildModule: 建筑蓝图 {0} 保存失败", slot);
    InputControlModule->SaveWhatStands();
    callback();
    co_return hasPicture;
}
void SceneBuildModule::SetBuildingBlueprintDataIsShare(int slot, bool isShare) { BuildingDiskData()->SetBuildingDataIsShare(slot, isShare); }

// ---- arranging the island after one

bool SceneBuildModule::LoadBuildingBlueprintData(int slot) {
    const auto layout = GetBuildingBlueprintData(slot);
    if (slot == 0 || !layout->HasSaveBuildingSaveData()) return false;
    LoadBlueprint(layout);
    return true;
}

/// All that stands there and may be moved. Building sites stay.
void SceneBuildModule::StoreWhatCanBeMoved() {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    for (auto& [uid, record] : Dictionary(GetDynamicCellObjectSaveDatas())) {
        if (!record || !kinds->HasData(record->buildingObjectId) || kinds->GetData(record->buildingObjectId)->NotMoveByRuntime) continue;
        if (PlayerModule->IsBuildingComplete(uid) || PlayerModule->IsBuildingTimeEnd(uid)) SetCellRecycleCellObject(uid);
    }
}

/// False when the player has too few of something; the rest is placed.
bool SceneBuildModule::TakeBuildings(const BuildingSaveData& plan) {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    auto places = GetCellLayout(BuildingType::SceneObject);
    auto island = GetBuildingSaveData();
    Dictionary<string, List<string>> stocks;                 // what may be taken, by kind
    auto stockOf = [&](const string& kind) -> List<string>& {
        if (!stocks.Contains(kind))
            stocks[kind] = PlayerBuildingDiskData()->GetBuildingObjectUIdList(kind).Where([&](auto& uid) { return !island->GetDynamicCellObjectSaveData(uid) && !PlayerModule->IsLevelUpBuilding(uid); });
        return stocks[kind];
    };
    auto place = [&](const string& uid, const string& kind, const Ref<DynamicCellObjectSaveData>& planned) {
        planned->buildingObjectId = kind;
        if (!PlayerBuildingDiskData()->HasBuildingSkin(kind, planned->buildingSkinId)) planned->buildingSkinId.clear();
        island->SetDynamicCellObjectSaveData(uid, planned);
    };
    List<Ref<DynamicCellObjectSaveData>> others;
    for (auto& [uid, planned] : plan.dynamicCellObjectSaveDatas) {
        if (!planned || !kinds->HasData(planned->buildingObjectId) || kinds->GetData(planned->buildingObjectId)->NotMoveByRuntime) continue;
        planned->offset = {CheckCellStepRound(std::clamp(planned->offset.x, 0.0f, SplitSize)), CheckCellStepRound(std::clamp(planned->offset.y, 0.0f, SplitSize))};
        const Vector2 corner = Vector2(float(planned->point.x), float(planned->point.y)) + Vector2(planned->offset), size = kinds->GetData(planned->buildingObjectId)->FloorSpace->ToV2D();
        if (places->IsBlockOther(corner.x, corner.y, size.x, size.y)) continue;          // the sea, or ruins of his own
        if (stockOf(planned->buildingObjectId).Remove(uid)) place(uid, planned->buildingObjectId, planned);       // the very same house, with who lives there
        else others.Add(planned);
    }
    bool hasAll = true;
    for (auto& planned : others) {
        string kind = planned->buildingObjectId;
        while (!kind.empty() && stockOf(kind).IsEmpty()) kind = kinds->GetNextLevelBuilding(kind);                     // it may have grown since
        if (kind.empty()) hasAll = false;
        else place(stockOf(kind).TakeAt(0), kind, planned);
    }
    return hasAll;
}

/// Painted cells, but not under ruins of his own, nor under what stays: no building site ends up in a pond, no bridge on a lawn.
void SceneBuildModule::TakeGround(const BuildingSaveData& plan, const std::unordered_set<Point2D>& staying) {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    auto island = GetBuildingSaveData();
    island->groundObjectSaveDatas.RemoveWhere([&](auto& cell) { return !cell || !(IsObstacle(cell->point) || staying.contains(cell->point)); });
    std::unordered_set<Point2D> known = staying;
    for (auto& cell : plan.groundObjectSaveDatas) {
        if (!cell || IsMapOutOrObstacle(cell->point) || !known.insert(cell->point).second) continue;
        auto own = GroundObjectSaveData::Make(GroundId::Default, cell->point);
        for (auto& id : cell->BlendGroundIds())
            if (kinds->HasData(id) && !kinds->GetData(id)->BlendGroundLayer().empty()) own->SetBlendData(kinds->GetData(id)->BlendGroundLayer(), id);
        if (!own->blendDatas.IsEmpty()) island->groundObjectSaveDatas.Add(own);
    }
    island->groundCornerRotate = plan.groundCornerRotate;
    island->ForgetGroundTextures();
}

Task<> SceneBuildModule::LoadBlueprint(Ref<BuildingSaveData> record) {
    if (!record || isFriendMode || !GridSystem()) co_return;
    constexpr const char* job = "BlueprintLoading_Net";
    ShortLoadWindow::Instance()->StartLoading(job, "加载蓝图中...");
    bool hasAll = true;
    Guard([&] {
        InputControlModule->EmptyHand();
        CheckSave();
        auto plan = record->Copy();
        plan->RemoveBrokenRecords();
        plan = CheckUpdateMapVer(plan);
        StoreWhatCanBeMoved();
        std::unordered_set<Point2D> staying;                 // cells
        for (auto& [uid, still] : GetDynamicCellObjectSaveDatas())
            if (const auto object = GetCellObjectByUId(uid)) for (auto& cell : GetCellObjectPoints(object)) staying.insert(cell);
        hasAll = TakeBuildings(*plan);
        TakeGround(*plan, staying);
        SaveSceneBuildData();
        SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
        NetModule->UploadPlayerSaveData(true);
    });
    while (GridSystem() && (GridSystem()->IsInitingCellObject() || IsLoadingMap())) co_await NextFrame();
    ShortLoadWindow::Instance()->EndLoading(job);
    if (!hasAll && GridSystem()) TopMiddleMessage::Show(Localized("有些建筑还没有，先摆上已有的吧。", LocalizationId::UI_LoadNetWorkBlueprint_NotEnoughBuilding));
}
