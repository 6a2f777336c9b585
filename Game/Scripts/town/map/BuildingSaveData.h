#pragma once
#include "town/grid/CellObjectSaveData.h"

struct GroundObjectSaveData; struct Sprite; struct Texture;

/// What each chunk of painted ground has been saved as: a picture for each channel of a layer.
struct GroundTextureData : Object {
    GroundTextureData() = default;
    explicit GroundTextureData(int layer) : LayerIndex(layer) {}
    GroundTextureData(Point2D chunk, int layer) : ChunkPoint(chunk), LayerIndex(layer) {}
    GroundTextureData(int layer, const string& textureId) : LayerIndex(layer) { SetTextureChannel(MainTexture, textureId); }
    static constexpr const char* MainTexture = "_MainTex";

    void SetTextureChannel(const string& channel, const string& id);         // an empty id takes it away
    string GetTextureChannel(const string& channel = MainTexture) const { return TextureChannels.Get(channel); }
    bool HasTextureData(const string& channel = MainTexture) const { return !GetTextureChannel(channel).empty(); }
    void ClearTextureChannel(const string& channel);
    bool IsEmpty() const { return TextureChannels.Values().All([](auto& id) { return id.empty(); }); }
    void Clear();
    Ref<GroundTextureData> Clone() const;
    string ToText() const;

    Task<Ref<Texture>> LoadTexture2DAsync(string channel = MainTexture);     // none when there is none
    Task<string> SaveTexture2DAsync(Ref<Texture> image, string channel = MainTexture, string creatorUserId = {});

    Point2D ChunkPoint;
    int LayerIndex = 0;
    Dictionary<string, string> TextureChannels;
};

/// A picture that waits for its upload.
struct GroundTextureKey {
    Point2D chunk;
    int layer = 0;
    string channel;
    bool operator==(const GroundTextureKey&) const = default;
};
template <> struct std::hash<GroundTextureKey> {
    size_t operator()(const GroundTextureKey& key) const { return std::hash<Point2D>()(key.chunk) * 31 + size_t(key.layer) * 7 + std::hash<string>()(key.channel); }
};

/// Everything that stands on an island and lies under it: the player's own, a blueprint, a friend's.
struct BuildingSaveData : Object {
    Ref<StaticCellObjectSaveData> GetStaticCellObjectSaveData(const string& uid) const { return staticCellObjectSaveDatas.Get(uid); }
    void SetStaticCellObjectSaveData(const string& uid, const Ref<StaticCellObjectSaveData>& record) { staticCellObjectSaveDatas[uid] = record; }
    Ref<DynamicCellObjectSaveData> GetDynamicCellObjectSaveData(const string& uid) const { return dynamicCellObjectSaveDatas.Get(uid); }
    void SetDynamicCellObjectSaveData(const string& uid, const Ref<DynamicCellObjectSaveData>& record) { dynamicCellObjectSaveDatas[uid] = record; }
    void ClearDynamicCellObjectSaveDatas() { dynamicCellObjectSaveDatas.Clear(); }
    List<Ref<DynamicCellObjectSaveData>> GetBuildingInfoList() const { return dynamicCellObjectSaveDatas.Values(); }
    int GetGroundCornerRotate(Point2D cell) const { return groundCornerRotate.Get(cell.ToText()); }
    void SetGroundCornerRotate(Point2D cell, int turns) { groundCornerRotate[cell.ToText()] = turns; }
    bool IsShare() const { return isShare; }
    void SetIsShare(bool value) { isShare = value; }
    const string& GetCode() const { return code; }
    void SetCode(const string& value) { code = value; }
    bool HasSaveBuildingSaveData() const { return hasSaveBuildingSaveData; }
    void InitSaveBuildingSaveData() { hasSaveBuildingSaveData = true; }
    Ref<BuildingSaveData> Copy() const;                      // shares nothing with this one
    bool IsEmpty() const;                                    // nothing stands there and nothing is painted

    /// The layout in a damaged text, without the parts that can't be read.
    static Ref<BuildingSaveData> ReadWhatFits(string_view json);
    void RemoveBrokenRecords();                              // entries that say nothing

    // The picture that a blueprint shows. Its row is kept when another one is saved
    Task<string> SaveBlueprintSpriteAsync(Ref<Texture> texture, string creatorUserId = {}, Action<bool, string> completed = {});
    void SaveBlueprintSprite(const Ref<Texture>& texture) { SaveBlueprintSpriteAsync(texture); }
    Task<Ref<Sprite>> LoadBlueprintSpriteAsync(Action<bool, Ref<Sprite>> completed = {});

    // Pictures of the painted ground: BuildingSaveData.Textures.cpp
    using PendingTextures = Dictionary<GroundTextureKey, Ref<Texture>>;
    PendingTextures& PendingTexturesToSave() { return _pendingTexturesToSave; }
    void MarkTextureForSave(Point2D chunk, int layer, const string& channel, const Ref<Texture>& image);
    void ClearPendingTextures() { _pendingTexturesToSave.Clear(); }
    bool HasPendingTextures() const { return !_pendingTexturesToSave.IsEmpty(); }
    void MarkChunkAsUploaded(Point2D chunk);
    bool IsChunkUploaded(Point2D chunk) const { return uploadedChunks.Contains(chunk.ToText()); }
    void UnmarkChunkAsUploaded(Point2D chunk);
    void ClearUploadedChunksMarks();
    void ForgetGroundTextures();                             // they belong to another layout
    void RebuildGroundTextureCache();
    void EnsureCacheBuilt() { if (!hasTextureCache) RebuildGroundTextureCache(); }
    void InitializeGroundTextureData() { RebuildGroundTextureCache(); }
    Ref<GroundTextureData> GetFromCache(Point2D chunk, int layer) { EnsureCacheBuilt(); return _groundTextureCache.Get({chunk, layer, {}}); }
    void UpdateCache(const Ref<GroundTextureData>& entry) { EnsureCacheBuilt(); _groundTextureCache[{entry->ChunkPoint, entry->LayerIndex, {}}] = entry; }
    void RemoveFromCache(Point2D chunk, int layer) { EnsureCacheBuilt(); _groundTextureCache.Remove({chunk, layer, {}}); }
    Ref<GroundTextureData> GetGroundTextureData(Point2D chunk, int layer = 0) { return GetFromCache(chunk, layer); }
    void SetGroundTextureData(Point2D chunk, const Ref<GroundTextureData>& entry, int layer = 0);
    Dictionary<int, Ref<GroundTextureData>> GetAllGroundTextureData(Point2D chunk) const;
    List<int> GetAllLayerIndices(Point2D chunk) const;
    List<Point2D> GetAllChunkPoints() const;
    bool HasGroundTexture(Point2D chunk, int layer = 0) { auto entry = GetFromCache(chunk, layer); return entry && !entry->IsEmpty(); }
    bool HasAnyGroundTexture(Point2D chunk) const { return groundTextureDatas.Any([=](auto& entry) { return entry && entry->ChunkPoint == chunk && !entry->IsEmpty(); }); }
    Task<Ref<Texture>> LoadGroundTextureAsync(Point2D chunk, int layer = 0);
    Task<string> SaveGroundTextureAsync(Point2D chunk, Ref<Texture> image, int layer = 0, string channel = GroundTextureData::MainTexture, string creatorUserId = {});

    List<Ref<GroundObjectSaveData>> groundObjectSaveDatas;
    Dictionary<string, int> groundCornerRotate;              // quarter turns, by cell
    Dictionary<string, Ref<StaticCellObjectSaveData>> staticCellObjectSaveDatas;
    Dictionary<string, Ref<DynamicCellObjectSaveData>> dynamicCellObjectSaveDatas;
    string buildingName;
    V2D Offset;
    bool isShare = false;
    string imageSaveTextureId;
    List<Ref<GroundTextureData>> groundTextureDatas;
    List<string> uploadedChunks;                             // unchanged since
    bool hasSaveBuildingSaveData = false;
    string code;
    int mapVerNumber = 0;

private:
    Dictionary<GroundTextureKey, Ref<GroundTextureData>> _groundTextureCache;            // the channel stays empty
    bool hasTextureCache = false;
    PendingTextures _pendingTexturesToSave;
};
