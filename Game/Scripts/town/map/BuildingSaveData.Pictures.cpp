#include "graphics/Camera.h"
#include "graphics/Sprite.h"
#include "graphics/Texture.h"
#include "online/VokLCQuery.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/LCTextureData.h"

// Pictures of islands lie in rows of the services. Without an answer there is none, and the log says why.

static Task<Ref<LCTextureData>> FindRow(string column, string value) {
    co_return co_await New<VokLCQuery<LCTextureData>>(LCClassName::TextureData)->WhereEqualTo(column, value)->First();
}

Task<Ref<Texture>> GroundTextureData::LoadTexture2DAsync(string channel) {
    const string id = GetTextureChannel(channel);
    if (id.empty()) {
        LogError("GroundTextureData: 通道 {0} 没有图片数据ID", channel);
        co_return nullptr;
    }
    Ref<LCTextureData> row;
    try { row = co_await FindRow(TextureDataKey::TextureID, id); }
    catch (const std::exception& error) { LogWarning("通过TextureID查询失败: {0}, 错误: {1}", id, error.what()); }
    try {
        if (!row) row = co_await FindRow(VokLCObjectKey::objectId, id);
        if (row) co_return row->LoadTexture2D();
        LogError("GroundTextureData: 无法找到ID为{0}的图片数据（已尝试objectId和TextureID两种方式）", id);
    } catch (const std::exception& error) { LogException(error, Format("GroundTextureData: 从云端加载{0}通道的Texture2D失败", channel)); }
    co_return nullptr;
}

Task<string> GroundTextureData::SaveTexture2DAsync(Ref<Texture> image, string channel, string creatorUserId) {
    string id;
    if (image) try {
        id = co_await LCTextureData::SaveAsNewRow(image, channel, creatorUserId);
        if (id.empty()) LogError("GroundTextureData: 将Texture2D保存到云端{0}通道失败", channel);
    } catch (const std::exception& error) { LogException(error, Format("GroundTextureData: 将Texture2D保存到云端{0}通道失败", channel)); }
    SetTextureChannel(channel, id);
    co_return id;
}

Task<Ref<Texture>> BuildingSaveData::LoadGroundTextureAsync(Point2D chunk, int layer) {
    auto entry = GetFromCache(chunk, layer);
    co_return entry && !entry->IsEmpty() ? co_await entry->LoadTexture2DAsync() : nullptr;
}
Task<string> BuildingSaveData::SaveGroundTextureAsync(Point2D chunk, Ref<Texture> image, int layer, string channel, string creatorUserId) {
    auto entry = GetFromCache(chunk, layer);
    if (!image) {
        if (entry) entry->SetTextureChannel(channel, {});
        if (entry && entry->IsEmpty()) SetGroundTextureData(chunk, nullptr, layer);
        co_return string();
    }
    if (!entry) UpdateCache(entry = groundTextureDatas.Add(New<GroundTextureData>(chunk, layer)));
    co_return co_await entry->SaveTexture2DAsync(image, channel, creatorUserId);
}

// ---- what a blueprint looks like

Task<string> BuildingSaveData::SaveBlueprintSpriteAsync(Ref<Texture> texture, string creatorUserId, Action<bool, string> completed) {
    string id;
    if (texture) try {
        id = co_await LCTextureData::SaveAsNewRow(texture, "BlueprintPreview", creatorUserId);
        if (id.empty()) LogError("BuildingSaveData: 将蓝图预览图保存到云端失败");
    } catch (const std::exception& error) { LogException(error, "BuildingSaveData: 将蓝图预览图保存到云端失败"); }
    imageSaveTextureId = id;
    completed(!id.empty(), id);
    co_return id;
}

Task<Ref<Sprite>> BuildingSaveData::LoadBlueprintSpriteAsync(Action<bool, Ref<Sprite>> completed) {
    Ref<Sprite> sprite;
    if (const string id = imageSaveTextureId; !id.empty()) try {
        auto row = co_await FindRow(VokLCObjectKey::objectId, id);
        if (!row) LogError("BuildingSaveData: 无法找到ID为{0}的蓝图预览图数据", id);
        if (auto texture = row ? row->LoadTexture2D() : nullptr) sprite = Sprite::Create(texture, {0, 0, float(texture->Width()), float(texture->Height())}, {0, 0});
    } catch (const std::exception& error) { LogException(error, "BuildingSaveData: 从云端加载蓝图预览图失败"); }
    completed(bool(sprite), sprite);
    co_return sprite;
}

/// A small picture of the whole town, wherever the player is looking.
static Ref<Texture> PictureOfTown() {
    auto object = Instantiate(LoadTemplate("Prefabs/BlueprintCamera"));
    auto camera = object->GetComponent<Camera>();
    auto target = New<RenderTarget>(256, 256);
    camera->target = target;
    camera->Render();
    object->Destroy();
    return New<Texture>(target->ReadBack());
}
Task<bool> BuildingDiskData::SaveBuildingSaveDataAsync(int slot, Action<bool> completed) {
    auto layout = GetBuildingSaveData(slot);
    auto picture = PictureOfTown();
    layout->InitSaveBuildingSaveData();
    const string id = co_await layout->SaveBlueprintSpriteAsync(picture);
    if (id.empty()) LogWarning("BuildingDiskData: 蓝图预览图保存失败");
    else Log("BuildingDiskData: 蓝图预览图保存成功，ID: {0}", id);
    SetDirty();
    completed(!id.empty());
    co_return !id.empty();
}
