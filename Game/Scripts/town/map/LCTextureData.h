#pragma once
#include "online/BaseVokLCObject.h"

struct Texture;

NAMES(TextureDataKey, ImageBase64, ChannelType, CreatorUserId, TextureID);

/// A picture that belongs to an island: what a blueprint looks like.
struct LCTextureData : BaseVokLCObject {
    LCTextureData() : BaseVokLCObject(LCClassName::TextureData) {}
    /// The only picture under that id is this one from now on. The id of its row, or empty.
    static Task<string> Store(Ref<Texture> texture, string textureId, string channel);
    Ref<Texture> LoadTexture2D() const;                      // none when it holds no picture
    void SaveFromTexture2D(const Ref<Texture>& texture);
    bool IsEmpty() const { return ImageBase64().empty(); }

    string ImageBase64() const { return GetString(TextureDataKey::ImageBase64); }
    void ImageBase64(const string& value) { SetString(TextureDataKey::ImageBase64, value); }
    string ChannelType() const { return GetString(TextureDataKey::ChannelType); }
    void ChannelType(const string& value) { SetString(TextureDataKey::ChannelType, value); }
    string CreatorUserId() const { return GetString(TextureDataKey::CreatorUserId); }
    void CreatorUserId(const string& value) { SetString(TextureDataKey::CreatorUserId, value); }
    string TextureID() const { return GetString(TextureDataKey::TextureID); }
    void TextureID(const string& value) { SetString(TextureDataKey::TextureID, value); }
};
