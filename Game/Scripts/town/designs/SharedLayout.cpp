#include "town/designs/SharedLayout.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingSaveData.h"

bool SharedLayout::IsSound(Vector2 value) {
    const float most = float(std::max(CellLayout::xMax(), CellLayout::yMax()));
    return std::isfinite(value.x) && std::isfinite(value.y) && std::abs(value.x) <= most && std::abs(value.y) <= most;
}

/// Its size stands at the beginning of the file.
bool SharedLayout::IsSmallPicture(string_view png) {
    constexpr size_t Header = 24, LargestFile = 1'500'000;
    constexpr unsigned LargestSide = 2048;
    if (png.size() < Header || png.size() > LargestFile || png.substr(1, 3) != "PNG") return false;
    auto number = [&](size_t at) {
        unsigned value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | (unsigned char)(png[at + i]);
        return value;
    };
    return number(16) <= LargestSide && number(20) <= LargestSide;
}

void SharedLayout::KeepWhatIsSound(BuildingSaveData& layout, Cells cells) {
    layout.RemoveBrokenRecords();
    auto buildings = BuildingObjectSceneInfoCfg::Instance();
    auto isThere = [&](Point2D cell) { return cells == Cells::OfTheMap ? CellLayout::IsInside(cell.x, cell.y) : IsSound(Vector2(float(cell.x), float(cell.y))); };
    int kept = 0;
    layout.dynamicCellObjectSaveDatas.RemoveWhere([&](auto& uid, auto& record) {
        const Vector2 offset = record->offset;
        const bool isSound = !uid.empty() && buildings->HasData(record->buildingObjectId) && isThere(record->point) && IsSound(offset) && std::abs(offset.x) <= 1 && std::abs(offset.y) <= 1;
        return !isSound || ++kept > MostObjects;
    });
    layout.groundObjectSaveDatas.RemoveWhere([&](auto& ground) { return !isThere(ground->point); });
    for (auto& ground : layout.groundObjectSaveDatas) ground->blendDatas.RemoveWhere([&](auto& blend) { return !buildings->HasData(blend->groundId); });
    if (layout.groundObjectSaveDatas.Count() > CellLayout::xMax() * CellLayout::yMax()) layout.groundObjectSaveDatas.Clear();
    if (!IsSound(layout.Offset)) layout.Offset = {};
}
