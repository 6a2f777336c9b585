#pragma once
#include "online/BaseVokLCObject.h"

struct Texture;

NAMES(TextureDataKey, ImageBase64, ChannelType, CreatorUserId, TextureID);

/// A picture that belongs to an island: a piece of painted ground, or what a blueprint looks like.
struct LCTextureData : BaseVokLCObject {
    LCTextureData() : BaseVokLCObject(LCClassName::TextureData) {}
    static Ref<LCTextureData> CreateFromBase64(const string& base64, const string& channel, const string& creatorUserId);
    /// A new row with that picture, saved; its id, or empty.
    static Task<string> SaveAsNewRow(Ref<Texture> texture, string channel, string creatorUserId);
    Ref<Texture> LoadTexture2D() const;                      // none when it holds no picture
    void SaveFromTexture2D(const Ref<Texture>& texture);
    bool IsEmpty() const { return ImageBase64().empty(); }

    COLUMNS(string, ImageBase64, ChannelType, CreatorUserId, TextureID);
};
