/*
 * Stores pictures online as the Base64 text of a PNG, in rows that are looked up by texture id.
 * Store finds or makes the row, fills it through SaveFromTexture2D and saves it.
 */
#include "town/map/LCTextureData.h"
#include "graphics/Texture.h"
#include "net/Base64.h"
#include "online/VokLCQuery.h"

static const LCRow<LCTextureData> row(LCClassName::TextureData);

Task<string> LCTextureData::Store(Ref<Texture> texture, string textureId, string channel) {
    auto row = co_await New<VokLCQuery<LCTextureData>>(LCClassName::TextureData)
                   ->WhereEqualTo(TextureDataKey::TextureID, textureId)
                   ->First();
    // A row found under the id is used again: its picture is replaced, its channel stays.
    if (!row) {
        row = New<LCTextureData>();
        row->TextureID(textureId);
        row->ChannelType(channel);
    }
    row->SaveFromTexture2D(texture);
    // A row without a picture is not sent at all, so a failed conversion leaves the stored one as
    // it was.
    co_return !row->IsEmpty() && co_await row->TrySave() ? row->objectId() : string();
}

Ref<Texture> LCTextureData::LoadTexture2D() const {
    if (IsEmpty()) return nullptr;
    try {
        auto texture = Texture::FromPng(FromBase64(ImageBase64()).value_or(""));
        if (!texture) LogError("LCTextureData: 无法从Base64数据加载Texture2D");
        return texture;
    } catch (const std::exception& error) { LogException(error, "LCTextureData: 从Base64加载Texture2D失败"); }
    return nullptr;
}
void LCTextureData::SaveFromTexture2D(const Ref<Texture>& texture) {
    // The text stays empty without a texture or when the conversion fails, and IsEmpty then
    // reports that.
    string text;
    if (texture && !Guard([&] { text = ToBase64(texture->Pixels().ToPng()); }))
        LogError("LCTextureData: 将Texture2D保存为Base64失败");
    ImageBase64(text);
}
