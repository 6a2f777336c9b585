/*
 * Takes, stores and loads the preview picture of a blueprint. SaveBuildingSaveDataAsync renders
 * the town through a temporary camera and passes the picture to SaveBlueprintSpriteAsync, which
 * keeps the id of the stored row in the layout; LoadBlueprintSpriteAsync turns that id back into a
 * sprite. A failure reaches callback and caller alike, as an empty id or a null sprite.
 */
#include "graphics/Camera.h"
#include "graphics/Sprite.h"
#include "graphics/Texture.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/LCTextureData.h"

// What a blueprint looks like lies in a row of the services. Without an answer there is none, and the log says why.

Task<string> BuildingSaveData::SaveBlueprintSpriteAsync(Ref<Texture> texture, string textureId, Action<bool, string> completed) {
    string id;
    if (texture) try {
            id = co_await LCTextureData::Store(texture, textureId, "BlueprintPreview");
            if (id.empty()) LogError("BuildingSaveData: 将蓝图预览图保存到云端失败");
        } catch (const std::exception& error) { LogException(error, "BuildingSaveData: 将蓝图预览图保存到云端失败"); }
    // Written after a failure too: the empty id replaces an earlier one, so the layout does not go
    // on pointing to an outdated picture.
    imageSaveTextureId = id;
    completed(!id.empty(), id);
    co_return id;
}

Task<Ref<Sprite>> BuildingSaveData::LoadBlueprintSpriteAsync(Action<bool, Ref<Sprite>> completed) {
    Ref<Sprite> sprite;
    // The id is copied because a save may change the member while the query is waiting.
    if (const string id = imageSaveTextureId; !id.empty()) try {
            auto row = co_await New<VokLCQuery<LCTextureData>>(LCClassName::TextureData)
                           ->WhereEqualTo(VokLCObjectKey::objectId, id)
                           ->First();
            if (!row) LogError("BuildingSaveData: 无法找到ID为{0}的蓝图预览图数据", id);
            if (auto texture = row ? row->LoadTexture2D() : nullptr)
                sprite = Sprite::Create(texture, {0, 0, float(texture->Width()), float(texture->Height())}, {0, 0});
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
    // The camera is needed for one Render only. The target is held by its own reference and can
    // still be read back.
    object->Destroy();
    return New<Texture>(target->ReadBack());
}
Task<bool> BuildingDiskData::SaveBuildingSaveDataAsync(int slot, Action<bool> completed) {
    auto layout = GetBuildingSaveData(slot);
    // Taken before the first wait, so changes made to the town during the upload do not get into
    // the picture.
    auto picture = PictureOfTown();
    layout->InitSaveBuildingSaveData();
    // User 42 and slot 3 give UserMap_42_3_Preview, so saving a slot again uses the same name.
    const string id = co_await layout->SaveBlueprintSpriteAsync(
        picture, Format("UserMap_{0}_{1}_Preview", ModuleControl::PlayerModule->GetWendleGameUserId(), slot));
    if (id.empty()) LogWarning("BuildingDiskData: 蓝图预览图保存失败");
    else Log("BuildingDiskData: 蓝图预览图保存成功，ID: {0}", id);
    // Marked as changed even without a picture, since the layout itself is to be saved. The result
    // tells only whether the picture got an id.
    SetDirty();
    completed(!id.empty());
    co_return !id.empty();
}
