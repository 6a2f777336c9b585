#include "town/map/LCTextureData.h"
#include "graphics/Texture.h"
#include "net/Base64.h"

static const LCRow<LCTextureData> row(LCClassName::TextureData);

Ref<LCTextureData> LCTextureData::CreateFromBase64(const string& base64, const string& channel, const string& creatorUserId) {
    auto made = New<LCTextureData>();
    made->ImageBase64(base64);
    made->ChannelType(channel);
    if (!creatorUserId.empty()) made->CreatorUserId(creatorUserId);
    return made;
}
Task<string> LCTextureData::SaveAsNewRow(Ref<Texture> texture, string channel, string creatorUserId) {
    auto made = CreateFromBase64({}, channel, creatorUserId);
    made->SaveFromTexture2D(texture);
    co_return !made->IsEmpty() && co_await made->TrySave() ? made->objectId() : string();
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
    string text;
    if (texture && !Guard([&] { text = ToBase64(texture->Pixels().ToPng()); })) LogError("LCTextureData: 将Texture2D保存为Base64失败");
    ImageBase64(text);
}
