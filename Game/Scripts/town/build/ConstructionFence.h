#pragma once
#include "graphics/Renderer.h"
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

/// A picture again and again, as wide as its size says.
struct PictureRow : SpriteRenderer {
    void Draw(DrawList& list, const Brush& brush) override;
};

/// A post along the side of a site, with the rail that leads to the one before.
struct VerticalWall : BaseObject {
    void SetIsShowFirst(bool isShown) {
        if (first) first->SetActive(isShown);
    }
    Ref<Entity> first;
};
struct VerticalWallIC : InstanceContainer<VerticalWall, Vector2> {
    void OnSetData(Ref<VerticalWall> item, Vector2 point, int index) override;
};

/// The fence around a site: rows in front and behind, posts along the sides.
struct BuildingConstructionSiteAreaTips : BaseObject {
    void Init(float sizeX, float sizeY, Vector3 cell);
    static List<Vector2> Posts(float height, float cellY);

    Ref<SpriteRenderer> upLine, downLine;
    Ref<VerticalWall> wall;    // the pattern of all posts
    Ref<Entity> up, down, left, right;
    VerticalWallIC verticalWallLeft, verticalWallRight;
};
