#include "town/designs/LandscapingDataDiskData.h"
#include "graphics/Sprite.h"
#include "net/Base64.h"
#include "town/designs/SharedLayout.h"
#include "town/map/BuildingSaveData.h"
#include "util/GameUtils.h"

DESCRIBE(LandscapingData, Object, landscapingUId, landscapingName, landscapingDescription, buildingSaveData, screenshotData, createTime, selectionSize, creatorUserId, isPublicShare);
DESCRIBE(LandscapingDataDiskData, BaseDiskData, landscapingDataList, favoriteLandscapingList);

void LandscapingData::Created() {
    landscapingUId = GameUtils::NewGuid();
    createTime = DateTime::Now();
}

Ref<Sprite> LandscapingData::GetScreenshotSprite() {
    if (screenshot || screenshotData.empty()) return screenshot;
    if (auto picture = Texture::FromPng(FromBase64(screenshotData).value_or(""))) screenshot = Sprite::Create(picture);
    return screenshot;
}

Dictionary<string, int> LandscapingData::NeededBuildings() const {
    Dictionary<string, int> needed;
    if (buildingSaveData) for (auto& [uid, record] : buildingSaveData->dynamicCellObjectSaveDatas) if (record) ++needed[record->buildingObjectId];
    return needed;
}

bool LandscapingData::KeepWhatIsSound() {
    if (landscapingUId.empty() || !buildingSaveData || !SharedLayout::IsSound(Vector2(selectionSize))) return false;
    selectionSize = selectionSize.ClampMin(1, 1);
    SharedLayout::KeepWhatIsSound(*buildingSaveData, SharedLayout::Cells::FromCorner);
    if (!SharedLayout::IsSmallPicture(FromBase64(screenshotData).value_or(""))) screenshotData.clear();
    return true;
}

bool LandscapingDataDiskData::RemoveLandscapingData(const string& id) {
    for (int i = landscapingDataList.Count() - 1; i >= 0; --i) if (landscapingDataList[i]->landscapingUId == id) {
        landscapingDataList.RemoveAt(i);
        return true;
    }
    return false;
}
Ref<LandscapingData> LandscapingDataDiskData::GetLandscapingData(const string& id) const {
    return landscapingDataList.Find([&](auto& design) { return design->landscapingUId == id; });
}
void LandscapingDataDiskData::OnLoadAfterHandle() {
    BaseDiskData::OnLoadAfterHandle();
    for (auto* designs : {&landscapingDataList, &favoriteLandscapingList}) designs->RemoveWhere([](auto& design) { return !design; });
}
