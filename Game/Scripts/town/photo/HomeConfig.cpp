/*
 * Builds a lookup table of decorations from lists grouped by building type. OnEnable fills it, so
 * lookups by id need the asset to be enabled first.
 */
#include "town/photo/HomeConfig.h"
#include "graphics/Sprite.h"

DESCRIBE(DecorateListData, Object, (name), buildingType, sprite, decorateDatas);
DESCRIBE(HomeConfig, SettingsAsset, decorateListDatas);
DESCRIBE(HomeDecorateData, Object, id, points);
DESCRIBE(ExtendedData, Object, homeAllDecoratesData);

string DecorateListData::GetTypeName() const {
    return buildingType == BuildingType::SceneObject ? "建筑" : buildingType == BuildingType::GroundObject ? "地面" : "";
}

Ref<HomeConfig> HomeConfig::Instance() { return Load<HomeConfig>("Config/HomeConfig"); }
void HomeConfig::OnEnable() {
    // Emptied first, so that enabling again starts from an empty table.
    DecorateVOConfig.Clear();
    for (auto& list : decorateListDatas) {
        list->name = list->GetTypeName();
        for (auto& decoration : list->decorateDatas)
            DecorateVOConfig.Add(NameOf(list->buildingType) + "_" + decoration->name, decoration);
    }
    Log("刷新家具配置...");
}
List<Ref<DecorateData>> HomeConfig::GetDecorates(BuildingType type) const {
    // A type without a list gives an empty list, never null.
    const auto list = decorateListDatas.Find([=](auto& one) { return one->buildingType == type; });
    return list ? list->decorateDatas : List<Ref<DecorateData>>();
}

void HomeDecorateData::MovePoint(Point2D from, Point2D to) {
    // Moving {-1, -1} to {7, 7} turns a stored copy into a placed one.
    points.Remove(from);
    points.Add(to);
}
