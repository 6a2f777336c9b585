#pragma once
#include "graphics/Sprite.h"
#include "ui/BaseObject.h"

struct Mesh;
struct MeshFilter;
struct MeshRenderer;
struct Shader;
struct SpriteRenderer;
struct SpriteToMeshEditor;

ENUM(MeshOffsetType, Auto, Left, Right);    // away from the middle; what lies left of the line, or right
ENUM(RangeBuildMode, Normal, Subdivision);

/// A line from top to bottom along which a picture is folded.
struct OffsetData {
    float xAnchor = 0;        // in the sprite's units; at 0 nothing is folded
    float rotateAngle = 0;    // degrees
    float yOffset = 0, xOffset = 0;
    MeshOffsetType meshOffsetType = MeshOffsetType::Auto;
};
/// Makes such lines in pairs, one on each side.
struct OffsetDataRangeBuild {
    bool IsNormalMode() const { return rangeBuildMode == RangeBuildMode::Normal; }
    void CreateBuild();
    RangeBuildMode rangeBuildMode = RangeBuildMode::Normal;
    float baseOffset = 1;    // of the first pair; the next ones are xAnchor of the data apart
    OffsetData baseOffsetData;
    bool linkOffsetToY = false;
    float subdivision_RotateAngle = 0, subdivision_YOffset = 0, subdivision_XOffset = 0;
    int count = 2;
    Weak<SpriteToMeshEditor> owner;
    bool autoUpdate = false;
};

struct SpriteToMeshInfo {
    Ref<Mesh> mesh;
    Ref<Texture> texture;
    Ref<Material> material;
};

struct SpriteToMeshTool : Object {
    struct Entry {
        int index = 0;
        Ref<SpriteRenderer> renderer;
        Ref<Sprite> sprite;
        Ref<Texture> texture;
        int width = 0, height = 0;
    };
    static Ref<SpriteToMeshTool> Instance() { return InstanceOf<SpriteToMeshTool>(); }

    /// The picture as a strip that is folded at the lines; they come from left to right.
    Ref<Mesh> SpriteToMesh(const Ref<Sprite>& sprite, const List<OffsetData>& offsetDatas);
    List<int> GetVertices(const List<Vector2>& ring);    // joins each corner below to the one above it
    void LoadOffsetDatas(const List<OffsetData>& offsetDatas, List<Vector3>& vertices);

    /// Many pictures of the scene as one mesh with one texture. Empty, and told in the log, when they don't fit.
    optional<SpriteToMeshInfo> GenerateMeshAndMaterial(const List<Ref<SpriteRenderer>>& srs, const string& name,
        const Ref<Shader>& shader = nullptr, int maxSpriteRenderers = 1000);
    Ref<Texture> MergeSpritesToAtlas(const List<Ref<SpriteRenderer>>& srs, List<Rect>& uvRects);
    bool TryPackSprites(const List<Entry>& entries, int atlasSize, int padding, List<Vector2>& places);
    void CopyTextureToAtlas(const Ref<Texture>& source, const Ref<Texture>& atlas, int destX, int destY, int width, int height);
    Ref<Texture> GetTextureFromSprite(const Ref<Sprite>& sprite);    // a copy of just this picture
};

/// Shows the sprite beside it as such a strip.
struct SpriteToMeshEditor : BaseObject {
    void OnStart() override;
    void LoadSpriteToMesh();
    Ref<Mesh> SpriteToMesh(const Ref<Sprite>& sprite);
    void SetShowMode(bool isMeshMode);
    void UpdateMaterialOffset();    // the strip's 0 to 1 is the sprite's part of its texture
    void OffsetDataRangeBuildValueChange() {
        if (RangeBuild().autoUpdate) RangeBuild().CreateBuild();
    }
    OffsetDataRangeBuild& RangeBuild();    // knows its owner

    Ref<MeshFilter> meshFilter;
    Ref<MeshRenderer> meshRenderer;
    List<OffsetData> offsetDatas;
    OffsetDataRangeBuild offsetDataRangeBuild;
};

/// Tries what a scene is without its meshes: each is seen once more.
struct BuildingCombiner : BaseObject {
    void CombineBuildingSprites() { StartRoutine(HideDrawn()); }
    int GetCurrentDrawCalls() const { return 0; }
private:
    Routine HideDrawn();
};
