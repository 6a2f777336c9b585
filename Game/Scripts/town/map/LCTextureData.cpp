#include "town/map/LCTextureData.h"
#include "graphics/Texture.h"

#include <openssl/evp.h>

static const LCRow<LCTextureData> row(LCClassName::TextureData);

static string ToBase64(const string& bytes) {
    string text((bytes.size() + 2) / 3 * 4 + 1, '\0');       // one more for the zero behind it
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}
static string FromBase64(const string& text) {
    string bytes(text.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    if (length < 0) throw Error("this is no Base64 text");
    bytes.resize(size_t(length) - (text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0));
    return bytes;
}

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
        auto texture = Texture::FromPng(FromBase64(ImageBase64()));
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
