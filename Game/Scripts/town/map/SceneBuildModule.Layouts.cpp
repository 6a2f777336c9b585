/*
 * Keeps the island in numbered slots and rearranges it after a saved or foreign layout. Slot 0 is
 * the island itself, the others are copies. LoadBlueprint does the rearranging: it keeps the
 * present state in the slot LayoutBefore, stores what may be moved, then takes over buildings and
 * ground from the plan. TakeBuildings and TakeGround rely on that order, since they treat whatever
 * still has a record or an object as staying. What can't be placed is left out and reported in a
 * message at the end.
 */
#include "config/town/BuildingObjectCfg.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/designs/SharedLayout.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/Footprints.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationId.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

// ---- keeping one

/// The island as it stands now, in a slot.
Ref<BuildingSaveData> SceneBuildModule::KeepLayout(int slot) {
    // Brings the saved record up to date first, as the copy is made from that and not from the
    // scene.
    CheckSave();
    const auto before = GetBuildingBlueprintData(slot), layout = CopyBuildingSaveData(0);
    layout->buildingName = before->buildingName;    // name, code and publication belong to the slot
    layout->SetCode(before->GetCode());
    layout->SetIsShare(before->IsShare());
    BuildingDiskData()->SetBuildingSaveData(slot, layout);
    return layout;
}
Task<bool> SceneBuildModule::SaveBuildingBlueprintData(int slot, Action<> callback) {
    // Slot 0 would be overwritten with a copy of itself, and in friend mode the island in view is
    // not the player's.
    if (slot == 0 || isFriendMode) throw Error("布局{0}不能保存", slot);
    KeepLayout(slot);
    const bool hasPicture = co_await BuildingDiskData()->SaveBuildingSaveDataAsync(slot);
    if (hasPicture) Log("SceneBuildModule: 建筑蓝图 {0} 保存成功", slot);
    else LogWarning("SceneBuildModule: 建筑蓝图 {0} 保存失败", slot);
    InputControlModule->SaveWhatStands();
    // Called whether or not the picture was saved; only the result tells the difference.
    callback();
    co_return hasPicture;
}
void SceneBuildModule::SetBuildingBlueprintDataIsShare(int slot, bool isShare) {
    BuildingDiskData()->SetBuildingDataIsShare(slot, isShare);
}

// ---- arranging the island after one

bool SceneBuildModule::LoadBuildingBlueprintData(int slot) {
    const auto layout = GetBuildingBlueprintData(slot);
    if (slot == 0 || !layout->HasSaveBuildingSaveData()) return false;
    // Not awaited, so true says only that loading was started. It may go on over several frames.
    LoadBlueprint(layout);
    return true;
}

/// All that stands there and may be moved. Building sites stay.
void SceneBuildModule::StoreWhatCanBeMoved() {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    // Goes through a copy, because recycling changes the dictionary.
    for (auto& [uid, record] : Dictionary(GetDynamicCellObjectSaveDatas())) {
        if (!record || !kinds->HasData(record->buildingObjectId) || kinds->GetData(record->buildingObjectId)->NotMoveByRuntime)
            continue;
        // Still under construction means neither complete nor past its time, and such a building
        // keeps its record and place.
        if (PlayerModule->IsBuildingComplete(uid) || PlayerModule->IsBuildingTimeEnd(uid)) SetCellRecycleCellObject(uid);
    }
}

/// Why something of the plan is not placed; empty when all of it is.
string SceneBuildModule::TakeBuildings(const BuildingSaveData& plan) {
    // Works in two passes. The first places houses the player owns under the very uid of the plan;
    // the second fills the remaining places with others of the same kind or a higher level. Each
    // placed thing joins `standing`, so later ones can't overlap it.
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    auto places = GetCellLayout(BuildingType::SceneObject);
    auto island = GetBuildingSaveData();
    Footprints standing;
    for (auto& [uid, still] : island->dynamicCellObjectSaveDatas)
        if (still && kinds->HasData(still->buildingObjectId)) standing.Add(*still);
    Dictionary<string, List<string>> stocks;    // what may be taken, by kind
    // The list of a kind is made when first asked for: owned, not on the island and not replaced
    // by a higher level. Both passes take uids out of it, so no house is used twice.
    auto stockOf = [&](const string& kind) -> List<string>& {
        if (!stocks.Contains(kind))
            stocks[kind] = PlayerBuildingDiskData()->GetBuildingObjectUIdList(kind).Where(
                [&](auto& uid) { return !island->GetDynamicCellObjectSaveData(uid) && !PlayerModule->IsLevelUpBuilding(uid); });
        return stocks[kind];
    };
    auto place = [&](const string& uid, const string& kind, const Ref<DynamicCellObjectSaveData>& planned) {
        planned->buildingObjectId = kind;
        // A skin the player may not wear is dropped, and the building is placed all the same.
        if (!PlayerModule->MayWearSkin(kind, planned->buildingSkinId)) planned->buildingSkinId.clear();
        island->SetDynamicCellObjectSaveData(uid, planned);
    };
    List<Ref<DynamicCellObjectSaveData>> others;
    bool hasAll = true, hasRoom = true;
    for (auto& [uid, planned] : plan.dynamicCellObjectSaveDatas) {
        const auto kind = kinds->GetData(planned->buildingObjectId);
        const auto still = island->GetDynamicCellObjectSaveData(uid);
        // Skips kinds that can't be moved, and a building that already stands as planned, with the
        // same uid, kind and cell. Otherwise it would be found blocked by itself.
        if (kind->NotMoveByRuntime ||
            (still && still->buildingObjectId == planned->buildingObjectId && still->point == planned->point))
            continue;
        const Vector2 corner = Vector2(float(planned->point.x), float(planned->point.y)) + Vector2(planned->offset),
                      size = kind->FloorSpace->ToV2D();
        if (places->IsBlockOther(corner.x, corner.y, size.x, size.y) || standing.IsTaken(*planned)) hasRoom = false;
        else if (stockOf(planned->buildingObjectId).Remove(uid)) {    // the very same house, with who lives there
            place(uid, planned->buildingObjectId, planned);
            standing.Add(*planned);
        } else others.Add(planned);
    }
    for (auto& planned : others) {
        // If the plan wants level 1 and the player has only level 3 in stock, this goes from 1 to
        // 2 to 3 and stops there. It ends empty when no higher level is in stock either.
        string kind = planned->buildingObjectId;
        while (!kind.empty() && stockOf(kind).IsEmpty()) kind = kinds->GetNextLevelBuilding(kind);    // it may have grown since
        // Must be set before IsTaken, which takes the size from the record's kind.
        if (!kind.empty()) planned->buildingObjectId = kind;    // then it may need more room, too
        if (kind.empty()) hasAll = false;
        else if (standing.IsTaken(*planned)) hasRoom = false;
        else {
            place(stockOf(kind).TakeAt(0), kind, planned);
            standing.Add(*planned);
        }
    }
    // Missing buildings are reported before missing room if both apply.
    if (!hasAll) return Localized("有些建筑还没有，先摆上已有的吧。", LocalizationId::UI_LoadNetWorkBlueprint_NotEnoughBuilding);
    return hasRoom ? string() : Localized("有些地方还占着，放不下的先留在仓库里。", "UI_LoadBlueprint_NoRoom");
}

/// Painted cells, but not under ruins of his own, nor under what stays: no building site ends up in a pond, no bridge on a lawn.
void SceneBuildModule::TakeGround(const BuildingSaveData& plan, const std::unordered_set<Point2D>& staying) {
    auto island = GetBuildingSaveData();
    // The old paint stays only on obstacles and under what stays; the loop below leaves out just
    // these cells, so old and new paint don't meet on one cell.
    island->groundObjectSaveDatas.RemoveWhere(
        [&](auto& cell) { return !cell || !(IsObstacle(cell->point) || staying.contains(cell->point)); });
    for (auto& cell : plan.groundObjectSaveDatas)
        if (!IsMapOutOrObstacle(cell->point) && !staying.contains(cell->point)) island->groundObjectSaveDatas.Add(cell);
    // Taken over whole, without regard to the cells that stay.
    island->groundCornerRotate = plan.groundCornerRotate;
}

Task<> SceneBuildModule::LoadBlueprint(Ref<BuildingSaveData> record) {
    if (!record || isFriendMode || !GridSystem()) co_return;
    // A copy, since TakeBuildings changes the planned records and hands them to the island. The
    // kept slot must not share them.
    auto plan = SharedLayout::CopyWhatFits(*record);
    if (plan->dynamicCellObjectSaveDatas.IsEmpty()) co_return;    // it would only clear the island
    constexpr const char* job = "BlueprintLoading_Net";
    ShortLoadWindow::Instance()->StartLoading(job, "加载蓝图中...");
    string leftOut;
    // An error in here is caught, so the loading window below is closed in any case.
    Guard([&] {
        InputControlModule->EmptyHand();
        // Must happen before anything is stored, or the way back would be lost. The mark as saved
        // is what LoadBuildingBlueprintData asks for before it loads a slot.
        KeepLayout(LayoutBefore)->InitSaveBuildingSaveData();
        plan = CheckUpdateMapVer(plan);
        StoreWhatCanBeMoved();
        // Gathered after the storing and before the new buildings come, so it holds just the cells
        // of what stayed.
        std::unordered_set<Point2D> staying;    // cells
        for (auto& [uid, still] : GetDynamicCellObjectSaveDatas())
            if (const auto object = GetCellObjectByUId(uid))
                for (auto& cell : GetCellObjectPoints(object)) staying.insert(cell);
        leftOut = TakeBuildings(*plan);
        TakeGround(*plan, staying);
        SaveSceneBuildData();
        SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
        NetModule->UploadPlayerSaveData(true);
    });
    while (GridSystem() && (GridSystem()->IsInitingCellObject() || IsLoadingMap())) co_await NextFrame();
    ShortLoadWindow::Instance()->EndLoading(job);
    if (!leftOut.empty() && GridSystem()) TopMiddleMessage::Show(leftOut);
}
