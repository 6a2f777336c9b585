/*
 * Manages the ground textures of a layout: an entry belongs to one chunk and layer and maps
 * channel names to texture ids. groundTextureDatas is the list that counts and _groundTextureCache
 * mirrors it for lookups, so both must change together, as SetGroundTextureData does. Pictures
 * waiting to be saved and the marks of uploaded chunks are kept apart from them.
 */
#include "graphics/Texture.h"
#include "town/map/BuildingSaveData.h"

DESCRIBE(GroundTextureData, Object, ChunkPoint, LayerIndex, TextureChannels);

// ---- one layer of a chunk

void GroundTextureData::SetTextureChannel(const string& channel, const string& id) {
    // An empty id means no picture, so the channel is taken out instead of being stored without
    // one.
    if (id.empty()) TextureChannels.Remove(channel);
    else TextureChannels[channel] = id;
}
void GroundTextureData::ClearTextureChannel(const string& channel) {
    if (channel.empty()) return;
    TextureChannels.Remove(channel);
    Log("GroundTextureData: 已清除通道 {0}", channel);
}
void GroundTextureData::Clear() {
    ChunkPoint = {};
    LayerIndex = 0;
    TextureChannels.Clear();
}
Ref<GroundTextureData> GroundTextureData::Clone() const {
    auto copy = New<GroundTextureData>(ChunkPoint, LayerIndex);
    // The copy gets a channel map of its own, so changing it leaves this entry alone.
    for (auto& [channel, id] : TextureChannels) copy->SetTextureChannel(channel, id);
    return copy;
}
string GroundTextureData::ToText() const {
    // The text has three forms: Empty, or "2 channels" when the default channel has no id, or
    // "TextureID: a1, 2 channels" when it has one.
    const string id = GetTextureChannel();
    const string channels = Format("{0} channels", TextureChannels.Count());
    return Format("GroundTextureData[Chunk:{0}, Layer:{1}, Texture:{2}]", ChunkPoint, LayerIndex,
                  IsEmpty() ? "Empty" : id.empty() ? channels : Format("TextureID: {0}, {1}", id, channels));
}

// ---- all of a layout

void BuildingSaveData::MarkTextureForSave(Point2D chunk, int layer, const string& channel, const Ref<Texture>& image) {
    if (!image) return LogWarning("BuildingSaveData: 尝试标记空贴图 Chunk:{0} Layer:{1} Channel:{2}", chunk, layer, channel);
    // Marking the same chunk, layer and channel again replaces the picture that was waiting.
    _pendingTexturesToSave[{chunk, layer, channel}] = image;
}
void BuildingSaveData::MarkChunkAsUploaded(Point2D chunk) {
    // AddOnce reports whether the chunk was new, so marking it again logs nothing.
    if (uploadedChunks.AddOnce(chunk.ToText())) Log("BuildingSaveData: 区块 {0} 已标记为已上传", chunk);
}
void BuildingSaveData::UnmarkChunkAsUploaded(Point2D chunk) {
    if (uploadedChunks.Remove(chunk.ToText())) Log("BuildingSaveData: 区块 {0} 已取消上传标记（内容已修改）", chunk);
}
void BuildingSaveData::ClearUploadedChunksMarks() {
    uploadedChunks.Clear();
    Log("BuildingSaveData: 已清除所有区块的上传标记");
}

void BuildingSaveData::ForgetGroundTextures() {
    groundTextureDatas.Clear();
    uploadedChunks.Clear();
    ClearPendingTextures();
    // Comes after the list has been cleared, so the cache ends up empty as well.
    RebuildGroundTextureCache();
}
void BuildingSaveData::RebuildGroundTextureCache() {
    _groundTextureCache.Clear();
    hasTextureCache = true;
    for (auto& entry : groundTextureDatas) if (entry) UpdateCache(entry);
}
void BuildingSaveData::SetGroundTextureData(Point2D chunk, const Ref<GroundTextureData>& entry, int layer) {
    auto known = GetFromCache(chunk, layer);
    // A null or empty entry is the way to delete a layer.
    if (!entry || entry->IsEmpty()) {
        // Both sides have to be set: if the chunk has no such layer, known is null and would
        // otherwise match null entries in the list.
        groundTextureDatas.RemoveWhere([&](auto& other) { return other && other == known; });
        return RemoveFromCache(chunk, layer);
    }
    // A known entry stays the same object and takes over only the channels. A new one goes into
    // the list itself, not as a copy.
    if (known) known->TextureChannels = entry->TextureChannels;
    else known = groundTextureDatas.Add(entry);
    // The arguments win over what the entry says: one carrying layer 0 but passed with layer 2 is
    // filed under 2. For a new entry this changes the caller's object.
    known->ChunkPoint = chunk;
    known->LayerIndex = layer;
    UpdateCache(known);
}
Dictionary<int, Ref<GroundTextureData>> BuildingSaveData::GetAllGroundTextureData(Point2D chunk) const {
    Dictionary<int, Ref<GroundTextureData>> layers;
    // Reads the list, not the cache. If a layer is listed twice, the later entry wins.
    for (auto& entry : groundTextureDatas) if (entry && entry->ChunkPoint == chunk) layers[entry->LayerIndex] = entry;
    return layers;
}
List<int> BuildingSaveData::GetAllLayerIndices(Point2D chunk) const {
    // Follows the order of the list, unsorted, and a layer listed twice appears twice.
    return groundTextureDatas.Where([=](auto& entry) { return entry && entry->ChunkPoint == chunk; }).Select([](auto& entry) { return entry->LayerIndex; });
}
List<Point2D> BuildingSaveData::GetAllChunkPoints() const {
    List<Point2D> chunks;
    for (auto& entry : groundTextureDatas) if (entry) chunks.AddOnce(entry->ChunkPoint);
    return chunks;
}
