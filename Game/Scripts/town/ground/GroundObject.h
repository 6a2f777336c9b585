#pragma once
#include "modules/ModuleControl.h"
#include "town/ground/GroundObjectSaveData.h"
#include "ui/BaseObject.h"

struct GroundTextureInfo;
struct Sprite;

/// A picture that lies on a cell of the ground: fallen leaves beside an old tree. It shows as long as the ground there
/// is the one that it was drawn for.
struct GroundObject : BaseObject, ModuleControl {
    void OnStart() override;
    bool HasLinkPoint(Point2D cell) const;    // that cell shows its ground
    void UpdateShow();

    // Its own pictures, one for each of GroundTextureChannels. A scale of 0 counts as 1
    void SetTexture(const string& channel, const Ref<Sprite>& sprite, Vector2 uvScale, Vector2 uvOffset = Vector2(0));
    void SetTextureData(const string& channel, const Ref<Sprite>& sprite, Vector2 uvScale,
        Vector2 uvOffset);    // seen only after NotifyChunkUpdate
    Ref<GroundTextureInfo> GetTextureInfo(const string& channel);
    Ref<Sprite> GetTexture(const string& channel);
    void ClearTexture(const string& channel);
    void ClearAllTextures();
    void NotifyChunkUpdate();

    Point2D point;
    string showGroundId = GroundId::Default;
    Ref<Entity> picture;
    List<Ref<GroundTextureInfo>> textureChannels;
    Action<> OnUpdateShowTips;
};

/// While the ground of a piece is painted, arrows show where it goes on.
struct GroundObjectTips : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateShow();
    Ref<GroundObject> groundObject;
    Ref<Entity> tipsObject, up, down, left, right;
};
