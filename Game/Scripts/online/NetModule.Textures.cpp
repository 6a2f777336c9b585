/*
 * Sends the painted ground pictures that wait in the player's save, each to its own row, and
 * writes the rows' ids into the island's data. A picture stays pending until its row has been
 * stored, so whatever fails is tried again with the next upload. The ids are put into the save
 * data right after, so island and pictures travel together.
 */
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "graphics/Texture.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "save/DataFactory.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/LCTextureData.h"
#include "town/map/SceneBuildModule.h"

// Pictures of painted ground, each in a row of its own. The island knows their ids

constexpr int PicturesInAFrame = 3;

// The same place of the same player gives the same id, so painting it again overwrites the old row
// instead of adding one. For player a1, map 0 and chunk (3, 4) the id begins with
// UserMap_a1_0_3_4.
static string TextureIdOf(const string& playerId, int mapIndex, const GroundTextureKey& place) {
    return Format("UserMap_{0}_{1}_{2}_{3}_{4}_{5}", playerId, mapIndex, place.chunk.x, place.chunk.y, place.layer, place.channel);
}

Task<> NetModule::UploadTextureData() {
    if (!Visitor::user->IsLoginOnline() || !IsOwnSaveLoaded() || SceneBuildModule->IsLoadingMap()) co_return;
    // Goes over a copy, because the map may change while an upload is awaited.
    for (auto& [mapIndex, layout] : Dictionary(BuildingDiskData()->buildingSaveDatas)) {
        if (!layout || !layout->HasPendingTextures()) continue;
        uploadState = UploadState::UploadingTextures;
        Log("[2/4] 上传贴图数据，地图 {0}: 检测到 {1} 个贴图待上传", mapIndex, layout->PendingTexturesToSave().Count());
        co_await UploadPendingTextures(layout, mapIndex);
    }
}

Task<> NetModule::UploadPendingTextures(Ref<BuildingSaveData> buildingSaveData, int mapIndex) {
    const string playerId = SystemId();
    int done = 0, failed = 0;
    // A copy again: entries are removed from the real list inside the loop, and the player may
    // paint during the waits.
    for (auto& [place, picture] : Dictionary(buildingSaveData->PendingTexturesToSave())) {
        if (SystemId() != playerId) co_return;           // signed out: these pictures wait in his save
        auto& pending = buildingSaveData->PendingTexturesToSave();
        if (!picture) {
            LogWarning("跳过空贴图 - Chunk:{0}, Layer:{1}, Channel:{2}", place.chunk, place.layer, place.channel);
            pending.Remove(place);
            continue;
        }
        try {
            const string id = TextureIdOf(playerId, mapIndex, place);
            auto row = co_await New<VokLCQuery<LCTextureData>>(LCClassName::TextureData)->WhereEqualTo(TextureDataKey::TextureID, id)->First();
            if (!row) {
                row = New<LCTextureData>();
                row->TextureID(id);
            }
            row->SaveFromTexture2D(picture);
            row->ChannelType(place.channel);
            row->CreatorUserId(playerId);
            if (!co_await row->TrySave()) throw Error("{0} has not arrived", id);
            // The island learns the id only now that the row is stored, so it does not point to a
            // picture that hasn't arrived. A chunk and layer without an entry gets one, and the
            // cache is told about it.
            auto entry = buildingSaveData->GetGroundTextureData(place.chunk, place.layer);
            if (!entry) {
                entry = buildingSaveData->groundTextureDatas.Add(New<GroundTextureData>(place.chunk, place.layer));
                buildingSaveData->UpdateCache(entry);
            }
            entry->SetTextureChannel(place.channel, id);
            if (pending.Get(place) == picture) pending.Remove(place);        // else it was painted again meanwhile
            ++done;
        } catch (const std::exception& error) {          // it stays, and goes with the next upload
            ++failed;
            LogError("上传贴图失败 - Chunk:{0}, Layer:{1}, Channel:{2}", place.chunk, place.layer, place.channel);
            LogException(error);
        }
        // A rest after every third picture, failed ones included. Empty pictures are skipped above
        // and don't count.
        if ((done + failed) % PicturesInAFrame == 0) co_await NextFrame();
    }
    Log("<color=#00ff00>贴图上传统计 - 成功:{0}, 失败:{1}</color>", done, failed);
    if (!done) co_return;
    List<Point2D> unfinished;
    // What is pending now has failed or was painted again. One such picture keeps its whole chunk
    // from being marked as uploaded.
    for (auto& [place, picture] : buildingSaveData->PendingTexturesToSave()) unfinished.AddOnce(place.chunk);
    for (auto& chunk : buildingSaveData->GetAllChunkPoints()) if (!unfinished.Contains(chunk)) buildingSaveData->MarkChunkAsUploaded(chunk);
    BuildingDiskData()->SetDirty();
    DataFactory::GetSaveJsonDataMap();                   // the ids go with this very upload
}
