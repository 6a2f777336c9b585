/*
 * Fills the head of a building's panel and lets two arrows step through the Combine buildings of
 * the town. OnShow takes the chosen id, builds the sorted list on first need and looks up the
 * index. Both click handlers end in Go, which moves that index, redraws the head through
 * UpdateData and sends the view to the new building. The sorted ids stay cached until OnDisable,
 * so the order holds still while the player steps.
 */
#include "production/views/CombineSelectorUI.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/build/JumpTo.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(CombineSelectorUI, BaseObject, (headerIcon), buildingNameLabel, (buildingIcon), (buildingIconBg), (arrows),
    OnClickPrevious, OnClickNext);

void CombineSelectorUI::OnDisable() {
    BaseObject::OnDisable();
    combineBuildings.Clear();
    cachedSortedBuildingIds.Clear();
    selectIndex = 0;
}

List<string> CombineSelectorUI::SortedBuildings() const {
    // 40 units of height, expressed in cells: with cells 20 high the gap is 2.
    const float rowGap = 40 / SceneBuildModule->cellSize.y;    // cells
    auto views = BuildingNow::GetCellViewSystem();
    auto objects = SceneBuildModule->GetCellObjects(BuildingType::SceneObject).Where([&](auto& object) {
        return SceneBuildLinkModule::IsMatchBuilding(views->GetCellViewType(object), BuildingViewType::Combine);
    });
    objects.SortBy([](auto& object) { return object->PositionOnMap().y; });
    List<string> ids;
    List<Ref<CellObject>> row;
    const auto close = [&] {
        row.SortBy([](auto& object) { return object->PositionOnMap().x; });
        for (auto& object : row) ids.Add(object->buildingObjectId);
        row.Clear();
    };
    for (auto& object : objects) {
        // The distance is taken to the previous building, not to the row's first. With a gap of 2,
        // heights 0, 1.5 and 3 make one row, and 5.5 opens the next.
        if (!row.IsEmpty() && object->PositionOnMap().y - row.Last()->PositionOnMap().y > rowGap) close();
        row.Add(object);
    }
    // The last row has no successor to close it; with no buildings this adds nothing.
    close();
    return ids;
}

void CombineSelectorUI::OnShow(const string& selectBuildingId) {
    // A farm alone never fills the cache, so its list stays empty, the arrows are hidden and Go
    // returns at once.
    if (cachedSortedBuildingIds.IsEmpty() && selectBuildingId != BuildingObjectId::Farm)
        cachedSortedBuildingIds = SortedBuildings();
    combineBuildings = cachedSortedBuildingIds;
    // An id that is not in the list falls back to index 0.
    selectIndex = std::max(combineBuildings.IndexOf(selectBuildingId), 0);
    SetArrowsActive(combineBuildings.Count() > 1);
    UpdateData(selectBuildingId);
}

void CombineSelectorUI::UpdateData(const string& buildingObjectId) {
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingObjectId);
    buildingNameLabel->ChangeText(row->BuildingName);
    if (headerIcon) {
        headerIcon->entity->SetActive(row->HasLinkSceneUnit());
        if (row->HasLinkSceneUnit()) headerIcon->sprite = SceneUnitCfg::Instance()->GetData(row->LinkSceneUnit[0])->GetIcon();
    }
    if (buildingIcon) buildingIcon->sprite = row->TagData()->GetUpperTagIcon();
    if (buildingIconBg) buildingIconBg->color = BuildingObject_TagCfg::Instance()->GetTagColor(row->BuildingTag);
}
void CombineSelectorUI::SetArrowsActive(bool isActive) {
    for (auto& arrow : arrows) arrow->SetActive(isActive);
}

void CombineSelectorUI::Go(int step) {
    if (BuildingNow::HasProduceDrawing() || CameraModule->IsFocusing() || combineBuildings.IsEmpty()) return;
    const int count = combineBuildings.Count();
    // Adding count keeps the left side of % from going negative: of 3 buildings, index 0 with step
    // -1 gives 2, and index 2 with step 1 gives 0. The IsEmpty test above rules out a division by
    // zero.
    selectIndex = (selectIndex + step + count) % count;
    UpdateData(combineBuildings[selectIndex]);
    JumpTo::Building(combineBuildings[selectIndex]);
    AudioModule->PlayEffect("Effect_click_mud");
}
