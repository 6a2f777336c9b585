#pragma once
#include "resources/Resources.h"
#include "town/ground/RandomTool.h"

/// One of several pictures that a ground may have, and how often.
struct AutoMapTextureRandomConfig : Object {
    string texturePath;
    float probability = 100;
};
/// The pictures of a ground.
struct GroundObjectData : Object {
    string GetMainTexturePath(Point2D cell) const;    // always the same for a cell
    string GetMaskTexturePath(Point2D cell) const;    // empty when it has none
    Ref<AutoMapTextureRandomConfig> SelectRandomTexture(
        Point2D cell, const List<Ref<AutoMapTextureRandomConfig>>& variants) const;
    static bool IsValidAutoMapTextureRandomConfig(const Ref<AutoMapTextureRandomConfig>& variant) {
        return variant && !variant->texturePath.empty() && variant->probability > 0;
    }
    Ref<GroundObjectData> Clone() const;    // shares nothing with this one

    string groundId, showGroundId;
    List<string> linkGroundIds;    // it runs on into these
    string ownerSpritePath, optimizedSpritePath;
    List<Ref<AutoMapTextureRandomConfig>> autoMapTextureRandomConfigList;
    List<string> maskMapTexturePathList;
    string maskChamferPath;
    List<string> onOneTexturePathList;
    Ref<RandomPrefabsConfig> randomPrefabsConfig;
    int randomSeed = 0;
};
/// Scene/GroundObject/NAME.asset: how a kind of ground looks.
struct GroundObjectConfig : SettingsAsset {
    string GetMainTexturePath(Point2D cell) const { return data->GetMainTexturePath(cell); }
    string GetMaskTexturePath(Point2D cell) const { return data->GetMaskTexturePath(cell); }
    bool ValidateConfig() const;
    void SetData(const Ref<GroundObjectData>& value) { data = value ? value : New<GroundObjectData>(); }
    Ref<GroundObjectData> GetDataCopy() const { return data ? data->Clone() : nullptr; }
    Ref<GroundObjectData> data = New<GroundObjectData>();
};
