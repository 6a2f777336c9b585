/*
 * Reports on one rectangle of the ground map: which kinds lie in it, the pictures they use, and a
 * debug list of textures for each cell. The map gives a bit mask for each cell, KindsIn turns
 * masks into kind numbers, and the texture lists, file export and text reports build on those.
 * InitializeDebugTextureMap fills the debug entries that the debug getters and reports read, and
 * it adds nothing unless debugMode is on. Layers and atlas textures are worked out afresh on each
 * call.
 */
#include "devtools/workbench/GroundChunk.h"
#include "graphics/Pages.h"

void GroundChunk::InitializeDebugTextureMap() {
    // Clears first, so a second run starts from nothing. Each kind on a cell gives its first
    // picture only, and kinds without pictures are passed over.
    ClearDebugTextureMap();
    for (int y = area.y; y < area.y + area.height; ++y)
        for (int x = area.x; x < area.x + area.width; ++x)
            for (int kind : KindsIn(map->Get(x, y)))
                if (auto pictures = map->Pictures(kind); !pictures.IsEmpty()) AddDebugTexture({x, y}, pictures[0]->Texture());
}
Ref<DebugTextureEntry> GroundChunk::FindDebugTextureEntry(Point2D cell) const {
    return debugTextureEntries.Find([&](auto& entry) { return entry->position == cell; });
}
Ref<DebugTextureEntry> GroundChunk::GetOrCreateDebugTextureEntry(Point2D cell) {
    auto known = FindDebugTextureEntry(cell);
    return known ? known : debugTextureEntries.Add(New<DebugTextureEntry>(cell));
}
void GroundChunk::AddDebugTexture(Point2D cell, const Ref<Texture>& texture) {
    if (!debugMode || !texture) return;
    auto entry = GetOrCreateDebugTextureEntry(cell);
    entry->AddTexture(texture);
    // Done after each texture, with the names of all kinds on the cell rather than just the one
    // added.
    entry->UpdateBlendInfo(GroundsOf(cell));
}
List<Ref<Texture>> GroundChunk::GetDebugTextures(Point2D cell) const {
    auto entry = FindDebugTextureEntry(cell);
    return entry ? entry->textures : List<Ref<Texture>>();
}
Dictionary<Point2D, List<Ref<Texture>>> GroundChunk::GetAllDebugTextures() const {
    Dictionary<Point2D, List<Ref<Texture>>> all;
    if (debugMode)
        for (auto& entry : debugTextureEntries) all[entry->position] = entry->textures;
    return all;
}

// Bit n stands for kind n, so a mask of 5 gives kinds 0 and 2, in rising order. Bits at or above
// KindCount are ignored.
List<int> GroundChunk::KindsIn(unsigned bits) const {
    List<int> kinds;
    for (int kind = 0; kind < map->KindCount(); ++kind)
        if (bits >> kind & 1) kinds.Add(kind);
    return kinds;
}
// Joins the masks of all cells, so a kind counts once however often it lies there: cells with 1
// and 4 give 5, hence kinds 0 and 2.
List<int> GroundChunk::Layers() const {
    unsigned lying = 0;
    for (int y = area.y; y < area.y + area.height; ++y)
        for (int x = area.x; x < area.x + area.width; ++x) lying |= map->Get(x, y);
    return KindsIn(lying);
}
List<string> GroundChunk::GroundsOf(Point2D cell) const {
    return KindsIn(map->Get(cell.x, cell.y)).Select([&](int kind) { return map->KindName(kind); });
}

// ---- pictures as files

Dictionary<string, Ref<Texture>> GroundChunk::GetAllAtlasTextures() const {
    Dictionary<string, Ref<Texture>> all;
    for (int kind : Layers()) {
        const auto pictures = map->Pictures(kind);
        // Keys carry kind and picture number, so the second picture of kind 3 is Layer3_1.
        // SaveAtlasTexture looks textures up by this key.
        for (int i = 0; i < pictures.Count(); ++i) all[Format("Layer{0}_{1}", kind, i)] = pictures[i]->Texture();
    }
    return all;
}
bool GroundChunk::SaveAtlasTexture(const string& key, const string& path) const {
    if (key.empty() || path.empty()) return LogError("GroundChunk[{0}]: SaveAtlasTexture - 通道名或保存路径为空", Name()), false;
    const auto texture = GetAllAtlasTextures().Get(key);
    if (!texture) return LogWarning("GroundChunk[{0}]: SaveAtlasTexture - 未找到通道 {1} 的纹理", Name(), key), false;
    try {
        texture->Pixels().Save(path);
    } catch (const std::exception& error) {
        // A failed write ends here as a logged false, so SaveAllAtlasTextures goes on with the
        // next texture.
        return LogError("GroundChunk[{0}]: SaveAtlasTexture - 保存纹理失败: {1}", Name(), error.what()), false;
    }
    return true;
}
int GroundChunk::SaveAllAtlasTextures(
    const string& folder, const string& prefix, const Action<int, int, string>& progress) const {
    if (folder.empty()) return LogError("GroundChunk[{0}]: SaveAllAtlasTextures - 保存目录为空", Name()), 0;
    const auto all = GetAllAtlasTextures();
    if (all.Count() == 0) return LogWarning("GroundChunk[{0}]: SaveAllAtlasTextures - 没有可保存的纹理", Name()), 0;
    int index = 0, saved = 0;
    for (auto& [key, texture] : all) {
        // Reported before the write, counting from 0, so the last call has index Count - 1.
        progress(index++, all.Count(), key);
        // A success adds 1 and a failure 0. With folder out, prefix g and an area at 16, 32 a file
        // is named out/g_16_32_Layer3_1.png.
        saved += SaveAtlasTexture(key, Format("{0}/{1}_{2}_{3}_{4}.png", folder, prefix, area.x, area.y, key));
    }
    return saved;
}

// ---- reports

int GroundChunk::DebugTextureCount() const {
    int count = 0;
    for (auto& entry : debugTextureEntries) count += entry->TextureCount();
    return count;
}
string GroundChunk::GetLayerInfo(int kind) const {
    // Name and picture count come from the map; active state, offset, mesh and material are
    // constants.
    return Format("Layer[{0}]: {1}, Active: {2}, OffsetZ: {3}, HasMesh: {4}, HasMaterial: {5}, AtlasCount: {6}", kind,
        map->KindName(kind), true, 0, true, true, map->Pictures(kind).Count());
}
string GroundChunk::GetChunkInfo() const {
    return Format("GroundChunk[{0},{1}] - 已初始化:{2}, 层级数:{3}, 总Atlas通道数:{4}, 默认贴图缓存数:{5}", area.x, area.y,
        bool(map), Layers().Count(), GetAllAtlasTextures().Count(), map->KindCount());
}
string GroundChunk::GetTextureCacheInfo() const {
    return Format("纹理像素缓存统计 - 区域缓存:{0}, 完整贴图缓存:{1}, 清理阈值:{2}", GetAllAtlasTextures().Count(),
        Pages::Count(), Pages::most);
}
string GroundChunk::GetDefaultTextureCacheInfo() const {
    if (map->KindCount() == 0) return "默认贴图缓存未初始化";
    string text = Format("默认贴图缓存数量: {0}", map->KindCount());
    for (int kind = 0; kind < map->KindCount(); ++kind)
        text += Format("\n  {0}: {1}", map->KindName(kind), map->Pictures(kind).IsEmpty() ? "空引用" : "已加载");
    return text;
}
string GroundChunk::GetDebugModeInfo() const {
    string text = Format("Debug模式: {0}", debugMode);
    if (!debugMode) return text;
    if (debugTextureEntries.IsEmpty()) return text + "\nDebug纹理映射未初始化";
    return text + Format("\nDebug纹理映射数量: {0}\nDebug纹理总数: {1}", GetDebugTextureMapCount(), DebugTextureCount());
}
string GroundChunk::GetDetailedDebugInfo() const {
    // Sprite::Pending is a static count, not one kept by this chunk, so the loading line follows
    // it and not the chunk's own cells.
    const int cells = area.width * area.height, waiting = Sprite::Pending();
    string text =
        Format("=== GroundChunk 详细调试信息 ===\n区块坐标: {0}\n是否已初始化: {1}\n是否从存档加载: {2}\n是否正在逐步加载: "
               "{3}\n需要生成的格子数: {4}\n待处理颜色数据: {5}\n已完成位置数: {6}\n\n--- 渲染层级信息 ---",
            Name(), bool(map), false, waiting > 0, cells, waiting, cells);
    for (int kind : Layers()) {
        text += Format("\n层级 {0}: {1}", kind, GetLayerInfo(kind));
        List<string> channels;
        for (int i = 0; i < map->Pictures(kind).Count(); ++i) channels.Add(Text(i));
        if (!channels.IsEmpty()) text += "\n  Atlas纹理通道: " + Join(channels, ", ");
    }
    if (Layers().IsEmpty()) text += "\n无渲染层级";
    text += "\n\n--- 默认贴图缓存 ---\n" + GetDefaultTextureCacheInfo() +
            Format("\n\n--- Debug模式信息 ---\nDebug模式: {0}", debugMode);
    // Without debug mode the entries are not listed, even if some were collected earlier.
    if (!debugMode) return text + "\nDebug模式未开启";
    if (debugTextureEntries.IsEmpty()) return text + "\nDebug纹理映射未初始化";
    text += Format("\nDebug纹理映射数量: {0}", GetDebugTextureMapCount());
    for (auto& entry : debugTextureEntries)
        text += Format("\n  位置 {0}: {1} 个纹理", entry->position.ToText(), entry->TextureCount());
    return text + Format("\nDebug纹理总数: {0}", DebugTextureCount());
}
