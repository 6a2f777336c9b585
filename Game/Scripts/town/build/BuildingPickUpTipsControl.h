#pragma once
#include "town/grid/CellObject.h"

struct Material;
struct Renderer;

/// A footprint in the hand that is no building yet: a stroke of many, a piece of the town to copy.
struct PickUpBuildingData : Object {
    Ref<Entity> parent;
    Vector2 size{1};
    Point2D point;
    Vector2 offset{0};
    Ref<Material> customMaterial;
};

/// The tints under what the player carries: green where it may stand, red where not, pale under what it touches.
struct BuildingPickUpTipsControl : Object, ModuleControl {
    using Objects = List<Ref<CellObject>>;
    static Ref<BuildingPickUpTipsControl> Instance() { return InstanceOf<BuildingPickUpTipsControl>(); }
    /// Called as its outline goes on and off.
    static void SetActive(const Ref<CellObject>& object, bool isActive) { Instance()->ShowPickUpTips(object, isActive); }
    static void UpdateTips(const Ref<CellObject>& object, const Objects& otherObstacles, const Objects& nearbyObstacles) {
        Instance()->UpdateTips(Objects{object}, &otherObstacles, &nearbyObstacles);
    }

    static void ShowPlace(const Ref<CellObject>& object);    // whether it may stand where it is now

    void ShowPickUpTips(const Ref<CellObject>& object, bool isShow);
    void SetIsShowTips(const Ref<CellObject>& object, bool isShow);
    void ShowPickUpTips(const Ref<PickUpBuildingData>& shape, bool isShow);
    void UpdateTips(const Ref<PickUpBuildingData>& shape, const Objects& otherObstacles, const Objects& nearbyObstacles);
    /// Without the lists each object is asked what it meets.
    void UpdateTips(const Objects& carried, const Objects* otherObstacles, const Objects* nearbyObstacles);
    void UpdatePickUpAlphaEffect(const Ref<Renderer>& tint, bool enableBreath);

private:
    struct Tint {
        Ref<Renderer> renderer;
        Objects obstacles, neighbours;
    };
    Ref<Renderer> MakeTint(const Ref<Entity>& parent, Vector2 size) const;
    void Place(const PickUpBuildingData& shape, const Entity& tint) const;
    void Forget(Tint tint);
    void ShowNeighbours(const Objects& obstacles, const Objects& neighbours);
    void Sweep(const Objects& kept);
    Ref<Material> Look(const char* name);

    Dictionary<Ref<CellObject>, Tint> tints;
    Dictionary<Ref<PickUpBuildingData>, Tint> shapes;
    Objects pickUpingCellObjects;
};
