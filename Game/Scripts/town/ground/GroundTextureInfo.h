/*
 * Names the channels that a ground picture can be stored under, and holds one such picture with
 * its place on the cell. A channel is passed around as plain text, and GroundObject asks
 * IsValidChannel before it stores an entry. The entry keeps that name beside its sprite, so a list
 * of entries can be searched by channel.
 */
#pragma once
#include "core/Core.h"

struct Sprite;
struct SpriteRenderer;

/// What a piece of ground may have pictures for. The names are those of the ground's settings.
struct GroundTextureChannels {
    static constexpr const char *MainTex = "_MainTex", *MaskMap = "_MaskMap", *BlendMask = "_BlendMaskMap", *Color = "_Color",
                                *IsInversion = "_IsInversion", *RotateMask = "_RotateMask";
    static constexpr const char *OffsetUp = "_OffsetUp", *OffsetDown = "_OffsetDown", *OffsetLeft = "_OffsetLeft",
                                *OffsetRight = "_OffsetRight", *OffsetUpLeft = "_OffsetUpLeft", *OffsetUpRight = "_OffsetUpRight",
                                *OffsetDownLeft = "_OffsetDownLeft", *OffsetDownRight = "_OffsetDownRight";
    static constexpr const char *BlendOffsetUp = "_BlendOffsetUp", *BlendOffsetDown = "_BlendOffsetDown",
                                *BlendOffsetLeft = "_BlendOffsetLeft", *BlendOffsetRight = "_BlendOffsetRight",
                                *BlendOffsetUpLeft = "_BlendOffsetUpLeft", *BlendOffsetUpRight = "_BlendOffsetUpRight",
                                *BlendOffsetDownLeft = "_BlendOffsetDownLeft", *BlendOffsetDownRight = "_BlendOffsetDownRight";
    static List<string> GetAllChannels();
    // MaskMap, Color, IsInversion and RotateMask are not in GetAllChannels, so they are refused
    // here.
    static bool IsValidChannel(const string& name) { return GetAllChannels().Contains(name); }
    // Two channels have a name for display; any other text comes back as it is, valid or not.
    static string GetChannelDisplayName(const string& name) {
        return name == MainTex ? "主纹理" : name == BlendMask ? "混合遮罩" : name;
    }
};

/// A picture of a piece of ground, and how it lies on its cell.
struct GroundTextureInfo : Object {
    // The record for no picture: no sprite, so IsValid is false, with scale 1 and offset 0.
    GroundTextureInfo() = default;
    GroundTextureInfo(string channel, Ref<Sprite> sprite, Vector2 uvScale = Vector2(1), Vector2 uvOffset = Vector2(0))
        : channel(std::move(channel)), sprite(std::move(sprite)), uvScale(uvScale), uvOffset(uvOffset) {}
    static Ref<GroundTextureInfo> CreateWithCalculatedScale(
        const Ref<Sprite>& sprite, Vector2 spriteSize, Vector2 cellSize, Vector2 uvOffset);
    static Ref<GroundTextureInfo> CreateFromSpriteRenderer(
        const Ref<SpriteRenderer>& renderer, Vector2 cellSize, Vector3 positionOffset);
    bool IsValid() const { return bool(sprite); }
    string ToText() const;

    string channel;
    Ref<Sprite> sprite;
    // A scale of (2, 1) stands for a picture two cells wide and one high, as
    // CreateWithCalculatedScale works it out.
    Vector2 uvScale{1}, uvOffset{0};    // in cells
};
