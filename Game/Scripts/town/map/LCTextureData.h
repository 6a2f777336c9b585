#pragma once
#include "online/BaseVokLCObject.h"

struct Texture;

NAMES(TextureDataKey, ImageBase64, ChannelType, CreatorUserId, TextureID);

/// A picture that belongs to an island: what a blueprint looks like.
struct LCTextureData : BaseVokLCObject {
    LCTextureData() : BaseVokLCObject(LCClassName::TextureData) {}
    /// The only picture under that id is this one from now on. The id of its row, or empty.
    static Task<string> Store(Ref<Texture> texture, string textureId, string channel);
    Ref<Texture> LoadTexture2D() const;    // none when it holds no picture
    void SaveFromTexture2D(const Ref<Texture>& texture);
    bool IsEmpty() const { return ImageBase64().empty(); }

    COLUMNS(string, ImageBase64, ChannelType, CreatorUserId, TextureID);
};
