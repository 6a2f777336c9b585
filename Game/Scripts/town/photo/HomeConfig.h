#pragma once
#include "config/town/BuildingTypes.h"
#include "resources/Resources.h"
#include "town/grid/DecorateData.h"

struct Sprite;

/// The decorations of one kind.
struct DecorateListData : Object {
    string GetTypeName() const;
    string name;
    BuildingType buildingType = BuildingType::SceneObject;
    Ref<Sprite> sprite;
    List<Ref<DecorateData>> decorateDatas;
};

/// All decorations of the home catalogue. Their ids: "SceneObject_Bench".
struct HomeConfig : SettingsAsset {
    static Ref<HomeConfig> Instance();
    void OnEnable() override;
    List<Ref<DecorateData>> GetDecorates(BuildingType type) const;
    Ref<DecorateData> GetDecorate(const string& id) const { return DecorateVOConfig.Get(id); }
    List<Ref<DecorateListData>> decorateListDatas;
    Dictionary<string, Ref<DecorateData>> DecorateVOConfig;
};

/// Where the player's copies of a decoration stand. Those off the map have -1 for a coordinate.
struct HomeDecorateData : Object {
    static bool IsNot(Point2D point) { return point.x == -1 || point.y == -1; }
    int GetNumber() const { return points.Count(); }
    List<Point2D> GetMapPoint() const {
        return points.Where([](auto& point) { return !IsNot(point); });
    }
    int GetShopNumber() const { return GetNumber() - GetMapPoint().Count(); }
    void MovePoint(Point2D from, Point2D to);
    string id;
    List<Point2D> points;
};
/// What a photo tells about the island behind its picture.
struct ExtendedData : Object {
    List<Ref<HomeDecorateData>> homeAllDecoratesData;
};
